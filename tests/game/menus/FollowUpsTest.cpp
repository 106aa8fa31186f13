/*
 * Runs follow-ups directly, without the talk or event that would normally lead to them, and checks
 * what they change. A test sets the shared state, calls FollowUps::Run, reads through the talks
 * and event windows that open, and looks at the funds, lists, figures and the screen it ends on.
 * The second fixture does the same for the launch of the company's own console, which starts from
 * a finished project.
 */
#include "game/menus/FollowUps.h"

#include "game/menus/FanChange.h"
#include "game/sim/OwnConsoleLaunch.h"
#include "game/state/AwardState.h"
#include "game/state/ClockState.h"
#include "game/state/ContractState.h"
#include "game/state/EventState.h"
#include "game/state/ExpoState.h"
#include "game/state/GameState.h"
#include "game/state/GenreState.h"
#include "game/state/HiringState.h"
#include "game/state/PeopleState.h"
#include "game/state/ScreenNumber.h"
#include "game/state/ShopState.h"
#include "game/state/StaffState.h"
#include "tests/game/menus/ScreenTest.h"

using namespace pelta;

namespace game {
namespace {

class FollowUpsTest : public ScreenTest,
                      protected FanChange,
                      protected OwnConsoleLaunch,
                      protected EventState,
                      protected StaffState {
protected:
    FollowUpsTest() {
        Shikin = 10'000;
        // -1 marks an empty seat or slot. 0 would be a person's or a game's number, so the lists
        // can't just be cleared to 0.
        ZisyaSyain.Fill(-1);
        HanbaiGame.Fill(-1);
    }
    // Reads an event's window to its end.
    static void ReadEvent() {
        while (ModeForm == ScreenNumber::Event) {
            // Stands for the 17 steps after which a page can be turned. It is set for each page,
            // since the wait begins again with every turn.
            EventTextTime = 17;
            Press(Select);
        }
    }
};

TEST_F(FollowUpsTest, GrantsALicenceForItsPrice) {
    HardIndex = 3;
    HardLicenseNedan[3] = 900;
    FollowUps::Run(FollowUps::GrantLicense);
    EXPECT_EQ(HardLicenseHave[3], 1);
    EXPECT_EQ(Shikin, 9100);
    ReadEvent();
    EXPECT_EQ(ModeForm, ScreenNumber::ConsoleDetails) << "the list of consoles";
}

TEST_F(FollowUpsTest, LosesTheContractAndTheClientsTrust) {
    KikakuZyuchu = 2;
    ContractState::ZyuchuEnabled[2] = 2;
    KikakuMode = Project::Contract;
    KikakuSigotoNow = 40;
    // Less trust than is lost: the result has to stop at 0 and not go below it.
    KaishaNinki = 7;
    FollowUps::Run(FollowUps::LoseContract);
    EXPECT_EQ(ContractState::ZyuchuEnabled[2], 0);
    EXPECT_EQ(KikakuSigotoNow, 0);
    EXPECT_EQ(KaishaNinki, 0);
    // Two things follow each other, first a talk and then the event's window, so the talk has to
    // be read before the event can be checked.
    Listen();
    EXPECT_EQ(ModeForm, ScreenNumber::Event);
    EXPECT_EQ(Spoken(), u"受注開発に失敗しました…会社の信用が下がりました…");
    ReadEvent();
    EXPECT_EQ(ModeForm, 0);
}

TEST_F(FollowUpsTest, PaysEverybodyButThePresident) {
    KaishaZisyaMax = 5;
    // Seat 2 lies empty between taken ones and must neither end the payment nor cost anything.
    // Seats 1 and 3 get 300 each, so 10,000 becomes 9400; seat 0, the president, gets nothing.
    for (const int32_t seat : {0, 1, 3}) {
        ZisyaSyain[seat] = seat + 10;
        SyainKyuryo[seat + 10] = 300;
    }
    FollowUps::Run(FollowUps::PaySalaries);
    EXPECT_EQ(Shikin, 9400);
}

TEST_F(FollowUpsTest, TheSellerOffersWhatCanStillBeBought) {
    ShopState::ItemMax = 3;
    // Item 0 is owned but gets used up, so it can be bought again; item 1 is owned for good; item
    // 2 isn't owned. The list is therefore {0, 2}.
    ShopState::ItemHave = {1, 1, 0};
    ShopState::ItemHeruka = {1, 0, 0};
    ShopState::ItemKounyuMax = 1;
    FollowUps::Run(FollowUps::AskWhatElseToBuy);
    EXPECT_EQ(ListMax, 2);
    EXPECT_EQ(List[1], 2);
    Listen();
    EXPECT_EQ(ModeForm, ScreenNumber::ItemSeller);
    // With no purchase left the seller has nothing more to ask, and the talk ends in the office.
    ShopState::ItemKounyuMax = 0;
    FollowUps::Run(FollowUps::AskWhatElseToBuy);
    Listen();
    EXPECT_EQ(ModeForm, 0);
}

TEST_F(FollowUpsTest, AdvertisingShowsOnlyTheFansThatThereIsRoomFor) {
    // From 990 there is room for 9 up to 999, so the 30 new fans are cut to 9 before they are
    // shown.
    GameZinko[1][0] = 990;
    ZinkoHenka[1][0] = 30;
    FollowUps::Run(FollowUps::ShowAdvertising);
    EXPECT_EQ(ModeForm, ScreenNumber::FanChange);
    EXPECT_EQ(ZinkoHenka[1][0], 9);

    GameZinko[1][0] = 999;
    FollowUps::Run(FollowUps::ShowAdvertising); // the first time it is explained
    Listen();
    EXPECT_EQ(ModeForm, ScreenNumber::PagedList);
    // Moves away from PagedList, so that the next check can't pass on the screen left from the
    // last call.
    ModeForm = ScreenNumber::Conversation;
    FollowUps::Run(FollowUps::ShowAdvertising);
    EXPECT_EQ(ModeForm, ScreenNumber::PagedList);
}

TEST_F(FollowUpsTest, TheExpoKnowsTheCompany) {
    struct Company {
        int32_t Copies, Fans, Popularity, Recognition;
    };
    // The third place holds -1, no project, while KaishaBestHonsu has 99,000,000 copies there. The
    // expected figures have to come out without it.
    GameState::KaishaBestProject = {4, 7, -1, 5};
    ExpoState::DexIndex = 2;
    KaishaNinki = 10;
    KaishaDendou = 20;
    KaishaHardMax = 4;
    AwardState::TaisyoZyusyoMax = {1, 0, 9, 0, 4};
    SyainPointIndex[5] = 12; // the only one who can come
    SyainFaceG[12] = 8;
    // Neighbouring companies lie just on either side of a limit: 299 and 300 fans, 15,000,000 and
    // 15,000,001 copies.
    for (const Company& company : {Company{500'000, 299, 144, 139},
                                   {1'000'000, 300, 174, 140},
                                   {15'000'000, 5000, 294, 240},
                                   {15'000'001, 9990, 344, 289}}) {
        GameState::KaishaBestHonsu = {3, company.Copies, 99'000'000};
        KaishaFanMax = company.Fans;
        FollowUps::Run(FollowUps::OpenExpo);
        EXPECT_EQ(ExpoState::GameDexNinki, company.Popularity) << company.Copies;
        EXPECT_EQ(ExpoState::GameDexTimeido, company.Recognition) << company.Fans;
    }
    EXPECT_EQ(MainMode, MainScreen::Expo);
    // Only person 12, with face 8, can come, so each of the 32 visitors must have that face. They
    // start beyond the left or right end of the hall, so that none appears in the middle of it.
    for (int32_t person = 0; person < 32; ++person) {
        EXPECT_EQ(ExpoState::HumanDexFaceG[person], 8);
        const int32_t x = ExpoState::HumanDexX[person];
        EXPECT_TRUE(x < -99 || x > 2499) << "inside the hall: " << x;
    }
}

class OwnConsoleTest : public FollowUpsTest {
protected:
    OwnConsoleTest() {
        // The console gets number 6, which is where its name is looked for after the launch.
        HardPointIndex[MyHardPoint] = 6;
        KikakuMode = Project::ConsoleSecondHalf;
        KikakuSigotoNow = 100;
        KikakuCPU = 3;
        KikakuMedia = 4;
    }
    static void Launch() { FollowUps::Run(FollowUps::NameOwnConsole); }
};

TEST_F(OwnConsoleTest, CanBeBuiltAsOftenAsTheCompanyIsKnown) {
    constexpr int32_t Base = 12'000'000;
    struct Case {
        int32_t Handheld, Before, Month, Percent;
    };
    for (const Case& each :
         {Case{0, 9, 12, 100}, {1, 2, 1, 60}, {1, 6, 1, 100}, {1, 7, 12, 108}, {1, 7, 11, 94}}) {
        KikakuKeitai = each.Handheld;
        KaishaHardMax = each.Before;
        // Time runs in four parts a month, so month 12 begins at 44.
        ClockState::TimeDay = (each.Month - 1) * 4;
        Launch();
        // The same handheld with 7 consoles before it reaches 108 percent in month 12 but 94 in
        // month 11, so the month counts too. 94 percent is 120,000 * 94 = 11,280,000.
        EXPECT_EQ(MyHardMaxSyukka, Base / 100 * each.Percent) << each.Before;
    }
    // Everything at its best: more than 32 bits hold on the way.
    GenreState::ZyanruMax = 1;
    GenreState::ZyanruEnabled[0] = 2;
    GenreState::ZyanruLevel[0] = 50;
    KaishaFanMax = 9990;
    KaishaHardMax = 30;
    ClockState::TimeDay = 44;
    Launch();
    // The sum is 21,993,000 and doubled 43,986,000, which fits. Multiplied by a mere 100 percent,
    // though, the sum is 2,199,300,000, more than the 2,147,483,647 an int32_t holds.
    EXPECT_EQ(MyHardMaxSyukka, (Base + 3'000'000 + 6'993'000) * 2);
}

TEST_F(OwnConsoleTest, TakesTheOldestGamesPlaceWhenAllAreTaken) {
    for (int32_t slot = 0; slot < 8; ++slot) {
        // Slots and games point to each other, so both directions are filled in. Games 10 to 17
        // take all eight slots, and game 15 in slot 5 is the oldest, with day 100 against 200.
        HanbaiGame[slot] = slot + 10;
        GameState::GameHanbai[slot + 10] = slot;
        GameState::GameEnabled[slot + 10] = MarketStage::OnSale;
        GameState::GameDay[slot + 10] = slot == 5 ? 100 : 200;
    }
    Launch();
    EXPECT_EQ(MyHardHanbai, 5);
    EXPECT_EQ(HanbaiGame[5], OwnConsole);
    EXPECT_EQ(GameState::GameEnabled[15], MarketStage::Gone);
    EXPECT_EQ(GameState::GameHanbai[15], -1);
    EXPECT_EQ(HardName[6], u"自社ハード1");
    EXPECT_EQ(KikakuSigotoNow, 0);
    EXPECT_EQ(ModeForm, ScreenNumber::OwnConsoleDone);

    // The company's console already has a slot and must use it again. If it looked for the oldest
    // game once more, a second game would be pushed out; game 16 in the next slot has to stay on
    // sale.
    Launch(); // the next one replaces the first
    EXPECT_EQ(MyHardHanbai, 5);
    EXPECT_EQ(GameState::GameEnabled[16], MarketStage::OnSale);
}

} // namespace
} // namespace game
