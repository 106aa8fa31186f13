#include "framework/resources/Peltalib.h"

#include "framework/core/Config.h"
#include "framework/core/Finally.h"
#include "framework/core/Graph.h"
#include "framework/core/JSystem.h"
#include "framework/core/Log.h"
#include "framework/core/Size.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/Stage.h"
#include "framework/resources/Image.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/Seb.h"
#include "framework/text/Language.h"
#include "platform/engine/Input.h"

namespace pelta {
namespace {

constexpr int32_t TurnFrames = 12; // of the turning sign, 30 degrees each

// The sign takes a step every 100 ms, and begins anew after a pause.
int32_t ConnectingAngle() {
    static std::optional<int64_t> lastTime;
    static int32_t frame = 0;
    int64_t now = JSystem::UptimeMillis();
    int64_t passed = now - lastTime.value_or(now);
    if (!lastTime || passed > 10000) {
        frame = 0;
        lastTime = now;
    } else {
        frame = (frame + int32_t(passed / 100)) % TurnFrames;
        *lastTime += passed / 100 * 100;
    }
    return frame * 360 / TurnFrames;
}

int32_t autosaveFrame = 0, autosaveX = 0, autosaveY = 0;

// A picture that opens a page.
struct Link {
    int32_t touchId, value;
    int32_t x, y;
    Rect size;

