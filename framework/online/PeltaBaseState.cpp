// What the client knows and keeps from one run to the next.
#include "framework/core/Config.h"
#include "framework/core/JNumber.h"
#include "framework/core/StreamUtil.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Try.h"
#include "framework/core/UiThread.h"
#include "framework/online/ITapjoy.h"
#include "framework/online/PeltaBase.h"

namespace pelta {
namespace {

constexpr int32_t ClientFlags = 0xFFFF; // the others belong to a game

int32_t ToNumber(StringView id) {
    return JInteger::TryParse(id).value_or(-1);
}

} // namespace

int32_t PeltaBase::GetUserIdInt() const {
    return ToNumber(GetUserId());
}

int32_t PeltaBase::GetFriendIdInt() const {
    return ToNumber(GetFriendId());
}

int32_t PeltaBase::GetAppliVersion() const {
    const int32_t version = appliVersion_;
    return version == 0 ? Config::APPLI_VERSION : version;
}

int32_t PeltaBase::GetLatestVersion() const {
    const int32_t version = latestVersion_;
    return version == 0 ? GetAppliVersion() : version;
}

int32_t PeltaBase::GetArgumentsNum() const {
    std::lock_guard guard(lock_);
    return int32_t(arguments_.size());
}

String PeltaBase::GetArgument(int32_t index) const {
    std::lock_guard guard(lock_);
    return index >= 0 && size_t(index) < arguments_.size() ? arguments_[size_t(index)] : String();
}

int32_t PeltaBase::GetArgumentInt(int32_t index) const {
    const String argument = GetArgument(index);
    const std::optional<int32_t> number =
        argument.starts_with(u"0x") ? JInteger::TryParse(StringUtil::Trim(StringView(argument).substr(2)), 16)
                                    : JInteger::TryParse(argument);
    return number.value_or(0);
}

bool PeltaBase::Check(int32_t bits) const {
    return (flag_ & bits) != 0;
}

void PeltaBase::On(int32_t bits) {
    std::lock_guard guard(lock_);
    flag_ = flag_ | bits;
}

void PeltaBase::Off(int32_t bits) {
    std::lock_guard guard(lock_);
    flag_ = flag_ & ~bits;
}

void PeltaBase::SetGameFlags(int32_t flags) {
    std::lock_guard guard(lock_);
    flag_ = (flag_ & ClientFlags) | flags;
}

void PeltaBase::SaveOnUiThread() {
    UiThread::Run([this] { Save(); });
}

void PeltaBase::AccessCounter(int32_t type, StringView name, int64_t up, bool save) {
    (type == ACCESSCOUNT_COMMON ? accessCounter_ : userCounter_).Add(name, up);
    if (save) {
        // After an error the count stays, and is saved with the next one.
        Try(u"AccessCounter", [this] { SaveOnUiThread(); });
    }
}

// The stored state, the highest byte of a number first:
//
//   1   version: 1
//   -   user id, friend id
//   1   account type
//   4   starts so far
//   8   reserved
//   4   the client's flags
//   8   when the payment server was last told of coins; from version 1 on
//   -   common counters, user counters (AccessCounters)
//   -   the requests that wait (ConnectTaskList)
//   -   the game's own part
Bytes PeltaBase::Write() {
    if (!init_) {
        return Bytes();
    }
    ByteArrayOutputStream own; // first: it may set marks that have to be stored
    OnWrite(own);
    ByteArrayOutputStream os;
    StreamUtil::WriteByte(os, 1);
    StreamUtil::WriteString(os, GetUserId());
    StreamUtil::WriteString(os, GetFriendId());
    StreamUtil::WriteByte(os, accountType_);
    StreamUtil::WriteInt(os, startCount_);
    StreamUtil::WriteLong(os, reservedValue_);
    StreamUtil::WriteInt(os, flag_ & ClientFlags);
    StreamUtil::WriteLong(os, lastCoinTime_);
    accessCounter_.Serialize(os);
    userCounter_.Serialize(os);
    connectTaskList_.Serialize(os);
    os.Write(own.Content());
    return os.ToByteArray();
}

void PeltaBase::Load(const std::optional<Bytes>& data) {
    if (!data || data->empty()) {
        return;
    }
    ByteArrayInputStream stream{std::span(*data)};
    const int32_t version = StreamUtil::ReadByte(stream);
    userId_ = StreamUtil::ReadString(stream).value_or(u"");
    friendId_ = StreamUtil::ReadString(stream).value_or(u"");
    accountType_ = StreamUtil::ReadByte(stream);
    startCount_ = StreamUtil::ReadInt(stream);
    reservedValue_ = StreamUtil::ReadLong(stream);
    flag_ = StreamUtil::ReadInt(stream);
    if (version >= 1) {
        lastCoinTime_ = StreamUtil::ReadLong(stream);
    }
    accessCounter_.Deserialize(stream);
    userCounter_.Deserialize(stream);
    connectTaskList_.Deserialize(stream);
    OnLoad(stream);
}

// The game's flags in 4 bytes, and the game's own part.
Bytes PeltaBase::WriteGame() {
    ByteArrayOutputStream own;
    OnWriteGame(own);
    ByteArrayOutputStream os;
    StreamUtil::WriteInt(os, flag_ & ~ClientFlags);
    os.Write(own.Content());
    return os.ToByteArray();
}

// What was earned on the offer wall can be spent in each game.
void PeltaBase::AskForBalance() const {
    UiThread::Run([this] {
        if (ITapjoy* wall = GetTapjoy()) {
            wall->CallBalance();
        }
    });
}

void PeltaBase::LoadGame(const std::optional<Bytes>& data) {
    AskForBalance();
    if (data && !data->empty()) {
        ByteArrayInputStream stream{std::span(*data)};
        SetGameFlags(StreamUtil::ReadInt(stream));
        OnLoadGame(stream);
    }
    GetInstance().SetGameState(true);
}

void PeltaBase::NewGame(int32_t take) {
    AskForBalance();
    SetGameFlags(0);
    OnNewGame(take);
    GetInstance().SetGameState(true);
}

} // namespace pelta
