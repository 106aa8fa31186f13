/*
 * Puts the game's state back to its start, fills the columns in game/state from tables fixed at
 * compile time, then opens a small company with an office, a president, visitors and at most two
 * staff. The columns are static and shared, so each step builds on what the one before has left:
 * rows must be free before they are filled, and filled before the company looks things up by
 * number. AddAll checks sizes and numbers while compiling, so the registrars can write without
 * testing. After People::BringIn, the steps reach the new person through HumanIndex.
 */
#include "game/catalogue/NewGame.h"

#include <algorithm>
#include <vector>

#include "framework/text/Language.h"
#include "game/catalogue/Consoles.h"
#include "game/catalogue/Contracts.h"
#include "game/catalogue/Genres.h"
#include "game/catalogue/Poses.h"
#include "game/catalogue/RivalTitles.h"
#include "game/catalogue/Shop.h"
#include "game/catalogue/Staff.h"
#include "game/catalogue/StartState.h"
#include "game/media/Pictures.h"
#include "game/office/Layout.h"
#include "game/office/People.h"
#include "game/sim/Ability.h"
#include "game/sim/Chance.h"
#include "game/sim/ContractOffers.h"
#include "game/state/ClockState.h"

namespace game {

namespace {

// Whether rules can find each row by its number.
template <class Row, size_t N> consteval bool HaveNumbers(const Row (&rows)[N], int32_t numbers) {
    // Gaps are allowed, but a number that is used twice or out of range isn't: with room for 6,
    // the numbers 0, 2 and 5 pass, while a second 5 or a 6 fails. Each row is counted against all
    // rows, which costs nothing in play as consteval does it while compiling.
    return std::ranges::all_of(rows, [&](const Row& row) {
        return row.Point >= 0 && row.Point < numbers && std::ranges::count(rows, row.Point, &Row::Point) == 1;
    });
}

// Whether the game has room for the pictures that a row names.
constexpr bool HasPictures(const auto& row) {
    const auto isPerson = [](int32_t face, int32_t body) {
        return Pictures::IsFace(face) && body >= 0 && body < Pictures::imgBody.Length;
    };
    // The members tell which kind of row this is. Consoles and trainings both call their picture
    // Graph, so a second member settles which limit holds. Branches that don't fit aren't
    // compiled, which is why each can name members that other rows lack.
    if constexpr (requires { row.FaceG; }) {
        return isPerson(row.FaceG, row.BodyG);
    } else if constexpr (requires { row.Face; }) {
        return isPerson(row.Face, row.Body);
    } else if constexpr (requires { row.LicenseNedan; }) { // a console
        return row.Graph >= 0 && row.Graph < Pictures::imgHard.Length;
    } else if constexpr (requires { row.SuperRnd; }) { // a training
        return row.Graph >= 0 && row.Graph < Pictures::Trainings;
    }
    return true;
}

// Puts a table of the catalogue into the state; `Column` is one of the columns there that it fills.
template <const auto& Rows, const auto& Column, class Add> void AddAll(Add add) {
    static_assert(std::size(Rows) <= Column.Length,
                  "its columns in game/state have no room for so many rows");
    // Tables without a Point skip this test. Where the state has a column from number to row, that
    // is the one to pass as `Column`, since its length is the limit for the numbers too.
    if constexpr (requires { Rows[0].Point; }) {
        static_assert(HaveNumbers(Rows, Column.Length), "a number is used twice, or too high for game/state");
    }
    static_assert(std::ranges::all_of(Rows, [](const auto& row) { return HasPictures(row); }),
                  "a row names a picture for which game/media/Pictures.h has no room");
    // A registrar that appends gives a row the same place in the state as it has in the table, so
    // moving a row in the table moves it in the state.
    for (const auto& row : Rows) {
        add(row);
    }
}

// A thing that CallHikkosi puts in its place.
int32_t AddFurniture(int32_t kind, int32_t point) {
    const int32_t thing = Layout::AddObjec(kind, 0, 0, 0, 0, 0, 0, 0);
    OfficeState::ObjecPoint[thing] = point;
    return thing;
}

// The staff who can be had and whom the test admits.
template <class Test> std::vector<int32_t> FindStaff(Test admits) {
    std::vector<int32_t> found;
    // Gives rows, not numbers, in rising order. Rows that were never filled hold -1 in
    // SyainEnabled and so drop out.
    for (int32_t syain = 0; syain < StaffState::SyainMax; ++syain) {
        if (StaffState::SyainEnabled[syain] == Staffer::ToBeHad && admits(syain)) {
            found.push_back(syain);
        }
    }
    return found;
}

int32_t PickOne(const std::vector<int32_t>& candidates) {
    // The list must not be empty, as there is no answer for that case. AnnounceVisitors relies on
    // its static_assert for this, HireFirstStaff leaves the job out before it gets here.
    return pelta::At(candidates, Chance::Rndm(int32_t(candidates.size())));
}

} // namespace

void NewGame::NewGamePara() {
    MakeCatalogue();
    OpenCompany();
}

void NewGame::MakeCatalogue() {
    StartState::Restore();
    // Has to come before the filling, because AddSyain takes only rows that are marked with -1.
    // The other registrars append at counters that neither this nor FillCatalogue sets back; they
    // count on Restore for that.
    FreeRows();
    FillCatalogue();
}

void NewGame::OpenCompany() {
    // Comes before the translation, since it writes the company's name and the names in ParaName
    // in Japanese.
    FoundCompany();
    ForEachText([](pelta::String& text) {
        if (!text.empty()) {
            // The translation replaces the Japanese in place, so this pass belongs once after each
            // MakeCatalogue; a second one would look up texts that are translated already.
            text = pelta::Language::LT(text);
        }
    });
    FurnishOffice();
    // The president takes desk 0 before HireFirstStaff looks for free desks, because that search
    // begins with desk 0.
    SeatPresident();
    AnnounceVisitors();
    HireFirstStaff();
    ContractOffers::CallZyuchuList();
}

void NewGame::FreeRows() {
    // Row 0 is a real row and desk 0 a real desk, so "none" has to be -1 here. Consoles aren't in
    // this list: AddHard takes 0 in HardEnabled for a free row.
    ZisyaSyain.Fill(-1);
    SyainEnabled.Fill(-1);
    SyainZisya.Fill(-1);
    DeskSyain.Fill(-1);
    HanbaiGame.Fill(-1);
    KaishaBestProject.Fill(-1);
}

void NewGame::FillCatalogue() {
    AddAll<POSES, BodyFace>(AddBodyFace);
    AddAll<JOB_TYPES, JobTypePoint>(AddJobType);
    // JobLevelPoint is nested by fours and has no column with one entry per row, so AddAll would
    // have no length to check against.
    for (const JobLevelRow& row : JOB_LEVELS) {
        AddJobLevel(row);
    }
    AddAll<STAFF, SyainPointIndex>(AddSyain);
    AddAll<SPECIALISTS, GaichuNinki>(AddGaichu);
    AddAll<RIVAL_TITLES, TaisyoCorpName>(
        [](const TaisyoCorpRow& row) { AddTaisyoCorp(row.Name, row.Maker); });
    // Keeps how many titles come from the catalogue, as TaisyoCorpMax grows when others are added
    // behind them. It must therefore follow the rival titles directly.
    TaisyoMotoCorpMax = TaisyoCorpMax;
    AddAll<RECRUITING, BosyuName>(AddBosyu);
    AddAll<POLICIES, HousinNameOLD>(AddHousin);
    AddAll<SPEAKERS, KaiwaHumanSetName>(AddKaiwaHumanSet);
    AddAll<BALLOON_WORDS, FukiCX>(AddFuki);
    AddAll<MAKERS, MakerName_>(AddMaker);
    AddAll<CONSOLES, HardPointIndex>(AddHard);
    AddAll<ITEMS, ItemPointIndex>(AddItem);
    AddAll<TRAININGS, EduPoint>(AddEdu);
    AddAll<ADVERTISING, SendenPoint>(AddSenden);
    AddAll<ADVERTISING_FANS, SendenZinkoPlus>(AddSdKouka);
    AddAll<GENRES, ZyanruPointIndex>(AddZyanru);
    AddAll<CONTENTS, NaiyoPointIndex>(AddNaiyo);
    for (size_t content = 0; content < std::size(COMPATIBILITY); ++content) {
        for (size_t genre = 0; genre < COMPATIBILITY[content].size(); ++genre) {
            // The table has a text for each content with a digit for each genre, while the state
            // is indexed the other way round. A '3' at place 5 of text 2 becomes the number 3 in
            // KumiZyanruNaiyo[5][2].
            KumiZyanruNaiyo[genre][content] = int8_t(COMPATIBILITY[content][genre] - '0');
        }
    }
    AddAll<CONTRACTS, AnkenPointIndex>(AddAnken);
    AddAll<CPUS, CPUName>(AddCPU);
    AddAll<MEDIA, MediaName>(AddMedia);
    AddAll<FORMS, KeitaiName>(AddKeitai);
}

void NewGame::ForEachText(const std::function<void(pelta::String& text)>& call) {
    // Goes through whole columns by reference, filled rows or not, so that the call can change the
    // texts where they are. A new column of texts has to be listed below, or it stays in Japanese.
    const auto each = [&call](auto&... columns) { (std::ranges::for_each(columns, call), ...); };
    call(KaishaName);
    call(KaishaBestGameName);
    each(HoukouName, ParaName);
    each(JobTypeName, SyainName, SyainMiniName, SyainMemo, GaichuName, GaichuMemo);
    each(TaisyoCorpName, TaisyoCorpMaker, BosyuName, BosyuMemo, HousinNameOLD, HousinMemo);
    each(KaiwaHumanSetName, MakerName_, HardName, CPUName, MediaName, KeitaiName);
    each(ItemName, ItemMemo, EduName, SendenName, ZyanruName, NaiyoName, AnkenName, AnkenMemo);
}

void NewGame::FoundCompany() {
    KaishaName = u"ピコピコ物産";
    ParaName = {u"おもしろさ", u"独創性", u"ｸﾞﾗﾌｨｯｸ", u"ｻｳﾝﾄﾞ", u"ﾊﾞｸﾞ"};
    KaishaData = 10;
    // The 6 is the item's number; ItemPointIndex turns it into the row, so the order of ITEMS can
    // change freely. The console below is found in the same way.
    ItemHave[ItemPointIndex[6]] = 1;        // a drink for everybody
    HardLicenseHave[HardPointIndex[0]] = 1; // games for home computers need no maker's license
    HoukouPoint = {0, 4, 2, 0, 0, 0, 3, 1};
    KikakuZenkaiTime[Project::SinceRequest] = ClockState::TimeDayWidth * 2;
}

void NewGame::FurnishOffice() {
    ChairMainObjec[0] = AddFurniture(OBJ_TYPE_CHAIR, 0);
    // Two blocks, desks 1 to 4 and 5 to 8. Desk 0 has only the chair from above: no desk object
    // and no display are added for it.
    for (const int32_t first : {1, 5}) {
        for (int32_t desk = first; desk < first + 4; ++desk) {
            DeskObjec[desk] = AddFurniture(OBJ_TYPE_DESK, desk);
        }
        for (int32_t desk = first; desk < first + 4; ++desk) {
            ChairMainObjec[desk] = AddFurniture(OBJ_TYPE_CHAIR, -1);
            // Holds for the last two desks of each block, which are 3, 4, 7 and 8.
            if (desk >= first + 2) { // a part of the chair covers who sits there
                ChairSubObjec[desk] = AddFurniture(OBJ_TYPE_CHAIR, 0);
            }
        }
    }
    for (int32_t desk = 1; desk <= 8; ++desk) {
        PCObjec[desk] = AddFurniture(OBJ_TYPE_DISPLAY, desk);
    }
    // Comes last, because it places the things that were added above with zeros for their
    // position.
    Layout::CallHikkosi(KaishaOffice);
}

// The president comes in by the door, as the first thing that the player sees.
void NewGame::SeatPresident() {
    // The president is the first row of STAFF, which lands in row 0 as all rows were free when it
    // was added.
    People::BringIn(0);
    // Desk and person point at each other: DeskSyain leads from desk to staff, SyainMyDesk back.
    // Both have to be set together.
    DeskSyain[0] = 0;
    SyainMyDesk[0] = 0;
    HumanNowPoint[HumanIndex] = People::Entrance;
    HumanMeetMode[HumanIndex] = Errand::ToDesk;
    HumanGoalPoint[HumanIndex] = 0;
    People::PutAt(HumanIndex, People::Entrance);
}

// Two people stand for all who will ever visit; they wait outside.
void NewGame::AnnounceVisitors() {
    static_assert(std::ranges::count(STAFF, Staffer::Visitor, &SyainRow::Syurui) >= VisitorHuman.Length,
                  "STAFF has too few visitors, who are of kind 2");
    for (int32_t visitor = 0; visitor < VisitorHuman.Length; ++visitor) {
        // The candidates are gathered anew in each round, so they go by SyainEnabled as the last
        // BringIn left it.
        const int32_t syain =
            PickOne(FindStaff([](int32_t row) { return SyainSyurui[row] == Staffer::Visitor; }));
        People::BringIn(syain, Staffer::Visitor);
        // The counter stands in for a desk of their own. DeskSyain isn't touched, so visitors take
        // no desk from the staff.
        SyainMyDesk[syain] = People::Counter;
        VisitorHuman[visitor] = HumanIndex;
        HumanVisitor[HumanIndex] = visitor;
        HumanNowPoint[HumanIndex] = People::Outside;
        HumanMeetMode[HumanIndex] = Errand::ToDesk;
        HumanGoalPoint[HumanIndex] = People::Counter;
    }
}

// A programmer and a writer sit at their desks already. A small company has cheap ones, or the cheapest that
// there are.
void NewGame::HireFirstStaff() {
    static constexpr int32_t SMALL_FEE = 400;
    constexpr int32_t DESKS[] = {0, 1, 3, 2, 4, 5, 7, 6, 8}; // in the order in which they are taken
    for (const int32_t job : {Job::Programmer, Job::Writer}) {
        // SyainJobType holds the row of a job type, so JobTypePoint has to turn it into a number
        // before it can be compared with a Job.
        std::vector<int32_t> candidates = FindStaff([job](int32_t row) {
            return SyainSyurui[row] == Staffer::Regular && JobTypePoint[SyainJobType[row]] == job &&
                   SyainBosyuPoint[row] == 0;
        });
        // Fees up to 400 count as equal. Of 250, 380 and 600 the first two become 400 and one of
        // them is drawn; of 500 and 700 only 500 stays, being the lowest.
        const auto fee = [](int32_t syain) { return std::max(SyainKeiyaku[syain], SMALL_FEE); };
        const auto cheapest = std::ranges::min_element(candidates, {}, fee);
        if (cheapest == candidates.end()) {
            continue; // everybody of that job wants a larger company
        }
        // The lowest fee is worked out before anything is erased, because erasing moves the
        // entries and `cheapest` would then point at somebody else.
        std::erase_if(candidates,
                      [&, lowest = fee(*cheapest)](int32_t syain) { return fee(syain) > lowest; });
        const int32_t syain = PickOne(candidates);
        if (!People::BringIn(syain)) {
            continue;
        }
        // Only the first KaishaZisyaMax desks of the list are open to the company. With desk 0
        // taken, the first to be hired gets desk 1 and the next desk 3, if the company has room
        // for three.
        const auto* desk = std::find_if(std::begin(DESKS), std::begin(DESKS) + KaishaZisyaMax,
                                        [](int32_t free) { return DeskSyain[free] == -1; });
        DeskSyain[*desk] = syain;
        SyainMyDesk[syain] = *desk;
        // Place and goal are the same and there is no errand, so nobody walks; the president, by
        // contrast, starts at the entrance with desk 0 as the goal.
        HumanNowPoint[HumanIndex] = HumanGoalPoint[HumanIndex] = *desk;
        HumanState[HumanIndex] = Posture::Sits;
        HumanMeetMode[HumanIndex] = Errand::None;
        People::PutAt(HumanIndex, *desk);
    }
}

} // namespace game
