/*
 * Draws with the functions of PaintKit and compares single pixels of the picture with the colours
 * expected there. The fixture makes its own material: Cells builds pictures of plain squares, and
 * Animation builds a Seb that refers to the images in set, so set->img must be filled before
 * anything is drawn. Show runs the drawing, and Pixel then reads the result in pixels of the
 * window, three for each unit of the drawing calls. The second test narrows the view and checks
 * how the square is squeezed to leave room for the soft keys.
 */
#include "game/view/PaintKit.h"

#include "framework/resources/ResourceManager.h"
#include "framework/resources/Seb.h"
#include "game/view/GameView.h"
#include "game/view/Square.h"
#include "tests/game/screen/Scene.h"
#include "tests/shared/Look.h"
#include "tests/shared/SebFile.h"

namespace game {
namespace {

using namespace pelta;

constexpr int32_t Red = 0xFF0000, Green = 0x00FF00, Blue = 0x0000FF, Yellow = 0xFFFF00, Cyan = 0x00FFFF,
                  Pink = 0xFF00FF, White = 0xFFFFFF, Light = 0x4E55CD, Dark = 0x3517D8, Ground = 0x61A9FF,
                  Frame = 0x404040, Full = 0x40FF80, Empty = 0x202020;

// In a window in which the soft keys lie beside the square.
class PaintKitTest : public SceneTest {
protected:
    // 960 x 720 pixels are 320 x 240 units, so a square of 240 in the middle leaves 40 on either
    // side.
    PaintKitTest() : SceneTest(960, 720) {}

    // Cells of 10 x 10 in one colour each, three in a row.
    static std::shared_ptr<Image> Cells(std::initializer_list<int32_t> colors) {
        // The height comes from a division without remainder, so the colours must come in
        // multiples of three. Six give 30 x 20, with the fifth, of index 4, at (4 % 3 * 10, 4 / 3
        // * 10) = (10, 10).
        constexpr int32_t Side = 10, Columns = 3;
        auto image = Image::CreateImage(Side * Columns, Side * (int32_t(colors.size()) / Columns),
                                        Image::Format::ARGB32);
        int32_t cell = 0;
        for (const int32_t color : colors) {
            // The colours above have no alpha; BLACK adds the bits that make them opaque.
            const std::vector<int32_t> pixels(Side * Side, color | Graphics::BLACK);
            image->SetARGBPixels(cell % Columns * Side, cell / Columns * Side, Side, Side, pixels);
            ++cell;
        }
        image->Apply();
        return image;
    }
    std::shared_ptr<Seb> Animation(int frames, const std::vector<std::vector<SebKey>>& layers) const {
        auto seb = std::make_shared<Seb>(SebFile(frames, layers).data);
        seb->Resource = set;
        return seb;
    }

