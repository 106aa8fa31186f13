#include "platform/engine/Glyphs.h"

#include <GLES3/gl3.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_OUTLINE_H
#include <raqm.h>
#include <unicode/utf16.h>

#include <string>

#include "platform/engine/Error.h"
#include "platform/engine/Renderer.h"

namespace platform {
namespace {

// Where the Debian packages of cmake/packages.sh put their fonts.
constexpr const char* FontFiles[] = {
    "/usr/share/fonts/truetype/motoya-l-maruberi/MTLmr3m.ttf",
    "/usr/share/fonts/opentype/dosis/Dosis-SemiBold.otf",
    "/usr/share/fonts/truetype/vlgothic/VL-Gothic-Regular.ttf",
    "/usr/share/fonts/truetype/noto/NotoSans-Regular.ttf",
    "/usr/share/fonts/truetype/noto/NotoSansThai-Regular.ttf",
    "/usr/share/fonts/truetype/noto/NotoSansArabic-Regular.ttf",
    "/usr/share/fonts/truetype/noto/NotoSansDevanagari-Regular.ttf",
    "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc", // Chinese and Korean
    "/usr/share/fonts/truetype/vlgothic/VL-PGothic-Regular.ttf",
};
constexpr int FontFileCount = int(std::size(FontFiles));
constexpr int Dosis = 1;

struct FontChain {
    std::string_view name;
    std::array<int8_t, FontFileCount> files; // indexes of FontFiles, in the order they are asked
    // From a line's top to where its letters stand, in heights: the middle of the capitals or of the
    // full-width characters, and so what is read as the text's own, is the line's.
    float ascent = 0.88f;
};
constexpr FontChain Chains[] = {
    {"Fonts/default", {1, 0, 2, 3, 4, 5, 6, 7, 8}, 0.866f}, // languages in Latin letters
    {"Fonts/default-ja", {0, 2, 1, 3, 4, 5, 6, 7, 8}},
    // One face for a whole text, or its common characters would look Japanese and the others not.
    {"Fonts/default-zh", {7, 0, 2, 3, 4, 5, 6, 8, 1}, 0.834f},
    {"Fonts/default-ko", {7, 0, 2, 3, 4, 5, 6, 8, 1}, 0.834f},
    // The first font lacks some letters of Romanian and Vietnamese.
    {"Fonts/default-ro", {3, 0, 2, 4, 5, 6, 7, 8, 1}, 0.857f},
    {"Fonts/default-vi", {3, 0, 2, 4, 5, 6, 7, 8, 1}, 0.857f},
    // Japanese fonts give Cyrillic and Greek letters the width of a kanji.
    {"Fonts/default-ru", {3, 0, 2, 4, 5, 6, 7, 8, 1}, 0.857f},
    {"Fonts/default-uk", {3, 0, 2, 4, 5, 6, 7, 8, 1}, 0.857f},
    {"Fonts/default-el", {3, 0, 2, 4, 5, 6, 7, 8, 1}, 0.857f},
    {"Fonts/default-th", {4, 3, 0, 2, 5, 6, 7, 8, 1}},
    {"Fonts/default-ar", {5, 3, 0, 2, 4, 6, 7, 8, 1}, 0.8f}, // many letters hang low
    {"Fonts/default-hi", {6, 3, 0, 2, 4, 5, 7, 8, 1}},
    // The device's own dialogs, which aren't part of the game's picture.
    {"Fonts/device", {8, 3, 4, 5, 6, 7, 2, 0, 1}},
};

FT_Library Library() {
    static FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0) {
            throw Error("The font library doesn't start.");
        }
        return made;
    }();
    return library;
}

FT_Face Face(int file) {
    static std::array<FT_Face, FontFileCount> faces{};
    static std::array<bool, FontFileCount> tried{};
    if (!tried[size_t(file)]) {
        tried[size_t(file)] = true;
        if (FT_New_Face(Library(), FontFiles[file], 0, &faces[size_t(file)]) != 0) {
            faces[size_t(file)] = nullptr;
        }
    }
    return faces[size_t(file)];
}

// The first font of the chain that has the character; none: -1.
int FileFor(const FontChain& chain, char32_t character) {
    for (int file : chain.files) {
        if (FT_Face face = Face(file); face && FT_Get_Char_Index(face, character) != 0) {
            return file;
        }
    }
    return -1;
}

int FirstFile(const FontChain& chain) {
    for (int file : chain.files) {
        if (Face(file)) {
            return file;
        }
    }
    throw Error("No font is installed; the packages that bring them are named in cmake/packages.sh.");
}

constexpr int LoadFlags = FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP;

