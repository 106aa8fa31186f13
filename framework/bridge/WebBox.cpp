/*
 * Shows a web page through a component, the device's own view or the browser, a choice fixed at
 * construction. LoadUrl starts a page; a component's answers return through Callback, which looks
 * at alive_ before it passes them to OnLoaded, OnError or OnJS. Dispose empties alive_, which cuts
 * off late answers. The boxes share webList_, whose order GetTop depends on.
 */
#include "framework/bridge/WebBox.h"

#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/JString.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Try.h"
#include "framework/core/Types.h"
#include "platform/engine/Screen.h"

namespace pelta {
namespace {

template <class T = void, class... A> T View(const char* method, const A&... arguments) {
    return PluginBase::Call<T>(platform::JavaClass::Find("plugin.WebBox"), method, arguments...);
}

// The box, unless it was disposed. The pointer isn't held on to: whoever is told something may delete it.
WebBox* Living(const std::weak_ptr<WebBox*>& alive) {
    const auto box = alive.lock();
    return box ? *box : nullptr;
}

} // namespace

WebBox::WebBox(std::function<void()> onClosed, int32_t flags)
    : Fullscreen(flags == Browser), flags_(PluginBase::OnDevice() ? flags : int32_t(Browser)),
      onClosed_(std::move(onClosed)), alive_(std::make_shared<WebBox*>(this)), rect_(GetFirstSurface()) {
    // Gree is tested first, so a box given both flags uses the component, as the later checks of
    // component_ do.
    if (flags_ & Gree) {
        component_ =
            PluginBase::Call<PluginBase::Object>(platform::JavaClass::Find("WebViewObject"), "create");
    } else if (flags_ & Old) {
        // The device tells this object by its name.
        platform::JavaClass::Add(platform::JavaObject(
            "WebBox", {{"OnWebViewClose", [callback = Callback(&WebBox::OnWebViewClose)](auto arguments) {
                            return callback->Call("call", arguments);
                        }}}));
        View("create");
    }
}

WebBox::~WebBox() {
    // A destructor is noexcept: an exception that left it would end the program.
    Try(u"WebBox", [this] { Dispose(); });
}

void WebBox::SetViewRect(const Rect& area, int32_t surfaceX, int32_t surfaceY, float scaleRatio) {
    // At 50 percent, an X of 100 on a surface at 20 becomes 20 + 50 = 70. The 0.01 makes up for
    // float products that land just under a whole number.
    auto scaled = [&](int32_t value) { return ToInt(scaleRatio * float(value) / 100 + 0.01f); };
    rect_ =
        Rect(surfaceX + scaled(area.X), surfaceY + scaled(area.Y), scaled(area.Width), scaled(area.Height));
    if (component_) {
        UpdateMargins();
    } else if (flags_ & Old) {
        View("setViewRect", rect_.X, rect_.Y, rect_.Width, rect_.Height);
    }
}

void WebBox::UpdateMargins() {
    // The component wants distances from the four screen edges: on a screen 1080 wide, X 40 and
    // width 1000 leave 40 on the right.
    PluginBase::Call(*component_, "SetMargins", rect_.X, rect_.Y,
                     platform::Screen::Width() - (rect_.X + rect_.Width),
                     platform::Screen::Height() - (rect_.Y + rect_.Height), false);
}

void WebBox::LoadUrl(StringView url) {
    if (!alive_) {
        return;
    }
    url_ = StringUtil::Replace(url, u"http://", u"https://");
    if (!component_) {
        loading_ = LoadingStates::Success; // neither the view nor the browser would tell
        if (flags_ & Old) {
            View("loadUrl", url_);
        } else if (!PeltaPlugin::OpenBrowser(url_)) {
            loading_ = LoadingStates::Failure;
        }
        return;
    }
    // Set before the component is called, because OnLoaded and OnError ignore answers in any other
    // state.
    loading_ = LoadingStates::Loading;
    const std::optional<String> none;
    PluginBase::Call(*component_, "Init", Callback(&WebBox::OnJS), false, StringView(),
                     Callback(&WebBox::OnError), none, Callback(&WebBox::OnLoaded), true, 0, none, none);
    PluginBase::Call(*component_, "LoadURL", url_);
    UpdateMargins();
    SetVisible(!InvisibleLoading && !ShowProgress);
    // A box that loads again moves to the end instead of being listed twice, so GetTop finds it
    // first.
    std::erase(webList_, this);
    webList_.push_back(this);
}

void WebBox::SetVisible(bool visible) {
    if (component_) {
        PluginBase::Call(*component_, "SetVisibility", visible);
    } else if (flags_ & Old) {
        View("setVisible", visible);
    }
    visible_ = visible;
}

bool WebBox::Visible() const {
    if (flags_ & Gree) {
        return component_ && PluginBase::Call<bool>(*component_, "GetVisibility");
    }
    return flags_ & Old ? View<bool>("visible") : PluginBase::OnDevice() || visible_;
}

void WebBox::Back() {
    if (component_ && PluginBase::Call<bool>(*component_, "CanGoBack")) {
        PluginBase::Call(*component_, "GoBack");
    } else {
        Dispose();
    }
}

void WebBox::Dispose() {
    // Makes a second call harmless, such as the destructor's after an explicit Dispose.
    if (!std::exchange(alive_, nullptr)) {
        return;
    }
    std::erase(webList_, this);
    if (component_) {
        // Has to come while component_ is still set, or the component would never be told to hide.
        SetVisible(false);
        component_ = nullptr;
    } else if (flags_ & Old) {
        View("dispose");
    }
}

WebBox* WebBox::GetTop() {
    const auto top =
        std::find_if(webList_.rbegin(), webList_.rend(), [](WebBox* box) { return box->Fullscreen; });
    return top == webList_.rend() ? nullptr : *top;
}

// What the device calls with a text.
PluginBase::Object WebBox::Callback(void (WebBox::*method)(const String& text)) {
    return std::make_shared<const platform::JavaObject>(
        "Callback",
        platform::JavaMethods{
            {"call", [alive = std::weak_ptr(alive_), method](std::span<const platform::JavaValue> arguments) {
                 WebBox* box = Living(alive);
                 // A missing argument or one that isn't a string arrives as an empty text; the
                 // method is called all the same.
                 const auto* text = arguments.empty() ? nullptr : std::get_if<std::string>(&arguments[0]);
                 if (box) {
                     (box->*method)(text ? ToUtf16(*text) : String());
                 }
                 return platform::JavaValue();
             }}});
}

void WebBox::OnLoaded(const String& url) {
    if (loading_ != LoadingStates::Loading) {
        return;
    }
    loading_ = LoadingStates::Success;
    // The handler may delete this box, so afterwards only this weak pointer tells whether it can
    // still be shown.
    const std::weak_ptr<WebBox*> alive = alive_;
    if (const auto tell = OnLoadSuccess) {
        tell(url);
    }
    if (WebBox* box = Living(alive)) {
        box->SetVisible(true);
    }
}

void WebBox::OnError(const String& url) {
    if (loading_ != LoadingStates::Loading) {
        return;
    }
    loading_ = LoadingStates::Failure;
    if (const auto tell = OnLoadFailure) {
        tell(url);
    }
}

void WebBox::OnJS(const String& text) {
    // Only the first @ divides: "Jump@a@b" opens "a@b", while a text without @ goes to OnMessage.
    const size_t at = text.find(u'@');
    if (at != text.npos && StringEx::ToLowerCase(text.substr(0, at)) == u"jump") {
        PeltaPlugin::OpenBrowser(text.substr(at + 1));
    } else if (const auto tell = OnMessage) {
        tell(text);
    }
}

void WebBox::OnWebViewClose(const String&) {
    // Copied because the handler may delete the box, and its onClosed_ with it, while it runs.
    const auto tell = onClosed_;
    Dispose();
    if (tell) {
        tell();
    }
}

} // namespace pelta
