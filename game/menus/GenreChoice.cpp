/*
 * Lets the player pick the genre or the content of a new game from one list that serves both.
 * OpenGenres and OpenContents fill List with the known subjects, and from then on FormPageNow
 * decides, through IsGenre, which set of arrays is read, drawn and written. Choose stores the
 * entry in the project and returns to the proposal by way of Back.
 */
#include "game/menus/GenreChoice.h"

#include "framework/core/Config.h"
#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"
#include "framework/text/TextLayout.h"
#include "game/menus/Proposal.h"
#include "game/menus/StaffPaint.h"
#include "game/sim/ProjectStart.h"

namespace game {

using namespace pelta;
using Look = StaffPaint;

constexpr int32_t PopularityX = 131; // of its column

// A genre or a content in the list.
struct GenreChoice::Subject {
    // Refers to the name in the state, so a Subject is meant for use at once and not for keeping.
    const String& Name;
    int32_t Level, Popularity, Cost;
};

GenreChoice::Subject GenreChoice::Get(int32_t entry) {
    if (IsGenre()) {
        return {ZyanruName[entry], ZyanruLevel[entry], ZyanruNinkiNow[entry], Proposal::GenreCost(entry)};
    }
    return {NaiyoName[entry], NaiyoLevel[entry], NaiyoNinkiNow[entry], Proposal::ContentCost(entry)};
}

void GenreChoice::OpenGenres() {
    ListMax = 0;
    for (int32_t genre = 0; genre < ZyanruMax; ++genre) {
        if (ZyanruEnabled[genre] == Topic::Known) {
            // List holds the genres' own numbers, not positions: if 0, 2 and 5 are known, it
            // becomes 0, 2, 5 with ListMax 3. The entry passed to Get and Choose is such a number.
            List[ListMax++] = genre;
        }
    }
    Open(Genres, KikakuZyanru);
}

void GenreChoice::OpenContents() {
    ListMax = 0;
    for (int32_t content = 0; content < NaiyoMax; ++content) {
        if (NaiyoEnabled[content] == Topic::Known) {
            List[ListMax++] = content;
        }
    }
    // The project's present content goes along, so that the list can start from it.
    Open(Contents, KikakuNaiyo);
}

void GenreChoice::DrawGenreIcon(Graphics& g, int32_t x, int32_t y) {
    Look::DrawImage(g, Pictures::imgMain, x, y, 70, 69, 14, 14);
}

void GenreChoice::DrawContentIcon(Graphics& g, int32_t x, int32_t y) {
    Look::DrawImage(g, Pictures::imgMain, x, y, 84, 69, 14, 14);
}

void GenreChoice::DrawKnowHow(Graphics& g, int32_t level, int32_t x, int32_t y) {
    constexpr int32_t New = int32_t(0xFFFF3737);
    if (level < ProjectStart::FirstLevel) {
        Look::Centred(g, New, u"初", x, y - 1, 28, 12);
        return;
    }
    Look::DrawImage(g, Pictures::imgMain, x, y + 1, 73, 84, 16, 10);
    // Levels are kept in tenths of what is shown: 37 is drawn as 3.
    Look::DrawLevel(g, level / 10, x + 18, y);
}

void GenreChoice::DrawHead(Graphics& g) {
    IsGenre() ? DrawGenreIcon(g, 29, 70) : DrawContentIcon(g, 29, 70);
    Look::Centred(g, Ink::Label, u"ﾉｳﾊｳ", 102, 70, 31, 12);
    Look::Centred(g, Ink::Label, u"人気", PopularityX, 70, 35, 12);
    DrawPriceHead(g);
    // A negative value means that nothing is chosen, and DrawPairing would use it as an index.
    if (Chosen() >= 0) {
        DrawPairing(g);
    }
}

void GenreChoice::DrawPairing(Graphics& g) {
    static constexpr StringView words[] = {u"何もなし", u"まあ良い", u"傑作です",
                                           u"微妙だな", u"悪いです", u"独創的だ"};
    // One half of the pair comes from the list and the other from the project. The tables of pairs
    // are indexed by the Point values, while the names below are indexed by the entries
    // themselves.
    const int32_t genre = ZyanruPoint[IsGenre() ? Chosen() : KikakuZyanru],
                  content = NaiyoPoint[IsGenre() ? KikakuNaiyo : Chosen()];
    const String& other = IsGenre() ? NaiyoName[KikakuNaiyo] : ZyanruName[KikakuZyanru];
    Look::Box(g, Ink::Label, Language::LT(u"<0>と組合せ =", other), 24, 198, 130, 12);
    const StringView match = At(words, KumiZyanruNaiyo[genre][content]);
    // A pair that was never tried shows as a first attempt, so the player learns how well it fits
    // by making such a game.
    TextLayout::Draw(g, KumiKakoZyanruNaiyo[genre][content] == 0 ? u"初挑戦" : match, 155, 198, 55, 12,
                     Ink::Text, 0, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
    if (Config::DEBUG) { // developers needn't try
        Look::Fill(g, Graphics::WHITE, 8, 0, 60, 14);
        Look::Line(g, Ink::Less, match, 8, 14);
    }
}

void GenreChoice::DrawEntry(Graphics& g, int32_t entry, int32_t y) {
    const Subject subject = Get(entry);
    // 20 is still low, 21 to 35 is medium, and 36 or more is high.
    const StringView popularity = subject.Popularity < 21 ? u"低" : subject.Popularity < 36 ? u"中" : u"高";
    Look::Box(g, Look::Row, subject.Name, 31, y, 70, 14);
    DrawKnowHow(g, subject.Level, 104, y + 2);
    Look::Centred(g, Ink::Text, popularity, PopularityX, y, 35, 14);
    DrawPrice(g, subject.Cost, y);
}

void GenreChoice::Choose(int32_t entry) {
    (IsGenre() ? KikakuZyanru : KikakuNaiyo) = entry;
    Back();
}

// Leaves the project's choice as it is, so going back without choosing keeps the earlier one. The
// cursor returns to the line the player came from.
void GenreChoice::Back() {
    Proposal::Return(Proposal::NewGame, IsGenre() ? Proposal::Genre : Proposal::Content);
}

} // namespace game
