// A contract from the list of offers to its reward.
#include "game/menus/ContractDelivery.h"
#include "game/menus/ContractDetail.h"
#include "game/state/CompanyState.h"
#include "game/state/GenreState.h"
#include "tests/game/menus/ScreenTest.h"

using namespace pelta;

namespace game {
namespace {

class ContractTest : public ScreenTest, protected ContractDetail {
protected:
    enum { ListScreen = 28, DetailScreen = 42, DeliveryScreen = 52 };

    // Puts offers at the odd numbers 1, 3, 5 and so on, so that an offer's number is never its
    // row. Their deadlines are 10, 11, 12 and so on, which tells them apart in what is said.
    static void Offer(int32_t count) {
        for (int32_t i = 0; i < count; ++i) {
            const int32_t offer = 2 * i + 1;
            ZyuchuEnabled[offer] = 1;
            ZyuchuSimekiri[offer] = 10 + i;
            List[i] = offer;
        }
        ListMax = count;
        FormY = StatusX = StatusY = 0;
        ModeForm = ListScreen;
    }
};

TEST_F(ContractTest, TheListScrollsThroughAllOffers) {
    Offer(7);
    // The sum of FormY and StatusY is the chosen row, however far the list has scrolled. The
    // seventh Down goes from row 6 round to row 0, and Up from there back to 6.
    for (int32_t row = 0; row < 7; ++row) {
        EXPECT_EQ(FormY + StatusY, row);
        Press(Down);
    }
    EXPECT_EQ(FormY + StatusY, 0);
    Press(Up);
    EXPECT_EQ(FormY + StatusY, 6);

    Offer(2);
    Press(Up); // the last row is empty
    Press(Select);
    EXPECT_EQ(ModeForm, ListScreen);
}

TEST_F(ContractTest, TakesTheOfferThatShows) {
    Offer(3);
    Press(Down);
    Press(Select);
    EXPECT_EQ(ModeForm, DetailScreen);
    // Down in the list chose offer 3, and Right in the details goes on to offer 5. That one has
    // the deadline 12, which the talk has to name.
    Press(Right);
    // A value as an earlier project would leave it; taking the contract has to clear it.
    KikakuPara[2] = 30;
    Press(Select);
    EXPECT_NE(Listen().find(u"12"), String::npos);
    EXPECT_EQ(ModeForm, 0);
    EXPECT_EQ(ZyuchuEnabled[5], 2);
    EXPECT_EQ(KikakuZyuchu, 5);
    EXPECT_EQ(KikakuMode, Project::Contract);
    EXPECT_EQ(KikakuSigotoNow, 1);
    EXPECT_EQ(KikakuPara[2], 0) << "left from the last project";

    // Contract 5 is still being worked on. Choosing offer 1 now must leave it at 1, on offer,
    // instead of 2, taken.
    Offer(3);
    Press(Select);
    Press(Select);
    Listen();
    EXPECT_EQ(ZyuchuEnabled[1], 1) << "taken beside another project";
}

TEST_F(ContractTest, TheClientPaysWhatWasAgreed) {
    // Begins at the end of the work, with KikakuSigotoNow at its maximum. The reward of 800 brings
    // the funds from 100 to 900, and the contract's state goes from 2 back to 0, so it can't be
    // paid again.
    KikakuZyuchu = 4;
    KikakuMode = Project::Contract;
    KikakuSigotoNow = KikakuSigotoMax;
    ZyuchuEnabled[4] = 2;
    ZyuchuHousyu[4] = 800;
    CompanyState::Shikin = 100;
    CompanyState::KaishaData = 990;
    FormTime = 20;
    ModeForm = DeliveryScreen;
    Press(Select);
    EXPECT_EQ(CompanyState::Shikin, 900);
    EXPECT_EQ(CompanyState::KaishaData, 999);
    EXPECT_EQ(ZyuchuEnabled[4], 0);
    EXPECT_EQ(KikakuSigotoNow, 0);
    EXPECT_EQ(ModeForm, 0);
}

} // namespace
} // namespace game
