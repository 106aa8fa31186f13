#include "framework/text/TextFlow.h"

#include <unicode/brkiter.h>
#include <unicode/ubidi.h>
#include <unicode/uchar.h>
#include <unicode/ustring.h>

#include <span>

#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"
#include "framework/text/LanguageState.h"
#include "framework/text/LineEnd.h"
#include "framework/text/TextLayout.h"
#include "framework/text/TextTag.h"
#include "platform/engine/Characters.h"

namespace pelta {
namespace {

// Thai, for one: words follow each other without spaces.
bool NeedsDictionary(char16_t c) {
    return u_getIntPropertyValue(c, UCHAR_LINE_BREAK) == U_LB_COMPLEX_CONTEXT;
}

// Where a text may be cut.
class Cuts {
public:
    Cuts(StringView text, std::vector<size_t> phraseEnds)
        : text_(text), phraseEnds_(std::move(phraseEnds)), unicode_(false, text.data(), int32_t(text.size())),
          dictionary_(std::any_of(text.begin(), text.end(), NeedsDictionary)) {
        if (dictionary_) {
            Words().setText(unicode_);
        }
    }
    size_t CharacterEnd(size_t begin) const { return platform::Characters::After(text_, begin); }
    // Whether a word ends here without a space, as in Thai, or a Japanese phrase.
    bool IsWordEnd(size_t at) const {
        return (dictionary_ && Words().isBoundary(int32_t(at))) ||
               std::ranges::binary_search(phraseEnds_, at);
    }

private:
    static icu::BreakIterator& Words() {
        UErrorCode status = U_ZERO_ERROR;
        static const std::unique_ptr<icu::BreakIterator> iterator( // costly to make, so all texts share it
            icu::BreakIterator::createLineInstance(icu::Locale::getRoot(), status));
        return Deref(iterator);
    }

    StringView text_;
    std::vector<size_t> phraseEnds_;
    icu::UnicodeString unicode_;
    bool dictionary_;
};

bool IsControl(char16_t c) {
    return c < 0x20 || (c >= 0x7F && c < 0xA0);
}
bool IsRightToLeft(char16_t c) {
    return (c >= 0x590 && c < 0x900) || (c >= 0xFB1D && c < 0xFE00) || (c >= 0xFE70 && c < 0xFEFF);
}
// Whether a character's neighbours don't change its width. Other characters join, or move closer, to words.
bool StandsAlone(char16_t c) {
    return c == u' ' || c == u'<' || IsControl(c) || (c >= 0x2E80 && !IsRightToLeft(c));
}

// Whether lines may end within words. A letter of these scripts changes with its neighbours, so that there
// they can't, whatever the language.
bool CutsWords(StringView text) {
    return Language::IsJapaneseStyleTextLayout() && std::none_of(text.begin(), text.end(), IsRightToLeft) &&
           std::none_of(text.begin(), text.end(), NeedsDictionary);
}

// The order in which the blocks of a line stand from left to right.
std::vector<int32_t> VisualOrder(std::span<const TextBlock> blocks, bool rightToLeft) {
    String line;
    std::vector<int32_t> begins, order(blocks.size());
    for (const TextBlock& block : blocks) {
        begins.push_back(int32_t(line.size()));
        line += block.IsText() ? block.Text : u"\uFFFC";
    }
    UErrorCode status = U_ZERO_ERROR;
    std::unique_ptr<UBiDi, void (*)(UBiDi*)> bidi(ubidi_open(), ubidi_close);
    ubidi_setPara(bidi.get(), line.data(), int32_t(line.size()), rightToLeft, nullptr, &status);
    std::vector<UBiDiLevel> levels;
    for (int32_t begin : begins) {
        levels.push_back(ubidi_getLevelAt(bidi.get(), begin));
    }
    ubidi_reorderVisual(levels.data(), int32_t(levels.size()), order.data());
    return order;
}

class Flow {
public:
    // With phrases, lines end with them; see PhraseEnds.
    Flow(StringView text, const TextBox& box, const std::vector<size_t>& phraseEnds = {})
        : text_(text), box_(box), cuts_(text, phraseEnds), font_(box.Font), color_(box.Color),
          horizontal_(box.Anchor & Graphics::ANCHOR_HORIZONTAL),
          vertical_(box.Anchor & Graphics::ANCHOR_VERTICAL), lineHeight_(box.Font.GetHeight()),
          cutsWords_(CutsWords(text)),
          wordWrap_(box.MultiLine && box.Width != -1 && (!phraseEnds.empty() || !cutsWords_)),
          hasRightToLeft_(std::any_of(text.begin(), text.end(), IsRightToLeft)),
          readsRightToLeft_(hasRightToLeft_ && Language::Current()->ReadsRightToLeft()) {}

