/*
 * Draws screens straight into a picture and compares pixels, to find out whether names are shown
 * whole and whether they disturb what stands beside them. One test changes just the last character
 * of long names and wants the picture to change. Two others swap a short name for a long one and
 * want the areas beside it to stay the same. The last varies a second title and watches the first.
 * The tests fill the shared static state, ModeForm included, before FindScreen looks up what to
 * draw, so no key is pressed to get there.
 */
#include "framework/text/Language.h"
#include "game/catalogue/NewGame.h"
#include "game/menus/PagedList.h"
#include "game/menus/Screens.h"
#include "game/state/AwardState.h"
#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/RecordState.h"
#include "game/state/ScreenNumber.h"
#include "tests/game/screen/Scene.h"
#include "tests/shared/Look.h"

namespace game {
namespace {

using namespace pelta;

// One row for each screen that shows names, with the cursor values that select the right tab or
// page. Name becomes part of the test's name, so it has to be unique and made of plain letters and
// digits.
struct Place {
    const char* Name;
    int32_t Screen, StatusX, FormX, Page;
};
constexpr Place places[] = {
    {"BestSellers", ScreenNumber::CompanyRecords, 0, 0, 0},
    {"PastGames", ScreenNumber::PagedList, 0, 0, PagedList::PastGames},
    {"ProductDetails", ScreenNumber::ProductDetails, 0, 0, 0},
    {"Trophies", ScreenNumber::Trophies, 0, 0, 0},
    {"Market", ScreenNumber::MarketResearch, 0, 2, 0},
};

class LongNamesTest : public SceneTest, public testing::WithParamInterface<Place>, protected NewGame {
protected:
    // What the screen looks like when a game and a console have names as long as an English game lets players
    // enter.
    std::vector<int32_t> See(char16_t last) {
        // The title goes to each place that one of the screens may take it from, so the same
        // helper serves all parameters. With the last character it has 13 characters, the
        // console's name 9.
        GameTitle[0] = KaishaBestName[0] = AwardState::TaisyoZyusyoName[0][0] =
            String(u"とてもとても長い冒険の名") + last;
        HardName[0] = String(u"ドラゴンマシン号") + last;
        Show([](Graphics& g) { Deref(FindScreen(FlowState::ModeForm)).Draw(g); });
        return picture->GetARGBPixels(0, 0, 720, 840);
    }
};

TEST_P(LongNamesTest, AreShownToTheirLastCharacter) {
    ASSERT_TRUE(Language::SetLanguagePack(String(Language::PELTA_ENGLISH), std::nullopt, false));
    NewGamePara();
    GameSyukka[0] = KaishaBestHonsu[0] = 12'345'678;
    HardSyukka[0] = 99'990'000;
    AwardState::TaisyoZyusyoMax[0] = 1;
    CursorState::List[0] = HardList[0] = 0;
    CursorState::ListMax = HardListMax = BestListMax = 1;
    CursorState::StatusX = GetParam().StatusX;
    CursorState::FormX = GetParam().FormX;
    CursorState::FormPageNow = GetParam().Page;
    FlowState::ModeForm = GetParam().Screen;
    // The first picture is dropped, so that whatever a first drawing still sets up is done before
    // pictures are compared.
    See(u'前');
    const std::vector<int32_t> first = See(u'前');
    // Were two pictures with the same name to differ, an animation could make the next check pass.
    ASSERT_EQ(first, See(u'前')) << "nothing else moves";
    // A name that is cut off before its end would look the same with either last character.
    EXPECT_NE(first, See(u'船'));
}

INSTANTIATE_TEST_SUITE_P(Screens, LongNamesTest, testing::ValuesIn(places),
                         [](const auto& info) { return std::string(info.param.Name); });

TEST_F(SceneTest, AConsolesNameLeavesTheFiguresOfAGameAlone) {
    ASSERT_TRUE(Language::SetLanguagePack(String(Language::PELTA_ENGLISH), std::nullopt, false));
    NewGame::NewGamePara();
    CursorState::List[0] = 0;
    CursorState::ListMax = 1;
    FlowState::ModeForm = ScreenNumber::ProductDetails;
    const auto figures = [this](StringView console) {
        GameState::GameHardName[0] = console;
        Show([](Graphics& g) { Deref(FindScreen(FlowState::ModeForm)).Draw(g); }, 2);
        // The area runs from x 118 to the right edge, at three pixels a unit: it starts at 354 and
        // is 366 wide, which makes 720.
        return picture->GetARGBPixels(3 * 118, 0, 3 * 122, 840);
    };
    EXPECT_EQ(figures(u"Pico"), figures(u"wwwwwwwwwwwwww"));
}

TEST_F(SceneTest, ACompanysNameStaysInTheMessageAboutItsSave) {
    FlowState::ModeForm = ScreenNumber::Message;
    FlowState::ModeCaption = MessageNumber::ReplaceSave;
    RecordState::KirokuLoadGameDay = 19 * 48 + 47;
    for (const StringView language : {Language::PELTA_JAPANESE, Language::PELTA_ENGLISH}) {
        ASSERT_TRUE(Language::SetLanguagePack(String(language), std::nullopt, false));
        // These are the margins left and right of the message, from 0 to 27 and from 212 to 240.
        // The text between them may change with the name, but a name that runs out of the message
        // would change a margin.
        const auto besideIt = [&](StringView company) {
            RecordState::KirokuLoadGameName = company;
            Show([](Graphics& g) { Deref(FindScreen(FlowState::ModeForm)).Draw(g); }, 2);
            platform::Look(device, Language::Japanese() ? "replace-save" : "replace-save-english");
            return std::pair(picture->GetARGBPixels(0, 0, 3 * 27, 840),
                             picture->GetARGBPixels(3 * 212, 0, 3 * 28, 840));
        };
        EXPECT_EQ(besideIt(u"Pico"), besideIt(u"とてもとても長い会社の名前だ"));
    }
}

// The titles of a list have one size, but no single one makes them all small.
class ListedTitlesTest : public SceneTest, protected NewGame {
protected:
    // The list down to the end of its first title.
    std::vector<int32_t> SeeFirst(StringView second, int32_t end) {
        GameTitle[1] = KaishaBestName[1] = second;
        Show([](Graphics& g) { Deref(FindScreen(FlowState::ModeForm)).Draw(g); });
        // The picture ends above the second title, so a difference can only come from what that
        // title does to the first.
        return picture->GetARGBPixels(0, 0, 720, 3 * end);
    }
};

TEST_F(ListedTitlesTest, ShareTheirSizeUnlessOneIsExtreme) {
    NewGamePara();
    GameTitle[0] = KaishaBestName[0] = u"星のぼうけん";
    for (int32_t game = 0; game < 2; ++game) {
        GameSyukka[game] = KaishaBestHonsu[game] = 12'345'678;
        CursorState::List[game] = game;
    }
    CursorState::ListMax = BestListMax = 2;
    CursorState::FormPageNow = PagedList::PastGames;
    // End is where the first title ends on that screen, in units of three pixels: 110 keeps 330
    // rows of the picture, 68 keeps 204.
    const struct {
        int32_t Screen, End;
        StringView Long;
    } lists[] = {{ScreenNumber::PagedList, 110, u"ドラゴンマシン大冒険記"},
                 {ScreenNumber::CompanyRecords, 68, u"ドラゴンマシン大冒険"}};
    for (const auto& [screen, end, longer] : lists) {
        SCOPED_TRACE(screen);
        FlowState::ModeForm = screen;
        SeeFirst(u"月", end);
        const std::vector<int32_t> alone = SeeFirst(u"月", end);
        // A second title of 11 or 10 characters still counts for the common size, so the first one
        // changes with it.
        EXPECT_NE(alone, SeeFirst(longer, end));
        // One of 14 characters is the extreme: the first title looks just as it does beside a
        // title of a single character.
        EXPECT_EQ(alone, SeeFirst(u"とてもとても長い名前の冒険活", end));
    }
}

} // namespace
} // namespace game
