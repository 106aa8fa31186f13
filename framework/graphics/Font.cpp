/*
 * Works out how large a font is in pixels and how wide texts are in it. SetSize turns each
 * requested size into the used size, by the preset table and the scale in percent. Measuring goes
 * from StringWidth to StringWidthF, which takes the translated text, has tagged texts laid out or
 * picks a fitting size, and ends in PlainWidth on the UI thread. The localize settings are a stack
 * of the calling thread, so a push has no effect on what other threads measure.
 */
#include "framework/graphics/Font.h"

#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Config.h"
#include "framework/core/JString.h"
#include "framework/core/Size.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Types.h"
#include "framework/core/UiThread.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/Stage.h"
#include "framework/text/Language.h"
#include "framework/text/TextLayout.h"
#include "framework/text/TextTag.h"
#include "platform/engine/Gui.h"

namespace pelta {
namespace {

thread_local std::vector<bool> localizeSettingStack;

} // namespace

Font::Font(const Font& other) {
    *this = other;
    // Only construction by copy takes over a changed scale; plain assignment keeps the other
    // font's.
    UpdateFontScale();
}

void Font::SetSize(int32_t size, bool usePreset) {
    size_ = size;
    usePreset_ = usePreset;
    // Sizes 0 to 2 index the table only with the preset flag; without it they are pixels. The
    // scale rounds down: SIZE_MEDIUM at 90 percent gives 24 * 90 / 100 = 21.
    int32_t pixels = usePreset && size >= SIZE_SMALL && size <= SIZE_LARGE ? HEIGHT[size] : size;
    usedSize_ = pixels * fontScale_ / 100;
}

void Font::UpdateFontScale() {
    if (!fixed_ && fontScale_ != requestFontScale_) {
        fontScale_ = requestFontScale_;
        // Starts again from the requested size, so that repeated scale changes don't add up.
        SetSize(size_, usePreset_);
    }
}

Font Font::InPixels(int32_t height) const {
    Font font = *this;
    // The scale has to be set before SetSize, which multiplies by it, and the fixed flag keeps
    // later copies from replacing it.
    font.fontScale_ = 100;
    font.fixed_ = true;
    font.SetSize(height, false);
    return font;
}

platform::FontStyle Font::GetFontStyle() const {
    return style_ == STYLE_BOLD     ? platform::FontStyle::Bold
           : style_ == STYLE_ITALIC ? platform::FontStyle::Italic
                                    : platform::FontStyle::Normal;
}

std::shared_ptr<const platform::Font> Font::GetGUIFont(StringView languageCode) {
    const String code = StringEx::ToLowerCase(languageCode);
    // Tries the whole code, then what precedes its hyphen: "pt-br", then "pt".
    for (StringView name : {StringView(code), StringView(code).substr(0, code.find(u'-'))}) {
        if (auto font = platform::Font::Load(ToUtf8(Text(u"Fonts/default-", name)))) {
            return font;
        }
    }
    return platform::Font::Default();
}

std::shared_ptr<const platform::Font> Font::GetDefaultGUIFont() {
    static std::shared_ptr<const platform::Font> font;
    static int32_t version;
    // The font is loaded again only when the language version changes. Cached layouts were
    // measured with the old font, so they go too.
    if (int32_t now = Language::Version(); !font || version != now) {
        font = GetGUIFont(Language::Japanese() ? u"ja-JP" : Language::GetLanguageCode());
        version = now;
        TextLayout::ClearCache();
    }
    return font;
}

void Font::Draw(Graphics& g, StringView text, float x, float y) const {
    g.PushFont(*this);
    g.DrawString(text, x, y);
    g.PopFont();
}

int32_t Font::StringWidth(const TextFormat& format, StringView text) const {
    return ToInt(StringWidthF(format, text) + 0.01f);
}

float Font::StringWidthF(const TextFormat& format, StringView source) const {
    std::shared_ptr<const String> text = Language::SharedText(source, true);
    if (Graphics::PeekAutoTextLayout() && HasTags(*text)) {
        return TextLayout::StringWidthF(format, *this, *text);
    }
    return Fitting(format).PlainWidth(*text);
}

// A text is measured as large as it appears on the screen, where glyphs have whole pixels.
float Font::PlainWidth(StringView source, std::optional<float> screenScale) const {
    String room;
    const StringView text = Language::UnicodeToChanakya(source, room);
    return UiThread::Run([&] {
        const float scale = screenScale ? *screenScale : Stage::GetScreenScale();
        static platform::GuiStyle style;
        style.font = GetDefaultGUIFont();
        // With a scale of 150, a size of 12 is measured at 18, and a width of 27 there comes back
        // as 27 * 100 / 150 = 18. The scale must not be 0.
        style.fontSize = ToInt(scale * float(usedSize_) / 100 + 0.001f);
        style.fontStyle = GetFontStyle();
        if (useFontTexture_) {
            return PeltaPlugin::GetFontTextureSize(text, style.fontSize).Width * 100 / scale;
        }
        return platform::Gui::CalcSize(text, style).width * 100 / scale;
    });
}

Font Font::Fitting(const TextFormat& format) const {
    Font font = *this;
    // A size from the format takes precedence, even when it equals the present one: the language's
    // reduction is then left out.
    if (!Language::Japanese() && format.GetFont() != -1) {
        if (format.GetFont() != size_) {
            font.SetSize(format.GetFont(), true);
        }
    } else if (IsNeedLocalizeScale()) {
        font.SetSize(GetLocalizeScale(), true);
    }
    return font;
}

bool Font::IsNeedLocalizeScale() const {
    bool scales = localizeSettingStack.empty() ? Config::LOCALIZE_FONT_SCALE : localizeSettingStack.back();
    // Above 5, the reduced size is at least 5 as well, so Fitting can't have it mistaken for a
    // preset.
    return scales && usedSize_ > 5 && !Language::Japanese();
}

int32_t Font::GetLocalizeScale() const {
    String language = Config::ASIA_FONT_SCALE ? StringEx::ToLowerCase(Language::GetLanguageCode()) : String();
    // Without ASIA_FONT_SCALE the code stays empty and the smaller ratio holds: 24 becomes 20.
    float ratio = language.starts_with(u"ko") || language.starts_with(u"zh") ? 0.98f : 0.83f;
    int32_t size = ToInt(ratio * float(usedSize_) + 0.1f);
    // Small fonts lose one pixel at most.
    return usedSize_ <= 9 ? std::max(size, usedSize_ - 1) : size;
}

void Font::PushLocalizeSetting(bool scale) {
    localizeSettingStack.push_back(scale);
}
void Font::PopLocalizeSetting() {
    // ResetRender may have cleared the stack since the push, so an empty one is accepted.
    if (!localizeSettingStack.empty()) {
        localizeSettingStack.pop_back();
    }
}
void Font::ClearLocalizeSettings() {
    localizeSettingStack.clear();
}

} // namespace pelta
