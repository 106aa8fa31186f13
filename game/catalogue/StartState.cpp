/*
 * Records the values that the listed fields of the game's state have when the program starts, and
 * writes them back on request. KeepAll runs once, while the program's globals are set up, and
 * turns each listed field into a small function that holds a reference to the field and a copy of
 * its value. These functions wait in START, and Restore calls them one after the other. A field
 * that is in none of the keep calls stays as the last game left it, so the lists alone decide what
 * a new game begins with.
 */
#include "game/catalogue/StartState.h"

#include <functional>
#include <vector>

#include "game/state/AwardState.h"
#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "game/state/ConsoleState.h"
#include "game/state/ContractState.h"
#include "game/state/CursorState.h"
#include "game/state/EventState.h"
#include "game/state/ExpoState.h"
#include "game/state/FanState.h"
#include "game/state/FlowState.h"
#include "game/state/GameState.h"
#include "game/state/GenreState.h"
#include "game/state/GrowthState.h"
#include "game/state/HiringState.h"
#include "game/state/InfoState.h"
#include "game/state/OfficeState.h"
#include "game/state/PeopleState.h"
#include "game/state/ProjectState.h"
#include "game/state/SalesState.h"
#include "game/state/SceneState.h"
#include "game/state/ShopState.h"
#include "game/state/StaffState.h"
#include "game/state/TalkState.h"

