#pragma once

#include <atomic>
#include <deque>
#include <functional>
#include <memory>

#include "framework/core/Progress.h"
#include "framework/online/SupportRequests.h"

namespace game {

// Sends something to the support, or fetches it from there, on a thread of its own.
class SupportTransfer : public std::enable_shared_from_this<SupportTransfer> {
public:
    // What a script of the support gets in pieces, after a text for the people there.
    struct Parcel {
        pelta::String Address; // with the query
        pelta::String Description;
        pelta::Bytes Data;
    };
    static std::shared_ptr<SupportTransfer> Send(std::function<Parcel()> pack); // which runs on the thread
    // See SupportData for what it can be. The support reads the errors beside it.
    static std::shared_ptr<SupportTransfer> Send(int32_t what, pelta::StringView errors);
    static std::shared_ptr<SupportTransfer> Receive();

    // After a failure, sending goes on with the piece that failed.
    void Start();
    bool IsRunning() const { return state_ == Running; }
    bool HasSucceeded() const { return state_ == Succeeded; }
    int32_t Percent() const { return progress_.Value; }
    const pelta::Bytes& Received() const {
        return received_;
    } // once it has succeeded; empty: nothing is there

private:
    enum State { Waiting, Running, Succeeded, Failed };
    using Piece = pelta::SupportRequests::SpTask;

    void Run();
    void Prepare(const Parcel& parcel);
    void SendPieces();

    std::function<void()> work_;
    std::atomic<State> state_ = Waiting;
    pelta::Progress progress_;
    pelta::String address_;
    pelta::String date_;       // by which the support puts the pieces together
    std::deque<Piece> pieces_; // that are left
    size_t count_ = 0;         // with those that were sent; 0: they aren't made yet
    pelta::Bytes received_;
};

} // namespace game
