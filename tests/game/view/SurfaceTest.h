#pragma once

#include <map>

#include "framework/app/Canvas.h"
#include "framework/graphics/Graphics.h"
#include "game/view/GameView.h"
#include "game/view/MyFormBase.h"
#include "platform/engine/Headless.h"
#include "tests/shared/ErrorsFail.h"
#include "tests/shared/OpenWith.h"
#include "tests/shared/TemporaryHome.h"

namespace game {

// A screen on which a test registers what it touches, and what came of it.
struct Touched : MyFormBase {
    Touched() : MyFormBase(1) {}
    bool Update() override {
        held = canvas_->GetKeyState();
        for (int32_t key = 0; key < 31; key++) {
            if (canvas_->CheckKeyPulse(1 << key)) {
                keys |= 1 << key;
                pressed++;
            }
        }
        return MyFormBase::Update();
    }
    void Draw(pelta::Graphics& g) override {
        MyFormBase::Draw(g);
        const auto square = PushSquare(g);
        g.FillRect(0, 0, 240, 240, pelta::Graphics::WHITE);
        if (draw) {
            draw(g);
        }
    }
    int32_t GetTouchValue(int32_t type, int32_t index) override { return values[type]; }
    void SetTouchValue(int32_t type, int32_t value) override { values[type] = value; }

    std::function<void(pelta::Graphics&)> draw;
    std::map<int32_t, int32_t> values;
    int32_t held = 0;    // keys, as of the last step
    int32_t keys = 0;    // all that were pressed
    int32_t pressed = 0; // how often
};

class SurfaceTest : public platform::HomeTest {
protected:
    SurfaceTest() {
        OpenWith(device, form);
        device.Frames(12, Step);
    }
    // Shows another content, as if nothing had been touched yet.
    void Show(std::function<void(pelta::Graphics&)> draw) {
        form->draw = std::move(draw);
        form->values.clear();
        form->keys = form->pressed = 0;
        device.Frames(4, Step);
    }
    // A touch in pixels of the view's square, which is drawn three times as large.
    void Tap(int32_t x, int32_t y) {
        device.Tap(float(x * 3), float(y * 3), Step);
        device.Frames(2, Step);
    }
    void Drag(std::initializer_list<std::pair<int32_t, int32_t>> places, int32_t frames = 2) {
        const auto [x, y] = *places.begin();
        device.TouchDown(float(x * 3), float(y * 3));
        device.Frames(2, Step);
        for (const auto& [toX, toY] : places) {
            device.TouchMove(float(toX * 3), float(toY * 3));
            device.Frames(frames, Step);
        }
    }
    void Lift() {
        device.TouchUp();
        device.Frames(3, Step);
    }

    static constexpr double Step = 0.05;
    pelta::ErrorsFail errors;
    platform::Headless device{720, 840};
    std::shared_ptr<Touched> form = std::make_shared<Touched>();
};

} // namespace game
