#pragma once

#include "framework/app/FormBase.h"
#include "framework/app/TouchOption.h"

namespace pelta {

class Canvas;
class SurfaceBase;
struct TouchComponent;

// The base of the framework's own screens. Their buttons and rows are touch regions that set a selection and
// press keys.
class LibraryFormBase : public FormBase {
public:
    static constexpr int32_t FORMID_CONTROLLER = 200, FORMID_LANGUAGESELECT = 201, FORMID_GAMEOVER = 202,
                             FORMID_DIALOG = 203, FORMID_SPLASH = 204, FORMID_SOCIAL = 206,
                             FORMID_TROPHY_MANAGER = 207;

    // Kinds of touch regions, and types of what they set.
    static constexpr int32_t ID_DLGCMD = 2;
    static constexpr int32_t ID_ARROW = 18;
    static constexpr int32_t VALUE_KEY = 0x10000;
    static constexpr int32_t VALUE_SELECT = 0x20000;

    using FormBase::FormBase;

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    int32_t GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;
    // Gives a screen the value of a region, and those that go with it.
    static void Set(TouchValueAccessor& form, const TouchComponent& component);
    // A button or row is selected as soon as the finger is on it, and pressed when it leaves the screen.
    static void OnTouchDlgCmd(TouchValueAccessor& form, const TouchEvent& event);

protected:
    // The whole screen, in the game's own pixels.
    static float LogicalWidth();
    static float LogicalHeight();
    static constexpr int32_t TextColor = int32_t(0xFF2C150A), SelectedColor = int32_t(0xFF30B5EC),
                             TitleColor = int32_t(0xFFFAFAE1);
    // The frame lies around the place, the title on its upper edge.
    static void DrawWindow(Graphics& g, float x, float y, int32_t width, int32_t height, StringView title);
    // A region on the surface that is being drawn, while this is the top form.
    void AddTouch(int32_t id, float x, float y, float width, float height, int32_t value,
                  const TouchOption& option = {});
    void AddTouch(int32_t id, const TouchOption& option = {}); // the whole screen
    // From the context's origin.
    void AddTouch(const Graphics& g, int32_t id, float x, float y, float width, float height, int32_t value,
                  const TouchOption& option = {});
    // False: the surface doesn't get the event.
    virtual bool OnTouchEvent(const TouchEvent& event);
    void OnTouchArrow(const TouchEvent& event);

    int32_t update_ = 0, draw_ = 0;
    int32_t select_ = 0;

private:
    std::weak_ptr<SurfaceBase> view_;
};

} // namespace pelta
