#include "game/menus/SeatChange.h"

#include <utility>

#include "framework/app/TouchOption.h"
#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"
#include "game/menus/StaffPaint.h"
#include "game/screen/OfficeView.h"
#include "game/view/GameView.h"
#include "game/view/SurfaceManager.h"

namespace game {

using namespace pelta;
using Look = StaffPaint;

namespace {

struct Place {
    int32_t x, y;
};

// The cards by office and desk. The president's desk has none.
constexpr Table<Place, 3, 9> cards{
    {{0, 0}, {111, 66}, {40, 79}, {133, 103}, {62, 116}},
    {{0, 0}, {97, 40}, {26, 53}, {119, 77}, {48, 90}, {169, 128}, {98, 141}},
    {{0, 0}, {71, 26}, {0, 39}, {93, 63}, {22, 76}, {147, 114}, {76, 127}, {169, 151}, {98, 164}},
};

} // namespace

void SeatChange::Draw(Graphics& g) {
    DrawCards(g);
    DrawBar(g);
}

// The cards lie on the desks.
void SeatChange::DrawCards(Graphics& g) {
    const auto scale = OfficeView::PushScale(g);
    for (int32_t desk = 1; desk < KaishaZisyaMax; ++desk) {
        DrawCard(g, desk);
    }
    if (const int32_t desk = Chosen() + 1; desk < KaishaZisyaMax) {
        const Place& card = cards[KaishaOffice][desk];
        Look::DrawHand(g, card.x + 64 + KeyAnimeT / 3 % 2, card.y + 18);
    }
    if (FormTime == 1 && FormTime2 < 1 && KeyAnimeT % 2 == 0) {
        const Place& card = cards[KaishaOffice][DeskMoto + 1];
        Look::DrawHand(g, card.x + 64, card.y + 6);
    }
}

void SeatChange::DrawCard(Graphics& g, int32_t desk) {
    constexpr int32_t Frame = int32_t(0xFF4040FF), Cursor = int32_t(0xFF38FF38), Empty = int32_t(0xFF404040),
                      Name = int32_t(0xFF3C64FF), Paper = int32_t(0xFFF1EEE6);
    const int32_t entry = desk - 1, x = cards[KaishaOffice][desk].x;
    const bool picked = IsPicked(entry);
    const int32_t y = cards[KaishaOffice][desk].y - (picked ? 2 : 0); // lifted
    const auto frame = [&](int32_t color, int32_t inset, int32_t height) {
        g.DrawRect(float(x + inset), float(y + inset), float(69 - 2 * inset), float(height), color);
    };
    frame(Graphics::WHITE, 0, picked ? 35 : 33);
    for (int32_t height = 31; height <= (picked ? 33 : 31); ++height) {
        frame(Frame, 1, height);
    }
    const int32_t rows = Rows(), row = rows == 0 ? entry / 2 : entry / 2 % rows;
    GameView::AddTouch(g, GameView::ID_DLGSEL, x, y, picked ? 70 : 69, picked ? 36 : 33,
                       GameView::VALUE_STATUSXY | desk % 2 << 8 | row,
                       picked ? TouchOption() : TouchOption::Create().Margin(15, 15, 10, 10));
    if (entry == Chosen()) {
        frame(Cursor, 1, 31);
    }

    g.PushRenderMode(Graphics::OP_ADD, 220, 35);
    Look::Fill(g, Paper, x + 2, y + 2, 66, 30);
    g.PopRenderMode();
    const int32_t syain = DeskSyain[desk];
    if (syain < 0) {
        return Look::Line(g, Empty, u"空席", x + 35, y + 22, Paint::CentredAt);
    }
    g.PushClip(float(x + 12), float(y + 1), 16, 16); // only the face
    Look::DrawHuman(g, x + 12, y + 1, SyainFaceG[syain], SyainBodyG[syain], 8);
    g.PopClip();
    Look::Line(g, Name, SyainMiniName[syain], x + 32, y + 15);
    Look::Centred(g, Ink::Text, JobTypeName[SyainJobType[syain]], x + 5, y + 18, 60, 12);
}

// The message lies over the office's own bar, at the lower edge of the view.
void SeatChange::DrawBar(Graphics& g) {
    constexpr int32_t Done = int32_t(0xFF3C64FF);
    const int32_t below = Deref(SurfaceManager::view_).GetGameHeight() - 240 - g.GetOriginY();
    g.PushOrigin(0, float(below), true);
    Look::DrawImage(g, Pictures::imgInterface, 0, 199, 0, 22, 240, 41);
    Look::DrawSecretary(g, Language::Japanese() ? 180 : 190, 208);
    if (FormTime2 > 0) {
        Look::Line(g, Done, u"席替えをしました", 108, 226, Paint::CentredAt);
    } else {
        Look::Line(g, Ink::Label, FormTime == 1 ? u"どの席と交換しますか" : u"誰を移動しますか", 108, 226,
                   Paint::CentredAt);
    }
    g.PopOrigin();
}

void SeatChange::Step() {
    FormTime2 -= FormTime2 > 0;
}

void SeatChange::Key() {
    switch (KeyFlag) {
    case GameKey::Up:
        StatusY = StatusY > 0 ? StatusY - 1 : Rows() - 1;
        return;
    case GameKey::Down:
        StatusY = StatusY + 1 < Rows() ? StatusY + 1 : 0;
        return;
    case GameKey::Right:
    case GameKey::Left:
        StatusX = (StatusX + 1) % 2;
        return;
    case GameKey::Back:
        if (FormTime != 0) {
            FormTime = 0;
        } else {
            ModeForm = 0;
        }
        return;
    case GameKey::Select:
        return Pick();
    }
}

void SeatChange::Pick() {
    constexpr int32_t MessageFrames = 10;
    if (Chosen() >= ListMax) {
        return;
    }
    if (FormTime == 0) {
        DeskMoto = Chosen();
        FormTime = 1;
        FormTime2 = 0;
        return;
    }
    DeskSaki = Chosen();
    if (DeskSaki != DeskMoto) {
        std::swap(DeskSyain[List[DeskMoto]], DeskSyain[List[DeskSaki]]);
        for (int32_t desk : {List[DeskMoto], List[DeskSaki]}) {
            if (DeskSyain[desk] >= 0) {
                SyainMyDesk[DeskSyain[desk]] = desk;
            }
        }
    }
    FormTime = 0;
    FormTime2 = MessageFrames;
}

} // namespace game
