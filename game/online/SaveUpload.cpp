/*
 * Packs saves with a sender and a note, and sends them from a form that moves through three
 * states. OfCompany and OfSave choose the address and what to pack; the packing itself is a
 * callback that runs on another thread. Update goes from Waiting to Sending on the select key and
 * calls End once the transfer stops, which thanks the player or asks about a retry. Div_SaveData
 * undoes what ReadCompany does.
 */
#include "game/online/SaveUpload.h"

#include "framework/app/Canvas.h"
#include "framework/app/Dialog.h"
#include "framework/core/Config.h"
#include "framework/core/StreamUtil.h"
#include "framework/storage/RecordStore.h"
#include "game/online/NetSystem.h"
#include "game/online/SpForm.h"
#include "game/saves/AppData.h"
#include "game/saves/SaveStore.h"
#include "game/state/CompanyState.h"
#include "game/view/FormManager.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

namespace {

// Saves that can't be read are only missing: the support is told why.
SaveUpload::Parcel Pack(StringView address, StringView sender, StringView note, Bytes (*read)()) {
    SaveUpload::Parcel parcel{
        String(address),
        Text(sender, u"\ndev=", Config::GetPlatform(), u"\nver", Config::APPLI_VERSION, u"\n", note),
        {}};
    try {
        parcel.Data = read();
    } catch (const std::exception& error) {
        parcel.Description += Text(u"\nRecordStore[", ErrorText(error), u"]");
    }
    return parcel;
}

Bytes ReadSave() {
    return RecordStore::ReadRecord(0, SaveStore::MANUAL);
}

// Each record after its length in 32 bits, the lowest byte first.
Bytes ReadCompany() {
    Bytes data;
    for (const Bytes& record : {RecordStore::ReadRecord(0, SaveStore::SYSTEM), ReadSave()}) {
        // A record of 300 bytes (0x12C) starts with 44, 1, 0, 0. An empty record still gets its
        // four zeros, so the save stays second.
        for (int32_t shift = 0; shift < 32; shift += 8) {
            data.push_back(uint8_t(record.size() >> shift));
        }
        data.insert(data.end(), record.begin(), record.end());
    }
    return data;
}

} // namespace

std::shared_ptr<SaveUpload> SaveUpload::OfCompany(StringView note) {
    NetSystem& net = NetSystem::GetInstance();
    net.SetUp(Config::PID, Config::APPLI_VERSION);
    const String address =
        Text(net.SP_OUT_URL, u"save.php?uid=1&sid=RW36&qj=", Config::PID, u"&ver=", Config::APPLI_VERSION);
    // The company's name and the note are copied now, because the packing runs later on another
    // thread, when the text behind the view may be gone. The records are read only then.
    return std::make_shared<SaveUpload>([address, company = CompanyState::KaishaName, note = String(note)] {
        return Pack(address, company, note, ReadCompany);
    });
}

std::array<Bytes, 2> SaveUpload::Div_SaveData(std::span<const uint8_t> data) {
    ByteArrayInputStream stream(data);
    const auto record = [&stream] {
        const int32_t size = StreamUtil::ReadLE<int32_t>(stream);
        // A length with its top bit set comes back negative and is refused before it is used as a
        // size.
        if (size < 0) {
            throw IOException(Text(u"no length: ", size));
        }
        return StreamUtil::Read(stream, size).value();
    };
    // Braces evaluate from left to right, so the settings are read before the save. Bytes after
    // the second record are ignored.
    return {record(), record()};
}

std::shared_ptr<SaveUpload> SaveUpload::OfSave(StringView note) {
    const std::optional<Property>& save = AppData::GetInstance().save_;
    const String address = Text(URL, u"save.php?uid=NULLGWDOCOMO&qj=19&ver=", Config::APPLI_VERSION);
    const String company = save ? save->strs[0] : String();
    return std::make_shared<SaveUpload>(
        [address, company, note = String(note)] { return Pack(address, company, note, ReadSave); },
        SpForm::ForgetErrors);
}

SaveUpload::SaveUpload(std::function<Parcel()> pack, std::function<void()> sent)
    : MyFormBase(2), transfer_(SupportTransfer::Send(std::move(pack))), sent_(std::move(sent)) {}

bool SaveUpload::Init() {
    MyFormBase::Init();
    SetSoftLabel(u"", u"戻る");
    return true;
}

bool SaveUpload::Update() {
    MyFormBase::Update();
    // In Asking none of the branches applies: the dialog's answer decides. In Sending the back key
    // only closes the form, as nothing here stops the transfer.
    if (state_ == Sending && !transfer_->IsRunning()) {
        End();
    } else if (state_ == Waiting && canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        Start();
    } else if (state_ != Asking && canvas_->CheckKeyPulse(Canvas::KEY_SOFT2)) {
        Pop();
    }
    return true;
}

void SaveUpload::Start() {
    SetSoftLabel(u"", u"中止");
    state_ = Sending;
    transfer_->Start();
}

void SaveUpload::End() {
    // Set before the dialog opens: in Sending, with the transfer at rest, the next Update would
    // call End again.
    state_ = Asking;
    if (!transfer_->HasSucceeded()) {
        ui::Dialog question(ui::Dialog::DIALOG_YESNO, u"ｴﾗｰ");
        question.SetText(u"エラーが発生しました。リトライしますか？");
        question.Show([this](int32_t answer) { answer == ui::Dialog::BUTTON_YES ? Start() : Pop(); });
        return;
    }
    // OfCompany passes no callback, and calling an empty std::function throws.
    if (sent_) {
        sent_();
    }
    SpForm::Thank();
    Pop();
}

void SaveUpload::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    g.FillRect(0, 0, float(view_->GetGameWidth()), float(view_->GetGameHeight()),
               Graphics::GetColorOfRGB(0, 0, 64));
    const auto square = PushSquare(g);
    g.SetColor(Graphics::WHITE);
    if (state_ == Waiting) {
        g.DrawString(u"決定キーを押すと送信を開始します。", 120, 100, Graphics::ANCHOR_CENTER);
        GameView::AddTouch(GameView::ID_KEYCLICK);
    } else {
        g.DrawString(u"セーブデータの送信中...", 120, 100, Graphics::ANCHOR_CENTER);
        g.DrawString(u"電源キーを押さないでください。", 120, 116, Graphics::ANCHOR_CENTER);
    }
}

} // namespace game
