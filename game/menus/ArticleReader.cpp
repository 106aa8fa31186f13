/*
 * Shows the text in KaiwaLine page by page, under the heading of a magazine article or a fan's
 * letter. Key changes KaiwaPage, from which Draw takes the page number and the lines. Closing
 * returns to the office, resets the page for the next text and, if a change in fans is pending,
 * announces it.
 */
#include "game/menus/ArticleReader.h"

#include "framework/text/TextLayout.h"
#include "game/menus/FanChange.h"
#include "game/menus/Ink.h"
#include "game/menus/PageArrows.h"
#include "game/sim/EventScreen.h"
#include "game/sim/Talk.h"
#include "game/state/CompanyState.h"
#include "game/state/ScreenNumber.h"
#include "game/view/GameView.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

void ArticleReader::Key() {
    switch (KeyFlag) {
    // The side keys go round from the last page to the first and back, whereas Select closes on
    // the last page. With 13 lines LastPage is 2, with 12 it is 1.
    case GameKey::Right:
        KaiwaPage = KaiwaPage < LastPage() ? KaiwaPage + 1 : 0;
        return;
    case GameKey::Left:
        KaiwaPage = KaiwaPage > 0 ? KaiwaPage - 1 : LastPage();
        return;
    case GameKey::Back:
        return Close();
    case GameKey::Select:
        if (KaiwaPage < LastPage()) {
            ++KaiwaPage;
        } else {
            Close();
        }
    }
}

void ArticleReader::Close() {
    ModeForm = ScreenNumber::Office;
    KaiwaPage = 0;
    IgnoreHeldKey();
    // The announcement comes after ModeForm is set, so that the office doesn't replace what it
    // shows.
    if (FanChange::IsPending()) {
        AnnounceFans();
    }
}

void ArticleReader::AnnounceFans() {
    static constexpr StringView announcements[2][2] = {
        {u"記事の影響により全国で|<0>のファンが|増えているようです!!",
         u"記事の影響により全国で|<0>のファンが|減少傾向にあります…"},
        {u"全国で<0>のファンが|増えているようです!!", u"全国で<0>のファンが|減少傾向にあります…"}};
    int32_t sum = 0;
    for (int32_t generation = 0; generation < 5; ++generation) {
        // Gains and losses cancel out: +30 and -40 give -10, which is bad news. A sum of 0 counts
        // as growth.
        sum += ZinkoHenka[generation][0] + ZinkoHenka[generation][1];
    }
    // HenkaMode picks the wording, and exchange sets it back to 0, the wording that names an
    // article, for the next time.
    const bool letter = std::exchange(HenkaMode, 0) != 0, fewer = sum < 0;
    EventScreen::Show(Talk::Say(announcements[letter][fewer], CompanyState::KaishaName),
                      fewer ? EventScreen::BadNews : EventScreen::GoodNews);
}

void ArticleReader::Draw(Graphics& g) {
    DrawHead(g);
    Paint::DrawBox(g, 31, 90, 209, 216);
    DrawText(g);
    // A tap on the text acts as Select.
    GameView::AddTouch(g, GameView::ID_KEYCLICK, 0, 90, 240, 126, GameView::KEYID_SELECT);
}

void ArticleReader::DrawHead(Graphics& g) {
    const bool letter = EventSuzi >= News::FirstLetter;
    const String title = Talk::Say(letter ? u"ファンレター " : u"ピコゲーマガジン ");
    Paint::DrawWindow(g, 192, 186, 11, Text(title, KaiwaPage + 1, u"/", LastPage() + 1));
    Paint::DrawImage(g, Pictures::imgMain2, 31, 61, 0, 193, 178, 25);
    Paint::DrawImage(g, Pictures::imgMain2, 178, 60, letter ? 168 : 139, 137, 29, 23);
    PageArrows::Draw(g, 34, 202, 44, LastPage() == 0);
    if (Language::Japanese()) {
        g.SetColor(Ink::Label);
        Paint::DrawString(g, NewsTitle, 108, 80, Paint::CentredAt);
    } else {
        TextLayout::Draw(g, NewsTitle, 43, 67, 130, 13, Ink::Label, 0,
                         Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    }
}

void ArticleReader::DrawText(Graphics& g) {
    g.SetColor(0, 0, 60);
    // The last page may be short: of 13 lines, page 2 shows one.
    for (int32_t line = 0; line < PageLines && KaiwaPage * PageLines + line < KaiwaMax; ++line) {
        Paint::DrawString(g, KaiwaLine[KaiwaPage * PageLines + line], 42, 114 + 18 * line);
    }
}

} // namespace game
