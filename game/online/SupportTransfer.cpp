#include "game/online/SupportTransfer.h"

#include "framework/core/Config.h"
#include "framework/core/Exception.h"
#include "framework/core/JCalendar.h"
#include "framework/core/JNumber.h"
#include "framework/core/JThread.h"
#include "framework/core/Log.h"
#include "framework/online/Http.h"
#include "framework/online/PeltaBase.h"
#include "game/online/SupportData.h"

namespace game {

using namespace pelta;

namespace {

constexpr int32_t PieceSize = 51'200;

String Address() {
    return Text(PeltaBase::URL_SP(), u"&ver=", Config::APPLI_VERSION);
}

// What the support reads before the records.
String Describe(int32_t what, StringView errors, StringView problem) {
    const String kind = what == SupportData::ALL        ? String(u"system")
                        : what < SupportData::AUTOMATIC ? Text(u"save", what + 1)
                                                        : Text(u"auto", what - SupportData::AUTOMATIC + 1);
    return Text(u"dev=", Config::GetPlatform(), u"\nver", Config::APPLI_VERSION, u"\nerr=", errors, u"\n",
                kind, problem.empty() ? String() : Text(u"\nfailed-read[", problem, u"]"));
}

Bytes Utf8(StringView text) {
    const std::string utf8 = ToUtf8(text);
    return Bytes(utf8.begin(), utf8.end());
}

} // namespace

std::shared_ptr<SupportTransfer> SupportTransfer::Send(int32_t what, StringView errors) {
    auto transfer = std::make_shared<SupportTransfer>();
    transfer->prepare_ = [transfer = transfer.get(), what, errors = String(errors)] {
        transfer->PrepareToSend(what, errors);
    };
    return transfer;
}

std::shared_ptr<SupportTransfer> SupportTransfer::Receive() {
    auto transfer = std::make_shared<SupportTransfer>();
    transfer->prepare_ = [transfer = transfer.get()] { transfer->PrepareToReceive(); };
    return transfer;
}

void SupportTransfer::Start() {
    state_ = Running;
    JThread([self = shared_from_this()] { self->Run(); }).Start();
}

int32_t SupportTransfer::Percent() const {
    return count_ == 0 ? 0 : done_ * 100 / count_;
}

void SupportTransfer::Run() {
    try {
        if (prepare_) {
            prepare_();
            prepare_ = nullptr;
            count_ = int32_t(requests_.size());
        }
        for (; !requests_.empty(); requests_.pop_front()) {
            requests_.front()();
            ++done_;
        }
        state_ = Succeeded;
    } catch (const std::exception& error) {
        Log::Info(u"the support", error);
        state_ = Failed;
    }
}

void SupportTransfer::PrepareToSend(int32_t what, StringView errors) {
    SupportData::Packed packed = SupportData::Pack(what);
    const String date = JCalendar().GetString(u"&date=([YYYY].[MM].[DD]_[HH].[mm].[ss])");
    const auto add = [&](StringView file, int32_t index, Bytes piece) {
        requests_.push_back([url = Text(Address(), u"&file=", file, u"&index=", index, date),
                             piece = std::move(piece)] { Http::Connect(url, piece, true); });
    };
    add(u"info", 0, Utf8(Describe(what, errors, packed.Problem)));
    const std::span<const uint8_t> data = packed.Data;
    for (size_t begin = 0; begin < data.size(); begin += PieceSize) {
        const auto piece = data.subspan(begin, std::min(size_t(PieceSize), data.size() - begin));
        add(u"save", int32_t(begin / PieceSize), Bytes(piece.begin(), piece.end()));
    }
}

void SupportTransfer::PrepareToReceive() {
    const String url = Address() + u"&load=save.bin";
    const Bytes reply = Http::Connect(url + u"&size=1", std::nullopt, false);
    const int32_t size = JInteger::ParseInt(ToUtf16(std::string(reply.begin(), reply.end())));
    for (int64_t begin = 0; begin < size; begin += PieceSize) {
        requests_.push_back([=, this] {
            const int64_t length = std::min(int64_t(PieceSize), size - begin);
            const Bytes piece =
                Http::Connect(Text(url, u"&pos=", begin, u"&len=", length), std::nullopt, false);
            if (std::ssize(piece) != length) {
                throw IOException(u"a piece is cut short");
            }
            received_.insert(received_.end(), piece.begin(), piece.end());
        });
    }
}

} // namespace game
