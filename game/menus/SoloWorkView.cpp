// Somebody at a desk of their own, and the points that fly from it.
#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"
#include "game/menus/PowerUpTry.h"
#include "game/menus/SoloWork.h"
#include "game/office/Furniture.h"
#include "game/state/CompanyState.h"
#include "game/state/ShopState.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

// Pages up to ItemUse show the attempt, which PowerUpTry paints, and the later ones show the
// outcome. The order of enum Page therefore matters here and in DrawWorker.
void SoloWork::Draw(Graphics& g) {
    DrawWindow(g, 220, 151, 1, Language::LT(u"<0>さん", SyainName[SyainIndex]));
    DrawBox(g, 17, 85, 222, 172);
    DrawHeading(g);
    if (FormTime > 0) {
        DrawWorker(g);
    }
    if (FormPageNow <= ItemUse) {
        PowerUpTry::Draw(g);
    } else {
        DrawOutcome(g);
    }
    // The mark blinks by the animation clock: ticks 0 to 5 show it, 6 to 11 hide it, and so on.
    if (FormUnload == 1 && KeyState::KeyAnimeT / 6 % 2 == 0) {
        DrawImage(g, Pictures::imgMain, 210, 190, 60, 0, 6, 3); // one can go on
    }
}

// The balloon comes last so that it lies over the counters. Production goes without one.
void SoloWork::DrawOutcome(Graphics& g) {
    DrawCounters(g);
    DrawComment(g);
    GameView::AddTouch(GameView::ID_KEYCLICK);
    if (!IsProduction()) {
        DrawBalloon(g, 74, 112, GaichuFuki);
    }
}

void SoloWork::DrawHeading(Graphics& g) {
    if (IsProduction()) {
        static constexpr StringView stages[] = {u"企画をまとめ中", u"原画デザイン中", u"サウンド制作中"};
        return Line(g, Ink::Label, At(stages, FormX), 120, 82, Paint::CentredAt);
    }
    // ChosenMode may lie outside 0 to 3. The heading then has no icon, and the text stays empty
    // unless an item is in use.
    const bool parameter = ChosenMode >= 0 && ChosenMode <= 3;
    String text;
    if (UsesItem()) {
        text = Language::LT(u"<0>使用中", ShopState::ItemName[ShopState::ItemIndex]);
    } else if (parameter) {
        text = Language::LT(ParaName[ChosenMode]) + Language::LT(u"アップに挑戦");
    }
    if (parameter) {
        // The text is centred on 126, so the icon starts 22 pixels left of it whatever the width:
        // a text 80 wide starts at 86 and its icon at 64.
        DrawParameter(g, ChosenMode, 104 - g.StringWidth(text) / 2, 67);
    }
    Line(g, Ink::Label, text, 126, 82, Paint::CentredAt);
}

// Paints from back to front: desk, effects of the attempt, seat, person, back of the chair.
// Another order would put the person behind the seat or in front of the backrest.
void SoloWork::DrawWorker(Graphics& g) {
    constexpr int32_t X = 42, Y = 118;
    const bool chance = FormPageNow <= ItemUse;
    const Piece& desk = Furniture::DeskImgData[CompanyState::KaishaDesk][0];
    const Piece& chair = Furniture::ChairImgData[CompanyState::KaishaChair][0];
    const Piece& back = Furniture::ChairBackData[CompanyState::KaishaChair];
    const auto& desks = Pictures::imgBihin_[Pictures::IMG_BIHIN_DESK];
    const auto& chairs = Pictures::imgBihin_[Pictures::IMG_BIHIN_CHAIR];
    DrawImage(g, desks, X, Y - (CompanyState::KaishaOffice == 0 ? 7 : 9), desk.CX, desk.CY, desk.WX, desk.WY);
    if (chance) {
        PowerUpTry::DrawEffects(g);
    }
    DrawImage(g, chairs, X + chair.X, Y + chair.Y, chair.CX, chair.CY, chair.WX, chair.WY);
    // A busy person switches between poses 25 and 26 every two ticks: FormTime 4 gives 25, 6 gives
    // 26. An attempt keeps them busy through tick 52, production as long as KikakuUpTime is above
    // zero.
    const bool busy = chance ? FormTime < 53 : IsProduction() && KikakuUpTime > 0;
    DrawHuman(g, 66, 120, SyainFaceG[SyainIndex], SyainBodyG[SyainIndex], 25 + (busy ? FormTime / 2 % 2 : 0));
    DrawImage(g, chairs, X + back.X, Y + back.Y, back.CX, back.CY, back.WX, back.WY);
}

void SoloWork::DrawCounters(Graphics& g) {
    // The clip cuts off points that leave the strip from y 87 to 170, so they vanish at its edge
    // instead of crossing the heading or the comment.
    g.PushClip(0, 87, 240, 83);
    for (int32_t point = 0; point < GaichuUpMode.size(); ++point) {
        const int32_t para = GaichuUpPara[point], y = 116 + GaichuUpY[point];
        // A point rises at the worker's side and falls in the column of its counter; in
        // production, parameter 2 comes down at x 162. Points in any other mode are not painted.
        // The counters follow later and so cover them.
        if (GaichuUpMode[point] == Rising) {
            DrawParameter(g, para, IsProduction() ? 56 : 96, y);
        } else if (GaichuUpMode[point] == Falling) {
            DrawParameter(g, para, IsProduction() ? 110 + 26 * para : 150, y);
        }
    }
    if (IsProduction()) {
        for (int32_t para = 0; para < 4; ++para) {
            DrawCounter(g, para, 110 + 26 * para);
        }
    } else {
        DrawCounter(g, KikakuUpPara, 150);
    }
    g.PopClip();
}

void SoloWork::DrawCounter(Graphics& g, int32_t para, int32_t x) {
    static constexpr Ints<9> bounce{0, 0, 1, 2, 3, 3, 2, 1, 0};
    // GaichuParaTime picks the offset and has to stay within 0 to 8. At 0 the icon rests at y 124,
    // at 4 it is pushed down to 127.
    DrawParameter(g, para, x, 124 + bounce[GaichuParaTime[para]]);
    const int32_t points = GaichuParaPlus[para];
    const auto digit = [&](int32_t value, int32_t left) {
        DrawImage(g, Pictures::imgMain, left, 144, 10 * value, para == Project::Bugs ? 150 : 139, 10, 11);
    };
    // The units are painted even for zero, the tens from 10 on: 37 puts 7 at x + 9 and 3 at x.
    // There is room for two digits, so up to 99.
    digit(points % 10, x + 9);
    if (points > 9) {
        digit(points / 10, x);
    }
}

void SoloWork::DrawComment(Graphics& g) {
    // Outside production the comment waits until FormUnload is 1, while production shows its
    // comment all along.
    if (!IsProduction()) {
        if (FormUnload == 1) {
            Line(g, GaichuColorRed == 1 ? Ink::Less : Ink::Text, GaichuComment, 120, 189, Paint::CentredAt);
        }
        return;
    }
    Line(g, Ink::Text, GaichuComment, 120, 189, Paint::CentredAt);
    if (FormUnload == 1) {
        // The end replaces the number of the round, and a first round carries no number.
        Line(g, Ink::Label, u"完了", 160, 116, Paint::CentredAt);
    } else if (KikakuUpKaisu > 1) {
        Line(g, Ink::Label, Language::LT(u"<0>回目", KikakuUpKaisu), 160, 116, Paint::CentredAt);
    }
}

} // namespace game
