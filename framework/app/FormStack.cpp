// Which forms are on the stack.
#include "framework/app/Canvas.h"
#include "framework/app/DialogForm.h"
#include "framework/app/FepPanel.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/core/ActionReplay.h"
#include "framework/core/ClassName.h"
#include "framework/core/Types.h"
#include "framework/online/PeltaBase.h"

namespace pelta {

FormManagerBase::FormPtr FormManagerBase::GetForm(int32_t index) const {
    return At(formStack_, index);
}

int32_t FormManagerBase::GetFormIndex(const FormBase& form) const {
    auto found = std::find_if(formStack_.begin(), formStack_.end(),
                              [&](const FormPtr& other) { return other.get() == &form; });
    return found == formStack_.end() ? -1 : int32_t(found - formStack_.begin());
}

FormManagerBase::FormPtr FormManagerBase::GetLastingForm() const {
    // Popped forms stay on the stack until a step finishes them, so the search runs from the top
    // down and passes over those in MODE_FINISH.
    auto found = std::find_if(formStack_.rbegin(), formStack_.rend(),
                              [](const FormPtr& form) { return form->mode_ != MODE_FINISH; });
    return found == formStack_.rend() ? nullptr : *found;
}

void FormManagerBase::ShowSoftLabel() {
    static const FormBase::Caption none[4] = {u"", u"", std::nullopt, std::nullopt};
    // Under a loading screen or an open FepPanel, and without a lasting form, the captions of
    // `none` replace those of the form.
    FormPtr form = loading_ || FepPanel::Current() ? nullptr : GetLastingForm();
    const FormBase::Caption* labels = form ? form->softLabels_ : none;
    Canvas::GetInstance().SetSoftLabel(labels[0], labels[1], labels[2], labels[3]);
}

void FormManagerBase::Push(const FormPtr& position, const FormPtr& form, bool before) {
    Deref(form);
    IApplication::RunOnUiThread([&] {
        if (termination_) {
            return;
        }
        // Erasing comes before the anchor is looked up, since it shifts the indices. With A, B, C
        // on the stack, pushing B after C leaves A, C, finds C at 1 and inserts at 2: A, C, B. A
        // form that was there keeps its mode, so it isn't initialised again.
        bool there = std::erase(formStack_, form) > 0;
        if (!there) {
            form->mode_ = MODE_INIT;
        }
        form->pushAgain_ = there && form->mode_ == MODE_FINISH;
        int32_t anchor = position && position->IsAlive() ? GetFormIndex(*position) : -1;
        // Without a living anchor on the stack, `before` puts the form at the bottom (-1 becomes
        // 0), otherwise it goes on top.
        int32_t index = before ? std::max(anchor, 0) : anchor == -1 ? GetFormsNum() : anchor + 1;
        formStack_.insert(formStack_.begin() + index, form);
        form->formManager_ = this;
        drawall_ = true;
        ShowSoftLabel();
    });
}

void FormManagerBase::Pop(const FormPtr& form) {
    IApplication::RunOnUiThread([&] {
        FormPtr popped = form ? form : GetTopForm();
        if (!popped || formStack_.empty()) {
            return;
        }
        popped->Retire();
        drawall_ = true;
        ShowSoftLabel();
        // The uncovered form may already have been updated in this step. Going back to
        // MODE_PREUPDATE lets it take keys and touches before its next update; a form still in
        // MODE_INIT is left to be initialised.
        if (FormPtr next = GetLastingForm(); next && next->mode_ == MODE_DRAW) {
            next->mode_ = MODE_PREUPDATE;
        }
    });
}

void FormManagerBase::Move(const FormPtr& form, bool top) {
    IApplication::RunOnUiThread([&] {
        // The count keeps a form that isn't on the stack from being added here.
        if (std::erase(formStack_, form) > 0) {
            formStack_.insert(top ? formStack_.end() : formStack_.begin(), form);
            drawall_ = true;
            ShowSoftLabel();
        }
    });
}

void FormManagerBase::ChangeCurrentForm(const FormPtr& form, bool async) {
    Deref(form);
    IApplication::RunOnUiThread([&] {
        if (termination_) {
            return;
        }
        if (const String name = ClassName(*form); name.find(u"Boot") == name.npos) {
            ActionReplay::Start(name);
        }
        asyncChange_ = async;
        // `current` has to be read before the erase, after which another form would be on top.
        // Erasing also keeps the form out of the loop that retires the others.
        bool current = GetCurrentForm() == form, there = std::erase(formStack_, form) > 0;
        for (const FormPtr& other : formStack_) {
            other->Retire();
        }
        if (current && form->mode_ != MODE_FINISH) {
            form->mode_ = MODE_INIT; // the form begins anew
        }
        // Put back so that Push finds it on the stack: it then keeps its mode, and one still in
        // MODE_FINISH gets `pushAgain_`. Left out, it would count as new and go to MODE_INIT.
        if (there) {
            formStack_.push_back(form);
        }
        Push(form);
        // A screen that comes back is part of the game, or not, as it was at first.
        PeltaBase& client = PeltaBase::GetInstance();
        if (!form->isGame_) {
            form->isGame_ = client.IsGamePlaying();
        }
        client.SetGameState(*form->isGame_);
    });
}

void FormManagerBase::RemoveAllForms() {
    IApplication::RunOnUiThread([this] {
        for (const FormPtr& form : formStack_) {
            if (!std::dynamic_pointer_cast<DialogForm>(form)) {
                form->Retire();
            }
        }
    });
}

void FormManagerBase::RemoveAllDialogs() {
    IApplication::RunOnUiThread([this] {
        // Runs from the top down to the first main window. With three forms `i` takes 2 and 1, so
        // the bottom form is never popped.
        for (size_t i = formStack_.size(); i-- > 1 && !formStack_[i]->CheckMainWindow();) {
            formStack_[i]->Pop();
        }
    });
}

} // namespace pelta
