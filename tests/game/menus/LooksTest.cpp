// The screens of a company that has much to show: they can be left, and speak the player's language. With
// GAME_PICTURES set to a folder, people can look at them.
#include "framework/text/Language.h"
#include "game/media/Pictures.h"
#include "game/menus/PagedList.h"
#include "game/menus/Screens.h"
#include "game/menus/Training.h"
#include "game/saves/Saves.h"
#include "game/sim/EventScreen.h"
#include "game/state/CompanyState.h"
#include "game/state/ConsoleState.h"
#include "game/state/ContractState.h"
#include "game/state/GameState.h"
#include "game/state/GrowthState.h"
#include "game/state/ProjectState.h"
#include "game/state/RecordState.h"
#include "game/state/ScreenNumber.h"
#include "tests/shared/DrawnTexts.h"
#include "tests/shared/Driver.h"
#include "tests/shared/Speak.h"

using namespace pelta;

namespace game {
namespace {

// A screen and the state it is opened with, which Open copies into the cursor's fields. Page and
// the other numbers mean something different on each screen. Name ends up in the failure messages
// and in the name of the picture.
struct View {
    std::string Name;
    int32_t Screen;
    int32_t StatusX = 0, StatusY = 0, FormY = 0, Page = 0, Help = 0;
    int32_t Picture = EventScreen::Meeting; // on those that have one
    int32_t Time = 12;
};
// Screens without a row here are shown as they open from nothing.
const View views[] = {
    {.Name = "guide", .Screen = ScreenNumber::HowToPlay, .Help = 4},
    {.Name = "about", .Screen = ScreenNumber::HowToPlay, .Help = 28},
    {.Name = "settings", .Screen = ScreenNumber::Settings, .StatusY = 3},
    {.Name = "bestsellers", .Screen = ScreenNumber::CompanyRecords},
    {.Name = "accounts", .Screen = ScreenNumber::CompanyRecords, .StatusX = 1, .FormY = 1},
    {.Name = "console", .Screen = ScreenNumber::ConsoleDetails, .StatusX = 1, .Page = 1},
    {.Name = "license", .Screen = ScreenNumber::ConsoleDetails, .StatusX = 1, .Page = 0},
    {.Name = "choose", .Screen = ScreenNumber::ConsoleDetails, .StatusX = 0, .Page = 0},
    {.Name = "contracts", .Screen = ScreenNumber::ContractList, .StatusY = 1},
    {.Name = "contract", .Screen = ScreenNumber::ContractDetail, .StatusX = 1},
    {.Name = "expo", .Screen = ScreenNumber::ExpoBooth, .StatusY = 4, .Picture = EventScreen::Expo},
    {.Name = "delivery", .Screen = ScreenNumber::ContractDelivery},
    {.Name = "work", .Screen = ScreenNumber::Project},
    {.Name = "card", .Screen = ScreenNumber::StaffChoice, .StatusX = 1},
    {.Name = "training", .Screen = ScreenNumber::Training, .Page = Training::Result, .Time = 95},
    {.Name = "ending", .Screen = ScreenNumber::Ending},
    {.Name = "scores", .Screen = ScreenNumber::HighScores},
    {.Name = "scores2", .Screen = ScreenNumber::HighScores, .StatusX = 1},
    {.Name = "saves", .Screen = ScreenNumber::SaveChoice},
    {.Name = "pastgames", .Screen = ScreenNumber::PagedList, .Page = PagedList::PastGames},
    {.Name = "reviews", .Screen = ScreenNumber::MagazineReview, .Picture = EventScreen::Magazine},
    {.Name = "queue", .Screen = ScreenNumber::ShopQueue, .Picture = EventScreen::ShopQueue},
    {.Name = "ownconsole", .Screen = ScreenNumber::OwnConsoleDone, .StatusX = 1},
};

// All of the above, and the other screens that players see.
std::vector<View> EveryView() {
    std::vector<View> all(std::begin(views), std::end(views));
    // Numbers are tried one by one, and those without a screen give null and are passed over. It
    // starts at 1 because 0 stands for no screen being open.
    for (int32_t number = 1; number < 1000; ++number) {
        // The search compares only the screen's number, so one row is enough to keep a screen from
        // being added again, and the guide with its two rows isn't added a third time.
        if (FindScreen(number) && number != ScreenNumber::DevelopersWindow &&
            std::ranges::find(views, number, &View::Screen) == std::end(views)) {
            // Such a view has zeros everywhere but in the picture and the time, which keep their
            // defaults.
            all.push_back({.Name = "screen" + std::to_string(number), .Screen = number});
        }
    }
    return all;
}

// Runs each test once for each language. The company is saved once, and each view then starts from
// that save, so the views don't depend on their order.
class LooksTest : public Driver, public testing::WithParamInterface<StringView> {
protected:
    LooksTest() : Driver(480, 480) {}

    // What the player has named: games, and a company.
    static constexpr StringView Names[] = {u"星のぼうけん", u"とてもとても長い冒険の名前",
                                           u"Space Quest",  u"ｼｭｰﾃｨﾝｸﾞ99",
                                           u"たんけん",     u"株式会社とんぼ"};

