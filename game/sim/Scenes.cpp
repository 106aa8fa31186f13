/*
 * Runs the solo work screen step by step, either as production, where a worker thinks aloud in
 * turns, or as a power-up without turns. A turn chooses a remark and a burst size, PrepareBurst
 * turns that into a number of points and a rhythm, and PointIsDue releases them one by one. Throw
 * and MovePoints carry the points through the air onto their parameters. Both pages end once
 * nothing is in flight and the bounces are over.
 */
#include "game/sim/Scenes.h"

#include <algorithm>

#include "game/media/Sounds.h"
#include "game/sim/Ability.h"
#include "game/sim/Chance.h"
#include "game/sim/Talk.h"
#include "game/state/FlowState.h"
#include "game/state/GenreState.h"
#include "game/state/GrowthState.h"
#include "game/state/ScreenNumber.h"
#include "game/state/StaffState.h"

using namespace pelta;

namespace game {

void Scenes::StepScene() {
    if (FlowState::ModeForm != ScreenNumber::SoloWork) {
        return;
    }
    if (FormPageNow == Production || FormPageNow == PowerUp) {
        if (FormTime == 0) {
            Begin();
        }
        if (FormPageNow == Production) {
            StepProduction();
        } else {
            StepPowerUp();
        }
    }
    // Counts on only after Begin has set it to 1, so 0 keeps meaning that the scene hasn't begun.
    FormTime += FormTime >= 1;
}

void Scenes::Begin() {
    FormTime = 1;
    GrowthState::ChosenBomb = KikakuUpKaisu = 0;
    // Set from the start for a power-up; in production the last turn sets it.
    GaichuUpEnd = FormPageNow == PowerUp; // which has no turns
    GaichuUpTime.Fill(0);
    GaichuUpMode.Fill(Free);
    if (FormPageNow == Production) {
        MeasurePower();
    }
    FlowState::SoundBGM = Sounds::SoloWorkTune;
    Sounds::SoundPlay(Sounds::Music, Sounds::SoloWorkTune);
}

// Measured once per scene, so all turns work with the same power. For scenario work, abilities of
// 50 and 80 give 15 + 56 = 71.
void Scenes::MeasurePower() {
    const auto share = [](int32_t ability, int32_t percent) {
        return Ability::ParaData(StaffState::SyainIndex, ability) * percent / 100;
    };
    switch (FormX) {
    case Scenario:
        KikakuUpPower = share(Ability::Program, 30) + share(Ability::Scenario, 70);
        break;
    case Graphics:
        KikakuUpPower = share(Ability::Graphics, 80) + share(Ability::Scenario, 20);
        break;
    case Sound:
        KikakuUpPower = share(Ability::Sound, 80) + share(Ability::Program, 20);
        break;
    }
    // The form of the day, in per cent: as usual, when the same person did it last time, with a fitting idea.
    struct Form {
        int32_t Even, Likely, Rare;
    };
    static constexpr Form forms[] = {{120, 80, 50}, {70, 50, 100}, {120, 130, 150}};
    // Any value outside 1 to 3 leaves the power as it is. In the second row, 71 becomes 49 at 70
    // per cent.
    if (KikakuRenzokuSyain >= 1 && KikakuRenzokuSyain <= 3) {
        const Form& form = forms[KikakuRenzokuSyain - 1];
        const int32_t percent = Chance::Rndm(2) == 0   ? form.Even
                                : Chance::Rndm(6) != 0 ? form.Likely
                                                       : form.Rare;
        KikakuUpPower = KikakuUpPower * percent / 100;
    }
}

void Scenes::StepProduction() {
    // Clears the remark ten steps before the next turn. The last one stays until SumUp replaces
    // it.
    if (KikakuUpNext == 10 && GaichuUpEnd == 0) {
        GaichuComment.clear();
    }
    if (KikakuUpNext != 0) {
        --KikakuUpNext;
    } else if (GaichuUpEnd != 1) {
        ThinkAloud();
    }
    if (PointIsDue()) {
        Throw(Rising, 0, AnyParameter());
    }
    MovePoints();
    // FormUnload keeps the ending from running again while the form is closing. A new burst throws
    // its first point before this check, so the last turn isn't cut off.
    if (GaichuUpEnd == 1 && FormUnload == 0 && AllLanded()) {
        End();
        SumUp();
    }
}

template <class... Names> void Scenes::Say(Burst burst, StringView text, const Names&... names) {
    KikakuUpMode = burst;
    GaichuComment = Talk::Say(text, names...);
}

// The better the worker, the more turns there are, and the larger their bursts of points.
void Scenes::ThinkAloud() {
    ++KikakuUpKaisu;
    if (KikakuUpKaisu > 1) {
        Sounds::SoundPlay(Sounds::Effect, Sounds::Good);
    }
    const auto last = [] { GaichuUpEnd = 1; };
    // Weak workers tend to stop at turn 2 or 3, turn 4 goes on only above a power of 120, and turn
    // 5 is the last in any case. Ending the turns still leaves the present one its remark and
    // burst.
    switch (KikakuUpKaisu) {
    case 1:
        Say(Small, u"ジャンルは<0>か…", GenreState::ZyanruName[KikakuZyanru]);
        break;
    case 2:
        if (KikakuUpPower > 16 || Chance::Rndm(2) > 0) {
            ThinkOfContent();
        } else {
            last();
            Chance::Rndm(2) != 0 ? Say(Medium, u"じゃあこうしてみよう!!")
                                 : Say(Small, u"まあ、こんなもんかな。");
        }
        break;
    case 3:
        if ((KikakuUpPower <= 50 && Chance::Rndm(3) < 2) || Chance::Rndm(9) == 0) {
            last();
            Chance::Rndm(2) == 0 ? Say(Small, u"まあ、こんなもんかな。")
                                 : Say(Medium, u"って事は、これをこうして…");
        } else {
            Chance::Rndm(2) != 0 ? Say(Large, u"あ、ここをこうすれば!!")
                                 : Say(Medium, u"よし、いい案が浮かんできた");
        }
        break;
    case 4:
        if (KikakuUpPower > 120 && Chance::Rndm(12) != 0) {
            Chance::Rndm(2) != 0 ? Say(Large, u"うーむ!!妙案が浮かんだぞ!!")
                                 : Say(Medium, u"もうちょい追加っ!!");
        } else {
            last();
            Say(Medium, u"よし、あとこれを追加だ。");
        }
        break;
    default:
        last();
        Chance::Rndm(2) != 0 ? Say(Large, u"おりゃあたたたたたた!!")
                             : Say(Medium, u"こりゃおもしろくなるぞ!!");
    }
    PrepareBurst();
    // Has to follow PrepareBurst, which sets both factors, so that a longer burst delays the next
    // turn. On turn 2, six points at rhythm 4 give 10 + 24 + 20 = 54 steps.
    KikakuUpNext = 5 * KikakuUpKaisu + KikakuUpTime * KikakuUpRizumu + 20;
}

// On a draw of 0 the remark is neutral and the pairing has no influence. Otherwise a good match
// earns a large burst, and a poor one makes this the last turn.
void Scenes::ThinkOfContent() {
    const String& content = GenreState::NaiyoName[KikakuNaiyo];
    if (Chance::Rndm(2) == 0) {
        Say(Small, u"内容は<0>だな", content);
        return;
    }
    const int32_t pairing = GenreState::Pairing(KikakuZyanru, KikakuNaiyo);
    if (pairing == Match::SlightlyOff || pairing == Match::Bad) {
        GaichuUpEnd = 1; // nothing more comes to mind
        Say(Medium, u"内容が<0>とは…", content);
    } else {
        Say(pairing == Match::Good || pairing == Match::VeryGood ? Large : Medium, u"内容が<0>とは!!",
            content);
    }
}

// The rhythm is the pause between points, so a smaller number throws them faster.
void Scenes::PrepareBurst() {
    const int32_t power = KikakuUpPower;
    const auto burst = [](int32_t rhythm, int32_t points) {
        KikakuUpRizumu = rhythm;
        KikakuUpTime = points;
    };
    KikakuUpPara = 0;
    if (KikakuUpMode == Small) {
        if (power < 31 || Chance::Rndm(3) < 2) {
            burst(6, 3 + Chance::Rndm(2));
        } else {
            burst(5, 4 + Chance::Rndm(2));
        }
    } else if (KikakuUpMode == Medium) {
        if (power < 61 || Chance::Rndm(3) < 2) {
            burst(4, 5 + Chance::Rndm(3));
        } else if (power > 100) {
            burst(4, 6 + Chance::Rndm(4));
        } else {
            burst(3, 8 + Chance::Rndm(8));
        }
    } else {
        // Grows with power but more slowly at the top: 150 gives 10 + 6 = 16, 230 gives 22 and 470
        // gives 22 + 6000 / 600 = 32.
        const int32_t least = power < 100   ? 9
                              : power < 230 ? 10 + power / 25
                                            : 22 + (25 * power - 5750) / 600;
        burst(3, least + Chance::Rndm(6));
    }
}

void Scenes::SumUp() {
    if (KikakuUpKaisu < 3) {
        GaichuComment =
            Talk::Say(Chance::Rndm(2) != 0 ? u"今回はこのくらいですな…" : u"ふー、完成が楽しみです");
    } else if (KikakuUpKaisu == 3) {
        GaichuComment = Talk::Say(Chance::Rndm(2) != 0 ? u"こんなもんで どうでしょう"
                                                       : u"ふー、我ながら良いできばえです");
    } else {
        GaichuComment = Talk::Say(u"ふー、かなり気合いを入れました!!");
    }
}

// The points that the attempt has won drop onto its parameter.
void Scenes::StepPowerUp() {
    // The number of points must be set before the scene starts; with none left and nothing in the
    // air, the scene ends at once.
    if (PointIsDue()) {
        Throw(Falling, 15, KikakuUpPara);
    }
    MovePoints();
    if (FormUnload == 0 && AllLanded()) {
        End();
    }
}

// Must be called once per step, since it does the counting itself. At rhythm 4 a point is followed
// by four steps of waiting, so one comes every fifth step.
bool Scenes::PointIsDue() {
    if (KikakuUpTime <= 0) {
        return false;
    }
    if (KikakuUpWait > 0) {
        --KikakuUpWait;
        return false;
    }
    if (--KikakuUpTime > 0) {
        KikakuUpWait = KikakuUpRizumu;
    }
    return true;
}

// Mostly the parameter that the stage is about, sometimes fun or creativity.
int32_t Scenes::AnyParameter() {
    const int32_t draw = Chance::Rndm(8);
    if (FormX == Graphics || FormX == Sound) {
        // A draw of 6 or 7 becomes parameter 0 or 1.
        return draw < 6 ? FormX + 1 : draw - 6;
    }
    // The comparison is the parameter: 1 for a draw above 5, otherwise 0. Stages other than the
    // three always give 0.
    return FormX == Scenario && draw > 5;
}

// A point that finds no room in the air is lost.
void Scenes::Throw(Flight flight, int32_t height, int32_t parameter) {
    const auto free = std::ranges::find(GaichuUpMode, Free);
    if (free != GaichuUpMode.end()) {
        const int32_t point = int32_t(free - GaichuUpMode.begin());
        GaichuUpMode[point] = flight;
        GaichuUpTime[point] = height;
        GaichuUpPara[point] = parameter;
    }
}

void Scenes::MovePoints() {
    for (int32_t point = 0; point < GaichuUpMode.size(); ++point) {
        int32_t& flight = GaichuUpMode[point];
        if (flight == Free) {
            continue;
        }
        GaichuUpTime[point] += flight == Rising ? 1 : -1;
        // Upwards is negative. A rising point turns after 17 steps at -51 and lands 18 steps later
        // at 3; one thrown at height 15 starts falling from -45.
        GaichuUpY[point] = GaichuUpTime[point] * -3;
        if (flight == Rising && GaichuUpY[point] < -50) {
            flight = Falling;
        } else if (flight == Falling && GaichuUpY[point] > 0) {
            flight = Free;
            // The screen counts a point when its bounce ends; one that is cut short is counted here.
            const int32_t parameter = GaichuUpPara[point];
            int32_t& bounce = GaichuParaTime[parameter];
            // Must come before the restart below, which would lose the point whose bounce is still
            // running.
            GaichuParaPlus[parameter] += bounce >= 1 && bounce <= 3;
            bounce = 1;
        }
    }
}

// Waits for the bounces as well, since a point isn't counted before its bounce ends.
bool Scenes::AllLanded() {
    return std::ranges::all_of(GaichuUpMode, [](int32_t flight) { return flight == Free; }) &&
           std::ranges::all_of(GaichuParaTime, [](int32_t bounce) { return bounce == 0; });
}

void Scenes::End() {
    Sounds::SoundPlay(Sounds::Music, Sounds::OfficeTune);
    // Also the guard that keeps both pages from calling this again.
    FormUnload = 1;
}

} // namespace game
