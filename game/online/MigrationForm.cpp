/*
 * Sends the player's game to the server for another device, or fetches one from there. The form
 * works in two ways: opened by the player, it shows a panel with two rows, and made by
 * CreateMigrationThread, it runs one request without the panel and closes. Requests run on a
 * worker, and what they return is applied on the UI thread when EndWork finishes the work. The
 * transfer's state lies with MyMigration, so a change there is followed by SaveSystem to outlast a
 * restart. A received game must be stored before the server is told that it has arrived.
 */
#include "game/online/MigrationForm.h"

#include "framework/app/Canvas.h"
#include "framework/app/Dialog.h"
#include "framework/app/IApplication.h"
#include "framework/core/Config.h"
#include "framework/core/Exception.h"
#include "framework/core/InterruptedException.h"
#include "framework/core/JCalendar.h"
#include "framework/core/JThread.h"
#include "framework/core/Log.h"
#include "framework/online/PeltaBase.h"
#include "framework/resources/Peltalib.h"
#include "framework/resources/Seb.h"
#include "framework/resources/SoundPlayer.h"
#include "framework/text/TextLayout.h"
#include "game/online/LoginForm.h"
#include "game/online/MyMigration.h"
#include "game/online/TransferData.h"
#include "game/online/WindowKit.h"
#include "game/saves/AppData.h"
#include "game/screen/BootForm.h"
#include "game/state/FlowState.h"
#include "game/view/FormManager.h"
#include "game/view/GameView.h"
#include "game/view/InputPanel.h"
#include "game/view/SubForm.h"

