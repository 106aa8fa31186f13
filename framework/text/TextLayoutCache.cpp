/*
 * Keeps finished layouts, so that a text drawn or measured in one call isn't laid out anew in each
 * frame. The static Draw and StringWidth functions gather what a layout depends on into a Look and
 * hand it to Cached, which replaces registered words, searches the one shared cache and lays the
 * text out on a miss. The cache has no lock, so the width functions, which other threads may call,
 * go through UiThread::Run. Frame numbers stamp the entries and decide which one gives way.
 */
#include "framework/text/TextLayoutCache.h"

#include "framework/core/Finally.h"
#include "framework/core/UiThread.h"
#include "framework/graphics/Stage.h"
#include "framework/graphics/TextScope.h"
#include "framework/text/TextLayout.h"

namespace pelta {
namespace {

constexpr int32_t DefaultSize = 20;

TextLayoutCache& Cache() {
    static TextLayoutCache cache(DefaultSize);
    return cache;
}

} // namespace

std::shared_ptr<TextLayout> TextLayoutCache::Find(StringView text, const Look& look, int32_t frame) {
    size_t hash = std::hash<StringView>()(text);
    for (Entry& entry : entries_) {
        // The hash comes first, so that texts are compared just when their hashes agree. A free
        // entry has no Layout and must not match.
        if (entry.Hash == hash && entry.Layout && entry.Text == text && entry.Look == look) {
            entry.LastAccess = frame;
            return entry.Layout;
        }
    }
    return nullptr;
}

void TextLayoutCache::Add(StringView text, const Look& look, std::shared_ptr<TextLayout> layout,
                          int32_t frame) {
    auto entry = std::find_if(entries_.begin(), entries_.end(), [](const Entry& e) { return !e.Layout; });
    if (entry == entries_.end()) {
        entry = std::min_element(entries_.begin(), entries_.end(),
                                 [](const Entry& a, const Entry& b) { return a.LastAccess < b.LastAccess; });
    }
    // In frame 10 an entry last used in frame 8 is overwritten, but one used in frame 9 stays and
    // the vector grows. The end test comes first because a cache of size 0 has no entry to look
    // at.
    if (entry == entries_.end() || (entry->Layout && entry->LastAccess >= frame - 1)) {
        entry = entries_.emplace(entries_.end());
    }
    *entry = {std::hash<StringView>()(text), String(text), look, frame, std::move(layout)};
}

void TextLayout::SetCacheSize(int32_t size) {
    Cache() = TextLayoutCache(std::max(size, 0));
}
void TextLayout::ClearCache() {
    // Size counts grown entries too: a cache that went from 20 to 35 starts again with 35 free
    // ones.
    Cache() = TextLayoutCache(Cache().Size());
}

std::shared_ptr<TextLayout> TextLayout::Cached(StringView text, const TextLayoutCache::Look& look) {
    // Declared out here because `text` points into it until Add has copied the text.
    String replaced;
    if (HasReplaceWords()) {
        replaced = Replace(text);
        text = replaced;
    }
    int32_t frame = AppFrame();
    std::shared_ptr<TextLayout> layout = Cache().Find(text, look, frame);
    if (!layout) {
        layout = std::make_shared<TextLayout>(true, true);
        layout->box_.MultiLine = look.LineSpace > 0;
        layout->SetSize(look.Width, look.Height);
        layout->SetColor(look.Color);
        layout->SetLineSpace(look.LineSpace);
        layout->SetAnchor(look.Anchor);
        layout->SetFontSize(look.Font);
        layout->box_.Font.SetFontTexture(look.FontTexture);
        // This overload leaves the words alone: they were replaced above, and a second pass could
        // change them again.
        layout->SetText(text, 0);
        layout->Flush();
        Cache().Add(text, look, layout, frame);
    }
    return layout;
}

void TextLayout::Draw(Graphics& g, StringView text, float x, float y, int32_t color, int32_t anchor) {
    Draw(TextFormat(), g, text, x, y, color, anchor);
}
void TextLayout::Draw(const TextFormat& format, Graphics& g, StringView text, float x, float y, int32_t color,
                      int32_t anchor) {
    Draw(format, g, text, x, y, -1, -1, color, Graphics::GetLineSpace(), anchor);
}
void TextLayout::Draw(Graphics& g, StringView text, float x, float y, float width, float height,
                      int32_t color, int32_t lineSpace, int32_t anchor) {
    Draw(TextFormat(), g, text, x, y, width, height, color, lineSpace, anchor);
}

void TextLayout::Draw(const TextFormat& format, Graphics& g, StringView text, float x, float y, float width,
                      float height, int32_t color, int32_t lineSpace, int32_t anchor) {
    // 0 and TopLeft then give equal Looks and share one entry.
    anchor = anchor == 0 ? Graphics::TopLeft : anchor;
    TextScope scope(g, format, x, y, anchor);
    // The scale offset is for texts that stand at the top of their line.
    bool scaleOffset = g.IsFontScaleOffset();
    g.SetFontScaleOffset(scaleOffset && Graphics::IsAtTop(anchor));
    Finally restore([&] { g.SetFontScaleOffset(scaleOffset); });
    Cached(text, {width, height, color, lineSpace, anchor, g.GetFont().GetSize(), g.GetFont().IsFontTexture(),
                  Stage::GetScreenScale()})
        ->Draw(g, x, y);
}

float TextLayout::StringWidthF(const TextFormat& format, const Font& font, StringView text) {
    const int32_t size = font.Fitting(format).GetSize();
    return UiThread::Run([&] {
        Font::PushLocalizeSetting(false);
        Finally restore([] { Font::PopLocalizeSetting(); });
        // Colour and anchor are fixed, so that repeated measurements of a text find the same
        // entry.
        return Cached(text, {-1, -1, Graphics::BLACK, 0, Graphics::TopLeft, size, font.IsFontTexture(),
                             Stage::GetScreenScale()})
            ->GetTextWidthF();
    });
}

int32_t TextLayout::StringWidth(const TextFormat& format, const Font& font, StringView text) {
    // A width that float rounding left at 11.995 becomes 12.005 and isn't cut to 11.
    return ToInt(StringWidthF(format, font, text) + 0.01f);
}

} // namespace pelta
