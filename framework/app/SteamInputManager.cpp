/*
 * Polls a controller into a fixed set of named buttons, and draws on-screen buttons that register
 * their own touch regions. Update() reads the platform once, and screens then ask each button for
 * State or Pulse(). The drawing methods share Glyph, which paints a sprite and hands the matching
 * region to the caller's addTouch. Polling, vibration and drawing all depend on IsDesktopStore(),
 * so callers needn't test the build themselves. The review button's state is held both in memory
 * and in the preferences, and the two must change together.
 */
#include "framework/app/SteamInputManager.h"

#include "framework/app/FormManagerBase.h"
#include "framework/app/SurfaceManagerBase.h"
#include "framework/app/TouchEvent.h"
#include "framework/app/TouchOption.h"
#include "framework/app/TrophyManagementForm.h"
#include "framework/core/Config.h"
#include "framework/core/JSystem.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/Matrix.h"
#include "framework/resources/Image.h"
#include "framework/resources/Peltalib.h"
#include "framework/resources/Seb.h"
#include "platform/engine/Input.h"
#include "platform/engine/Preferences.h"

namespace pelta {
namespace {

using platform::Input;

constexpr const char* PREF_STEAM_REVIEW = "@STEAM_THANKS"; // 1: the player has been there

bool IsDesktopStore() {
    return Config::APPLI_TYPE == Config::APPLITYPE_STEAM;
}

// A button on the screen; its region has the place and size of the sprite.
struct Glyph {
    // Borrowed, not owned: a Glyph is meant to be built and drawn within one expression.
    const Seb& Picture;
    Sprite Region;
    float Scale;
    int32_t Value;

