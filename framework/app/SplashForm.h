#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "framework/app/LibraryFormBase.h"
#include "framework/core/JThread.h"

namespace pelta {

// What stands before a game's first screen: it waits for the platform, and asks what to do with a damaged
// save or with one that another device has changed. Then the next screen takes its place.
class SplashForm : public LibraryFormBase {
public:
    static constexpr int32_t STATE_SPLASHWAIT = 0, STATE_FADEIN = 1, STATE_CHECKBROKEN = 2,
                             STATE_TROPHYINIT = 3, STATE_CHECKSPACE = 4, STATE_CHECKSPACE_C = 5,
                             STATE_RESTART = 6, STATE_RESTORE = 7, STATE_AUTOSAVE = 8, STATE_READY = 9,
                             STATE_EXITGAME = 10, STATE_ARCADESPLASH = 11, STATE_CLOUDLOAD = 12,
                             STATE_CLOUDWAIT = 13, STATE_RESUMECHECK = 14;

    explicit SplashForm(std::shared_ptr<FormBase> nextForm = nullptr)
        : LibraryFormBase(FORMID_SPLASH), nextForm_(std::move(nextForm)) {}

    // From which step the screen goes on; before it is pushed, where it begins. STATE_RESTART is for a game
    // that has found a damaged save, STATE_RESUMECHECK for one that the player comes back to.
    void ChangeState(int32_t state);
    // The achievements that the platform is told of; -1, in debug builds: it isn't asked.
    void SetTrophyData(int32_t trophyMax);
    // The player has agreed to lose the damaged save.
    std::function<void()> OnRemoveSave;

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    String ToString() const override { return Text(u"SplashForm:", state_); }

private:
    void UpdateState(const std::optional<int32_t>& answer);
    void Restart(const std::optional<int32_t>& answer);
    void CheckResume(const std::optional<int32_t>& answer);
    void Ready();
    void Ask(int32_t type, StringView text, const std::vector<String>& captions = {});

    std::shared_ptr<FormBase> nextForm_;
    int32_t frame_ = 0; // in this state
    int32_t state_ = STATE_SPLASHWAIT;
    std::optional<int32_t> answer_; // of the question that was asked
    bool trophySkip_ = false;
    JThread th_; // asks whether the save has changed
    std::atomic<bool> tagChange_ = false;
    bool saveAutoTextLayout_ = false;
    bool isInit_ = false;
};

} // namespace pelta
