/*
 * Lists what can be sent to the support with its size, asks before anything moves, and shows the
 * progress. Init builds rows_, and Update then picks one of four paths: an answered question,
 * choosing while transfer_ is null, the end of a transfer, or waiting for one. Transfers are
 * created and started in Answer. One that failed is kept, so a yes to the retry question starts
 * the same one again. After a successful sending the stored errors are cleared; received data is
 * installed among the player's records.
 */
#include "game/online/SpForm.h"

#include "framework/app/Canvas.h"
#include "framework/app/Dialog.h"
#include "framework/app/TouchOption.h"
#include "framework/core/Config.h"
#include "framework/core/Log.h"
#include "framework/online/SupportRequests.h"
#include "framework/resources/ResourceManager.h"
#include "framework/storage/RecordStore.h"
#include "game/media/Resources.h"
#include "game/menus/Ink.h"
#include "game/menus/Writing.h"
#include "game/online/SupportData.h"
#include "game/online/SupportTransfer.h"
#include "game/saves/AppData.h"
#include "game/saves/SaveStore.h"
#include "game/state/RecordState.h"
#include "game/view/GameView.h"
#include "game/view/SubForm.h"

namespace game {

using namespace pelta;

namespace {

constexpr int32_t SaveHeight = 35, LineHeight = 19;

// A damaged save is none to the title, but the support wants to see it.
bool HasGame(int32_t record) {
    try {
        const std::optional<Bytes> block = SaveStore::ReadGame(record).bins[SaveStore::BLOCK];
        return block && !block->empty();
    } catch (const std::exception& error) {
        Log::Info(u"a saved game", error);
        return true;
    }
}

// Nothing keeps the player from sending what can still be read.
int32_t StoredSize(int32_t firstRecord, int32_t lastRecord) {
    int32_t size = 0;
    try {
        const RecordStore store(0);
        for (int32_t record = firstRecord; record <= lastRecord; ++record) {
            // A negative size must not lessen the sum. If the store fails midway, the sizes added
            // so far are still returned.
            size += std::max(store.GetRecordSize(record), 0);
        }
    } catch (const std::exception& error) {
        Log::Info(u"the size of the records", error);
    }
    return size;
}

void Tell(StringView title, StringView text) {
    ui::Dialog message(ui::Dialog::DIALOG_INFO, title);
    message.SetText(text);
    message.Show({});
}

} // namespace

SpForm::SpForm() : MyFormBase(3) {}

SpForm::SpForm(const std::exception& error) : MyFormBase(3), text_(SupportRequests::ErrorFacts(error)) {}

void SpForm::Thank() {
    Tell(u"完了", u"送信を完了しました。<br>ご協力ありがとうございます。<br>"
                  u"今後もペルタパークを宜しくお願い致します。");
}

bool SpForm::Init() {
    MyFormBase::Init();
    SetSoftLabel(u"", u"戻る");
    // select_ and the touch values are indexes into this list, so its order is also the order on
    // the screen.
    rows_.clear();
    AddSave(SupportData::AUTOMATIC, u"中断ﾃﾞｰﾀ<0>");
    AddSave(SupportData::MANUAL, u"ｾｰﾌﾞﾃﾞｰﾀ<0>");
    rows_.push_back({SupportData::ALL, LT(u"全てのﾃﾞｰﾀを送信"), StoredSize(0, SaveStore::RECORDS - 1)});
    if (!text_.empty()) {
        rows_.push_back({ShowError, LT(u"エラー内容を表示する"), -1});
    }
    if (Config::DEBUG && !Config::PTW) {
        rows_.push_back({Receive, LT(u"セーブデータを受信する"), -1});
    }
    return true;
}

void SpForm::AddSave(int32_t save, StringView caption) {
    // Gives 1 for MANUAL (0 / 10 + 1) and 2 for AUTOMATIC (10 / 10 + 1).
    const int32_t record = SupportData::Record(save);
    // Size -1 is what marks the row as empty; a damaged save gets 0 or more and can still be sent.
    rows_.push_back({save, LT(caption, 1), HasGame(record) ? StoredSize(record, record) : -1});
}

bool SpForm::Update() {
    MyFormBase::Update();
    // The answer comes first: after a failure the ended transfer is still held, and End would ask
    // again instead of hearing the reply. The exchange makes each answer count once.
    if (const auto question = std::exchange(dialog_, nullptr)) {
        Answer(question->result_ == 0);
    } else if (!transfer_) {
        Choose();
    } else if (!transfer_->IsRunning()) {
        End();
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_SOFT2)) {
        Pop(); // what is on its way still arrives
    }
    return true;
}

