#include "platform/engine/Fonts.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include FT_FREETYPE_H

#include <string>

#include "platform/engine/Error.h"

namespace platform {
namespace {

// Where the Debian packages of cmake/packages.sh put the game's fonts.
constexpr const char* Files[] = {
    "/usr/share/fonts/truetype/motoya-l-maruberi/MTLmr3m.ttf",
    "/usr/share/fonts/opentype/dosis/Dosis-SemiBold.otf",
    "/usr/share/fonts/truetype/vlgothic/VL-Gothic-Regular.ttf",
    "/usr/share/fonts/truetype/noto/NotoSans-Regular.ttf",
    "/usr/share/fonts/truetype/noto/NotoSansThai-Regular.ttf",
    "/usr/share/fonts/truetype/noto/NotoSansArabic-Regular.ttf",
    "/usr/share/fonts/truetype/noto/NotoSansDevanagari-Regular.ttf",
    "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc", // Chinese and Korean
    "/usr/share/fonts/truetype/vlgothic/VL-PGothic-Regular.ttf",
    "/usr/share/fonts/truetype/noto/NotoSansSymbols2-Regular.ttf",
    "/usr/share/fonts/truetype/ancient-scripts/Symbola_hint.ttf", // emoji in outlines
};
constexpr int Symbols = 9;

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
    // Many Arabic letters hang low.
    {"Fonts/default-ar", {5, 3, 0, 2, 4, 6, 7, 8, 1}, 0.8f, true},
    {"Fonts/default-fa", {5, 3, 0, 2, 4, 6, 7, 8, 1}, 0.8f, true},
    {"Fonts/default-ur", {5, 3, 0, 2, 4, 6, 7, 8, 1}, 0.8f, true},
    {"Fonts/default-he", {1, 0, 2, 3, 4, 5, 6, 7, 8}, 0.866f, true},
    {"Fonts/default-hi", {6, 3, 0, 2, 4, 5, 7, 8, 1}},
    // The device's own dialogs, which aren't part of the game's picture.
    {"Fonts/device", {8, 3, 4, 5, 6, 7, 2, 0, 1}},
};

struct OpenFont {
    std::string file;
    int index; // in its file
    FT_Face face;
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

// By their numbers: the game's, then those that the system was asked for.
std::vector<OpenFont>& Open() {
    static std::vector<OpenFont> fonts;
    return fonts;
}

int Add(std::string file, int index) {
    FT_Face face = nullptr;
    const int number = int(Open().size());
    if (FT_New_Face(Library(), file.c_str(), index, &face) == 0) {
        face->generic.data = reinterpret_cast<void*>(intptr_t(number));
    } else {
        face = nullptr;
    }
    Open().push_back({std::move(file), index, face});
    return number;
}

struct Destroy {
    void operator()(FcPattern* pattern) const { FcPatternDestroy(pattern); }
    void operator()(FcFontSet* fonts) const { FcFontSetDestroy(fonts); }
};

// In the order in which a desktop asks them.
std::span<FcPattern*> SystemFonts() {
    static const std::unique_ptr<FcFontSet, Destroy> fonts([] {
        const std::unique_ptr<FcPattern, Destroy> wanted(
            FcNameParse(reinterpret_cast<const FcChar8*>("sans-serif")));
        FcConfigSubstitute(nullptr, wanted.get(), FcMatchPattern);
        FcDefaultSubstitute(wanted.get());
        FcResult result;
        return FcFontSort(nullptr, wanted.get(), FcFalse, nullptr, &result);
    }());
    return fonts ? std::span(fonts->fonts, size_t(fonts->nfont)) : std::span<FcPattern*>();
}

// Whether the font has the character as an outline, not only as a picture in colours.
bool HasOutline(FcPattern* font, char32_t character) {
    FcBool outline = FcFalse, color = FcFalse;
    FcCharSet* characters = nullptr;
    FcPatternGetBool(font, FC_OUTLINE, 0, &outline);
    FcPatternGetBool(font, FC_COLOR, 0, &color);
    return outline && !color && FcPatternGetCharSet(font, FC_CHARSET, 0, &characters) == FcResultMatch &&
           FcCharSetHasChar(characters, character);
}

int Number(FcPattern* font) {
    FcChar8* file = nullptr;
    int index = 0;
    FcPatternGetString(font, FC_FILE, 0, &file);
    FcPatternGetInteger(font, FC_INDEX, 0, &index);
    index &= 0xFFFF; // above are the forms of a variable font
    const std::string name = file ? reinterpret_cast<const char*>(file) : "";
    const auto open = std::ranges::find_if(
        Open(), [&](const OpenFont& each) { return each.file == name && each.index == index; });
    return open == Open().end() ? Add(name, index) : int(open - Open().begin());
}

int SystemFont(char32_t character) {
    for (FcPattern* font : SystemFonts()) {
        if (HasOutline(font, character)) {
            if (const int number = Number(font); Fonts::Has(number, character)) {
                return number;
            }
        }
    }
    return -1;
}

// Also remembers the letters that no font has.
int KnownSystemFont(char32_t character) {
    static std::unordered_map<char32_t, int> known;
    const auto found = known.find(character);
    return found != known.end() ? found->second
                                : known.emplace(character, SystemFont(character)).first->second;
}

bool IsGreekOrCyrillic(char32_t character) {
    return character >= 0x370 && character < 0x530;
}

} // namespace

int Fonts::ChainOf(std::string_view name) {
    const auto chain = std::ranges::find(Chains, name, &FontChain::name);
    return chain == std::end(Chains) ? -1 : int(chain - std::begin(Chains));
}

const FontChain& Fonts::Chain(int number) {
    return Chains[number];
}

FT_Face Fonts::Face(int font) {
    if (Open().empty()) {
        for (const char* file : Files) {
            Add(file, 0);
        }
    }
    return Open()[size_t(font)].face;
}

bool Fonts::Has(int font, char32_t character) {
    FT_Face face = Face(font);
    return face && FT_Get_Char_Index(face, character) != 0;
}

int Fonts::Number(const FT_FaceRec_* face) {
    return int(reinterpret_cast<intptr_t>(face->generic.data));
}

int Fonts::First(const FontChain& chain) {
    for (int font : chain.fonts) {
        if (Face(font)) {
            return font;
        }
    }
    throw Error("No font is installed; the packages that bring them are named in cmake/packages.sh.");
}

int Fonts::For(const FontChain& chain, char32_t character) {
    // Among Latin letters, the Japanese fonts' Greek and Cyrillic ones would stand far apart.
    if (chain.fonts.front() == Dosis && IsGreekOrCyrillic(character) && Has(NotoSans, character)) {
        return NotoSans;
    }
    for (int font : chain.fonts) {
        if (Has(font, character)) {
            return font;
        }
    }
    for (int font : {Symbols, Symbola}) {
        if (Has(font, character)) {
            return font;
        }
    }
    return KnownSystemFont(character);
}

} // namespace platform