namespace game {

using namespace pelta;

namespace {

constexpr int32_t KEY_VALUE_MIGRATION_SELECT = 0x7D0000; // the touched row

// The account's note counts while the server still has the game that it tells of. The time is the server's.
std::optional<PeltaAccountConnect::Note> FindByAccount() {
    constexpr int64_t Tolerance = 59; // seconds
    auto note = PeltaAccountConnect::GetPeltaAccountMigData();
    if (!note) {
        return std::nullopt;
    }
    const int64_t time = PeltaBase::ConnectMigrationCheck(note->Code, note->UserId);
    // The two times may differ by 59 seconds either way: a note of 1000 matches a server time of
    // 1059 but not 1060. A time below 1 counts as no such transfer.
    if (time < 1 || note->Time < time - Tolerance || note->Time > time + Tolerance) {
        return std::nullopt;
    }
    // From here on the note carries the server's time, which Receive shows to the player.
    note->Time = time;
    return note;
}

String LeaveGame() {
    const Bytes data = IApplication::RunOnUiThread(TransferData::Read); // between two saves
    const std::optional<String> code = PeltaBase::ConnectMigrationStart(data);
    if (!code || code->empty()) {
        throw IOException(u"There is no code for the transfer.");
    }
    // The upload can outlast the player's patience. With the screen gone nobody would get to see
    // the code, so the transfer is taken back and the exception keeps Started from being reached.
    if (!ScreenWork::IsAwaited()) { // the player stays on this device
        PeltaBase::ConnectMigrationCancel(*code);
        throw InterruptedException(u"The player has gone back.");
    }
    // The player can use the code before the account knows of it.
    JThread([code = *code] { PeltaAccountConnect::SendPeltaAccountMigData(code); }).Start();
    return *code;
}

Bytes FetchGame(const String& code) {
    const std::optional<Bytes> data = PeltaBase::ConnectMigrationRead(code);
    if (!data) {
        throw IOException(u"There is no transfer.");
    }
    return *data;
}

// The game is here. The old device asks to be deleted from now on.
void Complete(const String& code) {
    // Runs on a thread of its own, so the restart doesn't wait for the server. The code is copied,
    // as the caller's string may be gone by then.
    JThread([code] {
        try {
            PeltaBase::ConnectMigrationComplete(code);
        } catch (const std::exception& error) {
            Log::Info(u"the end of a transfer", error); // the old device keeps waiting
        }
    }).Start();
}

// A full disk doesn't stop the screen; what isn't stored now comes with the next save.
void SaveSystem() {
    try {
        AppData::GetInstance().SaveSystem();
    } catch (const std::exception& error) {
        Log::Error(u"the state of a transfer", error);
    }
}

} // namespace

std::shared_ptr<MigrationForm> MigrationForm::CreateMigration() {
    return std::make_shared<MigrationForm>();
}

std::shared_ptr<MigrationForm> MigrationForm::CreateMigrationThread(int32_t thMode, StringView code) {
    auto form = CreateMigration();
    // Init finds these and starts the request by itself. The code is kept as a copy because the
    // view need not live until then.
    form->thExeOrderMode_ = thMode;
    form->thExeOrderArg_ = code;
    return form;
}

bool MigrationForm::Init() {
    MyFormBase::Init();
    SetSoftLabel(u"", u"戻る");
    // An ordered request comes first. Otherwise the account is searched for a waiting game in
    // advance, so that Receive can offer it at once; without a login this is left out.
    if (thExeOrderMode_ != THMODE_NONE) {
        ThreadStart(thExeOrderMode_, thExeOrderArg_);
    } else if (PeltaBase::GetInstance().IsLogin() && LoginForm::IsLogined()) {
        ThreadStart(THMODE_MIG_ACCOUNTT);
    }
    return true;
}

void MigrationForm::ThreadStart(int32_t thMode, const String& code) {
    SetSoftLabel(u"", u"中止");
    // Must be set before Work, which chooses the request by it. EndWork reads it again to decide
    // what an error means.
    thMode_ = thMode;
    work_.Start(Work(code));
}

// The worker leaves this screen alone, which may have gone: only what it answers is for the screen.
std::function<ScreenWork::Rest()> MigrationForm::Work(const String& code) {
    switch (thMode_) {
    case THMODE_MIG_START:
        // There are two lambdas, for two threads. The outer one runs on the worker, and since
        // LeaveGame stands in the capture list of the inner one, it is called there. The inner
        // body touches the screen and runs when the work is finished on the UI thread. The cases
        // below are built the same way.
        return [this] { return [this, code = LeaveGame()] { Started(code); }; };
    case THMODE_MIG_READ:
        return [this, code] { return [this, code, data = FetchGame(code)] { TakeOver(data, code); }; };
    case THMODE_MIG_CANCEL:
        return [code] { return [state = PeltaBase::ConnectMigrationCancel(code)] { SetState(state); }; };
    case THMODE_MIG_STATE:
        return [code] { return [state = PeltaBase::ConnectMigrationState(code)] { SetState(state); }; };
    default:
        // A result of nullopt also replaces account_, so an older find isn't offered again.
        return [this] { return [this, found = FindByAccount()] { account_ = found; }; };
    }
}

bool MigrationForm::Update() {
    MyFormBase::Update();
    if (dialog_ && std::exchange(dialog_, nullptr)->result_ == 0) {
        ThreadStart(THMODE_MIG_START);
    }
    if (!work_.IsRunning()) {
        // In the pass where the work has ended, the keys are left alone; they count again from the
        // next one.
        work_.HasEnded() ? EndWork() : Input();
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_SOFT2)) {
        // Gives up the wait before the form goes. LeaveGame notices this through IsAwaited and
        // takes the transfer back.
        work_.Leave();
        FormBase::Pop();
    }
    return true;
}

void MigrationForm::EndWork() {
    SetSoftLabel(u"", u"戻る");
    const std::optional<String> error = work_.Finish();
    // A start that failed may still have changed something on the server, so a later cancel asks
    // the player first.
    if (error && thMode_ == THMODE_MIG_START) {
        MyMigration::GetInstance().AskBeforeCancel();
    }
    if (error && thMode_ != THMODE_MIG_STATE) { // which is asked again and again
        Push(*error);
    }
    // An ordered form has nothing else to show, so it closes after an error as well. A form with
    // the panel stays open for another try.
    if (thExeOrderMode_ != THMODE_NONE) {
        FormBase::Pop();
    }
}

void MigrationForm::Started(const String& code) {
    // The state is set before it is saved, and the form closes last. The screen below then finds
    // the transfer started and stands still.
    MyMigration::GetInstance().Start(code);
    SaveSystem();
    FormBase::Pop();
}

void MigrationForm::SetState(int32_t state) {
    // Most answers to the repeated question bring nothing new, and those cause no write.
    if (MyMigration::GetInstance().SetState(state)) {
        SaveSystem();
    }
}