    TextFlow Run() {
        for (size_t at = 0; at < text_.size();) {
            if (std::optional<TextTag> tag = ReadTag(text_.substr(at))) {
                Take(*tag, at);
                at += tag->Length;
            } else {
                at = TakeRun(at);
            }
        }
        if (lineBegin_ < blocks_.size()) {
            PlaceLine();
            y_ += lineHeight_;
        }
        AlignVertically();
        return {std::move(blocks_), textWidth_};
    }

    int32_t Lines() const { return lines_; }

private:
    void Take(const TextTag& tag, size_t at) {
        using Kinds = TextTag::Kinds;
        switch (tag.Kind) {
        case Kinds::Stray:
            return;
        case Kinds::Color:
            color_ = Opaque(TagColor(tag.Value));
            break;
        case Kinds::ColorEnd:
            color_ = box_.Color;
            break;
        case Kinds::Size:
            font_.SetSize(TagNumber(tag.Value), true);
            lineHeight_ = std::max(lineHeight_, font_.GetHeight());
            break;
        case Kinds::SizeEnd:
            SetFontBack();
            break;
        case Kinds::Style:
            font_.SetStyle(TagNumber(tag.Value));
            break;
        case Kinds::StyleEnd:
            font_.SetStyle(box_.Font.GetStyle());
            break;
        case Kinds::Blink:
            blink_ = TagNumber(tag.Value);
            break;
        case Kinds::BlinkEnd:
            blink_ = 0;
            break;
        case Kinds::Border:
            border_ = Opaque(TagColor(tag.Value));
            break;
        case Kinds::BorderEnd:
            border_.reset();
            break;
        case Kinds::Position:
            SetPosition(tag.Value);
            break;
        case Kinds::Picture:
        case Kinds::Button:
            AddTile(tag, at);
            break;
        }
        EndBlock();
    }

    // Takes one character, or a word, which is measured once where it fits. Answers where it ends.
    size_t TakeRun(size_t at) {
        size_t end = cuts_.CharacterEnd(at);
        while (!StandsAlone(text_[at]) && end < text_.size() && !StandsAlone(text_[end]) &&
               !cuts_.IsWordEnd(end)) {
            end = cuts_.CharacterEnd(end);
        }
        StringView run = text_.substr(at, end - at);
        if (run.back() == u'\n') {
            BreakLine();
        } else if (!IsControl(run.front())) {
            Add(run, at);
        }
        return end;
    }

    static int32_t Opaque(int32_t rgb) {
        return Graphics::GetColorOfRGB(rgb >> 16 & 255, rgb >> 8 & 255, rgb & 255);
    }

    void SetFontBack() {
        int32_t style = font_.GetStyle();
        font_ = box_.Font;
        font_.SetStyle(style);
        lineHeight_ = std::max(lineHeight_, font_.GetHeight());
    }

    // A position holds for the whole line that the tag stands in. The line goes to the top, so that a text
    // can have parts at several sides of its box.
    void SetPosition(StringView letters) {
        auto choose = [&](std::initializer_list<std::pair<char16_t, int32_t>> choices, int32_t now) {
            auto choice = std::find_if(choices.begin(), choices.end(),
                                       [&](auto c) { return letters.find(c.first) != letters.npos; });
            return choice == choices.end() ? now : choice->second;
        };
        horizontal_ = choose(
            {{u'r', Graphics::ANCHOR_RIGHT}, {u'c', Graphics::ANCHOR_CENTER}, {u'l', Graphics::ANCHOR_LEFT}},
            horizontal_);
        vertical_ = choose(
            {{u'b', Graphics::ANCHOR_BOTTOM}, {u'm', Graphics::ANCHOR_MIDDLE}, {u't', Graphics::ANCHOR_TOP}},
            vertical_);
        y_ = 0;
    }

