/*
 * Measures what drawing layered animations costs beside drawing their pictures one by one. Scene
 * opens the display and builds the images and one animation over them; Measure then puts 200 calls
 * of a given drawing function into each frame. One benchmark hands it a call to the animation, the
 * other ten DrawImage calls for the same images at the same offsets, so the two figures can be set
 * against each other.
 */
#include "bench/support/Frames.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/Image.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/Seb.h"
#include "platform/engine/Display.h"
#include "tests/shared/SebFile.h"

namespace pelta {
namespace {

constexpr int Animations = 200, Layers = 10, Pictures = 20, Side = 8;

// 2,000 sprites in a frame, of 200 animations with ten layers each, on their way between two places.
struct Scene {
    Scene() {
        platform::Display::Open("benchmark", 720, 840, false);
        set = std::make_shared<ResourceManager>();
        for (int i = 0; i < Pictures; i++) {
            set->img.push_back(Image::CreateImage(Side, Side, Image::Format::ARGB32));
        }
        std::vector<std::vector<SebKey>> layers;
        for (int i = 0; i < Layers; i++) {
            // Every second image is used, 0 to 18, so Pictures must stay above (Layers - 1) * 2.
            Sprite sprite{.TexId = i * 2, .W = Side, .H = Side, .X = i * Side};
            layers.push_back({{0, sprite}, {30, sprite}});
        }
        seb = std::make_shared<Seb>(SebFile(31, layers).data);
        seb->Resource = set;
    }
    ~Scene() { platform::Display::Close(); }

    template <class F> void Measure(benchmark::State& state, F draw) {
        Graphics g;
        MeasureFrames(state, [&] {
            platform::Display::BeginFrame();
            g.ResetRender();
            g.BeginGLRender(true);
            for (int i = 0; i < Animations; i++) {
                // Ten layers of 8 pixels make 80, so neighbours touch without overlapping;
                // animation 9 lies at 80, 10.
                draw(g, float(i % 8 * 80), float(i / 8 * 10));
            }
            g.EndGLRender(true);
            platform::Display::EndFrame();
        });
    }

    std::shared_ptr<ResourceManager> set;
    std::shared_ptr<Seb> seb;
};

void AnimationLayers(benchmark::State& state) {
    Scene scene;
    // Time 7 falls between the keys at 0 and 30, not on one of them.
    scene.Measure(state, [&](Graphics& g, float x, float y) { scene.seb->Draw(g, x, y, 7); });
}
FRAME_BENCHMARK(AnimationLayers);

void TheSamePictures(benchmark::State& state) {
    Scene scene;
    scene.Measure(state, [&](Graphics& g, float x, float y) {
        for (int i = 0; i < Layers; i++) {
            g.DrawImage(scene.set->img[size_t(i * 2)], x + float(i * Side), y, 0, 0, Side, Side);
        }
    });
}
FRAME_BENCHMARK(TheSamePictures);

} // namespace
} // namespace pelta
