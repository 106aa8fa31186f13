#include "game/view/Paint.h"

#include "framework/core/JString.h"
#include "game/catalogue/NewGame.h"
#include "tests/game/screen/Scene.h"

namespace game {
namespace {

using namespace pelta;

class PaintTest : public SceneTest {
protected:
    PaintTest() { NewGame::NewGamePara(); }
    // The uppermost and the lowest row of the window in which somebody stands.
    std::pair<int, int> Height(int32_t pose) {
        Show([pose](Graphics& g) {
            g.FillRect(0, 0, 240, 240, Graphics::WHITE);
            Paint::DrawHuman(g, 40, 40, 3, 2, pose, false);
        });
        std::vector<int> rows;
        for (int y = 0; y < 720; ++y) {
            if (std::ranges::any_of(picture->GetARGBPixels(0, y, 720, 1),
                                    [](int32_t pixel) { return pixel != Graphics::WHITE; })) {
                rows.push_back(y);
            }
        }
        return {rows.at(0), rows.back()};
    }
};

// Whoever stands breathes: the head sinks by a pixel of the game, three of the window, while the feet stay.
TEST_F(PaintTest, PeopleBreathe) {
    const auto [head, feet] = Height(0);
    EXPECT_EQ(Height(1), std::pair(head + 3, feet));
}

// A head that is larger than its cell is cut off, and its outline stays open there. So nothing lighter than
// an outline reaches the cell's edge, but for the neck.
TEST_F(PaintTest, HeadsFitIntoTheirCells) {
    constexpr int32_t Views = 9, Columns = 5, Width = 48, Height = 45;
    for (int32_t face = 0; face < Pictures::imgFace.Length; ++face) {
        if (!Pictures::imgFace[face]) {
            continue;
        }
        Show([face](Graphics& g) {
            g.FillRect(0, 0, 80, 30, Graphics::BLACK);
            g.DrawImage(Pictures::imgFace[face], 0, 0);
        });
        for (int32_t view = 0; view < Views; ++view) {
            const int32_t x = view % Columns * Width, y = view / Columns * Height;
            for (const Rect& side :
                 {Rect(x, y, Width, 1), Rect(x, y, 1, Height), Rect(x + Width - 1, y, 1, Height)}) {
                const std::vector<int32_t> edge =
                    picture->GetARGBPixels(side.X, side.Y, side.Width, side.Height);
                EXPECT_TRUE(
                    std::ranges::all_of(edge, [](int32_t pixel) { return (pixel & 0xFF0000) < 0x800000; }))
                    << "face " << face << ", view " << view;
            }
        }
    }
}

TEST_F(PaintTest, ScrollBarsShowWhereTheListStands) {
    struct Case {
        int32_t height, shown, first, rows;
        std::optional<Paint::Thumb> expected;
    };
    const Case cases[] = {
        {26, 1, 9, 10, {{30 + 22, 2}}},
        {61, 6, 3, 12, {{30 + 15, 30}}},
        {61, 6, 9, 12, {{30 + 45, 15}}}, // cut at the end
        {61, 6, 0, 2, {{30, 60}}},       // all of it shows
        {1, 1, 0, 10, {}},
        {61, 0, 0, 0, {}}, // nothing is listed
    };
    Show([&](Graphics& g) {
        for (const Case& c : cases) {
            EXPECT_EQ(Paint::DrawScrollBarY(g, 10, 30, c.height, c.shown, c.first, c.rows, false), c.expected)
                << &c - cases;
        }
    });
}

// Five are kept; the running office lets go of all.
TEST_F(PaintTest, KeepsTheConsolesThatWereDrawnLast) {
    for (int32_t console = 0; console < 6; ++console) {
        EXPECT_TRUE(Paint::Hardware(console)) << console;
    }
    EXPECT_FALSE(Pictures::imgHard[0]);
    EXPECT_TRUE(Pictures::imgHard[1]);
    Pictures::imgHard.Fill(nullptr);
    for (int32_t console : {5, 1, 2}) {
        EXPECT_TRUE(Paint::Hardware(console)) << console;
    }
    EXPECT_TRUE(Pictures::imgHard[5] && Pictures::imgHard[1]);
}

} // namespace
} // namespace game
