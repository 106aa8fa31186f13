/*
 * Checks that a balance added through one Tapjoy object is found by the next, that taking 9 from 7
 * leaves 0, and that offers fail with these arguments.
 */
#include "game/store/Tapjoy.h"

#include "tests/shared/TemporaryHome.h"

namespace game {
namespace {

using TapjoyTest = platform::HomeTest;

TEST_F(TapjoyTest, KeepsWhatWasEarned) {
    Tapjoy(u"wall", std::nullopt, false).AddBalance(5);
    Tapjoy next(u"wall", std::nullopt, false);
    next.AddBalance(2);
    EXPECT_EQ(next.GetBalance(), 7);
    next.SubBalance(9);
    EXPECT_EQ(next.GetBalance(), 0);
    EXPECT_FALSE(next.ShowOffers());
    EXPECT_EQ(next.GetOfferState(), Tapjoy::OfferState::Failed);
}

} // namespace
} // namespace game
