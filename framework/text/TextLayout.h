#pragma once

#include "framework/text/TextFlow.h"
#include "framework/text/TextFormat.h"
#include "framework/text/TextLayoutCache.h"

namespace pelta {

class Graphics;
struct Pictograph;

// A text with tags, laid out in a box: wrapped by words or, in languages written without spaces, by
// characters, and made smaller until it fits.
//
//   <co=3c64c8> <co=60,100,200> </co>   colour
//   <si=10> </si>                       font size
//   <st=1> </st>                        font style
//   <bl=15> </bl>                       blinks, shown and hidden for so many frames
//   <bo=ffffff> </bo>                   outline in a colour
//   <po=cm>                             alignment: l, c or r, and t, m or b
//   <pic=key,frame,wait,x,y>            inline picture; frame ∞ plays its animation
//   <btn=16,1>                          a controller button's glyph and its layer
//   <br>                                line break
//
// A number in a tag that can't be read counts as 0; a tag that isn't listed is text. UI thread only.
class TextLayout {
public:
    // Shrinks unless the language is Japanese.
    TextLayout();
    // Without `localizeFontEnable`, texts of other languages aren't drawn smaller than Japanese ones.
    TextLayout(bool autoScale, bool localizeFontEnable);

    // Lays the text out, with nothing of it shown yet: Flush shows it whole, Frame character by character.
    void SetText(StringView text);
    // The text as it is, without registered words replaced. Its hash isn't needed here.
    void SetText(StringView text, int32_t hashCode);
    const String& GetText() const { return text_; }
    // Fills the arguments in, see StringUtil::Replace, and replaces the registered words.
    static String Replace(StringView text, StringView arguments = {});
    static void SetReplaceWord(StringView from, StringView to);

    // These settings take effect at the next SetText.
    void SetColor(int32_t color) { box_.Color = color; }
    int32_t GetColor() const { return box_.Color; }
    void SetAnchor(int32_t anchor) { box_.Anchor = anchor; }
    int32_t GetAnchor() const { return box_.Anchor; }
    // -1: without limit.
    void SetSize(float width, float height);
    void SetLineSpace(int32_t lineSpace) { box_.LineSpace = lineSpace; }
    int32_t GetLineSpace() const { return box_.LineSpace; }
    void SetFontSize(int32_t size) { box_.Font.SetSize(size, true); }
    void SetFont(const Font& font) { box_.Font = font; }
    const Font& GetFont() const { return box_.Font; }
    // 、 and 。 may hang over the right edge.
    void SetTextFormat(bool enable) { box_.Hanging = enable; }
    void SetLocalizeFontEnable(bool enable) { localizeFontEnable_ = enable; }

    // The size that the text came out with.
    int32_t GetHeight() const;
    int32_t GetTextWidth() const { return int32_t(flow_.Width + 0.9f); }
    float GetTextWidthF() const { return flow_.Width; }
    // The font height after shrinking, and before it; -1 without text.
    int32_t GetRenderingFontSize() const;
    int32_t GetRenderingRequestFontSize() const;
    int32_t GetRenderingWidth() const { return int32_t(fitted_.Width); }
    int32_t GetRenderingHeight() const { return int32_t(fitted_.Height); }
    float GetRenderingWidthF() const { return fitted_.Width; }
    float GetRenderingHeightF() const { return fitted_.Height; }
    int32_t GetLineHeight() const;
    int32_t GetLineStep() const { return GetLineHeight() + box_.LineSpace; }
    // Cuts the box to whole lines.
    void AdjustSize();
    // The width of what is shown, and the height of what the next Frame will show.
    int32_t StringWidth() const;
    int32_t GetNextHeight() const;

    // The typewriter. The speed is in thousandths of a character in 50 ms, and half as much again in
    // languages that need more letters. Frame is called once in a frame; each further call adds 50 ms.
    void SetSpeed(int32_t speed);
    int32_t GetSpeed() const { return speed_; }
    void Frame();
    void Flush();
    void Reset();
    bool IsEnd() const;

