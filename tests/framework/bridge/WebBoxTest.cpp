/*
 * Runs a web box on three kinds of device: one that has just a browser, one with a view class of
 * its own and one with a web view component. Fake Java classes write down each call they get as
 * words in a shared string, and the tests compare that string. In the other direction, the tests
 * play the device by calling the callbacks that the box handed over in Init, or a method of the
 * WebBox class.
 */
#include "framework/bridge/WebBox.h"
#include "framework/bridge/PeltaPlugin.h"
#include "tests/shared/Empty.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {
namespace {

using platform::JavaClass;
using platform::JavaMethods;
using platform::JavaObject;
using platform::JavaValue;
using Arguments = std::span<const JavaValue>;

// What the browser was opened on, and what the device's views were called with, as words.
std::string opened, called;

// Each word brings its own leading space, and a value of another kind adds nothing: false becomes
// " no", 7 becomes " 7".
std::string Word(const JavaValue& value) {
    if (auto text = std::get_if<std::string>(&value)) {
        return " " + *text;
    }
    auto number = std::get_if<int32_t>(&value);
    auto flag = std::get_if<bool>(&value);
    return number ? " " + std::to_string(*number) : flag ? (*flag ? " yes" : " no") : "";
}

// Makes a fake method that writes down its name and arguments and gives a fixed answer. The name
// is kept as a pointer, so pass a literal.
JavaMethods::value_type Note(const char* name, JavaValue answer = {}) {
    return {name, [name, answer](Arguments arguments) {
                called += std::string(called.empty() ? "" : ", ") + name;
                for (const JavaValue& argument : arguments) {
                    called += Word(argument);
                }
                return answer;
            }};
}

struct WebBoxTest : platform::HomeTest {
    std::vector<JavaValue> init; // the component's callbacks among others

