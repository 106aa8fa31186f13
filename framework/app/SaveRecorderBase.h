#pragma once

namespace pelta {

// Decides when a game is saved. The recorder is locked while a step runs; what was to be saved meanwhile is
// saved when the step ends. The recorder that was made last is in charge.
class SaveRecorderBase {
public:
    SaveRecorderBase() { instance_ = this; }
    virtual ~SaveRecorderBase() {
        if (instance_ == this) {
            instance_ = nullptr;
        }
    }
    SaveRecorderBase(const SaveRecorderBase&) = delete;
    static SaveRecorderBase* GetInstance() { return instance_; }

    virtual void Lock() = 0;
    virtual void Unlock(bool forced) = 0; // forced: however often it was locked

    // What the form manager calls.
    static void BeginStep() {
        if (instance_) {
            instance_->Lock();
        }
    }
    static void EndStep() {
        if (instance_) {
            instance_->Unlock(true);
        }
    }

private:
    static inline SaveRecorderBase* instance_ = nullptr;
};

} // namespace pelta
