#pragma once

#include <functional>
#include <map>
#include <memory>

#include "framework/text/TextFormat.h"

namespace pelta {

class Font;
class Graphics;
struct Pictograph;
struct TextBlock;

// A text with tags, laid out in a box: wrapped by words or, in languages written without spaces, by characters, and
// made smaller until it fits.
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
    TextLayout(TextLayout&&) noexcept;
    TextLayout& operator=(TextLayout&&) noexcept;
    ~TextLayout();

    // Lays the text out, with nothing of it shown yet: Flush shows it whole, Frame character by character.
    void SetText(StringView text);
    const String& GetText() const { return text_; }
    // Fills the arguments in, see StringUtil::Replace, and replaces the registered words.
    static String Replace(StringView text, StringView arguments = {});
    static void SetReplaceWord(StringView from, StringView to);

    // These take effect at the next SetText.
    void SetColor(int32_t color) { color_ = color; }
    int32_t GetColor() const { return color_; }
    void SetAnchor(int32_t anchor) { anchor_ = anchor; }
    int32_t GetAnchor() const { return anchor_; }
    // -1: without limit.
    void SetSize(float width, float height);
    void SetLineSpace(int32_t lineSpace) { lineSpace_ = lineSpace; }
    int32_t GetLineSpace() const { return lineSpace_; }
    void SetFontSize(int32_t size);
    void SetFont(const Font& font);
    const Font& GetFont() const { return *font_; }
    // 、 and 。 may hang over the right edge.
    void SetTextFormat(bool enable) { hanging_ = enable; }
    void SetGraphicsScale(float scaleRatio) { scaleRatio_ = scaleRatio; }
    void SetLocalizeFontEnable(bool enable) { localizeFontEnable_ = enable; }

    // What came out.
    int32_t GetHeight() const;
    int32_t GetTextWidth() const;
    float GetTextWidthF() const { return textWidth_; }
    // The font height after shrinking, and before it; -1 without text.
    int32_t GetRenderingFontSize() const;
    int32_t GetRenderingRequestFontSize() const;
    int32_t GetRenderingWidth() const { return int32_t(width_); }
    int32_t GetRenderingHeight() const { return int32_t(height_); }
    float GetRenderingWidthF() const { return width_; }
    float GetRenderingHeightF() const { return height_; }
    int32_t GetLineHeight() const;
    int32_t GetLineStep() const { return GetLineHeight() + lineSpace_; }
    // Cuts the box to whole lines.
    void AdjustSize();
    // The width of what is shown, and the height of what the next Frame will show.
    int32_t StringWidth() const;
    int32_t GetNextHeight() const;

    // The typewriter. The speed is in thousandths of a character in 50 ms, and half as much again in languages that
    // need more letters. Frame is called once in a frame; each further call adds 50 ms.
    void SetSpeed(int32_t speed);
    int32_t GetSpeed() const { return speed_; }
    void Frame();
    void Flush();
    void Reset();
    bool IsEnd() const;

    // The box's upper left corner stands at (x, y), the text `scrollV` pixels higher.
    void Draw(Graphics& g, float x, float y, float scrollV = 0);

    // Draws a text in one call. Its layout is kept for as long as it is drawn in every frame. Line space 0 gives one
    // line that shrinks to the box's width; from 1 on it wraps and shrinks to the box's height.
    static void Draw(Graphics& g, StringView text, float x, float y, int32_t color, int32_t anchor);
    static void Draw(const TextFormat& format, Graphics& g, StringView text, float x, float y, int32_t color, int32_t anchor);
    static void Draw(Graphics& g, StringView text, float x, float y, float width, float height, int32_t color,
                     int32_t lineSpace, int32_t anchor);
    static void Draw(const TextFormat& format, Graphics& g, StringView text, float x, float y, float width, float height,
                     int32_t color, int32_t lineSpace, int32_t anchor);
    // The width of the widest line.
    static int32_t StringWidth(const Font& font, StringView text) { return StringWidth(TextFormat(), font, text); }
    static int32_t StringWidth(const TextFormat& format, const Font& font, StringView text);
    static float StringWidthF(const Font& font, StringView text) { return StringWidthF(TextFormat(), font, text); }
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

    // For debug builds: frames around the boxes, and around texts that came out smaller than a size; -1: than asked.
    static void SetRenderRectVisible(bool visible) { renderRectVisible_ = visible; }
    static bool GetRenderRectVisible() { return renderRectVisible_; }
    void SetTextCheckSize(int32_t size);

private:
    static inline bool pictographVisible_ = true;
    static inline bool renderRectVisible_ = false;

    std::unique_ptr<Font> font_;
    std::vector<TextBlock> blocks_;
    String text_;
    int32_t color_;
    float width_ = -1, height_ = -1;
    int32_t lineSpace_;
    int32_t anchor_;
    float scaleRatio_;
    bool autoScale_;
    bool localizeFontEnable_;
    bool multiLine_ = true;
    bool hanging_ = false;

    float textWidth_ = 0;
    int32_t speed_ = 1000;
};

} // namespace pelta
