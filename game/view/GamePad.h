#pragma once

#include "framework/app/SurfaceBase.h"
#include "framework/core/Rect.h"
#include "framework/core/Text.h"

namespace pelta {
class Image;
class JarInflater;
} // namespace pelta

namespace game {

// The keys of the phone on the screen: below the game's view, or only the soft keys in its lower corners.
// Places are pixels of a pad that is 320 wide where the view is 240.
class GamePad : public pelta::SurfaceBase {
public:
    static constexpr int32_t MODE_FULL = 0, // all keys below the view
        MODE_PLAIN = 1,                     // only the soft keys below it
        MODE_OVERLAP = 2;                   // the soft keys over the view
    static constexpr int32_t SIZE_FULL = 160, SIZE_PLAIN = 90, SIZE_PLAIN_MIN = 46; // heights
    static constexpr int32_t SOFT_W = 82;            // of a soft key over the view
    static constexpr float SMALLEST_SIDE_KEY = 0.6f; // of its size, so that its caption can still be read
    // The buttons.
    static constexpr int32_t ID_SOFT1 = 0, ID_SOFT2 = 1, // the left and the right soft key
        ID_SOFT3 = 2, ID_SOFT4 = 3,                      // the soft keys between these
        ID_SOFTM = 4,                                    // a soft key alone between them
        ID_WEB = 5,                                      // the left one while it opens the maker's site
        ID_UP = 6, ID_DOWN = 7, ID_LEFT = 8, ID_RIGHT = 9, ID_SELECT = 10;
    static constexpr int32_t ID_DEBUG = 11, ID_SKIP = 12, ID_DIALOG = 13, ID_HITTEST = 14, ID_OPTION = 16,
                             ID_PAUSE = 18, ID_CAPTCHA = 19, ID_HIDE = 20; // of developers
    static constexpr int32_t ID_PAD_ON = 21, ID_PAD_OFF = 22; // switch between the full and the plain pad

    static GamePad& GetInstance();

    void Load(const pelta::JarInflater& jar);
    int32_t GetMode() const { return mode_; }
    void SetMode(int32_t mode) { mode_ = mode; }
    // How large the soft keys are over the view: small where they would hide the game.
    float GetSideViewRatio() const;

    static inline bool versionVisible_ = true;
    // Switches of developers.
    bool visibleTouchRange_ = false; // the touch regions show
    bool hide_ = false;              // the pad's controls are hidden

    void Draw(pelta::Graphics& g) override;
    void OnTouchEvent(const pelta::TouchEvent& event) override;
    bool IsGameSurface() const override { return false; }

private:
    // The pad as it is drawn: its size, and where the part below the view begins.
    struct Area {
        int32_t width, height, top;
        int32_t Below() const { return height - top; }
    };

    const std::shared_ptr<pelta::Image>& GetImage(int32_t piece) const;
    pelta::Rect GetSource(int32_t piece) const; // in its picture
    void DrawImage(pelta::Graphics& g, float x, float y, int32_t piece, float size = 1) const;
    void DrawScaledImage(pelta::Graphics& g, float x, float y, float width, float height,
                         int32_t piece) const;

    void DrawFull(pelta::Graphics& g, const Area& area);
    void DrawPlain(pelta::Graphics& g, const Area& area);
    void DrawOverlap(pelta::Graphics& g, const Area& area);
    void DrawMiddleSoftKeys(pelta::Graphics& g, int32_t width, float y);
    void DrawDeveloperRow(pelta::Graphics& g, const Area& area);
    void DrawRights(pelta::Graphics& g, float x, float y) const;
    void UpdateStatus();
    void DrawStatus(pelta::Graphics& g, float x, float y);

    // Draws a button and registers it. Soft keys over a small view are smaller than others.
    void AddTouch(pelta::Graphics& g, int32_t id, float x, float y, int32_t value = 0, bool enabled = true,
                  float size = 1);
    // Draws the left or the right soft key, which needs a caption to do anything.
    void AddSoftKey(pelta::Graphics& g, int32_t id, float x, float y, float size = 1);
    void DrawCaption(pelta::Graphics& g, int32_t id, float x, float y, float size) const;
    pelta::TouchOption GetOption(int32_t id) const;

    void HoldSite(const pelta::TouchEvent& event);
    void OnTouchDeveloperButton(const pelta::TouchEvent& event);
    void OnTouchPadSwitch(const pelta::TouchEvent& event);
    void AddEffect(const pelta::TouchComponent& region) const;

    std::array<std::shared_ptr<pelta::Image>, 3> images_;
    int32_t mode_ = MODE_PLAIN;
    int64_t padTouchBegin_ = 0; // when a pad switch was pressed; 0: it isn't
    int64_t webTouchBegin_ = 0; // when the button to the maker's site was pressed; 0: it isn't
    bool hideDebugButton_ = false;
    int32_t optionPage_ = 0; // of the developers' buttons
    // The time, and the picture of the battery's gauge, as they were when the device was last asked.
    int64_t statusTurn_ = -1;
    int32_t hours_ = 0, minutes_ = 0, battery_ = 0;
};

} // namespace game