    std::shared_ptr<ResourceManager> set = std::make_shared<ResourceManager>();
};

TEST_F(PaintKitTest, EverythingLandsInItsPlace) {
    using Kit = PaintKit;
    set->img = {Cells({Red, Green, Blue, Yellow, Cyan, Pink}), Cells({White, White, White})};
    // A cell at the origin, and a white one to its lower right.
    const auto seb = Animation(
        1, {{{0, {.TexId = 0, .W = 10, .H = 10}}}, {{0, {.TexId = 1, .W = 10, .H = 10, .X = 10, .Y = 10}}}});
    // 0 is red, 1 green, 2 blue.
    const auto digits = Animation(3, {{{0, {.TexId = 0, .W = 10, .H = 10}},
                                       {1, {.TexId = 0, .U = 10, .W = 10, .H = 10}},
                                       {2, {.TexId = 0, .U = 20, .W = 10, .H = 10}}}});
    Show([&](Graphics& g) {
        g.FillRect(0, 0, 320, 240, Graphics::BLACK);
        g.SetColor(Graphics::RED);
        Kit::DrawArcRect(g, 5, 5, 30, 20, 5);
        Kit::FillArcRect(g, 45, 5, 30, 20, 5);
        Kit::DrawFillArcRect(g, 85, 5, 30, 20, 5, Graphics::LIME, Graphics::RED);
        Kit::Draw3DBox(g, 125, 5, 30, 20, {Graphics::RED, Graphics::LIME, Graphics::WHITE, Graphics::BLUE});

        // The position is 3, the last index 11 and 6 rows show. Of 12 rows on a length of 60, the
        // thumb thus begins 15 below the top and is 30 long, from y 20 to 49. Position 9 would
        // give 50 to 79, and is cut at 64, where the bar ends.
        Kit::DrawVerticalScroll(g, 165, 5, 6, 60, 3, 11, 6);
        Kit::DrawVerticalScroll2(g, 180, 5, 6, 60, 9, 11, 6);
        Kit::DrawHorizontallScroll(g, 195, 5, 60, 6, 3, 11, 6);
        Kit::DrawHorizontallScroll(g, 195, 20, 60, 6, 0, 11, 0);

        // Each character takes 10 and a gap of 2, the space too. From x 5 the six of them begin at
        // 5, 17, 29, 41, 53 and 65, which is where the points below look.
        Kit::DrawNumber(g, *digits, u"0 ", 120, u"2", 5, 40, 2, Graphics::ANCHOR_LEFT);
        Kit::DrawNumber(g, *digits, u"", 21, u"", 155, 40, 2, Graphics::ANCHOR_RIGHT);

        EXPECT_EQ(Kit::DrawSeb(g, 5, 60, *seb, set->img, 0, 500, 2000), 20);
        EXPECT_EQ(Kit::DrawSeb(g, 35, 60, *seb, set->img, 0, 0, 1000), 35);
        Kit::DrawSeb(g, 35, 60, *seb, set->img, 0, 1);
        Kit::DrawSebV(g, 65, 60, *seb, set->img, 0, 1);
        // One picture stands in for the whole list, so the second layer shows a red cell although
        // its TexId is 1.
        Kit::DrawSeb(g, 95, 60, *seb, set->img[0], 0);
        Kit::DrawSebReverse(g, 145, 60, *seb, 0, set->img);
        Kit::DrawSebScale(g, 5, 90, 30, -1, *seb, 0);
        Kit::DrawSebScale(g, 45, 90, 30, 20, *seb, 0, {10, 10, -1, -1}, 0);
        // Ten columns stand for 10 each and lie two units apart from x 112. 53 fills the five from
        // 112 to 120 and leaves 3 for the sixth, at 122, which is full at y 95 but empty at 94.
        Kit::DrawMeter(g, 110, 90, 53, 100, 10);
        Kit::DrawMeter(g, 140, 90, 53, 100, 10, true);
        Kit::DrawMeter(g, 170, 90, 900, 800);
        Kit::DrawMeter(g, 170, 105, 5, 5);
        EXPECT_EQ(Kit::GetBRectSeb(*seb, 5, 60), Rect(5, 60, 20, 20));
    });
    platform::Look(device, "kit");

    const struct {
        const char* what;
        int32_t x, y, color;
    } points[] = {
        {"a round corner is free", 5, 5, 0},
        {"the left line", 5, 15, Red},
        {"the right line", 35, 15, Red},
        {"the lower line", 20, 25, Red},
        {"inside the outline", 20, 15, 0},
        {"inside the filled box", 46, 15, Red},
        {"the filled box's corner", 45, 5, 0},
        {"the filled box in two colours", 100, 15, Green},
        {"its line", 114, 15, Red},
        {"the outline of a raised box", 125, 5, Red},
        {"its light edge", 126, 7, White},
        {"its dark edge", 153, 7, Blue},
        {"its face", 140, 15, Green},
        {"a bar's track", 166, 10, Light},
        {"its thumb begins", 167, 20, Dark},
        {"and ends", 167, 49, Dark},
        {"the thumb's corner", 165, 20, Light},
        {"below the thumb", 167, 50, 0},
        {"a bar's ground", 187, 50, Ground},
        {"a thumb at the end", 183, 64, Dark},
        {"a lying bar's thumb", 210, 7, Dark},
        {"after it", 240, 7, 0},
        {"no thumb", 210, 22, 0},
        {"header", 10, 45, Red},
        {"space", 22, 45, 0},
        {"hundreds", 34, 45, Green},
        {"ones", 58, 45, Red},
        {"footer", 70, 45, Blue},
        {"a number that ends there", 150, 45, Green},
        {"half a cell", 9, 65, Red},
        {"the other half", 11, 65, 0},
        {"the next cell", 40, 65, Green},
        {"the cell below", 70, 65, Yellow},
        {"one picture for all", 110, 75, Red},
        {"mirrored places", 140, 65, Red},
        {"mirrored places, lower", 130, 75, White},
        {"as wide as told", 30, 95, Red},
        {"as high as it is", 10, 101, 0},
        {"another part", 70, 105, Cyan},
        {"only one layer", 80, 105, 0},
        {"a meter's frame", 111, 91, Frame},
        {"a full column", 120, 92, Full},
        {"between two", 121, 92, Frame},
        {"a quarter of a column", 122, 95, Full},
        {"its rest", 122, 94, Empty},
        {"an empty one", 124, 95, Empty},
        {"a full one from the right", 152, 92, Full},
        {"the last from there", 142, 95, Empty},
        {"more than there is room for", 250, 92, Full},
        {"after it", 253, 94, 0},
        {"less than a column stands for", 172, 110, Empty},
    };
    for (const auto& point : points) {
        // The middle one of the three window pixels, away from what the neighbouring units draw.
        EXPECT_EQ(Pixel(3 * point.x + 1, 3 * point.y + 1), point.color) << point.what;
    }
}

TEST_F(PaintKitTest, TheSquareIsSqueezedBetweenTheSoftKeys) {
    int32_t width = 0, keys = 0;
    const auto draw = [&](Graphics& g) {
        GameView& view = GameView::GetInstance();
        view.SetSize(3 * width, view.GetHeight());
        keys = view.GetSideSoftWidth();
        g.FillRect(0, 0, 320, 240, Graphics::BLACK);
        Square::Get().OriginBottom(g);
        // Where the square has to be squeezed, only its lowest 41 rows are shown, y 199 to 239:
        // row 230 has colours and row 198 has none.
        PaintKit::BeginTempRender(g, 41);
        g.FillRect(0, 0, 120, 240, Graphics::RED);
        g.FillRect(120, 0, 120, 240, Graphics::LIME);
        PaintKit::EndTempRender(g);
        // Shows that the origin is back after the squeezing: the dot lands at (260 - 240) / 2 = 10
        // and is one unit wide.
        g.FillRect(0, 0, 1, 1, Graphics::WHITE);
    };
    const auto row = [&](int32_t y) {
        std::vector<std::pair<int32_t, int32_t>> changes; // where another colour begins
        for (int32_t x = 0, before = 0; x < 320; ++x) {
            // The assignment in the argument also moves the comparison on. A row starts out as
            // black, so one that is black throughout gives an empty list.
            if (const int32_t color = Pixel(3 * x + 1, 3 * y + 1); color != before) {
                changes.emplace_back(x, before = color);
            }
        }
        return changes;
    };
    using Changes = decltype(row(0));
    width = 260;
    Show(draw);
    platform::Look(device, "squeezed");
    // A square of 240 in a width of 260 leaves 10 on either side. Were the keys no wider than
    // that, nothing would need squeezing and the test would prove nothing.
    ASSERT_GT(keys, 10);
    EXPECT_EQ(row(230), (Changes{{keys, Red}, {130, Green}, {260 - keys, 0}}));
    EXPECT_EQ(row(198), Changes());
    EXPECT_EQ(row(0), (Changes{{10, White}, {11, 0}}));
    width = 320; // room for all
    Show(draw);
    EXPECT_EQ(row(198), (Changes{{40, Red}, {160, Green}, {280, 0}}));
}

} // namespace
} // namespace game