    void Draw(Graphics& g, int32_t x, int32_t y, int32_t id,
              const SteamInputManager::AddTouchDelegate& addTouch,
              std::function<void(const TouchEvent&)> onTouch) const {
        constexpr int32_t Margin = 15;
        // Asks with the same id and value that are registered below; if they differed, the button
        // wouldn't light up under a touch.
        const bool touched = Deref(SurfaceManagerBase::CurrentSurface()).CheckTouch(id, Value);
        if (touched) {
            g.PushBlendMode(Graphics::BLEND_COLOR, 255, 255, 255, 128);
            // This growth is only for the eye. The region below is reckoned with Scale alone, so
            // it stays the same while the button is touched.
            g.PushMatrix(Matrix::Scale(1.1f, 1.1f));
        }
        g.PushMatrix(Matrix::Scale(Scale, Scale));
        Picture.Draw(g, float(x), float(y), 0);
        g.PopMatrix();
        if (touched) {
            g.PopMatrix();
            g.PopBlendMode();
        }
        // The region follows the scaled sprite. With Scale 0.5, x 100, Region.X -40 and Region.W
        // 80, it begins at 80 and is 40 wide, and Margin goes along as an option.
        addTouch(
            g, id, ToInt(float(x) + float(Region.X) * Scale), ToInt(float(y) + float(Region.Y) * Scale),
            ToInt(float(Region.W) * Scale), ToInt(float(Region.H) * Scale), Value,
            TouchOption::Create().Margin(Margin, Margin, Margin, Margin).OnTouchEvent(std::move(onTouch)));
    }
};

} // namespace

using DigitalButton = SteamInputManager::DigitalButton;
using AnalogButton = SteamInputManager::AnalogButton;
DigitalButton SteamInputManager::Buttons::Up(u"Up", platform::ButtonUp);
DigitalButton SteamInputManager::Buttons::Down(u"Down", platform::ButtonDown);
DigitalButton SteamInputManager::Buttons::Left(u"Left", platform::ButtonLeft);
DigitalButton SteamInputManager::Buttons::Right(u"Right", platform::ButtonRight);
DigitalButton SteamInputManager::Buttons::SoftL(u"L", platform::ButtonL);
DigitalButton SteamInputManager::Buttons::SoftR(u"R", platform::ButtonR);
DigitalButton SteamInputManager::Buttons::TriggerL(u"TriggerL", platform::ButtonTriggerL);
DigitalButton SteamInputManager::Buttons::TriggerR(u"TriggerR", platform::ButtonTriggerR);
DigitalButton SteamInputManager::Buttons::Start(u"Start", platform::ButtonStart);
DigitalButton SteamInputManager::Buttons::Option(u"Option", platform::ButtonBack);
DigitalButton SteamInputManager::Buttons::Select(u"A", platform::ButtonA);
DigitalButton SteamInputManager::Buttons::Back(u"B", platform::ButtonB);
DigitalButton SteamInputManager::Buttons::X(u"X", platform::ButtonX);
DigitalButton SteamInputManager::Buttons::Y(u"Y", platform::ButtonY);
// A stick takes two axes in a row, so the left one reads 0 and 1 and the right one 2 and 3.
AnalogButton SteamInputManager::Buttons::StickL(u"StickL", 0);
AnalogButton SteamInputManager::Buttons::StickR(u"StickR", 2);

// Set() compares with the state of the previous update: a change from up to down gives a pulse,
// and holding on gives none. A pulse that nobody took is therefore gone after the next update.
void DigitalButton::Update() {
    Set(Input::GetButton(button_));
}

void AnalogButton::Update() {
    constexpr float Rest = 0.1f; // sticks seldom come back to the very middle
    X = Input::GetAxis(axis_);
    Y = Input::GetAxis(axis_ + 1);
    // The length of the push counts, not each axis: 0.06 and 0.09 together give about 0.108, which
    // is held. X and Y keep their raw values, even when the stick is at rest.
    Set(std::hypot(X, Y) > Rest);
}

void SteamInputManager::Update() {
    using B = Buttons;
    // A button that is added to Buttons must be entered here as well, or its state never changes.
    static constexpr Button* All[] = {
        &B::Up,    &B::Down,   &B::Left,   &B::Right, &B::SoftL, &B::SoftR, &B::TriggerL, &B::TriggerR,
        &B::Start, &B::Option, &B::Select, &B::Back,  &B::X,     &B::Y,     &B::StickL,   &B::StickR};
    if (IsDesktopStore()) {
        for (Button* button : All) {
            button->Update();
        }
    }
}

bool SteamInputManager::HasController() {
    return IsDesktopStore() && Input::HasController();
}

void SteamInputManager::Vibrator(int64_t milliseconds) {
    if (IsDesktopStore()) {
        Input::Vibrate(std::array<int64_t, 2>{0, milliseconds});
    }
}
void SteamInputManager::StartVibration() {
    // The longest time that fits in 32 bits, nearly 25 days, stands for no end.
    Vibrator(INT32_MAX);
}
void SteamInputManager::StopVibration() {
    Vibrator(0);
}

// The picture may be changed in place, so others who share the Image see the change too. Null
// takes the picture away.
void SteamInputManager::Button::SetImage(std::shared_ptr<Image> image) {
    image_ = std::move(image);
    if (image_) {
        CreateVisibility(*image_);
    }
}

// Inverts the picture only if each visible pixel has all three channels at 230 or more; a single
// darker one leaves everything as it is. So 240, 250, 235 becomes 15, 5, 20 with the same alpha. A
// second call changes nothing, because the inverted pixels are now dark.
void SteamInputManager::Button::CreateVisibility(Image& image) {
    using platform::Color32;
    constexpr uint8_t Light = 230; // 0.9 of the brightest
    std::vector<Color32> pixels = image.GetPixels(0, 0, image.GetWidth(), image.GetHeight());
    if (std::ranges::any_of(pixels, [](Color32 pixel) {
            return pixel.a > 0 && (pixel.r < Light || pixel.g < Light || pixel.b < Light);
        })) {
        return;
    }
    for (Color32& pixel : pixels) {
        if (pixel.a > 0) {
            pixel = {uint8_t(255 - pixel.r), uint8_t(255 - pixel.g), uint8_t(255 - pixel.b), pixel.a};
        }
    }
    image.SetPixels(0, 0, image.GetWidth(), image.GetHeight(), pixels);
}

void SteamInputManager::DrawButton(Graphics& g, int32_t x, int32_t y, int32_t id,
                                   const AddTouchDelegate& addTouch) {
    if (!IsDesktopStore()) {
        return;
    }
    auto hold = [](const TouchEvent& event) {
        constexpr int64_t Long = 3000;
        const int64_t now = JSystem::UptimeMillis();
        if (!Config::DEBUG) {
            return;
        }
        if (event.type == TouchEvent::TYPE_ENTER) {
            downButtonTime_ = now;
        } else if (event.type == TouchEvent::TYPE_ON && now - downButtonTime_ > Long) {
            // Starting the time again keeps the next events of the same hold from pushing another
            // form at once; that takes a further three seconds.
            downButtonTime_ = now;
            Deref(FormManagerBase::GetInstance()).Push(std::make_shared<TrophyManagementForm>());
        }
    };
    const auto& picture = Peltalib::ButtonGamePad();
    g.PushOrigin(0, 0, false);
    Glyph{*picture, picture->GetSprite(0, 0), 0.5f, VALUE_CONTROLLER}.Draw(g, x, y, id, addTouch, hold);
    g.PopOrigin();
}

void SteamInputManager::DrawKeyboardButton(Graphics& g, int32_t x, int32_t y, int32_t id,
                                           const AddTouchDelegate& addTouch) {
    if (!IsDesktopStore()) {
        return;
    }
    // The button is as large as the controller's, so that both can be laid out alike.
    const Sprite region = Peltalib::ButtonGamePad()->GetSprite(0, 0);
    g.PushOrigin(0, 0, false);
    Glyph{*Peltalib::ButtonKeyboard(), region, 0.5f, VALUE_KEYBOARD}.Draw(g, x, y, id, addTouch,
                                                                          [](const TouchEvent&) {});
    g.PopOrigin();
}

void SteamInputManager::DrawReviewButton(Graphics& g, int32_t x, int32_t y, float scale, int32_t anchor,
                                         int32_t id, const AddTouchDelegate& addTouch) {
    using platform::Preferences;
    if (!IsDesktopStore()) {
        return;
    }
    // The preference is read on the first draw only, and afterwards the value in memory decides.
    // ResetReview() empties it to have it read again.
    if (!steamThanksState_) {
        steamThanksState_ = Preferences::GetInt(PREF_STEAM_REVIEW);
    }
    if (steamThanksState_ == 1) {
        return;
    }
    const auto& picture = Peltalib::ButtonReview();
    const Sprite sprite = picture->GetSprite(0, 0);
    const float size = scale * 0.15f;
    // Half the size as drawn: a sprite 400 wide at scale 1 gives 0.15 * 200 = 30. An anchor on the
    // left moves x by 30 to the right and one on the right by 30 to the left; with neither, x
    // remains the middle.
    const int32_t halfWidth = ToInt(size * float(sprite.W / 2)),
                  halfHeight = ToInt(size * float(sprite.H / 2));
    x += anchor & Graphics::ANCHOR_LEFT ? halfWidth : anchor & Graphics::ANCHOR_RIGHT ? -halfWidth : 0;
    y += anchor & Graphics::ANCHOR_TOP ? halfHeight : anchor & Graphics::ANCHOR_BOTTOM ? -halfHeight : 0;
    auto click = [](const TouchEvent& event) {
        if (event.type == TouchEvent::TYPE_CLICK) {
            // Set in memory too, so that the button is gone from the next draw on; the preference
            // keeps it away after a restart.
            steamThanksState_ = 1;
            Preferences::SetInt(PREF_STEAM_REVIEW, 1);
            Preferences::Save();
        }
    };
    g.PushOrigin(0, 0, false);
    Glyph{*picture, sprite, size, VALUE_REVIEW}.Draw(g, x, y, id, addTouch, click);
    g.PopOrigin();
}

void SteamInputManager::ResetReview() {
    platform::Preferences::DeleteKey(PREF_STEAM_REVIEW);
    platform::Preferences::Save();
    // Without this the remembered 1 would go on hiding the button, although the key is deleted.
    steamThanksState_.reset();
}

const std::shared_ptr<Image>& SteamInputManager::GetMouseButtonImage() {
    return Peltalib::img(Peltalib::RightClick()->GetSprite(0, 0).TexId);
}

} // namespace pelta
