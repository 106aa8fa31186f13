/*
 * Draws a salary and a contract fee with large amounts, in Japanese and in English, and measures
 * in the finished picture that the blue label and the dark amount stay apart. A test puts the
 * amount into the staff state for employee 1 and hands ExpectGap a drawing function with the strip
 * to look at. ExpectGap draws on white and then scans the strip's pixels column by column.
 */
#include "game/menus/StaffCard.h"

#include "framework/text/Language.h"
#include "game/catalogue/NewGame.h"
#include "game/menus/StaffChange.h"
#include "tests/game/screen/Scene.h"
#include "tests/shared/Speak.h"

namespace game {
namespace {

using namespace pelta;

// An amount and the blue label before it.
class StaffCardTest : public SceneTest, public testing::WithParamInterface<StringView> {
protected:
    StaffCardTest() {
        EXPECT_TRUE(Language::SetLanguagePack(String(GetParam()), std::nullopt, false));
        NewGame::NewGamePara();
    }

    // Takes the strip in the game's own units, while the picture is Scale times as large. With 70,
    // 112 and 240 the scan covers columns 336 to 719 and rows 210 to 245.
    void ExpectGap(int32_t top, int32_t left, int32_t right, const std::function<void(Graphics& g)>& draw) {
        Show([&](Graphics& g) {
            g.FillRect(0, 0, 240, 240, Graphics::WHITE);
            draw(g);
        });
        // Both start at values that fail the checks below, so a missing label or a missing amount
        // is noticed too.
        int32_t label = 0, amount = Scale * right; // where the label ends, and the amount begins
        for (int32_t x = Scale * left; x < Scale * right; ++x) {
            for (const int32_t pixel : picture->GetARGBPixels(x, Scale * top, 1, Scale * 12)) {
                const int32_t red = pixel >> 16 & 0xFF, blue = pixel & 0xFF;
                // White passes neither test, with a difference of 0 and a blue of 255. Blue is
                // asked first, or a dark blue pixel of the label would count as the amount.
                if (blue - red > 60) {
                    label = x;
                } else if (blue < 128) {
                    amount = std::min(amount, x);
                }
            }
        }
        EXPECT_GT(label, Scale * (left + 10));
        // At least three columns of the picture, one unit of the game, have to stay free between
        // the two.
        EXPECT_LT(label + Scale, amount);
        EXPECT_LT(amount, Scale * right);
    }

private:
    static constexpr int32_t Scale = 3;
};

TEST_P(StaffCardTest, AHighSalaryStaysOffItsLabel) {
    StaffState::SyainKyuryo[1] = 229'972;
    ExpectGap(70, 112, 240, [](Graphics& g) { StaffCard::DrawSalary(g, 1); });
}

TEST_P(StaffCardTest, AHighFeeStaysOffItsLabel) {
    StaffState::SyainKeiyaku[1] = 88'888;
    ExpectGap(174, 20, 129, [](Graphics& g) { StaffChange::OfferJob(g, 1); });
}

INSTANTIATE_TEST_SUITE_P(Languages, StaffCardTest,
                         testing::Values(Language::PELTA_JAPANESE, Language::PELTA_ENGLISH), LanguageName);

} // namespace
} // namespace game
