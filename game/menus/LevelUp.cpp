/*
 * Spends research data to raise somebody's level in the present job and plays the result as a
 * timed sequence. Choose checks level and data, pays, copies the gains into LevelUpData and starts
 * FormTime. Step counts the frames, plays the sounds and sets FormUnload at the end, while Draw
 * takes its animation from FormTime. Abilities, level and salary change only in Key, once
 * FormUnload is 1, so until then the drawing can still work out both old and new values.
 */
#include "game/menus/LevelUp.h"

#include <algorithm>

#include "framework/core/Config.h"
#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"
#include "game/media/Sounds.h"
#include "game/sim/Ability.h"
#include "game/sim/Talk.h"
#include "game/state/Amounts.h"
#include "game/state/EventState.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

namespace {

// What somebody earns after a level more. The screen names the percentage.
int32_t RaisedSalary(int32_t syain) {
    // Multiplied first, since 120 / 100 alone would be 1 in integers. Fractions are dropped: 333
    // becomes 399. The 20% in DrawSalaryRise is fixed text and has to change along with this.
    return StaffState::SyainKyuryo[syain] * 120 / 100;
}

} // namespace

void LevelUp::Offer(Graphics& g, int32_t syain) {
    // The highest level ends here, before Cost looks up a price for going further.
    if (Level(syain) >= Highest) {
        return DrawLine(g, Ink::Less, u"上限ﾚﾍﾞﾙに達しています");
    }
    DrawChoice(g, u"ﾚﾍﾞﾙｱｯﾌﾟ");
    DrawLine(g, KaishaData < Cost(syain) ? Ink::Less : Ink::Label,
             Language::LT(u"Lvｱｯﾌﾟに研究ﾃﾞｰﾀを<0>使います", Cost(syain)));
}

void LevelUp::Choose() {
    if (IsTurned()) {
        return;
    }
    const int32_t job = SyainJobType[SyainIndex], level = Level(SyainIndex);
    if (level >= Highest) {
        return Talk::AddKaiwa(Language::LT(u"<0>の上限レベルに達しています。", JobTypeName[job]), Number);
    }
    if (KaishaData < Cost(SyainIndex)) {
        return Talk::AddKaiwa(Language::LT(u"研究データが足りません。"), Number);
    }
    // Paid at once, although the gains are only applied in Key.
    KaishaData -= Cost(SyainIndex);
    LevelSuperUp = 0;
    // Row 0 holds the gains for going from level 1 to 2, so the level must be at least 1 here.
    std::ranges::copy(JobLevelPoint[JobTypePoint[job]][level - 1], LevelUpData.begin());
    // Key puts this cursor position back when it returns to the list.
    FormStatusX[Number] = StatusX;
    StatusX = FormUnload = 0;
    // Step adds one before it compares, so its first call sees 2 and plays the opening sound.
    FormTime = 1;
    ModeForm = ScreenNumber::LevelUp;
}

void LevelUp::Master() {
    if (Config::DEBUG) {
        SyainJobLevel[SyainIndex].Fill(Highest);
        SyainJobType[SyainIndex] = Job::Engineer;
    }
}

int32_t LevelUp::Raised(int32_t ability) {
    // This holds only until Key adds the same gains to SyainPara.
    return Ability::ParaData(SyainIndex, ability, SyainJobType[SyainIndex], LevelUpData[ability]);
}

int32_t LevelUp::Change(int32_t ability) {
    return Raised(ability) - Ability::ParaData(SyainIndex, ability);
}

void LevelUp::Step() {
    ++FormTime;
    if (FormTime == 2) {
        Sounds::SoundPlay(Sounds::Effect, Sounds::Good);
    }
    // The changes show at frames 21, 41, 61 and 81. FormTime grows by one a call, so the equality
    // plays each sound once.
    for (int32_t ability = 0; ability < 4; ++ability) {
        if (FormTime == ChangeShows(ability)) {
            Sounds::SoundPlay(Sounds::Effect, Change(ability) > 0 ? Sounds::Tick : Sounds::Dull);
        }
    }
    if (FormTime >= Done) {
        FormUnload = 1;
    }
}

