/*
 * Runs one upload or download on a thread of its own, while other threads ask for its state and
 * its percentage. The factories only put the work into work_; Start runs it and sets the state by
 * whether it throws. An upload is packed and cut at its first start, and what is left of its queue
 * outlives a failure.
 */
#include "game/online/SupportTransfer.h"

#include "framework/core/Config.h"
#include "framework/core/JCalendar.h"
#include "framework/core/JThread.h"
#include "framework/core/Log.h"
#include "framework/online/Http.h"
#include "game/online/SupportData.h"

namespace game {

using namespace pelta;

namespace {

// What the support reads before the records.
String Describe(int32_t what, StringView errors, StringView problem) {
    const String kind = what == SupportData::ALL        ? String(u"system")
                        : what < SupportData::AUTOMATIC ? Text(u"save", what + 1)
                                                        : Text(u"auto", what - SupportData::AUTOMATIC + 1);
    return Text(u"dev=", Config::GetPlatform(), u"\nver", Config::APPLI_VERSION, u"\nerr=", errors, u"\n",
                kind, problem.empty() ? String() : Text(u"\nfailed-read[", problem, u"]"));
}

} // namespace

std::shared_ptr<SupportTransfer> SupportTransfer::Send(std::function<Parcel()> pack) {
    auto transfer = std::make_shared<SupportTransfer>();
    // The plain pointer avoids a ring: work_ belongs to the transfer, and a shared pointer in it
    // would keep both alive for ever. Start's thread holds the shared one while the work runs.
    transfer->work_ = [transfer = transfer.get(), pack = std::move(pack)] {
        // When pack() throws, the count is still 0, and the next start packs again.
        if (transfer->count_ == 0) {
            transfer->Prepare(pack());
        }
        transfer->SendPieces();
    };
    return transfer;
}

std::shared_ptr<SupportTransfer> SupportTransfer::Send(int32_t what, StringView errors) {
    return Send([what, errors = String(errors)]() -> Parcel {
        SupportData::Packed packed = SupportData::Pack(what);
        return {SupportRequests::URL_SP(), Describe(what, errors, packed.Problem), std::move(packed.Data)};
    });
}

std::shared_ptr<SupportTransfer> SupportTransfer::Receive() {
    auto transfer = std::make_shared<SupportTransfer>();
    transfer->work_ = [transfer = transfer.get()] {
        transfer->received_ = SupportRequests::SpIn(u"", &transfer->progress_);
    };
    return transfer;
}

void SupportTransfer::Start() {
    state_ = Running;
    JThread([self = shared_from_this()] { self->Run(); }).Start();
}

void SupportTransfer::Run() {
    try {
        work_();
        state_ = Succeeded;
    } catch (const std::exception& error) {
        Log::Info(u"the support", error);
        state_ = Failed;
    }
}

void SupportTransfer::Prepare(const Parcel& parcel) {
    constexpr size_t PieceSize = 51'200;
    address_ = parcel.Address;
    const std::vector<Piece> pieces =
        SupportRequests::CutIntoPieces(parcel.Description, parcel.Data, PieceSize);
    pieces_.assign(pieces.begin(), pieces.end());
    count_ = pieces_.size();
    // Taken once for the whole parcel, so pieces sent after another start still carry the same
    // date.
    date_ = JCalendar().GetString(u"([YYYY].[MM].[DD]_[HH].[mm].[ss])");
}

void SupportTransfer::SendPieces() {
    // A piece leaves the queue after Connect has returned. One that throws stays in front for the
    // next start.
    for (; !pieces_.empty(); pieces_.pop_front()) {
        // With 6 of 8 pieces left this is 2 * 100 / 8 = 25.
        progress_.Value = int32_t((count_ - pieces_.size()) * 100 / count_);
        const Piece& piece = pieces_.front();
        Http::Connect(Text(address_, u"&file=", piece.File, u"&index=", piece.Position, u"&date=", date_),
                      piece.Data, true);
    }
}

} // namespace game
