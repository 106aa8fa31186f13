/*
 * Saves a game at once on the UI thread, at a step's end through saveReserve_, or from asThread_
 * while the steps go on. SaveNow puts the hooks around OnSaveGame; the SaveGame that takes a
 * record either packs it straight through or starts the thread. The thread packs one block at a
 * time under the lock, by way of BetweenSteps, until all blocks belong to one moment, and then
 * calls PostSave. The UI thread interrupts it through asRedo_ and asCancel_, which IsBreak reads.
 */
#include "framework/app/SaveRecorder.h"

#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Finally.h"
#include "framework/core/JSystem.h"
#include "framework/core/Log.h"
#include "framework/online/PeltaBase.h"

namespace pelta {
namespace {

// Skips an empty handler, which is what lets a Packing leave out its optional parts.
template <class F, class... Arguments> void Call(const F& handler, const Arguments&... arguments) {
    if (handler) {
        handler(arguments...);
    }
}

Property ToProperty(const Property& record) {
    return record;
}
Property ToProperty(const SecureProperty& record) {
    return record.Convert<int32_t, int64_t, String>();
}
// The variant holds pointers, so the copy has the values that the record has at the time of the
// call.
Property ToProperty(const SaveRecorder::Record& record) {
    return std::visit([](const auto* typed) { return ToProperty(Deref(typed)); }, record);
}

int32_t CountBlocks(const SaveRecorder::Record& record) {
    return std::visit([](const auto* typed) { return Deref(typed).bins.size(); }, record);
}

bool IsTermination() {
    const IApplication* app = IApplication::GetCurrentApp();
    return app && app->IsTermination();
}

FormManagerBase& Forms() {
    return Deref(FormManagerBase::GetInstance());
}

} // namespace

// A record that was packed twice, one block after the other. Where both agree, nothing has changed between
// the end of the first pack and the beginning of the second, which is when the record's numbers were copied.
struct SaveRecorder::SaveData {
    struct Block {
        int32_t Id = 0, Mis = 0; // how often it had changed
        bool Failed = false;     // in one of the two
    };

    explicit SaveData(int32_t count) : Before(size_t(count)), Now(size_t(count)), Order(size_t(count)) {
        for (int32_t i = 0; i < count; i++) {
            Order[size_t(i)].Id = i;
        }
    }

    // The last pack moves to Before and Now is emptied, so a pack that throws leaves no stale
    // block behind. The exception ends here and only marks the block, which lets the others still
    // be packed.
    void Pack(Block& block, const Packing& packing) {
        Before[size_t(block.Id)] = std::exchange(Now[size_t(block.Id)], std::nullopt);
        try {
            Now[size_t(block.Id)] = packing.Pack(block.Id);
        } catch (const std::exception& error) {
            Log::Info(u"SaveRecorder", error);
            block.Failed = Failed = true;
        }
    }

    bool Compare() {
        bool same = true;
        for (Block& block : Order) {
            // A failed pack leaves an empty value, which could equal a block that is rightly
            // missing; the mark tells them apart. It is read first so that it is cleared in each
            // comparison.
            if (std::exchange(block.Failed, false) || Before[size_t(block.Id)] != Now[size_t(block.Id)]) {
                block.Mis++;
                same = false;
            }
        }
        // PackChanging relies on this order: if blocks 0, 1 and 2 have changed 0, 2 and 1 times,
        // they are now listed as 1, 2, 0.
        std::ranges::stable_sort(Order, std::greater(), &Block::Mis);
        return same;
    }