void LevelUp::Draw(Graphics& g) {
    // Negative up to frame 118, then the number of frames since the end.
    const int32_t job = SyainJobType[SyainIndex], since = FormTime - Done;
    DrawWindow(g, 220, 170, 11, u"ﾚﾍﾞﾙｱｯﾌﾟ");
    DrawBox(g, 17, 85, 219, 195);
    Line(g, Ink::Text, Language::LT(u"<0>さん", SyainName[SyainIndex]), 120, 82, Paint::CentredAt);
    DrawPerson(g, SyainIndex, since >= 0 ? 17 + 2 * (since / 10 % 2) : Standing(14), 64, 124);
    DrawJob(g, job, 44, 124);
    if (since < 0) { // the sign over the head opens from its middle
        // The height is 0 at frame 1 and reaches 12 at frame 7. Taking half of it off y keeps the
        // middle at 112.
        const int32_t height = std::min(2 * FormTime - 2, 12);
        DrawImage(g, Pictures::imgMain, 36, 112 - height / 2, 15, 161, 52, height);
    }
    DrawAbilities(g);
    if (FormTime <= 47) {
        DrawImage(g, Pictures::imgMain2, 60, 123, FormTime / 4 % 4 * 24, 0, 24, 32);
    }
    if (FormTime >= SalaryShows) {
        DrawSalaryRise(g);
    } else {
        Line(g, Ink::Label, Talk::Say(u"<0> Lv.<1>になります", JobTypeName[job], Level(SyainIndex) + 1), 120,
             186, Paint::CentredAt);
    }
    if (since >= 0) {
        DrawButton(g, u"了解");
        GameView::AddTouch(GameView::ID_DLGCMD);
        DrawBalloon(g, 60, 119, Word::Hooray);
    }
}

void LevelUp::DrawAbilities(Graphics& g) {
    DrawAbilityPanel(g, 98, 112);
    for (int32_t ability = 0; ability < 4; ++ability) {
        // The number switches ten frames after its change appears: for ability 0 at 31 against 21.
        const int32_t value =
            FormTime >= ValueShows(ability) ? Raised(ability) : Ability::ParaData(SyainIndex, ability);
        Line(g, Ink::Text, pelta::Text(value), 184, 113 + 16 * ability, Paint::EndsAt);
        if (const int32_t since = FormTime - ChangeShows(ability); since >= 0) {
            DrawChange(g, ability, Change(ability), std::min(2 * since + 2, 14));
        }
    }
}

void LevelUp::DrawSalaryRise(Graphics& g) {
    const String text = Talk::Say(u"年俸 20%ｱｯﾌﾟ <0> → <1>", Amounts::YEN(u"万", SyainKyuryo[SyainIndex]),
                                  Amounts::YEN(u"万", RaisedSalary(SyainIndex)));
    // The text slides from y 162 at frame 101 to 174 at frame 107, and the clip hides what is
    // above 172.
    g.PushClip(20, 172, 200, 15);
    Centred(g, Ink::Text, text, 22, std::min(2 * FormTime - 28, 186) - 12, 196, 12);
    g.PopClip();
}

void LevelUp::Key() {
    // FormUnload is 1 only after the sequence. It is cleared below, so that the same gains aren't
    // added twice.
    if (KeyFlag != GameKey::Select || FormUnload != 1) {
        return;
    }
    for (int32_t ability = 0; ability < 4; ++ability) {
        SyainPara[SyainIndex][ability] += LevelUpData[ability];
    }
    ++Level(SyainIndex);
    SyainKyuryo[SyainIndex] = RaisedSalary(SyainIndex);
    FormUnload = 0;
    FormPageNow = RaiseLevel;
    StatusX = FormStatusX[Number];
    ModeForm = Number;
    Explain();
}

void LevelUp::Explain() {
    // A reference, so setting it marks the advice as given and it isn't repeated.
    int16_t& told = EventState::HelpTalk[Advice::Levels];
    if (told == 0) {
        told = 1;
        Talk::AddKaiwa(
            Language::LT(u"社員のレベルアップを行いました。/"
                         u"レベルアップにより能力があがり、新しいゲームのジャンルを発見する場合があります。/"
                         u"しかし年俸もアップしてしまうので、成長を急いで経営難にならぬよう注意して下さい。"),
            Number);
    }
}

} // namespace game
