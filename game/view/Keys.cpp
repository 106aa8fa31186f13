#include "game/view/Keys.h"

#include <bit>

#include "framework/app/Canvas.h"
#include "framework/core/Config.h"
#include "framework/core/Log.h"
#include "game/state/CursorState.h"
#include "game/state/DebugState.h"
#include "game/state/FlowState.h"
#include "game/state/GenreState.h"
#include "game/state/ScreenNumber.h"
#include "game/view/GameView.h"
#include "game/view/SurfaceManager.h"

namespace game {

using namespace pelta;

namespace {

// The number keys: in debug builds they are the developers' window's, else some are the arrows and select.
constexpr int32_t Digits = 0x3FF;

int32_t Flag(int32_t key) {
    if (Config::DEBUG && (key & Digits)) {
        return GameKey::None;
    }
    switch (key) {
    case Canvas::KEY_UP:
    case Canvas::KEY_2:
        return GameKey::Up;
    case Canvas::KEY_RIGHT:
    case Canvas::KEY_6:
        return GameKey::Right;
    case Canvas::KEY_DOWN:
    case Canvas::KEY_8:
        return GameKey::Down;
    case Canvas::KEY_LEFT:
    case Canvas::KEY_4:
        return GameKey::Left;
    case Canvas::KEY_SOFT1:
        return GameKey::LeftSoft;
    case Canvas::KEY_SOFT2:
        return GameKey::Back;
    case Canvas::KEY_SELECT:
    case Canvas::KEY_5:
        return GameKey::Select;
    default:
        return GameKey::None;
    }
}

// The key 4 hurries through stages and screens. It buys nothing.
int32_t Hurry() {
    constexpr int32_t Shop = 1;
    if (FlowState::ModeForm == ScreenNumber::ItemList && CursorState::FormPageNow == Shop) {
        return GameKey::Back;
    }
    const bool hasScreen = FlowState::ModeForm != 0 || FlowState::ModeMenu != 0;
    return hasScreen || FlowState::MainMode == MainScreen::Stage ? GameKey::Select : GameKey::None;
}

// The key 0 opens and closes the developers' window, and while its grid is shown, digits are entered there.
void PressDigit(int32_t digit) {
    using D = DebugState;
    int32_t& screen = FlowState::ModeForm;
    if (screen == D::WindowForm && D::DebugFormY == D::GridPage) {
        if (digit <= 5) {
            GenreState::KumiZyanruNaiyo[D::DebugKumiX][D::DebugKumiY + D::DebugKumiFormY] = int8_t(digit);
        }
    } else if (digit == 0 && screen == D::WindowForm) {
        screen = D::DebugBackForm;
    } else if (digit == 4) {
        Keys::Press(Hurry());
    } else if (digit == 0) {
        D::DebugBackForm = std::exchange(screen, D::WindowForm);
        D::DebugFormY = D::DebugStatusY = 0;
    }
}

} // namespace

void Keys::Update(Act act) {
    Canvas& canvas = Canvas::GetInstance();
    if (!Deref(SurfaceManager::view_).HasPages()) {
        canvas.CheckKeyPulse(Canvas::KEY_UP); // asks for the mouse wheel, which would press right and choose
    }
    if (std::exchange(clears_, canvas.GetKeyClears()) != canvas.GetKeyClears() && held_ != 0) {
        held_ = KeyPress = 0; // nobody let go of these keys: they were forgotten
    }
    // The back key comes as what it means here: a soft key, or what the form presses in its place.
    const int32_t now = canvas.GetKeyState() & ~Canvas::KEY_B_BACK;
    if (Config::DEBUG && (now & Canvas::KEY_4)) {
        held_ &= ~now; // in fast time, each step counts as a press
    }
    const int32_t changed = now ^ std::exchange(held_, now);
    for (uint32_t key = 1; key != 0; key <<= 1) {
        if (changed & now & int32_t(key)) {
            Press(Flag(int32_t(key)));
            if (Config::DEBUG && (key & Digits)) {
                PressDigit(std::countr_zero(key));
            }
            KeyPress = 1;
        } else if (changed & int32_t(key)) {
            Release(int32_t(key), act);
        }
    }
}

void Keys::Release(int32_t key, Act act) {
    KeyPress = 0;
    if (Flag(key) == GameKey::Select) {
        if (KeyNext107 == 0 && FlowState::PanelMode == 0) {
            KeyFlag = GameKey::SelectReleased;
            Run(act);
        }
        KeyNext107 = 0;
    }
}

void Keys::Repeat(Act act) {
    if (KeyFlag == GameKey::None || KeyFlag == GameKey::SelectReleased || FlowState::PanelMode != 0) {
        return;
    }
    ++KeyTime;
    if (KeyTime == 1 || (KeyTime >= 10 && (StepX() != 0 || StepY() != 0))) {
        ++KeyRunOK;
        Run(act);
    }
    if (KeyPress < 1 && KeyRunOK >= 1) {
        KeyFlag = GameKey::None;
        KeyTime = 0;
    }
}

void Keys::Press(int32_t flag) {
    KeyFlag = flag;
    KeyTime = KeyPress = KeyRunOK = 0;
    if (flag == GameKey::Select) {
        KeyNext107 = 0; // the release that wasn't to count may have gone with its screen
    }
}

void Keys::Forget() {
    Press(GameKey::None);
}

void Keys::Run(Act act) {
    try {
        act();
    } catch (const std::exception& error) {
        Log::Error(u"a key", error);
    }
}

} // namespace game
