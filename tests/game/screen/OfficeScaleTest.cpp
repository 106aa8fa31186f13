// The office at other scales than the game's own.
#include "game/catalogue/NewGame.h"
#include "game/menus/SeatChange.h"
#include "game/screen/MainView.h"
#include "game/screen/OfficeView.h"
#include "game/state/ScreenNumber.h"
#include "game/view/GameView.h"
#include "tests/game/screen/Scene.h"
#include "tests/shared/Look.h"

namespace game {
namespace {

using namespace pelta;

struct Window {
    int width, height;
    int32_t smallest; // scale
};
// The last figure is the lowest scale in percent that the window allows: a wish for 0 becomes 60
// in the first and 75 in the second.
constexpr Window windows[] = {{480, 560, 60}, {852, 480, 75}};

// Measures the drawn office by its pixels, either by a colour that nothing else has or by what
// changed between two frames. Draw gives the whole window and Around turns the pixels that were
// found into a rectangle, in pixels of the window and not in the game's units.
class OfficeScaleTest : public SceneTest {
protected:
    OfficeScaleTest() {
        NewGame::NewGamePara();
        FlowState::GameStart = 1;
        CompanyState::KaishaOffice = 2;
        Layout::CallHikkosi(2);
        Pictures::ShowOffice(2);
    }

