/*
 * Uses images and offscreens from several threads at the moment the UI thread draws them or lets
 * them expire. The first test has four workers go through a table of operations on a shared image
 * and a shared offscreen, while the test's thread executes UI methods, calls Unuse and draws
 * frames. The second ends a worker that owns an offscreen. Both keep executing UI methods while
 * they wait for workers.
 */
#include "framework/core/JThread.h"
#include "framework/graphics/Offscreen.h"
#include "tests/shared/Screens.h"

namespace pelta {
namespace {

// Pictures that other threads use while the UI thread draws.
class WorkerPictures : public ScreensTest {
protected:
    static Offscreen::Layout Small() { return {32, 32}; }
    std::shared_ptr<Screen> screen = Push("screen");
};

TEST_F(WorkerPictures, CanBeUsedWhileTheyExpireAndAreDrawn) {
    const Bytes file = Image::CreateImage(8, 8, Image::Format::ARGB32)->GetTexture2D()->EncodePng();
    const auto shared = Image::Make(file);
    const Offscreen::RenderMethod draw = [&](Graphics& g, Offscreen&) {
        g.DrawImage(shared, 0, 0);
        return true;
    };
    const auto kept = Offscreen::CreateOffscreen(draw, draw, Small, 0, 1);
    // Draws the shared offscreen in each frame, so its picture is in use on this thread as the
    // workers change it.
    screen->OnDraw = [&](Graphics& g) { g.DrawImage(kept->GetImage(), 0, 0); };
    const std::function<void(int)> uses[] = {
        [&](int) { shared->Use(); },
        [&](int i) { shared->SetFilterMode(i % 2 ? Image::Filter::Point : Image::Filter::Bilinear); },
        [&](int i) { shared->SetWrapMode(i % 2); },
        [&](int) { shared->GetPixels(0, 0, 8, 8); },
        [&](int i) { shared->Clear(i); },
        [&](int) { shared->GetAlphaType(); },
        [&](int i) { shared->SetAlpha(i % 256); },
        [&](int i) { shared->SetTransparentEnabled(i % 2); },
        [&](int i) { kept->SetMultiStaticsTransform(i, 1, 1, 0, 1, 1); },
        [&](int i) {
            kept->RenderMultiStatics(i % 3,
                                     [&](Graphics& g, Offscreen& self, int32_t) { return draw(g, self); });
        },
        [&](int) {
            auto own = Image::Make(file);
            Offscreen::CreateOffscreen(
                [own](Graphics& g, Offscreen&) {
                    g.DrawImage(own, 0, 0);
                    return true;
                },
                nullptr, Small, 0, 1);
            own->Dispose();
        },
    };
    std::vector<JThread> workers;
    for (int number = 0; number < 4; number++) {
        workers.emplace_back([&, number] {
            for (int i = 0; i < 1000; i++) {
                try {
                    // The offset by number has the workers do different things at the same step:
                    // at i = 0 they take entries 0 to 3.
                    uses[size_t(i + number) % std::size(uses)](i);
                } catch (const std::exception& error) {
                    // Reported here so that the worker goes on with its remaining uses.
                    ADD_FAILURE() << ToUtf8(ErrorText(error));
                }
            }
        });
        workers.back().Start();
    }
    for (int i = 0; std::ranges::any_of(workers, &JThread::IsRunning); i++) {
        IApplication::ExecuteUIMethods();
        // Lets the shared texture go over and over, so that the workers find it both present and
        // expired.
        shared->Unuse();
        if (i % 50 == 0) {
            device.Frames();
        }
    }
}

// A worker that lets go the last one can't be ended in the middle of that.
TEST_F(WorkerPictures, AnOffscreenCanGoWhileTheApplicationEnds) {
    device.Frames();
    std::atomic<bool> made = false;
    JThread([&] {
        // A local of the thread, so it is released when the loop has seen the abort and the
        // function returns.
        auto offscreen = Offscreen::CreateOffscreen(nullptr, nullptr, Small, 0, 1);
        made = true;
        while (!JThread::IsAborted()) {
            JThread::Yield();
        }
    }).Start();
    while (!made) {
        device.Frames();
    }
    // The worker refers to made, so it has to be over before the test returns; true says that all
    // have ended.
    EXPECT_TRUE(JThread::AbortAll(600'000, [] { IApplication::ExecuteUIMethods(); }));
}

} // namespace
} // namespace pelta
