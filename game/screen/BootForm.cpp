#include "game/screen/BootForm.h"

#include "framework/app/Dialog.h"
#include "framework/app/DialogForm.h"
#include "framework/app/IApplication.h"
#include "framework/resources/SoundPlayer.h"
#include "game/state/AppData.h"

namespace game {

using namespace pelta;

bool BootForm::Init() {
    MyFormBase::Init();
    if (!apdat_->LoadSystem()) {
        apdat_->SaveSystem(); // a device that refuses to store anything says so now
    }
    apdat_->ApplyLevel(SoundPlayer::TYPE_BGM);
    apdat_->ApplyLevel(SoundPlayer::TYPE_SE);
    IApplication::SetOrientation(apdat_->sysSave_.ints[AppData::SYSSAVEI_SCREEN_ORIENTATION]);
    IApplication::SetScreenLimit(true);
    return true;
}

// It comes again whenever the question was answered.
bool BootForm::Update() {
    MyFormBase::Update();
    auto answer = [self = shared_from_this()](int32_t button) {
        if (button == ui::Dialog::BUTTON_YES) {
            self->Pop();
        }
    };
    Push(std::make_shared<DialogForm>(ui::Dialog::DIALOG_YESNO, u"確認", u"ゲームを終了します",
                                      std::vector<String>(), false, answer));
    return true;
}

} // namespace game
