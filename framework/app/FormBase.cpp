#include "framework/app/FormBase.h"

#include "framework/app/Config.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/graphics/Canvas.h"

namespace pelta {

bool FormBase::CheckMainWindow() const {
    return !Config::FRAMEWORK;
}

void FormBase::Push(const std::shared_ptr<FormBase>& form) {
    if (formManager_) {
        formManager_->Push(shared_from_this(), form);
    }
}

void FormBase::Retire() {
    mode_ = FormManagerBase::MODE_FINISH;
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

void FormBase::SetSoftLabel(Caption left, Caption right, Caption third, Caption fourth) {
    IApplication::RunOnUiThread([&] {
        if (CheckUsable()) {
            softLabels_[0] = std::move(left);
            softLabels_[1] = std::move(right);
            softLabels_[2] = std::move(third);
            softLabels_[3] = std::move(fourth);
            Canvas::GetInstance().SetSoftLabel(softLabels_[0], softLabels_[1], softLabels_[2],
                                               softLabels_[3]);
        }
    });
}

void FormBase::SetFrameRate(int32_t frameRate, int32_t updateFrameRate, bool frameSkip) {
    auto rate = [](int32_t wanted) {
        return wanted == -1 ? std::nullopt : std::optional(std::clamp(wanted, 1, 1000));
    };
    frameRate_ = rate(frameRate);
    updateFrameRate_ = rate(updateFrameRate == -1 ? frameRate : updateFrameRate);
    frameSkip_ = frameSkip;
}

} // namespace pelta