    std::vector<int32_t> Draw() {
        Show([](Graphics& g) {
            MainView::Draw(g);
            // The view is drawn first and the form over it, so the cursor around a seat isn't
            // covered.
            if (FlowState::ModeForm != 0) {
                SeatChange::Draw(g);
            }
        });
        return picture->GetARGBPixels(0, 0, picture->GetWidth(), picture->GetHeight());
    }
    // What covers all pixels of the window for which `holds(index)`.
    template <class F> RectF Around(F holds) const {
        const int32_t width = picture->GetWidth(), height = picture->GetHeight();
        // The sides start the wrong way round, so that the first hit sets all four. Without a hit
        // the width stays negative, -480 in a window of 480, and callers can tell that nothing was
        // found.
        int32_t left = width, top = height, right = 0, bottom = 0;
        for (int32_t i = 0; i < width * height; ++i) {
            if (holds(size_t(i))) {
                left = std::min(left, i % width);
                top = std::min(top, i / width);
                // Right and bottom lie one behind the last pixel: a single hit in column 5 gives X
                // 5 and a width of 1.
                right = std::max(right, i % width + 1);
                bottom = std::max(bottom, i / width + 1);
            }
        }
        return {float(left), float(top), float(right - left), float(bottom - top)};
    }
    RectF Around(const std::vector<int32_t>& pixels, int32_t color) const {
        return Around([&](size_t i) { return pixels[i] == color; });
    }
};

TEST_F(OfficeScaleTest, PeopleKeepTheirPlaceOnTheFloor) {
    // Somebody alone, on a red tile.
    auto& visible = OfficeState::ObjecVisible;
    // All objects are hidden, so that the person is the one thing that can differ between two
    // frames.
    visible.Fill(0);
    const int32_t person = int32_t(std::ranges::find(OfficeState::ObjecSyurui, OfficeState::OBJ_TYPE_HUMAN) -
                                   OfficeState::ObjecSyurui.begin());
    OfficeState::ObjecX[person] = 112;
    OfficeState::ObjecY[person] = 80;
    auto floor = Image::CreateImage(480, 584, Image::Format::ARGB32);
    // A square of 40 by 40 pixels, hence the 1600 values.
    floor->SetARGBPixels(220, 270, 40, 40, std::vector<int32_t>(1600, Graphics::RED));
    floor->SetStandardResolution(480, 584); // its middle lies in that of the square
    floor->Apply();
    Pictures::imgFloorMain = floor;
    // Nothing may lie over the tile, or its red area would be measured too small.
    Pictures::imgFloorCover = nullptr;

    struct Place {
        RectF tile, person;
    };
    // Draws the office without and with the person. The tile is measured in the empty frame, where
    // nobody stands on it, and the person is whatever differs between the two.
    const auto find = [&](int32_t scale) {
        OfficeView::SetScale(scale);
        visible[person] = 0;
        const auto empty = Draw();
        visible[person] = 1;
        const auto full = Draw();
        platform::Look(device, "tile" + std::to_string(picture->GetWidth()) + "-" + std::to_string(scale));
        return Place{Around(empty, Graphics::RED), Around([&](size_t i) { return empty[i] != full[i]; })};
    };
    for (const Window& window : windows) {
        device.Resize(window.width, window.height);
        const Place usual = find(100);
        // The tile's 40 pixels take two of the window's each at scale 100, in both windows.
        EXPECT_EQ(usual.tile.Width, 80);
        // 0 and 1000 lie beyond the limits and end at the window's smallest scale and at 200,
        // while 150 is kept and makes the tile 120 wide.
        for (const int32_t scale : {0, 150, 1000}) {
            const Place place = find(scale);
            const int32_t expected = std::clamp(scale, window.smallest, 200);
            EXPECT_EQ(OfficeView::GetScale(), expected);
            const float zoom = float(expected) / 100;
            EXPECT_NEAR(place.tile.Width, usual.tile.Width * zoom, 1);
            EXPECT_NEAR(place.person.Width, usual.person.Width * zoom, 3);
            // The distance from the tile is compared, not the place in the window, since the tile
            // moves as well when the scale changes. The tolerances leave room for rounding to
            // whole pixels.
            EXPECT_NEAR(place.person.X - place.tile.X, (usual.person.X - usual.tile.X) * zoom, 2);
            EXPECT_NEAR(place.person.Y - place.tile.Y, (usual.person.Y - usual.tile.Y) * zoom, 2);
        }
    }
}

TEST_F(OfficeScaleTest, SeatsAreTouchedWhereTheyAreSeen) {
    constexpr int32_t Cursor = int32_t(0xFF38FF38); // around the chosen one
    FlowState::ModeForm = ScreenNumber::SeatChange;
    GameView& view = GameView::GetInstance();
    // Collects the values of all seat regions under the middle of the card. As a list it shows a
    // second region on the same spot as well as a missing one.
    const auto touched = [&view](const RectF& card) {
        std::vector<int32_t> values;
        for (int32_t i = 0; i < view.GetComponentLength(); ++i) {
            const TouchComponent& region = view.GetComponent(i);
            if (region.id == GameView::ID_DLGSEL &&
                view.CheckTouchComponent(region, card.X + card.Width / 2, card.Y + card.Height / 2)) {
                values.push_back(region.value);
            }
        }
        return values;
    };
    for (const Window& window : windows) {
        device.Resize(window.width, window.height);
        for (const int32_t scale : {0, 100, 1000}) {
            OfficeView::SetScale(scale);
            int32_t seen = 0;
            for (int32_t seat = 0; seat < 8; ++seat) {
                // Seats are numbered in rows of two: seat 5 is column 1 of row 2, and its region
                // carries 1 << 8 | 2 beside the flag.
                CursorState::StatusX = seat % 2;
                CursorState::StatusY = seat / 2;
                const RectF card = Around(Draw(), Cursor);
                // A seat outside the window shows no cursor, and the width is negative then.
                if (card.Width > 0) {
                    ++seen;
                    EXPECT_EQ(touched(card), std::vector{GameView::VALUE_STATUSXY | seat % 2 << 8 | seat / 2})
                        << scale << " " << seat;
                }
            }
            // Up to scale 100 all eight seats have to be in the window. Enlarged, four are enough,
            // but the loop can't pass by seeing none.
            EXPECT_GE(seen, scale > 100 ? 4 : 8) << scale;
        }
    }
}

} // namespace
} // namespace game