    // The end of the line as it is now.
    float LineEnd() const { return blockOpen_ ? blockX_ + blocks_.back().Width : blockX_; }
    bool Fits(float end) const { return box_.Width == -1 || !box_.MultiLine || end <= box_.Width + 0.01f; }

    void BeginRun() {
        runX_ = LineEnd();
        runBegin_ = blockOpen_ ? blocks_.back().Text.size() : 0;
    }
    // Where the line would end with more of the run.
    float EndWith(StringView more) const {
        String run = blockOpen_ ? blocks_.back().Text.substr(runBegin_) : String();
        return runX_ + font_.PlainWidth(run += more);
    }

    void Add(StringView run, size_t at) {
        if (run != u" ") {
            BeginWord(at, 0);
        }
        BeginRun();
        if (float end = EndWith(run); Fits(end)) {
            Append(run, end);
        } else if (cutsWords_ && LineEnd() > 0 && Fits(font_.PlainWidth(run))) {
            // The rest of a number would be read as another one.
            BreakLine();
            BeginRun();
            Append(run, EndWith(run));
        } else {
            for (size_t i = at, next = at; i < at + run.size(); i = next) {
                next = cuts_.CharacterEnd(i);
                AppendOrBreak(text_.substr(i, next - i));
            }
        }
        wordBegins_ |= run == u" " || cuts_.IsWordEnd(at + run.size());
    }

    void AppendOrBreak(StringView character) {
        float end = EndWith(character);
        if (!Fits(end)) {
            if (box_.Hanging && (character == u"、" || character == u"。")) {
                end = LineEnd();
            } else if (LineEnd() > 0) {
                BreakLine();
                // Between words, the break takes the space's place.
                if (character == u" " && !cutsWords_) {
                    return;
                }
                BeginRun();
                end = EndWith(character);
            }
        }
        Append(character, end);
    }

    void Append(StringView text, float end) {
        TextBlock& block = OpenBlock();
        block.Text += text;
        block.Length += u_countChar32(text.data(), int32_t(text.size()));
        Grow(end);
        // Characters without width never fill a line; measured from its start each time, they would take
        // minutes.
        constexpr size_t LongestRun = 256;
        if (block.Text.size() - runBegin_ > LongestRun) {
            BeginRun();
        }
    }

    // A picture or a button, which stands in the text like one character.
    void AddTile(const TextTag& tag, size_t at) {
        EndBlock();
        float width = TileWidth(tag);
        BeginWord(at + tag.Length, width);
        if (!Fits(LineEnd() + width) && LineEnd() > 0) {
            BreakLine();
        }
        TextBlock& block = OpenBlock();
        block.Kind =
            tag.Kind == TextTag::Kinds::Picture ? TextBlock::Kinds::Picture : TextBlock::Kinds::Button;
        block.Parameters = TagParameters(tag.Value);
        block.Length = 1;
        Grow(blockX_ + width);
    }

    float TileWidth(const TextTag& tag) const {
        return tag.Kind == TextTag::Kinds::Picture ? PictureWidth(TagParameters(tag.Value), font_)
                                                   : float(font_.GetHeight() + 2);
    }

    // Takes a word to the next line when the rest of this one is too short for it. `width` is that of a
    // picture before the word's text.
    void BeginWord(size_t at, float width) {
        if (!wordWrap_ || !wordBegins_) {
            return;
        }
        wordBegins_ = false;
        String word;
        while (at < text_.size() && text_[at] != u' ' && text_[at] != u'\n' &&
               (word.empty() || !cuts_.IsWordEnd(at))) {
            std::optional<TextTag> tag = ReadTag(text_.substr(at));
            if (!tag) {
                word += text_[at++];
                continue;
            }
            if (tag->Kind == TextTag::Kinds::Picture || tag->Kind == TextTag::Kinds::Button) {
                width += TileWidth(*tag);
            }
            at += tag->Length;
        }
        if (Fits(LineEnd() + width + font_.PlainWidth(word))) {
            return;
        }
        if (LineEnd() > 0) {
            DropSpace();
            BreakLine();
        } else if (blocks_.empty()) {
            // A text that opens with a word wider than the box is written without regard to words.
            wordWrap_ = false;
        }
    }

