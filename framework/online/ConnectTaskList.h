#pragma once

#include <atomic>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>

#include "framework/core/Masked.h"

namespace pelta {

class InputStream;
class OutputStream;

// A request that waits until its server answers it.
struct ConnectTask {
    SecureString Url; // whole, but for the time stamp
    std::optional<Bytes> Send;
    int64_t Time = 0;                  // when it was made, by the trusted clock
    int8_t Count = 0;                  // failures so far
    int8_t DayMax = -1, CountMax = -1; // a failure beyond these drops it; -1: never

    void Serialize(OutputStream& os) const;
    static ConnectTask Deserialize(InputStream& stream);
};

// The requests that wait, oldest first. One stays in front while it is being sent, so that a save at that
// moment holds it too; servers know a request that comes twice. Any thread may use the list, and none waits
// for a request.
class ConnectTaskList {
public:
    enum class Result { Answered, Failed, Maintenance };
    using SendMethod = std::function<Result(const ConnectTask& task)>;

    void Add(ConnectTask task);
    int32_t Size() const;
    // Sends the requests in turn. The first failure ends that; its request then waits behind the others,
    // unless it has failed for too long. Maintenance is no failure of the request.
    void Execute(const SendMethod& send);

    // As part of the stored state.
    void Serialize(OutputStream& os) const;
    void Deserialize(InputStream& stream);

private:
    std::shared_ptr<const ConnectTask> First() const;
    void Remove(const ConnectTask* task, Result result);

    mutable std::mutex lock_;
    std::deque<std::shared_ptr<ConnectTask>> tasks_;
    std::atomic<bool> executing_ = false;
};

} // namespace pelta
