/*
 * Writes amounts of money and numbers of pieces in several languages, where each row of the table
 * is a test of its own that sets the language and compares the text.
 */
#include <gtest/gtest.h>

#include "game/state/Amounts.h"
#include "game/view/MyFormBase.h"
#include "tests/shared/Speak.h"

namespace game {
namespace {

struct Amount {
    const char16_t* Code;
    const char16_t* Unit;
    int64_t Value;
    bool Comma;
    const char16_t* Text;
};

class MoneyTest : public testing::TestWithParam<Amount> {};

TEST_P(MoneyTest, IsWrittenAsTheLanguageDoes) {
    auto [code, unit, value, comma, text] = GetParam();
    pelta::Speak(code);
    // The unit alone decides between the two writers, so a row with another unit for pieces would
    // be written as money.
    bool pieces = pelta::String(unit) == u"万台";
    EXPECT_EQ(pieces ? Amounts::UNI(unit, value, comma) : Amounts::YEN(unit, value, comma), text);
}

// Dollars are reckoned at 100 yen: 123万円 are 1,230,000 yen, so $12.3K. Pieces go from ten
// thousands to thousands: 120万台 are 1,200k.
INSTANTIATE_TEST_SUITE_P(
    Languages, MoneyTest,
    testing::Values(
        Amount{u"ja-JP", u"円", -12345, true, u"-12,345円"},
        Amount{u"ja-JP", u"\\", 1234567, true, u"\\1,234,567"}, Amount{u"en-US", u"円", 12345, true, u"$123"},
        Amount{u"en-US", u"円", 12305, false, u"$123.05"}, Amount{u"en-US", u"万円", 123, true, u"$12.3K"},
        Amount{u"en-US", u"万円", -5, true, u"-$0.5K"}, Amount{u"en-US", u"万円", 12340, true, u"$1,234K"},
        Amount{u"en-US", u"万円", 0, true, u"$0"}, Amount{u"fr-FR", u"万円", 1234, false, u"1234G"},
        Amount{u"fr-FR", u"円", -5, false, u"-0.05G"}, Amount{u"ja-JP", u"万台", 12, true, u"12万台"},
        Amount{u"en-US", u"万台", 120, true, u"1,200k"}, Amount{u"ko", u"万台", 12, true, u"12만 대 "},
        Amount{u"zh", u"万台", 12, true, u"12萬台"}));

} // namespace
} // namespace game
