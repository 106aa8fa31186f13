#include "framework/bridge/InterstitialAd.h"
#include "framework/core/Config.h"
#include "platform/engine/Clock.h"
#include "tests/shared/Speak.h"
#include "tests/shared/Workers.h"

namespace pelta {
namespace {

using platform::Clock;
using platform::JavaObject;
using platform::JavaValue;

// An ad network whose ad loads until the player has read so, and then shows for a moment, or fails.
class InterstitialAdThreads : public WorkersTest {
protected:
    InterstitialAdThreads() {
        Speak(u"ja-JP");
        Clock::Hold(0);
        auto ad = std::make_shared<const JavaObject>(
            "ad", platform::JavaMethods{{"getState", [this](auto) { return JavaValue(int32_t(state)); }},
                                        {"show", [this](auto) -> JavaValue {
                                             if (fails) {
                                                 throw platform::Error("There is no ad.");
                                             }
                                             state = InterstitialAd::Shown;
                                             return {};
                                         }}});
        platform::JavaClass::Add(JavaObject("pelta.android.plugin.ad.Interstitial",
                                            {{"startInterstitialAd", [ad](auto) { return ad; }}}));
        ad_.SetAdUnitId(u"id");
    }

    // What the player reads until the ad has gone. Time only goes on while there is something to read.
    std::vector<String> Show() {
        std::vector<String> texts;
        RunWorkers(
            1,
            [&](int) {
                EXPECT_TRUE(ad_.Load());
                try {
                    ad_.Show();
                } catch (const platform::Error&) {
                    EXPECT_TRUE(fails);
                }
            },
            [&] {
                if (const auto notice = InterstitialAd::GetNotice()) {
                    if (texts.empty() || texts.back() != notice->Text) {
                        texts.push_back(notice->Text);
                    }
                    state = InterstitialAd::Loaded;
                    Clock::Advance(0.01);
                } else if (state == InterstitialAd::Shown) {
                    state = InterstitialAd::Close;
                }
            });
        return texts;
    }

    InterstitialAd ad_;
    bool fails = false;
    InterstitialAd::State state = InterstitialAd::Load_; // touched on the UI thread only
};

TEST_F(InterstitialAdThreads, IsAnnouncedAndGoesAway) {
    const std::vector<String> texts = Show();
    ASSERT_GT(texts.size(), 4u);
    EXPECT_EQ(texts.front().substr(0, 7), u"広告読み込み中");
    EXPECT_EQ(std::vector(texts.end() - 4, texts.end()),
              (std::vector<String>{u"広告まで 3秒", u"広告まで 2秒", u"広告まで 1秒", u"広告まで 0秒"}));
    EXPECT_EQ(state, InterstitialAd::Close);
    EXPECT_EQ(ad_.GetState(), InterstitialAd::None);
    EXPECT_FALSE(InterstitialAd::GetNotice());
}

TEST_F(InterstitialAdThreads, LeavesNothingBehindWhenItFails) {
    fails = true;
    Show();
    EXPECT_EQ(ad_.GetState(), InterstitialAd::None);
    EXPECT_FALSE(InterstitialAd::GetNotice());
}

TEST_F(InterstitialAdThreads, WithoutANetworkThereIsNone) {
    platform::JavaClass::Add(JavaObject("pelta.android.plugin.ad.Interstitial", {}));
    EXPECT_FALSE(ad_.Load());
    ad_.Show();
    ad_.SetAdUnitId(u"");
    EXPECT_THROW(ad_.Load(), ArgumentException);
}

} // namespace
} // namespace pelta
