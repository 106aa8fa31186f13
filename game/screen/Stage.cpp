/*
 * Draws the stage for the year's awards or a console's presentation, from state that is set
 * elsewhere. Stage::Draw paints from back to front: black view, stage picture, heading, award, the
 * presenter's words, then the console. Drawing also moves the scene on: DexPanelTime,
 * HardHappyouOpen, HardHappyouHand and the roulette's index change here, so a second call in one
 * frame would speed the show up.
 */
#include "game/screen/Stage.h"

#include <algorithm>

#include "framework/core/JRandom.h"
#include "framework/core/StringUtil.h"
#include "game/sim/ConsoleMarket.h"
#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "game/state/GameState.h"
#include "game/view/KeptText.h"
#include "game/view/Paint.h"
#include "game/view/Square.h"

namespace game {

using namespace pelta;

namespace {

constexpr StringView AwardNames[] = {u"ﾃﾞｻﾞｲﾝ賞", u"音楽賞", u"ｸｿｹﾞｰﾑ賞", u"準ｸﾞﾗﾝﾌﾟﾘ", u"ｸﾞﾗﾝﾌﾟﾘ"};

void DrawCentred(Graphics& g, StringView text, int32_t top) {
    g.DrawText(text, 2, float(top), 236, Graphics::ANCHOR_CENTER);
}

// A text on the stage's screen, inside its frame.
void DrawOnScreen(Graphics& g, StringView text, int32_t top) {
    constexpr int32_t Left = 55, Width = 129;
    g.DrawText(text, Left, float(top), Width, Graphics::ANCHOR_CENTER);
}

// Caps the upper end only, so callers can pass a frame count times a step and let it run on: 20 a
// frame is full white from frame 13.
void SetGrey(Graphics& g, int32_t light) {
    light = std::min(light, 255);
    g.SetColor(light, light, light);
}

// A title in its brackets.
String Quoted(StringView title) {
    return Language::LT(u"『<0>』", title);
}

} // namespace

void Stage::Draw(Graphics& g) {
    const Square square = Square::Get();
    square.OriginMiddle(g);
    // The origin is the square's corner, so the view's corner lies at negative coordinates: in a
    // view of 320 by 400 the fill begins at -40, -80.
    g.FillRect(float(-square.X()), float(-square.Y()), float(square.ViewWidth), float(square.ViewHeight),
               Graphics::BLACK);
    Paint::DrawImage(g, Pictures::imgEvent, 0, 35, 0, 0, 240, 170);
    DrawTitle(g);
    if (DexPanelMode > 0) {
        DrawAward(g);
    }
    DrawSpeech(g);
    // Comes after DrawAward and fills the same part of the stage, so an award's titles can be seen
    // only while HardHappyouOpen is 0.
    DrawConsole(g);
    // "Go on" blinks once the player can.
    if (FormTime > 6 && (FormTime - 7) / 8 % 2 == 0) {
        Paint::DrawImage(g, Pictures::imgMain, 224, 230, 60, 4, 6, 3);
    }
    g.SetOrigin(0, 0);
    GameView::AddTouch(GameView::ID_KEYCLICK);
}

void Stage::DrawTitle(Graphics& g) {
    static KeptText award;
    g.SetColor(Graphics::WHITE);
    if (IsAward()) {
        const int32_t year = ClockState::Year();
        const String& title =
            award.Get({year}, [year] { return Language::LT(u"第 <0>回 日本ゲーム躍進大賞", year); });
        DrawCentred(g, title, 12);
    } else {
        const String& maker = ConsoleMarket::MakerName(HardMaker[HardIndex]);
        // The sentence is translated with its placeholder still in it, and the maker's name goes
        // in afterwards.
        DrawCentred(g, StringUtil::Replace(Language::LT(u"<0> 新ハード発表会"), u"<0>", maker), 12);
    }
}

void Stage::DrawAward(Graphics& g) {
    enum { Names = 2, Winner = 3 };
    const StringView name = At(AwardNames, DexTaisyoMode);
    const int32_t half = g.StringWidth(name) / 2;
    const int32_t trophy = DexTaisyoMode == GrandPrize ? 0 : DexTaisyoMode == WorstGame ? 32 : 16;
    // The name is centred on 120, and each trophy keeps 6 pixels away from it. A name 60 wide
    // covers 90 to 150, with trophies at 68 to 84 and 156 to 172.
    Paint::DrawImage(g, Pictures::imgMain2, 98 - half, 58, trophy, 176, 16, 17);
    Paint::DrawImage(g, Pictures::imgMain2, 126 + half, 58, trophy, 176, 16, 17);
    DrawCentred(g, name, 62);

    if (DexPanelMode == Names) {
        // Between draws the index stays, so a title stands for at least four frames. The roulette
        // needs one entry or more to draw from.
        if (FormTime % 4 == 0 && TaisyoCorpMax > 0) {
            // The roulette is none of the game's own chances: what is drawn must not change what happens.
            static JRandom roulette;
            DexRndIndex = roulette.NextInt(TaisyoCorpMax);
        }
        DrawOnScreen(g, Quoted(TaisyoCorpName[DexRndIndex]), 82);
    } else if (DexPanelMode >= Winner) {
        ++DexPanelTime;
        DrawWinner(g);
    }
}

void Stage::DrawWinner(Graphics& g) {
    // A negative number is the complement of a row in the TaisyoCorp lists: -1 is row 0, -3 is row
    // 2. Zero and above are the player's own games.
    const int32_t game = DexZyusyoGame[DexTaisyoMode];
    SetGrey(g, 20 * DexPanelTime);
    DrawOnScreen(g, Quoted(game < 0 ? TaisyoCorpName[~game] : GameState::GameTitle[game]), 82);
    DrawOnScreen(g, game < 0 ? TaisyoCorpMaker[~game] : CompanyState::KaishaName, 102);
}

// The presenter's words, under the stage.
void Stage::DrawSpeech(Graphics& g) {
    constexpr StringView Break = u"<br>";
    constexpr int32_t LineStep = 15;
    SetGrey(g, 26 * FormTime);
    StringView rest = HardHappyouMemo;
    // A single line stands at 216; two stand at 209 and 224, about the same middle.
    int32_t y = rest.find(Break) == rest.npos ? 216 : 209;
    for (;; y += LineStep) {
        const size_t end = rest.find(Break);
        DrawCentred(g, rest.substr(0, end), y);
        if (end == rest.npos) {
            break;
        }
        rest.remove_prefix(end + Break.size());
    }
}

// The screen on the stage grows light, and the console appears on it.
void Stage::DrawConsole(Graphics& g) {
    constexpr int32_t Points = 6, Appears = 12, Light = 14;
    if (HardHappyouOpen > 0) {
        // Set to 1 from outside, the counter is 2 in the first frame, whose red is 30 + 225 * 2 /
        // 14 = 62. The hand changes at 6, the console appears at 12 and the light is full at 14;
        // the counter itself runs on.
        ++HardHappyouOpen;
        const int32_t step = std::min(HardHappyouOpen, Light);
        g.SetColor(30 + 225 * step / Light, 30 + 216 * step / Light, 30 + 211 * step / Light);
        Paint::FillRect(g, 53, 44, 133, 86);
        if (HardHappyouOpen >= Appears) {
            Paint::DrawImage(g, Paint::Hardware(HardGraph[HardIndex]), 79, 55, 0, 0, 80, 64);
        }
    }
    if (HardHappyouOpen == Points) {
        HardHappyouHand = 1;
    }
    if (HardHappyouHand == 1) {
        Paint::DrawImage(g, Pictures::imgEvent, 158, 112, 17, 170, 26, 24);
    } else {
        Paint::DrawImage(g, Pictures::imgEvent, 167, 112, 0, 170, 17, 24);
    }
}

} // namespace game
