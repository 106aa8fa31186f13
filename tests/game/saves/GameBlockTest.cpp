/*
 * Ties the fields of GameBlock to byte positions in one old save. The constructor loads that save
 * into the shared game state; the test then names a starting byte and the fields that follow from
 * it. For each field, one byte of a copy is changed, the copy is read, and the live field must
 * show the change. A field that is read from anywhere else keeps its old value and fails.
 */
#include "game/saves/GameBlock.h"

#include <gtest/gtest.h>

#include <fstream>
#include <iterator>

#include "framework/core/JString.h"
#include "game/catalogue/NewGame.h"
#include "game/saves/SaveStore.h"
#include "game/state/ClockState.h"
#include "game/state/EventState.h"
#include "game/state/ExpoState.h"
#include "game/state/FanState.h"
#include "game/state/InfoState.h"
#include "game/state/RecordState.h"
#include "tests/shared/SourceFolder.h"

namespace game {
namespace {

using namespace pelta;

// Saves are written and read by one list of fields. If two of them change places there, all games in progress
// get wrong values, while what is written today is still read well: only an old save can tell. So each value
// in the first version's save is raised by one, and has to raise the field that it was written from.
class GameBlockTest : public testing::Test,
                      protected NewGame,
                      protected ClockState,
                      protected EventState,
                      protected ExpoState,
                      protected FanState,
                      protected InfoState,
                      protected RecordState {
protected:
    GameBlockTest() {
        std::ifstream file(SourceFolder(__FILE__) / "../play/company.save", std::ios::binary);
        const Bytes record{std::istreambuf_iterator(file), {}};
        save_ = SaveStore::Read(SaveStore::MANUAL, record).bins[SaveStore::BLOCK].value();
        // The start values are set once here. The callback given to Read does nothing, so what the
        // tests see comes from this call and the save.
        NewGamePara();
        GameBlock::Read(save_, [] {});
    }

    // The fields' values follow each other from that byte of the save.
    void AreAt(size_t place, const auto&... fields) const { (Check(place, fields), ...); }

private:
    // The place is a reference to AreAt's own copy and moves from field to field, left to right.
    // Shikin at 23966 takes four bytes, so byte 23969 is raised and the next field starts at
    // 23970.
    template <class T> void Check(size_t& place, const T& field) const {
        // Has to be a copy made before the Read below: field refers to the live state, which that
        // Read overwrites.
        T raised = field;
        // A text is two bytes of length and then its own bytes, so its last byte belongs to the
        // last character. It must not be empty: there would be no character to raise, and the byte
        // would be part of the length.
        if constexpr (std::is_same_v<T, String>) {
            place += 2 + StringEx::GetBytes(field).size();
            ++raised.back();
        } else {
            place += sizeof(T);
            ++raised;
        }
        // Starts from the unchanged save each time, so the next Read also undoes the change made
        // for the field before.
        Bytes save = save_;
        // Numbers have their lowest byte last, so this adds one: 0 0 1 44 is 300, and 0 0 1 45 is
        // 301. It doesn't work for a last byte of 255, which becomes 0 without a carry.
        ++save[place - 1];
        GameBlock::Read(save, [] {});
        EXPECT_TRUE(field == raised) << "the value that ends at byte " << place;
    }

    Bytes save_;
};

TEST_F(GameBlockTest, FieldsStayAtTheirPlaces) {
    // The company's console and the first visitor have no fixed index, so both are looked up in
    // the loaded game before any check changes it.
    const int32_t own = HardPointIndex[MyHardPoint], seller = HumanSyain[VisitorHuman[0]];
    // These four are at their limits, and can't be raised.
    EXPECT_EQ((Ints<4>{KaishaOffice, KikakuSeries, KikakuHousin, HumanStop[8]}), (Ints<4>{2, -1, 4, 1}));
    AreAt(0, SaveVersion, GameSpeed, TimeDay, TimeHour);
    // The fields are stored object by object and not array by array, so those of object 42 stand
    // side by side.
    AreAt(2712, ObjecX[42], ObjecY[42], ObjecCX[42], ObjecCY[42], ObjecWX[42], ObjecWY[42], ObjecZX[42],
          ObjecZY[42], ObjecSY[42]);
    AreAt(2752, ObjecVisible[42], ObjecUpDown[42], ObjecSyurui[42], ObjecAnime[42], ObjecPoint[42]);
    AreAt(2784, OfficeObjecList[2], HoukouPointMax);
    AreAt(2820, HoukouPoint[7], DeskSyain[0], DeskObjec[0], ChairMainObjec[0], ChairSubObjec[0], PCObjec[0]);
    AreAt(3824, GameDexHuman, GameDexSaiko, InfoIndex);
    AreAt(3840, BosyuKetteiIndex, BosyuKetteiDay);
    AreAt(5420, SyainKyuryo[15], SyainSuperMax[15], SyainJobType[15], SyainHuman[15], SyainMyDesk[15],
          SyainJobLevel[15][0]);
    AreAt(5472, SyainGoalHome[15], SyainPara[15][0], SyainEduPara[15][0], SyainPara[15][1]);
    AreAt(8936, ZisyaYoyakuHonou[11], VisitorHuman[0], VisitorMode[0], VisitorTime[0], VisitorHuman[1],
          VisitorMode[1], VisitorTime[1], GameKakoZinko, GameZinko[0][0], GameZinko[1][0]);
    // Names vary in length, so the places behind them hold for this save and no other.
    AreAt(9008, KaishaName, KaishaZisyaMax, KaishaProjectMax, KaishaNinki);
    AreAt(9044, KaishaPC, KaishaDesk, KaishaChair, KaishaData, KaishaHardMax, KaishaUriage,
          KaishaHoukouData[0]);
    AreAt(9104, KaishaHatubai, KaishaDendou, KaishaBestGameName, KaishaBestGameHonsu, KaishaBestName[0],
          KaishaBestHonsu[0], KaishaBestProject[0], KaishaBestName[1], KaishaBestHonsu[1]);
    AreAt(9415, KaishaBestProject[9], KaishaParaBest[0]);
    AreAt(9447, KikakuHiyou, KikakuHard, KikakuZyanru, KikakuNaiyo, KikakuCPU, KikakuMedia, KikakuKeitai,
          KikakuSigotoNow, KikakuSigotoMax, KikakuProject, KikakuStartDay, KikakuMode);
    AreAt(9499, KikakuZyuchu, KikakuNobitaZyuchu);
    AreAt(9515, KikakuNewHardPara[0]);
    AreAt(9607, KikakuEventTime[19], KikakuZenkaiTime[0]);
    // Starting at the last element shows where an array ends. KikakuZenkaiTime[0] is at 9611,
    // behind the four bytes at 9607, and 19 elements of four bytes later is 9687.
    AreAt(9687, KikakuZenkaiTime[19], KikakuPara[0]);
    AreAt(9751, KikakuPara[15], KikakuDevSyain[0][0], KikakuDevSyain[0][1]);
    AreAt(9787, KikakuDevSyain[2][2], KikakuRenzokuZyanru, KikakuRenzokuNaiyo, KikakuItemTimeP[0]);
    AreAt(9927, AnkenKaisu[15]);
    AreAt(9963, ItemHave[7], ZyuchuMax);
    AreAt(10019, ZyuchuAnken[1], ZyuchuHousyu[1], ZyuchuSimekiri[1], ZyuchuSimeNobi[1], ZyuchuNokoriDay[1],
          ZyuchuPara[1][0]);
    AreAt(10315, TaisyoZyusyoName[0][4], TaisyoZyusyoYear[0][4], TaisyoZyusyoMax[0], TaisyoZyusyoName[1][0]);
    AreAt(10648, MyHardHanbai, MyHardNinkiLong, MyHardBonus, MyHardNinki, MyHardLong, MyHardKingaku,
          MyHardMaxSyukka, GameMax);
    AreAt(12915, GameTitle[14], GameSyukka[14], GameSeisaku[14], GameUriage[14], GameHanbai[14],
          GameCrossTen[14], GameNinki[14], GameHard[14], GameZyanru[14], GameNaiyo[14], GameHardName[14],
          GameHardGraph[14], GameDay[14], GameTopChart[14], GameSeriesTime[14], GameSeriesMoto[14],
          GameSeriesGame[14], GameSeriesEnd[14], GameProject[14], GamePara[14][0]);
    AreAt(15992, HanbaiTime[2], HanbaiBonus[2], HanbaiLong[2], HanbaiMaxLong[2], HanbaiNinkiLong[2],
          HanbaiWeekly[2][0], HanbaiChart[2][0], HanbaiEvent[2][0], HanbaiWeekly[2][1]);
    AreAt(16307, KumiKakoZyanruNaiyo[1][2]);
    AreAt(17896, ZyanruLevel[3], ZyanruHaveHoukou[3], ZyanruNinkiNow[3]);
    AreAt(18280, NaiyoLevel[3], NaiyoHaveHoukou[3], NaiyoNinkiNow[3]);
    AreAt(19788, ZyanruListNinki[3], NaiyoListNinki[3]);
    AreAt(19892, HardLicenseHave[3], HardSyukka[3], HardNinki[3], HardUpNinki[3], HardDevelop[3], HardDay[3]);
    AreAt(20644, HardName[own], HardGraph[own], HumanMax, HumanKaburanai);
    AreAt(22042, HumanVisitor[8], HumanFukiTime[8], HumanFukiIndex[8], HumanMode[8], HumanTime[8]);
    AreAt(22066, HumanWalkLong[8], HumanSitChair[8], HumanReaction[8], HumanWait[8]);
    // This place lies before those above: each call gives its own start, so the order of calls is
    // free.
    AreAt(21242, HumanNowPoint[3], HumanGoalPoint[3]);
    AreAt(22090, HumanTairyoku[8], HumanGoHome[8], HumanMeetMode[8], HumanRequestMax[8], HumanMeetSyain[8],
          HumanBallTime[8], HumanBallMode[8], HumanBallIndex[8], HumanBallNumber[8], HumanDevProcess[8],
          HumanX[8], HumanY[8], HumanPX[8], HumanPY[8], HumanFaceG[8], HumanBodyG[8], HumanAnime[8],
          HumanState[8], HumanAverageX[8][0], HumanAverageY[8][0], HumanAverageX[8][1]);
    // Both ends of NewsTalk are checked, here and below: two bytes for HelpTalk[29] and 79 times
    // two lead from 22616 to 22776.
    AreAt(22616, HelpTalk[29], NewsTalk[0]);
    AreAt(22776, NewsTalk[79], EventCall[0]);
    AreAt(23582, EventMode[0], EventTemp[0], EventTemp2[0]);
    // The last index runs fastest: three values, then the next row.
    AreAt(23966, Shikin, SyusiList[0][0][0], SyusiList[0][0][1], SyusiList[0][0][2], SyusiList[0][1][0]);
    AreAt(24138, SyukkaList[0]);
    AreAt(24150, SyainName[seller], SyainFaceG[seller], SyainBodyG[seller]);
}

} // namespace
} // namespace game
