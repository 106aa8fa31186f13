#include "platform/engine/Fonts.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
#include <unicode/uscript.h>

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

bool HasAll(int font, std::u32string_view letter) {
    return std::ranges::all_of(letter, [font](char32_t each) { return Fonts::Has(font, each); });
}

int SystemFont(std::u32string_view letter) {
    for (FcPattern* font : SystemFonts()) {
        if (std::ranges::all_of(letter, [font](char32_t each) { return HasOutline(font, each); })) {
            if (const int number = Number(font); HasAll(number, letter)) {
                return number;
            }
        }
    }
    return -1;
}

bool IsGreekOrCyrillic(char32_t character) {
    return character >= 0x370 && character < 0x530;
}

// The first font that has all of the characters.
int FirstWith(const FontChain& chain, std::u32string_view characters) {
    for (int font : chain.fonts) {
        if (HasAll(font, characters)) {
            return font;
        }
    }
    for (int font : {Symbols, Fonts::Symbola}) {
        if (HasAll(font, characters)) {
            return font;
        }
    }
    return SystemFont(characters);
}

// A letter and its marks as the few characters that fonts have for them: most have an "é", but no accent that
// could be put on an "e".
std::u32string Composed(std::u32string_view letter) {
    UErrorCode status = U_ZERO_ERROR;
    const icu::UnicodeString text = icu::Normalizer2::getNFCInstance(status)->normalize(
        icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(letter.data()),
                                      int32_t(letter.size())),
        status);
    std::u32string out;
    for (int32_t i = 0; i < text.length(); i = text.moveIndex32(i, 1)) {
        if (const char32_t character = char32_t(text.char32At(i)); !Fonts::IsInvisible(character)) {
            out += character;
        }
    }
    return out;
}

UScriptCode ScriptOf(char32_t character) {
    UErrorCode status = U_ZERO_ERROR;
    return uscript_getScript(UChar32(character), &status);
}

int Find(const FontChain& chain, char32_t character) {
    // Among Latin letters, the Japanese fonts' Greek and Cyrillic ones would stand far apart.
    if (chain.fonts.front() == Fonts::Dosis && IsGreekOrCyrillic(character) &&
        Fonts::Has(Fonts::NotoSans, character)) {
        return Fonts::NotoSans;
    }
    if (const int font = FirstWith(chain, {&character, 1}); font >= 0) {
        return font;
    }
    // A kanji's old form that no font has is drawn as the common one.
    const std::u32string common = Composed({&character, 1});
    return common.empty() || common[0] == character ? -1 : FirstWith(chain, common);
}

int FindMarked(const FontChain& chain, std::u32string_view letter) {
    const std::u32string composed = Composed(letter);
    const int unmarked = Fonts::For(chain, letter.substr(0, 1));
    if (composed.size() == 1 && unmarked >= 0 && Fonts::Has(unmarked, composed[0])) {
        return unmarked;
    }
    // Of the fonts for Latin letters, only Noto Sans puts marks where they belong.
    if (HasAll(Fonts::NotoSans, composed)) {
        return Fonts::NotoSans;
    }
    // Accents may come from elsewhere, but a script's own signs aren't drawn apart from its letters.
    const bool isWhole = composed.size() == 1 || ScriptOf(composed[0]) == ScriptOf(composed[1]);
    return isWhole ? FirstWith(chain, composed) : -1;
}

// What is meant to leave no trace: spaces, and characters that only tell how others are drawn.
bool IsBlank(char32_t character) {
    constexpr char32_t BrailleBlank = 0x2800, NullNotehead = 0x1D159;
    return (U_GET_GC_MASK(UChar32(character)) & (U_GC_Z_MASK | U_GC_C_MASK)) != 0 ||
           Fonts::IsInvisible(character) || character == BrailleBlank || character == NullNotehead;
}

struct LetterHash {
    using is_transparent = void;
    size_t operator()(std::u32string_view letter) const { return std::hash<std::u32string_view>()(letter); }
};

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
    const FT_UInt glyph = face ? FT_Get_Char_Index(face, character) : 0;
    if (glyph == 0 || IsBlank(character)) {
        return glyph != 0;
    }
    // Texts are drawn from outlines, and some fonts claim letters without one: the Japanese font, "²".
    return FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE) == 0 && face->glyph->outline.n_points > 0;
}

bool Fonts::IsInvisible(char32_t character) {
    return u_hasBinaryProperty(UChar32(character), UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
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

int Fonts::For(const FontChain& chain, std::u32string_view letter) {
    // Finding takes long, and the same letters come in every text.
    static std::unordered_map<std::u32string, int, LetterHash, std::equal_to<>> known[std::size(Chains)];
    auto& ofChain = known[&chain - Chains];
    const auto found = ofChain.find(letter);
    if (found != ofChain.end()) {
        return found->second;
    }
    const int font = letter.size() == 1 ? Find(chain, letter[0]) : FindMarked(chain, letter);
    return ofChain.emplace(letter, font).first->second;
}

} // namespace platform
