#pragma once

#include <atomic>
#include <memory>
#include <optional>
#include <vector>

#include "framework/core/Text.h"
#include "framework/text/TextFormat.h"

namespace platform {
class Font;
enum class FontStyle;
struct GuiStyle;
} // namespace platform

namespace pelta {

class Graphics;

// A phone's font: a size and a style. Its widths are those that texts have on the screen, in the game's
// pixels; they can be asked for on any thread. Texts are measured in the player's language.
class Font {
public:
    static constexpr int32_t SIZE_SMALL = 0, SIZE_MEDIUM = 1, SIZE_LARGE = 2;
    static constexpr int32_t STYLE_PLAIN = 0, STYLE_BOLD = 1, STYLE_ITALIC = 2;
    static constexpr int32_t FACE_SYSTEM = 0, FACE_MONOSPACE = 1, FACE_PROPORTIONAL = 2;

    Font() { SetSize(SIZE_SMALL, true); }
    Font(const Font& other); // in the scale that is asked for now
    Font& operator=(const Font&) = default;

    // With `usePreset`, 0 to 2 mean the three sizes above, and everything else pixels.
    void SetSize(int32_t size, bool usePreset);
    int32_t GetSize() const { return size_; }
    void SetStyle(int32_t style) { style_ = style; }
    int32_t GetStyle() const { return style_; }
    void SetFace(int32_t face) { face_ = face; }
    int32_t GetFace() const { return face_; }
    bool operator==(const Font& other) const {
        return face_ == other.face_ && size_ == other.size_ && style_ == other.style_;
    }

    int32_t GetHeight() const { return usedSize_; }            // of a line
    float GetWidth() const { return float(usedSize_) * 0.5f; } // of a narrow character
    float GetOffset() const { return requestFontOffset_ * float(usedSize_) / 12; }

    int32_t StringWidth(StringView text) const { return StringWidth(TextFormat(), text); }
    int32_t StringWidth(const TextFormat& format, StringView text) const;
    float StringWidthF(StringView text) const { return StringWidthF(TextFormat(), text); }
    float StringWidthF(const TextFormat& format, StringView text) const;
    // The width of a text as it is drawn, without translating it or reading its tags. Without a scale in
    // percent, as in the window that there is.
    float PlainWidth(StringView text, std::optional<float> screenScale = std::nullopt) const;

    void Draw(Graphics& g, StringView text, float x, float y) const;

    // Has the device draw and measure texts, with its own fonts.
    void SetFontTexture(bool use) { useFontTexture_ = use; }
    bool IsFontTexture() const { return useFontTexture_; }

    // What language packs ask for: all fonts in percent of their size, and an offset for a size of 12.
    static void SetScale(int32_t scale) { requestFontScale_ = scale; }
    static void SetOffset(float offset) { requestFontOffset_ = offset; }
    void UpdateFontScale();
    int32_t FontScale() const { return fontScale_; }
    // The font at just this height, whatever is asked for: for texts that already have the scale of their
    // language and its pack.
    Font InPixels(int32_t height) const;

    // Other languages need more room than Japanese: their texts are drawn smaller, once. Whoever has done so
    // already switches it off for what it draws, on the calling thread.
    bool IsNeedLocalizeScale() const;
    // The font in the size that a format gives, or else in that of the language.
    Font Fitting(const TextFormat& format = {}) const;
    int32_t GetLocalizeScale() const; // the smaller size
    static void PushLocalizeSetting(bool scale);
    static void PopLocalizeSetting();
    static void ClearLocalizeSettings();

    // The font files of a language, and those of the player's.
    static std::shared_ptr<const platform::Font> GetGUIFont(StringView languageCode);
    static std::shared_ptr<const platform::Font> GetDefaultGUIFont();
    platform::FontStyle GetFontStyle() const;

private:
    static constexpr int32_t HEIGHT[] = {12, 24, 30};

    static inline std::atomic<int32_t> requestFontScale_ = 100;
    static inline std::atomic<float> requestFontOffset_ = 0;

    int32_t size_ = SIZE_SMALL;
    int32_t style_ = STYLE_PLAIN;
    int32_t face_ = FACE_PROPORTIONAL;
    int32_t usedSize_ = 0;
    int32_t fontScale_ = requestFontScale_;
    bool usePreset_ = true;
    bool useFontTexture_ = false;
    bool fixed_ = false; // keeps its scale
};

} // namespace pelta