// Three cases meet here. A no drops the transfer, if there is one, and leads back to the rows; a
// yes without one creates it from the chosen row; a yes with one is a retry and starts it anew.
void SpForm::Answer(bool yes) {
    if (!yes) {
        transfer_ = nullptr;
    } else if (!transfer_) {
        const int32_t what = At(rows_, select_).What;
        transfer_ = what == Receive
                        ? SupportTransfer::Receive()
                        : SupportTransfer::Send(what, apdat_->sysSave_.strs[AppData::SYSSAVES_ERROR]);
    }
    if (transfer_) {
        transfer_->Start();
    }
    SetSoftLabel(u"", transfer_ ? u"中止" : u"戻る");
}

void SpForm::Choose() {
    const int32_t count = int32_t(rows_.size());
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) {
        // Adding count keeps the remainder from going negative: with 3 rows, up from 0 gives (0 +
        // 3 - 1) % 3 = 2.
        select_ = (select_ + count - 1) % count;
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) {
        select_ = (select_ + 1) % count;
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        Ask(At(rows_, select_));
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_SOFT2)) {
        Pop();
    }
}

// ShowError acts at once and needs no answer. The other rows push a question whose reply Update
// hands to Answer, while an empty save matches no branch and the key does nothing.
void SpForm::Ask(const Row& row) {
    constexpr StringView Buttons = u"はい\tいいえ";
    if (row.What == ShowError) {
        Canvas::ImeOnBlock(text_, 0, 1); // from where it can be copied
    } else if (row.What == Receive) {
        Push(u"今のセーブデータに<br>上書きされます", Buttons);
    } else if (row.What == SupportData::ALL) {
        Push(u"全てのデータを送信します", Buttons);
    } else if (!row.IsEmpty()) {
        const bool automatic = row.What == SupportData::AUTOMATIC;
        Push(LT(automatic ? u"中断データ<0> を送信します" : u"セーブデータ<0> を送信します", 1), Buttons);
    }
}

// transfer_ stays set on failure, since Answer takes it for a retry. If received data can't be
// installed, the form stays open on its rows with transfer_ null again; otherwise it closes.
void SpForm::End() {
    if (!transfer_->HasSucceeded()) {
        Push(u"エラーが発生しました<br>リトライしますか？", u"はい\tいいえ");
        return;
    }
    if (At(rows_, select_).What != Receive) {
        ForgetErrors();
        Thank();
    } else if (!Install()) {
        transfer_ = nullptr;
        SetSoftLabel(u"", u"戻る");
        return;
    }
    Pop();
}

bool SpForm::Install() {
    // A transfer can succeed and still bring nothing; the player is told that apart from data that
    // can't be read.
    if (transfer_->Received().empty()) {
        Tell(u"失敗", u"ファイルが見つかりません。");
        return false;
    }
    try {
        SupportData::Install(transfer_->Received());
    } catch (const std::exception& error) {
        Log::Error(u"the received data", error);
        Tell(u"失敗", u"読み込みに失敗しました。");
        return false;
    }
    Tell(u"完了", u"受信完了しました。");
    return true;
}

// The errors go from the stored record: after a start that failed, the one in memory may only hold defaults.
void SpForm::ForgetErrors() {
    AppData::GetInstance().sysSave_.strs[AppData::SYSSAVES_ERROR].clear();
    try {
        Property stored = SaveStore::NewSystemRecord();
        stored.Load(RecordStore::ReadRecord(0, SaveStore::SYSTEM));
        stored.strs[AppData::SYSSAVES_ERROR].clear();
        SaveStore::Write(SaveStore::SYSTEM, stored);
    } catch (const std::exception& error) {
        Log::Error(u"the sent errors", error); // they stay, and are sent again the next time
    }
}

void SpForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    if (!AppData::IsTopForm(*this)) {
        return;
    }
    const auto square = PushSquare(g);
    const auto saves = int32_t(std::ranges::count_if(rows_, &Row::IsSave));
    // Two saves and the line for all records give 48 + 35 * 2 + 19 * 1 = 137; a row for the error
    // makes it 156.
    const int32_t height = 48 + SaveHeight * saves + LineHeight * (int32_t(rows_.size()) - saves);
    const Edges box = DrawWindow(g, 220, height, u"セーブデータの送信",
                                 {.SideSpace = 6, .TopSpace = 6, .BottomSpace = 21, .Flag = WNDFLAG_BOX})
                          .Box;
    transfer_ ? DrawProgress(g, box) : DrawRows(g, box);
}

