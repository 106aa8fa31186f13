/*
 * Plays a talk page by page, letting the words run in, and then carries out what was agreed with
 * it. KaiwaTime counts the characters shown on the page and KaiwaPage the pages; Step() raises the
 * first, Key() moves both. After the last page End() switches the screen, books the money and runs
 * the follow-up.
 */
#include "game/menus/Conversation.h"

#include "framework/resources/ResourceManager.h"
#include "game/media/Resources.h"
#include "game/menus/FollowUps.h"
#include "game/menus/Ink.h"
#include "game/sim/Ledger.h"
#include "game/view/GameView.h"
#include "game/view/Paint.h"
#include "platform/engine/Characters.h"

namespace game {

using namespace pelta;

void Conversation::Key() {
    if (KeyFlag != GameKey::Select) {
        return;
    }
    // The first Select only completes a page that is still being typed. It takes another to turn
    // it.
    if (KaiwaTime < PageLength()) {
        KaiwaTime = PageLength();
        return;
    }
    KaiwaTime = 0;
    // The last page's number, counted from 0: five lines give (5 - 1) / 4 = 1, a second page,
    // while four lines give 0.
    if (KaiwaPage < (KaiwaMax - 1) / PageLines) {
        ++KaiwaPage;
    } else {
        End();
    }
}

// What follows may open another screen than the one that was meant to come, and another talk.
void Conversation::End() {
    KaiwaPage = 0;
    // The screen is set before the follow-up runs, so a follow-up that opens its own screen has
    // the last word.
    ModeForm = KaiwaMoforiForm;
    if (KaiwaNextShikin != 0) {
        Ledger::Calcu(KaiwaNextShikin, KaiwaNextShikinMode);
        KaiwaNextShikin = 0;
    }
    IgnoreHeldKey();
    // The action is cleared before it runs, not after. A follow-up that starts a talk with an
    // action of its own would otherwise lose that action.
    FollowUps::Run(std::exchange(KaiwaNextAction, 0));
}

int32_t Conversation::PageLength() {
    int32_t length = 0;
    for (int32_t line = 0; line < PageLines; ++line) {
        length += int32_t(Line(line).size());
    }
    return length;
}

// The words appear as if typed.
void Conversation::Step() {
    // Stops at the page's length, which Key() and Draw() compare with to see that the page is
    // complete. A Japanese page of 30 characters takes 10 steps.
    KaiwaTime = std::min(KaiwaTime + (Language::Japanese() ? 3 : 5), PageLength());
}

void Conversation::Draw(Graphics& g) {
    Paint::DrawWindow(g, 204, 132, 0, u"会話ウィンドウ");
    Paint::DrawBox(g, 25, 81, 214, 158);
    GameView::AddTouch(GameView::ID_DLGCMD);
    DrawSpeaker(g);
    Paint::DrawImage(g, Pictures::imgMain, 170, 155, 115, 0, 7, 6); // the balloon's tail
    DrawText(g);
    if (KaiwaTime >= PageLength()) {
        Paint::DrawImage(g, Pictures::imgMain, 205, 152, 60, 0, 6, 3 * (KeyAnimeT / 8 % 2));
    }
    g.SetColor(Ink::Label);
    Paint::DrawString(g, KaiwaName, 104, 178, Paint::CentredAt);
}

void Conversation::DrawSpeaker(Graphics& g) {
    const int32_t breath = KeyAnimeT / 14 % 2;
    // The negative codes below count only if the body is negative too. A code without a case, such
    // as -1, draws nobody.
    if (KaiwaFaceG >= 0 || KaiwaBodyG >= 0) {
        Paint::DrawHuman(g, 182, 150, KaiwaFaceG, KaiwaBodyG, 8 + breath);
        return;
    }
    switch (KaiwaFaceG) {
    case -2:
        return Paint::DrawSecretary(g, 182, 161);
    case -3:
        return Deref(Resources::resCom_).DrawSeb(g, 182, 181, 7, breath);
    case -4:
        return Deref(Resources::resCom_).DrawSeb(g, 182, 181, 8, breath);
    case -5:
        // Scale and flip must both be undone here, or the balloon's tail and the text drawn next
        // would be changed as well.
        g.PushMatrix(Matrix::Scale(0.5f, 0.5f, 0, 0));
        g.SetFlipMode(Graphics::FLIP_HORIZONTAL);
        Deref(Resources::resCom_).DrawSeb(g, 187, 183, 19, KeyAnimeT / 6 % 3);
        g.SetFlipMode(Graphics::FLIP_NONE);
        g.PopMatrix();
        return;
    }
}

void Conversation::DrawText(Graphics& g) {
    g.SetColor(Ink::Speech);
    // What is left of the count goes on to the next line. With lines of 10 and 8 characters and
    // KaiwaTime 13, the first is whole and the second shows 3.
    int32_t typed = KaiwaTime;
    for (int32_t line = 0; line < PageLines && typed > 0; ++line) {
        const StringView text = platform::Characters::Beginning(Line(line), size_t(typed));
        Paint::DrawString(g, text, 36, 102 + 16 * line);
        typed -= int32_t(Line(line).size());
    }
}

} // namespace game
