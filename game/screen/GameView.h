#pragma once

#include "framework/graphics/SurfaceBase.h"

namespace pelta {
class Image;
class JarInflater;
} // namespace pelta

namespace game {

// The view that shows the screens. While they are drawn they register on it what can be touched, by kinds; a
// touch then presses a key or sets a value of the top screen.
class GameView : public pelta::SurfaceBase {
public:
    // The kinds.
    static constexpr int32_t ID_DLGPAGE = 1;     // an arrow that turns pages
    static constexpr int32_t ID_DLGCMD = 2;      // a button of a dialog
    static constexpr int32_t ID_VSCROLLBAR = 12; // its option has the rows, those that show, and the value
    static constexpr int32_t ID_ARROWPRESS = 23; // an arrow whose key is held as long as the finger

    // Types of values; see TouchValueAccessor.
    static constexpr int32_t VALUE_KEY = 0x10000, VALUE_SELECT = 0x20000, VALUE_SCROLL = 0x40000,
                             VALUE_QUALITY = 0x60000, VALUE_GAMESPEED = 0x70000, VALUE_BGM_VOLUME = 0x80000,
                             VALUE_SE_VOLUME = 0x90000, VALUE_CURRENCY = 0xA0000, VALUE_ORIENTATION = 0xB0000,
                             VALUE_NO = 0x1A0000, VALUE_SHARE = 0x1B0000;

    void Load(const pelta::JarInflater& jar); // the pictures of its buttons

    // A region at the place where the context draws. An option's margin makes it larger than that, within the
    // view. Arrows are drawn as well. None while the screen may not register.
    static pelta::TouchComponent* AddTouch(pelta::Graphics& g, int32_t id, int32_t x, int32_t y,
                                           int32_t width, int32_t height, int32_t value = 0,
                                           const pelta::TouchOption& option = {});
    // The whole view.
    static pelta::TouchComponent* AddTouch(int32_t id, int32_t value = 0,
                                           const pelta::TouchOption& option = {});

    void Draw(pelta::Graphics& g) override;
    void OnTouchEvent(const pelta::TouchEvent& event) override;
    bool IsGameSurface() const override { return true; }

private:
    void DrawArrow(pelta::Graphics& g, int32_t x, int32_t y, int32_t value, bool pressed) const;
    void PressArrow(const pelta::TouchEvent& event);

    std::shared_ptr<pelta::Image> buttons_;
};

} // namespace game
