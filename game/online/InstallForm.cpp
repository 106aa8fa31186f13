/*
 * Takes the player through the account server's bonus: fetch a code, open the bonus page with it,
 * and after the player's return fetch the bonus and apply it. Each step is a form of its own type,
 * and Update calls Step until the step has started work_ or popped the form. Requests run on the
 * worker of work_, the bonus state is changed on the UI thread. The page form tells the waiting
 * form by the static isPageOpen_ whether there is a page to come back from.
 */
#include "game/online/InstallForm.h"

#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/bridge/WebBox.h"
#include "framework/core/Config.h"
#include "framework/core/Exception.h"
#include "framework/core/JCalendar.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/core/URLEncoder.h"
#include "framework/core/UiThread.h"
#include "framework/online/PeltaBase.h"
#include "framework/storage/Encrypter.h"
#include "game/online/AccountServer.h"
#include "game/online/LoginForm.h"
#include "game/online/MyInstall.h"
#include "game/view/FormManager.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

namespace {

// What both the page and the bonus are asked for with.
String Query(StringView code) {
    // Begins with the question mark, so the path before it must carry no query of its own. The
    // code is escaped, as it may hold characters that mean something in a URL.
    return Text(u"?code=", URLEncoder::Encode(code),
                PeltaBase::MakeQuery(u"tmzone", JTimeZone::GetDefault().GetID()),
                PeltaBase::MakeQuery(u"_lh", Language::GetLanguageCode()));
}

String FetchCode(const Bytes& installData) {
    const String code =
        JString::New(AccountServer::Connect(u"recv_app_data/oneTimePassword.php?tmtyp=1", installData));
    // An empty answer becomes an exception, so that no page is asked for without a code; the work
    // ends and Update pops the form.
    if (code.empty()) {
        throw IOException(u"There is no code for the bonus.");
    }
    return code;
}

// "number|text|item"; nothing when there is no bonus.
std::optional<BonusItem> FetchBonus(StringView code, const Bytes& installData) {
    const String reply =
        JString::New(AccountServer::Connect(u"recv_app_data/getBonus.php" + Query(code), installData));
    if (reply.empty()) {
        return std::nullopt;
    }
    const std::vector<String> fields = StringUtil::Split(reply, u"|");
    // Only the third field counts: of "1|text|QUJD" it is QUJD, which decodes to the bytes of ABC.
    // If it can't be decoded, Read gets empty bytes.
    return BonusItem::Read(Base64::Decode(At(fields, 2)).value_or(Bytes()));
}

Bytes InstallData() {
    return MyInstall::GetInstance().WriteSendData(LoginForm::GetUsrObjId());
}

void SaveAll() {
    // A failed save is only logged, so the player still gets to the bonus.
    try {
        PeltaBase::GetInstance().SaveAll();
    } catch (const std::exception& error) {
        Log::Error(u"before the bonus", error);
    }
}

} // namespace

InstallForm::InstallForm(int32_t type) : MyFormBase(FORMID_INSTALL_BONUS), type_(type) {}

std::shared_ptr<InstallForm> InstallForm::CreateWeb(StringView url) {
    auto form = std::make_shared<InstallForm>(TYPE_WEB_VIEW);
    form->url_ = url;
    return form;
}

std::shared_ptr<InstallForm> InstallForm::MakeInstallBootWait(StringView code) {
    auto form = std::make_shared<InstallForm>(TYPE_BOOT_WAIT);
    form->code_ = code;
    return form;
}

bool InstallForm::Init() {
    MyFormBase::Init();
    SetSoftLabel(u"", u"");
    return true;
}

bool InstallForm::Update() {
    MyFormBase::Update();
    if (work_.IsRunning()) {
        SetSoftLabel(u"", u"中止");
        if (canvas_->CheckKeyPulse(Canvas::KEY_SOFT2)) {
            work_.Leave();
            Pop();
        }
    } else if (work_.HasEnded()) {
        work_.Finish(); // which logs a failure; there is just no bonus
        Pop();
    } else {
        // Reached again in each update while no work was started and the form is still there, so a
        // step has to bear repeated calls.
        Step();
    }
    return true;
}

void InstallForm::Step() {
    switch (type_) {
    case TYPE_INSTALL_BONUS:
        AskForPage();
        break;
    case TYPE_NO_INSTALL:
        OpenGuide();
        break;
    case TYPE_BOOT_WAIT:
        WaitForPlayer();
        break;
    case TYPE_WEB_VIEW:
        OpenPage();
        break;
    }
}

// The phone may end the game while the player is elsewhere.
void InstallForm::AskForPage() {
    SaveAll();
    if (!LoginForm::IsLogined()) {
        LoginForm::OpenLoginPage();
        Pop();
        return;
    }
    // InstallData() is evaluated while the lambda is made, so the worker gets finished bytes and
    // doesn't read the bonus state itself. The pushes sit in the returned lambda, which exists
    // only once the code has arrived.
    work_.Start([this, data = InstallData()]() -> ScreenWork::Rest {
        return [this, code = FetchCode(data)] {
            Push(CreateWeb(Text(Config::PELTA_ACOUNT_SERVER, u"installList.php", Query(code))));
            if (MyInstall::GetInstance().EnableTodayBonus()) {
                Push(MakeInstallBootWait(code)); // below the page
            }
        };
    });
}

void InstallForm::OpenGuide() {
    Pop();
    if (!Canvas::OpenBrowser(PeltaPlugin::GetPeltaClubSite())) {
        Push(LT(u"通信に失敗しました"));
    }
}

void InstallForm::OpenPage() {
    const GameView& view = Deref(view_);
    // A view of 240 by 240 gives a page of 228 by 192 at 6, 24. Multiplying first keeps the
    // integer division from dropping the percentage to 0.
    const int32_t width = view.GetGameWidth() * 95 / 100, height = view.GetGameHeight() * 80 / 100;
    WebBox page;
    page.SetViewRect({(view.GetGameWidth() - width) / 2, (view.GetGameHeight() - height) / 2, width, height},
                     view.GetX(), view.GetY(), view.GetScaleRatio());
    page.LoadUrl(url_);
    // After a failure there is no return to wait for, and false lets WaitForPlayer fetch the bonus
    // at once.
    isPageOpen_ = page.LoadingState() == WebBox::LoadingStates::Success;
    Pop();
}

// A phone stands still until the player is back; beside a desktop's browser the game goes on. Whoever never
// looked at the page can go on by the soft key.
void InstallForm::WaitForPlayer() {
    if (code_.empty()) {
        return;
    }
    SetSoftLabel(u"", u"戻る");
    if (isPageOpen_ && !away_ && !canvas_->CheckKeyPulse(Canvas::KEY_SOFT2)) {
        return;
    }
    work_.Start([code = code_, data = InstallData()]() -> ScreenWork::Rest {
        const std::optional<BonusItem> item = FetchBonus(code, data);
        // Check and entry happen in one call on the UI thread, so nothing there can enter the same
        // game in between.
        UiThread::Run([&] {
            MyInstall& bonuses = MyInstall::GetInstance();
            if (item && bonuses.EnableBonusItemData(*item)) {
                bonuses.ExecuteApplyBonus(*item);
            }
        });
        return {};
    });
}

void InstallForm::Draw(Graphics& g) {
    constexpr int32_t Veil = 128;
    MyFormBase::Draw(g);
    away_ = away_ || !Deref(app_).Focus(); // nothing is updated until the player is back
    if (Active() && work_.IsRunning()) {
        formMan_->DrawLoading(g, Veil, Graphics::BLACK, u"Loading");
    }
}

} // namespace game
