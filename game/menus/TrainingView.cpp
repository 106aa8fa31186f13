// How trainings look: their list, and the one that runs.
#include <algorithm>

#include "framework/app/TouchOption.h"
#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"
#include "game/menus/GenreChoice.h"
#include "game/menus/PageArrows.h"
#include "game/menus/Training.h"
#include "game/sim/Ability.h"
#include "game/state/Amounts.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

void Training::Draw(Graphics& g) {
    FormPageNow == Courses ? DrawCourses(g) : DrawResult(g);
}

void Training::DrawCourses(Graphics& g) {
    constexpr int32_t Top = 93;
    // There is always at least one page, even for an empty list: 6 courses make 1, 7 make 2.
    DrawWindow(g, 220, 170, 11, pelta::Text(Language::LT(u"教育方法 "), FormX + 1, u"/", Pages()));
    Line(g, Ink::Text, Language::LT(u"<0>さん", SyainName[SyainIndex]), 120, 82, Paint::CentredAt);
    PageArrows::Draw(g, 30, 206, 50, Pages() == 1);
    DrawBox(g, 17, 85, 140, 195);
    DrawBox(g, 145, 85, 223, 162);
    for (int32_t ability = 0; ability < 4; ++ability) {
        DrawAbility(g, ability, 155, 92 + 16 * ability);
    }
    // The cursor may stand below the last course of the last page, where there are no effects to
    // show.
    if (Entry() < ListMax) {
        DrawEffects(g, List[Entry()]);
    }
    Fill(g, Ink::Highlight, 22, Top + 16 * StatusY, 113, 14);
    for (int32_t row = 0; row < Rows; ++row) {
        const int32_t entry = row + Rows * FormX, y = Top + 16 * row;
        const bool filled = entry < ListMax;
        if (filled) {
            DrawCourse(g, List[entry], y + 13);
        }
        GameView::AddTouch(g, GameView::ID_LIST, 22, y, 113, 14, GameView::VALUE_STATUSY | row,
                           filled ? TouchOption::Create(TouchOption::FLAG_MARKER) : TouchOption());
    }
    DrawStaminaOf(g);
}

void Training::DrawCourse(Graphics& g, int32_t course, int32_t y) {
    constexpr int32_t Left = 25, Right = 132;
    // The price is measured first, and the name gets what is left of the row: a price 30 wide
    // leaves 103 - 30 = 73.
    const String price = Amounts::YEN(u"万", EduHiyou[course]);
    Line(g, Row, price, Right, y, Paint::EndsAt);
    Box(g, Row, EduName[course], Left, y - 12, Right - Left - 4 - g.StringWidth(price), 12);
}

// One to three arrows for each ability, and the stamina that the training costs.
void Training::DrawEffects(Graphics& g, int32_t course) {
    const Ints<5>& effects = EduPlus[course];
    // Places are 6 apart and counted even when nothing is drawn there. The conditions passed in
    // build on each other, so the arrows fill up from the left.
    const auto arrows = [&](int32_t sourceX, int32_t y, std::initializer_list<bool> shown) {
        int32_t x = 198;
        for (bool each : shown) {
            if (each) {
                DrawImage(g, Pictures::imgMain, x, y, sourceX, 87, 7, 7);
            }
            x += 6;
        }
    };
    constexpr int32_t Up = 89, Down = 110;
    for (int32_t ability = 0; ability < 4; ++ability) {
        const int32_t effect = effects[ability], y = 97 + 16 * ability;
        Line(g, Ink::Text, pelta::Text(Ability::ParaData(SyainIndex, ability)), 196, y + 9, Paint::EndsAt);
        // An effect of 6 shows two arrows up, one of 9 all three. Downwards the steps are closer:
        // -3 already gives two, -8 three.
        arrows(Up, y, {effect > 0, effect > 5, effect > 8});
        arrows(Down, y, {effect < 0, effect < -2, effect < -7});
    }
    DrawImage(g, Pictures::imgMain, 190, 174, Down, 87, 7, 7);
    // Shown divided by ten: a cost of 120 becomes 12, with 1 at 198 and 2 at 205. There are two
    // places, so the result has to stay below 100.
    const int32_t cost = effects[4] / 10;
    const auto digit = [&](int32_t value, int32_t x) {
        DrawImage(g, Pictures::imgMain, x, 173, 168 + 7 * value, 101, 7, 10);
    };
    if (cost >= 10) {
        digit(cost / 10, 198);
    }
    digit(cost % 10, cost >= 10 ? 205 : 198);
}

void Training::DrawStaminaOf(Graphics& g) {
    constexpr int32_t X = 163; // the longest bar ends with the box above it
    DrawPerson(g, SyainIndex, Standing() - 4, X - 17, 164);
    DrawImage(g, Pictures::imgMain, X, 175, 0, 109, 24, 5);
    DrawStamina(g, SyainTaikyu[SyainIndex], Stamina(SyainIndex), X, 182);
    // The same limit at which ChooseCourse refuses the training, so the warning shows before
    // Select is pressed.
    const bool exhausted = Stamina(SyainIndex) <= Exhausted;
    Line(g, exhausted ? Ink::Less : Ink::Label,
         exhausted ? u"体力の限界を迎えてます" : u"どの教育をさせましょう", 120, 210, Paint::CentredAt);
}