    Link(const Rect& rect, int32_t x, int32_t y, int32_t anchor, int32_t touchId, int32_t value)
        : touchId(touchId), value(value), size(rect) {
        auto corner = Graphics::GetAnchorPosition(x, y, size.Width, size.Height, anchor);
        this->x = corner.x;
        this->y = corner.y;
    }
    // Answers whether it is pressed.
    bool Regist(const Graphics& g, String (*url)()) const {
        return Stage::RegistLink(g, {touchId, value, x, y, size.Width, size.Height, url});
    }
};

} // namespace

void Peltalib::Load() {
    // The library lies beside the folders of the modules, which all use it.
    Finally loaded([module = std::exchange(Config::ROOT_FOLDER, String())] { Config::ROOT_FOLDER = module; });
    try {
        auto set = std::make_shared<ResourceManager>();
        set->Load(u"PeltaLibrary", u"peltalib.dat");
        for (const auto& image : set->img) {
            if (image) {
                image->SetExpiration(true, 40);
            }
        }
        resource = std::move(set);
    } catch (const std::exception& error) {
        Log::Error(error); // screens draw without it
    }
}

const std::shared_ptr<Seb>& Peltalib::seb(int32_t index) {
    static const ResourceManager none;
    return (resource ? *resource : none).GetSeb(index);
}

const std::shared_ptr<Image>& Peltalib::img(int32_t index) {
    static const ResourceManager none;
    return (resource ? *resource : none).GetImage(index);
}

void Peltalib::DrawConnectingAnim(Graphics& g, bool bg) {
    const Size surface = Stage::GetSurfaceSize();
    DrawConnectingAnim(g, float(surface.Width / 2), float(surface.Height / 2), bg);
}

void Peltalib::DrawConnectingAnim(Graphics& g, float x, float y, bool bg) {
    if (bg) {
        ConnectingBg()->Draw(g, x, y);
    }
    g.PushMatrix(Matrix::Rotate(float(ConnectingAngle())));
    ConnectingAnim()->Draw(g, x, y, 0);
    g.PopMatrix();
}

void Peltalib::DrawPrivacyPolicy(Graphics& g, int32_t x, int32_t y, int32_t anchor) {
    DrawPrivacyPolicy(g, x, y, 3, anchor);
}

void Peltalib::DrawPrivacyPolicy(Graphics& g, int32_t x, int32_t y, int32_t touchId, int32_t anchor) {
    Link link(PrivacyPolicy()->GetBRect(), x, y, anchor, touchId, 310);
    const bool pressed =
        link.Regist(g, [] { return Text(Config::SITE_SERVER, u"priv.html?pid=", Config::PID); });
    PrivacyPolicy()->Draw(g, float(link.x), float(link.y), pressed ? 1 : 0);
}

void Peltalib::DrawCurrencyPolicy(Graphics& g, int32_t x, int32_t y, int32_t style, int32_t anchor) {
    DrawCurrencyPolicy(g, x, y, style, 3, anchor);
}

void Peltalib::DrawCurrencyPolicy(Graphics& g, int32_t x, int32_t y, int32_t style, int32_t touchId,
                                  int32_t anchor) {
    bool needed = Config::APPLI_TYPE == Config::APPLITYPE_IPHONE && Language::Japanese();
    if (!needed && !Config::ENGINE_EDITOR && !Config::DEBUG) {
        return;
    }
    Link link(CurrencyPolicy()->GetBRect(style * 2), x, y, anchor, touchId, 561);
    const bool pressed = link.Regist(g, [] {
        return Text(Config::PORTAL_SERVER, u"iphone/settlement/app_qj", Config::PID, u"_settlement.html");
    });
    CurrencyPolicy()->Draw(g, float(link.x), float(link.y), style * 2 + (pressed ? 1 : 0));

    float left = float(link.x), middle = float(link.y + link.size.Height / 2);
    g.SetColor(Graphics::BLACK);
    g.PushFont(style == 0 ? 8 : 5);
    if (style == 0) {
        g.DrawString(u"資金決済法に基づく表示", left + float(link.size.Width / 2), middle + 1,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    } else {
        g.DrawString(u"資金決済法に", left + 4, middle - 3, Graphics::ANCHOR_MIDDLE);
        g.DrawString(u"基づく表示", left + 4, middle + 5, Graphics::ANCHOR_MIDDLE);
    }
    g.PopFont();
}

void Peltalib::SetAutoSavePosition(int32_t x, int32_t y) {
    autosaveX = x;
    autosaveY = y;
}

void Peltalib::DrawAutoSaveAnim(Graphics& g, bool bg, bool scaling) {
    float scale = scaling ? Stage::GetScreenScale() / 100 : 1;
    float x = scale * float(autosaveX), y = scale * float(autosaveY);
    g.PushMatrix(Matrix::Scale(scale, scale));
    if (bg) {
        g.SetColor(0, 0, 0, 128);
        g.FillRect(x - scale * 30, y, 61, 61);
    }
    autosaveFrame = (autosaveFrame + 1) % TurnFrames;
    g.PushMatrix(Matrix::Scale(0.5f, 0.5f));
    g.PushMatrix(Matrix::Rotate(float(autosaveFrame * 360 / TurnFrames)));
    ConnectingAnim()->Draw(g, x, y + scale * 37, 0);
    g.PopMatrix();
    g.PopMatrix();
    AutoSave()->Draw(g, x, y, 0);
    g.PopMatrix();
}

void Peltalib::DrawButtons(Graphics& g, float x, float y, int32_t buttonFrame, int32_t layer,
                           bool autoKeyReverse, bool force) {
    constexpr int32_t Always = 7; // the button that a desktop shows without a controller too
    if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM && buttonFrame != Always && !force &&
        !platform::Input::HasController()) {
        return;
    }
    if (autoKeyReverse && buttonFrame <= 1) {
        buttonFrame = buttonFrame == 1 ? GetJoystickKeyCancel() : GetJoystickKeyOK();
    }
    if (layer == 1 && buttonFrame >= 16 && buttonFrame <= 19) {
        buttonFrame += 16; // the whole direction pad
    }
    if (joystickButtonType_ == JOYSTICK_BUTTON_SWITCH) {
        ButtonsSwitch()->Draw(g, x, y, buttonFrame, 0);
    } else if (joystickButtonType_ == JOYSTICK_BUTTON_PS4) {
        ButtonsPs4()->Draw(g, x, y, buttonFrame, 0);
    }
}

void Peltalib::DrawNewText(Graphics& g, float x, float y, int32_t frame, float scale) {
    g.PushMatrix(Matrix::Scale(scale, scale));
    NewText()->Draw(g, x, y, frame % 16);
    g.PopMatrix();
}

void Peltalib::DrawTouchEffect(Graphics& g, float x, float y, int32_t frame, int32_t maxFrame) {
    constexpr int32_t Side = 80; // of the picture
    maxFrame = std::max(maxFrame, 1);
    int32_t alpha = Graph::Easing(255, 0, maxFrame, frame, 0);
    if (alpha == 0) {
        return;
    }
    float size =
        Stage::GetScreenScale() / 100 * Side * Graph::Easing(1.0f, 1.5f, float(maxFrame), float(frame), 0.0f);
    g.SetRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
    g.DrawScaledImage(img(IMG_TOUCH_EFFECT), x - size / 2, y - size / 2, size, size, 0, 0, Side, Side);
    g.SetRenderMode();
}

} // namespace pelta
