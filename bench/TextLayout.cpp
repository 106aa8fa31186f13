// Texts with tags that are drawn in every frame.
#include "framework/text/TextLayout.h"

#include "bench/support/Frames.h"
#include "framework/graphics/Graphics.h"
#include "framework/text/LanguageState.h"
#include "platform/engine/Display.h"

namespace pelta {
namespace {

constexpr StringView Japanese =
    u"会社の<co=ff0000>ゲーム</"
    u"co>が今週いちばん売れました。次の作品の企画を立てて、スタッフを育てましょう。広告を出すと評判が上がり、"
    u"<co=0000ff>ファン</co>も増えます。新しいハードの発売まであと少しです。がんばって開発を続けてください。";

// One text of 100 characters from the cache, and how often that allocates memory.
void DrawnAgain(benchmark::State& state) {
    platform::Display::Open("bench", 720, 840, false);
    LanguageState language;
    Language::Publish(std::move(language));
    Graphics g;
    auto draw = [&] { TextLayout::Draw(g, Japanese, 5, 5, 160, 200, Graphics::BLACK, 1, Graphics::TopLeft); };
    auto frame = [&] {
        platform::Display::BeginFrame();
        draw();
        platform::Display::EndFrame();
    };
    frame();
    frame();
    platform::Display::BeginFrame();
    size_t before = allocations;
    draw();
    state.counters["allocations"] = double(allocations - before);
    platform::Display::EndFrame();
    MeasureFrames(state, frame);
    platform::Display::Close();
}
FRAME_BENCHMARK(DrawnAgain);

// The same text laid out anew, its glyphs being there.
void LaidOut(benchmark::State& state) {
    platform::Display::Open("bench", 720, 840, false);
    for (auto _ : state) {
        TextLayout layout(true, true);
        layout.SetSize(160, 200);
        layout.SetText(Japanese);
        benchmark::DoNotOptimize(layout.GetHeight());
    }
    platform::Display::Close();
}
BENCHMARK(LaidOut)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace pelta
