/*
 * Runs the engine on a headless device with a single form that draws whatever a test hands to
 * Show. Show lets the given number of frames pass, 0.05 seconds each, and keeps the last one in
 * `picture`, from which tests read their pixels. Before the first Show `picture` is null, so Pixel
 * can't be called yet.
 */
#pragma once

#include <gtest/gtest.h>

#include "framework/resources/Image.h"
#include "game/media/Pictures.h"
#include "game/media/Resources.h"
#include "game/view/MyFormBase.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Texture.h"
#include "tests/shared/ErrorsFail.h"
#include "tests/shared/OpenWith.h"
#include "tests/shared/TemporaryHome.h"

namespace game {

// The program with a screen of the test's own, and all of the game's pictures.
class SceneTest : public platform::HomeTest {
protected:
    using Drawing = std::function<void(pelta::Graphics& g)>;

    struct Form : MyFormBase {
        Form() : MyFormBase(2) {}
        void Draw(pelta::Graphics& g) override {
            // Frames already run in the constructor, before there is a drawing.
            if (drawing) {
                drawing(g);
            }
        }
        Drawing drawing;
    };

    explicit SceneTest(int width = 720, int height = 840) : device(width, height) {
        OpenWith(device, form);
        device.Frames(12, 0.05);
        Resources::LoadCom();
        Resources::LoadGame();
        Pictures::Load();
    }
    // The form is shared and may live on, while the drawing can refer to objects of the test.
    ~SceneTest() override { form->drawing = nullptr; }

    void Show(Drawing drawing, int frames = 1) {
        form->drawing = std::move(drawing);
        device.Frames(frames, 0.05);
        picture = pelta::Image::Make(device.Picture());
    }
    int32_t Pixel(int x, int y) const { return picture->GetARGBPixels(x, y, 1, 1)[0] & 0xFFFFFF; }

    pelta::ErrorsFail errors;
    platform::Headless device;
    std::shared_ptr<Form> form = std::make_shared<Form>();
    std::shared_ptr<pelta::Image> picture;
};

} // namespace game