    // The box's upper left corner stands at (x, y), the text `scrollV` pixels higher.
    void Draw(Graphics& g, float x, float y, float scrollV = 0);

    // Draws a text in one call. Its layout is kept for as long as it is drawn in every frame. Line space 0
    // gives one line that shrinks to the box's width; from 1 on it wraps and shrinks to the box's height.
    static void Draw(Graphics& g, StringView text, float x, float y, int32_t color, int32_t anchor);
    static void Draw(const TextFormat& format, Graphics& g, StringView text, float x, float y, int32_t color,
                     int32_t anchor);
    static void Draw(Graphics& g, StringView text, float x, float y, float width, float height, int32_t color,
                     int32_t lineSpace, int32_t anchor);
    static void Draw(const TextFormat& format, Graphics& g, StringView text, float x, float y, float width,
                     float height, int32_t color, int32_t lineSpace, int32_t anchor);
    // The width of the widest line. Any thread may ask.
    static int32_t StringWidth(const Font& font, StringView text) {
        return StringWidth(TextFormat(), font, text);
    }
    static int32_t StringWidth(const TextFormat& format, const Font& font, StringView text);
    static float StringWidthF(const Font& font, StringView text) {
        return StringWidthF(TextFormat(), font, text);
    }
    static float StringWidthF(const TextFormat& format, const Font& font, StringView text);
    // The kept layouts. The cache grows when more texts are drawn in a frame.
    static void SetCacheSize(int32_t size);
    static void ClearCache();

    // The text without its tags, or without those of one kind.
    static String RemoveTag(StringView text);
    static String RemovePositionTag(StringView text);
    static String RemoveColorTag(StringView text);

    // Pictures for the "pic" tag. Adding a key again changes its picture in place.
    static Pictograph& AddPictograph(StringView key, const Pictograph& picture);
    static Pictograph* GetPictograph(StringView key);
    static void RemovePictograph(StringView key);
    static void ClearPictographs();
    // Hidden pictures keep their room, so that a text's shadow lies right.
    static void SetPictographVisible(bool visible) { pictographVisible_ = visible; }
    static bool IsPictographVisible() { return pictographVisible_; }

    // For debug builds: frames around the boxes, and around texts that came out smaller than a size; -1: than
    // asked.
    static void SetRenderRectVisible(bool visible) { renderRectVisible_ = visible; }
    static bool GetRenderRectVisible() { return renderRectVisible_; }
    void SetTextCheckSize(int32_t size);

private:
    // One frame of the typewriter lasts as long as this.
    static constexpr int64_t StepMillis = 50;

    static int32_t AppFrame();
    static bool HasReplaceWords();
    static std::shared_ptr<TextLayout> Cached(StringView text, const TextLayoutCache::Look& look);
    TextBox Unfitted() const;
    TextBox Localized(const TextBox& box) const;
    void Fit();
    void FitAgain(bool fontTexture);
    void LayOut(StringView text);
    bool IsTooLarge() const;
    int32_t ShownAt(int64_t time) const;
    int32_t HeightOf(int32_t characters) const; // the first ones
    bool IsOverArea() const;
    void DrawBlocks(Graphics& g, float x, float y, float scrollV) const;
    void DrawFrames(Graphics& g, float x, float y) const;

    static inline bool pictographVisible_ = true;
    static inline bool renderRectVisible_ = false;

    String text_;
    TextBox box_;    // as asked for
    TextBox fitted_; // as it came out: a smaller font, or a higher box
    TextFlow flow_;
    bool autoScale_;
    bool localizeFontEnable_;
    float screenScale_ = 0; // that the text was measured for
    int32_t texts_ = 0;     // the language's version that it was translated in
    int32_t requestFontSize_ = -1;
    int32_t textCheckSize_ = 0;
    int32_t draws_ = 0;

    // The typewriter.
    int32_t length_ = 0;   // characters of the whole text
    int32_t position_ = 0; // thousandths of a character that are shown
    int32_t speed_ = 1000;
    std::optional<int64_t> beginTime_; // none: not begun
    int64_t timeOffset_ = 0;
    int32_t lastAppFrame_ = -1;
};

} // namespace pelta
