#include "platform/engine/Glyphs.h"

#include <GLES3/gl3.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_OUTLINE_H
#include <raqm.h>
#include <unicode/ubidi.h>
#include <unicode/uchar.h>
#include <unicode/utf16.h>

#include <string>

#include "platform/engine/Fonts.h"
#include "platform/engine/Renderer.h"

namespace platform {
namespace {

constexpr int LoadFlags = FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP;

struct GlyphKey {
    uint32_t glyph;
    uint16_t size, font;
    uint8_t style;
    bool operator==(const GlyphKey&) const = default;
};
struct GlyphHash {
    size_t operator()(const GlyphKey& key) const {
        uint64_t packed =
            uint64_t(key.glyph) << 32 | uint64_t(key.size) << 20 | uint64_t(key.font) << 4 | key.style;
        return size_t(packed * 0x9E3779B97F4A7C15 >> 16);
    }
};

// A glyph in the atlas: its place from the pen, its size and its page.
struct Glyph {
    int left = 0, top = 0, width = 0, height = 0;
    int x = 0, y = 0;
    uint32_t texture = 0;
};

constexpr int PageSize = 2048;
constexpr size_t MostPages = 4;

struct Page {
    uint32_t texture = 0;
    int x = 0, y = 0, rowHeight = 0; // of the row that is being filled
};

struct TextKey {
    std::u16string text;
    int chain, size, style;
};
struct TextKeyView {
    std::u16string_view text;
    int chain, size, style;
};
struct TextHash {
    using is_transparent = void;
    size_t operator()(const TextKeyView& key) const {
        return std::hash<std::u16string_view>()(key.text) ^
               size_t(key.chain << 24 ^ key.size << 4 ^ key.style) * 0x9E3779B97F4A7C15;
    }
    size_t operator()(const TextKey& key) const {
        return (*this)(TextKeyView{key.text, key.chain, key.size, key.style});
    }
};
struct TextEqual {
    using is_transparent = void;
    bool operator()(const auto& a, const auto& b) const {
        return a.chain == b.chain && a.size == b.size && a.style == b.style &&
               std::u16string_view(a.text) == std::u16string_view(b.text);
    }
};

struct Store {
    std::unordered_map<GlyphKey, Glyph, GlyphHash> glyphs;
    std::unordered_map<TextKey, TextPicture, TextHash, TextEqual> texts;
    std::vector<Page> pages;
    uint64_t frame = 0;
    uint64_t made = 0;
};

Store& All() {
    static Store store;
    return store;
}

void EmptyAtlas() {
    Store& store = All();
    // What was drawn from the pages is sent before they go.
    Renderer::Flush();
    for (const Page& page : store.pages) {
        glDeleteTextures(1, &page.texture);
    }
    store.pages.clear();
    store.glyphs.clear();
    store.texts.clear();
}

uint32_t NewPage() {
    uint32_t texture = Renderer::MakeTexture(PageSize, PageSize, GL_R8);
    // White with the coverage as its alpha, so that labels are drawn like pictures.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_R, GL_ONE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_G, GL_ONE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_B, GL_ONE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
    All().pages.push_back({texture});
    return texture;
}

// Room for a glyph with a pixel of distance to its neighbours.
void Place(Glyph& glyph) {
    std::vector<Page>& pages = All().pages;
    int width = glyph.width + 1, height = glyph.height + 1;
    if (pages.empty()) {
        NewPage();
    }
    Page* page = &pages.back();
    if (page->x + width > PageSize) {
        page->y += page->rowHeight;
        page->x = page->rowHeight = 0;
    }
    if (page->y + height > PageSize) {
        NewPage();
        page = &pages.back();
    }
    glyph.x = page->x;
    glyph.y = page->y;
    glyph.texture = page->texture;
    page->x += width;
    page->rowHeight = std::max(page->rowHeight, height);
}

void Upload(const Glyph& glyph, const FT_Bitmap& bitmap) {
    std::vector<uint8_t> rows(size_t(glyph.width) * size_t(glyph.height));
    for (int row = 0; row < glyph.height; row++) {
        std::copy_n(bitmap.buffer + row * bitmap.pitch, glyph.width, rows.begin() + row * glyph.width);
    }
    glBindTexture(GL_TEXTURE_2D, glyph.texture);
    glTexSubImage2D(GL_TEXTURE_2D, 0, glyph.x, glyph.y, glyph.width, glyph.height, GL_RED, GL_UNSIGNED_BYTE,
                    rows.data());
    Renderer::Forget();
}

bool IsBold(int style) {
    return style == int(FontStyle::Bold) || style == int(FontStyle::BoldItalic);
}
bool IsItalic(int style) {
    return style == int(FontStyle::Italic) || style == int(FontStyle::BoldItalic);
}

// How much wider a bold stroke is, in 64ths of a pixel.
FT_Pos BoldStrength(int size) {
    return std::max(32, size * 64 / 28);
}

const Glyph& GetGlyph(const GlyphKey& key) {
    Store& store = All();
    auto [found, isNew] = store.glyphs.try_emplace(key);
    Glyph& glyph = found->second;
    if (!isNew) {
        return glyph;
    }
    store.made++;
    FT_Face face = Fonts::Face(key.font);
    FT_Set_Pixel_Sizes(face, 0, key.size);
    if (FT_Load_Glyph(face, key.glyph, LoadFlags) != 0) {
        return glyph;
    }
    if (IsBold(key.style)) {
        FT_Outline_Embolden(&face->glyph->outline, BoldStrength(key.size));
    }
    if (IsItalic(key.style)) {
        FT_Matrix slant{0x10000, 0x3600, 0, 0x10000};
        FT_Outline_Transform(&face->glyph->outline, &slant);
    }
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0) {
        return glyph;
    }
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    glyph.left = face->glyph->bitmap_left;
    glyph.top = face->glyph->bitmap_top;
    glyph.width = int(bitmap.width);
    glyph.height = int(bitmap.rows);
    if (glyph.width > 0 && glyph.height > 0 && glyph.width < PageSize && glyph.height < PageSize) {
        Place(glyph);
        Upload(glyph, bitmap);
    }
    return glyph;
}

constexpr char32_t PictureForm = 0xFE0F, Keycap = 0x20E3;

// The colour of a hand or face has no outline; as a letter of its own, it would be a box behind it.
bool ColorsSkin(UChar32 character, char32_t before) {
    return u_hasBinaryProperty(character, UCHAR_EMOJI_MODIFIER) &&
           u_hasBinaryProperty(UChar32(before), UCHAR_EMOJI_MODIFIER_BASE);
}

// Korean letters that are blank. Some names are made of them, and most fonts lack them.
bool IsFiller(UChar32 character) {
    return character == 0x115F || character == 0x1160 || character == 0x3164 || character == 0xFFA0;
}

std::u32string Characters(std::u16string_view text) {
    std::u32string out;
    for (size_t i = 0; i < text.size();) {
        UChar32 character;
        U16_NEXT(text.data(), i, text.size(), character);
        out += !out.empty() && ColorsSkin(character, out.back()) ? PictureForm
               : IsFiller(character)                             ? U'\u3000'
                                                                 : char32_t(character);
    }
    return out;
}

// What is drawn on the letter before it: an accent, an Indian vowel sign, the second and third part of a
// Korean syllable.
bool IsMark(char32_t character) {
    return character >= 0x300 &&
           (((U_GET_GC_MASK(UChar32(character)) & U_GC_M_MASK) != 0 && !Fonts::IsInvisible(character)) ||
            (character > 0x1160 && character < 0x1200));
}

// The letter at a place with all its marks. Joiners and the like may stand between them.
std::u32string_view Letter(std::u32string_view text, size_t at) {
    constexpr size_t Longest = 16; // a name can be forged of thousands of marks
    text = text.substr(at, Longest);
    size_t end = 1;
    for (size_t i = end; i < text.size() && (IsMark(text[i]) || Fonts::IsInvisible(text[i])); i++) {
        end = IsMark(text[i]) ? i + 1 : end;
    }
    return text.substr(0, end);
}

// Whether a key is drawn around a character, which takes a font that has both.
bool IsOnKey(std::u32string_view text, size_t at) {
    const size_t next = at + 1 < text.size() && text[at + 1] == PictureForm ? at + 2 : at + 1;
    return next < text.size() && text[next] == Keycap && Fonts::Face(Fonts::Symbola);
}

// A space, a mark and what isn't drawn by itself need no font but the one before them.
bool StaysWith(int font, char32_t character) {
    return character == U' ' || character == Keycap || (IsMark(character) && Fonts::Has(font, character)) ||
           Fonts::IsInvisible(character);
}

// The sign of this font for what it lacks is an empty box. That of Dosis looks like an "x".
int FontOfBoxes(int otherwise) {
    return Fonts::Face(Fonts::NotoSans) ? Fonts::NotoSans : otherwise;
}

// Gives every letter the font that has it with its marks, or with as many as any font has.
void SetFaces(raqm_t* layout, std::u32string_view text, const FontChain& chain, int size) {
    int current = Fonts::First(chain);
    std::vector<int> fonts(text.size());
    for (size_t i = 0, letterEnd = 0; i < text.size(); i++) {
        if (i >= letterEnd && !StaysWith(current, text[i])) {
            std::u32string_view letter = Letter(text, i);
            int font = IsOnKey(text, i) ? Fonts::Symbola : Fonts::For(chain, letter);
            while (font < 0 && letter.size() > 1) {
                letter.remove_suffix(1);
                font = Fonts::For(chain, letter);
            }
            current = font >= 0 ? font : FontOfBoxes(current);
            letterEnd = i + letter.size();
        }
        fonts[i] = current;
    }
    for (size_t begin = 0; begin < text.size();) {
        size_t end = begin;
        while (end < text.size() && fonts[end] == fonts[begin]) {
            end++;
        }
        FT_Set_Pixel_Sizes(Fonts::Face(fonts[begin]), 0, FT_UInt(size));
        raqm_set_freetype_face_range(layout, Fonts::Face(fonts[begin]), begin, end - begin);
        begin = end;
    }
}

// Dosis's digits have widths of their own. They get cells, so that numbers stand under each other and don't
// tremble while they count. Its zero has a dot inside, which makes it an 8 in a small window; the letter O is
// the same without it.
void PutDigitsInCells(std::span<raqm_glyph_t> glyphs, const std::u32string& text, int size) {
    auto width = [](const raqm_glyph_t& glyph) {
        FT_Fixed advance = 0;
        FT_Get_Advance(glyph.ftface, glyph.index, LoadFlags, &advance);
        return int(advance >> 10);
    };
    for (size_t i = 0; i < glyphs.size(); i++) {
        raqm_glyph_t& glyph = glyphs[i];
        const char32_t character = text[glyph.cluster];
        const bool isMark = i > 0 && glyphs[i - 1].cluster == glyph.cluster; // on the digit
        if (character < U'0' || character > U'9' || isMark || Fonts::Number(glyph.ftface) != Fonts::Dosis) {
            continue;
        }
        if (i > 0 && glyphs[i - 1].ftface == glyph.ftface && text[glyphs[i - 1].cluster] < U'0') {
            glyphs[i - 1].x_advance = width(glyphs[i - 1]); // without kerning
        }
        if (character == U'1') {
            static const uint32_t wide = FT_Get_Name_Index(glyph.ftface, "one.lnum");
            glyph.index = wide != 0 ? wide : glyph.index;
        } else if (character == U'0') {
            glyph.index = FT_Get_Char_Index(glyph.ftface, U'O');
        }
        const int cell = (size + 1) / 2 * 64;
        glyph.x_offset = (cell - width(glyph)) / 2;
        glyph.x_advance = cell;
    }
}

// The font's keys have no width of their own, so that they would cover their neighbours.
void PutKeysApart(std::span<raqm_glyph_t> glyphs, const std::u32string& text) {
    if (text.find(Keycap) == text.npos) {
        return;
    }
    for (size_t i = 1; i < glyphs.size(); i++) {
        raqm_glyph_t& key = glyphs[i];
        if (Fonts::Number(key.ftface) != Fonts::Symbola ||
            key.index != FT_Get_Char_Index(key.ftface, Keycap) ||
            FT_Load_Glyph(key.ftface, key.index, LoadFlags) != 0) {
            continue;
        }
        const auto first = std::ranges::find(glyphs, key.cluster, &raqm_glyph_t::cluster);
        const FT_Glyph_Metrics& metrics = key.ftface->glyph->metrics;
        const int width = first->x_advance, left = width + key.x_offset + int(metrics.horiBearingX),
                  right = left + int(metrics.width);
        first->x_offset -= std::min(left, 0);
        first->x_advance -= std::min(left, 0);
        key.x_advance += std::max(right - width, 0) + 64; // a pixel apart
    }
}

// A narrower space is lost in small texts, whose letters stand on whole pixels.
void KeepWordsApart(std::span<raqm_glyph_t> glyphs, const std::u32string& text) {
    constexpr int Narrowest = 3 * 64;
    for (raqm_glyph_t& glyph : glyphs) {
        if (text[glyph.cluster] == U' ') {
            glyph.x_advance = std::max(glyph.x_advance, Narrowest);
        }
    }
}

// A line whose glyphs stand from left to right.
class Line {
public:
    Line(std::u16string_view line, const FontChain& chain, int size)
        : text_(Characters(line)), layout_(raqm_create(), raqm_destroy) {
        raqm_t* layout = layout_.get();
        if (text_.empty() ||
            !raqm_set_text(layout, reinterpret_cast<const uint32_t*>(text_.data()), text_.size()) ||
            !raqm_set_par_direction(layout, chain.rightToLeft ? RAQM_DIRECTION_RTL : RAQM_DIRECTION_LTR) ||
            !raqm_set_freetype_load_flags(layout, LoadFlags)) {
            return;
        }
        SetFaces(layout, text_, chain, size);
        if (!raqm_layout(layout)) {
            return;
        }
        size_t count = 0;
        raqm_glyph_t* glyphs = raqm_get_glyphs(layout, &count);
        glyphs_ = {glyphs, count};
        PutDigitsInCells(glyphs_, text_, size);
        KeepWordsApart(glyphs_, text_);
        PutKeysApart(glyphs_, text_);
    }
    std::span<const raqm_glyph_t> Glyphs() const { return glyphs_; }

private:
    std::u32string text_;
    std::unique_ptr<raqm_t, void (*)(raqm_t*)> layout_;
    std::span<raqm_glyph_t> glyphs_;
};

// Adds one line's glyphs and answers its width.
float AddLine(TextPicture& picture, std::u16string_view text, const FontChain& chain, int size, int style,
              float baseline) {
    const Line line(text, chain, size);
    float pen = 0;
    for (const raqm_glyph_t& placed : line.Glyphs()) {
        const GlyphKey key{placed.index, uint16_t(size), uint16_t(Fonts::Number(placed.ftface)),
                           uint8_t(style)};
        const Glyph& glyph = GetGlyph(key);
        if (glyph.texture != 0) {
            constexpr float part = 1.0f / PageSize;
            float x = std::floor(pen + float(placed.x_offset) / 64 + 0.5f) + float(glyph.left);
            float y = baseline - std::floor(float(placed.y_offset) / 64 + 0.5f) - float(glyph.top);
            picture.glyphs.push_back({glyph.texture, x, y, float(glyph.width), float(glyph.height),
                                      float(glyph.x) * part, float(glyph.y) * part,
                                      float(glyph.x + glyph.width) * part,
                                      float(glyph.y + glyph.height) * part});
        }
        pen += float(placed.x_advance) / 64;
    }
    return pen;
}

TextPicture Shape(const TextKeyView& key) {
    const FontChain& chain = Fonts::Chain(key.chain);
    // Whatever room the font wants around its lines, a line is as high as its characters: texts are placed by
    // that.
    const float lineHeight = float(key.size);
    TextPicture picture;
    picture.ascent = lineHeight * chain.ascent;
    std::u16string_view rest = key.text;
    while (true) {
        size_t end = rest.find(u'\n');
        picture.width = std::max(
            picture.width, AddLine(picture, rest.substr(0, end), chain, key.size, key.style, picture.height));
        picture.height += lineHeight;
        if (end == rest.npos) {
            return picture;
        }
        rest.remove_prefix(end + 1);
    }
}

} // namespace

