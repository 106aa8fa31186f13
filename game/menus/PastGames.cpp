/*
 * Fills the paged list with the company's games: the heads of the columns, a title and the copies
 * for each game, and the way on to a game's details. DrawHead has to run before the rows of a
 * page, as it works out titleSize_, which DrawEntry then uses for each title.
 */
#include "game/menus/PastGames.h"

#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"
#include "game/menus/ProductDetails.h"
#include "game/menus/StaffPaint.h"
#include "game/state/ScreenNumber.h"

namespace game {

using namespace pelta;
using Look = StaffPaint;

// A title has the room that the copies leave of the row.
static int32_t TitleRoom(Graphics& g, StringView copies) {
    // Titles begin at 32 and the copies end at 209, so 172 of these 177 pixels leave a gap of 5.
    return 172 - g.StringWidth(copies);
}

int32_t PastGames::TitleSize(Graphics& g) {
    int32_t size = 12;
    // The last page may be short: with 8 games, page 1 takes only the entries 6 and 7.
    for (int32_t i = Rows * FormX; i < std::min(Rows * (FormX + 1), ListMax); ++i) {
        const int32_t game = List[i];
        size = Look::SharedSize(g, GameTitle[game], size, TitleRoom(g, Look::JG_hon(GameSyukka[game])));
    }
    return size;
}

void PastGames::DrawHead(Graphics& g) {
    titleSize_ = TitleSize(g);
    Look::DrawString(g, u"タイトル", 32, 82);
    Look::DrawString(g, u"出荷本数", 208, 82, Paint::EndsAt);
    DrawHint(g, Ink::Label, Language::LT(u"過去 <0>作品まで記録されます", GameEnabled.size()));
}

void PastGames::DrawEntry(Graphics& g, int32_t game, int32_t y) {
    const String copies = Look::JG_hon(GameSyukka[game]);
    const int32_t room = TitleRoom(g, copies);
    Look::Line(g, Look::Row, copies, 209, y + 13, Paint::EndsAt);
    const auto font = MyFormBase::PushFontSize(g, titleSize_);
    g.DrawText(GameTitle[game], 32, float(y + 7), float(room), Graphics::ANCHOR_MIDDLE);
}

void PastGames::Choose(int32_t) {
    FormY = 0;
    // The details count through the whole list, not by page: row 2 on page 1 becomes entry 8.
    StatusX = StatusY + Rows * FormX;
    FormPageNow = ProductDetails::Details;
    ModeFormBack = Number;
    ModeForm = ScreenNumber::ProductDetails;
}

} // namespace game