// From the moment it is stored, nothing may save this device's old game over the new one.
void MigrationForm::TakeOver(const Bytes& data, const String& code) {
    // If storing throws, none of the steps below happen: the old game stays loaded and the server
    // isn't told that anything arrived.
    TransferData::Store(data);
    // The old game is dropped from memory right after storing, so a later save has nothing old to
    // write.
    apdat_->save_.reset();
    // The system data in memory still belongs to the old game and is read again from what was just
    // stored.
    apdat_->LoadSystem();
    // Comes after storing, because the old device then tells its player to delete the app.
    Complete(code);

    MyMigration::GetInstance().AskBeforeCancel();
    LoginForm::ResetUsrObjId();
    PeltaBase::GetInstance().Reboot();
    migrationReboot_ = true;
    SoundPlayer::GetInstance().StopAll();
    ui::Dialog dialog(ui::Dialog::DIALOG_INFO, u"完了");
    dialog.SetText(LT(u"データの移行が完了しました。\nアプリを再起動します"));
    dialog.Show({});
    FlowState::GameInstall = FlowState::DDCount = 0; // all is loaded anew
    // The boot screen takes the place of the current one, and the game starts from the stored
    // data.
    formMan_->ChangeCurrentForm(std::make_shared<BootForm>());
}

void MigrationForm::Input() {
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP) || canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) {
        // With two rows, up and down do the same: 0 becomes 1 and 1 becomes 0.
        migrationSelect_ = 1 - migrationSelect_;
    }
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        if (migrationSelect_ == 0) {
            Push(u"ゲームデータの移行を始めます", u"はい\tいいえ");
        } else {
            Receive();
        }
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_SOFT2)) {
        FormBase::Pop();
    }
}

void MigrationForm::Receive() {
    // Without a find in the account the code must be typed. The login is checked again here, as it
    // may have changed since the search.
    if (!LoginForm::IsLogined() || !account_) {
        AskForCode();
        return;
    }
    JCalendar date;
    // The note has seconds and the calendar takes milliseconds.
    date.SetTimeInMillis(account_->Time * 1000);
    ui::Dialog dialog(ui::Dialog::DIALOG_YESNOCANCEL, u"データ受信");
    dialog.SetText(LT(u"最終更新[<0>]<br>ペルタアカウントに紐づいたデータが見つかりました。<br>"
                      u"このデータで復元しますか?",
                      date.GetString(u"[YYYY]/[MM]/[DD] [HH]:[mm]:[ss]")));
    dialog.SetButtons({LT(u"ｺｰﾄﾞ入力"), LT(u"いいえ"), LT(u"はい")});
    // The captured self keeps the form alive until the answer comes, since the handler works on it
    // through this.
    dialog.Show([self = shared_from_this(), this](int32_t answer) {
        // By their places, the buttons are the dialog's yes, no and cancel.
        if (answer == ui::Dialog::BUTTON_YES) {
            // ｺｰﾄﾞ入力 is the first button and so arrives as yes, while はい is the third and arrives
            // as cancel. いいえ fits neither case, and the panel stays as it is.
            AskForCode();
        } else if (answer == ui::Dialog::BUTTON_CANCEL) {
            ThreadStart(THMODE_MIG_READ, account_->Code);
        }
    });
}

void MigrationForm::AskForCode() {
    constexpr int32_t Longest = 12;
    std::make_shared<InputPanel>(LT(u"ﾃﾞｰﾀｺｰﾄﾞを入力して下さい"), u"", Longest, InputPanel::ALPHA,
                                 LT(u"ﾃﾞｰﾀｺｰﾄﾞ"))
        ->Show([self = shared_from_this(), this](const std::optional<String>& code) {
            // Closing the panel without a code leaves everything as it was.
            if (code) {
                ThreadStart(THMODE_MIG_READ, *code);
            }
        });
}

int32_t MigrationForm::GetTouchValue(int32_t type, int32_t index) {
    // Lets the touch handling read and set the selected row under this form's own key. Other keys
    // belong to the base class.
    return type == KEY_VALUE_MIGRATION_SELECT ? migrationSelect_ : MyFormBase::GetTouchValue(type, index);
}

void MigrationForm::SetTouchValue(int32_t type, int32_t value) {
    if (type == KEY_VALUE_MIGRATION_SELECT) {
        migrationSelect_ = value;
    } else {
        MyFormBase::SetTouchValue(type, value);
    }
}

void MigrationForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    if (!Active()) {
        return;
    }
    if (work_.IsRunning()) {
        DrawWaiting(g);
    } else if (thExeOrderMode_ == THMODE_NONE) {
        DrawPanel(g);
    }
}

