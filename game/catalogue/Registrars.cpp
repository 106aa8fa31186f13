/*
 * Writes rows of the catalogue into parallel columns, where one index stands for the same thing in
 * all columns of a table. Staff and consoles go to the first row that is marked free; the effects
 * of advertising go to the row that they name; the other tables append at a counter, which is
 * raised once the row is written. Where there is a PointIndex column, it leads from a thing's
 * fixed number to its row, and the Point column leads back. Room in the columns and valid numbers
 * are up to the caller, as NewGame ensures while compiling.
 */
#include "game/catalogue/Registrars.h"

#include <algorithm>

#include "game/state/ClockState.h"

namespace game {

namespace {

// The source may be shorter than the target, and the rest of the target then keeps what it held. A
// longer source doesn't compile.
template <size_t N, size_t Length> void Copy(const int32_t (&from)[N], pelta::Table<int32_t, Length>& to) {
    static_assert(N <= Length);
    std::copy(std::begin(from), std::end(from), to.begin());
}

// `free` is the mark of an unused row, which differs by table: -1 for staff, 0 for consoles. The
// answer is -1 when no row bears it.
template <class Column> int32_t FirstFree(const Column& enabled, int32_t free) {
    const auto found = std::find(enabled.begin(), enabled.end(), free);
    return found == enabled.end() ? -1 : int32_t(found - enabled.begin());
}

// Shared by the three kinds of console parts. The counter comes by reference, so it is CPUMax,
// MediaMax or KeitaiMax itself that goes up.
void AddPart(const PartRow& row, int32_t& count, Texts<6>& names, Ints<6>& costs, Ints<6>& points) {
    names[count] = row.Name;
    costs[count] = row.Hiyou;
    points[count] = row.DevPoint;
    ++count;
}

} // namespace

void AwardTitles::AddTaisyoCorp(pelta::StringView name, pelta::StringView maker) {
    // Both columns are written before the counter moves, so title and maker share a row.
    TaisyoCorpName[TaisyoCorpMax] = name;
    TaisyoCorpMaker[TaisyoCorpMax] = maker;
    ++TaisyoCorpMax;
}

int32_t Registrars::AddSyain(const SyainRow& row) {
    // SyainIndex is part of the state and keeps the new row after the call, or -1 when there was
    // no room; in that case nothing else is changed.
    SyainIndex = FirstFree(SyainEnabled, -1);
    if (SyainIndex < 0) {
        return -1;
    }
    const int32_t r = SyainIndex;
    // Rules know people by number, the columns by row. Number 7 in row 3 gives SyainPointIndex[7]
    // = 3 and SyainPoint[3] = 7.
    SyainPointIndex[row.Point] = r;
    SyainPoint[r] = row.Point;
    SyainSyurui[r] = row.Syurui;
    SyainName[r] = row.Name;
    SyainMiniName[r] = row.MiniName;
    // This also takes the row: it no longer holds -1, so the next call goes past it.
    SyainEnabled[r] = Staffer::ToBeHad;
    SyainFaceG[r] = int8_t(row.FaceG);
    SyainBodyG[r] = int8_t(row.BodyG);
    SyainBosyuPoint[r] = row.BosyuPoint;
    SyainSuperMax[r] = row.SuperMax;
    SyainKyuryo[r] = row.Kyuryo;
    SyainKeiyaku[r] = row.Keiyaku;
    SyainSpeed[r] = row.Speed;
    // The row gives tens, so 12 is kept as 120.
    SyainTaikyu[r] = row.Taikyu * 10;
    Copy(row.Para, SyainPara[r]);
    // The row has values for places 0 to 3 only. The fifth starts at 50 for everybody.
    SyainPara[r][4] = 50;
    SyainJobType[r] = row.JobType;
    SyainJobMuchP[r] = row.JobMuchP;
    Copy(row.JobLevel, SyainJobLevel[r]);
    SyainMemo[r] = row.Memo;
    // Nobody is without a level in the job that they do.
    int32_t& level = SyainJobLevel[r][row.JobType];
    level = level == 0 ? 1 : level;
    // The end of the used rows, not a count of people: when a gap at row 3 is filled while
    // SyainMax is 10, it stays 10.
    SyainMax = std::max(SyainMax, r + 1);
    return r;
}

int32_t Registrars::AddHard(const HardRow& row) {
    // Works as in AddSyain, with 0 as the free mark. HardEnabled is later set from the row, so a
    // console holds its place only with a value other than 0.
    HardIndex = FirstFree(HardEnabled, 0);
    if (HardIndex < 0) {
        return -1;
    }
    const int32_t r = HardIndex;
    HardPointIndex[row.Point] = r;
    HardPoint[r] = row.Point;
    HardName[r] = row.Name;
    HardMaker[r] = row.Maker;
    HardEnabled[r] = row.Enabled;
    HardYoteiDay[r] = ClockState::WeekOf(row.Year, row.Month);
    // An end year of -1 stands for no end and is passed on as it is, without a look at the month.
    // Otherwise year and month become a week, as for the start.
    HardEndDay[r] = row.EndYear == -1 ? -1 : ClockState::WeekOf(row.EndYear, row.EndMonth);
    HardNinki[r] = row.Ninki;
    HardSigoto[r] = row.Sigoto;
    HardLicenseNedan[r] = row.LicenseNedan;
    HardGraph[r] = row.Graph;
    HardSyukka[r] = row.Syukka;
    HardKaihatuhi[r] = row.Kaihatuhi;
    HardHiyouKeisu[r] = row.HiyouKeisu;
    HardLiceSaiko[r] = row.LiceSaiko;
    HardLiceHatubai[r] = row.LiceHatubai;
    HardLiceShikin[r] = row.LiceShikin;
    HardMax = std::max(HardMax, r + 1);
    return r;
}

int32_t Registrars::AddJobType(const JobTypeRow& row) {
    JobTypePoint[JobTypeMax] = row.Point;
    JobTypeName[JobTypeMax] = row.Name;
    Copy(row.Level, JobTypeLevel[JobTypeMax]);
    Copy(row.ParaPer, JobTypeParaPer[JobTypeMax]);
    // Gives the row just written and then raises the counter: the first job type answers 0 and
    // leaves JobTypeMax at 1.
    return JobTypeMax++;
}

void Registrars::AddJobLevel(const JobLevelRow& row) {
    // The counter runs through all rows, and four in a row share the first index: row 5 goes to
    // [1][1]. The order of the rows is therefore all that tells what they belong to.
    Copy(row.Plus, JobLevelPoint[JobLevelMax / 4][JobLevelMax % 4]);
    ++JobLevelMax;
}

void Registrars::AddGaichu(const GaichuRow& row) {
    // Has no number in the state, so the row is the only way to refer to an entry here. The same
    // goes for AddBosyu and AddHousin.
    GaichuNinki[GaichuMax] = row.Ninki;
    GaichuName[GaichuMax] = row.Name;
    GaichuHiyou[GaichuMax] = row.Hiyou;
    GaichuKitai[GaichuMax] = row.Kitai;
    GaichuTimeido[GaichuMax] = row.Timeido;
    GaichuMemo[GaichuMax] = row.Memo;
    ++GaichuMax;
}

int32_t Registrars::AddBosyu(const BosyuRow& row) {
    BosyuName[BosyuMax] = row.Name;
    BosyuEnabled[BosyuMax] = row.Enabled;
    BosyuHiyou[BosyuMax] = row.Hiyou;
    BosyuDay[BosyuMax] = row.Day;
    BosyuMemo[BosyuMax] = row.Memo;
    return BosyuMax++;
}

void Registrars::AddKaiwaHumanSet(const KaiwaHumanSetRow& row) {
    KaiwaHumanSetName[KaiwaHumanSetMax] = row.Name;
    KaiwaHumanSetFaceG[KaiwaHumanSetMax] = row.FaceG;
    KaiwaHumanSetBodyG[KaiwaHumanSetMax] = row.BodyG;
    ++KaiwaHumanSetMax;
}

void Registrars::AddBodyFace(const BodyFaceRow& row) {
    // All 14 parts go in as one entry, in the order of the row.
    Copy(row.Parts, BodyFace[BodyFaceMax]);
    ++BodyFaceMax;
}

void Registrars::AddFuki(const FukiRow& row) {
    FukiCX[FukiMax] = row.CX;
    FukiCY[FukiMax] = row.CY;
    FukiWX[FukiMax] = row.WX;
    ++FukiMax;
}

void Registrars::AddMaker(pelta::StringView name) {
    MakerName_[MakerMax] = name;
    ++MakerMax;
}

void Registrars::AddCPU(const PartRow& row) {
    AddPart(row, CPUMax, CPUName, CPUHiyou, CPUDevPoint);
}

void Registrars::AddMedia(const PartRow& row) {
    AddPart(row, MediaMax, MediaName, MediaHiyou, MediaDevPoint);
}

void Registrars::AddKeitai(const PartRow& row) {
    AddPart(row, KeitaiMax, KeitaiName, KeitaiHiyou, KeitaiDevPoint);
}

int32_t Registrars::AddZyanru(const ZyanruRow& row) {
    // Like SyainIndex, this keeps the row last added, for use after the call.
    ZyanruIndex = ZyanruMax;
    ZyanruPointIndex[row.Point] = ZyanruMax;
    ZyanruPoint[ZyanruMax] = row.Point;
    ZyanruName[ZyanruMax] = row.Name;
    ZyanruEnabled[ZyanruMax] = row.Enabled;
    ZyanruHiyou[ZyanruMax] = row.Hiyou;
    // Two columns start from the one value in the row.
    ZyanruNinkiMoto[ZyanruMax] = ZyanruNinkiNow[ZyanruMax] = row.Ninki;
    ZyanruSigoto[ZyanruMax] = row.Sigoto;
    ZyanruJobPoint[ZyanruMax] = row.JobPoint;
    ZyanruJobLevel[ZyanruMax] = row.JobLevel;
    Copy(row.NeedHoukou, ZyanruNeedHoukou[ZyanruMax]);
    return ZyanruMax++;
}

int32_t Registrars::AddNaiyo(const NaiyoRow& row) {
    NaiyoIndex = NaiyoMax;
    // The number leads to the row from here on, so contents can be listed in any order as long as
    // no number comes twice; a second one would redirect it to the later row.
    NaiyoPointIndex[row.Point] = NaiyoMax;
    NaiyoPoint[NaiyoMax] = row.Point;
    NaiyoName[NaiyoMax] = row.Name;
    NaiyoEnabled[NaiyoMax] = row.Enabled;
    NaiyoHiyou[NaiyoMax] = row.Hiyou;
    NaiyoNinkiMoto[NaiyoMax] = NaiyoNinkiNow[NaiyoMax] = row.Ninki;
    NaiyoSigoto[NaiyoMax] = row.Sigoto;
    Copy(row.Para, NaiyoPara[NaiyoMax]);
    Copy(row.NeedHoukou, NaiyoNeedHoukou[NaiyoMax]);
    return NaiyoMax++;
}

void Registrars::AddAnken(const AnkenRow& row) {
    // This call gives no answer, so AnkenPointIndex is the way to get from a contract's number to
    // its row.
    AnkenPointIndex[row.Point] = AnkenMax;
    AnkenPoint[AnkenMax] = row.Point;
    AnkenName[AnkenMax] = row.Name;
    AnkenHousyu[AnkenMax] = row.Housyu;
    AnkenGetData[AnkenMax] = row.GetData;
    AnkenSimekiri[AnkenMax] = row.Simekiri;
    AnkenNokoriDay[AnkenMax] = row.NokoriDay;
    AnkenNextDay[AnkenMax] = row.NextDay;
    AnkenFace[AnkenMax] = row.Face;
    AnkenBody[AnkenMax] = row.Body;
    Copy(row.Para, AnkenPara[AnkenMax]);
    AnkenOffice[AnkenMax] = row.Office;
    AnkenMemo[AnkenMax] = row.Memo;
    ++AnkenMax;
}

int32_t Registrars::AddSenden(const SendenRow& row) {
    // There is no column from number to row for advertising; whoever has a number must search
    // SendenPoint. Trainings are kept in the same way.
    SendenPoint[SendenMax] = row.Point;
    SendenOffice[SendenMax] = row.Office;
    SendenName[SendenMax] = row.Name;
    SendenHiyou[SendenMax] = row.Hiyou;
    SendenBonusUpPer[SendenMax] = row.BonusUpPer;
    SendenKikakuTimeiUp[SendenMax] = row.KikakuTimeiUp;
    SendenKikakuTimeiMax[SendenMax] = row.KikakuTimeiMax;
    return SendenMax++;
}

void Registrars::AddSdKouka(const SdKoukaRow& row) {
    for (int32_t generation = 0; generation < 5; ++generation) {
        for (int32_t sex = 0; sex < 2; ++sex) {
            // Each pair is an increase and its limit. In a parameter text the 20 values follow
            // Senden by generation, then sex: the fifth is the increase for generation 1, sex 0,
            // the last the limit for generation 4, sex 1.
            const auto& [plus, most] = row.Zinko[generation][sex];
            // The row is named by Senden and not counted, so a second entry for the same one
            // replaces the first.
            SendenZinkoPlus[row.Senden][generation][sex] = plus;
            SendenZinkoMax[row.Senden][generation][sex] = most;
        }
    }
}

int32_t Registrars::AddEdu(const EduRow& row) {
    EduPoint[EduMax] = row.Point;
    EduOffice[EduMax] = row.Office;
    EduName[EduMax] = row.Name;
    EduGraph[EduMax] = row.Graph;
    EduHiyou[EduMax] = row.Hiyou;
    EduSuperRnd[EduMax] = row.SuperRnd;
    for (int32_t para = 0; para < 5; ++para) {
        // Pairs in the row become two columns. All five values are given here, while a row of
        // staff has only four.
        const auto& [plus, most] = row.Para[para];
        EduPlus[EduMax][para] = plus;
        EduPMax[EduMax][para] = most;
    }
    return EduMax++;
}

int32_t Registrars::AddItem(const ItemRow& row) {
    // FoundCompany looks up its first item through this column, so the items must be added before
    // the company is founded.
    ItemPointIndex[row.Point] = ItemMax;
    ItemPoint[ItemMax] = row.Point;
    ItemDevMode[ItemMax] = row.DevMode;
    ItemHeruka[ItemMax] = row.Heruka;
    ItemHiyou[ItemMax] = row.Hiyou;
    ItemData[ItemMax] = row.Data;
    ItemName[ItemMax] = row.Name;
    ItemMemo[ItemMax] = row.Memo;
    return ItemMax++;
}

int32_t Registrars::AddHousin(const HousinRow& row) {
    HousinNameOLD[HousinMax] = row.Name;
    HousinHiyou[HousinMax] = row.Hiyou;
    HousinMemo[HousinMax] = row.Memo;
    return HousinMax++;
}

} // namespace game
