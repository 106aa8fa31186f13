#include "game/online/RankForm.h"

#include "framework/core/JSystem.h"
#include "tests/shared/Driver.h"

namespace game {
namespace {

using namespace pelta;

struct Screen : RankForm {
    using RankForm::GetRankingRank;
    using RankForm::GetRankngEndTime;
    using RankForm::ListTime;
    using RankForm::PageTime;
    using RankForm::Ranking;
    using RankForm::rankings_;

    int32_t Selected() { return GetTouchValue(GameView::VALUE_SELECT, 0); }
    int32_t First() { return GetTouchValue(GameView::VALUE_FORMY, 0); }
};

class RankFormTest : public Driver {
protected:
    RankFormTest() { OpenTitle(); }

    std::shared_ptr<Screen> Open(StringView language = Language::PELTA_JAPANESE) {
        Language::SetLanguagePack(String(language), std::nullopt, true);
        auto screen = std::make_shared<Screen>();
        FormManager::GetInstance().Push(screen);
        Steps(2);
        Look("ranks-loading");
        while (screen->rankings_.empty() && Steps()) {
            std::this_thread::yield(); // to the loader
        }
        Steps(10);
        return screen;
    }
};

TEST_F(RankFormTest, Pictures) {
    for (const bool english : {false, true}) {
        const auto screen = Open(english ? Language::PELTA_ENGLISH : Language::PELTA_JAPANESE);
        const std::string name = english ? "ranks-en-" : "ranks-ja-";
        Look(name + "list");
        Press(platform::KeyUp);
        Steps(3);
        Look(name + "end");
        Press(platform::KeyDown);
        Press('z');
        for (int page = 0; page < 5; ++page) {
            Steps(3);
            Look(name + "page" + std::to_string(page));
            Press(platform::KeyRight);
        }
        Press('x');
        const int64_t now = JSystem::CurrentTimeMillis() / 1000;
        screen->rankings_[0].Date = -1;
        screen->rankings_[1].Date = now - 1;
        screen->rankings_[2].Date = now + 7300;
        screen->rankings_[0].NowLoad = true;
        Steps(3);
        Look(name + "times");
        screen->rankings_.clear();
        Steps(3);
        Look(name + "none");
        screen->Pop();
        Steps(3);
    }
}

} // namespace
} // namespace game
