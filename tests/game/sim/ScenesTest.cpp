// Somebody works on a game alone: every point that flies is counted, and the scene comes to its end.
#include "game/state/SceneState.h"
#include "tests/game/sim/Events.h"

namespace game {
namespace {

// Open sets a scene up, Frames plays it until FormUnload leaves 0, and Counted adds up what has
// landed. The state is static and shared by the tests, so a scene has to begin with Open.
class ScenesTest : public EventsTest, protected SceneState {
protected:
    enum Page { Production = 3, PowerUp };

    // KikakuUpTime is cleared here too, so a test that wants points from it sets it after Open.
    static void Open(int32_t page) {
        FlowState::ModeForm = ScreenNumber::SoloWork;
        FormPageNow = page;
        FormTime = FormUnload = 0;
        GaichuParaPlus.Fill(0);
        KikakuUpNext = KikakuUpTime = KikakuUpWait = 0;
    }
    // A frame, and what the screen does while it draws the parameters.
    static void Frame() {
        DoEvent();
        for (int32_t para = 0; para < 4; ++para) {
            // A bounce above 0 runs on by one a frame. It passes 4 just once, and that is where
            // its point is counted. Begun at 1, it counts in the third frame and is back at 0 in
            // the eighth.
            int32_t& bounce = GaichuParaTime[para];
            if (bounce > 0) {
                GaichuParaPlus[para] += ++bounce == 4;
                bounce = bounce > 8 ? 0 : bounce;
            }
        }
    }
    static int32_t Frames() {
        int32_t frames = 0;
        // The limit turns a scene without end into a failed test: Frames then gives 2000, which
        // the callers rule out.
        for (; FormUnload == 0 && frames < 2000; ++frames) {
            Frame();
        }
        return frames;
    }
    static int32_t Counted() {
        return GaichuParaPlus[0] + GaichuParaPlus[1] + GaichuParaPlus[2] + GaichuParaPlus[3];
    }
};

TEST_F(ScenesTest, APowerUpDropsAllItsPointsOnOneParameter) {
    for (const int32_t rhythm : {1, 2, 5, 12}) {
        Open(PowerUp);
        KikakuUpTime = 20;
        KikakuUpRizumu = rhythm;
        KikakuUpPara = 2;
        EXPECT_LT(Frames(), 2000);
        EXPECT_EQ(GaichuParaPlus[2], 20) << rhythm;
        EXPECT_EQ(Counted(), 20);
    }
}

TEST_F(ScenesTest, TheBetterTheWorkerTheMoreComesOut) {
    SyainIndex = 1;
    KikakuRenzokuSyain = 0;
    FormX = 1; // the pictures
    std::vector<int32_t> sums;
    for (const int32_t ability : {5, 80, 400}) {
        SyainPara[1] = {ability, ability, ability, ability, 0};
        int32_t sum = 0;
        for (int32_t seed = 0; seed < 20; ++seed) {
            // The same twenty seeds serve each ability, so the sums differ by the ability and not
            // by luck.
            Chance::Rnd.SetSeed(seed);
            Open(Production);
            EXPECT_LT(Frames(), 2000);
            EXPECT_GE(KikakuUpKaisu, 2);
            EXPECT_LE(KikakuUpKaisu, 5);
            EXPECT_TRUE(std::ranges::all_of(GaichuUpMode, [](int32_t flight) { return flight == 0; }));
            EXPECT_FALSE(GaichuComment.empty());
            EXPECT_EQ(GaichuParaPlus[3], 0);
            sum += Counted();
        }
        sums.push_back(sum);
    }
    EXPECT_LT(sums[0] * 3 / 2, sums[1]);
    EXPECT_LT(sums[1] * 3 / 2, sums[2]);
}

TEST_F(ScenesTest, APointFliesForThirtyFiveFrames) {
    Open(Production);
    Frame();
    ASSERT_EQ(GaichuUpMode[0], 1);
    for (int32_t frame = 2; frame < 35; ++frame) {
        Frame();
    }
    EXPECT_EQ(GaichuUpMode[0], 2);
    EXPECT_EQ(GaichuParaTime[GaichuUpPara[0]], 0);
    // This is the 35th frame, after one and then 33 more. It goes without the drawing, which would
    // already have moved the bounce on from 1 to 2.
    DoEvent();
    EXPECT_EQ(GaichuParaTime[GaichuUpPara[0]], 1);
}

} // namespace
} // namespace game
