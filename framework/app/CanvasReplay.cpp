// Pictures of the screen, and the mouse of a recorded run.
#include "framework/app/Canvas.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/core/ActionReplay.h"
#include "platform/engine/Input.h"
#include "platform/engine/Screen.h"

namespace pelta {
namespace {

using platform::Input;
using platform::Mouse;

// What the mouse does in this step, and whether a picture is taken.
struct Step {
    Mouse mouse;
    bool capture;
};

// None: the replay is over.
std::optional<Step> NextStep(bool capture) {
    if (ActionReplay::CurrentMode() == ActionReplay::Modes::Record) {
        ActionReplay::Push(capture);
    }
    if (const auto played = ActionReplay::Pop()) {
        const auto& [x, y, z] = played->position_;
        return Step{{x, y, played->wheel_, played->button_, played->buttonDown_, played->buttonUp_},
                    ActionReplay::CaptureEnable() ? played->capture_ : capture};
    }
    if (ActionReplay::EndsWithReplay()) {
        return std::nullopt;
    }
    return Step{Input::RealMouse(), capture};
}

void TakePicture(FormManagerBase& forms) {
    constexpr int32_t Width = 1280, Height = 720; // a size that a console's store asks for
    const bool fits = platform::Screen::Width() == Width && platform::Screen::Height() == Height;
    forms.Capture(nullptr, fits ? std::vector<String>{u"1280:720,_1280_720_switch"} : std::vector<String>(),
                  nullptr, false, true);
}

} // namespace

// While a run is recorded, the mouse changes only here, once in each step, because it will do so in the
// replay. Developers who pause the game have the mouse for themselves.
void Canvas::FollowReplay() {
    FormManagerBase* forms = FormManagerBase::GetInstance();
    if (!forms || forms->IsCapturing()) {
        return;
    }
    bool capture = std::exchange(captureStart_, false);
    if (capture) {
        forms->SetPause(false);
    }
    if (ActionReplay::CurrentMode() != ActionReplay::Modes::None) {
        const auto step = forms->IsPause() ? Step{Input::RealMouse(), capture} : NextStep(capture);
        if (!step) {
            Deref(IApplication::GetCurrentApp()).Terminate();
            return;
        }
        Input::LeadMouse(step->mouse);
        capture = step->capture;
    }
    if (capture) {
        TakePicture(*forms);
    }
}

} // namespace pelta
