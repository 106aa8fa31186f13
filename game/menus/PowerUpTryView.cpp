// How an attempt looks: the question, the stake, and the effort with its outcome.
#include "framework/app/TouchOption.h"
#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"
#include "game/menus/PowerUpTry.h"
#include "game/sim/Ability.h"
#include "game/state/Amounts.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

// FormTime decides before the page does: once the effort runs, neither the cost nor the stake is
// drawn.
void PowerUpTry::Draw(Graphics& g) {
    if (FormTime > 0) {
        return DrawEffort(g);
    }
    DrawCost(g);
    FormPageNow == Question ? DrawQuestion(g) : DrawStake(g);
}

// The plates leave lines of one pixel between them: the first ends at 98 + 15 = 113 and the next
// begins at 114. They have to be filled before the person and the job are drawn over them.
void PowerUpTry::DrawCost(Graphics& g) {
    Fill(g, Plate, 26, 98, 92, 15);
    Line(g, Ink::Label, u"挑戦費用", 28, 112);
    Line(g, Ink::Text,
         Language::Japanese() ? Amounts::UNI(u"万", ChosenHiyou, false) : Amounts::YEN(u"万", ChosenHiyou),
         116, 112, Paint::EndsAt);
    Fill(g, Plate, 26, 156, 92, 6);
    Fill(g, Plate, 26, 114, 92, 41);
    DrawPerson(g, SyainIndex, Standing(6), 74, 122);
    DrawJob(g, SyainJobType[SyainIndex], 54, 122);
}

void PowerUpTry::DrawQuestion(Graphics& g) {
    DrawAbilityPanel(g, 122, 88);
    // DrawString takes no colour, so the one for the four abilities is set beforehand.
    g.SetColor(Ink::Text);
    for (int32_t ability = 0; ability < 4; ++ability) {
        DrawString(g, pelta::Text(Ability::ParaData(SyainIndex, ability)), 208, 113 + 16 * ability,
                   Paint::EndsAt);
    }
    YesNo(g, StatusX, 177, GameView::VALUE_STATUSX);
}

void PowerUpTry::DrawStake(Graphics& g) {
    Line(g, Ink::Label, u"成功率", 130, 112);
    const int32_t chance = ChosenSuccessPer;
    // Chances up to 20 and from 80 on stand out in their own colours; 21 to 79 have the usual one.
    Line(g,
         chance < 21   ? Ink::Less
         : chance > 79 ? Ink::More
                       : Ink::Text,
         pelta::Text(chance, u"%"), 208, 112, Paint::EndsAt);

    DrawResearchData(g, 145, 121);
    g.DrawRect(138, 120, 60, 20, Ink::Highlight);
    g.SetColor(Ink::Text);
    // Digits go from the ones leftwards, 8 pixels apart: 25 puts the 5 at 182 and the 2 at 174. A
    // zero would draw nothing, but the stake is at least 1.
    for (int32_t data = ChosenData, x = 182; data > 0; data /= 10, x -= 8) {
        DrawString(g, pelta::Text(data % 10), x, 136);
    }
    // Changes between 0 and 1 every six counts, and moves the arrows apart and back by a pixel.
    const int32_t sway = KeyState::KeyAnimeT / 6 % 2;
    // The touches carry the ids of the left and right keys, which lower and raise the stake in
    // Key. The margins of the two arrows mirror each other.
    GameView::AddTouch(g, GameView::ID_ARROWPRESS, 128 - sway, 126, 10, 13, GameView::KEYID_LEFT,
                       TouchOption::Create().Margin(50, 15, 50, 25));
    GameView::AddTouch(g, GameView::ID_DLGPAGE, 204 + sway, 126, 10, 13, GameView::KEYID_RIGHT,
                       TouchOption::Create().Margin(15, 50, 50, 25));
    if (Language::Japanese()) {
        Line(g, Ink::Label, u"使う研究ﾃﾞｰﾀ", 130, 160);
    } else {
        Centred(g, Ink::Label, u"使う研究ﾃﾞｰﾀ", 122, 148, 96, 12);
    }

    // Highlighted all the time, as Select has no other use on this page.
    Fill(g, Ink::Highlight, 70, 177, 100, 14);
    Line(g, Ink::Text, u"挑戦スタート", 120, 190, Paint::CentredAt);
    GameView::AddTouch(g, GameView::ID_DLGCMD, 76, 177, 88, 14);
}

void PowerUpTry::DrawEffects(Graphics& g) {
    // The explosion's cells in the event's picture, each with the last step that shows it.
    static constexpr std::pair<int32_t, int32_t> cells[] = {{2, 0}, {5, 50}, {8, 100}};
    // The first cell that isn't over yet wins, so the order matters: steps 1 and 2 show the first,
    // 3 to 5 the second, 6 to 8 the third, and later ones nothing.
    for (const auto& [last, x] : cells) {
        if (ChosenBomb > 0 && ChosenBomb <= last) {
            DrawImage(g, Pictures::imgEvent, 40, 96, x, 0, 50, 50);
            break;
        }
    }
    if (FormTime < EffortEnds) {
        // Four pictures in turn, two frames each: frame 10 gives 10 / 2 % 4 = 1, which starts at
        // 141.
        DrawImage(g, Pictures::imgMain, 60, 91, 108 + 33 * (FormTime / 2 % 4), 175, 33, 65);
    }
}

void PowerUpTry::DrawEffort(Graphics& g) {
    const bool item = FormPageNow == ItemUse;
    // The value is 0 at frame 1 and reaches 100 at frame 51, shortly before the worker's animation
    // ends.
    DrawProgress(g, 2 * FormTime - 2, 138, 114);
    if (FormTime >= Outcome) {
        const bool success = item || ChosenSuccessOK == 1;
        Line(g, success ? Ink::More : Ink::Less,
             item      ? u"完了!!"
             : success ? u"成功!!"
                       : u"失敗…",
             164, item ? 144 : 140, Paint::CentredAt);
        // The cheer waits for the frame from which Step lets the player go on.
        if (success && !item && FormTime >= Done) {
            DrawBalloon(g, 74, 112, Word::Hooray);
        }
    } else if (!item) {
        Line(g, Ink::Label, u"  挑戦中…", 120, 190, Paint::CentredAt);
    }
    if (FormTime <= 26) {
        DrawBalloon(g, 74, 112, Word::HereGoes);
    }
    GameView::AddTouch(GameView::ID_KEYCLICK);
}

} // namespace game
