/*
 * Shows the running project in one of three forms, which KikakuMode decides: a contract with its
 * targets, a game in development, or a finished game. StatusX holds the button under the cursor,
 * and Select acts by both the button and the mode. The left button gives up a game in development
 * but renames a finished one; the other one ships. Renaming and shipping both need the game's row
 * in GameIndex, which FinishedGame looks up.
 */
#include "game/menus/ProjectInfo.h"

#include <algorithm>

#include "framework/graphics/Graphics.h"
#include "game/menus/GenreChoice.h"
#include "game/menus/Message.h"
#include "game/menus/StaffPaint.h"
#include "game/screen/Counters.h"
#include "game/screen/NamePanel.h"
#include "game/sim/EventScreen.h"
#include "game/sim/Release.h"
#include "game/sim/Talk.h"
#include "game/state/ConsoleState.h"
#include "game/state/ScreenNumber.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;
using Look = StaffPaint;

namespace {

// In the order of KikakuPara, with the bugs last, so one index serves for both.
constexpr StringView values[] = {u"おもしろさ", u"独創性", u"ｸﾞﾗﾌｨｯｸ", u"ｻｳﾝﾄﾞ", u"ﾊﾞｸﾞ"};

// All digits, with the ones at x.
void DrawNumber(Graphics& g, int32_t number, int32_t x, int32_t y, int32_t row = Counters::Black) {
    // The loop runs at least once, so that 0 is drawn as a digit. 42 at 207 puts the 2 at 207 and
    // the 4 at 198. The number must not be negative, as its digits choose the place in the
    // picture.
    do {
        Look::DrawImage(g, Pictures::imgMain, x, y, number % 10 * 10, row, 10, 11);
        number /= 10;
        x -= 9;
    } while (number > 0);
}

} // namespace

void ProjectInfo::Key() {
    switch (KeyFlag) {
    case GameKey::Right:
    case GameKey::Left:
        StatusX = 1 - StatusX;
        break;
    case GameKey::Back:
        // Back doesn't put a finished game aside.
        if (KikakuMode != Project::FinishedGame) {
            ModeForm = ScreenNumber::Office;
        }
        break;
    case GameKey::Select:
        return Select();
    case GameKey::SelectReleased: // the name panel would take the key's release for its own
        if (KikakuMode == Project::FinishedGame && StatusX == LeftButton) {
            GameIndex = FinishedGame();
            NamePanel::Open(NamePanel::Game);
        }
        break;
    }
}

void ProjectInfo::Select() {
    if (KikakuMode == Project::FinishedGame) {
        // The left button does nothing yet, as renaming waits for the key's release in Key.
        return StatusX == ShipButton ? ShipFinished() : void();
    }
    // A contract can neither be given up nor shipped from here.
    if (KikakuMode == Project::Contract) {
        return;
    }
    if (StatusX == LeftButton) {
        Message::Ask(Message::GiveUpProject, Number, 1);
    } else if (KikakuMode == Project::BugRemoval) {
        // While bugs are being removed the game can be shipped, but only after a question; before
        // that the player is just told that it isn't complete.
        Message::Ask(Message::ShipWithBugs, Number, 0);
    } else {
        Talk::AddKaiwa(Talk::Say(u"まだ完成してないので出荷できません。"), Number);
    }
}

// A finished game has a row, but counts as a game of the company only from its release on.
int32_t ProjectInfo::FinishedGame() {
    // With GameEnabled at 1, 1, 0 this gives row 2. Call it only while a finished game waits:
    // without a 0 the result lies behind the last row.
    return int32_t(std::ranges::find(GameEnabled, 0) - GameEnabled.begin());
}

void ProjectInfo::ShipFinished() {
    if (!Release::HasFreeSlot()) { // the game waits in the office until another one's sale ends
        return Talk::AddKaiwa(Talk::Say(u"お店の棚が我が社のゲームでいっぱいです。/"
                                        u"どれかの販売が終わったら、あらためて出荷しましょう。"),
                              ScreenNumber::Office);
    }
    // Looked up before the release, because the game is found by not being released yet.
    GameIndex = FinishedGame();
    Release::ReleaseProject();
    FormTime = FormTime2 = 0;
    Pictures::ShowEvent(EventScreen::Magazine);
    ModeForm = ScreenNumber::MagazineReview;
}

void ProjectInfo::Draw(Graphics& g) {
    Look::DrawWindow(g, 220, 170, 11, Title());
    Look::DrawBox(g, 17, 85, 223, 195);
    // A contract has its own sheet, without a console, a subject or buttons.
    if (KikakuMode == Project::Contract) {
        return DrawContract(g);
    }
    Look::Centred(g, Ink::Text, Headline(), 20, 70, 200, 12);
    // Without a picture for the console its place stays empty.
    if (const Paint::Picture& console = Look::Hardware(ConsoleState::HardGraph[KikakuHard])) {
        g.DrawImage(console, 26, 92);
    }
    DrawSubject(g);
    DrawValues(g);
    DrawButtons(g);
}

String ProjectInfo::Title() {
    if (KikakuMode == Project::Contract) {
        return Talk::Say(u"受注開発中");
    }
    if (KikakuMode != Project::FinishedGame) {
        return Talk::Say(u"開発中のｹﾞｰﾑ情報");
    }
    // A KikakuSeries of -1 means that the game has no predecessor, so it must not be used as an
    // index then.
    return KikakuSeries == -1 ? Talk::Say(u"ゲームソフトが完成")
                              : Talk::Say(u"<0>の続編が完成", GameTitle[KikakuSeries]);
}

