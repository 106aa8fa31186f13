/*
 * Checks where texts go without looking at pixels. FlowText turns a text and a TextBox into blocks
 * with a position, font and colour, and the first tests read line breaks, tags and alignment from
 * those. The later ones use TextLayout, which adds time, shrinking and measuring on top, and the
 * cache that keeps layouts from frame to frame. Font scale and language are shared by all layouts,
 * so a test that changes the scale sets it back to 100.
 */
#include <gtest/gtest.h>

#include "framework/graphics/Graphics.h"
#include "framework/text/TextLayout.h"
#include "platform/engine/Clock.h"
#include "platform/engine/Headless.h"
#include "tests/framework/text/Paper.h"
#include "tests/shared/Allocated.h"
#include "tests/shared/Workers.h"

namespace pelta {
namespace {

constexpr int32_t Black = int32_t(0xFF000000);
constexpr int32_t UpperLeft = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_TOP;

class TextLayoutTest : public testing::Test {
protected:
    platform::Headless device;

    static TextBox Box(float width = -1, int32_t anchor = UpperLeft) {
        TextBox box;
        box.Font.SetSize(12, false);
        box.Color = Black;
        box.Anchor = anchor;
        box.Width = width;
        return box;
    }
    // The texts of the lines, from top to bottom, each from left to right.
    static std::vector<String> Lines(const TextFlow& flow) {
        // The ordered maps do the sorting. Blocks belong to one line only if their Y is exactly
        // equal, and the result is in the order seen on the screen, which is why the Arabic lines
        // below seem to run backwards.
        std::map<float, std::map<float, String>> lines;
        for (const TextBlock& block : flow.Blocks) {
            lines[block.Y][block.X] += block.Text;
        }
        std::vector<String> out;
        for (const auto& [y, line] : lines) {
            String& text = out.emplace_back();
            for (const auto& [x, part] : line) {
                text += part;
            }
        }
        return out;
    }
    // Measures with the font of Box, so that a test can give widths as texts and needs no pixel
    // numbers.
    static float Width(StringView text) { return Box().Font.PlainWidth(text); }
};

TEST_F(TextLayoutTest, BreaksLinesAsTheLanguageDoes) {
    struct Case {
        StringView language, text;
        StringView widest; // the box is just as wide as this text
        std::vector<String> lines;
    };
    // The first text has 9 letters. A box of 4 needs three lines anyway, so they can end at the
    // pauses after を and く. In a box of 5 two lines are enough, while breaking at the pauses would
    // take three, as 会社を and 大きく make 6 together; so the line is simply filled. A tag between the
    // letters must not change any of this.
    const Case cases[] = {
        // Where a reader pauses, unless the text needed another line for it.
        {u"ja-JP", u"会社を大きくしよう", u"会社を大", {u"会社を", u"大きく", u"しよう"}},
        {u"ja-JP", u"会社を<co=ff0000>大きく</co>しよう", u"会社を大", {u"会社を", u"大きく", u"しよう"}},
        {u"ja-JP", u"会社を大きくしよう", u"会社を大き", {u"会社を大き", u"くしよう"}},
        {u"ja-JP", u"完成も早くなりそうです", u"完成も早くなり", {u"完成も早くなり", u"そうです"}},
        {u"ja-JP",
         u"仕事の完成も早くなりそうですね",
         u"仕事の完成も早くなり",
         {u"仕事の完成も", u"早くなりそうですね"}},
        {u"ja-JP", u"ゲーム\n発売\r\n中", u"ゲーム発売中", {u"ゲーム", u"発売", u"中"}},
        {u"ja-JP", u"新PlayBox", u"新Play", {u"新Play", u"Box"}},
        {u"ja-JP", u"人は2,000人", u"人は2,00", {u"人は", u"2,000人"}}, // no other number
        {u"en-US", u"Sell more games", u"Sell more", {u"Sell more", u"games"}},
        {u"en-US", u"Sell <co=ff0000>more</co> games", u"Sell mo", {u"Sell", u"more", u"games"}},
        // A word wider than the box is cut, without an empty line before it.
        {u"en-US",
         u"<co=ff0000>Supercalifsupercalif</co> game",
         u"Supercalif",
         {u"Supercalif", u"supercalif", u"game"}},
        {u"en-US", u"a Supercalifragilistic", u"Supercalif", {u"a", u"Supercalif", u"ragilistic"}},
        // An emoji and a letter with its marks stay whole.
        {u"ja-JP", u"あ😀😀", u"あ😀", {u"あ😀", u"😀"}},
        {u"th-TH", u"ที่นี่", u"ที่", {u"ที่", u"นี่"}},
        // Where words have no spaces between them, or their letters join, they stay whole too.
        {u"th-TH", u"วางแผนเกมต่อไป", u"วางแผนเกมต่", {u"วางแผนเกม", u"ต่อไป"}},
        {u"ar-AE", u"خطط للعبة التالية", u"خطط للعبة الت", {u"خطط للعبة", u"التالية"}},
        // Parts of a line in another colour follow each other as the script runs.
        {u"ar-AE", u"لعبة <co=ff0000>جديدة</co> اليوم", u"", {u" اليومجديدةلعبة "}},
        {u"ar-AE", u"<co=ff0000>لعبة</co> 2 <co=ff0000>Box</co>", u"", {u"Box 2 لعبة"}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(ToUtf8(c.text));
        Speak(c.language);
        EXPECT_EQ(Lines(FlowText(c.text, Box(c.widest.empty() ? -1 : Width(c.widest)))), c.lines);
    }
}

TEST_F(TextLayoutTest, ReadsItsTags) {
    struct Case {
        StringView text, shown;
        int32_t color;
        int32_t height = 12;
    };
    // A colour is six hex digits or three decimal numbers: 60, 100 and 200 are 3c, 64 and c8. A
    // decimal part that can't be read counts as 0, but a colour that can't be read at all leaves
    // the box's own. Size 1 doubles the height of 12.
    const Case cases[] = {
        {u"<co=3c64c8>A</co>", u"A", int32_t(0xFF3C64C8)},
        {u"<co=60, 100,200>A", u"A", int32_t(0xFF3C64C8)},
        {u"<co=1,x,2>A", u"A", int32_t(0xFF010002)},
        {u"<co=zzz>A", u"A", Black},
        {u"<co=>A", u"A", Black},
        {u"<si=1>A", u"A", Black, 24},
        {u"<si=x>A", u"A", Black, 12},
        {u"<si=1></si>A", u"A", Black, 12},
        {u"<pic=nobody,x,y,z>A", u"A", Black},
        {u"</po>A", u"</po>A", Black},
        {u"1 < 2", u"1 < 2", Black},
        {u"a <0> b", u"a <0> b", Black},
        // A ">" that far away closes nothing, and the "<" before it isn't shown.
        {u"1 < 2 and thirty-two more characters > 1", u"1  2 and thirty-two more characters > 1", Black},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(ToUtf8(c.text));
        TextFlow flow = FlowText(c.text, Box());
        // Has to stop the test here, since back() below needs at least one block.
        ASSERT_FALSE(flow.Blocks.empty());
        EXPECT_EQ(Lines(flow), std::vector<String>{String(c.shown)});
        EXPECT_EQ(flow.Blocks.back().Color, c.color);
        EXPECT_EQ(flow.Blocks.back().Font.GetHeight(), c.height);
    }
    // RemoveTag takes out every kind of tag used here, and <br> leaves no line break behind; a "<"
    // that opens no tag stays. The other two remove one kind each, with its closing tag, and leave
    // the rest alone.
    EXPECT_EQ(TextLayout::RemoveTag(u"<po=c><co=1,2,3>赤</co><br><btn=16,1>1 < 2</po>"), u"赤1 < 2");
    EXPECT_EQ(TextLayout::RemoveColorTag(u"<po=c><co=ff00aa>赤</co>"), u"<po=c>赤");
    EXPECT_EQ(TextLayout::RemovePositionTag(u"<po=c><co=ff00aa>赤</po>"), u"<co=ff00aa>赤");
}

TEST_F(TextLayoutTest, AlignsLinesInTheBox) {
    TextBox box = Box(100, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
    box.Height = 50;
    box.LineSpace = 2;
    // Two lines of 12 with a space of 2 are 26 high. At the bottom of 50 the first begins at 24
    // and the second at 38.
    TextFlow flow = FlowText(u"会社\n株", box);
    ASSERT_EQ(flow.Blocks.size(), 2u);
    EXPECT_FLOAT_EQ(flow.Blocks[0].X, 100 - Width(u"会社"));
    EXPECT_FLOAT_EQ(flow.Blocks[1].X, 100 - Width(u"株"));
    EXPECT_FLOAT_EQ(flow.Blocks[0].Y, 50 - 12 - 2 - 12);
    EXPECT_FLOAT_EQ(flow.Blocks[1].Y, 50 - 12);

    // What a position tag says holds for its whole line.
    flow = FlowText(u"会<po=cm>社", box);
    EXPECT_FLOAT_EQ(flow.Blocks[0].X, (100 - Width(u"会社")) / 2);
    EXPECT_FLOAT_EQ(flow.Blocks[0].Y, (50 - 12) / 2);

    // Without a box, the anchor is the point itself; a text that is too high begins at the top.
    TextBox point = Box(-1, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    flow = FlowText(u"会社", point);
    EXPECT_FLOAT_EQ(flow.Blocks[0].X, -Width(u"会社") / 2);
    EXPECT_FLOAT_EQ(flow.Blocks[0].Y, -6);
    box.Height = 20;
    // At the bottom of 20, the 26 of both lines would begin at -6.
    EXPECT_FLOAT_EQ(FlowText(u"会\n社", box).Blocks[0].Y, 0);
}

// A language pack can come from anyone.
TEST_F(TextLayoutTest, CharactersWithoutWidthDontHoldUpTheGame) {
    TextFlow flow;
    auto flowing = [&](size_t count) {
        return AllocatedBy(
            [&] { flow = FlowText(Text(String(40, u'a'), String(count, u'\u200B')), Box(100)); });
    };
    // The result is dropped: whatever is allocated only the first time shouldn't count in the
    // comparison.
    flowing(1);
    size_t some = flowing(3000);
    // Three times the characters may take up to four times the memory. If the work grew with the
    // square of the length, it would be nine times.
    EXPECT_LT(flowing(9000), 4 * some) << "a longer text takes more for each character";
    EXPECT_GT(Lines(flow).size(), 1u);
}

TEST_F(TextLayoutTest, PunctuationHangsOverTheEdge) {
    TextBox box = Box(Width(u"会社を"));
    box.Hanging = true;
    // The box is three letters wide. Marks at the end of a full line stay on it even when there
    // are two of them; without Hanging they begin the next line.
    EXPECT_EQ(Lines(FlowText(u"会社を。大きく、。しよう", box)),
              (std::vector<String>{u"会社を。", u"大きく、。", u"しよう"}));
    box.Hanging = false;
    EXPECT_EQ(Lines(FlowText(u"会社を。大", box)), (std::vector<String>{u"会社を", u"。大"}));
}

TEST_F(TextLayoutTest, ShrinksUntilItFitsWhateverTheFontScale) {
    for (int32_t scale : {100, 85, 110, 300, 10}) {
        SCOPED_TRACE(scale);
        Font::SetScale(scale);
        TextLayout layout(true, false);
        layout.SetSize(60, 30);
        layout.SetText(u"会社を大きくして、いちばん売れるゲームを作りましょう。");
        // Even at a scale of 10, where 12 would become 1.2, the size must not reach 0. The height
        // may go one pixel over the 30 of the box.
        EXPECT_GE(layout.GetRenderingFontSize(), 1);
        EXPECT_LE(layout.GetHeight(), 31);
    }
    Font::SetScale(100);
}

TEST_F(TextLayoutTest, IsAsLargeWhenItWasMadeBeforeTheLanguageWasKnown) {
    TextLayout early(false, false);
    Font::SetScale(85);
    TextLayout late(false, false);
    // One layout was made at a scale of 100 and the other at 85, but both get their text at 85.
    // Equal sizes mean that the constructor doesn't fix the scale.
    for (TextLayout* layout : {&early, &late}) {
        layout->SetSize(200, -1);
        layout->SetText(u"会社");
    }
    Font::SetScale(100);
    EXPECT_EQ(early.GetRenderingFontSize(), late.GetRenderingFontSize());
}

TEST_F(TextLayoutTest, AppearsCharacterByCharacter) {
    TextLayout layout(false, false);
    layout.SetText(u"会<co=ff0000>社😀</co>だ");
    EXPECT_EQ(layout.StringWidth(), 0);
    layout.Frame(); // the first character at once
    EXPECT_EQ(layout.StringWidth(), int32_t(Width(u"会")));
    platform::Clock::Advance(0.05);
    layout.Frame(); // again in the same frame: 50 ms more
    // Two more characters have come in 50 ms. The emoji takes two UTF-16 units but appears as one
    // character, never as half of it.
    EXPECT_EQ(layout.StringWidth(), int32_t(Width(u"会社😀")));
    EXPECT_FALSE(layout.IsEnd());
    layout.Frame();
    EXPECT_TRUE(layout.IsEnd());
    layout.Reset();
    EXPECT_FALSE(layout.IsEnd());
    layout.SetSpeed(700);
    layout.Flush();
    // A Frame after Flush must not hide anything again, whatever the speed.
    layout.Frame();
    EXPECT_TRUE(layout.IsEnd());
}

TEST_F(TextLayoutTest, KeepsWhatIsDrawnInEveryFrame) {
    TextLayoutCache cache(2);
    auto layout = [] { return std::make_shared<TextLayout>(false, false); };
    // An entry is found by its text and its whole Look, so the same text in another colour is
    // another entry.
    TextLayoutCache::Look black{-1, -1, Black, 0, UpperLeft, 0, false, 100}, red = black;
    red.Color = int32_t(0xFFFF0000);
    auto a = layout(), b = layout();
    cache.Add(u"a", black, a, 10);
    cache.Add(u"a", red, b, 10);
    // Finding an entry also marks it as used in the given frame: a is now from frame 11, while b
    // stays at 10.
    EXPECT_EQ(cache.Find(u"a", black, 11), a);
    EXPECT_EQ(cache.Find(u"a", red, 10), b);
    EXPECT_EQ(cache.Find(u"b", red, 11), nullptr);
    // The 2 given to the cache is no hard limit. An entry used in this frame or the one before is
    // kept, so the cache grows to 3. In frame 12, b was last used two frames ago and can go, but a
    // can't.
    cache.Add(u"b", red, layout(), 11); // both others are still in use
    EXPECT_EQ(cache.Size(), 3);
    cache.Add(u"c", red, layout(), 12); // takes the place of the one from frame 10
    EXPECT_EQ(cache.Size(), 3);
    EXPECT_EQ(cache.Find(u"a", red, 12), nullptr);
    EXPECT_EQ(cache.Find(u"a", black, 12), a);
}

class TextMeasuringTest : public WorkersTest {
protected:
    platform::Headless device;
};

// A screen that is loaded on a thread measures its texts while the one before it is still drawn.
TEST_F(TextMeasuringTest, LoadersMeasureTagsToo) {
    Speak(u"ja-JP");
    Graphics::SetAutoTextLayout(true);
    const Font font;
    auto measure = [&font](int32_t number) {
        // Each number has four digits, so with "No." there are always 7 characters of 6 pixels,
        // which makes 42. If the tag were measured too, the width would be larger.
        return font.StringWidth(Text(u"<co=ff0000>No.</co>", 1000 + number));
    };
    int32_t shown = 0;
    RunWorkers(
        2,
        [&](int worker) {
            for (int32_t i = 0; i < 200; i++) {
                EXPECT_EQ(measure(1000 * worker + i), 42);
            }
        },
        [&] { EXPECT_EQ(measure(5000 + shown++ % 500), 42); });
}

TEST_F(TextLayoutTest, IsMeasuredAsFarAsItIsShown) {
    TextLayout layout(false, false);
    layout.SetFontSize(12);
    layout.SetText(u"会<btn=16,1>\n社");
    // Before anything is shown, the next height is that of one line, though the text has two.
    EXPECT_EQ(layout.GetNextHeight(), layout.GetLineHeight()) << "the first Frame is still to come";
    layout.Flush();
    EXPECT_EQ(layout.GetNextHeight(), layout.GetHeight());
    layout.SetText(u"<btn=16,1>");
    layout.Flush();
    EXPECT_EQ(layout.StringWidth(), 12) << "without the room around it";
    TextLayout::SetReplaceWord(u"会", u"社");
    layout.SetText(u"会", 0);
    // GetText gives the text as it was set, not the word that replaces it.
    EXPECT_EQ(layout.GetText(), u"会");
}

} // namespace
} // namespace pelta