    WebBoxTest() {
        PeltaPlugin::OpenBrowser.Regist([](StringView url) {
            opened = ToUtf8(url);
            return true;
        });
    }
    // Has to run before a Gree box is made, since the constructor throws without this class. Each
    // create returns the same component, so two boxes share it, and init holds the arguments of
    // the latest Init.
    void AddComponent(bool canGoBack = false) {
        auto component = std::make_shared<const JavaObject>(
            "component", JavaMethods{{"Init",
                                      [this](Arguments arguments) {
                                          init.assign(arguments.begin(), arguments.end());
                                          return JavaValue();
                                      }},
                                     Note("LoadURL"),
                                     Note("SetMargins"),
                                     Note("SetVisibility"),
                                     Note("CanGoBack", canGoBack),
                                     Note("GoBack")});
        JavaClass::Add(JavaObject("WebViewObject", {{"create", [component](auto) { return component; }}}));
    }
    // The number is the callback's place among Init's arguments. Before Init has run, at() throws.
    void Tell(size_t callback, const char* text) {
        const JavaValue value = std::string(text);
        std::get<PluginBase::Object>(init.at(callback))->Call("call", {&value, 1});
    }
    void TellMessage(const char* text) { Tell(0, text); }
    void TellError(const char* url) { Tell(3, url); }
    void TellLoaded(const char* url) { Tell(5, url); }
};

TEST_F(WebBoxTest, APageOpensInTheBrowserByHttps) {
    WebBox box;
    EXPECT_THROW(WebBox({}, WebBox::Gree), platform::Error); // which this device lacks
    box.LoadUrl(u"http://a/?back=http://b/");
    // The address inside the query is rewritten too, not just the leading one.
    EXPECT_EQ(opened, "https://a/?back=https://b/");
    EXPECT_EQ(box.LoadingState(), WebBox::LoadingStates::Success);
    // The page is in the browser, so there is nothing to hide and no history to step through: Back
    // ends the box.
    box.SetVisible(false);
    EXPECT_TRUE(box.Visible());
    box.Back();
    EXPECT_TRUE(box.IsDispose());
}

TEST_F(WebBoxTest, AnAreaFollowsItsSurface) {
    WebBox box;
    // The area is scaled by 150 percent first and moved afterwards: 20 * 1.5 + 40 = 70.
    box.SetViewRect(Rect(10, 20, 100, 50), 0, 40, 150);
    EXPECT_EQ(box.DisplayRect(), Rect(15, 70, 150, 75));
    // 3 * 33 / 100 is 0.99, which must not be cut to a width of 0.
    box.SetViewRect(Rect(0, 0, 3, 0), 0, 0, 33);
    EXPECT_EQ(box.DisplayRect().Width, 1);
}

TEST_F(WebBoxTest, TheDevicesViewTellsWhenItIsClosed) {
    JavaClass::Add(JavaObject("plugin.WebBox", {Note("create"), Note("loadUrl"), Note("dispose")}));
    int closed = 0;
    auto box = std::make_unique<WebBox>([&] { closed++; }, WebBox::Old);
    box->LoadUrl(u"https://a/");
    const JavaValue message = std::string("close");
    // The device may tell of the closing twice, but the owner hears of it once.
    for (int i = 0; i < 2; i++) {
        JavaClass::Find("WebBox").Call("OnWebViewClose", {&message, 1});
    }
    EXPECT_EQ(closed, 1);
    box.reset();
    EXPECT_EQ(called, "create, loadUrl https://a/, dispose");
}

TEST_F(WebBoxTest, AComponentTellsHowLoadingWent) {
    AddComponent();
    WebBox box({}, WebBox::Gree);
    std::string told;
    box.OnLoadSuccess = [&](const String& url) { told += "+" + ToUtf8(url); };
    box.OnLoadFailure = [&](const String& url) { told += "-" + ToUtf8(url); };
    box.OnMessage = [&](const String& text) { told += " " + ToUtf8(text); };
    box.ShowProgress = true;
    box.LoadUrl(u"a");
    // With ShowProgress the view stays hidden while the page loads.
    EXPECT_TRUE(called.ends_with("SetVisibility no")) << called;
    // After an error, the loaded message for the same page is no success: told gets "-a" without
    // "+a". The next LoadUrl starts afresh.
    TellError("a");
    TellLoaded("a"); // for the same page
    box.LoadUrl(u"b");
    TellLoaded("b");
    EXPECT_TRUE(called.ends_with("SetVisibility yes")) << called;
    // The word before the first @ counts in upper or lower case. What follows goes to the browser
    // unchanged, with its last @, and OnMessage isn't told.
    TellMessage("JumP@https://c/@");
    EXPECT_EQ(opened, "https://c/@");
    // Without an address, without a word or with another word, the text reaches OnMessage whole.
    for (const char* message : {"jump", "@x", "hop@x"}) {
        TellMessage(message);
    }
    EXPECT_EQ(told, "-a+b jump @x hop@x");
    box.Dispose();
    // Emptied after Dispose, so that calls made by Dispose itself don't count. From here on none
    // of the three strings may grow.
    opened = called = "";
    TellMessage("jump@https://d/");
    TellMessage("late");
    box.LoadUrl(u"e");
    EXPECT_EQ(told + opened + called, "-a+b jump @x hop@x");
}

TEST_F(WebBoxTest, WhoeverIsToldMayDeleteTheBox) {
    AddComponent();
    auto box = std::make_unique<WebBox>(nullptr, WebBox::Gree);
    // Destroys the box inside its own callback, so the caller must not touch a member once the
    // callback returns.
    box->OnLoadSuccess = [&](const String&) { box.reset(); };
    box->LoadUrl(u"a");
    TellLoaded("a");
    EXPECT_FALSE(box);
    EXPECT_TRUE(called.ends_with("SetVisibility no")) << called;
}

TEST_F(WebBoxTest, TheLastFullScreenComponentTakesTheBackKey) {
    AddComponent(true);
    WebBox lower({}, WebBox::Gree), upper({}, WebBox::Gree);
    lower.Fullscreen = true;
    lower.LoadUrl(u"a");
    // A second load must not leave a second entry, as GetTop has to be null at the end.
    lower.LoadUrl(u"b");
    upper.LoadUrl(u"c");
    EXPECT_EQ(WebBox::GetTop(), &lower);
    // Full screen counts as well when it is set after loading, and the later box wins.
    upper.Fullscreen = true;
    EXPECT_EQ(WebBox::GetTop(), &upper);
    // CanGoBack answers true here, so Back moves within the page and the box lives on.
    upper.Back();
    EXPECT_FALSE(upper.IsDispose());
    upper.Dispose();
    lower.Dispose();
    EXPECT_EQ(WebBox::GetTop(), nullptr);
}

} // namespace
} // namespace pelta
