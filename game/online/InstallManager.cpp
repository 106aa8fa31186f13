/*
 * Keeps the record of received bonuses, decides whether another one may be given, and turns the
 * record into bytes for the server, the companion application and the stored state. A bonus from
 * either source passes through ExecuteApplyBonus, which clamps it and lets Provisioning enter it
 * in the record and reserve a save. LaunchBonusFlow is the companion's path: it runs on a worker,
 * hops to the UI thread to read and to change the record, and saves at its end however it ends.
 */
#include "game/online/InstallManager.h"

#include "framework/app/IApplication.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/ClockTime.h"
#include "framework/core/Config.h"
#include "framework/core/Exception.h"
#include "framework/core/Finally.h"
#include "framework/core/JCalendar.h"
#include "framework/core/JNumber.h"
#include "framework/core/JThread.h"
#include "framework/core/Log.h"
#include "framework/core/StreamUtil.h"
#include "framework/storage/Encrypter.h"
#include "framework/storage/Property.h"
#include "game/online/InstallForm.h"
#include "game/online/PeltaService.h"
#include "game/view/FormManager.h"

namespace game {

using namespace pelta;

namespace {

constexpr int32_t RequestCode = 11000;
constexpr int32_t Blobs = 4; // of the stored state; two are of no use any more

// Write and Load both start from this shape, so the number and order of its entries are part of
// the stored format. The unused blobs stay in place as empty ones.
SecureProperty StoredState() {
    SecureProperty state;
    state.ints = {0};
    state.strs = {u""};
    state.bins = std::vector<std::optional<Bytes>>(Blobs, Bytes());
    return state;
}

int64_t NextMidnight(int64_t time) {
    JCalendar day;
    day.SetTimeInMillis(time);
    // Day 32 of a month is left to the calendar to carry over: 31 January gives 1 February, 0:00
    // in the calendar's time zone.
    day.Set(day.Get(JCalendar::YEAR), day.Get(JCalendar::MONTH), day.Get(JCalendar::DATE) + 1, 0, 0, 0);
    return day.GetTimeInMillis();
}

// The companion's screen, which has just closed, gets the time to go.
void WaitForCompanion() {
    FormManager& forms = FormManager::GetInstance();
    const auto waiting = InstallForm::MakeInstallBootWait();
    forms.Push(waiting);
    forms.DrawAllForms();
    // Set up before the sleep, so the waiting form is popped even if the sleep ends with an
    // exception.
    Finally gone([&] {
        JThread::Shelter untilItHasGone;
        waiting->Pop();
    });
    JThread::Sleep(1000);
}

} // namespace

// Whose game it is; which game; what a bonus consists of; what was received. A byte before the table tells
// whether it is there: 0 for yes.
Bytes InstallManager::WriteSendData(const std::optional<String>& objId) const {
    ByteArrayOutputStream data;
    // The fields have no names or tags, so the reader depends on exactly this order. Without an id
    // a single space is written, while an empty id stays empty.
    StreamUtil::WriteString(data, objId.value_or(u" "));
    StreamUtil::WriteInt(data, Config::PID);
    StreamUtil::WriteString(data, IApplication::GetPackageName());
    StreamUtil::WriteByte(data, 0);
    // Each row is preceded by its own length: the default table is written as 2, then 2, 0, 100,
    // then 2, 100, 300.
    StreamUtil::WriteInt(data, int32_t(offer_.BonusItemRateTable.size()));
    for (const auto& row : offer_.BonusItemRateTable) {
        StreamUtil::WriteInt(data, int32_t(row.size()));
        for (const int32_t value : row) {
            StreamUtil::WriteInt(data, value);
        }
    }
    StreamUtil::WriteString(data, offer_.BonusName);
    StreamUtil::WriteByte(data, hasReceivedToday_);
    StreamUtil::WriteLong(data, lastReceivedTimeMillis_);
    StreamUtil::WriteInt(data, offer_.LayoutId);
    StreamUtil::WriteInt(data, state_);
    StreamUtil::WriteInt(data, offer_.BonusMax);
    WriteInstalled(data);
    BonusItem::WriteGames(data, gameAppliStateList_);
    return data.ToByteArray();
}

// int16 count; then for each int32 number, int64 time.
void InstallManager::WriteInstalled(OutputStream& stream) const {
    // An entry takes 12 bytes, so two games make 2 + 2 * 12 = 26 bytes. Load reads the same layout
    // back, and a change here also changes what is sent.
    StreamUtil::WriteShort(stream, int16_t(installList_.size()));
    for (const InstallDataInfo& installed : installList_) {
        StreamUtil::WriteInt(stream, installed.gid_);
        StreamUtil::WriteLong(stream, installed.gottenTime_);
    }
}

void InstallManager::Init() {
    // Here 1 means that nothing was received today. The offer is constant and outlasts the reset.
    hasReceivedToday_ = 1;
    lastReceivedTimeMillis_ = 0;
    state_ = STATE_NONE;
    installList_.clear();
    gameAppliStateList_.clear();
}

Bytes InstallManager::WriteGame() {
    PeltaBase::GetInstance().On(PeltaService::FLAG_INSTALL_BONUS_GAME_SAVE_DATA);
    return Bytes();
}

// The first blob: int8 whether there was one today, int64 when the last one was, int32 state, and the
// installed games; the second: the other games.
Bytes InstallManager::Write() {
    PeltaBase::GetInstance().On(PeltaService::FLAG_INSTALL_BONUS_SYSTEM_SAVE_DATA);
    ByteArrayOutputStream received, games;
    StreamUtil::WriteByte(received, hasReceivedToday_);
    StreamUtil::WriteLong(received, lastReceivedTimeMillis_);
    StreamUtil::WriteInt(received, state_);
    WriteInstalled(received);
    BonusItem::WriteGames(games, gameAppliStateList_);
    // Only the first two blobs are filled. With no installed games the first one has 1 + 8 + 4 + 2
    // = 15 bytes.
    SecureProperty state = StoredState();
    state.bins[0] = received.ToByteArray();
    state.bins[1] = games.ToByteArray();
    return state.ToByteArray();
}

void InstallManager::Load(const Bytes& data) {
    SecureProperty state = StoredState();
    state.Load(data);
    const Bytes received = state.bins[0].value_or(Bytes()), games = state.bins[1].value_or(Bytes());
    // An empty blob leaves the current values alone. Otherwise everything is read into locals
    // first, so an exception in the middle of reading doesn't leave the record half replaced.
    if (!received.empty()) {
        ByteArrayInputStream stream(received);
        const int8_t today = StreamUtil::ReadByte(stream);
        const int64_t last = StreamUtil::ReadLong(stream);
        const int32_t bonusState = StreamUtil::ReadInt(stream);
        std::vector<InstallDataInfo> installed;
        for (int32_t left = StreamUtil::ReadShort(stream); left > 0; left--) {
            const int32_t gid = StreamUtil::ReadInt(stream);
            installed.push_back({gid, StreamUtil::ReadLong(stream)});
        }
        hasReceivedToday_ = today;
        lastReceivedTimeMillis_ = last;
        state_ = bonusState;
        installList_ = std::move(installed);
    }
    if (!games.empty()) {
        ByteArrayInputStream stream(games);
        gameAppliStateList_ = BonusItem::ReadGames(stream);
    }
}

bool InstallManager::EnableTodayBonus() const {
    // A calendar day counts, not 24 hours: after a bonus at 23:50 the next one is open ten minutes
    // later, after one at 0:10 only at the following midnight. A time of 0 means there was none
    // yet; a negative one keeps the bonus closed.
    return offer_.LayoutId == LAYOUT_TYPE_ONEDAY_ONCE &&
           (lastReceivedTimeMillis_ == 0 ||
            (lastReceivedTimeMillis_ > 0 && NextMidnight(lastReceivedTimeMillis_) <= ClockTime::GetTime()));
}

bool InstallManager::EnableBonusItemData(const BonusItem& item) const {
    // A game brings its bonus once: as soon as Provisioning has listed its number, further items
    // with that number are refused.
    return offer_.LayoutId == LAYOUT_TYPE_ONEDAY_ONCE &&
           std::ranges::find(installList_, item.installDataGid_, &InstallDataInfo::gid_) ==
               installList_.end();
}

void InstallManager::ExecuteApplyBonus(BonusItem item) {
    // The item is taken by value, so clamping leaves the caller's own untouched. The limit has to
    // be applied before the item is entered.
    item.ClampBonusValue(offer_.BonusMax);
    Provisioning(item);
}

void InstallManager::Provisioning(const BonusItem& item) {
    // The later time wins, so an item with an older time can't reopen a day that is already used.
    lastReceivedTimeMillis_ = std::max(lastReceivedTimeMillis_, item.receivedTimeMillis_);
    // The state changes only between STATE_NONE and STATE_RECEIVE. If the record or the item holds
    // another value, the record keeps what it has.
    const bool known = state_ == STATE_NONE || state_ == STATE_RECEIVE;
    if (known && (item.state_ == STATE_NONE || item.state_ == STATE_RECEIVE)) {
        state_ = item.state_;
    }
    const auto installed = std::ranges::find(installList_, item.installDataGid_, &InstallDataInfo::gid_);
    if (installed == installList_.end()) {
        installList_.push_back({item.installDataGid_, item.receivedTimeMillis_});
    } else {
        // A game already listed gets the new time instead of a second entry, which keeps the
        // numbers unique for EnableBonusItemData.
        installed->gottenTime_ = item.receivedTimeMillis_;
    }
    gameAppliStateList_ = item.gameAppliStateList_;
    PeltaBase::GetInstance().SetReserveSave(true); // which is tried until it works
}

void InstallManager::LaunchBonusFlow() {
    constexpr int32_t NoCompanion = -2;
    PeltaBase& client = PeltaBase::GetInstance();
    client.SetReserveSaveEnable(false); // nothing of it is saved by halves
    // Runs on each way out, after the bonus was applied or an exception was thrown. The failure of
    // the save is caught inside, so that reserved saves are switched on again in any case.
    Finally saved([&] {
        JThread::Shelter untilItIs;
        try {
            client.Save();
        } catch (const std::exception& error) {
            Log::Error(u"after the bonus", error);
        }
        client.SetReserveSaveEnable(true);
    });
    if (PeltaPlugin::ClosePeltaClub()) {
        WaitForCompanion();
    }
    // The worker waits for the bytes, which are put together on the UI thread because the record
    // belongs to it.
    const Bytes data = IApplication::RunOnUiThread([this] { return WriteSendData(std::nullopt); });
    const PeltaPlugin::BonusResult result =
        PeltaPlugin::LaunchBonusFlow(String(IntentUtil::PackSendData(data)), RequestCode);
    // This status doesn't end the method: if no bonus came with it, the guide is pushed and the
    // caller gets the exception below as well.
    if (JInteger::ParseInt(result.Status) == NoCompanion) {
        FormManager::GetInstance().Push(std::make_shared<InstallForm>(InstallForm::TYPE_NO_INSTALL));
    }
    if (!result.Bonus) {
        throw IOException(Text(result.Status, u",", result.Message));
    }
    const BonusItem item = BonusItem::Unpack(*result.Bonus);
    IApplication::RunOnUiThread([&] { ExecuteApplyBonus(item); });
}

} // namespace game
