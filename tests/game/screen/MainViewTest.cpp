/*
 * Draws the main view on a headless device and judges it by blocks of pixels, most often the same
 * block from two frames between which one state variable was changed. The fixture begins a new
 * game and shows office 0; a test then writes to the static game state, calls Draw, and reads the
 * result through Part, Pixel or CanTouch. Reference pictures are taken from the program in the
 * same run, so none are stored. That makes order matter: the block to compare with has to be read
 * before the state changes.
 */
#include "game/screen/MainView.h"

#include "framework/text/Language.h"
#include "game/catalogue/NewGame.h"
#include "game/screen/GameForm.h"
#include "game/screen/OfficeView.h"
#include "game/screen/StageLines.h"
#include "game/state/AwardState.h"
#include "game/state/CompanyState.h"
#include "game/state/ConsoleState.h"
#include "game/state/CursorState.h"
#include "game/state/ExpoState.h"
#include "game/state/GameState.h"
#include "game/state/InfoState.h"
#include "game/state/ProjectState.h"
#include "game/state/SalesState.h"
#include "game/state/TalkState.h"
#include "game/view/GameView.h"
#include "game/view/SurfaceManager.h"
#include "tests/game/screen/Scene.h"

namespace game {
namespace {

using namespace pelta;

class MainViewTest : public SceneTest {
protected:
    explicit MainViewTest(int width = 720, int height = 840) : SceneTest(width, height) {
        NewGame::NewGamePara();
        FlowState::GameStart = 1;
        Pictures::ShowOffice(0);
    }
    void Draw(int frames = 1) { Show(MainView::Draw, frames); }
    // Takes the game's units, of which three pixels make one: Part(229, 25, 4, 15) reads 12 by 45
    // pixels from (687, 75). The usual window of 720 by 840 is 240 by 280 units.
    std::vector<int32_t> Part(int32_t x, int32_t y, int32_t width, int32_t height) const {
        return picture->GetARGBPixels(3 * x, 3 * y, 3 * width, 3 * height);
    }
    // The touch regions follow what was drawn, so a test has to call Draw after it changes the
    // state and before it asks here.
    static bool CanTouch(int32_t kind) { return SurfaceManager::view_->GetComponentId(kind) != nullptr; }

