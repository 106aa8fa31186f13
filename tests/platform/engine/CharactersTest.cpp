/*
 * Checks that cutting a text to a number of UTF-16 units doesn't split what a reader sees as one
 * character: a flag takes four units, so six units of two flags leave one.
 */
#include "platform/engine/Characters.h"

#include <gtest/gtest.h>

namespace platform {
namespace {

TEST(CharactersTest, ATextBeginsWithWholeCharacters) {
    const struct {
        std::u16string_view text;
        size_t units;
        std::u16string_view beginning;
    } cases[] = {
        {u"abc", 4, u"abc"},
        {u"👍abc", 1, u""},
        {u"x👍abc", 2, u"x"},
        {u"x👍abc", 3, u"x👍"},
        {u"x👍🏽", 3, u"x"},
        {u"🇯🇵🇫🇷", 6, u"🇯🇵"},
        {u"👨‍👩‍👧a", 7, u""},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(Characters::Beginning(c.text, c.units), c.beginning) << c.units;
    }
}

} // namespace
} // namespace platform
