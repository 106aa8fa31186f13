// A resource set of 300 pictures and 200 animations: how long it takes to load.
#include <benchmark/benchmark.h>

#include "framework/resources/ResourceManager.h"
#include "package/tool/Archive.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Texture.h"
#include "tests/shared/SebFile.h"

namespace pelta {
namespace {

// A drawing as games have them: some colours, edges, and clear parts.
Bytes Picture(int size) {
    auto texture = platform::Texture2D::Create(size, size, platform::TextureFormat::ARGB32);
    std::vector<platform::Color32> pixels(size_t(size * size));
    for (int i = 0; i < size * size; i++) {
        // The squared distance from the middle, divided by the size. At size 128 a corner gives
        // 8192 / 128 = 64, above the limit of 32, and is clear; the middle of the left edge gives
        // 32 and is still opaque.
        int x = i % size - size / 2, y = i / size - size / 2, ring = (x * x + y * y) / size;
        // The casts wrap at 256, so ring 7 gives 280 - 256 = 24. The divisions come first and make
        // bands of equal colour.
        pixels[size_t(i)] = {uint8_t(ring * 40), uint8_t(x / 4 * 16), uint8_t(y / 8 * 32),
                             uint8_t(ring > size / 4 ? 0 : 255)};
    }
    texture->SetPixels(0, 0, size, size, pixels);
    return texture->EncodePng();
}

Bytes Animation(int number) {
    std::vector<std::vector<SebKey>> layers(8);
    for (std::vector<SebKey>& layer : layers) {
        for (int frame = 0; frame < 60; frame += 5) {
            // Twelve keys a layer, at 0 to 55. The position depends on the number, so the
            // animations differ: number 10 moves from -10 to 45.
            layer.push_back(
                {frame, {.TexId = number % 300, .W = 32, .H = 32, .X = frame - number, .Y = frame}});
        }
    }
    return SebFile(60, layers).data;
}

void LoadSet(benchmark::State& state) {
    platform::Headless device;
    std::vector<package::Entry> entries;
    std::string pictures, animations;
    for (int i = 0; i < 300; i++) {
        std::string name = "picture" + std::to_string(i) + ".png";
        entries.push_back({name, Picture(128)});
        // The lists hold one name a line, in the order of the entries.
        pictures += name + "\n";
    }
    for (int i = 0; i < 200; i++) {
        std::string name = "animation" + std::to_string(i) + ".seb";
        entries.push_back({name, Animation(i)});
        animations += name + "\n";
    }
    entries.push_back({"img.inf", Bytes(pictures.begin(), pictures.end())});
    entries.push_back({"seb.inf", Bytes(animations.begin(), animations.end())});
    // Packed once ahead of the loop, so encoding and packing aren't measured.
    Bytes archive = package::PackArchive(entries);
    auto set = std::make_shared<ResourceManager>();
    for (auto _ : state) {
        set->Load(archive);
        state.PauseTiming();
        // The same set is loaded in each round, so it is emptied first, with the clock stopped.
        set->Dispose();
        state.ResumeTiming();
    }
}
BENCHMARK(LoadSet)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace pelta
