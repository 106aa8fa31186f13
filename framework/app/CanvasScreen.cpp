// Painting, the captions of the soft keys, and what the device does for the screen.
#include "framework/app/Canvas.h"
#include "framework/app/Dialog.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/bridge/AdMobPlugin.h"
#include "framework/bridge/AdMobView.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Config.h"
#include "framework/core/JString.h"
#include "framework/core/Log.h"
#include "framework/core/Types.h"
#include "framework/graphics/Graphics.h"
#include "framework/online/PeltaBase.h"
#include "framework/text/Language.h"
#include "platform/engine/Gl.h"
#include "platform/engine/Resources.h"
#include "platform/engine/Screen.h"

namespace pelta {
namespace {

// Where developers' lines begin, below the status bar, and what they stand on.
constexpr int32_t DebugTop = 112, DebugGround = int32_t(0x80000000);

// Labels are kept in lower case because the Unregist methods lower theirs too before they compare,
// so "Back" and "BACK" are one entry. A label that is already there is not added again.
void AddLabel(std::vector<String>& labels, StringView label) {
    String lower = StringEx::ToLowerCase(label);
    if (std::find(labels.begin(), labels.end(), lower) == labels.end()) {
        labels.push_back(lower);
    }
}

// The page is told the language it is read in, before its fragment.
String WithLanguage(StringView url) {
    // An address that has a query gets "&", one without gets "?": "page#top" becomes
    // "page?_lh=xx#top" for a language code xx.
    String tag = Text(url.find(u'?') == url.npos ? u'?' : u'&', u"_lh=", Language::GetLanguageCode());
    // Without a fragment rfind gives npos, which min turns into the length, so the tag goes to the
    // end instead of insert throwing.
    return String(url).insert(std::min(url.rfind(u'#'), url.size()), tag);
}

// The package that a store link leads to; none for other addresses.
std::optional<StringView> LinkedPackage(StringView url) {
    constexpr StringView Link = u"market://details?id=";
    constexpr StringView Name = u"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789._";
    if (!url.starts_with(Link)) {
        return std::nullopt;
    }
    const StringView package = url.substr(Link.size());
    // The name ends at the first character that can't be part of one: "a.b&x=1" gives "a.b". The
    // result is a view into the address and must not outlive it. It may be empty if nothing
    // follows the link, which still counts as a store link.
    return package.substr(0, package.find_first_not_of(Name));
}

// A store link leads to the store's web page, and nowhere if no store is set; everything else stays.
String WithoutStoreLink(StringView url) {
    const std::optional<StringView> package = LinkedPackage(url);
    if (package && Config::URL_STORE.empty()) {
        return {};
    }
    // The "=" and "&" inside the referrer are escaped, or the store would take what follows as
    // parameters of its own.
    return package ? Text(Config::URL_STORE, u"/store/apps/details?id=", *package,
                          u"&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26utm_campaign%3Dqj",
                          Config::PID)
                   : WithLanguage(url);
}

// The store of iPhones has numbers for its applications, which the maker's list knows. Of several, the one in
// the player's language is meant.
String ApplePage(StringView package) {
    // Ranks an entry: 0 if it is another package or has no number, 2 if its language suits the
    // player, else 1. "Suits" means that both are Japanese or neither is, so a French entry suits
    // an English player. With "ja" and "en" entries of one package, a Japanese player gets 2 and
    // 1.
    const auto rank = [package = StringEx::ToLowerCase(package)](const GameAppli& appli) {
        const bool same =
            StringEx::ToLowerCase(appli.AndPkg) == package || StringEx::ToLowerCase(appli.IOSPkg) == package;
        return !same || appli.IOSId.empty() ? 0 : (appli.Language == u"ja") == Language::Japanese() ? 2 : 1;
    };
    const std::vector<GameAppli> applis = PeltaBase::GetInstance().GetAppList(false, false);
    // Of entries with the same rank the first one wins. For an empty list this is end(), so that
    // is checked before the entry is read.
    const auto best = std::ranges::max_element(applis, {}, rank);
    if (best != applis.end() && rank(*best) > 0) {
        return Text(Config::URL_STORE, best->Language == u"ja" ? u"/jp" : u"", u"/app/id", best->IOSId,
                    u"?mt=8");
    }
    if (Config::DEBUG) {
        ui::Dialog dialog(ui::Dialog::DIALOG_ERROR, u"OpenBrowser");
        dialog.SetText(Text(u"ﾊﾟｯｹｰｼﾞ「", package,
                            u"」からAppleIdへの変換に失敗しました。\n"
                            u"共有DBに登録されているか確認してください。"));
        dialog.Show([](int32_t) {});
        // The empty address makes OpenBrowser answer false.
        return {};
    }
    return Config::URL_STORE + u"/app/id?mt=8";
}

} // namespace

// The context is made once and kept, and Init makes it fresh for each call. Only the call that
// finds the screen closed clears it; painting_ tells which one that is.
Graphics& Canvas::BeginPaint() {
    if (!graphicsBuffer_) {
        graphicsBuffer_ = std::make_unique<Graphics>();
    }
    graphicsBuffer_->Init();
    if (!std::exchange(painting_, true)) { // else what is translucent piles up
        platform::Gl::Clear(false, true, Graphics::ArgbToColor(background_));
    }
    BeginPaint(*graphicsBuffer_, -1);
    return *graphicsBuffer_;
}

void Canvas::EndPaint() {
    // The flag has to fall before the other EndPaint, which chooses the current context by it: now
    // it sets none. BeginPaint must have been called before, as it makes the buffer.
    painting_ = false;
    EndPaint(Deref(graphicsBuffer_));
}

void Canvas::BeginPaint(Graphics& g, int32_t meshId) {
    g.BeginPaint(meshId);
}

void Canvas::EndPaint(Graphics& g) {
    g.EndGLRender(true);
    // An offscreen that ends while the screen is open hands back to the screen's context, so
    // painting can go on there.
    Graphics::SetCurrent(painting_ ? graphicsBuffer_.get() : nullptr); // what is painted while the screen is
}

// Replaces all four captions, so one that is given as none is gone. Nothing changes on the screen
// until UpdateSoftLabel copies them.
void Canvas::SetSoftLabel(Caption left, Caption right, Caption third, Caption fourth) {
    softLabel_ = {std::move(left), std::move(right), std::move(third), std::move(fourth)};
}

void Canvas::SetSoftLabel(int32_t type, Caption label) {
    At(softLabel_, type) = std::move(label);
    // This copies all four captions, so others that were set before and still waited show now as
    // well.
    UpdateSoftLabel();
}

// Answers with what is shown, not with what is set and still waits.
const Canvas::Caption& Canvas::GetSoftLabel(int32_t id) const {
    return At(showSoftLabel_, id);
}
void Canvas::RegistBackSoftLabel(StringView label) {
    AddLabel(backSoftLabels_, label);
}
void Canvas::RegistMenuSoftLabel(StringView label) {
    AddLabel(menuSoftLabels_, label);
}

void Canvas::UnregistBackSoftLabel(StringView label) {
    std::erase(backSoftLabels_, StringEx::ToLowerCase(label));
}
void Canvas::UnregistMenuSoftLabel(StringView label) {
    std::erase(menuSoftLabels_, StringEx::ToLowerCase(label));
}

int32_t Canvas::GetWidth() const {
    return PeltaPlugin::GetWidth();
}
int32_t Canvas::GetHeight() const {
    // With 16 to 9 the ratio is 56.25, and a width of 1280 gives 720.01, so 720. The 0.01 lifts a
    // product that float arithmetic leaves just below a whole number.
    return aspectRatio_ ? ToInt(*aspectRatio_ * float(GetWidth()) / 100 + 0.01f) : PeltaPlugin::GetHeight();
}
int32_t Canvas::GetStatusBarHeight() const {
    return PeltaPlugin::GetStatusBarHeight();
}
int32_t Canvas::GetStatusBarPosition() const {
    return PeltaPlugin::GetStatusBarPosition();
}
bool Canvas::IsFullscreen() const {
    return PeltaPlugin::IsFullscreen();
}

void Canvas::Fullscreen(bool enable) {
    const FormManagerBase* forms = FormManagerBase::GetInstance();
    // During a capture the request is dropped, not kept for later. Without a form manager there
    // can be no capture, so it goes through.
    if (!forms || !forms->IsCapturing()) {
        PeltaPlugin::Fullscreen(enable);
    }
}

bool Canvas::UpdateAdMobView() {
    // Height 0 stands for no banner, the same value that admobScreenHeight_ has while none was
    // asked for. So with ads off nothing happens, unless a banner has to go. With ads on, a change
    // from 1920 to 1080 differs from the noted height and makes a new one.
    const int32_t height = Config::ADMOB_ENABLE ? platform::Screen::Height() : 0;
    if (Config::ENGINE_EDITOR || !IApplication::GetReadyAd() || height == admobScreenHeight_) {
        return false;
    }
    RemoveAdMobView();
    // This comes after RemoveAdMobView, which sets the height to 0. It is noted even if no banner
    // can be made, so a failed attempt isn't repeated at each update.
    admobScreenHeight_ = height;
    if (Config::ADMOB_ENABLE) {
        if (auto banner = AdMobPlugin::CreateAdMobView(
                Config::AD_SIZE, AdMobPlugin::GetUnitId(Config::AD_UNIT_ID), Config::AD_LOCATION)) {
            admobView_ = std::make_shared<AdMobView>(std::move(banner));
        }
    }
    PeltaPlugin::ResetResolution(); // the game gets what the banner leaves
    return true;
}

void Canvas::RemoveAdMobView() {
    // With the height forgotten, the next UpdateAdMobView makes a banner again if ads are on.
    admobScreenHeight_ = 0;
    // The member is emptied first, so GetAdMobView gives none during Dispose, and a second call
    // does nothing.
    if (auto view = std::exchange(admobView_, nullptr)) {
        view->Dispose();
    }
}

void Canvas::DrawStringBG(Graphics& g, StringView text, int32_t x, int32_t y, int32_t fontSize,
                          int32_t textColor, int32_t bgColor, int32_t anchor) {
    const int32_t width = g.StringWidth(text);
    const int32_t left = anchor & Graphics::ANCHOR_RIGHT ? x - width : x;
    g.FillRect(float(left), float(y + 1), float(width), float(fontSize), bgColor);
    g.SetColor(textColor);
    g.DrawString(text, float(x), float(y), anchor);
}

void Canvas::DrawDebugInfo(Graphics& g) const {
    constexpr int32_t FontSize = 36, LineHeight = FontSize + 2;
    if (!Config::DEBUG) {
        return;
    }
    g.PushFont(FontSize);
    int32_t y = DebugTop;
    // The height shown is the plugin's, which an aspect ratio set here doesn't change, while
    // GetHeight would follow the ratio.
    for (const String& line : {Text(u"Screen(", GetWidth(), u",", PeltaPlugin::GetHeight(), u")"),
                               String(At(CONTROLLER_TYPE_NAMES, ControllerType()))}) {
        DrawStringBG(g, line, GetWidth() - 8, y, FontSize, Graphics::WHITE, DebugGround,
                     Graphics::ANCHOR_RIGHT);
        y += LineHeight;
    }
    g.PopFont();
}

void Canvas::DrawDebugForm(Graphics& g) const {
    FormManagerBase* forms = FormManagerBase::GetInstance();
    if (!Config::DEBUG || !forms) {
        return;
    }
    // A scale of 300 gives a font of 36. The forms are then 38 pixels apart, from DebugTop down in
    // the order of the manager's list.
    const int32_t fontSize = ToInt(IApplication::GetScreenScale() * 12 / 100);
    g.PushFont(fontSize);
    for (int32_t i = 0; i < forms->GetFormsNum(); i++) {
        const FormBase& form = *forms->GetForm(i);
        DrawStringBG(g,
                     Text(form.ToString(), u"    SoftKey(", form.GetLeftSoftLabel().value_or(u""), u",",
                          form.GetRightSoftLabel().value_or(u""), u")"),
                     8, DebugTop + i * (fontSize + 2), fontSize, Graphics::WHITE, DebugGround,
                     Graphics::ANCHOR_LEFT);
    }
    g.PopFont();
}

void Canvas::Vibrator(int64_t milliseconds) {
    // A pattern begins with a pause, so a single vibration needs a pause of 0 before it.
    Vibrator(std::array<int64_t, 2>{0, milliseconds});
}
void Canvas::Vibrator(std::span<const int64_t> pattern) {
    PeltaPlugin::Vibrator(pattern);
}

String Canvas::ImeOnBlock(StringView text, int32_t displayMode, int32_t inputMode) {
    return PeltaPlugin::ImeOnBlock(text, displayMode, inputMode);
}

bool Canvas::OpenBrowser(StringView address) {
    const bool apple = Config::APPLI_TYPE == Config::APPLITYPE_IPHONE && !Config::URL_STORE.empty();
    // Only here are store links turned into numbered pages. Without a store the link stays as it
    // is, and WithoutStoreLink later makes it empty.
    const std::optional<StringView> package = apple ? LinkedPackage(address) : std::nullopt;
    const String url = package ? ApplePage(*package) : String(address);
    if (url.empty()) {
        return false;
    }
    // The query may hold what only the page may know.
    const String failure = Text(u"ブラウザの起動に失敗しました。", url.substr(0, url.find(u'?')));
    // Does the work on the UI thread, as OpenBrowser may be called from others. The frame is noted
    // and the forms are told before the page opens, so both happen even if opening fails;
    // OpenBrowsing is called only after success.
    auto open = [&] {
        IApplication* app = IApplication::GetCurrentApp();
        if (app) {
            lastOpenBrowserFrame_ = app->GetTotalFrames();
            if (app->GetFormManager()) {
                app->GetFormManager()->ProcessEvent({AppEventType::Browser, url});
            }
        }
        const bool opened = platform::OpenUrl(ToUtf8(WithoutStoreLink(url)));
        if (app && opened) {
            app->OpenBrowsing();
        }
        return opened;
    };
    try {
        if (IApplication::RunOnUiThread(open)) {
            return true;
        }
        Log::Info(failure);
    } catch (const std::exception& error) {
        // An exception from opening counts as a failure like any other: it is logged, and the
        // caller gets false.
        Log::Info(failure, error);
    }
    return false;
}

} // namespace pelta
