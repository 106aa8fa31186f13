// Another of the maker's games is recommended at a start.
#include "framework/online/PeltaBase.h"
#include "framework/text/Language.h"
#include "game/online/LineupForm.h"
#include "game/online/MyLineup.h"
#include "tests/game/online/Advertise.h"
#include "tests/shared/Browser.h"
#include "tests/shared/Driver.h"

namespace game {
namespace {

using namespace pelta;

using LineupTest = Driver;

TEST_F(LineupTest, RecommendsAGameUntilThePlayerGoesOn) {
    OpenTitle();
    PeltaBase::IsUpdateLineup = PeltaBase::IsUpdateAppList = false;
    const platform::Browser browser(home);
    // Both rounds share one browser and begin at the title, which the tap at the end of a round
    // brings back.
    for (const StringView language : {Language::PELTA_ENGLISH, Language::PELTA_JAPANESE}) {
        Language::SetLanguagePack(String(language), std::nullopt, true);
        Advertise(language == Language::PELTA_JAPANESE
                      ? u"温泉宿を作って<br>日本一を目指そう!"
                      : u"Build a hot spring inn and make it the best in the whole country!");
        MyLineup::GetInstance().Start();
        ASSERT_TRUE(MyLineup::GetInstance().CheckShowableLineup());
        FormManager::GetInstance().Push(std::make_shared<LineupForm>());
        Steps(20);
        // substr(1) drops the first character of the language's constant, so that it does not get
        // into the picture's name.
        Look("lineup-opening-" + ToUtf8(language.substr(1)));
        Press('z'); // nothing can be chosen before it is open
        EXPECT_TRUE(IsOnTop<LineupForm>());
        // With the 20 steps from before, 60 have passed since the form was pushed, and by then it
        // takes the key that it ignored above.
        Steps(40);
        Press(platform::KeyUp);
        Look("lineup-" + ToUtf8(language.substr(1)));
        Press('z');
        // Going to the store does not close the form, so the player finds it again and leaves it
        // by the button.
        EXPECT_TRUE(browser.Opened().starts_with("http://store/5"));
        EXPECT_TRUE(IsOnTop<LineupForm>());
        Tap(120, 195); // the button below
        Steps(5);
        EXPECT_TRUE(IsOnTop<TitleForm>());
    }
}

} // namespace
} // namespace game