// The training that runs

bool Training::HasRisen() {
    return std::ranges::any_of(LevelUpData.begin(), LevelUpData.begin() + 4,
                               [](int32_t change) { return change != 0; });
}

// FormTime decides what shows below the picture: progress up to frame 54, the super line or
// nothing up to 86, the summary from 87, and button and balloon as well from 109.
void Training::DrawResult(Graphics& g) {
    constexpr int32_t Lesson = 54; // lasts until this frame
    DrawWindow(g, 220, 170, 11, u"教育中");
    DrawBox(g, 17, 85, 219, 195);
    Line(g, Ink::Text, Language::LT(u"<0>さん", SyainName[SyainIndex]), 120, 82, Paint::CentredAt);
    DrawImage(g, Pictures::imgMain2, 28, 98, 64 * EduGraph[EduIndex], 32, 64, 64);
    DrawAbilities(g);
    DrawTrainee(g);
    if (FormTime <= Lesson) {
        // Reaches 100 at frame 40 and goes on to 135 at frame 54.
        DrawProgress(g, 100 * FormTime / 40, 34, 104);
        Line(g, Ink::Label, Language::LT(u"<0> 教育中", EduName[EduIndex]), 120, 186, Paint::CentredAt);
    } else if (FormTime < Summary) {
        if (LevelSuperUp == 1) {
            Line(g, Graphics::BLUE, u"スーパー能力アップ!!", 120, 186, Paint::CentredAt);
        }
    } else {
        DrawSummary(g);
    }
    // Step sets FormUnload at the same frame, so the button appears just when Key begins to take
    // Select.
    if (FormTime >= Done) {
        DrawButton(g, u"了解");
        GameView::AddTouch(GameView::ID_DLGCMD);
        DrawBalloon(g, 60, 123, Feeling());
    }
}

void Training::DrawAbilities(Graphics& g) {
    DrawAbilityPanel(g, 98, 112);
    for (int32_t ability = 0; ability < 4; ++ability) {
        // SyainEduPara holds the old values until EndTraining, so the gain is added for the
        // picture only.
        const int32_t gain = FormTime >= NewValues ? LevelUpData[ability] : 0;
        Line(g, Ink::Text,
             pelta::Text(Ability::ParaData(SyainIndex, ability, SyainJobType[SyainIndex], 0, gain)), 184,
             113 + 16 * ability, Paint::EndsAt);
        if (FormTime >= Changes) {
            // Moves 2 a frame, from 2 at frame 65 to 14 at frame 71, and stays there.
            DrawChange(g, ability, LevelUpData[ability], std::min(2 * FormTime - 130, 12) + 2);
        }
    }
}

void Training::DrawSummary(Graphics& g) {
    // The text slides down from 174 at frame 87 to 186 at frame 93; the clip hides what is still
    // above 172.
    const int32_t y = 174 + std::min(2 * FormTime - 174, 12);
    g.PushClip(20, 172, 200, 18);
    if (EduNewNaiyo.empty()) {
        Line(g, Ink::Text,
             !HasRisen()         ? u"特に変化がありませんでした…"
             : LevelSuperUp == 1 ? u"能力がスーパーアップしました!!"
                                 : u"能力がアップしました!!",
             120, y, Paint::CentredAt);
    } else {
        // At the widest, 166, the icon begins at 29 and the text runs from 49 to 215, still inside
        // the clip's 20 to 220.
        const int32_t width = std::min(g.StringWidth(EduNewNaiyo), 166);
        GenreChoice::DrawContentIcon(g, 112 - width / 2, y - 13);
        Box(g, Ink::More, EduNewNaiyo, 132 - width / 2, y - 12, width, 12);
    }
    g.PopClip();
}

int32_t Training::Feeling() {
    if (FormTime < Reaction) {
        return -1;
    }
    // Checked in the order of DrawSummary, so balloon and text agree: a find comes first, then no
    // change, then a super training.
    return !EduNewNaiyo.empty() ? Word::ISee
           : !HasRisen()        ? Word::Dejected
           : LevelSuperUp == 1  ? Word::Moved
                                : Word::Hooray;
}

void Training::DrawTrainee(Graphics& g) {
    const int32_t feeling = Feeling();
    const int32_t pose = feeling == Word::ISee || feeling == Word::Moved ? 17
                         : feeling == Word::Dejected                     ? 18
                                                                         : Standing(14);
    DrawPerson(g, SyainIndex, pose, 52, 128);
    // Four pictures of four frames each: frame 22 shows picture 1. Frame 47 ends the third round,
    // so none is cut short.
    if (FormTime <= 47) {
        DrawImage(g, Pictures::imgMain2, 48, 128, FormTime / 4 % 4 * 24, 0, 24, 32);
    }
}

} // namespace game
