#include "framework/online/ConnectTaskList.h"

#include "framework/core/ClockTime.h"
#include "framework/core/Finally.h"
#include "framework/core/JThread.h"
#include "framework/core/StreamUtil.h"
#include "framework/core/UiThread.h"

namespace pelta {
namespace {

constexpr int64_t Day = 24 * 60 * 60 * 1000;

bool IsExpired(const ConnectTask& task, int64_t now) {
    const int64_t days = (now - task.Time) / Day;
    return (task.DayMax != -1 && days >= task.DayMax) || (task.CountMax != -1 && task.Count >= task.CountMax);
}

} // namespace

// The address, a byte that tells whether a body follows, the body, the time in 8 bytes, and the three counts
// in one byte each.
void ConnectTask::Serialize(OutputStream& os) const {
    StreamUtil::WriteString(os, Url.Get());
    StreamUtil::WriteBoolean(os, Send.has_value());
    if (Send) {
        StreamUtil::WriteBlock(os, *Send);
    }
    StreamUtil::WriteLong(os, Time);
    for (int8_t count : {Count, DayMax, CountMax}) {
        StreamUtil::WriteByte(os, count);
    }
}

ConnectTask ConnectTask::Deserialize(InputStream& stream) {
    ConnectTask task;
    task.Url = StreamUtil::ReadString(stream).value_or(u"");
    if (StreamUtil::ReadBoolean(stream)) {
        task.Send = StreamUtil::ReadBlock(stream);
    }
    task.Time = StreamUtil::ReadLong(stream);
    for (int8_t* count : {&task.Count, &task.DayMax, &task.CountMax}) {
        *count = StreamUtil::ReadByte(stream);
    }
    return task;
}

void ConnectTaskList::Add(ConnectTask task) {
    std::lock_guard guard(lock_);
    tasks_.push_back(std::make_shared<ConnectTask>(std::move(task)));
}

int32_t ConnectTaskList::Size() const {
    std::lock_guard guard(lock_);
    return int32_t(tasks_.size());
}

std::shared_ptr<const ConnectTask> ConnectTaskList::First() const {
    std::lock_guard guard(lock_);
    return tasks_.empty() ? nullptr : tasks_.front();
}

void ConnectTaskList::Execute(const SendMethod& send) {
    // Two at once would send the same request twice. Whoever is sending needs the UI thread, which therefore
    // leaves its turn to them.
    while (executing_.exchange(true)) {
        if (UiThread::IsCurrent()) {
            return;
        }
        JThread::Sleep(10);
    }
    Finally ended([this] { executing_ = false; });
    Result result = Result::Answered;
    while (result == Result::Answered) {
        const std::shared_ptr<const ConnectTask> task = First();
        if (!task) {
            return;
        }
        result = send(*task);
        Remove(task.get(), result);
    }
}

void ConnectTaskList::Remove(const ConnectTask* sent, Result result) {
    // The UI thread tells the time, and may be saving the list: it isn't asked under the lock.
    const int64_t now = ClockTime::GetTime();
    std::lock_guard guard(lock_);
    const auto found = std::ranges::find(tasks_, sent, &std::shared_ptr<ConnectTask>::get);
    if (found == tasks_.end()) {
        return; // a stored state has replaced the list
    }
    const std::shared_ptr<ConnectTask> task = *found;
    tasks_.erase(found);
    if (result == Result::Failed) {
        task->Count = int8_t(std::min(task->Count + 1, 100));
    }
    if (result == Result::Maintenance || (result == Result::Failed && !IsExpired(*task, now))) {
        tasks_.push_back(task);
    }
}

void ConnectTaskList::Serialize(OutputStream& os) const {
    std::lock_guard guard(lock_);
    StreamUtil::WriteInt(os, int32_t(tasks_.size()));
    for (const auto& task : tasks_) {
        task->Serialize(os);
    }
}

void ConnectTaskList::Deserialize(InputStream& stream) {
    std::deque<std::shared_ptr<ConnectTask>> tasks;
    for (int32_t count = StreamUtil::ReadInt(stream); count > 0; count--) {
        tasks.push_back(std::make_shared<ConnectTask>(ConnectTask::Deserialize(stream)));
    }
    std::lock_guard guard(lock_);
    tasks_ = std::move(tasks);
}

} // namespace pelta