struct GlyphKey {
    uint32_t glyph;
    uint16_t size;
    uint8_t file;
    uint8_t style;
    bool operator==(const GlyphKey&) const = default;
};
struct GlyphHash {
    size_t operator()(const GlyphKey& key) const {
        uint64_t packed =
            uint64_t(key.glyph) << 32 | uint64_t(key.size) << 16 | uint64_t(key.file) << 8 | key.style;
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
    FT_Face face = Face(key.file);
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

constexpr char32_t NonJoiner = 0x200C, Joiner = 0x200D;

std::u32string Characters(std::u16string_view text) {
    std::u32string out;
    for (size_t i = 0; i < text.size();) {
        UChar32 character;
        U16_NEXT(text.data(), i, text.size(), character);
        out += char32_t(character);
    }
    return out;
}

// Gives every character the font that has it. A space, a mark or a character that no font has stays with what
// stands before it.
void SetFaces(raqm_t* layout, const std::u32string& text, const FontChain& chain, int size) {
    int first = FirstFile(chain), current = first;
    std::vector<int> files(text.size());
    for (size_t i = 0; i < text.size(); i++) {
        bool stays = text[i] == U' ' || (text[i] >= 0x300 && text[i] < 0x370) || text[i] == NonJoiner ||
                     text[i] == Joiner;
        if (int file = stays ? -1 : FileFor(chain, text[i]); file >= 0) {
            current = file;
        }
        files[i] = current;
    }
    for (size_t begin = 0; begin < text.size();) {
        size_t end = begin;
        while (end < text.size() && files[end] == files[begin]) {
            end++;
        }
        FT_Set_Pixel_Sizes(Face(files[begin]), 0, FT_UInt(size));
        raqm_set_freetype_face_range(layout, Face(files[begin]), begin, end - begin);
        begin = end;
    }
}

int FileOf(FT_Face face) {
    for (int file = 0; file < FontFileCount; file++) {
        if (Face(file) == face) {
            return file;
        }
    }
    return 0;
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
        if (character < U'0' || character > U'9' || FileOf(glyph.ftface) != Dosis) {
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

// A narrower space is lost in small texts, whose letters stand on whole pixels.
void KeepWordsApart(std::span<raqm_glyph_t> glyphs, const std::u32string& text) {
    constexpr int Narrowest = 3 * 64;
    for (raqm_glyph_t& glyph : glyphs) {
        if (text[glyph.cluster] == U' ') {
            glyph.x_advance = std::max(glyph.x_advance, Narrowest);
        }
    }
}

// Adds one line's glyphs and answers its width.
float AddLine(TextPicture& picture, std::u16string_view line, const FontChain& chain, int size, int style,
              float baseline) {
    std::u32string text = Characters(line);
    std::unique_ptr<raqm_t, void (*)(raqm_t*)> layout(raqm_create(), raqm_destroy);
    if (text.empty() ||
        !raqm_set_text(layout.get(), reinterpret_cast<const uint32_t*>(text.data()), text.size()) ||
        !raqm_set_par_direction(layout.get(), RAQM_DIRECTION_DEFAULT) ||
        !raqm_set_freetype_load_flags(layout.get(), LoadFlags)) {
        return 0;
    }
    SetFaces(layout.get(), text, chain, size);
    if (!raqm_layout(layout.get())) {
        return 0;
    }
    size_t count = 0;
    raqm_glyph_t* glyphs = raqm_get_glyphs(layout.get(), &count);
    PutDigitsInCells({glyphs, count}, text, size);
    KeepWordsApart({glyphs, count}, text);
    float pen = 0;
    for (size_t i = 0; i < count; i++) {
        const GlyphKey key{glyphs[i].index, uint16_t(size), uint8_t(FileOf(glyphs[i].ftface)),
                           uint8_t(style)};
        const Glyph& glyph = GetGlyph(key);
        if (glyph.texture != 0) {
            constexpr float part = 1.0f / PageSize;
            float x = std::floor(pen + float(glyphs[i].x_offset) / 64 + 0.5f) + float(glyph.left);
            float y = baseline - std::floor(float(glyphs[i].y_offset) / 64 + 0.5f) - float(glyph.top);
            picture.glyphs.push_back({glyph.texture, x, y, float(glyph.width), float(glyph.height),
                                      float(glyph.x) * part, float(glyph.y) * part,
                                      float(glyph.x + glyph.width) * part,
                                      float(glyph.y + glyph.height) * part});
        }
        pen += float(glyphs[i].x_advance) / 64;
    }
    return pen;
}

TextPicture Shape(const TextKeyView& key) {
    const FontChain& chain = Chains[key.chain];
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

int Glyphs::ChainOf(std::string_view fontName) {
    auto chain = std::find_if(std::begin(Chains), std::end(Chains),
                              [&](const FontChain& c) { return c.name == fontName; });
    return chain == std::end(Chains) ? -1 : int(chain - std::begin(Chains));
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
