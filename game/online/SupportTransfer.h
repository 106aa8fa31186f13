#pragma once

#include <atomic>
#include <deque>
#include <functional>
#include <memory>

#include "framework/core/Text.h"

namespace game {

// Sends something to the support, or fetches it from there, piece by piece on a thread of its own.
class SupportTransfer : public std::enable_shared_from_this<SupportTransfer> {
public:
    // See SupportData for what it can be. The support reads the errors first.
    static std::shared_ptr<SupportTransfer> Send(int32_t what, pelta::StringView errors);
    static std::shared_ptr<SupportTransfer> Receive();

    // After a failure, it goes on with the piece that failed.
    void Start();
    bool IsRunning() const { return state_ == Running; }
    bool HasSucceeded() const { return state_ == Succeeded; }
    int32_t Percent() const;
    const pelta::Bytes& Received() const { return received_; } // whole once it has succeeded

private:
    enum State { Waiting, Running, Succeeded, Failed };
    using Request = std::function<void()>;

    void Run();
    void PrepareToSend(int32_t what, pelta::StringView errors);
    void PrepareToReceive();

    std::atomic<State> state_ = Waiting;
    std::function<void()> prepare_; // makes the requests; none once it has
    std::deque<Request> requests_;  // that are left
    std::atomic<int32_t> count_ = 0, done_ = 0;
    pelta::Bytes received_;
};

} // namespace game
