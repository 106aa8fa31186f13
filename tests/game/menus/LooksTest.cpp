// The screens of a company that has much to show. With GAME_PICTURES set to a folder, people can look at
// them.
#include "framework/text/Language.h"
#include "game/media/Pictures.h"
#include "game/menus/Training.h"
#include "game/sim/EventScreen.h"
#include "game/state/CompanyState.h"
#include "game/state/ConsoleState.h"
#include "game/state/ContractState.h"
#include "game/state/GameState.h"
#include "game/state/GrowthState.h"
#include "game/state/ProjectState.h"
#include "game/state/RecordState.h"
#include "game/state/ScreenNumber.h"
#include "tests/shared/Driver.h"
#include "tests/shared/Speak.h"

using namespace pelta;

namespace game {
namespace {

struct View {
    const char* Name;
    int32_t Screen;
    int32_t StatusX = 0, StatusY = 0, FormY = 0, Page = 0, Help = 0;
    int32_t Picture = -1;
    int32_t Time = 12;
};
constexpr View views[] = {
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
    {.Name = "delivery", .Screen = ScreenNumber::ContractDelivery, .Picture = EventScreen::Meeting},
    {.Name = "work", .Screen = ScreenNumber::Project},
    {.Name = "card", .Screen = ScreenNumber::StaffChoice, .StatusX = 1},
    {.Name = "training", .Screen = ScreenNumber::Training, .Page = Training::Result, .Time = 95},
    {.Name = "ending", .Screen = ScreenNumber::Ending},
    {.Name = "scores", .Screen = ScreenNumber::HighScores},
    {.Name = "scores2", .Screen = ScreenNumber::HighScores, .StatusX = 1},
    {.Name = "saves", .Screen = ScreenNumber::SaveChoice},
};

class LooksTest : public Driver, public testing::WithParamInterface<StringView> {
protected:
    LooksTest() : Driver(480, 480) {}

    static void Prosper() {
        CompanyState::Shikin = 123'456;
        CompanyState::SyusiList[0] = {Ints<3>{45'678, 3'000, 100}, Ints<3>{12'345, 2'000, 1'000}};
        CompanyState::SyusiList[5][1] = {9'500, 800, 0};
        const Texts<10> titles{u"星のぼうけん", u"とてもとても長い冒険の名前", u"Space Quest", u"ｼｭｰﾃｨﾝｸﾞ99"};
        for (int32_t i = 0; i < 10; ++i) {
            GameState::KaishaBestName[i] = i < 4 ? titles[i] : Text(u"たんけん", i);
            GameState::KaishaBestHonsu[i] = 1'234'567 / (i + 1);
        }
        GameState::BestListMax = 10;
        for (int32_t i = 0; i < 3; ++i) {
            ConsoleState::HardList[i] = i;
            ContractState::ZyuchuEnabled[i] = 1;
            CursorState::List[i] = i;
        }
        ConsoleState::HardListMax = CursorState::ListMax = 3;
        RecordState::KirokuName = {u"星のぼうけん", u"Pico"};
        RecordState::KirokuSuzi = {1'234'567, 654'321};
        RecordState::KirokuLoadAutoName = u"Pico";
        RecordState::KirokuLoadGameName = u"株式会社とんぼ";
        RecordState::KirokuLoadAutoMoney = 123'456;
        ProjectState::KikakuSigotoNow = 10;
        ProjectState::KikakuMode = Project::Contract;
        ContractState::ZyuchuPara[0] = {120, 95, 0, 0};
        StaffState::SyainIndex = StaffState::ZisyaSyain[1];
        StaffState::SyainKyuryo[StaffState::SyainIndex] = 229'972;
        GrowthState::LevelUpData = {0, 12, 0, 3};
    }
};

TEST_P(LooksTest, EveryScreenIsDrawn) {
    OpenTitle();
    ASSERT_TRUE(Language::SetLanguagePack(String(GetParam()), std::nullopt, false));
    OpenOffice();
    Prosper();
    for (const View& view : views) {
        SCOPED_TRACE(view.Name);
        CursorState::StatusX = view.StatusX;
        CursorState::StatusY = view.StatusY;
        CursorState::FormY = view.FormY;
        CursorState::FormPageNow = view.Page;
        CursorState::HelpX = view.Help;
        CursorState::FormTime = view.Time;
        FlowState::ModeForm = view.Screen;
        EXPECT_TRUE(Steps(12));
        if (view.Picture >= 0) {
            Pictures::ShowEvent(view.Picture);
            Steps(2);
        }
        EXPECT_EQ(FlowState::ModeForm, view.Screen);
        Look(std::string(view.Name) + (Language::Japanese() ? "" : "-english"));
    }
}

INSTANTIATE_TEST_SUITE_P(Languages, LooksTest,
                         testing::Values(Language::PELTA_JAPANESE, Language::PELTA_ENGLISH), LanguageName);

} // namespace
} // namespace game
