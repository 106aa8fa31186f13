#pragma once

#include <mutex>
#include <optional>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

// The steps in which the client starts, and how far it is. Any thread may ask.
class StartProcesses {
public:
    // Percent. Where the game has steps of its own, each step counts by its weight.
    int32_t GetStartProgress() const;
    // The progress of the framework's steps and of the game's, in percent. They only go up.
    void SetSystemStartProgress(int32_t progress) { Raise(0, progress); }
    void SetOnStartProgress(int32_t progress) { Raise(1, progress); }

    // Steps of the game's own, for OnInit. Their tasks are what their weight is, if it isn't given.
    void AddStartProcess(StringView name, int32_t taskCount = 1) {
        AddStartProcess(name, taskCount, taskCount);
    }
    void AddStartProcess(StringView name, int32_t taskCount, int32_t weight);

protected:
    struct StartProcess {
        String Name;
        int32_t TaskCount, Weight;
        int32_t TaskIndex = 0; // so many of its tasks are done
    };

    void SetStartProcesses(std::vector<StartProcess> processes);
    void AddLastProcess(StartProcess process);
    void ClearStartProgress();
    std::optional<String> CurrentStartProcess() const; // none: all are done
    void NextStartProcess();
    // How many tasks of the current step are done, if it has this name.
    void SetTaskIndex(StringView name, int32_t index);

private:
    void Raise(size_t part, int32_t progress);

    mutable std::mutex lock_;
    std::vector<StartProcess> processList_;
    size_t processNow_ = 0;
    bool processProgressOn_ = false; // the game has steps of its own
    int32_t prgStart_[2] = {};
};

} // namespace pelta
