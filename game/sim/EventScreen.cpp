/*
 * Opens the screen on which an event is told. Show adds a sound for good or bad news and passes on
 * to ShowQuietly, which fills the pages, sets the picture and the form to return to, and only then
 * switches the form.
 */
#include "game/sim/EventScreen.h"

#include "game/media/Pictures.h"
#include "game/media/Sounds.h"
#include "game/sim/Talk.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"
#include "game/state/ScreenNumber.h"

namespace game {

void EventScreen::Show(pelta::StringView text, int32_t picture) {
    if (picture == GoodNews || picture == BadNews) {
        Sounds::SoundPlay(Sounds::Effect, picture == GoodNews ? Sounds::GoodNews : Sounds::BadNews);
    }
    ShowQuietly(text, picture);
}

void EventScreen::ShowQuietly(pelta::StringView text, int32_t picture) {
    Talk::FillPages(text, ScreenNumber::Office, 16, 3, false);
    SetPicture(picture);
    EventModoriForm = ScreenNumber::Office;
    Open(ScreenNumber::Event);
}

void EventScreen::SetPicture(int32_t picture) {
    EventGraphic = picture;
    Pictures::ShowEvent(picture);
}

void EventScreen::Open(int32_t screen) {
    // Clears the pressed key before the form changes, so that the new screen starts without it.
    KeyState::KeyPress = 0;
    FlowState::ModeForm = screen;
}

} // namespace game
