// What drawing costs a frame: 10,000 pictures, against the same through SDL's own renderer, and a mixed
// screen.
#include "framework/graphics/Graphics.h"

#include "bench/support/SdlFrames.h"
#include "framework/resources/Image.h"
#include "framework/text/LanguageState.h"
#include "platform/engine/Display.h"
#include "platform/engine/Gl.h"
#include "platform/engine/Glyphs.h"
#include "platform/engine/Texture.h"

namespace pelta {
namespace {

constexpr int Draws = 10000, Pictures = 20, Side = 8;

// Where the next picture lies, and which it is: in runs, as screens draw tiles, or each time another.
struct Place {
    int x, y, picture;
};
// In runs, 10,000 / 20 gives 500 draws to each picture; mixed, the picture changes with every
// draw. Draw 1234 lies at 16, 112 and takes picture 2 in runs, or 14 when mixed. Draws must be a
// multiple of Pictures, or the last draws in runs would get an index past the end.
Place PlaceOf(int i, bool mixed) {
    return {i % 88 * Side, i / 88 % 100 * Side, mixed ? i % Pictures : i / (Draws / Pictures)};
}

std::vector<std::shared_ptr<Image>> MakePictures() {
    std::vector<std::shared_ptr<Image>> pictures;
    for (int i = 0; i < Pictures; i++) {
        pictures.push_back(Image::CreateImage(64, 64, Image::Format::ARGB32));
    }
    return pictures;
}

// Pictures with soft edges, as most are.
std::vector<std::shared_ptr<Image>> MakeSoftPictures() {
    std::vector<std::shared_ptr<Image>> pictures = MakePictures();
    for (const auto& picture : pictures) {
        // Half transparent white in the top row only. Ours draws the 8 by 8 corner, which takes in
        // 8 of these pixels; Screen draws 32 by 32 and takes in all of them.
        picture->Clear(0, 0, 32, 1, 0x80FFFFFF);
        picture->Apply();
    }
    return pictures;
}

void Ours(benchmark::State& state, bool mixed, bool soft = false) {
    platform::Display::Open("bench", 720, 840, false);
    {
        // The block ends the life of the pictures and of the Graphics before the display is
        // closed.
        std::vector<std::shared_ptr<Image>> pictures = soft ? MakeSoftPictures() : MakePictures();
        Graphics g;
        MeasureFrames(state, [&] {
            platform::Display::BeginFrame();
            g.ResetRender();
            g.BeginGLRender(true);
            for (int i = 0; i < Draws; i++) {
                Place place = PlaceOf(i, mixed);
                g.DrawImage(pictures[size_t(place.picture)], float(place.x), float(place.y), 0, 0, Side,
                            Side);
            }
            g.EndGLRender(true);
            platform::Display::EndFrame();
            platform::Color32 pixel;
            // Read within the frame, so that its cost is measured too.
            platform::Display::LastPicture()->GetPixels(0, 0, 1, 1, {&pixel, 1});
        });
    }
    platform::Display::Close();
}

// Takes places and picture numbers from PlaceOf as Ours does, so both renderers get the same draws
// in the same order.
void Sdl(benchmark::State& state, bool mixed) {
    SdlFrames sdl;
    std::vector<SDL_Texture*> pictures;
    for (int i = 0; i < Pictures; i++) {
        pictures.push_back(sdl.MakePicture());
    }
    sdl.Measure(state, [&] {
        for (int i = 0; i < Draws; i++) {
            Place place = PlaceOf(i, mixed);
            sdl.Draw(pictures[size_t(place.picture)], place.x, place.y);
        }
    });
}

void PicturesInRuns(benchmark::State& state) {
    Ours(state, false);
}
void PicturesInRunsOfSdl(benchmark::State& state) {
    Sdl(state, false);
}
void PicturesMixed(benchmark::State& state) {
    Ours(state, true);
}
void PicturesMixedOfSdl(benchmark::State& state) {
    Sdl(state, true);
}
void PicturesWithSoftEdges(benchmark::State& state) {
    Ours(state, false, true);
}
FRAME_BENCHMARK(PicturesInRuns);
FRAME_BENCHMARK(PicturesWithSoftEdges);
FRAME_BENCHMARK(PicturesInRunsOfSdl);
FRAME_BENCHMARK(PicturesMixed);
FRAME_BENCHMARK(PicturesMixedOfSdl);

// A frame as the game's screens have them, from the third on.
void Screen(benchmark::State& state) {
    platform::Display::Open("bench", 720, 840, false);
    {
        Language::Publish(LanguageState());
        std::vector<std::shared_ptr<Image>> pictures = MakeSoftPictures();
        std::vector<String> texts;
        for (int i = 0; i < 200; i++) {
            texts.push_back(Text(u"売上 ", i * 37, u"万円"));
        }
        Graphics g;
        auto frame = [&] {
            platform::Display::BeginFrame();
            g.ResetRender();
            g.BeginGLRender(true);
            for (int i = 0; i < 300; i++) {
                // 15 columns of 48 and 20 rows of 40 cover 720 by 800.
                float x = float(i % 15 * 48), y = float(i / 15 * 40);
                g.DrawImage(pictures[size_t(i % Pictures)], x, y, 0, 0, 32, 32);
                // Every third cell has a picture alone; the other 200 get a box and a text as
                // well.
                if (i % 3 == 0) {
                    continue;
                }
                // The cast keeps the bits of a value too large for a signed 32-bit number.
                int32_t color = i % 2 ? Graphics::NAVY : int32_t(0x80FFFFFF);
                // Boxes change kind from cell to cell, so that calls of one kind don't stand in a
                // row: a frame has 50 rounded, 50 outlined and 100 filled ones.
                if (i % 4 == 0) {
                    g.FillRoundRect(x + 4, y + 4, 40, 20, 4, color);
                } else if (i % 4 == 1) {
                    g.DrawRect(x + 4, y + 4, 40, 20, color);
                } else {
                    g.FillRect(x + 4, y + 4, 40, 20, color);
                }
                // The index runs through the 200 texts without a gap, as cells 1, 2, 4 and 5 give
                // 0, 1, 2 and 3. Multiplying before dividing is what makes this work.
                g.DrawString(texts[size_t(i * 2 / 3)], x + 24, y,
                             i % 2 ? Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP : Graphics::TopLeft);
            }
            g.EndGLRender(true);
            platform::Display::EndFrame();
            platform::Glyphs::EndFrame();
        };
        frame();
        frame();
        // Both totals keep growing, so one frame's share is the difference around it. Two frames
        // have run before, so that first-time work stays out.
        size_t memory = allocations;
        uint64_t calls = platform::Gl::DrawCalls();
        frame();
        state.counters["allocations"] = double(allocations - memory);
        state.counters["draw calls"] = double(platform::Gl::DrawCalls() - calls);
        MeasureFrames(state, frame);
    }
    platform::Display::Close();
}
FRAME_BENCHMARK(Screen);

} // namespace
} // namespace pelta
