/*
 * Paints one frame of the expo from ExpoState, from back to front: backdrop, texts, booth, far
 * crowd, visitors and at last the sign, each covering what came before. Drawing also moves time
 * on: DrawTexts counts the record message up and DrawVisitors counts the balloons down. A second
 * Draw in the same frame would therefore shorten both.
 */
#include "game/screen/ExpoHall.h"

#include <algorithm>
#include <utility>

#include "framework/core/StringUtil.h"
#include "framework/text/TextLayout.h"
#include "game/screen/OfficeView.h"
#include "game/state/Amounts.h"
#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "game/state/KeyState.h"
#include "game/view/KeptText.h"
#include "game/view/Square.h"

namespace game {

using namespace pelta;

void ExpoHall::Draw(Graphics& g) {
    const Square square = Square::Get();
    square.OriginMiddle(g);
    // The origin lies in the corner of the middle square, so the fill starts at negative
    // coordinates to blacken the whole view.
    g.FillRect(float(-square.X()), float(-square.Y()), float(square.ViewWidth), float(square.ViewHeight),
               Graphics::BLACK);
    Paint::DrawImage(g, Pictures::imgEvent, 0, 35, 0, 0, 240, 170);
    DrawTexts(g);

    // The sign slides in from the right, and visitors come from both sides: none is seen beside the hall.
    g.SetClip(0, 0, 240, 240);
    DrawBooth(g);
    DrawFarCrowd(g);
    DrawVisitors(g);
    // These come after the visitors and so hide the parts of them that reach behind.
    for (int32_t x : {0, 172}) {
        Paint::DrawImage(g, Pictures::imgEvent, x, 189, 0, 196, 68, 16);
    }
    // Moves 3 pixels for each count of GameDexTime, from 210 until it rests at 30 from a count of
    // 60 on.
    Paint::DrawImage(g, Pictures::imgEvent, std::max(210 - 3 * GameDexTime, 30), 69, 0, 170, 188, 26);
    g.ClearClip();

    g.SetOrigin(0, 0);
    GameView::AddTouch(GameView::ID_KEYCLICK);
}

void ExpoHall::DrawTexts(Graphics& g) {
    constexpr int32_t RecordTime = 60;
    static KeptText title, visitors;
    g.SetColor(Graphics::WHITE);
    g.DrawString(
        title.Get({ClockState::Year()}, [] { return Language::LT(u"第<0>回 zorovoz", ClockState::Year()); }),
        120, 12, Graphics::ANCHOR_CENTER);
    // 0 means that there is no record to tell. From 1 on each frame adds one, and the message
    // blinks: seen up to 9, hidden from 10 to 19, seen again from 20. When the count has passed
    // 60, the booth's name returns.
    if (DexSaikoTime < 1 || DexSaikoTime > RecordTime) {
        TextLayout::Draw(g, Language::LT(u"<0>ブース前", CompanyState::KaishaName), 16, 216, 130, 12,
                         Graphics::WHITE, 0, Graphics::ANCHOR_MIDDLE);
    } else if (++DexSaikoTime / 10 % 2 == 0) {
        g.DrawString(u"最高来場者更新!!", 16, 216);
    }
    g.DrawString(visitors.Get({GameDexHuman},
                              [] {
                                  return StringUtil::Replace(Language::LT(u"<0>人"), u"<0>",
                                                             Amounts::UNI(u"", GameDexHuman));
                              }),
                 224, 216, Graphics::ANCHOR_RIGHT);
}

// The larger the booth, the more people stand at it.
void ExpoHall::DrawBooth(Graphics& g) {
    constexpr int32_t Left = 132, Company = 148, Right = 164; // hostesses, and the company's own man
    const auto draw = [&g](int32_t x, int32_t y, int32_t person) {
        Paint::DrawImage(g, Pictures::imgEvent, x, y, person, 196, 16, 31);
    };
    // Changes between 0 and 1 every six counts and so picks one of two neighbouring poses.
    const int32_t step = KeyState::KeyAnimeT / 6 % 2;
    const auto mascot = [&g, step](int32_t x, int32_t face, int32_t body, int32_t pose) {
        Paint::DrawHuman(g, x, 136, face, body, pose + step);
    };
    if (DexIndex > 0) {
        draw(112, 136, Company);
    }
    // A DexIndex of 0 leaves the booth empty, and 1 has only the company's man, who is drawn
    // above.
    switch (DexIndex) {
    case 2:
        mascot(82, 40, 23, 4);
        mascot(142, 40, 23, 8);
        break;
    case 3:
        draw(82, 137, Left);
        draw(142, 137, Right);
        break;
    case 4:
        mascot(76, 40, 23, 4);
        draw(94, 137, Left);
        draw(130, 137, Right);
        mascot(148, 32, 20, 8);
        break;
    }
}

void ExpoHall::DrawFarCrowd(Graphics& g) {
    if (GameDexTime > 19) {
        // The crowd appears at a count of 20 and changes its picture every 20 counts: at 20 it is
        // frame 1, at 40 frame 2, at 60 frame 0.
        const int32_t frame = GameDexTime / 20 % 3;
        for (int32_t x : {15, 45, 176, 206, 236}) {
            Paint::DrawImage(g, Pictures::imgEvent, x, 143, 189 + 15 * frame, 170, 15, 12);
        }
    }
}

void ExpoHall::DrawVisitors(Graphics& g) {
    // The visitors from the back to the front.
    Ints<32> order;
    for (int32_t i = 0; i < HumanDexMax; ++i) {
        int32_t place = i;
        // An insertion sort of the indices by Y. Only a smaller Y moves ahead, so visitors at the
        // same depth keep their order and don't flicker in front of each other. The array holds
        // 32, which HumanDexMax must not exceed.
        for (; place > 0 && HumanDexY[i] < HumanDexY[order[place - 1]]; --place) {
            order[place] = order[place - 1];
        }
        order[place] = i;
    }
    for (int32_t i = 0; i < HumanDexMax; ++i) {
        // Positions are kept in tenths of a pixel.
        const int32_t human = order[i], x = HumanDexX[human] / 10, y = HumanDexY[human] / 10;
        Paint::DrawHuman(g, x - 8, y - 30, HumanDexFaceG[human], HumanDexBodyG[human], HumanDexAnime[human]);
        if (HumanDexFukiIndex[human] >= 0 && HumanDexFukiTime[human] > 0) {
            --HumanDexFukiTime[human];
            // Balloons at odd spots stand 15 higher than those at even ones.
            OfficeView::DrawBalloon(g, x, y - 15 * (HumanDexSpot[human] % 2) - 36, HumanDexFukiIndex[human]);
        }
    }
}

} // namespace game
