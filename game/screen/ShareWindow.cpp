/*
 * Offers to take a picture of the game: the factory prepares the question, Update starts the
 * capture after a yes, and Draw shows the window with its moving figure.
 */
#include "game/screen/ShareWindow.h"

#include "framework/text/TextLayout.h"
#include "game/media/Resources.h"
#include "game/saves/AppData.h"
#include "game/screen/GameForm.h"
#include "game/view/FormManager.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

std::shared_ptr<ShareWindow> ShareWindow::MakeShareWindow(int32_t type) {
    auto window = std::make_shared<ShareWindow>();
    window->InitDialog(u"この画面を撮影して\nTwitterやfacebookで\n自慢できるよ！", u"はい\tいいえ");
    // Begins on the second button, the no.
    window->select_ = 1;
    window->type_ = type;
    return window;
}

bool ShareWindow::Update() {
    SubForm::Update();
    // 0 is the first button, the yes. With any other result nothing is captured.
    if (result_ == 0) {
        AppData::PopAllSubForms(); // the picture shows the game without them
        GameForm::CaptureMode(type_);
    }
    return true;
}

void ShareWindow::Draw(Graphics& g) {
    constexpr int32_t Cameraman = 0;
    MyFormBase::Draw(g);
    auto square = PushSquare(g);
    Paint::DrawWindow(g, 200, 125, 0, u"メッセージ");
    Paint::DrawBox(g, 26, 83, 213, 156);
    // The width of 187 is that of the box, from 26 to 213. In languages other than Japanese the
    // text begins 6 pixels further left.
    TextLayout::Draw(g, text_, Jp() ? 26 : 20, 90, 187, 58, Graphics::GetColorOfRGB(37, 35, 54), 6,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    Resources::DrawSeb(Resources::resGame_, g, Cameraman, 180, 123, formMan_->loopCounter_ / 5);
    DrawButtons(g, 161);
}

} // namespace game