const TextPicture& Glyphs::Get(std::u16string_view text, const GuiStyle& style) {
    Store& store = All();
    TextKeyView key{text, style.font ? style.font->Chain() : 0, std::clamp(style.fontSize, 1, 512),
                    int(style.fontStyle)};
    auto found = store.texts.find(key);
    if (found == store.texts.end()) {
        if (store.pages.size() > MostPages) {
            EmptyAtlas();
        }
        found = store.texts.emplace(TextKey{std::u16string(text), key.chain, key.size, key.style}, Shape(key))
                    .first;
    }
    found->second.lastUse = store.frame;
    return found->second;
}

std::vector<float> Glyphs::Carets(std::u16string_view text, const GuiStyle& style) {
    const FontChain& chain = Fonts::Chain(style.font ? style.font->Chain() : 0);
    const Line line(text, chain, std::clamp(style.fontSize, 1, 512));
    struct Edges {
        float left, right;
    };
    std::map<size_t, Edges> letters; // by their first character
    float pen = 0;
    for (const raqm_glyph_t& glyph : line.Glyphs()) {
        const float end = pen + float(glyph.x_advance) / 64;
        letters.try_emplace(glyph.cluster, Edges{pen, end}).first->second.right = end;
        pen = end;
    }
    std::vector<float> carets(text.size() + 1);
    UErrorCode status = U_ZERO_ERROR;
    std::unique_ptr<UBiDi, void (*)(UBiDi*)> bidi(ubidi_open(), ubidi_close);
    ubidi_setPara(bidi.get(), text.data(), int32_t(text.size()), chain.rightToLeft, nullptr, &status);
    size_t character = 0;
    for (size_t i = 0; i < text.size() && !letters.empty(); character++) {
        const Edges letter = std::prev(letters.upper_bound(character))->second;
        const bool rightToLeft = ubidi_getLevelAt(bidi.get(), int32_t(i)) % 2 == 1;
        carets[i] = rightToLeft ? letter.right : letter.left;
        U16_FWD_1(text.data(), i, text.size());
        carets[i] = rightToLeft ? letter.left : letter.right;
    }
    return carets;
}

uint64_t Glyphs::Made() {
    return All().made;
}

void Glyphs::EndFrame() {
    constexpr size_t Many = 4096;
    constexpr uint64_t Kept = 120;
    Store& store = All();
    store.frame++;
    if (store.texts.size() > Many && store.frame % Kept == 0) {
        std::erase_if(store.texts,
                      [&](const auto& entry) { return entry.second.lastUse + Kept < store.frame; });
    }
}

void Glyphs::Close() {
    EmptyAtlas();
}

} // namespace platform
