#include "game/menus/ScreensForm.h"

#include <bit>

#include "framework/app/Canvas.h"
#include "framework/core/Config.h"
#include "framework/core/Log.h"
#include "framework/resources/SoundPlayer.h"
#include "game/menus/BackKey.h"
#include "game/menus/MainMenu.h"
#include "game/menus/Message.h"
#include "game/menus/Screens.h"
#include "game/menus/Training.h"
#include "game/saves/AppData.h"
#include "game/saves/Saves.h"
#include "game/screen/MainKeys.h"
#include "game/sim/EventQueue.h"
#include "game/sim/Tick.h"
#include "game/state/ScreenNumber.h"
#include "game/view/FormManager.h"
#include "game/view/GamePad.h"

namespace game {

using namespace pelta;

namespace {

// What fails costs its step, not the game.
void Try(void (*action)()) {
    try {
        action();
    } catch (const std::exception& error) {
        Log::Error(u"a screen's step", error);
    }
}

} // namespace

bool ScreensForm::Init() {
    MyFormBase::Init();
    ShowCaptions();
    return true;
}

bool ScreensForm::Update() {
    MyFormBase::Update();
    Animate();
    DropDiagonals();
    keys_.Update(Key);
    // Developers can be in a hurry.
    int32_t steps = Config::DEBUG && canvas_->CheckKeyState(Canvas::KEY_4) ? 8 : 1;
    do {
        if (!RestsArrow()) {
            Keys::Repeat(Key);
        }
        Step();
    } while (--steps > 0 && IsNeeded());
    ShowCaptions();
    formMan_->DrawAllForms();
    if (!IsNeeded()) {
        Keys::Forget(); // what closed the last screen doesn't act in the office
        Pop();
    }
    return true;
}

void ScreensForm::Step() {
    if (const Screen* screen = FindScreen(ModeForm); screen && screen->Step) {
        Try(screen->Step);
    }
    Try(Tick::EndStep);
    MainKeys::SoftKeyChange();
    if (ModeForm != 0 && !FindScreen(ModeForm)) {
        Log::Error(Text(u"no screen ", ModeForm));
        ModeForm = 0; // the player goes on in the office
    }
}

// Of these screens, only an event's ask something or tell news: they are left alone, and the save before the
// event counts.
void ScreensForm::RunToEnd() {
    constexpr int32_t Longest = 5000;     // steps
    SoundPlayer::GetInstance().Suspend(); // nobody is there to hear it
    const auto runs = [] { return IsLively() && !EventQueue::IsTelling() && !Saves::CanBeSuspended(); };
    for (int32_t step = 0; step < Longest && runs(); ++step) {
        KeyFlag = GameKey::Select;
        Key();
        Step();
    }
}

// Two arrows at once would move the cursor and turn the page. Neither acts before it is pressed again.
void ScreensForm::DropDiagonals() {
    constexpr int32_t Arrows = Canvas::KEY_UP | Canvas::KEY_DOWN | Canvas::KEY_LEFT | Canvas::KEY_RIGHT;
    if (std::popcount(uint32_t(canvas_->GetKeyState() & Arrows)) > 1) {
        canvas_->ClearKeyBuffer();
    }
}

bool ScreensForm::IsLively() {
    switch (ModeForm) {
    case ScreenNumber::Conversation:
    case ScreenNumber::Event:
    case ScreenNumber::LevelUp:
    case ScreenNumber::SoloWork:
    case ScreenNumber::FanChange:
        return true;
    case ScreenNumber::Training:
        return FormPageNow == Training::Result;
    default:
        return false;
    }
}

// An arrow that a finger holds on the key pad moves the cursor in every second step: fingers are slower to
// let go than keys.
bool ScreensForm::RestsArrow() {
    const auto touches = [this](int32_t arrow) { return Deref(pad_).CheckTouch(arrow); };
    const bool held = (StepX() != 0 || StepY() != 0) && !IsLively() && ModeForm != ScreenNumber::HowToPlay &&
                      (touches(GamePad::ID_UP) || touches(GamePad::ID_DOWN) || touches(GamePad::ID_LEFT) ||
                       touches(GamePad::ID_RIGHT));
    padArrowSteps_ = held ? padArrowSteps_ + 1 : 0;
    return held && padArrowSteps_ % 2 == 0;
}

// Most screens blink and move half as fast as the office.
void ScreensForm::Animate() const {
    if (ModeMenu == 1 || IsLively() || update_ % 2 == 0) {
        KeyAnimeT = (KeyAnimeT + 1) % 100'000;
    }
}

void ScreensForm::Key() {
    if (ModeForm == 0) {
        return MainMenu::Key();
    }
    const Screen* screen = FindScreen(ModeForm);
    if (screen && screen->Back == Screen::Closes && KeyFlag == GameKey::Back) {
        ModeForm = ModeMenu = 0;
        IgnoreHeldKey();
    } else if (screen) {
        screen->Key();
    }
}

void ScreensForm::ShowCaptions() {
    MainKeys::SoftKeyChange();
    if (GetLeftSoftLabel() != SoftLabel1 || GetRightSoftLabel() != SoftLabel2) {
        SetSoftLabel(SoftLabel1, SoftLabel2);
    }
}

bool ScreensForm::BeginsWithNo() const {
    return ModeForm == ScreenNumber::Message && Message::BeginsWithNo();
}

bool ScreensForm::ProcessBackKey() {
    BackKey::Press();
    return true;
}

void ScreensForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    if (!AppData::IsTopForm(*this)) {
        return; // a message takes its place
    }
    auto square = PushSquare(g);
    if (ModeMenu != 0) {
        MainMenu::Draw(g);
    }
    if (const Screen* screen = FindScreen(ModeForm)) {
        screen->Draw(g);
    }
}

} // namespace game