// In the lower right corner, on a plate of its own: any screen can lie below.
void MigrationForm::DrawWaiting(Graphics& g) const {
    // The plate reaches from -5 to 45 around this point, so it ends 3 pixels before the right edge
    // and 5 above the lower one.
    g.PushOrigin(float(view_->GetGameWidth() - 48), float(view_->GetGameHeight() - 8), false);
    g.FillRoundRect(-5, -13, 50, 16, 3, Graphics::GetColorOfRGB(255, 255, 255, 224));
    const auto font = PushFontSize(g, 10);
    g.SetColor(32, 32, 32);
    // One more dot after every 20 drawings: none from 0 to 19, three from 60 to 79, and none again
    // at 80.
    const String dots(size_t(draw_ / 20 % 4), u'.');
    g.DrawString(LT(u"読込中") + dots, 0, 0, Graphics::ANCHOR_BOTTOM);
    g.PopOrigin();
}

void MigrationForm::DrawPanel(Graphics& g) {
    // On a low screen the panel shrinks to fit. At a height of 240 it starts at 0, and the lower
    // row, which ends at 236, is still inside.
    const int32_t width = 223, height = std::min(249, view_->GetGameHeight());
    const auto rgb = [](int32_t red, int32_t green, int32_t blue) {
        return Graphics::GetColorOfRGB(red, green, blue);
    };
    g.PushOrigin(float((view_->GetGameWidth() - width) / 2), float((view_->GetGameHeight() - height) / 2),
                 false);
    WindowKit::FillRect3(g, 0, 0, width, height, rgb(205, 205, 205), rgb(133, 133, 133), Graphics::WHITE);
    WindowKit::FillRect(g, 2, 2, 219, 17, rgb(255, 235, 190));
    TextLayout::Draw(g, u"<co=60,100,200>◆ ゲームデータの移行方法 ◆</co>", 111, 5, Graphics::BLACK,
                     Graphics::ANCHOR_CENTER);

    const bool iphone = Config::APPLI_TYPE == Config::APPLITYPE_IPHONE;
    // The tab parts the two values that fill <0> and <1> in the last sentence of the text: from
    // iOS to another platform, or from Android to iOS.
    const String platforms = iphone ? Text(u"iOS\t", LT(u"異なるプラットフォーム")) : String(u"Android\tiOS");
    {
        // The small font lasts to the end of this block, so the rows below are drawn in the usual
        // size.
        const auto font = PushFontSize(g, 10);
        TextLayout::Draw(
            g,
            LT(u"① 現在プレイしている端末で\n「ゲームデータを送る」を選び、\n"
               u"表示されるデータコードをメモします。\n\n"
               u"② 移行先の端末でアプリを起動し\n「ゲームデータを受け取る」を選び、\n"
               u"パスワードを入力してダウンロードします。\n\n"
               u"<co=255,64,0>データコードの有効期限は1週間です\n"
               u"移行元の端末ではプレイ出来なくなります\n<0>から<1>へのデータ移行は出来ません</co>",
               platforms),
            5, 25, 213, 167, rgb(30, 30, 30), 4, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    }
    DrawRow(g, 1, 223);
    DrawRow(g, 0, 202);
    g.PopOrigin();
}

void MigrationForm::DrawRow(Graphics& g, int32_t row, int32_t y) {
    const bool selected = row == migrationSelect_;
    if (selected) {
        WindowKit::FillRect(g, 14, y - 6, 194, 18, Graphics::GetColorOfRGB(255, 153, 0));
    }
    g.SetColor(30, 30, 30);
    Deref(Peltalib::DataTransfer()).Draw(g, 15, float(y - 5), row);
    g.DrawString(row == 0 ? u"ゲームデータを送る" : u"ゲームデータを受け取る", 57, float(y - 3));
    // The areas are 20 high and the rows 21 apart, so a touch belongs to one row. The key's lower
    // bits are zero and have room for the row number.
    GameView::AddTouch(g, GameView::ID_DLGSEL, 0, y - 7, 223, 20, KEY_VALUE_MIGRATION_SELECT | row);
    if (selected) {
        const Seb& cursor = Deref(Peltalib::ScreenCursor());
        g.PushMatrix(Matrix::Scale(0.25f, 0.25f));
        // The picture changes every ten updates. The lower limit of 1 keeps a cursor without
        // frames from causing a division by zero.
        cursor.Draw(g, 5, float(y), Seb::GetFlipFrame(update_ / 10 % std::max(1, cursor.GetMaxFrame()), true),
                    Peltalib::SCREEN_CURSOR_FINGER);
        g.PopMatrix();
    }
}

} // namespace game
