/*
 * Measures the start in one of two ways, with all state behind one mutex. Until AddStartProcess is
 * called, the progress is the average of two percentages; after that it comes from the weighted
 * steps in a list, with an index to the current one. SetStartProcesses replaces the list and
 * resets index and mode, so steps added before it are lost.
 */
#include "framework/online/StartProcesses.h"

#include "framework/core/Types.h"

namespace pelta {

int32_t StartProcesses::GetStartProgress() const {
    std::lock_guard guard(lock_);
    if (!processProgressOn_) {
        return (prgStart_[0] + prgStart_[1]) / 2;
    }
    int64_t sum = 0, done = 0;
    for (size_t i = 0; i < processList_.size(); i++) {
        const StartProcess& process = processList_[i];
        sum += process.Weight;
        if (i < processNow_) {
            done += process.Weight;
        } else if (i == processNow_ && process.TaskCount != 0) {
            // Weights 1 and 3, the second step at 1 of 2 tasks: 1 + 1 * 3 / 2 is 2 in whole
            // numbers, and 2 of 4 gives 50.
            done += int64_t(process.TaskIndex) * process.Weight / process.TaskCount;
        }
    }
    return sum == 0 ? 0 : int32_t(done * 100 / sum);
}

void StartProcesses::Raise(size_t part, int32_t progress) {
    std::lock_guard guard(lock_);
    prgStart_[part] = std::max(prgStart_[part], std::min(progress, 100));
}

void StartProcesses::AddStartProcess(StringView name, int32_t taskCount, int32_t weight) {
    std::lock_guard guard(lock_);
    processList_.push_back({String(name), taskCount, weight});
    processProgressOn_ = true;
}

void StartProcesses::SetStartProcesses(std::vector<StartProcess> processes) {
    std::lock_guard guard(lock_);
    processList_ = std::move(processes);
    processNow_ = 0;
    processProgressOn_ = false;
}

void StartProcesses::AddLastProcess(StartProcess process) {
    std::lock_guard guard(lock_);
    // The mode stays as it is, so a list of such steps alone doesn't end the averaging.
    processList_.push_back(std::move(process));
}

void StartProcesses::ClearStartProgress() {
    std::lock_guard guard(lock_);
    std::ranges::fill(prgStart_, 0);
}

std::optional<String> StartProcesses::CurrentStartProcess() const {
    std::lock_guard guard(lock_);
    return processNow_ < processList_.size() ? std::optional(processList_[processNow_].Name) : std::nullopt;
}

void StartProcesses::NextStartProcess() {
    std::lock_guard guard(lock_);
    processNow_++;
}

void StartProcesses::SetTaskIndex(StringView name, int32_t index) {
    std::lock_guard guard(lock_);
    // A report under another step's name is dropped.
    if (processNow_ < processList_.size() && processList_[processNow_].Name == name) {
        processList_[processNow_].TaskIndex = index;
    }
}

} // namespace pelta
