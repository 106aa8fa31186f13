#pragma once

#include <array>
#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>
#include <variant>
#include <vector>

#include "framework/app/SaveRecorderBase.h"
#include "framework/core/JThread.h"
#include "framework/storage/Property.h"

namespace pelta {

class FormBase;

// Writes a game's saves: at once, when the running step ends, or beside the steps on a thread of its own. A
// game derives one, which says what is written. Any thread may ask for a save; all but an automatic one is
// made on the UI thread. Whoever overrides PreSaveGame or PostSaveGame calls CancelAutoSave when it goes.
class SaveRecorder : public SaveRecorderBase {
public:
    explicit SaveRecorder(bool existAutoSave) : existAutoSave_(existAutoSave) {}
    ~SaveRecorder() override;

    // Saves now, or else when the step ends; what is asked for several times until then is saved once.
    void SaveGame(bool automatic, bool immediate);
    void SaveSystem();

    // Keeps other threads out until as many calls to Unlock follow. The form manager holds it while a step
    // runs.
    void Lock() override;
    void Unlock() { Unlock(false); }
    void Unlock(bool forced) override;

    // The record's blobs, by their number.
    using Blocks = std::vector<std::optional<Bytes>>;
    // How a record is saved. All but Pack may be missing.
    struct Packing {
        std::function<std::optional<Bytes>(int32_t id)> Pack; // makes a blob anew
        std::function<void()> PreSave = {}, PrePack = {};
        std::function<void(const Blocks& blocks)> PostPack = {};
        std::function<void(const Bytes& record)> PostSave = {}; // writes it
    };
    using Record = std::variant<const Property*, const SecureProperty*>;
    // Packs a record and hands it over. An automatic save does so on a thread, from a moment between two
    // steps: no block is packed while a step runs, and no step waits for more than one block, unless the
    // game changes faster than it can be packed. It is only made while one of the screens that lie on the
    // stack now is on top. While it runs, the next one makes it begin anew, with what the first was given;
    // that has to stay until then.
    void SaveGame(bool automatic, Record record, Packing packing, bool log = false);
    // Waits until the thread of the automatic save has gone.
    void CancelAutoSave();
    bool IsAutoSaving(); // and has yet to hand the record over

protected:
    virtual void OnSaveGame(bool automatic) = 0;
    virtual void OnSaveSystem() = 0;
    virtual void PreSaveGame() {}
    virtual void PostSaveGame() {}

    // Both of these are for the game's own recorder.
    const bool existAutoSave_;
    std::array<int64_t, 2> lastSaveTime_ = {};

private:
    struct SaveData;
    struct AutoSaveLogData {
        int64_t LockTotalTime = 0, LockTime = 0; // for which steps were held
        int32_t TryCount = 0;
    };

    void SaveNow(bool automatic);
    bool TryLock();
    template <class F> bool BetweenSteps(F action);

    void StartAutoSave(Record record, Packing packing, bool log);
    void RunAutoSave();
    void AutoSave();
    bool EndAutoSave();
    bool IsBreak() const { return asCancel_ || asRedo_; }
    bool CheckSaveForm();
    bool WaitSaveForm();
    bool MakeSaveData(SaveData& data);
    bool PackBesideSteps(SaveData& data, bool& whole);
    bool PackChanging(SaveData& data);
    bool PackRest(SaveData& data, size_t begin);
    void CopyProperty(SaveData& data);
    void ShowLog(const SaveData& data, int64_t packTime, int64_t totalTime);

    std::array<std::atomic<bool>, 2> saveReserve_ = {}; // by hand, automatic

    std::mutex lock_; // of the next two
    std::thread::id lockThread_;
    int32_t lockThreadCount_ = 0;
    std::atomic<int32_t> lockWaiting_ = 0; // calls to Lock: the automatic save lets them go first

    // The automatic save. What isn't atomic is set while its thread doesn't run, or belongs to the UI thread.
    Record asProperty_;
    Packing asPacking_;
    bool asLog_ = false;
    AutoSaveLogData asLogData_;
    JThread asThread_;
    std::vector<std::weak_ptr<FormBase>> asForms_;
    std::atomic<bool> asRedo_ = false, asCancel_ = false;
    std::atomic<bool> asCheckSaveForm_ = false; // not handed over yet
};

} // namespace pelta
