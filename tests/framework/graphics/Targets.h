/*
 * Gives graphics tests one way to draw a scene on four kinds of target and compare the pixels.
 * Draw runs the scene either straight into an image or in a frame of a headless device, and leaves
 * the result in picture. At then reads from that picture, so a Draw has to come first, and each
 * Draw replaces the result of the one before. Near compares two colors with some tolerance.
 */
#pragma once

#include <gtest/gtest.h>

#include "framework/graphics/Graphics.h"
#include "framework/graphics/Offscreen.h"
#include "framework/resources/Image.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Texture.h"

namespace pelta {

// Draws the same scene on each kind of target and reads what comes out, as 0xRRGGBB.
class TargetsTest : public testing::Test {
protected:
    enum class Target { Screen, Gathered, Offscreen, Picture };
    static constexpr std::array Targets{Target::Screen, Target::Gathered, Target::Offscreen, Target::Picture};
    static constexpr int Size = 128;
    using Scene = std::function<void(Graphics& g)>;

    class Painter : public platform::Application {
    public:
        Scene scene;
        void Gui(const platform::GuiEvent& event) override {
            // Gui also gets events other than repaints, and frames may run while no scene is set;
            // calling an empty std::function would throw.
            if (event.type == platform::GuiEvent::Type::Repaint && scene) {
                Graphics g;
                scene(g);
            }
        }
    };

    TargetsTest() {
        device.Open([this] {
            auto made = std::make_unique<Painter>();
            // The device takes ownership of the application, so painter is a plain pointer that is
            // good only as long as the device keeps it.
            painter = made.get();
            return made;
        });
    }

    void Draw(Target target, const Scene& scene) {
        // An image needs no frame: the scene is drawn at once, and Finish comes before anyone
        // reads the pixels.
        if (target == Target::Picture) {
            picture = Image::CreateImage(Size, Size, Image::Format::ARGB32);
            Graphics g(picture);
            scene(g);
            g.Finish();
            return;
        }
        std::shared_ptr<Offscreen> offscreen;
        if (target == Target::Offscreen) {
            offscreen = Offscreen::CreateOffscreen(
                [&](Graphics& g, Offscreen&) {
                    scene(g);
                    return true;
                },
                nullptr,
                [] {
                    return Offscreen::Layout{Size, Size, Image::Format::RGB24};
                },
                0, 1);
        }
        painter->scene = [&](Graphics& g) {
            if (offscreen) {
                g.DrawImage(offscreen->GetImage(), 0, 0);
            } else if (target == Target::Gathered) {
                g.BeginGLRender(true);
                scene(g);
                g.EndGLRender(true);
            } else {
                scene(g);
            }
        };
        device.Frames();
        // The scene refers to locals of Draw, so it has to go before Draw returns; a later repaint
        // would call it with dangling references.
        painter->scene = nullptr;
        picture = Image::Make(device.Picture());
    }

    // The mask drops alpha, so 0xFF102030 reads as 0x102030.
    int32_t At(int x, int y) const { return picture->GetARGBPixels(x, y, 1, 1)[0] & 0xFFFFFF; }

    static std::shared_ptr<Image> Plain(int32_t color, int32_t width = 8, int32_t height = 8) {
        auto image = Image::CreateImage(width, height, Image::Format::ARGB32);
        image->Clear(color);
        return image;
    }

    platform::Headless device{Size, Size};
    Painter* painter = nullptr;
    std::shared_ptr<Image> picture;
};

// Channels may differ by what rounding makes of them.
inline testing::AssertionResult Near(int32_t color, int32_t expected) {
    for (int shift : {0, 8, 16}) {
        // Each channel is compared by itself: 0x122030 is near 0x102030, but 0x132030 differs by 3
        // in red and fails.
        if (std::abs((color >> shift & 255) - (expected >> shift & 255)) > 2) {
            return testing::AssertionFailure() << std::hex << color << " in place of " << expected;
        }
    }
    return testing::AssertionSuccess();
}

} // namespace pelta