    // The break takes the place of the space before it, or centred lines wouldn't stand in the middle.
    void DropSpace() {
        TextBlock& last = blocks_.back();
        if (last.Text.ends_with(u' ')) {
            float space = LineEnd() - runX_;
            last.Text.pop_back();
            last.Length--;
            last.Width -= space;
            blockX_ -= blockOpen_ ? 0 : space;
        }
    }

    TextBlock& OpenBlock() {
        if (!blockOpen_) {
            TextBlock& block = blocks_.emplace_back();
            block.Font = font_;
            block.Color = color_;
            block.BorderColor = border_;
            block.Blink = blink_;
            blockOpen_ = true;
        }
        return blocks_.back();
    }
    void Grow(float end) {
        blocks_.back().Width = end - blockX_;
        textWidth_ = std::max(textWidth_, end);
    }
    // What follows has another look.
    void EndBlock() {
        blockX_ = LineEnd();
        blockOpen_ = false;
    }

    void BreakLine() {
        ++lines_;
        PlaceLine();
        y_ += lineHeight_ + box_.LineSpace;
        lineHeight_ = font_.GetHeight();
        lineBegin_ = blocks_.size();
        blockOpen_ = false;
        blockX_ = 0;
    }

    void PlaceLine() {
        float room = (box_.Width == -1 ? 0 : box_.Width) - LineEnd();
        float x = horizontal_ == Graphics::ANCHOR_RIGHT    ? room
                  : horizontal_ == Graphics::ANCHOR_CENTER ? room * 0.5f
                                                           : 0;
        std::span<TextBlock> line = std::span(blocks_).subspan(lineBegin_);
        auto place = [&](TextBlock& block) {
            block.X = x;
            block.Y = float(y_ + (lineHeight_ - block.Font.GetHeight()) / 2);
            x += block.Width;
        };
        if (hasRightToLeft_ && line.size() > 1) {
            for (int32_t i : VisualOrder(line, readsRightToLeft_)) {
                place(line[size_t(i)]);
            }
        } else {
            std::for_each(line.begin(), line.end(), place);
        }
    }

    // A text that is too high for its box begins at the top.
    void AlignVertically() {
        float room = box_.Height == -1 ? float(-y_) : std::max(box_.Height - float(y_), 0.0f);
        float offset = vertical_ == Graphics::ANCHOR_BOTTOM   ? room
                       : vertical_ == Graphics::ANCHOR_MIDDLE ? room * 0.5f
                                                              : 0;
        for (TextBlock& block : blocks_) {
            block.Y += offset;
        }
    }

    StringView text_;
    const TextBox& box_;
    Cuts cuts_;

    // How what follows looks.
    Font font_;
    int32_t color_;
    std::optional<int32_t> border_;
    int32_t blink_ = 0;
    int32_t horizontal_, vertical_;

    std::vector<TextBlock> blocks_;
    bool blockOpen_ = false; // the last block takes more text
    float blockX_ = 0;       // where the open block, or the next one, begins in its line
    float runX_ = 0;         // where the run that is being added begins in the line, and in the block's text
    size_t runBegin_ = 0;
    size_t lineBegin_ = 0; // the line's first block
    int32_t lines_ = 1;
    int32_t lineHeight_;
    int32_t y_ = 0; // the line's top
    float textWidth_ = 0;

    bool cutsWords_;
    bool wordWrap_;
    bool wordBegins_ = true;
    bool hasRightToLeft_, readsRightToLeft_;
};

} // namespace

// Japanese is broken where a reader pauses, if it needs no more lines for that.
TextFlow FlowText(StringView text, const TextBox& box) {
    Flow flow(text, box);
    TextFlow result = flow.Run();
    if (Language::Japanese() && flow.Lines() > 1 + std::ranges::count(text, u'\n')) {
        for (const bool weak : {false, true}) {
            Flow phrases(text, box, PhraseEnds(text, weak));
            if (TextFlow better = phrases.Run(); phrases.Lines() <= flow.Lines()) {
                return better;
            }
        }
    }
    return result;
}

} // namespace pelta