    // Puts a game on sale and appends its page to the bottom bar. InfoMax is the number of pages
    // and also the index of the next free one, so it may rise only in the last write. From InfoMax
    // 0, Sell(0, ...) and Sell(1, ...) fill pages 0 and 1 and leave it at 2.
    static void Sell(int32_t slot, StringView title) {
        SalesState::HanbaiGame[slot] = slot;
        SalesState::HanbaiWeekly[slot].Fill(900);
        GameState::GameTitle[slot] = title;
        GameState::GameEnabled[slot] = MarketStage::OnSale;
        InfoState::InfoMode[InfoState::InfoMax] = BarPage::GameOnSale;
        InfoState::InfoList[InfoState::InfoMax++] = slot;
    }
};

TEST_F(MainViewTest, OpensTheMenuOnlyWhileNothingElseIsOpen) {
    Draw();
    EXPECT_TRUE(CanTouch(GameView::ID_KEYCLICK) && CanTouch(GameView::ID_BOTTOMBAR));
    FlowState::ModeMenu = 1;
    Draw();
    EXPECT_FALSE(CanTouch(GameView::ID_KEYCLICK));
    // The steps add up: ModeMenu is still 1 here.
    FlowState::GameStart = 0;
    Draw();
    EXPECT_FALSE(CanTouch(GameView::ID_BOTTOMBAR));
}

// The log of errors has the text of each open screen.
TEST_F(MainViewTest, AnErrorLeavesItsTrace) {
    GameForm game;
    // Index 98 is below the count of 99 and so passes for a page, but the lists of pages are
    // shorter than that.
    const int32_t pages = std::exchange(InfoState::InfoMax, 99);
    InfoState::InfoIndex = 98;
    // The exception is caught within the drawing, before it gets to the frame loop that runs it.
    Show([&](Graphics& g) { EXPECT_THROW(game.Draw(g), IndexOutOfRangeException); });
    // The middle figure is 2 after the drawing that threw and -1 after one that came to its end.
    EXPECT_EQ(game.ToString(), u"GameForm:0,2,0");
    InfoState::InfoMax = pages;
    Show([&](Graphics& g) { game.Draw(g); });
    EXPECT_EQ(game.ToString(), u"GameForm:0,-1,0");
}

struct WideMainViewTest : MainViewTest {
    WideMainViewTest() : MainViewTest(1280, 720) {}
};

// 1280 pixels are a little more than 426 of the game's.
TEST_F(WideMainViewTest, ReachesTheRightEdge) {
    Draw();
    for (int y : {5, 620, 700}) {
        // At three pixels each, 426 units end at pixel 1278. So 1277 belongs to the last whole
        // unit and 1279 to the remainder, and equal colours show that the drawing goes on to the
        // edge.
        EXPECT_EQ(Pixel(1279, y), Pixel(1277, y)) << y;
    }
}

// The frame in which the window takes another size is as good as any: there is one for each pixel that its
// edge is dragged.
TEST_F(MainViewTest, IsWholeAtOnceInAResizedWindow) {
    Draw();
    device.Resize(1000, 600);
    Draw();
    // The first frame after the change is kept. Whatever was still laid out for 720 by 840 in it
    // would differ from the second.
    const auto first = picture->GetARGBPixels(0, 0, 1000, 600);
    Draw();
    EXPECT_EQ(picture->GetARGBPixels(0, 0, 1000, 600), first);
}

TEST_F(MainViewTest, ABalloonAtTheEdgeCanBeReadWhole) {
    // Counts the pixels in the colour of the letters, without their alpha, for a balloon at x on
    // white ground. A letter cut by the edge lowers the number.
    const auto written = [&](int32_t x) {
        Show([x](Graphics& g) {
            g.FillRect(0, 0, 240, 240, Graphics::WHITE);
            OfficeView::DrawBalloon(g, x, 100, 13); // いらっしゃいませ
        });
        const auto pixels = Part(0, 0, 240, 200);
        return std::count_if(pixels.begin(), pixels.end(),
                             [](int32_t pixel) { return (pixel & 0xFFFFFF) == 0x0C45FB; });
    };
    const auto whole = written(120);
    // Without this, a balloon with no letters at all would pass below, as zero equals zero.
    EXPECT_GT(whole, 0);
    // One place is outside the picture on the left, the others are three units from either edge of
    // its 240.
    for (int32_t x : {-5, 3, 237}) {
        EXPECT_EQ(written(x), whole) << x;
    }
}

TEST_F(MainViewTest, TheStageHasRoomForWhatIsSaidInEnglish) {
    ASSERT_TRUE(Language::SetLanguagePack(String(Language::PELTA_ENGLISH), std::nullopt, false));
    // Nothing is drawn here: the widths depend on the font, and that comes with the graphics.
    Show([](Graphics& g) {
        for (const StageLines::Award& line : StageLines::AWARDS) {
            const String text = Language::LT(line.Text);
            EXPECT_LE(g.GetFont().StringWidth(text), 236) << ToUtf8(text);
            // A text that comes back unchanged has no translation. Empty lines are excused.
            EXPECT_TRUE(text != line.Text || text.empty()) << ToUtf8(text);
        }
    });
}

// A letter's width is no whole number of pixels: news that was given a little too little room became smaller.
TEST_F(MainViewTest, NewsFillTheRoomThatIsMadeForThem) {
    ASSERT_TRUE(Language::SetLanguagePack(String(Language::PELTA_ENGLISH), std::nullopt, false));
    TalkState::MessageTime[0] = 50;
    TalkState::MessageMaxTime[0] = 96;
    for (const char16_t* text : {u"Copies sold: 59,729", u"\"Space Quest\": sales ended"}) {
        TalkState::MessageText[0] = text;
        Draw();
        // The last units before the right edge, where the final letter lies at full size. A line
        // that was made smaller ends before them and leaves no dark pixel here.
        const auto lastLetter = Part(229, 25, 4, 15);
        EXPECT_GT(std::ranges::count(lastLetter, int32_t(0xFF1E1E1E)), 0) << ToUtf8(text);
    }
}

// Pages slide within the bar, also past a title that has to be cut, and from the frame of the key on.
TEST_F(MainViewTest, PagesStayInsideTheBottomBar) {
    InfoState::InfoMax = 0;
    Sell(0, u"とてもとてもとてもとても長い名前のゲーム");
    Sell(1, u"ゲーム");
    Draw();
    // The strip above the bar has to stay as it is, while the bar has to differ from its page at
    // rest.
    const auto office = Part(0, 150, 240, 49), rests = Part(0, 202, 230, 36);
    InfoState::InfoIndex = 1;
    for (int32_t key : {1, 3}) {
        InfoState::InfoKeyFlag = key;
        for (int32_t time = 7; time > 0; --time) {
            // Set by hand before each frame, from 7 down to 1, so that every step of the slide is
            // drawn for both keys.
            InfoState::InfoTime = time;
            Draw();
            EXPECT_EQ(Part(0, 150, 240, 49), office) << key << " " << time;
            EXPECT_NE(Part(0, 202, 230, 36), rests);
        }
    }
}

// Numbers and sales grow with the company.
TEST_F(MainViewTest, LabelsGiveWayToWhatGrows) {
    ASSERT_TRUE(Language::SetLanguagePack(String(Language::PELTA_JAPANESE), std::nullopt, false));
    // How far the first dark pixel of a page's first line lies behind the label's last one.
    const auto gap = [this](int32_t x, int32_t width) {
        const std::vector<int32_t> line = Part(x, 205, width, 12);
        // These stand for "not found". A missing label is reported below; a missing dark pixel
        // counts as one beyond the right edge.
        int32_t label = -1, dark = 3 * width;
        for (int32_t i = 0; i < int32_t(line.size()); ++i) {
            // The block comes row after row, 3 * width pixels each. With a width of 128 a row has
            // 384, so index 400 is column 16 of the second row.
            const int32_t color = line[size_t(i)] & 0xFFFFFF, column = i % (3 * width);
            label = color == 0x3C64C8 ? std::max(label, column) : label;
            // Dark means little blue. The label's own colour has 0xC8 of it and is never taken for
            // the figure.
            dark = (color & 0xFF) < 0x40 ? std::min(dark, column) : dark;
        }
        EXPECT_GE(label, 0) << "no label";
        return dark - label;
    };
    InfoState::InfoMax = 1;
    InfoState::InfoMode = {BarPage::Company};
    // Nine digits reach far towards the label.
    CompanyState::SyukkaList[0] = 138'227'139;
    Draw();
    EXPECT_GT(gap(8, 128), 10);
    InfoState::InfoMax = 0;
    Sell(0, u"ゲーム");
    Draw();
    EXPECT_GT(gap(118, 110), 3);
}

// The longer a game is sold, the less room they leave.
TEST_F(MainViewTest, SalesLeaveTheChartsLabelItsSize) {
    ASSERT_TRUE(Language::SetLanguagePack(String(Language::PELTA_ENGLISH), std::nullopt, false));
    InfoState::InfoMax = 0;
    Sell(0, u"Pico");
    SalesState::HanbaiChart[0][1] = 31;
    EventState::EventCall[Past::FirstWeekSeen] = 1;
    const auto label = [this](int32_t weeks) {
        // Sell has filled every week, so without this both calls would draw the same sales. Only
        // the first `weeks` entries get copies again.
        SalesState::HanbaiWeekly[0].Fill(0);
        std::fill_n(SalesState::HanbaiWeekly[0].begin(), weeks, 900);
        Draw(2);
        return Part(117, 203, 48, 12);
    };
    EXPECT_EQ(label(2), label(12));
}

// While a version is being finished, its page stays; afterwards the player's comes back.
TEST_F(MainViewTest, TheBottomBarKeepsToTheProjectWhileItIsLocked) {
    InfoState::InfoMax = 2;
    InfoState::InfoMode = {BarPage::Company, BarPage::Project};
    ProjectState::KikakuSigotoNow = 10;
    InfoState::InfoIndex = 1;
    Draw();
    const auto project = Part(0, 202, 230, 36);
    InfoState::InfoIndex = 0;
    // The index now names the company's page, but the picture must still be the project's.
    InfoState::InfoLock = 1;
    Draw();
    EXPECT_EQ(Part(0, 202, 230, 36), project);
    // With no work left, the drawing itself has to take the lock off. The index was 0 all the
    // time, so the company's page shows without another key.
    ProjectState::KikakuSigotoNow = 0;
    Draw();
    EXPECT_EQ(InfoState::InfoLock, 0);
    EXPECT_NE(Part(0, 202, 230, 36), project);
}

// The ones go first, and all stand still under an open menu.
TEST_F(MainViewTest, DigitsHopWhenAValueRises) {
    CompanyState::KaishaData = 55;
    Draw();
    // Each digit of 55 is read by itself, so that one can move while the other stands.
    const auto ones = Part(33, 24, 9, 16), tens = Part(23, 24, 9, 16);
    auto& steps = ProjectState::ParaTime[6];
    // A 1 in the first of the three steps starts the hop; the drawing counts on from there.
    steps[0] = 1;
    FlowState::ModeMenu = 1;
    Draw();
    EXPECT_EQ(Part(33, 24, 9, 16), ones);
    FlowState::ModeMenu = 0;
    Draw();
    EXPECT_NE(Part(33, 24, 9, 16), ones);
    EXPECT_EQ(Part(23, 24, 9, 16), tens);
    Draw();
    EXPECT_NE(Part(23, 24, 9, 16), tens);
    // Ten frames have been drawn since the menu closed. The digits are at rest and the three steps
    // are back at 0, ready for the next rise.
    Draw(8);
    EXPECT_EQ(Part(33, 24, 9, 16), ones);
    EXPECT_EQ(steps, (Ints<3>{}));
}

TEST_F(MainViewTest, ThePresenterPointsAtTheNewConsole) {
    FlowState::MainMode = MainScreen::Stage;
    Pictures::ShowEvent(5);
    Draw(6);
    EXPECT_TRUE(CanTouch(GameView::ID_KEYCLICK));
    const auto arm = Part(167, 131, 15, 5);
    ConsoleState::HardHappyouOpen = 1;
    // The arm keeps still for four frames and has moved by the fifth, when HardHappyouHand is 1
    // too.
    Draw(4);
    EXPECT_EQ(Part(167, 131, 15, 5), arm);
    Draw();
    EXPECT_EQ(ConsoleState::HardHappyouHand, 1);
    EXPECT_NE(Part(167, 131, 15, 5), arm);
}

// The company's games and rival titles win alike.
TEST_F(MainViewTest, AwardsNameTheirWinner) {
    constexpr int32_t Own = 4, Rival = 2;
    FlowState::MainMode = MainScreen::Stage;
    Pictures::ShowEvent(5);
    ExpoState::DexIndex = 1;
    AwardState::DexPanelMode = 3;
    // Both winners get the same title and maker, so their panels have to be equal pixel by pixel,
    // whichever list the names come from.
    GameState::GameTitle[Own] = AwardState::TaisyoCorpName[Rival] = u"迷宮";
    CompanyState::KaishaName = AwardState::TaisyoCorpMaker[Rival] = u"テスト社";
    AwardState::DexZyusyoGame[0] = Own;
    // The panel has to be at rest after these frames, because the pictures compared with it are
    // taken one frame later each.
    Draw(13);
    const auto winner = Part(60, 78, 120, 40);
    // A rival title is kept as the complement of its index: ~2 is -3. The sign tells it from the
    // company's own games, also for index 0, which becomes -1.
    AwardState::DexZyusyoGame[0] = ~Rival;
    Draw();
    EXPECT_EQ(Part(60, 78, 120, 40), winner);
    // The next rival has other names. This shows that the block really contains them and isn't
    // equal for every winner.
    AwardState::DexZyusyoGame[0] = ~(Rival + 1);
    Draw();
    EXPECT_NE(Part(60, 78, 120, 40), winner);
}

TEST_F(MainViewTest, TheExpoCelebratesARecordForAWhile) {
    FlowState::MainMode = MainScreen::Expo;
    Pictures::ShowEvent(4);
    ExpoState::HumanDexMax = 0;
    Draw();
    const auto booth = Part(0, 205, 150, 35);
    ExpoState::DexSaikoTime = 1;
    Draw();
    EXPECT_NE(Part(0, 205, 150, 35), booth);
    // With the frame before, 61 frames have passed since the record, about three seconds at 0.05
    // each, and the booth looks as it did.
    Draw(60);
    EXPECT_EQ(Part(0, 205, 150, 35), booth);
    EXPECT_TRUE(CanTouch(GameView::ID_KEYCLICK));
}

} // namespace
} // namespace game
