#include "game/menus/StaffCard.h"

#include "framework/text/Language.h"
#include "game/catalogue/NewGame.h"
#include "tests/game/screen/Scene.h"

namespace game {
namespace {

using namespace pelta;

class StaffCardTest : public SceneTest, public testing::WithParamInterface<StringView> {};

TEST_P(StaffCardTest, AHighSalaryStaysOffItsLabel) {
    ASSERT_TRUE(Language::SetLanguagePack(String(GetParam()), std::nullopt, false));
    NewGame::NewGamePara();
    StaffState::SyainKyuryo[1] = 229'972;
    Show([](Graphics& g) {
        g.FillRect(0, 0, 240, 240, Graphics::WHITE);
        StaffCard::DrawSalary(g, 1);
    });
    int label = 0, salary = 720; // where the blue one ends, and the dark one begins
    for (int x = 0; x < 720; ++x) {
        for (const int32_t pixel : picture->GetARGBPixels(x, 190, 1, 70)) {
            const int red = pixel >> 16 & 0xFF, blue = pixel & 0xFF;
            if (blue - red > 60) {
                label = x;
            } else if (blue < 128) {
                salary = std::min(salary, x);
            }
        }
    }
    EXPECT_GT(label, 3 * 142);
    EXPECT_LT(label + 3, salary);
}

INSTANTIATE_TEST_SUITE_P(Languages, StaffCardTest,
                         testing::Values(Language::PELTA_JAPANESE, Language::PELTA_ENGLISH));

} // namespace
} // namespace game
