/*
 * Shows one award a page, chosen by StatusX, which Key turns. Draw puts up the frame and the count
 * of wins, then hands over to DrawWins if there are any, else to DrawDescription, which tells what
 * the award is for.
 */
#include "game/menus/Trophies.h"

#include "framework/text/TextLayout.h"
#include "game/menus/Ink.h"
#include "game/menus/PageArrows.h"
#include "game/sim/Talk.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

namespace {

// StatusX picks both a row here and the wins in AwardState, so the rows have to keep the order of
// those arrays.
struct Row {
    StringView Name;
    int32_t Trophy; // place in the sheet
    StringView For, Prize;
};

// A blank at the end tells two texts apart that are the same in Japanese.
constexpr Row awards[] = {
    {u"ﾃﾞｻﾞｲﾝ賞", 16, u"すばらしい絵の", u"ｹﾞｰﾑに贈られる賞 "},
    {u"音楽賞", 16, u"すばらしい音楽の", u"ｹﾞｰﾑに贈られる賞"},
    {u"ｸｿｹﾞｰﾑ賞", 32, u"非常に面白くなかった", u"ｹﾞｰﾑに授与される不名誉"},
    {u"準ｸﾞﾗﾝﾌﾟﾘ", 16, u"年間で優秀なｹﾞｰﾑに", u"授与される賞"},
    {u"ｸﾞﾗﾝﾌﾟﾘ", 0, u"年間で最も優れたｹﾞｰﾑ", u"に授与される難しい賞"},
};

} // namespace

void Trophies::Key() {
    PageArrows::Turn(StatusX, std::ssize(awards));
}

void Trophies::Draw(Graphics& g) {
    Paint::DrawWindow(g, 218, 170, 11,
                      Text(Talk::Say(u"受賞トロフィー "), StatusX + 1, u'/', std::size(awards)));
    PageArrows::Draw(g, 30, 206, 50);
    const auto fit = [&g](StringView text, float x, float width) {
        TextLayout::Draw(g, text, x, 70, width, 12, Ink::Text, 0, Graphics::ANCHOR_MIDDLE);
    };
    if (Language::Japanese()) {
        g.SetColor(Ink::Text);
        Paint::DrawString(g, u"日本ゲーム躍進大賞", 38, 82);
    } else {
        // Other languages are fitted between 22 and 147, clear of the award's name at 152.
        fit(u"日本ゲーム躍進大賞", 22, 125);
    }
    fit(At(awards, StatusX).Name, 152, 70);
    Paint::DrawBox(g, 18, 85, 220, 195);

    const int32_t wins = TaisyoZyusyoMax[StatusX];
    g.SetColor(Ink::Text);
    Paint::DrawString(g, wins > 0 ? Talk::Say(u"過去 <0>回 受賞しました", wins) : u"まだ受賞していません",
                      120, 210, Paint::CentredAt);
    if (wins > 0) {
        DrawWins(g);
    } else {
        DrawDescription(g);
    }
}

void Trophies::DrawWins(Graphics& g) {
    // If there are more wins than places in the array, the list stops at its size, while the line
    // at the bottom still tells the full number.
    const int32_t shown = std::min(TaisyoZyusyoMax[StatusX], TaisyoZyusyoYear[StatusX].size());
    for (int32_t win = 0; win < shown; ++win) {
        const int32_t y = 96 + 18 * win;
        Paint::DrawImage(g, Pictures::imgMain2, 30, y, At(awards, StatusX).Trophy, 176, 16, 17);
        TextLayout::Draw(g, Talk::Say(u"<0>年目", TaisyoZyusyoYear[StatusX][win]), 48, float(y + 4), 42, 12,
                         Ink::Label, 0, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
        TextLayout::Draw(g, TaisyoZyusyoName[StatusX][win], 96, float(y + 4), 116, 12, Ink::Text, 0,
                         Graphics::ANCHOR_MIDDLE);
    }
}

void Trophies::DrawDescription(Graphics& g) {
    const Row& award = At(awards, StatusX);
    // The blank has to go in with the text, as it tells two texts apart, and comes off afterwards
    // so that the centred line isn't shifted.
    String prize = Talk::Say(award.Prize);
    if (prize.ends_with(u' ')) {
        prize.pop_back();
    }
    g.SetColor(Ink::Label);
    Paint::DrawString(g, award.For, 120, 138, Paint::CentredAt);
    Paint::DrawString(g, prize, 120, 154, Paint::CentredAt);
}

} // namespace game