    Property Record;
    Blocks Before, Now;
    std::vector<Block> Order; // those that change most come first
    bool Failed = false;      // the pack that runs
};

SaveRecorder::~SaveRecorder() {
    JThread::Shelter shelter;
    // The thread works on this object's members, so it has to end before they are destroyed.
    CancelAutoSave();
}

void SaveRecorder::SaveGame(bool automatic, bool immediate) {
    if (!immediate) {
        // The flag serves as the index: false is 0, a save by hand, and true is 1. Unlock(true)
        // picks it up.
        saveReserve_[automatic] = true;
        return;
    }
    IApplication::RunOnUiThread([&] { SaveNow(automatic); });
    IApplication::StartAsyncConnectThread();
}

void SaveRecorder::SaveNow(bool automatic) {
    Lock();
    // Gives the lock back even when a hook throws; otherwise other threads would wait in Lock
    // without end.
    Finally saved([this] { Unlock(); });
    if (!automatic) {
        // Holding the lock doesn't keep the thread from ending: while BetweenSteps waits for it,
        // it goes on asking IsBreak.
        CancelAutoSave();
    }
    PeltaBase& server = PeltaBase::GetInstance();
    server.OnSaveGameBegin();
    PreSaveGame();
    OnSaveGame(automatic);
    PostSaveGame();
    server.OnSaveGameEnd();
}

void SaveRecorder::SaveSystem() {
    IApplication::RunOnUiThread([this] { OnSaveSystem(); });
}

// The lock

bool SaveRecorder::TryLock() {
    std::lock_guard guard(lock_);
    const std::thread::id self = std::this_thread::get_id();
    // lockThread_ counts only while the count is above zero. The holder may lock again: after two
    // locks and one plain Unlock it still has the lock.
    if (lockThreadCount_ > 0 && lockThread_ != self) {
        return false;
    }
    lockThread_ = self;
    lockThreadCount_++;
    return true;
}

void SaveRecorder::Lock() {
    if (TryLock()) {
        return;
    }
    // Makes BetweenSteps stand back, so that a waiting step goes ahead of the next block.
    lockWaiting_++;
    Finally locked([this] { lockWaiting_--; });
    do {
        if (IApplication::CheckUiThread()) {
            IApplication::ExecuteUIMethods(); // the lock's holder may be waiting for such a method
        }
        JThread::Sleep(1);
    } while (!TryLock());
}

void SaveRecorder::Unlock(bool forced) {
    {
        // The guard ends with this block, before the saves below: they lock again, and lock_ can't
        // be taken twice by one thread. A thread that doesn't hold the lock changes nothing here.
        std::lock_guard guard(lock_);
        if (lockThreadCount_ > 0 && lockThread_ == std::this_thread::get_id()) {
            lockThreadCount_ = forced ? 0 : lockThreadCount_ - 1;
        }
    }
    for (size_t i = 0; forced && i < saveReserve_.size(); i++) {
        try {
            // Cleared before the save is made, so a request that arrives during it is kept for the
            // next step's end. The save by hand comes first, at index 0.
            if (saveReserve_[i].exchange(false)) {
                SaveGame(i == 1, true);
            }
        } catch (const std::exception& error) {
            Log::Info(u"SaveRecorder", error); // the other one is still made
        }
    }
}

// Answers whether the automatic save goes on.
template <class F> bool SaveRecorder::BetweenSteps(F action) {
    while (!IsBreak()) {
        // The action runs with the lock held, so a step that begins meanwhile waits for this one
        // action. If a break comes before the lock is gained, the action doesn't run at all.
        if (lockWaiting_ == 0 && TryLock()) {
            Finally done([this] { Unlock(); });
            action();
            return !IsBreak();
        }
        JThread::Sleep(1);
    }
    return false;
}

// Saving a record

void SaveRecorder::SaveGame(bool automatic, Record record, Packing packing, bool log) {
    const bool started = IApplication::RunOnUiThread([&] {
        // While the app is terminating, even an automatic save is made here and now, without the
        // thread.
        const bool later = automatic && !IsTermination();
        if (later) {
            StartAutoSave(record, packing, log);
        }
        return later;
    });
    if (started) {
        return;
    }
    // An automatic save still under way could otherwise hand over its older state after this one.
    CancelAutoSave();
    Call(packing.PreSave);
    Call(packing.PrePack);
    Blocks blocks(size_t(CountBlocks(record)));
    for (size_t id = 0; id < blocks.size(); id++) {
        blocks[id] = packing.Pack(int32_t(id));
    }
    Call(packing.PostPack, blocks);
    // Copied after PrePack and PostPack, so numbers that these hooks set in the record are saved
    // too.
    Property saved = ToProperty(record);
    saved.bins = std::move(blocks);
    Call(packing.PostSave, saved.ToByteArray());
}

void SaveRecorder::StartAutoSave(Record record, Packing packing, bool log) {
    // Renewed even when the thread already runs, because the run that begins anew is checked
    // against the screens of this request.
    asForms_.clear();
    for (int32_t i = 0; i < Forms().GetFormsNum(); i++) {
        if (FormManagerBase::FormPtr form = Forms().GetForm(i); form->IsAlive()) {
            asForms_.push_back(form);
        }
    }
    // Only the redo mark is passed on; the fields below stay as they are, since the running thread
    // reads them.
    if (asThread_.IsRunning()) {
        asRedo_ = true;
        return;
    }
    asProperty_ = record;
    asPacking_ = std::move(packing);
    asLog_ = log;
    asCheckSaveForm_ = true;
    asThread_ = JThread([this] { RunAutoSave(); });
    asThread_.Start();
}

void SaveRecorder::CancelAutoSave() {
    IApplication::RunOnUiThread([this] {
        // Stays set until the thread has gone, and is then reset, as a later automatic save would
        // otherwise break off at once.
        asCancel_ = true;
        Finally cancelled([this] { asCancel_ = false; });
        IApplication::Wait([this] { return !asThread_.IsRunning(); }, 1, 0);
    });
}

bool SaveRecorder::IsAutoSaving() {
    return IApplication::RunOnUiThread(
        [this] { return asThread_.IsRunning() && asCheckSaveForm_ && CheckSaveForm(); });
}

void SaveRecorder::RunAutoSave() {
    do {
        // Reset before each run, or IsBreak would end the new run right away.
        asRedo_ = false;
        try {
            AutoSave();
        } catch (const std::exception& error) {
            Log::Info(u"SaveRecorder", error);
            if (asLog_) {
                PeltaPlugin::ShowToast(ErrorText(error), 0);
            }
        }
    } while (!IApplication::RunOnUiThread([this] { return EndAutoSave(); }));
}

// On the thread on which saves are asked for, so that none comes between the last look and the end.
bool SaveRecorder::EndAutoSave() {
    // Cancelling beats a redo, so that CancelAutoSave doesn't wait for yet another run.
    if (asRedo_ && !asCancel_) {
        return false;
    }
    asThread_ = JThread();
    return true;
}

void SaveRecorder::AutoSave() {
    const int64_t begin = JSystem::UptimeMillis();
    asCheckSaveForm_ = true;
    asLogData_ = {};
    BetweenSteps([this] {
        PreSaveGame();
        Call(asPacking_.PreSave);
        asRedo_ = false; // nothing has been packed yet
    });
    const int64_t packBegin = JSystem::UptimeMillis();
    SaveData data(CountBlocks(asProperty_));
    // The screen is checked once more because it may have changed since the last wait, while
    // blocks were being packed.
    if (!MakeSaveData(data) || !CheckSaveForm() || IsBreak()) {
        return;
    }
    const int64_t packTime = JSystem::UptimeMillis() - packBegin;
    // From here on the record is handed over whatever happens; a new request leads to another run
    // through EndAutoSave.
    asCheckSaveForm_ = false;
    data.Record.bins = std::move(data.Now);
    Call(asPacking_.PostSave, data.Record.ToByteArray());
    PostSaveGame();
    if (asLog_ && !IsBreak()) {
        ShowLog(data, packTime, JSystem::UptimeMillis() - begin);
    }
}

void SaveRecorder::ShowLog(const SaveData& data, int64_t packTime, int64_t totalTime) {
    String text =
        Text(u"try : ", asLogData_.TryCount, u"\npack : ", packTime, u" ms\ntotal : ", totalTime, u" ms");
    StringView separator = u"\nmiss : ";
    for (const SaveData::Block& block : data.Order) {
        if (block.Mis > 0) {
            // Only the first block gets the heading: blocks 4 and 2 give "miss : 4,2". After the
            // last try all blocks are listed, as each count was raised.
            text += Text(std::exchange(separator, u","), block.Id);
        }
    }
    if (asLogData_.LockTotalTime > 0) {
        text += Text(u"\nlock : ", asLogData_.LockTime, u" / ", asLogData_.LockTotalTime, u" ms");
    }
    PeltaPlugin::ShowToast(text, 0);
}

bool SaveRecorder::CheckSaveForm() {
    return IApplication::RunOnUiThread([this] {
        const FormManagerBase::FormPtr top = Forms().GetTopForm();
        // A form that has been destroyed locks to null, which can't equal the top form.
        return top && std::ranges::any_of(asForms_, [&](const auto& form) { return form.lock() == top; });
    });
}

// Waits for the end of a step after which a screen that is saved for is on top. Answers whether the save goes
// on: it doesn't while the UI thread waits for something, which may be this one.
bool SaveRecorder::WaitSaveForm() {
    if (!Forms().WaitLateUpdate()) {
        return false;
    }
    while (!IsBreak() && !CheckSaveForm()) {
        if (IApplication::RunOnUiThread([] { return Forms().GetFormsNum(); }) < 2) {
            // Ends this run through the catch in RunAutoSave, instead of waiting on for a screen.
            throw InvalidOperationException(u"serialize failure (changed form)");
        }
        JThread::Sleep(10);
    }
    return !IsBreak();
}

// Answers false when the save doesn't go on.
bool SaveRecorder::MakeSaveData(SaveData& data) {
    constexpr int32_t LastTry = 5;
    asLogData_.TryCount = 1;
    bool whole = false;
    // The first pack is enough if no step came between. Otherwise a second one gives Compare
    // something to compare, unless that one is whole itself.
    if (!PackBesideSteps(data, whole) || (!whole && !PackBesideSteps(data, whole))) {
        return false;
    }
    while (!whole && !data.Compare()) {
        // Tries 2 to 4 hold the steps only for blocks that have changed. Try 5 holds them for all,
        // and if a block still fails there, the save is given up.
        if (asLogData_.TryCount == LastTry) {
            throw InvalidOperationException(u"serialize failure (full syncro)");
        }
        if (++asLogData_.TryCount == LastTry) {
            for (SaveData::Block& block : data.Order) {
                block.Mis++; // all of it, while the steps are held
            }
        }
        if (!PackChanging(data)) {
            return false;
        }
    }
    return true;
}

// `whole`: no step came between, so that there is nothing to compare.
bool SaveRecorder::PackBesideSteps(SaveData& data, bool& whole) {
    int64_t step = 0;
    data.Failed = false;
    auto begin = [&] {
        step = Forms().GetUpdateStartTime();
        CopyProperty(data);
    };
    if (!WaitSaveForm() || !BetweenSteps(begin) || !PackRest(data, 0)) {
        return false;
    }
    // An unchanged start time means that no step began since the numbers were copied, so one pack
    // is consistent by itself.
    whole = !data.Failed && step == Forms().GetUpdateStartTime();
    return true;
}

// Packs the blobs that have changed before while the steps are held, and the rest beside them.
bool SaveRecorder::PackChanging(SaveData& data) {
    // Compare has sorted these to the front: counts of 3, 1, 0, 0 give 2, so places 0 and 1 are
    // packed here and PackRest begins at 2.
    const size_t changing =
        size_t(std::ranges::count_if(data.Order, [](const auto& block) { return block.Mis > 0; }));
    auto pack = [&] {
        Forms().LockUpdate();
        Finally packed([this] {
            asLogData_.LockTime = Forms().UnlockUpdate();
            asLogData_.LockTotalTime += asLogData_.LockTime;
        });
        CopyProperty(data);
        for (size_t i = 0; i < changing && !IsBreak(); i++) {
            data.Pack(data.Order[i], asPacking_);
            const size_t id = size_t(data.Order[i].Id);
            // Packed in the same hold as the numbers, the block needs no second pack, and Compare
            // must find it equal.
            data.Before[id] = data.Now[id];
        }
    };
    return WaitSaveForm() && BetweenSteps(pack) && PackRest(data, changing);
}

bool SaveRecorder::PackRest(SaveData& data, size_t begin) {
    for (size_t i = begin; i < data.Order.size(); i++) {
        // Each block takes the lock anew, so steps can run between two blocks.
        if (!BetweenSteps([&] { data.Pack(data.Order[i], asPacking_); })) {
            return false;
        }
    }
    return BetweenSteps([&] { Call(asPacking_.PostPack, data.Now); });
}

void SaveRecorder::CopyProperty(SaveData& data) {
    // Comes before the copy, so that what the hook sets in the record gets into it.
    Call(asPacking_.PrePack);
    data.Record = ToProperty(asProperty_);
}

} // namespace pelta
