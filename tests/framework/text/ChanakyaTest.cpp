// Hindi in the codes of an old font.
#include <gtest/gtest.h>

#include "framework/core/Config.h"
#include "framework/graphics/Font.h"
#include "tests/framework/text/Paper.h"
#include "tests/shared/Speak.h"

namespace pelta {
namespace {

TEST(Chanakya, WritesHindiInTheFontsCodesAndOrder) {
    const std::pair<StringView, StringView> Cases[] = {
        {u"Level 5", u"Level 5"},
        {u"कि", u"ç·¤"},
        {u"हिन्दी", u"çã‹Îè"},
        {u"स्थिति", u"ç\u0113ÍçÌ"},
        {u"धर्म", u"Ï×ü"},
        {u"कर्मी", u"·¤×èü"},
        {u"र्क", u"Ú\u0115÷·¤"}, // begins with the hook, which no letter carries
        {u"ि", u"ि"},           // a part of a letter
    };
    Speak(u"hi");
    EXPECT_EQ(Language::UnicodeToChanakya(u"कि"), u"कि"); // the font has Unicode
    Config::CHANAKYA_FONT = true;
    for (int round = 0; round < 2; round++) { // the second from the cache
        for (auto [text, glyphs] : Cases) {
            EXPECT_EQ(Language::UnicodeToChanakya(text), glyphs) << ToUtf8(text);
        }
    }
    Speak(u"en-US");
    EXPECT_EQ(Language::UnicodeToChanakya(u"कि"), u"कि");
}

// As a font shows it whose codes these are.
TEST(Chanakya, MeasuresAndDrawsTheCodes) {
    Paper paper;
    auto draw = [&](StringView code, StringView text) {
        Speak(code);
        paper.Draw([&](Graphics& g) {
            g.SetColor(Graphics::BLACK);
            g.DrawString(text, 120, 20, Graphics::ANCHOR_CENTER);
        });
        return std::pair(Font().StringWidthF(text), paper.Painted());
    };
    Config::CHANAKYA_FONT = true;
    const auto hindi = draw(u"hi", u"हिन्दी");
    Config::CHANAKYA_FONT = false;
    const auto codes = draw(u"hi", u"çã‹Îè");
    EXPECT_GT(codes.first, 0);
    EXPECT_EQ(hindi, codes);
}

} // namespace
} // namespace pelta
