#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <utility>

#include "framework/core/Text.h"

namespace pelta {

class Graphics;
class Image;
class TouchOption;

// Controllers of a desktop store's build (Config::APPLITYPE_STEAM): their buttons by name, and the buttons on
// the screen that stand for a controller, for a keyboard and for a word to the store. In other builds all are
// at rest, and nothing is drawn. UI thread only.
class SteamInputManager {
public:
    class Button {
    public:
        explicit Button(StringView name) : Name(name) {}
        virtual ~Button() = default;
        Button(const Button&) = delete;

        const StringView Name;
        bool State = false; // held
        float X = 0, Y = 0; // of a stick, from -1 to 1; y runs downward
        explicit operator bool() const { return State; }
        // Went down in this frame. Who asks first gets it.
        bool Pulse() { return std::exchange(pulse_, false); }
        void SetPulse(bool pulse) { pulse_ = pulse; }

        // The game's picture of the button. One that is nearly white comes out black, to be seen on a light
        // ground.
        const std::shared_ptr<Image>& GetImage() const { return image_; }
        void SetImage(std::shared_ptr<Image> image);

        virtual void Update() = 0;

    protected:
        void Set(bool state) { pulse_ = !std::exchange(State, state) && state; }

    private:
        static void CreateVisibility(Image& image);

        bool pulse_ = false;
        std::shared_ptr<Image> image_;
    };

    class DigitalButton : public Button {
    public:
        DigitalButton(StringView name, int32_t button) : Button(name), button_(button) {}
        void Update() override;

    private:
        int32_t button_; // as the platform counts them
    };
    // A stick is held while it is pushed.
    class AnalogButton : public Button {
    public:
        AnalogButton(StringView name, int32_t axis) : Button(name), axis_(axis) {}
        void Update() override;

    private:
        int32_t axis_; // that of x; y follows
    };

    struct Buttons {
        static DigitalButton Up, Down, Left, Right, SoftL, SoftR, TriggerL, TriggerR, Start, Option, Select,
            Back, X, Y;
        static AnalogButton StickL, StickR;
    };

    static void Update(); // once in each frame
    static bool HasController();
    static void Vibrator(int64_t milliseconds);
    static void StartVibration(); // until it is stopped
    static void StopVibration();

    // Registers a region as the screen does it that draws the button.
    using AddTouchDelegate = std::function<void(Graphics& g, int32_t id, int32_t x, int32_t y, int32_t width,
                                                int32_t height, int32_t value, const TouchOption& option)>;
    static constexpr int32_t VALUE_CONTROLLER = 20211130, VALUE_KEYBOARD = 20220329, VALUE_REVIEW = 20220418;
    // In debug builds, who holds the controller's button for three seconds gets to the TrophyManagementForm.
    static void DrawButton(Graphics& g, int32_t x, int32_t y, int32_t id, const AddTouchDelegate& addTouch);
    static void DrawKeyboardButton(Graphics& g, int32_t x, int32_t y, int32_t id,
                                   const AddTouchDelegate& addTouch);
    // Asks for a review in the store, until it is clicked.
    static void DrawReviewButton(Graphics& g, int32_t x, int32_t y, int32_t anchor, int32_t id,
                                 const AddTouchDelegate& addTouch) {
        DrawReviewButton(g, x, y, 1, anchor, id, addTouch);
    }
    static void DrawReviewButton(Graphics& g, int32_t x, int32_t y, float scale, int32_t anchor, int32_t id,
                                 const AddTouchDelegate& addTouch);
    static void ResetReview(); // the button asks again

    // The picture that holds the sign for a click with the right button.
    static const std::shared_ptr<Image>& GetMouseButtonImage();

private:
    static inline std::optional<int32_t> steamThanksState_; // 1: the player has clicked
    static inline int64_t downButtonTime_ = 0;
};

} // namespace pelta