    // The language is chosen before the office opens and the game is saved, so the save belongs to
    // a company that was started in that language. This and Open return void because ASSERT_TRUE
    // can't be used in a function that returns a value.
    void OpenCompany() {
        OpenTitle();
        ASSERT_TRUE(Language::SetLanguagePack(String(GetParam()), std::nullopt, false));
        OpenOffice();
        Saves::Store(Saves::MANUAL);
        // What was drawn so far is thrown away, as the title screen came before the choice of
        // language and would otherwise count in the check for English.
        DrawnTexts::Take();
    }
    // Over the office of that company as it was saved, whatever the last screen has done.
    void Open(const View& view) {
        // Closes whatever the last view has left open and gives the game a few frames to get back
        // to the office before the state is replaced.
        FlowState::ModeForm = FlowState::ModeMenu = 0;
        Steps(3);
        ASSERT_TRUE(Saves::GameLoad(Saves::MANUAL));
        // This has to follow the loading, which would put the saved values back in place of these.
        Prosper();
        CursorState::StatusX = view.StatusX;
        CursorState::StatusY = view.StatusY;
        CursorState::FormX = CursorState::FormUnload = 0;
        CursorState::FormY = view.FormY;
        CursorState::FormPageNow = view.Page;
        CursorState::HelpX = view.Help;
        CursorState::FormTime = view.Time;
        // The screen's number comes after its cursor values, so the first frame that runs the
        // screen finds them complete.
        FlowState::ModeForm = view.Screen;
        Pictures::ShowEvent(view.Picture);
        EXPECT_TRUE(Steps(12));
    }
    // Presses the key until another screen number shows up. Which one it is doesn't matter: the
    // office, a question or a conversation all count as having left.
    void ExpectLeft(int32_t screen, int key) {
        constexpr int32_t Patience = 100; // presses: whatever moves comes to its end, and whoever talks
        for (int32_t times = 0; times < Patience && FlowState::ModeForm == screen; ++times) {
            Press(key);
        }
        // If the patience runs out, the number is still the same and this fails, so a screen that
        // can't be left doesn't hang the test.
        EXPECT_NE(FlowState::ModeForm, screen) << "key " << key << " doesn't leave it";
    }

    // Writes straight into the static state, without playing, so that lists have rows and figures
    // have many digits. The counts have to match the rows filled here: ten bestsellers, and three
    // consoles and list entries.
    static void Prosper() {
        CompanyState::Shikin = 123'456;
        CompanyState::SyusiList[0] = {Ints<3>{45'678, 3'000, 100}, Ints<3>{12'345, 2'000, 1'000}};
        CompanyState::SyusiList[5][1] = {9'500, 800, 0};
        for (int32_t i = 0; i < 10; ++i) {
            // The first four have names of their own. The others take the fifth name with their
            // index added, from 4 to 9, so no two rows look alike.
            GameState::KaishaBestName[i] = i < 4 ? String(Names[i]) : Text(Names[4], i);
            // Makes the figures fall from row to row, as in a real ranking: 1,234,567, then
            // 617,283, and 123,456 in the tenth.
            GameState::KaishaBestHonsu[i] = 1'234'567 / (i + 1);
        }
        GameState::BestListMax = 10;
        for (int32_t i = 0; i < 3; ++i) {
            ConsoleState::HardList[i] = i;
            ContractState::ZyuchuEnabled[i] = 1;
            CursorState::List[i] = i;
        }
        ConsoleState::HardListMax = CursorState::ListMax = 3;
        RecordState::KirokuName = {String(Names[0]), u"Pico"};
        RecordState::KirokuSuzi = {1'234'567, 654'321};
        RecordState::KirokuLoadAutoName = u"Pico";
        RecordState::KirokuLoadGameName = Names[5];
        RecordState::KirokuLoadAutoMoney = 123'456;
        // Work is in progress on a contract, so the screens about projects and contracts have
        // something to show. The figures in ZyuchuPara below are what it asks for.
        ProjectState::KikakuSigotoNow = 10;
        ProjectState::KikakuMode = Project::Contract;
        ContractState::ZyuchuPara[0] = {120, 95, 0, 0};
        // Has to be set before the salary, which is stored under this index.
        StaffState::SyainIndex = StaffState::ZisyaSyain[1];
        StaffState::SyainKyuryo[StaffState::SyainIndex] = 229'972;
        GrowthState::LevelUpData = {0, 12, 0, 3};
    }
};

TEST_P(LooksTest, EveryScreenIsDrawn) {
    OpenCompany();
    for (const View& view : EveryView()) {
        SCOPED_TRACE(view.Name);
        Open(view);
        // A screen that moves on by itself during the frames in Open would otherwise be pictured
        // under the wrong name.
        EXPECT_EQ(FlowState::ModeForm, view.Screen);
        Look(view.Name + (Language::Japanese() ? "" : "-english"));
        if (!Language::Japanese()) {
            // The names are passed along because the player has chosen them: they may stay
            // Japanese on an English screen.
            DrawnTexts::ExpectEnglish(Names);
        }
    }
}

// The right soft key and the device's back key do what the caption says. Without one, select goes on.
TEST_P(LooksTest, EveryScreenCanBeLeft) {
    // No picture is looked at in this test; it goes by the screen's number alone.
    device.Painted = false;
    OpenCompany();
    for (const View& view : EveryView()) {
        SCOPED_TRACE(view.Name);
        Open(view);
        // The caption is read after the frames in Open, when the screen has had time to set it.
        if (FlowState::SoftLabel2.empty()) {
            ExpectLeft(view.Screen, platform::KeyReturn);
        } else {
            ExpectLeft(view.Screen, platform::KeyRightShift);
            // The soft key has already left the screen, so it is opened afresh from the save
            // before the back key gets its turn.
            Open(view);
            ExpectLeft(view.Screen, platform::KeyEscape);
        }
    }
}

INSTANTIATE_TEST_SUITE_P(Languages, LooksTest,
                         testing::Values(Language::PELTA_JAPANESE, Language::PELTA_ENGLISH), LanguageName);

} // namespace
} // namespace game