void SpForm::DrawRows(Graphics& g, const Edges& box) const {
    int32_t y = box.Top + 6;
    for (int32_t i = 0; i < int32_t(rows_.size()); ++i) {
        const Row& row = rows_[size_t(i)];
        const int32_t height = row.IsSave() ? SaveHeight : LineHeight, bottom = y + height;
        if (i == select_) {
            Writing::Fill(g, Graphics::GetColorOfRGB(200, 200, 255), box.Left + 4, y - 2,
                          box.Right - box.Left - 8, height - 3);
        }
        // The row's index travels in the touch value. The last margin is 26 instead of 10 for a
        // save: the 16 more are what SaveHeight has over LineHeight.
        GameView::AddTouch(g, GameView::ID_DLGSEL, box.Left + 4, y - 2, box.Right - box.Left - 8, 16,
                           GameView::VALUE_SELECT | i,
                           TouchOption::Create().Margin(0, 0, 10, row.IsSave() ? 26 : 10));
        if (row.IsSave()) {
            DrawSave(g, row, box, y);
        } else {
            g.DrawString(row.Caption, float(box.Left + 10), float(y), Graphics::ANCHOR_LEFT, Ink::Text);
        }
        if (row.Size >= 0) {
            // Rounds up to whole units of 1024 bytes: 1 and 1024 both show 1k, 1025 shows 2k, and
            // 0 stays 0k.
            g.DrawString(Text((row.Size + 1023) / 1024, u"k"), float(box.Right - 10), float(y),
                         Graphics::ANCHOR_RIGHT, Ink::Text);
        }
        if (i + 1 < int32_t(rows_.size())) {
            g.DrawLine(float(box.Left + 2), float(bottom - 4), float(box.Right - 3), float(bottom - 4), 1,
                       Graphics::GetColorOfRGB(206, 187, 153));
        }
        y = bottom;
    }
    g.DrawString(u"送る内容を選んでください", 120, float(box.Bottom + 4), Graphics::ANCHOR_CENTER,
                 Ink::Label);
}

void SpForm::DrawSave(Graphics& g, const Row& row, const Edges& box, int32_t y) {
    if (row.IsEmpty()) {
        g.DrawString(row.Caption, float(box.Left + 30), float(y + 10), Graphics::ANCHOR_LEFT, Graphics::GRAY);
        return;
    }
    const bool automatic = row.What == SupportData::AUTOMATIC;
    // Without these resources the picture is left out and the texts are still drawn.
    if (Resources::resCom_) {
        constexpr int32_t Saves = 0;
        Resources::resCom_->DrawSeb(g, float(box.Left + 9), float(y + 8), Saves, automatic ? 1 : 0);
    }
    const TextFormat small = LF(u"11,,+1"); // beside the company's name, which can be long
    g.DrawString(small, row.Caption, float(box.Left + 30), float(y), Graphics::ANCHOR_LEFT, Ink::Text);
    using State = RecordState;
    if ((automatic ? State::KirokuLoadAuto : State::KirokuLoadGame) == 0) {
        return; // it can't be read
    }
    const int32_t day = automatic ? State::KirokuLoadAutoDay : State::KirokuLoadGameDay;
    const int64_t money = automatic ? State::KirokuLoadAutoMoney : State::KirokuLoadGameMoney;
    // The name starts 4 pixels after the caption, which begins at 30, but never left of 90: a
    // caption 50 wide gives 90, one 70 wide gives 104. The width passed below keeps 34 pixels free
    // at the right, where DrawRows puts the size.
    const int32_t x = box.Left + std::max(90, 34 + g.StringWidth(small, row.Caption));
    Writing::Centred(g, Ink::Text, automatic ? State::KirokuLoadAutoName : State::KirokuLoadGameName, x, y,
                     box.Right - 34 - x, 12);
    g.DrawString(Writing::Date(day), float(box.Left + 30), float(y + 16), Graphics::ANCHOR_LEFT, Ink::Text);
    g.DrawString(YEN(u"万円", money), float(box.Right - 10), float(y + 16), Graphics::ANCHOR_RIGHT,
                 Ink::Text);
}

void SpForm::DrawProgress(Graphics& g, const Edges& box) const {
    const String label =
        LT(At(rows_, select_).What == Receive ? u"しばらくお待ちください" : u"データの送信中");
    // No dots for phases 0 to 4, one for 5 to 8, two for 9 to 12, three for 13 to 15.
    const int32_t phase = update_ % 16, dots = (phase > 4) + (phase > 8) + (phase > 12);
    const int32_t half = g.StringWidth(label) / 2;
    const float y = float(box.Top + (box.Bottom - box.Top - 28) / 2);
    g.SetColor(Ink::Text);
    // The label alone is centred on 105, so the dots grow to the right without moving it. The
    // percentage starts 19 pixels after the label's end, which leaves them room.
    g.DrawString(label + String(size_t(dots), u'.'), float(105 - half), y);
    g.DrawString(Text(transfer_->Percent(), u"%"), float(124 + half), y);
    g.DrawString(u"電源キーを押さないでください。", 120, y + 16, Graphics::ANCHOR_CENTER);
}

} // namespace game
