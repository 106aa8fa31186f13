#include "game/menus/PastGames.h"

#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"
#include "game/menus/ProductDetails.h"
#include "game/menus/StaffPaint.h"
#include "game/state/ScreenNumber.h"

namespace game {

using namespace pelta;
using Look = StaffPaint;

void PastGames::DrawHead(Graphics& g) {
    Look::DrawString(g, u"タイトル", 32, 82);
    Look::DrawString(g, u"出荷本数", 208, 82, Paint::EndsAt);
    DrawHint(g, Ink::Label, Language::LT(u"過去 <0>作品まで記録されます", GameEnabled.size()));
}

void PastGames::DrawEntry(Graphics& g, int32_t game, int32_t y) {
    const String copies = Look::JG_hon(GameSyukka[game]);
    Look::Line(g, Look::Row, copies, 209, y + 13, Paint::EndsAt);
    g.DrawText(GameTitle[game], 32, float(y + 7), float(172 - g.StringWidth(copies)),
               Graphics::ANCHOR_MIDDLE);
}

void PastGames::Choose(int32_t) {
    FormY = 0;
    StatusX = StatusY + Rows * FormX;
    FormPageNow = ProductDetails::Details;
    ModeFormBack = Number;
    ModeForm = ScreenNumber::ProductDetails;
}

} // namespace game
