#pragma once

#include <concepts>
#include <memory>
#include <optional>

#include "framework/app/AppEvent.h"
#include "framework/app/IComponentContainer.h"
#include "framework/app/TouchValueAccessor.h"
#include "framework/core/Text.h"

namespace pelta {

class FormManagerBase;
class Graphics;

// A screen. It lies on the form manager's stack: the top one is updated in each step, those below are only
// drawn. Held by shared_ptr. UI thread only, but for Init and Finish while forms change on a worker.
class FormBase : public TouchValueAccessor,
                 public IComponentContainer,
                 public std::enable_shared_from_this<FormBase> {
public:
    using Caption = std::optional<String>;

    explicit FormBase(int32_t id) : id_(id) {}
    ~FormBase() override { RemoveAllComponents(); }

    int32_t GetId() const { return id_; }
    // Names the screen in logs and error reports: its class and, where that leaves it open, its kind or
    // state.
    virtual String ToString() const;

    // The screen's life. False asks for the same call again in the next step.
    virtual bool Init() { return true; }   // once, after it was pushed
    virtual bool Update() { return true; } // false: again, if there is time left in this step
    virtual void Draw(Graphics& g) {}
    virtual bool Resume() { return true; }
    virtual void Suspend() {}
    virtual bool Finish() { return true; } // once, after it was popped

    int32_t GetTouchValue(int32_t type, int32_t index) override { return 0; }
    void SetTouchValue(int32_t type, int32_t value) override {}
    // True: the screen is done with the event, and those below aren't told.
    virtual bool ProcessEvent(const AppEvent& event) { return false; }
    virtual bool ProcessBackKey() { return !CheckMainWindow(); }

    // Whether the screen is a window of the game, rather than something that comes over it. Windows are drawn
    // whatever lies over them; anything else, while all screens above it show the lower ones.
    virtual bool CheckMainWindow() const;
    virtual bool IsFilledScreen() const { return CheckMainWindow(); }
    virtual bool IsShowLowerForm() const { return false; }

    // Puts the form over this one, as long as this one is on a stack itself.
    void Push(const std::shared_ptr<FormBase>& form);
    void Pop();
    bool IsAlive() const;     // initialised and not popped
    bool CheckUsable() const; // pushed and not popped
    int32_t GetProcessMode() const { return mode_; }

    // The components, but for those that float: a screen that has components calls these from its own Update
    // and Draw. All are drawn, or those of a layer, or of the layers from the first to the last one.
    void UpdateComponents();
    void DrawComponents(Graphics& g) { DrawComponents(g, INT32_MIN, INT32_MAX); }
    void DrawComponents(Graphics& g, int32_t layer) { DrawComponents(g, layer, layer); }
    void DrawComponents(Graphics& g, int32_t beginLayer, int32_t lastLayer);
    FormBase* Form() override { return this; }
    bool TakesInput() override; // on top

    // Captions of the soft keys while the screen is on top. The game's surface draws them: see Canvas.
    void SetSoftLabel(Caption left, Caption right, Caption third = std::nullopt,
                      Caption fourth = std::nullopt);
    const Caption& GetLeftSoftLabel() const { return softLabels_[0]; }
    const Caption& GetRightSoftLabel() const { return softLabels_[1]; }
    const Caption& GetSoftLabel3() const { return softLabels_[2]; }
    const Caption& GetSoftLabel4() const { return softLabels_[3]; }

    // Steps and updates for each second while the screen is on top; updates that were missed are made up for
    // with `frameSkip`. The game has to hand the steps on: see FormManagerBase::GetTargetFps.
    void SetFrameRate(int32_t frameRate, int32_t updateFrameRate, bool frameSkip);
    void SetFrameRate(std::same_as<bool> auto frameSkip) { frameSkip_ = frameSkip; }

    // After the largest number, a counter goes on with 0.
    static void CountUp(int32_t& counter) { counter = counter == INT32_MAX ? 0 : counter + 1; }

protected:
    // The soft key with this caption was pressed, or the key.
    static bool IsPushSoftLabel(StringView softlabel, int32_t key = 0);
    // The components of this screen, and then those of the others that float over all screens.
    ComponentList FindComponents(const Match& match) const override;

private:
    friend class FormManagerBase;

    void Retire(); // popped; it finishes in the next step

    int32_t id_;
    int32_t mode_ = 0;
    bool drawFailed_ = false, floatingFailed_ = false; // and it was logged
    bool pushAgain_ = false;                           // it comes back as new once it has finished
    std::optional<bool> isGame_; // whether a game was being played when it was first alone
    FormManagerBase* formManager_ = nullptr;
    Caption softLabels_[4] = {u"", u"", std::nullopt, std::nullopt};
    std::optional<int32_t> frameRate_, updateFrameRate_;
    bool frameSkip_ = false;
};

} // namespace pelta
