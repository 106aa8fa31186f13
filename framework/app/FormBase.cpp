/*
 * Gives a screen its default behaviour and ties it to the form manager, which keeps the stack and
 * moves mode_ on through the screen's life. Pushing and popping are handed to the manager, and the
 * queries here read what it has set. Soft key captions and frame rates are only stored, for the
 * manager to use. Without a manager, Push, Pop and SetSoftLabel do nothing.
 */
#include "framework/app/FormBase.h"

#include "framework/app/Canvas.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/app/UIComponent.h"
#include "framework/core/ClassName.h"
#include "framework/core/Config.h"

namespace pelta {

String FormBase::ToString() const {
    return ClassName(*this);
}

bool FormBase::CheckMainWindow() const {
    // Under FRAMEWORK a screen has to override this to count as a window. One that doesn't takes
    // the back key for itself, as ProcessBackKey answers with the opposite.
    return !Config::FRAMEWORK;
}

bool FormBase::IsPushSoftLabel(StringView softlabel, int32_t key) {
    Canvas& canvas = Canvas::GetInstance();
    // A soft key counts only while it bears this caption, so the caller needn't know on which side
    // it is. A key of 0 stands for none.
    return (canvas.GetSoftLabelL() == softlabel && canvas.CheckKeyPulse(Canvas::KEY_SOFT1)) ||
           (canvas.GetSoftLabelR() == softlabel && canvas.CheckKeyPulse(Canvas::KEY_SOFT2)) ||
           (key != 0 && canvas.CheckKeyPulse(key));
}

void FormBase::Push(const std::shared_ptr<FormBase>& form) {
    if (formManager_) {
        formManager_->Push(shared_from_this(), form);
    }
}

void FormBase::Retire() {
    mode_ = FormManagerBase::MODE_FINISH;
    // Otherwise a form marked to come back would be initialised again after its Finish, instead of
    // leaving the stack.
    pushAgain_ = false;
}

void FormBase::Pop() {
    if (formManager_) {
        formManager_->Pop(shared_from_this());
    }
}

bool FormBase::IsAlive() const {
    return mode_ != FormManagerBase::MODE_INIT && mode_ != FormManagerBase::MODE_FINISH;
}
bool FormBase::CheckUsable() const {
    return formManager_ && mode_ != FormManagerBase::MODE_FINISH;
}

void FormBase::UpdateComponents() {
    constexpr bool FromLast = true;
    VisitComponents(
        [](UIComponent& component) {
            if (component.DisplayMode != DisplayModes::Float) {
                component.Update();
            }
        },
        FromLast);
}

void FormBase::DrawComponents(Graphics& g, int32_t beginLayer, int32_t lastLayer) {
    VisitComponents([&](UIComponent& component) {
        if (component.DisplayMode == DisplayModes::Form && component.Layer >= beginLayer &&
            component.Layer <= lastLayer) {
            component.Draw(g);
        }
    });
}

FormBase::ComponentList FormBase::FindComponents(const Match& match) const {
    // This already covers the screen's own floating components, which is why the loop leaves out
    // the screen itself: they would be found twice.
    ComponentList found = IComponentContainer::FindComponents(match);
    for (int32_t i = 0; formManager_ && i < formManager_->GetFormsNum(); i++) {
        const FormBase& form = *formManager_->GetForm(i);
        for (const ComponentPtr& component : form.Components()) {
            if (&form != this && component->DisplayMode == DisplayModes::Float && match(*component)) {
                found.push_back(component);
            }
        }
    }
    return found;
}

bool FormBase::TakesInput() {
    return formManager_ && formManager_->GetTopForm().get() == this;
}

void FormBase::SetSoftLabel(Caption left, Caption right, Caption third, Caption fourth) {
    // The captions are captured by reference and moved from, so the call has to be over before
    // this method returns. Whether the form is still usable is asked on the UI thread, where the
    // stack changes.
    IApplication::RunOnUiThread([&] {
        if (CheckUsable()) {
            softLabels_[0] = std::move(left);
            softLabels_[1] = std::move(right);
            softLabels_[2] = std::move(third);
            softLabels_[3] = std::move(fourth);
            formManager_->ShowSoftLabel();
        }
    });
}

void FormBase::SetFrameRate(int32_t frameRate, int32_t updateFrameRate, bool frameSkip) {
    auto rate = [](int32_t wanted) {
        // -1 leaves the rate to the manager. The range up to 1000 keeps 1000 / rate at 1 or more,
        // and UpdateCount divides by that.
        return wanted == -1 ? std::nullopt : std::optional(std::clamp(wanted, 1, 1000));
    };
    frameRate_ = rate(frameRate);
    // An update rate of -1 follows the other one: (30, -1) gives 30 for both.
    updateFrameRate_ = rate(updateFrameRate == -1 ? frameRate : updateFrameRate);
    frameSkip_ = frameSkip;
}

} // namespace pelta
