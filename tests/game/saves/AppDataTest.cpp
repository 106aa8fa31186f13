#include "game/saves/AppData.h"

#include <gtest/gtest.h>

namespace game {
namespace {

using pelta::Bytes;

TEST(AppData, KeepsListsAsTextsAndBytes) {
    using Ints = std::vector<int32_t>;
    using Bools = std::vector<bool>;
    EXPECT_EQ(AppData::GetIntArray(u"3, -4,5"), (Ints{3, -4, 5}));
    EXPECT_EQ(AppData::GetInt2Array(u"1,2&3"), (std::vector<Ints>{{1, 2}, {3}}));

    const Bytes ints = AppData::IntToByteArray({1, -1, 3});
    EXPECT_EQ(Bytes(ints.begin(), ints.begin() + 8), (Bytes{0, 0, 0, 3, 0, 0, 0, 1}));
    EXPECT_EQ(AppData::SbyteArrayToInt(ints), (Ints{1, -1, 3}));
    EXPECT_EQ(AppData::SbyteArrayToInt(ints, 2), (Ints{1, -1}));
    EXPECT_EQ(AppData::SbyteArrayToInt(ints, 4), (Ints{1, -1, 3, 0}));

    const Bytes bools = AppData::BooleanToByteArray({true, false});
    EXPECT_EQ(bools, (Bytes{0, 0, 0, 2, 1, 0}));
    EXPECT_EQ(AppData::SbyteArrayToBoolean(bools), (Bools{true, false}));
    EXPECT_EQ(AppData::SbyteArrayToBoolean(bools, 1), Bools{true});
}

} // namespace
} // namespace game