namespace game {

namespace {

using Restorers = std::vector<std::function<void()>>;

// Names the fields of the whole state without their structs.
struct AllState : ClockState,
                  CompanyState,
                  FanState,
                  StaffState,
                  HiringState,
                  GrowthState,
                  ProjectState,
                  GameState,
                  SalesState,
                  ConsoleState,
                  GenreState,
                  ContractState,
                  ShopState,
                  AwardState,
                  ExpoState,
                  OfficeState,
                  PeopleState,
                  EventState,
                  TalkState,
                  InfoState,
                  SceneState,
                  CursorState,
                  FlowState {
    // As a static member it can use the inherited names without their structs, but it can name
    // static fields only; no AllState object is needed. If two of the bases had a field of the
    // same name, listing that name would be ambiguous and stop the build.
    static Restorers KeepAll();
};

// Takes whatever value it finds in a field for the starting one, so it has to run before anything
// changes the state. A second call during play would record that moment instead of the start.
Restorers AllState::KeepAll() {
    Restorers restorers;
    // The reference is bound to the static field itself, so it stays valid after this function has
    // returned. A constant can't be listed, because the assignment wouldn't compile; nor can a
    // plain C array, whose copy would turn into a pointer.
    const auto keepOne = [&restorers](auto& field) {
        // Running the function only reads the copy, so it serves for any number of games: a field
        // that was 5 at the start and is 9 now becomes 5, and becomes 5 again after the next game
        // has taken it to 7. How deep the copy goes is up to the field's type: with a pointer, the
        // pointer comes back, not the contents of what it points to.
        restorers.push_back([&field, start = field] { field = start; });
    };
    // Calls keepOne for the arguments from left to right. The type of each is deduced separately,
    // so unlike fields can stand in one call, and splitting or joining the calls below makes no
    // difference to the result.
    const auto keep = [&keepOne](auto&... fields) { (keepOne(fields), ...); };
    // Adds three functions, one for each name. A new field needs its name in one of these calls;
    // if it comes in a new struct, that struct must also join the bases of AllState, with its
    // header included above.
    keep(TimeDay, TimeHour, GameSpeed);
    keep(Shikin, SyusiList, SyukkaList, KaishaUriage, KaishaName, KaishaVisited, KaishaOffice, KaishaZisyaMax,
         KaishaProjectMax, KaishaNinki, KaishaPC, KaishaDesk, KaishaChair, KaishaData, KaishaHardMax,
         KaishaHatubai, KaishaDendou, KaishaBestGameName, KaishaBestGameHonsu, HoukouName, KaishaHoukouData,
         HoukouPoint, HoukouPointMax, HoukouPointNow);
    keep(GameZinko, KaishaFanMax, GameKakoZinko, ZinkoHenka, HenkaMode, ZinkoBackForm);
    // Fields that describe one another, such as a count and the entries that it counts, have to be
    // listed together. If just one of them went back to its start, the two would no longer fit.
    keep(SyainMax, SyainIndex, SyainPoint, SyainPointIndex, SyainName, SyainMiniName, SyainMemo, SyainEnabled,
         SyainSyurui, SyainFaceG, SyainBodyG, SyainSuperMax, SyainKyuryo, SyainKeiyaku, SyainSpeed,
         SyainTaikyu, SyainJobType, SyainJobLevel, SyainPara, SyainEduPara, SyainJobMuchP, SyainBosyuPoint,
         SyainHiyou, SyainZisya, SyainHuman, SyainMyDesk, SyainGoalHome, ZisyaSyain, ZisyaYoyakuHonou,
         ZisyaIndex, JobTypeMax, JobTypeName, JobTypePoint, JobTypeLevel, JobTypeParaPer, JobLevelMax,
         JobLevelPoint);
    keep(BosyuMax, BosyuIndex, BosyuName, BosyuMemo, BosyuEnabled, BosyuHiyou, BosyuDay, BosyuKetteiIndex,
         BosyuKetteiDay, KoyoList, KoyoListMax, KoyoSyainIndex, KaikoMode, GaichuMax, GaichuName, GaichuMemo,
         GaichuHiyou, GaichuNinki, GaichuKitai, GaichuTimeido);
    keep(LevelUpData, LevelSuperUp, ChosenMode, ChosenHiyou, ChosenData, ChosenSuccessPer, ChosenSuccessOK,
         ChosenBomb, ChosenPoint, EduMax, EduIndex, EduName, EduPoint, EduOffice, EduGraph, EduHiyou,
         EduSuperRnd, EduPlus, EduPMax, EduNewNaiyo);
    keep(KikakuMode, KikakuSigotoNow, KikakuSigotoMax, KikakuHard, KikakuZyanru, KikakuNaiyo, KikakuHousin,
         KikakuCPU, KikakuMedia, KikakuKeitai, KikakuHiyou, KikakuProject, KikakuStartDay, KikakuSeries,
         KikakuZyuchu, KikakuNobitaZyuchu, KikakuStopTime, KikakuDevelop, KikakuPara, KikakuNewHardPara,
         KikakuEventTime, KikakuZenkaiTime, KikakuItemTimeP, KikakuDevSyain, KikakuRenzokuZyanru,
         KikakuRenzokuNaiyo, KikakuRenzokuSyain, ParaName, ParaTime, ParaHonou);
    // A field is assigned as a whole. For a standard container this means that entries added
    // during play are gone afterwards and removed ones are back.
    keep(GameMax, GameIndex, GameEnabled, GameTitle, GameHardName, GameDay, GameHard, GameHardGraph,
         GameZyanru, GameNaiyo, GameProject, GamePara, GameSeisaku, GameNinki, GameCrossTen, GameSyukka,
         GameUriage, GameHanbai, GameTopChart, GameSeriesTime, GameSeriesGame, GameSeriesEnd, GameSeriesMoto,
         GameBestListGame, GameDayListGame, CrossTen, CrossText, KaishaBestName, KaishaBestHonsu,
         KaishaBestProject, BestListMax, KaishaParaBest, NewParaBest);
    keep(HanbaiGame, HanbaiLong, HanbaiMaxLong, HanbaiNinkiLong, HanbaiBonus, HanbaiTime, HanbaiWeekly,
         HanbaiChart, HanbaiEvent);
    keep(HardMax, HardIndex, HardPoint, HardPointIndex, HardName, HardMaker, HardGraph, HardEnabled,
         HardYoteiDay, HardDay, HardEndDay, HardSyukka, HardNinki, HardUpNinki, HardSigoto, HardKaihatuhi,
         HardHiyouKeisu, HardLicenseHave, HardLicenseNedan, HardLiceSaiko, HardLiceHatubai, HardLiceShikin,
         HardDevelop, HardList, HardListMax, MakerMax, MakerName_, HardHappyouMode, HardHappyouOpen,
         HardHappyouHand, HardHappyouMemo, MyHardEnabled, MyHardHanbai, MyHardNinki, MyHardNinkiLong,
         MyHardBonus, MyHardLong, MyHardKingaku, MyHardMaxSyukka, CPUMax, MediaMax, KeitaiMax, CPUName,
         MediaName, KeitaiName, CPUHiyou, MediaHiyou, KeitaiHiyou, CPUDevPoint, MediaDevPoint,
         KeitaiDevPoint);
    // A name listed twice would do no harm, as both copies are taken before play and the second
    // writes the same value again. A forgotten name is the thing to watch for: it gives no error.
    keep(ZyanruMax, ZyanruIndex, ZyanruPoint, ZyanruPointIndex, ZyanruName, ZyanruEnabled, ZyanruHiyou,
         ZyanruNinkiMoto, ZyanruNinkiNow, ZyanruSigoto, ZyanruJobPoint, ZyanruJobLevel, ZyanruNeedHoukou,
         ZyanruHaveHoukou, ZyanruLevel, ZyanruListNinki, NaiyoMax, NaiyoIndex, NaiyoPoint, NaiyoPointIndex,
         NaiyoName, NaiyoEnabled, NaiyoHiyou, NaiyoNinkiMoto, NaiyoNinkiNow, NaiyoSigoto, NaiyoPara,
         NaiyoNeedHoukou, NaiyoHaveHoukou, NaiyoLevel, NaiyoListNinki, KumiZyanruNaiyo, KumiKakoZyanruNaiyo,
         ZyanruNaiyoNextCheck);
    keep(AnkenMax, AnkenPoint, AnkenPointIndex, AnkenName, AnkenMemo, AnkenHousyu, AnkenSimekiri,
         AnkenNokoriDay, AnkenNextDay, AnkenGetData, AnkenFace, AnkenBody, AnkenPara, AnkenOffice, AnkenKaisu,
         ZyuchuMax, ZyuchuIndex, ZyuchuEnabled, ZyuchuAnken, ZyuchuHousyu, ZyuchuSimekiri, ZyuchuNokoriDay,
         ZyuchuSimeNobi, ZyuchuPara);
    keep(SendenMax, SendenIndex, SendenName, SendenPoint, SendenOffice, SendenHiyou, SendenBonusUpPer,
         SendenKikakuTimeiUp, SendenKikakuTimeiMax, SendenZinkoPlus, SendenZinkoMax, ItemMax, ItemIndex,
         ItemPoint, ItemPointIndex, ItemName, ItemMemo, ItemHave, ItemDevMode, ItemHeruka, ItemHiyou,
         ItemData, ItemKounyuMax, ItemRaikyakuRndGo, HousinMax, HousinNameOLD, HousinMemo, HousinHiyou);
    keep(TaisyoCorpMax, TaisyoMotoCorpMax, TaisyoCorpName, TaisyoCorpMaker, TaisyoZyusyoName,
         TaisyoZyusyoYear, TaisyoZyusyoMax, DexZyusyoGame, DexTaisyoMode, DexPanelMode, DexPanelTime,
         DexRndIndex);
    keep(DexIndex, DexGuest, GameDexTime, GameDexEndTime, GameDexHuman, GameDexSaiko, GameDexNinki,
         GameDexTimeido, DexSaikoTime, GameDexSpot, HumanDexMax, HumanDexX, HumanDexY, HumanDexPX, HumanDexPY,
         HumanDexFaceG, HumanDexBodyG, HumanDexMode, HumanDexTime, HumanDexFukiIndex, HumanDexFukiTime,
         HumanDexDegree, HumanDexAnime, HumanDexWalk, HumanDexSpot);
    keep(ObjecMax, ObjecIndex, ObjecRefresh, ObjecEnabled, ObjecVisible, ObjecSyurui, ObjecX, ObjecY, ObjecZX,
         ObjecZY, ObjecCX, ObjecCY, ObjecWX, ObjecWY, ObjecSY, ObjecAnime, ObjecPoint, ObjecUpDown,
         OfficeObjecMax, OfficeObjecList, TargetX, TargetY, DeskSyain, DeskObjec, ChairMainObjec,
         ChairSubObjec, PCObjec, DeskMoto, DeskSaki);
    keep(HumanMax, HumanIndex, HumanKaburanai, HumanEnabled, HumanSyurui, HumanSyain, HumanZisya,
         HumanVisitor, HumanObjec, HumanMode, HumanTime, HumanStop, HumanWait, HumanX, HumanY, HumanPX,
         HumanPY, HumanAverageX, HumanAverageY, HumanDegree, HumanAnime, HumanState, HumanFaceG, HumanBodyG,
         HumanNowPoint, HumanGoalPoint, HumanWalkLong, HumanSitChair, HumanReaction, HumanTairyoku,
         HumanGoHome, HumanMeetMode, HumanMeetSyain, HumanRequestMax, HumanBallTime, HumanBallMode,
         HumanBallIndex, HumanBallNumber, HumanDevProcess, HumanFukiTime, HumanFukiIndex, VisitorHuman,
         VisitorMode, VisitorTime, FukiMax, FukiCX, FukiCY, FukiWX, BodyFaceMax, BodyFace);
    // Pictures::ShowEvent also sets EventTextTime, EventJumpY, EventJumpPower and EventGraphAnime.
    // Going back to the start resets these but leaves the picture in Pictures::imgEvent alone.
    keep(EventMode, EventTemp, EventTemp2, EventMax, EventSuzi, EventSuzi2, EventCall, HelpTalk, NewsTalk,
         EventModoriForm, EventActionMode, EventNextShikin, EventNextShikinMode, EventGraphic, EventHyouzyou,
         EventStringCenter, EventGraphAnime, EventTextTime, EventJumpY, EventJumpPower, EventYesNo,
         NewsTitle);
    keep(KaiwaLine, KaiwaMax, KaiwaPage, KaiwaTime, KaiwaName, KaiwaFaceG, KaiwaBodyG, KaiwaMoforiForm,
         KaiwaNextAction, KaiwaNextShikin, KaiwaNextShikinMode, KaiwaHumanSetMax, KaiwaHumanSetIndex,
         KaiwaHumanSetName, KaiwaHumanSetFaceG, KaiwaHumanSetBodyG, MessageText, MessageTime, MessageMaxTime,
         MessageGraph);
    keep(InfoMode, InfoList, InfoMax, InfoIndex, InfoTime, InfoLock, InfoKeyFlag, bottomBarScrollMode_,
         TGameUpDown_);
    keep(KikakuUpPower, KikakuUpMode, KikakuUpKaisu, KikakuUpTime, KikakuUpRizumu, KikakuUpWait, KikakuUpNext,
         KikakuUpPara, GaichuUpY, GaichuUpTime, GaichuUpMode, GaichuUpPara, GaichuParaPlus, GaichuParaTime,
         GaichuUpEnd, GaichuColorRed, GaichuSyurui, GaichuFuki, GaichuComment);
    // What the screens remember while they are closed, and the question for a review after an award.
    keep(FormStatusX, FormStatusY, FormPageX, FormPageY, review_Frame_, reviewStep_);
    // FlowState::DDCount, which Pictures::Load counts up, is in none of the lists, so a new game
    // leaves it as it is.
    return restorers;
}

// Made before anything can be played: the fields, which the headers above define, are there already.
const Restorers START = AllState::KeepAll();

} // namespace

// Overwrites everything that the lists name, so values chosen for the new game or read from a save
// have to be set after this call, not before. It does nothing but assign: no other code is told
// that the values have changed.
void StartState::Restore() {
    for (const auto& restore : START) {
        restore();
    }
}

} // namespace game
