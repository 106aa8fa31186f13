// Hindi for fonts in the old encoding.
#include "framework/core/Config.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Types.h"
#include "framework/core/UiThread.h"
#include "framework/text/Language.h"
#include "framework/text/TranslationTable.h"

namespace pelta {
namespace {

// What is written with these signs, and the font's codes for it. A cluster stands before its parts. The font
// keeps Latin letters where they are, and has its own glyphs of these codes 0xC0 further up.
constexpr std::pair<StringView, StringView> GLYPHS[] = {
    {u"‘", u"Ò"},   {u"’", u"Ó"},     {u"ं", u"´"},     {u"ऑ", u"¥æò"}, {u"त्र्", u"˜"},     {u"श्र्", u"Ÿ"},
    {u"क्र", u"Ē¤"}, {u"ग्र", u"»ý"},   {u"घ्र", u"ƒæý"}, {u"छ्र", u"Àþ"}, {u"ट्र", u"Åþ"},    {u"ड्र", u"Çþ"},
    {u"ढ्र", u"Éþ"}, {u"त्र", u"˜æ"},   {u"द्र", u"Îý"},  {u"ध्र", u"Ïý"}, {u"प्र", u"Âý"},    {u"फ्र", u"È¤ý"},
    {u"ब्र", u"Õý"}, {u"भ्र", u"Öý"},   {u"म्र", u"×ý"},  {u"व्र", u"ßý"}, {u"श्र", u"Ÿæ"},    {u"स्र", u"Ĥ"},
    {u"ह्र", u"ď"},  {u"ष्ट्र", u"ģÅþ"}, {u"रु", u"Č¤"},   {u"रू", u"č¤"},  {u"क्ष्", u"ÿ"},     {u"क्ष", u"ÿæ"},
    {u"ज्ञ", u"™æ"}, {u"क़", u"·¸¤"},   {u"ख़", u"¹¸"},   {u"ग़", u"»¸"},  {u"ज़्", u"Ê"},      {u"ज़", u"Á¸"},
    {u"ड़", u"Ç¸"},  {u"ढ़", u"É¸"},    {u"फ़", u"È¸¤"},  {u"य़", u"Ø¸"},  {u"ऱ", u"Ú¸"},     {u"ऩ", u"Ù¸"},
    {u"क्च", u"Ă¤"}, {u"ष्ट", u"ă"},    {u"ष्ठ", u"Ą"},   {u"श्व", u"ą"},  {u"॥", u"Ĉ"},      {u"ढ्ढ", u"ĉ"},
    {u"छ्व", u"Ċ"},  {u"हृ", u"Ď"},     {u"क्क", u"Đ¤"},  {u"क्त", u"đ¤"}, {u"ञ्ज", u"Ĕ"},     {u"ङ्क", u"Ė"},
    {u"ङ्ख", u"ė"},  {u"ङ्ग", u"Ę"},    {u"ङ्घ", u"ę"},   {u"ट्ट", u"Ğ"},  {u"ट्ठ", u"ğ"},     {u"क्व", u"Ġ¤"},
    {u"ड्ड", u"ġ"},  {u"ड्ढ", u"Ģ"},    {u"द्ग", u"ĥ"},   {u"द्घ", u"Ħ"},  {u"द्द", u"ħ"},     {u"द्ध", u"Ĩ"},
    {u"द्ब", u"ĩ"},  {u"द्भ", u"Ī"},    {u"द्म", u"ī"},   {u"द्य", u"Ĭ"},  {u"द्व", u"ĭ"},     {u"ठ्ठ", u"Į"},
    {u"श्च", u"İ"},  {u"ह्न", u"ı"},    {u"ह्म", u"Ĳæ"},  {u"ह्म्", u"Ĳ"},  {u"ह्य", u"ĳ"},     {u"ह्ल", u"Ĵ"},
    {u"ह्व", u"ĵ"},  {u"ञ्च", u"Ā"},    {u"ल्ल", u"„"},   {u"ष्ट्व", u"¦"}, {u"ङ्क्ष", u"¨"},    {u"।", u"Ð"},
    {u"्र", u"ý"},   {u"शृ", u"įë"},    {u"शॄ", u"įì"},   {u"कॢ", u"•í"},  {u"ह्ण", u"ö"},     {u"ओ", u"¥ô"},
    {u"औ", u"¥õ"},  {u"आ", u"¥æ"},    {u"अ", u"¥"},    {u"ईं", u"§Ě"},  {u"ई", u"§ü"},     {u"इ", u"§"},
    {u"उ", u"©"},   {u"ऊ", u"ª¤"},    {u"ऋ", u"«¤"},   {u"ॠ", u"¬¤"},  {u"ऌ", u"\u00AD"}, {u"ऐ", u"°ð"},
    {u"ए", u"°"},   {u"के", u"·Ô¤"},   {u"कै", u"·ñ¤"},  {u"फे", u"ÈÔ¤"}, {u"फै", u"Èñ¤"},    {u"क", u"·¤"},
    {u"ख", u"¹"},   {u"ग्", u"‚"},     {u"ग", u"»"},    {u"घ्", u"ƒ"},   {u"घ", u"ƒæ"},     {u"ङ", u"¾"},
    {u"च्च्", u"“"},  {u"च्", u"‘"},     {u"च", u"¿"},    {u"छ", u"À"},   {u"ज्ज्", u"”"},     {u"ज्", u"’"},
    {u"ज", u"Á"},   {u"झ्", u"Û"},     {u"झ", u"Ûæ"},   {u"ञ्", u"†"},   {u"ञ", u"†æ"},     {u"ट", u"Åĕ"},
    {u"ठ", u"Æ"},   {u"ड", u"Ç"},     {u"ढ", u"É"},    {u"ण्", u"‡"},   {u"ण", u"‡æ"},     {u"त्", u"ˆ"},
    {u"त", u"Ì"},   {u"थ्", u"‰"},     {u"थ", u"Í"},    {u"द", u"Î"},   {u"ध्", u"Š"},      {u"ध", u"Ï"},
    {u"न्न्", u"ó"},  {u"न्न", u"óæ"},   {u"न्", u"‹"},    {u"न", u"Ù"},   {u"प्", u"Œ"},      {u"प", u"Â"},
    {u"फ", u"È¤"},  {u"ब", u"Õ"},     {u"भ", u"Ö"},    {u"म", u"×"},   {u"य्", u"Ä"},      {u"य", u"Ø"},
    {u"र", u"Úĕ"},  {u"ल्", u"Ë"},     {u"ल", u"Ü"},    {u"ळ", u"Ý"},   {u"व्", u"Ã"},      {u"व", u"ß"},
    {u"श्", u"à"},   {u"श", u"àæ"},    {u"ष्", u"ģ"},    {u"ष", u"á"},   {u"स्", u"ē"},      {u"स", u"â"},
    {u"ह्", u"±"},   {u"ह", u"ã"},     {u"्य", u"ċ"},    {u"ॉ", u"æò"},  {u"ा", u"æ"},      {u"ी", u"è"},
    {u"ु", u"é"},    {u"ू", u"ê"},      {u"ृ", u"ë"},     {u"ॄ", u"ì"},    {u"ॢ", u"í"},       {u"े", u"ð"},
    {u"ै", u"ñ"},    {u"ो", u"ô"},     {u"ौ", u"õ"},    {u"ँ", u"¡"},    {u"ः", u"Ñ"},      {u"़", u"¸"},
    {u"ॅ", u"ò"},    {u"ऽ", u"ù"},     {u"्", u"÷"},
};

// Marks that come out in another order than they are written in.
constexpr std::pair<StringView, StringView> ORDER[] = {
    {u"üè", u"èü"},  {u"üô", u"ôü"},   {u"üæ", u"æü"},   {u"ü´", u"\u011A"},
    {u"÷ ü", u"÷ü"}, {u"Çç¸", u"çÇ¸"}, {u"Éç¸", u"çÉ¸"}, {u"È¤ç¸", u"çÈ¸¤"},
};

constexpr char16_t ShortI = u'\u093F', Virama = u'\u094D';
// An r and a virama: MoveReph takes the two out together and puts the single code ü behind the
// letters that follow.
constexpr StringView Reph = u"\u0930\u094D";
constexpr StringView Marks =
    u"\u093E\u093F\u0940\u0941\u0942\u0943\u0947\u0948\u094B\u094C\u0902:\u0901\u0945";

// A sign that nothing stands before or behind is an error.
char16_t SignAt(StringView text, size_t index) {
    // The index is unsigned, so stepping back from 0 wraps round to a huge number, and this one
    // comparison catches both ends of the text. The exception ends the conversion in
    // UnicodeToChanakya.
    return index < text.size() ? text[index] : throw IndexOutOfRangeException(u"a part of a Hindi letter");
}

// The short i is written behind its letters, and drawn before them.
void MoveShortI(String& text) {
    // Each swap keeps the text's length, so `at` stays valid while the text changes under it.
    for (size_t at = text.find(ShortI); at != text.npos; at = text.find(ShortI, at + 1)) {
        const String letter(1, SignAt(text, --at));
        text = StringUtil::Replace(text, letter + ShortI, u"ç" + letter);
        // A virama before the ç means that the letter ends a cluster, so ç goes on past each half
        // letter. "स्थि" becomes "स्çथ" and then "çस्थ", with `at` going from 3 to 2 to 0.
        while (at > 0 && text[at - 1] == Virama) {
            at -= 2;
            const String half{SignAt(text, at), Virama};
            text = StringUtil::Replace(text, half + u"ç", u"ç" + half);
        }
    }
}

// An r before other letters is a hook above the last of them.
void MoveReph(String& text) {
    // The loops below look one sign past the last letter, which for "धर्म" is index 4 of four
    // signs. The spaces keep that look from throwing, and come off again at the end.
    text += u"  ";
    // In these two clusters, the र् belongs to the letter before it. They get their glyphs before
    // the search, which would otherwise make it a hook over the next letter.
    text = StringUtil::Replace(text, u"\u0936\u094D\u0930\u094D", u"Ÿ");
    text = StringUtil::Replace(text, u"\u0924\u094D\u0930\u094D\u092F", u"˜Ø");
    for (size_t at = text.find(Reph); at != text.npos && at != 0; at = text.find(Reph)) {
        const size_t begin = at + Reph.size();
        size_t last = begin;
        while (Marks.find(SignAt(text, last)) != Marks.npos) {
            last++;
        }
        // A virama behind a letter joins the next one to it, and the hook belongs over the last.
        // For "र्त्य" behind another letter, `last` moves on by 2 to the य, and the cluster
        // becomes "त्यü".
        for (size_t next = last + 1; SignAt(text, next) == Virama; next = last + 1) {
            last += 2;
        }
        const String letters = text.substr(begin, last + 1 - begin);
        text = StringUtil::Replace(text, String(Reph) + letters, letters + u"ü");
    }
    text.resize(text.size() - 2);
}

// The steps depend on their order. Both moves look for Unicode signs, so they come before the
// glyphs. The short i goes first: "र्थि" becomes "çर्थ", while with the hook first, the i would
// stand behind ü and change places with that instead of थ. ORDER is written in font codes and so
// comes last.
void Convert(String& text) {
    MoveShortI(text);
    MoveReph(text);
    // The order of the rows counts, since some codes are signs of other rows: "‘" becomes "Ò"
    // first, and later "च्" becomes "‘", which would turn into "Ò" too if the quotes came after
    // it.
    for (const auto& [signs, glyphs] : GLYPHS) {
        text = StringUtil::Replace(text, signs, glyphs);
    }
    // Here the hook passes the vowel signs: "शर्मा" leaves MoveReph as "शमüा", ends in "×üæ" after
    // the glyphs, and now in "×æü".
    for (const auto& [signs, glyphs] : ORDER) {
        text = StringUtil::Replace(text, signs, glyphs);
    }
}

// Screens show the same texts in every frame.
struct ChanakyaCache {
    String Text;
    int32_t Frame; // of its last use
};
// Guards the cache and checkFrame, and is held while a text is converted.
std::mutex lock;
std::unordered_map<String, ChanakyaCache, TextHash, std::equal_to<>> cache;
int32_t checkFrame = 0;

// Called under the lock after a miss, so hits don't pay for the sweep, and checkFrame keeps it
// from running again in the same frame. A text last used in frame 100 outlives a sweep in frame
// 120, but not one in 121.
void RemoveUnused(int32_t frame) {
    constexpr int32_t Unused = 21;
    if (std::exchange(checkFrame, frame) != frame) {
        std::erase_if(cache, [&](const auto& entry) { return frame - entry.second.Frame >= Unused; });
    }
}

bool HasItsFont() {
    // The setting is asked first: without such a font, the language's code isn't fetched and
    // copied for each draw.
    return Config::CHANAKYA_FONT && Language::GetLanguageCode() == u"hi";
}

} // namespace

StringView Language::UnicodeToChanakya(StringView source, String& room) {
    // The result points into `room` or `source`, so both have to outlive it.
    return HasItsFont() ? room = UnicodeToChanakya(source) : source;
}

String Language::UnicodeToChanakya(StringView source) {
    if (source.empty() || !HasItsFont()) {
        return String(source);
    }
    const int32_t frame = UiThread::GetTotalFrames();
    std::lock_guard hold(lock);
    if (const auto found = cache.find(source); found != cache.end()) {
        found->second.Frame = frame;
        return found->second.Text;
    }
    RemoveUnused(frame);
    String text(source);
    try {
        Convert(text);
        cache.insert_or_assign(String(source), ChanakyaCache{text, frame});
    } catch (const Exception&) {
        // A part of a letter alone is shown as far as it came.
    }
    return text;
}

} // namespace pelta
