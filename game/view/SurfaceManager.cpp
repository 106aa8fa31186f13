#include "game/view/SurfaceManager.h"

#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"
#include "framework/bridge/AdMobView.h"
#include "framework/core/Config.h"
#include "framework/core/Graph.h"
#include "framework/core/Log.h"
#include "framework/core/Types.h"
#include "framework/storage/JarInflater.h"
#include "framework/storage/Storage.h"
#include "game/saves/AppData.h"
#include "game/store/MyBilling.h"
#include "game/view/FormManager.h"
#include "game/view/GamePad.h"
#include "game/view/GameView.h"
#include "game/view/TouchEffectManager.h"

namespace game {

using namespace pelta;

namespace {

// What the surfaces share out. All sizes are in pixels of the screen.
struct Screen {
    int32_t width, height; // without the banner
    int32_t banner;        // its height
    int32_t view;          // the side of the square in which the screens are laid out
    float pad;             // of the screen for each of the key pad

    int32_t Pad(int32_t size) const { return ToInt(pad * float(size) + 0.01f); }
    int32_t Free() const { return height - view; }
};

Screen Measure() {
    const Canvas& canvas = Canvas::GetInstance();
    const IApplication& app = Deref(IApplication::GetCurrentApp());
    Screen screen{canvas.GetWidth(), canvas.GetHeight(), 0, 0, 0};
    if (Config::ADMOB_ENABLE &&
        (screen.height > screen.width || Config::AD_SIZE == AdMobView::SMART_BANNER)) {
        screen.banner = AdMobView::GetAdHeight();
        screen.height -= screen.banner;
    }
    screen.view = ToInt(app.GetScaleRatio() * 240 / 100 + 0.01f);
    screen.pad = app.GetScaleRatio(true) * 240 / 320 / 100;
    return screen;
}

// In a window that is nearly square, the soft keys would hide what the bottom bar says. The game leaves them
// a strip there and is drawn a little smaller.
void FitNearlySquare() {
    IApplication& app = Deref(IApplication::GetCurrentApp());
    app.SetScaleRatio(std::nullopt);
    const Screen screen = Measure();
    const int32_t strip = screen.Pad(GamePad::SIZE_PLAIN_MIN);
    const float keys = 2 * screen.pad * GamePad::SOFT_W * GamePad::SMALLEST_SIDE_KEY;
    if (screen.Free() < strip && float(screen.width - screen.view) < keys) {
        app.SetScaleRatio(float(screen.height - strip) / 240 * 100 * 100 / app.GetResolutionScaleRatio());
    }
}

// The player chooses between the full and the plain pad where both fit.
int32_t PadMode(const Screen& screen) {
    if (screen.Free() < screen.Pad(GamePad::SIZE_PLAIN_MIN)) {
        return GamePad::MODE_OVERLAP;
    }
    if (screen.Free() < screen.Pad(GamePad::SIZE_FULL)) {
        return GamePad::MODE_PLAIN;
    }
    return AppData::GetInstance().sysSave_.ints[AppData::SYSSAVEI_PADMODE];
}

// The plain pad is lower on screens that are wider for their height.
int32_t PadHeight(const Screen& screen, int32_t mode) {
    constexpr int32_t Low = 65;
    switch (mode) {
    case GamePad::MODE_FULL:
        return screen.Pad(GamePad::SIZE_FULL);
    case GamePad::MODE_PLAIN: {
        const int32_t height = Graph::Easing(screen.Pad(GamePad::SIZE_PLAIN), screen.Pad(Low), 10,
                                             Div(screen.width * 100, screen.height) - 55, 0);
        return std::min(screen.Free() - Canvas::GetInstance().GetStatusBarHeight(), height);
    }
    default:
        return 0;
    }
}

// Ripples don't follow their button to another place.
void Place(SurfaceBase& surface, int32_t x, int32_t y, int32_t width, int32_t height) {
    if (surface.GetWidth() != width || surface.GetHeight() != height) {
        TouchEffectManager::GetInstance().RemoveSurface(surface);
    }
    surface.SetLocation(x, y);
    surface.SetSize(width, height);
}

} // namespace

void SurfaceManager::Setup(std::shared_ptr<SurfaceBase> banner) {
    if (view_) {
        return;
    }
    auto manager = std::make_shared<SurfaceManager>();
    auto view = std::make_shared<GameView>();
    auto pad = std::make_shared<GamePad>();
    view_ = view.get();
    gpad_ = pad.get();
    gban_ = banner.get();
    manager->GetSurfaceList() = {view, pad, std::move(banner)};
    Canvas::GetInstance().SetSurfaceManager(std::move(manager));
    try {
        if (std::optional<Bytes> pictures = Storage::Read(Storage::MEDIA_RESOURCE, u"system.dat")) {
            const JarInflater jar(std::move(*pictures));
            view->Load(jar);
            pad->Load(jar);
        }
    } catch (const std::exception& error) {
        Log::Error(u"the pictures of the keys", error); // the game can be played without them
    }
}

bool SurfaceManager::HasRoomForFullPad() {
    const Screen screen = Measure();
    return screen.Free() >= screen.Pad(GamePad::SIZE_FULL);
}

void SurfaceManager::Draw(Graphics& g) {
    SurfaceManagerBase::Draw(g);
    TouchEffectManager::GetInstance().Draw(g);
    TouchEffectManager::GetInstance().Frame();
}

// Ads that were there come back; others stay away.
void SurfaceManager::UpdateAds() {
    const BillingItemPtr adOff = MyBilling::GetInstance().GetItem(MyBilling::ITEM_AD_OFF);
    const bool bought = adOff && adOff->CheckProvision();
    if (bought ? Config::ADMOB_ENABLE : adsRemoved_) {
        adsRemoved_ = bought;
        Config::ADMOB_ENABLE = !bought;
    }
}

// The pad covers the whole screen and draws below the view, or over its corners. A window can take any shape,
// whatever way a phone would be held; and it stays as large as the player made it.
void SurfaceManager::AdjustSurfaceLayout() {
    if (FormManager::GetInstance().GetFormsNum() == 0) {
        return;
    }
    UpdateAds();
    Canvas::GetInstance().UpdateAdMobView();
    FitNearlySquare();
    const Screen screen = Measure();
    GameView& view = GameView::GetInstance();
    GamePad& pad = GamePad::GetInstance();
    const int32_t mode = PadMode(screen);
    pad.SetMode(mode);
    view.SetScaleRatio(IApplication::GetScreenScale());
    pad.SetScaleRatio(screen.pad * 100);
    if (mode == GamePad::MODE_OVERLAP) {
        Place(view, 0, 0, screen.width, screen.height);
    } else {
        Place(view, 0, 0, screen.width, screen.height - PadHeight(screen, mode));
    }
    Place(pad, 0, 0, screen.width, screen.height);
    Place(Deref(gban_), 0, screen.height, screen.width, screen.banner);
}

} // namespace game
