#pragma once

#include "framework/bridge/PluginBase.h"
#include "framework/core/Rect.h"

namespace pelta {

// A web page over the game. UI thread only.
//
// By itself it opens in the player's browser. The device can have a view of its own for it (Old), or a
// component, "WebViewObject", which alone tells how loading went and what the page says (Gree). What comes
// after Dispose reaches nobody.
class WebBox {
public:
    enum Flags : int32_t { Browser = 0, Old = 1, Gree = 2 };
    enum class LoadingStates { None, Loading, Success, Failure };

    // Tells when the player has closed the device's view. A component that the device lacks is an Error.
    explicit WebBox(std::function<void()> onClosed = {}, int32_t flags = Browser);
    ~WebBox();
    WebBox(const WebBox&) = delete;

    // Without SetViewRect, a page covers this: the first surface, or the screen while there is none.
    static inline Upcall<Rect()> GetFirstSurface;
    // An area of a surface in its own pixels, which is at x and y of the screen and drawn at so many percent.
    void SetViewRect(const Rect& area, int32_t surfaceX, int32_t surfaceY, float scaleRatio);
    void LoadUrl(StringView url); // by https alone
    void SetVisible(bool visible);
    bool Visible() const;
    void Back(); // to the page before, or else away
    void Dispose();
    bool IsDispose() const { return !alive_; }
    // The latest page with a component that fills the screen: it takes the back key.
    static WebBox* GetTop();

    bool Fullscreen;
    bool InvisibleLoading = false, ShowProgress = false; // either hides the view until the page is there
    std::function<void(const String&url)> OnLoadSuccess, OnLoadFailure;
    std::function<void(const String& message)> OnMessage; // but for "jump@address", which opens the browser

    const Rect& DisplayRect() const { return rect_; } // in pixels of the screen
    const String& Url() const { return url_; }
    LoadingStates LoadingState() const { return loading_; }

private:
    PluginBase::Object Callback(void (WebBox::*method)(const String& text));
    void OnLoaded(const String& url);
    void OnError(const String& url);
    void OnJS(const String& text);
    void OnWebViewClose(const String& message);
    void UpdateMargins();

    static inline std::vector<WebBox*> webList_; // those with a component, as they were loaded

    const int32_t flags_;
    const std::function<void()> onClosed_;
    std::shared_ptr<WebBox*> alive_; // until Dispose
    PluginBase::Object component_;
    Rect rect_;
    String url_;
    bool visible_ = false;
    LoadingStates loading_ = LoadingStates::None;
};

} // namespace pelta