String ProjectInfo::Headline() {
    const String console = Talk::Say(ConsoleState::HardName[KikakuHard]);
    if (KikakuMode == Project::FinishedGame) {
        // Only a finished game has a title of its own; until then the headline calls it new or
        // names its predecessor.
        return console + (Language::Japanese() ? u" " : u": ") + Talk::Say(u"<0>", GameTitle[FinishedGame()]);
    }
    return console +
           (KikakuSeries == -1 ? Talk::Say(u" 新作ｹﾞｰﾑ") : Talk::Say(u" <0>の続編", GameTitle[KikakuSeries]));
}

void ProjectInfo::DrawButtons(Graphics& g) {
    constexpr int32_t Y = 197, Width = 64, Step = 72;
    const bool finished = KikakuMode == Project::FinishedGame;
    // The buttons begin at 52 and 124, each 64 wide, so 8 pixels lie between them. The highlight
    // is filled first and the labels go over it.
    const int32_t x = 52 + Step * StatusX;
    Look::Fill(g, Ink::Highlight, x, Y, Width, 14);
    Look::Centred(g, finished ? Ink::Text : Ink::Less, finished ? u"ﾀｲﾄﾙ変更" : u"開発中止", 52, Y, Width,
                  14);
    Look::Centred(g, Ink::Text, u"出荷する", 52 + Step, Y, Width, 14);
    Look::DrawHand(g, x + Width - 2 - KeyAnimeT / 3 % 2, Y + 3);
    for (const int32_t button : {LeftButton, ShipButton}) {
        GameView::AddTouch(g, GameView::ID_DLGSEL, 52 + Step * button, Y, Width, 14,
                           GameView::VALUE_STATUSX | button);
    }
}

void ProjectInfo::DrawContract(Graphics& g) {
    Look::Line(g, Ink::Label, AnkenName[ZyuchuAnken[KikakuZyuchu]], 120, 82, Paint::CentredAt);
    int32_t y = 97;
    for (int32_t para = 0; para < 4; ++para) {
        // Parameters without a target are left out and take no space. This also keeps the division
        // by the target in DrawTarget from meeting a zero.
        if (ZyuchuPara[KikakuZyuchu][para] > 0) {
            DrawTarget(g, para, y);
            y += 34;
        }
    }
    Look::Line(g, Ink::Text, Talk::Say(u"残り納期 <0>週", ZyuchuSimekiri[KikakuZyuchu]), 120, 188,
               Paint::CentredAt);
    Look::Line(g, Ink::Label, u"受注開発は中止できません", 120, 210, Paint::CentredAt);
}

void ProjectInfo::DrawTarget(Graphics& g, int32_t para, int32_t y) {
    const int32_t done = KikakuPara[para], needed = ZyuchuPara[KikakuZyuchu][para];
    const int32_t numbers = y + 22;
    Look::DrawParameter(g, para, 26, y);
    Look::Box(g, Ink::Text, values[para], 46, y + 4, 60, 12);
    Look::Line(g, Ink::Label, u"残り工程", 110, y + 16);
    DrawNumber(g, done, 98, numbers);
    Look::DrawImage(g, Pictures::imgMain, 108, numbers, 109, 116, 11, 11); // a slash
    // The place of the ones depends on the length, so that the number begins at 119, right behind
    // the slash: 120 has three digits, and its ones go to 110 + 27 = 137.
    DrawNumber(g, needed, 110 + 9 * Counters::Length(needed), numbers);
    // As a percentage: 30 of 120 gives 25.
    Look::DrawProgress(g, done * 100 / needed, 158, numbers + 1);
}

void ProjectInfo::DrawValues(Graphics& g) {
    constexpr int32_t IconX = 117, NameX = 139, OnesX = 207, Gap = 5;
    const int32_t most = *std::max_element(KikakuPara.begin(), KikakuPara.begin() + Project::Bugs + 1);
    // The longest number sets the room for all the names, so that they share one font size: 125
    // begins at 207 - 18 = 189 and leaves 189 - 5 - 139 = 45.
    const int32_t numbers = OnesX - 9 * (Counters::Length(most) - 1), room = numbers - Gap - NameX;
    const auto font = Look::PushCommonFont(g, values, 12, room);
    for (int32_t para = 0; para <= Project::Bugs; ++para) {
        const int32_t y = 100 + 19 * para, value = KikakuPara[para];
        Look::DrawParameter(g, para, IconX, y - 5);
        // In a finished game a new record shows "new" and the name in turn, ten counts each.
        if (KikakuMode == Project::FinishedGame && NewParaBest[para] == 1 && KeyAnimeT / 10 % 2 == 0) {
            constexpr int32_t Width = 49; // of "new", which ends where the number begins
            // Moves left of the names' edge when the number is long: four digits begin at 180, so
            // the picture starts at 131.
            Look::DrawImage(g, Pictures::imgMain, std::min(NameX, numbers - Width), y - 1, 0, 125, Width, 12);
        } else {
            Look::Box(g, Ink::Label, values[para], NameX, y - 1, room, 12);
        }
        DrawNumber(g, value, OnesX, y, para == Project::Bugs ? Counters::Red : Counters::Black);
    }
}

void ProjectInfo::DrawSubject(Graphics& g) {
    constexpr int32_t Brown = int32_t(0xFF72330F);
    GenreChoice::DrawGenreIcon(g, 26, 158);
    // The names end at 114, just before the icons of the values at 117.
    Look::Box(g, Brown, GenreState::ZyanruName[KikakuZyanru], 44, 159, 70, 12);
    GenreChoice::DrawContentIcon(g, 26, 174);
    Look::Box(g, Brown, GenreState::NaiyoName[KikakuNaiyo], 44, 175, 70, 12);
}

} // namespace game
