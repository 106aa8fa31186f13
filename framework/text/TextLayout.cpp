/*
 * Breaks a translated text into blocks, shrinks its font until it fits the box and reveals it like
 * a typewriter. SetText starts the typing anew and calls Fit, which tries smaller and smaller
 * sizes; FitAgain repeats the fitting without starting anew. Frame moves position_ forward by the
 * clock, in thousandths of a character, up to the length_ that Fit has counted. The words to
 * replace and the pictures are shared by all layouts.
 */
#include "framework/text/TextLayout.h"

#include "framework/core/Config.h"
#include "framework/core/JSystem.h"
#include "framework/core/StringUtil.h"
#include "framework/core/UiThread.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/Stage.h"
#include "framework/text/Language.h"
#include "framework/text/Pictograph.h"
#include "framework/text/TranslationTable.h"

namespace pelta {
namespace {

constexpr int32_t Thousand = 1000;

std::vector<std::pair<String, String>>& ReplaceWords() {
    static std::vector<std::pair<String, String>> words;
    return words;
}

std::map<String, Pictograph, std::less<>>& Pictographs() {
    static std::map<String, Pictograph, std::less<>> pictures;
    return pictures;
}

// A text that was put together is known by its pieces between tags and line feeds.
String TranslatePieces(StringView text) {
    String out;
    size_t begin = 0;
    auto pieceUntil = [&](size_t end) {
        out += Language::TranslateText(text.substr(begin, end - begin), true);
    };
    for (size_t at = 0; at < text.size();) {
        std::optional<TextTag> tag = ReadTag(text.substr(at));
        // In "HP\nMP" the line feed ends the first piece and is copied as it is; "MP" is taken
        // after the loop.
        size_t separator = tag ? tag->Length : text[at] == u'\n' ? 1 : 0;
        if (separator > 0) {
            pieceUntil(at);
            out.append(text, at, separator);
            begin = at + separator;
        }
        at += std::max<size_t>(separator, 1);
    }
    pieceUntil(text.size());
    return out;
}

// The text in the player's language, with line feeds in place of their tags.
String Translate(StringView source) {
    auto feeds = [](StringView text) { return StringUtil::Replace(text, u"<br>", u"\n"); };
    String text = Language::TranslateText(source, true);
    // What no table knows comes back as it was looked up.
    String unknown = LowerCaseColors(source);
    ReplaceBackslashes(unknown);
    // Line feed tags are replaced before the text is cut, so that they part the pieces, and again
    // afterwards for those that a translation brings in.
    return text == unknown ? feeds(TranslatePieces(feeds(text))) : feeds(text);
}

// The font scale that language packs ask for, in percent.
int32_t FontScale() {
    return std::max(Font().FontScale(), 1);
}

} // namespace

int32_t TextLayout::AppFrame() {
    return UiThread::GetTotalFrames();
}

TextLayout::TextLayout() : TextLayout(!Language::Japanese(), true) {}

TextLayout::TextLayout(bool autoScale, bool localizeFontEnable)
    : autoScale_(autoScale), localizeFontEnable_(localizeFontEnable) {
    box_.Color = Graphics::BLACK;
    box_.Anchor = Graphics::TopLeft;
    box_.LineSpace = Graphics::GetLineSpace();
    fitted_ = box_;
}

String TextLayout::Replace(StringView text, StringView arguments) {
    String out = StringUtil::Replace(text, arguments);
    // Goes in the order the words were set, and through the arguments too: with A to B before B to
    // C, "A" ends as "C".
    for (const auto& [from, to] : ReplaceWords()) {
        out = StringUtil::Replace(out, from, to);
    }
    return out;
}

bool TextLayout::HasReplaceWords() {
    return !ReplaceWords().empty();
}

void TextLayout::SetReplaceWord(StringView from, StringView to) {
    auto& words = ReplaceWords();
    auto word = std::find_if(words.begin(), words.end(), [&](const auto& w) { return w.first == from; });
    if (word == words.end()) {
        words.emplace_back(from, to);
    } else {
        word->second = to;
    }
}

void TextLayout::SetSize(float width, float height) {
    box_.Width = fitted_.Width = width;
    box_.Height = fitted_.Height = height;
}

void TextLayout::SetText(StringView text) {
    SetText(Replace(text), 0);
}

void TextLayout::SetText(StringView text, int32_t hashCode) {
    text_ = Language::TranslateConsoleText(text);
    Reset();
    Fit();
}

// What fitting begins with. A language pack's font scale is for single lines, which have no room to wrap.
TextBox TextLayout::Unfitted() const {
    TextBox out = box_;
    out.Font.UpdateFontScale();
    if (int32_t scale = FontScale(); out.MultiLine && scale != 100) {
        // The first division turns the height back into a size, the second cancels the scale. At
        // 150 percent, a height of 18 gives 12 and then 8, and size 8 is 12 pixels high.
        out.Font.SetSize(out.Font.GetHeight() * 100 / scale * 100 / scale, false);
    }
    return out;
}

TextBox TextLayout::Localized(const TextBox& box) const {
    TextBox out = box;
    if (localizeFontEnable_) {
        out.Font = out.Font.Fitting();
    }
    out.Font.UpdateFontScale();
    return out;
}

void TextLayout::Fit() {
    fitted_ = Unfitted();
    screenScale_ = Stage::GetScreenScale();
    texts_ = Language::Version();
    String text = Translate(text_);
    // Makes the first LayOut note its font height; the smaller sizes tried below don't replace it.
    requestFontSize_ = -1;
    LayOut(text);
    // The size that gives the font its height, rounded up.
    int32_t size = (fitted_.Font.GetHeight() * 100 + FontScale() - 1) / FontScale();
    while (IsTooLarge() && size > 1 && fitted_.Font.GetHeight() > 1) {
        fitted_.Font.SetSize(--size, false);
        LayOut(text);
    }
    if (autoScale_ && box_.MultiLine && box_.Height > 0) {
        fitted_.Height = std::max(fitted_.Height, float(GetHeight()));
    }
    length_ = 0;
    for (const TextBlock& block : flow_.Blocks) {
        length_ += block.Length;
    }
}

// Fits the text again after the window, the language or the kind of font has changed. A text that was shown
// whole stays so.
void TextLayout::FitAgain(bool fontTexture) {
    if (screenScale_ == Stage::GetScreenScale() && texts_ == Language::Version() &&
        box_.Font.IsFontTexture() == fontTexture) {
        return;
    }
    box_.Font.SetFontTexture(fontTexture);
    // Asked before Fit changes length_: when a whole text of 20 characters becomes one of 30, the
    // position must go from 20000 to 30000.
    bool whole = IsEnd();
    Fit();
    position_ = whole ? length_ * Thousand : position_;
}

bool TextLayout::IsTooLarge() const {
    if (!autoScale_ || box_.Height <= 0) {
        return false;
    }
    // A wrapped text may be one pixel too high: in a box of 40, 41 passes and 42 doesn't. A single
    // line is judged by its width.
    return box_.MultiLine ? box_.Height + 1 < float(GetHeight()) : box_.Width > 0 && box_.Width < flow_.Width;
}

void TextLayout::LayOut(StringView text) {
    TextBox box = Localized(fitted_);
    if (requestFontSize_ == -1) {
        requestFontSize_ = box.Font.GetHeight();
    }
    flow_ = FlowText(text, box);
}

int32_t TextLayout::GetHeight() const {
    return HeightOf(std::numeric_limits<int32_t>::max());
}
int32_t TextLayout::GetNextHeight() const {
    // Asks the clock instead of position_, so that the height is known before Frame has moved on.
    return HeightOf(ShownAt(JSystem::UptimeMillis()) / Thousand);
}

int32_t TextLayout::HeightOf(int32_t characters) const {
    float height = 0;
    for (const TextBlock& block : flow_.Blocks) {
        if (characters <= 0) {
            break;
        }
        // Pictures and buttons use up characters but don't make the text higher.
        height = block.IsText() ? std::max(height, block.Bottom()) : height;
        characters -= block.Length;
    }
    // Rounds up, except for a trace: 24.5 becomes 25, but 24.05 stays 24.
    return int32_t(height + 0.9f);
}

int32_t TextLayout::GetRenderingFontSize() const {
    return flow_.Blocks.empty() ? -1 : flow_.Blocks.front().Font.GetHeight();
}
int32_t TextLayout::GetRenderingRequestFontSize() const {
    return flow_.Blocks.empty() ? -1 : requestFontSize_;
}

int32_t TextLayout::GetLineHeight() const {
    return flow_.Blocks.empty() ? Localized(Unfitted()).Font.GetHeight()
                                : flow_.Blocks.front().Font.GetHeight();
}

void TextLayout::AdjustSize() {
    int32_t step = std::max(GetLineStep(), 1);
    float space = float(box_.LineSpace);
    // The last line needs no space after it. With a height of 100, a space of 4 and a step of 28,
    // 104 / 28 gives 3 lines, and 84 - 4 leaves a height of 80.
    SetSize(box_.Width, float(step * int32_t((box_.Height + space) / float(step))) - space);
}

int32_t TextLayout::StringWidth() const {
    int32_t left = position_ / Thousand;
    float end = 0;
    for (const TextBlock& block : flow_.Blocks) {
        if (left <= 0) {
            break;
        }
        // A block shown in part is measured by its shown characters; a whole button counts without
        // the room around it.
        end =
            block.X + (left < block.Length ? block.Font.PlainWidth(block.Beginning(left)) : block.OwnWidth());
        left -= block.Length;
    }
    return flow_.Blocks.empty() ? 0 : int32_t(end - flow_.Blocks.front().X);
}

void TextLayout::SetSpeed(int32_t speed) {
    speed_ = Language::Japanese() ? speed : speed * 3 / 2;
}

// The typewriter begins with one step.
int32_t TextLayout::ShownAt(int64_t time) const {
    // At a speed of 500, four steps give 2000, which is two characters. The limit is applied in 64
    // bits, before the number is narrowed.
    int64_t shown = speed_ * (time - beginTime_.value_or(time - StepMillis)) / StepMillis;
    return int32_t(std::clamp<int64_t>(shown, 0, int64_t(length_) * Thousand));
}

void TextLayout::Frame() {
    int64_t now = JSystem::UptimeMillis();
    if (!beginTime_) {
        beginTime_ = now - StepMillis;
    }
    int32_t frame = AppFrame();
    // On a further call within the same app frame the clock has hardly moved, so the call adds a
    // step of its own: calling Frame more often makes the text run faster.
    if (lastAppFrame_ == frame) {
        timeOffset_ += StepMillis;
    }
    lastAppFrame_ = frame;
    position_ = ShownAt(now + timeOffset_);
    for (TextBlock& block : flow_.Blocks) {
        if (block.Blink > 0) {
            // Runs from 0 to 19 for a Blink of 10; TextBlock::Draw hides the block from 10 on.
            block.BlinkCount = (block.BlinkCount + 1) % (2 * block.Blink);
        }
    }
}

void TextLayout::Flush() {
    position_ = length_ * Thousand;
    // The typewriter seems to have begun long enough ago, so that Frame goes on showing all of it.
    int64_t needed = speed_ == 0 ? 0 : int64_t(length_) * Thousand * StepMillis / speed_;
    beginTime_ = JSystem::UptimeMillis() - needed - StepMillis;
}

void TextLayout::Reset() {
    position_ = 0;
    beginTime_.reset();
    timeOffset_ = 0;
    // No app frame yet, or a Frame call right after a new text could count as a repeated one.
    lastAppFrame_ = -1;
}

bool TextLayout::IsEnd() const {
    // An empty text is at its end from the start.
    return position_ >= length_ * Thousand;
}

Pictograph& TextLayout::AddPictograph(StringView key, const Pictograph& picture) {
    // A known key gets the new picture in the same place, so references to it stay valid until it
    // is removed; adding others doesn't move it.
    Pictograph& added = Pictographs().insert_or_assign(String(key), picture).first->second;
    added.Wait = std::max(added.Wait, 1);
    return added;
}
Pictograph* TextLayout::GetPictograph(StringView key) {
    auto picture = Pictographs().find(key);
    return picture == Pictographs().end() ? nullptr : &picture->second;
}
void TextLayout::RemovePictograph(StringView key) {
    Pictographs().erase(String(key));
}
void TextLayout::ClearPictographs() {
    Pictographs().clear();
}

void TextLayout::SetTextCheckSize(int32_t size) {
    textCheckSize_ = Config::DEBUG ? size : 0;
}

} // namespace pelta
