/*
 * Keeps the state of a transfer to another device and holds the screen still while one is under
 * way. Update and Draw of the waiting screen call in here and stop their own work when the answer
 * is false. Update also asks the server about progress at intervals, through a MigrationForm that
 * it pushes, and that form reports back through SetState. The state itself lies in migSave_, which
 * Write and Load carry to and from the client's saved data.
 */
#include "game/online/Migration.h"

#include "framework/app/Canvas.h"
#include "framework/app/TouchEvent.h"
#include "framework/online/MigrationRequests.h"
#include "framework/resources/Peltalib.h"
#include "framework/text/TextLayout.h"
#include "game/online/MigrationForm.h"
#include "game/online/PageButton.h"
#include "game/online/PeltaService.h"
#include "game/saves/AppData.h"
#include "game/view/FormManager.h"
#include "game/view/GameView.h"
#include "game/view/SubForm.h"
#include "platform/engine/Clock.h"

namespace game {

using namespace pelta;

namespace {

constexpr PageButton Button{20180622};

constexpr int32_t OldVersion = 100, Version = 254; // of the state; nothing depends on it

} // namespace

Migration::Migration(StringView cancelLabel) : cancelLabel_(cancelLabel) {
    // Fills migSave_ with the defaults, so its numbers and the code can be read before anything
    // has been loaded.
    Load(std::nullopt);
}

Bytes Migration::Write() {
    PeltaBase::GetInstance().On(PeltaService::FLAG_MIGRATION_SYSTEM_SAVE_DATA);
    migSave_.ints[MIGRATION_VER] = Version;
    return migSave_.ToByteArray();
}

void Migration::Load(const std::optional<Bytes>& data) {
    SecureProperty state;
    state.pros = std::vector<SecureProperty>();
    // In the order of the enum Number: version, state, and whether to cancel without asking.
    // Without data this means that no transfer has begun.
    state.ints = {OldVersion, MigrationRequests::MIGRATION_NONE, 0};
    state.lngs = std::vector<SecureLong>();
    state.strs = {u""}; // the code
    state.bins = std::vector<std::optional<Bytes>>();
    if (data) {
        state.Load(*data);
    }
    // Moved over at the very end: if reading the data throws, the former state is still whole.
    migSave_ = std::move(state);
}

bool Migration::IsMigrationStarted() const {
    const int32_t state = migSave_.ints[MIGRATION_STATE];
    return state == MigrationRequests::MIGRATION_START || state == MigrationRequests::MIGRATION_COMPLETE;
}

void Migration::Start(StringView code) {
    migSave_.ints[MIGRATION_STATE] = MigrationRequests::MIGRATION_START;
    migSave_.strs[0] = String(code);
    // Starts the waiting anew, so the first question to the server comes a full interval after the
    // start.
    migrationCheckTime_ = 0;
}

bool Migration::SetState(int32_t state) {
    if (migSave_.ints[MIGRATION_STATE] == state) {
        // The same state again changes nothing, and the caller can spare itself a save.
        return false;
    }
    migSave_.ints[MIGRATION_STATE] = state;
    if (state != MigrationRequests::MIGRATION_START) {
        AskBeforeCancel();
    }
    return true;
}

void Migration::AskServer(int32_t job) const {
    FormManager::GetInstance().Push(MigrationForm::CreateMigrationThread(job, migSave_.strs[0].Get()));
}

bool Migration::Update(FormBase& form) {
    constexpr double Interval = 10; // seconds
    // The dialog is let go whatever the answer was, so one answer is acted on once. Result 0 is
    // はい, the first button.
    if (dialog_ && std::exchange(dialog_, nullptr)->result_ == 0) {
        AskServer(MigrationForm::THMODE_MIG_CANCEL);
    }
    if (!IsMigrationStarted()) {
        return true;
    }
    form.SetSoftLabel(u"", String(cancelLabel_));
    if (Canvas::GetInstance().CheckKeyPulse(Canvas::KEY_SOFT2)) {
        Cancel(form);
        return true;
    }
    const double now = platform::Clock::Seconds(); // the player can set the other clock
    // The first pass just notes the time. If that is 500, the server is asked once the clock has
    // passed 510, and then the count begins again.
    if (migrationCheckTime_ == 0) {
        migrationCheckTime_ = now;
    }
    // The interval may run out while another screen lies on top; the question then waits until
    // this one is back.
    if (AppData::IsTopForm(form) && now - migrationCheckTime_ > Interval) {
        migrationCheckTime_ = now;
        AskServer(MigrationForm::THMODE_MIG_STATE);
    }
    return false;
}

void Migration::Cancel(FormBase& form) {
    // With FORCE_MIGRATION at 1 the game is taken back at once. Otherwise the player is asked
    // first, and Update picks up the answer.
    if (migSave_.ints[FORCE_MIGRATION] == 1) {
        AskServer(MigrationForm::THMODE_MIG_CANCEL);
        return;
    }
    dialog_ = SubForm::MakeDialog(u"データ移行を中止します", u"はい\tいいえ", 1);
    form.Push(dialog_);
}

bool Migration::Draw(Graphics& g) const {
    if (!IsMigrationStarted()) {
        return true;
    }
    const bool arrived = migSave_.ints[MIGRATION_STATE] == MigrationRequests::MIGRATION_COMPLETE;
    const String text = Language::LT(
        arrived ? u"データの移行が完了しました。\nこちらのアプリは削除して下さい。\nﾃﾞｰﾀｺｰﾄﾞ『<0>』"
                : u"移行先の端末を起動して、\nﾃﾞｰﾀｺｰﾄﾞを入力してください。\n\n"
                  u"ﾃﾞｰﾀｺｰﾄﾞ『<co=255,255,0><0></co>』",
        migSave_.strs[0].Get());
    const GameView& view = GameView::GetInstance();
    // The origin is the middle of the plate's upper edge, hence the x from -105 to 105. At a
    // height of 240 it lies at 40 + 120 = 160, and the 80 of the plate end just at the bottom.
    g.PushOrigin(float(view.GetGameWidth() / 2), float((view.GetGameHeight() - 160) / 2 + 120), false);
    g.FillRoundRect(-105, 0, 210, 80, 3, Graphics::WHITE);
    // Two pixels smaller on all sides, which leaves the white below as a border.
    g.FillRoundRect(-103, 2, 206, 76, 2, Graphics::GetColorOfRGB(0, 60, 120));
    TextLayout::Draw(g, text, -100, 5, 200, 70, Graphics::WHITE, 6,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    g.PopOrigin();
    return false;
}

void Migration::DrawButton(Graphics& g, int32_t x, int32_t y) {
    Button.Draw(g, Deref(Peltalib::ButtonMigration()), x, y, OnTouchEvent);
}

bool Migration::OnTouchEvent(const TouchEvent& event) {
    // True passes the event on to others. The button's own events are kept back, and just the
    // release opens the form.
    if (!Button.Owns(event)) {
        return true;
    }
    if (event.type == TouchEvent::TYPE_UP) {
        FormManager::GetInstance().Push(MigrationForm::CreateMigration());
    }
    return false;
}

} // namespace game
