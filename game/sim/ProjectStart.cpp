/*
 * Turns the planned game into the running project: clears the old state, works out the amount of
 * work, counts the project for its console, and gathers know-how for its genre and content. It
 * ends with an announcement, after which the player chooses a planner. The choices in KikakuHard,
 * KikakuZyanru, KikakuNaiyo, KikakuHousin and KikakuSeries must be made before Begin.
 */
#include "game/sim/ProjectStart.h"

#include <algorithm>

#include "game/sim/Development.h"
#include "game/sim/ProjectUndo.h"
#include "game/sim/Talk.h"
#include "game/state/ClockState.h"
#include "game/state/InfoState.h"
#include "game/state/ScreenNumber.h"

namespace game {

using namespace pelta;

void ProjectStart::Begin() {
    // Has to come before Clear, which moves the lists of developers, and before the counting
    // below, or PutBack would restore values that are already changed.
    ProjectUndo::Remember();
    Clear();
    KikakuSigotoNow = 1;
    KikakuSigotoMax = Work();
    if (KikakuHousin == Policy::MoreMoney) {
        Development::FireUp(KaishaZisyaMax / 2);
    }
    KikakuStartDay = ClockState::TimeDay;
    KikakuProject = KaishaProjectMax;
    ++HardDevelop[KikakuHard];
    Learn(ZyanruLevel[KikakuZyanru], ZyanruHaveHoukou[KikakuZyanru], ZyanruNeedHoukou[KikakuZyanru],
          ZyanruHoukouLevel);
    Learn(NaiyoLevel[KikakuNaiyo], NaiyoHaveHoukou[KikakuNaiyo], NaiyoNeedHoukou[KikakuNaiyo],
          NaiyoHoukouLevel);
    InfoState::InfoIndex = InfoState::ProjectIndex;
    Talk::AddKaiwa(Announcement(), ScreenNumber::Office);
    TalkState::KaiwaNextAction = FollowUp::ChoosePlanner;
}

void ProjectStart::Clear() {
    KikakuMode = KikakuZyuchu = KikakuStopTime = 0;
    KikakuPara.Fill(0);
    KikakuItemTimeP.Fill(0);
    KikakuEventTime.Fill(0);
    // Must follow the Fill, which would turn the -1 into 0.
    KikakuEventTime[Project::Focus] = -1;
    // Each project's developers move one row back and the oldest row drops out. The shift leaves
    // row 0 to be emptied for the new project.
    std::shift_right(KikakuDevSyain.begin(), KikakuDevSyain.end(), 1);
    KikakuDevSyain[0].Fill(0);
}

// Parts of 3, 2 and 1 make 600; the fast policy cuts that to 450 and the careful one raises it to
// 690.
int32_t ProjectStart::Work() {
    const int32_t work =
        (HardSigoto[KikakuHard] + ZyanruSigoto[KikakuZyanru] + NaiyoSigoto[KikakuNaiyo]) * 100;
    return KikakuHousin == Policy::Fast      ? work * 75 / 100
           : KikakuHousin == Policy::Careful ? work * 115 / 100
                                             : work;
}

// A first game brings the first level. After that, points count in the directions that suit the subject, up
// to what its next level takes.
void ProjectStart::Learn(int32_t& level, int32_t& gathered, const Ints<3>& directions, const Ints<5>& most) {
    if (level < FirstLevel) {
        level = FirstLevel;
        return;
    }
    // From 50 on, level / 10 would be past the five entries of the table.
    if (level >= 50) {
        return;
    }
    for (const int32_t direction : directions) {
        if (direction != -1) {
            // At level 23 the points stop at most[2], however many directions add to them.
            gathered = std::min(gathered + HoukouPoint[direction], most[level / 10]);
        }
    }
}

String ProjectStart::Announcement() {
    const String &genre = ZyanruName[KikakuZyanru], &content = NaiyoName[KikakuNaiyo];
    if (KikakuSeries != -1) {
        return Talk::Say(
            u"ついに<0>の続編として、『<1>』で『<2>』の開発ですね!!/今回の続編で殿堂入りしない場合は、"
            u"このシリーズが作れなくなってしまうので、慎重に開発しましょう。/"
            u"企画は誰にやってもらいましょうか。",
            GameTitle[KikakuSeries], content, genre);
    }
    if (GameMax == 0) {
        return Talk::Say(u"記念すべき一作目の開発ですね。企画は誰にやってもらいましょう。/"
                         u"企画は社内のシナリオライター経験者か外部の専門家が作ることができます。");
    }
    // GameMax counts the games before this one, hence the + 1.
    return Talk::Say(u"<0>作目は『<1>』で『<2>』の開発ですね。企画は誰にやってもらいましょう。", GameMax + 1,
                     content, genre);
}

} // namespace game
