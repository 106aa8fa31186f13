// Painting, the captions of the soft keys, and what the device does for the screen.
#include "framework/app/Config.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/JString.h"
#include "framework/core/Log.h"
#include "framework/core/Types.h"
#include "framework/graphics/Canvas.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/MeshManager.h"
#include "framework/text/Language.h"
#include "platform/engine/Resources.h"

namespace pelta {
namespace {

// -1: all of them.
template <class F> void ForMeshes(Graphics& g, int32_t meshId, F action) {
    const auto& managers = g.MeshManagers();
    for (size_t i = 0; i < managers.size(); i++) {
        // Places without a manager are skipped, and an id that matches none does nothing.
        if (managers[i] && (meshId == -1 || meshId == int32_t(i))) {
            action(*managers[i]);
        }
    }
}

void AddLabel(std::vector<String>& labels, StringView label) {
    // Kept in lower case and only once, so that Unregist, which lowers its label too, finds it
    // however it was spelled.
    String lower = StringEx::ToLowerCase(label);
    if (std::find(labels.begin(), labels.end(), lower) == labels.end()) {
        labels.push_back(lower);
    }
}

// The page is told the language it is read in, before its fragment.
String WithLanguage(StringView url) {
    // For a?x=1#top the tag starts with & and goes before the #. Without a #, rfind answers npos,
    // the greatest value, and min puts the tag at the end.
    String tag = Text(url.find(u'?') == url.npos ? u'?' : u'&', u"_lh=", Language::GetLanguageCode());
    return String(url).insert(std::min(url.rfind(u'#'), url.size()), tag);
}

// A store link leads to the store's web page; everything else stays.
String WithoutStoreLink(StringView url) {
    constexpr StringView Link = u"market://details?id=";
    if (!url.starts_with(Link)) {
        return WithLanguage(url);
    }
    StringView package = url.substr(Link.size());
    // The id is cut at the first character that isn't listed here: com.example.app&x=1 gives
    // com.example.app. If all are listed, npos keeps the whole.
    constexpr StringView Name = u"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789._";
    package = package.substr(0, package.find_first_not_of(Name));
    return Text(Config::URL_STORE, u"/store/apps/details?id=", package,
                u"&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26utm_campaign%3Dqj", Config::PID);
}

} // namespace

// The buffer is made at the first paint and used again for later ones. While painting_ is true,
// another paint that ends gives the current Graphics back to this buffer.
Graphics& Canvas::BeginPaint() {
    if (!graphicsBuffer_) {
        graphicsBuffer_ = std::make_unique<Graphics>();
    }
    graphicsBuffer_->Init();
    graphicsBuffer_->GLClear(false, true, false, background_); // else what is translucent piles up
    painting_ = true;
    BeginPaint(*graphicsBuffer_, -1);
    return *graphicsBuffer_;
}

void Canvas::EndPaint() {
    // Cleared first, since the call below reads it and must leave no Graphics current.
    painting_ = false;
    EndPaint(Deref(graphicsBuffer_), -1);
}

// Opens the meshes, resets the render state and last makes g the current Graphics. In GUI mode the
// meshes are left alone. With an id, that manager also becomes the current one, while -1 opens all
// and selects none.
void Canvas::BeginPaint(Graphics& g, int32_t meshId) {
    if (!g.IsRenderGUIMode()) {
        ForMeshes(g, meshId, [](MeshManager& meshes) { meshes.BeginMesh(); });
    }
    g.ResetRender();
    g.SetFont(Font());
    if (meshId != -1 && !g.IsRenderGUIMode()) {
        g.SetCurrentMeshManager(meshId);
    }
    Graphics::SetCurrent(&g);
}

// Needs the same meshId as the BeginPaint before it, or meshes that were begun aren't ended.
void Canvas::EndPaint(Graphics& g, int32_t meshId) {
    if (!g.IsRenderGUIMode()) {
        ForMeshes(g, meshId, [](MeshManager& meshes) { meshes.EndMesh(); });
    }
    g.EndGLRender(true);
    Graphics::SetCurrent(painting_ ? graphicsBuffer_.get() : nullptr); // what is painted while the screen is
}

void Canvas::SetSoftLabel(Caption left, Caption right, Caption third, Caption fourth) {
    softLabel_ = {std::move(left), std::move(right), std::move(third), std::move(fourth)};
}

void Canvas::SetSoftLabel(int32_t type, Caption label) {
    At(softLabel_, type) = std::move(label);
    UpdateSoftLabel();
}

// Answers from showSoftLabel_, and not from softLabel_, where SetSoftLabel puts its captions.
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
    // The ratio is the height in percent of the width: 150 at a width of 720 gives 1080. The 0.01
    // lifts a result that float rounding left just below a whole number.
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
    IApplication* app = IApplication::GetCurrentApp();
    // While the form manager is capturing, the request is dropped; without an application or a
    // form manager it goes through.
    if (!app || !app->GetFormManager() || !app->GetFormManager()->IsCapturing()) {
        PeltaPlugin::Fullscreen(enable);
    }
}

void Canvas::Vibrator(int64_t milliseconds) {
    PeltaPlugin::Vibrator(std::array<int64_t, 2>{0, milliseconds});
}

bool Canvas::OpenBrowser(StringView url) {
    String failure = Text(u"ブラウザの起動に失敗しました。", url);
    // Captures by reference, which holds because the result is awaited below. The form manager
    // gets the address as the caller gave it; only the platform gets the rewritten one.
    auto open = [&] {
        if (IApplication* app = IApplication::GetCurrentApp()) {
            lastOpenBrowserFrame_ = app->GetTotalFrames();
            if (app->GetFormManager()) {
                app->GetFormManager()->ProcessEvent({AppEventType::Browser, String(url)});
            }
        }
        return platform::OpenUrl(ToUtf8(WithoutStoreLink(url)));
    };
    // A refusal and an exception end alike: logged and answered with false.
    try {
        if (IApplication::RunOnUiThread(open)) {
            return true;
        }
        Log::Info(failure);
    } catch (const std::exception& error) {
        Log::Info(failure, error);
    }
    return false;
}

} // namespace pelta
