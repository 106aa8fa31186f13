// 10,000 textured quads in a frame, against the same through SDL's own renderer; 1,000 labels; the start.
#include <spawn.h>
#include <sys/wait.h>

#include "bench/support/SdlFrames.h"
#include "platform/engine/Display.h"
#include "platform/engine/Gl.h"
#include "platform/engine/Glyphs.h"
#include "platform/engine/Gui.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Shader.h"
#include "platform/engine/Texture.h"

namespace platform {
namespace {

constexpr int Quads = 10000;

// All quads go between one Begin and one End with a single material, so this is the best case for
// batching.
void QuadsOfOurs(benchmark::State& state) {
    Display::Open("bench", 720, 840, false);
    auto texture = Texture2D::Create(64, 64, TextureFormat::ARGB32);
    Material material(Shader::Create("bench", {.depthTest = Compare::Always,
                                               .blend = true,
                                               .source = Blend::SrcAlpha,
                                               .destination = Blend::OneMinusSrcAlpha}));
    material.SetMainTexture(texture);
    MeasureFrames(state, [&] {
        Display::BeginFrame();
        material.SetPass();
        Gl::Begin(Primitive::Quads);
        for (int i = 0; i < Quads; i++) {
            // 88 columns and 100 rows of 8 pixels fill 704 by 800, which fits the window. The rows
            // wrap after 8,800 quads: quad 9000 is in column 24 and row 102, and so lies at 192,
            // 16 over an earlier one.
            float x = float(i % 88 * 8), y = float(i / 88 % 100 * 8);
            Gl::TexCoord(0, 0);
            Gl::Vertex(x, y);
            // An eighth of the 64 pixel texture is 8 pixels, so each quad shows its part at full
            // size.
            Gl::TexCoord(0.125f, 0);
            Gl::Vertex(x + 8, y);
            Gl::TexCoord(0.125f, 0.125f);
            Gl::Vertex(x + 8, y + 8);
            Gl::TexCoord(0, 0.125f);
            Gl::Vertex(x, y + 8);
        }
        Gl::End();
        Display::EndFrame();
        Color32 pixel;
        // The read stands inside the measured frame, so its cost is part of the figure.
        Display::LastPicture()->GetPixels(0, 0, 1, 1, {&pixel, 1});
    });
    Display::Close();
}
FRAME_BENCHMARK(QuadsOfOurs);

void QuadsOfSdl(benchmark::State& state) {
    SdlFrames sdl;
    SDL_Texture* picture = sdl.MakePicture();
    sdl.Measure(state, [&] {
        for (int i = 0; i < Quads; i++) {
            sdl.Draw(picture, i % 88 * 8, i / 88 % 100 * 8);
        }
    });
}
FRAME_BENCHMARK(QuadsOfSdl);

void Labels(benchmark::State& state) {
    Display::Open("bench", 720, 840, false);
    std::vector<std::u16string> texts;
    for (int i = 0; i < 1000; i++) {
        std::u16string text;
        for (int j = 0; j < 10; j++) {
            // The remainder keeps the texts within 900 different characters, which bounds the
            // glyphs needed. Text 900 starts at 6300 % 900 = 0 and so equals text 0.
            text += char16_t(u'一' + (i * 7 + j * 13) % 900);
        }
        texts.push_back(text);
    }
    GuiStyle style{Font::Default(), 24, FontStyle::Normal, {1, 1, 1, 1}};
    auto frame = [&] {
        Display::BeginFrame();
        for (size_t i = 0; i < texts.size(); i++) {
            // Three columns of 240 and 35 rows of 24 fill the window exactly. That is 105 places,
            // so label 105 lies on label 0.
            Gui::Label({float(i % 3) * 240, float(i / 3 % 35) * 24, 240, 24}, texts[i], style);
        }
        Display::EndFrame();
        Glyphs::EndFrame();
    };
    // The first frame makes the glyphs and lets buffers grow. Only the second is counted, so the
    // counters show what a repeated frame still costs.
    frame();
    uint64_t glyphs = Gui::GlyphsMade();
    size_t before = allocations;
    frame();
    state.counters["allocations"] = double(allocations - before);
    state.counters["new glyphs"] = double(Gui::GlyphsMade() - glyphs);
    MeasureFrames(state, frame);
    Display::Close();
}
FRAME_BENCHMARK(Labels);

// Starts this same program again with a flag that main looks for, and takes the time until that
// process has ended, its shutdown included.
void FirstPicture(benchmark::State& state) {
    for (auto _ : state) {
        auto begin = std::chrono::steady_clock::now();
        pid_t child;
        char name[] = "/proc/self/exe", flag[] = "--first-picture";
        char* words[] = {name, flag, nullptr};
        posix_spawn(&child, name, nullptr, nullptr, words, environ);
        waitpid(child, nullptr, 0);
        state.SetIterationTime(
            std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count());
    }
}
BENCHMARK(FirstPicture)->UseManualTime()->Iterations(5)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace platform

int main(int count, char** words) {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    // This must come before the benchmark library starts: the child is to draw one label and
    // leave, not run the benchmarks again.
    if (count > 1 && std::string_view(words[1]) == "--first-picture") {
        platform::Headless device;
        platform::Gui::Label({0, 0, 100, 20}, u"会社", {});
        device.Frames(1);
        return device.Picture()->Width() == 720 ? 0 : 1;
    }
    benchmark::Initialize(&count, words);
    benchmark::RunSpecifiedBenchmarks();
}
