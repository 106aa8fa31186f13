/*
 * Turns the running game into one block of bytes and back, and checks such a block. A single walk
 * over the fields serves both directions: given a BlockWriter it writes them, given a BlockReader
 * it reads and checks them, so the two can't drift apart. The reader keeps what it finds until
 * Store puts it into the game; looking at a save or comparing two of them ends before that. Some
 * parts note who sits where, who visits and which row is free, and later parts check against these
 * notes.
 */
#include "game/saves/GameBlock.h"

#include "game/media/Pictures.h"
#include "game/office/People.h"
#include "game/saves/SaveBlock.h"
#include "game/state/AwardState.h"
#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "game/state/ConsoleState.h"
#include "game/state/ContractState.h"
#include "game/state/EventState.h"
#include "game/state/ExpoState.h"
#include "game/state/FanState.h"
#include "game/state/GameState.h"
#include "game/state/GenreState.h"
#include "game/state/HiringState.h"
#include "game/state/InfoState.h"
#include "game/state/OfficeState.h"
#include "game/state/PeopleState.h"
#include "game/state/ProjectState.h"
#include "game/state/RecordState.h"
#include "game/state/SalesState.h"
#include "game/state/ShopState.h"
#include "game/state/StaffState.h"

using namespace pelta;

namespace game {

namespace {

using Points = People; // of the office

// All that a save holds, in the order of its bytes: numbers with the highest byte first, texts as their
// length in 16 bits and UTF-8. A row that isn't in use is only its first number. Stored games depend on every
// line of it: a new field goes to the end, and is left alone where the save ends before it.
template <class Block>
struct Fields : ClockState,
                CompanyState,
                FanState,
                StaffState,
                HiringState,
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
                InfoState {
    // The writer or the reader. Checks have to use what a call on it returns: during reading, the
    // fields themselves still hold the running game and not the save.
    Block& block;
    explicit Fields(Block& target) : block(target) {}

    // Numbers that rules look up a table by. A row can be -1, for none.
    template <class T> T Entry(T& field, int32_t rows) { return block(field, 0, rows - 1); }
    template <class T> T Row(T& field, int32_t rows) { return block(field, -1, rows - 1); }
    // Faces are put to a question of Pictures and not to a range, so the number is read first and
    // judged afterwards.
    template <class T> void Face(T& field) {
        const T face = block(field);
        block.Expect(face, [=] { return Pictures::IsFace(face); });
    }
    int32_t Count(int32_t& field, int32_t most) { return block(field, 0, most); }
    // What only grows. Nobody plays for so long, and from there it can still grow and be multiplied.
    void Tally(int32_t& field) { block(field, 0, 10'000'000); }
    // The fold goes from left to right, so the order of the arguments is the order of the bytes.
    // Swapping two of them breaks stored games.
    template <class... T> void Each(T&... fields) { (block(fields), ...); }
    template <class T> void All(T& table, int32_t least = 0, int32_t most = 0) {
        for (auto& field : table) {
            block(field, least, most);
        }
    }
    // What changes by itself, as the clock, people and sales go on.
    template <class F> auto Passing(F fields) { return block.Within(Change::Passes, fields); }
    // Like its neighbours it hands on what the lambda returns, so a marked field can still take
    // part in a check, as the finished work does in Project.
    template <class F> auto Growing(F fields) { return block.Within(Change::Grows, fields); }
    template <class F> auto Falling(F fields) { return block.Within(Change::Falls, fields); }
    // Half of the range above stays free, so a loaded clock can count on for more than a billion
    // steps before it overflows.
    template <class T> void Clocks(T& table) { All(table, INT32_MIN, INT32_MAX / 2); } // they run on and on

    // The order is the format, and the notes depend on it too: Staff fills seated_ before People
    // compares with it, Visitors and People come before VisitorLooks, and Project and Games before
    // TitleOfFinishedGame. What was added later stands at the end.
    void Walk() {
        block(RecordState::SaveVersion);
        Passing([this] {
            block(GameSpeed, 0, 1);
            Tally(TimeDay);
            block(TimeHour, 0, TimeDayWidth - 1);
            Office();
        });
        Directions();
        Desks();
        Each(GameDexHuman, GameDexSaiko);
        Passing([this] { Entry(InfoIndex, InfoList.Length); });
        // Known is for counts that the catalogue sets and that may differ between the save and
        // this version. Where rows follow, the loop runs to the number it returns.
        block.Known(BosyuMax);
        Entry(BosyuKetteiIndex, BosyuMax);
        Falling([this] { block(BosyuKetteiDay); });
        Staff();
        Passing([this] { Visitors(); });
        Fans();
        Company();
        Project();
        Possessions();
        Passing([this] { Offers(); }); // those that are taken are a project
        Awards();
        OwnConsole();
        Games();
        Slots();
        Market();
        Passing([this] { People(); });
        Events();
        Money();
        Passing([this] { VisitorLooks(); });
        TitleOfFinishedGame();
        LaterPairings();
    }

    void Office() {
        // Only so many rows follow in the bytes, and of those that are off just the flag.
        const int32_t things = Count(ObjecMax, ObjecEnabled.Length);
        for (int32_t i = 0; i < things; ++i) {
            if (block(ObjecEnabled[i], 0, 1) == 0) {
                continue;
            }
            Each(ObjecX[i], ObjecY[i], ObjecCX[i], ObjecCY[i], ObjecWX[i], ObjecWY[i], ObjecZX[i], ObjecZY[i],
                 ObjecSY[i]);
            // The flag of a row in use is in the bytes a second time. Without this line all that
            // follows would shift.
            block(ObjecEnabled[i], 0, 1);
            block(ObjecVisible[i]);
            Row(ObjecUpDown[i], ObjecUpDown.Length);
            block(ObjecSyurui[i]);
            Entry(ObjecAnime[i], Poses);
            Row(ObjecPoint[i], HumanEnabled.Length);
        }
        const int32_t furniture = Count(OfficeObjecMax, OfficeObjecList.Length);
        for (int32_t i = 0; i < furniture; ++i) {
            Row(OfficeObjecList[i], ObjecEnabled.Length);
        }
    }

    void Directions() {
        block(HoukouPointMax, 0, 999);
        All(HoukouPoint, 0, 10);
    }

    void Desks() {
        for (int32_t i = 0; i < DeskSyain.Length; ++i) {
            Row(DeskSyain[i], SyainName.Length);
            // The bytes go desk by desk, with these four in the order of the list, and not table
            // by table.
            for (int32_t* thing : {&DeskObjec[i], &ChairMainObjec[i], &ChairSubObjec[i], &PCObjec[i]}) {
                Entry(*thing, ObjecEnabled.Length);
            }
        }
    }

    // Specialists from outside never change, and aren't stored.
    void Staff() {
        const int32_t people = block.Known(SyainMax); // the catalogue may have more by now
        // The count bounds the loop below, so it must fit the rows of the tables.
        block.Expect(people, [=] { return people >= 0 && people <= SyainName.Length; });
        // The seat that each row of staff claims, for the comparison with the seats' own list
        // further down. It needs a place for each row of SyainName; rows that are skipped keep -1
        // and so match no seat.
        Ints<96> seats;
        seats.Fill(-1);
        for (int32_t i = 0; i < people; ++i) {
            // The kind is taken from memory, as the save doesn't hold it. Moving a row of the
            // catalogue across this limit would change how many bytes the walk expects.
            if (SyainSyurui[i] >= Staffer::Writer) {
                continue;
            }
            block(SyainEnabled[i], Staffer::FreeRow, Staffer::Employed);
            seats[i] = Row(SyainZisya[i], ZisyaSyain.Length);
            Tally(SyainKyuryo[i]);
            block(SyainSuperMax[i]);
            const int32_t job = Entry(SyainJobType[i], JobLevelPoint.Length);
            Entry(SyainHuman[i], HumanEnabled.Length);
            block(SyainMyDesk[i], 0, Points::Counter);
            for (int32_t each = 0; each < SyainJobLevel[i].Length; ++each) {
                // The comparison gives the lower limit: with job 3, level 3 must be 1 to 5 and the
                // others may be 0 to 5.
                block(SyainJobLevel[i][each], each == job, 5); // nobody is without a level in the job
            }
            Passing([&] { block(SyainGoalHome[i]); }); // noted whenever seats are looked at
            for (int32_t para = 0; para < 5; ++para) {
                Each(SyainPara[i][para], SyainEduPara[i][para]);
            }
        }
        for (int32_t i = 0; i < ZisyaSyain.Length; ++i) {
            const int32_t syain = seated_[i] = Row(ZisyaSyain[i], SyainName.Length);
            // Both lists have to agree: if seat 2 names row 14, row 14 must have claimed seat 2.
            // An empty seat passes.
            block.Expect(syain, [&] { return syain < 0 || seats[syain] == i; });
            Passing([&] { block(ZisyaYoyakuHonou[i]); });
        }
    }

    void Visitors() {
        for (int32_t i = 0; i < VisitorHuman.Length; ++i) {
            // Noted for VisitorLooks, which follows much later.
            visitors_[i] = Entry(VisitorHuman[i], HumanEnabled.Length);
            Each(VisitorMode[i], VisitorTime[i]);
        }
    }

    void Fans() {
        Passing([this] { block(GameKakoZinko); });
        // The sex is the outer loop although it is the second index: five generations of one come
        // before those of the other.
        for (int32_t sex = 0; sex < 2; ++sex) {
            for (int32_t generation = 0; generation < 5; ++generation) {
                block(GameZinko[generation][sex], 0, 999);
            }
        }
    }

    void Company() {
        block(KaishaName);
        Count(KaishaZisyaMax, ZisyaSyain.Length);
        Tally(KaishaProjectMax);
        block(KaishaNinki);
        block(KaishaOffice, 0, 2);
        block(KaishaPC, 0, 2);
        block(KaishaDesk, 0, 2);
        block(KaishaChair, 0, 2);
        Growing([this] { block(KaishaData); });
        Tally(KaishaHardMax);
        Passing([this] { block(KaishaUriage); });
        All(KaishaHoukouData);
        block(KaishaHatubai);
        Tally(KaishaDendou);
        Passing([this] {
            Each(KaishaBestGameName, KaishaBestGameHonsu);
            for (int32_t i = 0; i < KaishaBestName.Length; ++i) {
                Each(KaishaBestName[i], KaishaBestHonsu[i], KaishaBestProject[i]);
            }
        });
        All(KaishaParaBest);
    }

    void Project() {
        block(KikakuHiyou);
        Entry(KikakuHard, HardMax);
        Entry(KikakuZyanru, ZyanruMax);
        Entry(KikakuNaiyo, NaiyoMax);
        Entry(KikakuCPU, CPUMax);
        Entry(KikakuMedia, MediaMax);
        Entry(KikakuKeitai, KeitaiMax);
        const int32_t done = Passing([this] { return block(KikakuSigotoNow, 0, Much); });
        // At least 1, because the check of the pause divides by it. The upper limit keeps done *
        // 100 at 100 million or less, which fits in 32 bits.
        const int32_t work = block(KikakuSigotoMax, 1, Much);
        Each(KikakuProject, KikakuStartDay);
        const int32_t mode = block(KikakuMode, Project::Game, Project::ConsoleSecondHalf);
        finished_ = mode == Project::FinishedGame;
        Row(KikakuSeries, GameTitle.Length);
        Entry(KikakuZyuchu, ZyuchuEnabled.Length);
        block(KikakuNobitaZyuchu);
        Entry(KikakuHousin, HousinMax);
        const int32_t pause = Passing([this] { return block(KikakuStopTime); });
        All(KikakuNewHardPara, 0, 9999);
        // Copies of the stage marks as the save has them, for the check of the pause below.
        Ints<20> marks;
        for (int32_t i = 0; i < marks.Length; ++i) {
            marks[i] = block(KikakuEventTime[i]);
        }
        // The range above lets through numbers that are no valid mode here: between FinishedGame
        // and ConsoleFirstHalf, Contract alone is accepted.
        block.Expect(mode, [=] {
            return mode <= Project::FinishedGame || mode == Project::Contract ||
                   mode >= Project::ConsoleFirstHalf;
        });
        // People wait in a pause until the stage that it ends is told of.
        block.Expect(pause, [&] {
            // A stage is due when its share of the work is done and its mark is still 0. With 200
            // of 500 done, 200 * 100 / 500 = 40, so the alpha version is due and the beta version
            // isn't.
            const bool alpha = done * 100 / work >= 40 && marks[Project::AlphaVersion] == 0,
                       beta = done * 100 / work >= 80 && marks[Project::BetaVersion] == 0;
            // A pause is accepted before any work is done, or in a game's project with a stage due
            // or all work finished.
            return pause == 0 || done == 0 || (mode == Project::Game && (alpha || beta || done >= work));
        });
        Passing([this] {
            Clocks(KikakuZenkaiTime);
            All(KikakuPara, -Much, Much);
        });
        for (auto& project : KikakuDevSyain) {
            for (int32_t& syain : project) {
                Row(syain, SyainName.Length);
            }
        }
        Each(KikakuRenzokuZyanru, KikakuRenzokuNaiyo);
        All(KikakuItemTimeP);
    }

    void Possessions() {
        // The loop has to use the save's number. With the catalogue's own, a longer list would
        // take bytes that belong to the next part.
        const int32_t jobs = block.Known(AnkenMax);
        for (int32_t i = 0; i < jobs; ++i) {
            block(AnkenKaisu[i]);
        }
        const int32_t items = block.Known(ItemMax);
        for (int32_t i = 0; i < items; ++i) {
            block(ItemHave[i]);
        }
    }

    void Offers() {
        block(ZyuchuMax);
        for (int32_t i = 0; i < ZyuchuEnabled.Length; ++i) {
            // A place without an offer is this one number, and the walk goes on with the next
            // place.
            if (block(ZyuchuEnabled[i], JobOffer::None, JobOffer::Taken) == JobOffer::None) {
                continue;
            }
            Entry(ZyuchuAnken[i], AnkenName.Length);
            Each(ZyuchuHousyu[i], ZyuchuSimekiri[i], ZyuchuSimeNobi[i], ZyuchuNokoriDay[i]);
            All(ZyuchuPara[i]);
        }
    }

    void Awards() {
        for (int32_t award = 0; award < TaisyoZyusyoMax.Length; ++award) {
            for (int32_t i = 0; i < 5; ++i) {
                Each(TaisyoZyusyoName[award][i], TaisyoZyusyoYear[award][i]);
            }
            Tally(TaisyoZyusyoMax[award]);
        }
    }

    void OwnConsole() {
        const bool sells = block(MyHardEnabled, MarketStage::None, MarketStage::OnSale) != MarketStage::None;
        const int32_t slot = Row(MyHardHanbai, HanbaiGame.Length);
        // What is on the market needs a slot to be sold in; -1 passes only while the stage is
        // None.
        block.Expect(slot, [=] { return slot >= 0 || !sells; });
        Passing([this] {
            Each(MyHardNinkiLong, MyHardBonus, MyHardNinki, MyHardLong);
            block(MyHardKingaku, 0, Revenue);
        });
        block(MyHardMaxSyukka);
    }

    void Games() {
        Tally(GameMax);
        for (int32_t i = 0; i < GameEnabled.Length; ++i) {
            const int32_t state = block(GameEnabled[i], MarketStage::None, MarketStage::Gone);
            if (state == MarketStage::None) {
                // Keeps the first free row: with rows 3 and 7 free it stays 3. TitleOfFinishedGame
                // uses it.
                freeGame_ = freeGame_ < 0 ? i : freeGame_;
                continue;
            }
            block(GameTitle[i]);
            Passing([&] { block(GameSyukka[i]); });
            block(GameSeisaku[i]);
            Passing([&] { block(GameUriage[i], 0, Revenue); });
            const int32_t slot = Row(GameHanbai[i], HanbaiGame.Length);
            // A game may be without a slot only once it is Gone.
            block.Expect(slot, [=] { return slot >= 0 || state == MarketStage::Gone; });
            block(GameCrossTen[i], 0, 40);
            block(GameNinki[i]);
            Entry(GameHard[i], HardName.Length);
            Entry(GameZyanru[i], ZyanruName.Length);
            Entry(GameNaiyo[i], NaiyoName.Length);
            block(GameHardName[i]);
            Entry(GameHardGraph[i], Pictures::imgHard.Length);
            Each(GameDay[i], GameTopChart[i], GameSeriesTime[i], GameSeriesMoto[i]);
            Row(GameSeriesGame[i], GameTitle.Length);
            Each(GameSeriesEnd[i], GameProject[i]);
            All(GamePara[i]);
        }
    }

    void Slots() {
        for (int32_t i = 0; i < HanbaiGame.Length; ++i) {
            const int32_t game = block(HanbaiGame[i], -1, OwnConsole_);
            if (game < 0) {
                continue;
            }
            // The range above ends at the mark for the own console, so numbers between the last
            // row of games and that mark have to be refused here.
            block.Expect(game, [=] { return game < GameTitle.Length || game == OwnConsole_; });
            Passing([&] {
                Each(HanbaiTime[i], HanbaiBonus[i], HanbaiLong[i], HanbaiMaxLong[i], HanbaiNinkiLong[i]);
                for (int32_t week = 0; week < HanbaiWeekly[i].Length; ++week) {
                    Each(HanbaiWeekly[i][week], HanbaiChart[i][week], HanbaiEvent[i][week]);
                }
            });
        }
    }

    void Market() {
        // Fixed at 20 by 81, which is 1620 numbers, whatever the catalogue has now. The other
        // pairs are at the end of the save, in LaterPairings.
        for (int32_t genre = 0; genre < FirstGenres; ++genre) {
            for (int32_t content = 0; content < FirstContents; ++content) {
                block(KumiKakoZyanruNaiyo[genre][content]);
            }
        }
        for (int32_t i = 0; i < ZyanruEnabled.Length; ++i) {
            TopicRow(ZyanruEnabled[i], ZyanruLevel[i], ZyanruHaveHoukou[i], ZyanruNinkiNow[i]);
        }
        for (int32_t i = 0; i < NaiyoEnabled.Length; ++i) {
            TopicRow(NaiyoEnabled[i], NaiyoLevel[i], NaiyoHaveHoukou[i], NaiyoNinkiNow[i]);
        }
        for (int32_t i = 0; i < ZyanruListNinki.Length; ++i) {
            Each(ZyanruListNinki[i], NaiyoListNinki[i]);
        }
        for (int32_t i = 0; i < HardEnabled.Length; ++i) {
            const int32_t stage = block(HardEnabled[i], MarketStage::None, MarketStage::Ended);
            block(HardLicenseHave[i]);
            Passing([&] { Each(HardSyukka[i], HardNinki[i], HardUpNinki[i], HardDevelop[i], HardDay[i]); });
            if (stage == MarketStage::None) { // the save didn't know it
                // Seven are the fields just walked: the stage, the licence and the five that pass.
                // They keep what memory has. A field added to this row has to be counted here too.
                block.Leave(7);
            }
        }
        // The only row whose name and picture are in the save; the row number itself comes from
        // memory.
        const int32_t own = HardPointIndex[MyHardPoint];
        block(HardName[own]);
        Entry(HardGraph[own], Pictures::imgHard.Length);
    }

    // A genre or a content. Popularity only grows, so 0 is that of a row which the save didn't know: it
    // begins as in the catalogue.
    void TopicRow(int32_t& state, int32_t& level, int32_t& directions, int32_t& popularity) {
        block(state, Topic::Unknown, Topic::Known);
        block(level, 0, 99);
        block(directions);
        if (block(popularity, 0, 999) == 0) {
            // Lets go of all four fields of the row, the state included, so the number has to
            // follow the calls above.
            block.Leave(4);
        }
    }

    // Gathers what the save says of one person, spread over many fields, so that it can be judged
    // as a whole.
    struct Person {
        bool Visits, Stands, GoesHome;
        int32_t Mode, Time, Point, Goal, Errand;
    };
    // Whether the office can have such a person: any other would stand about for ever, or keep all others
    // from what they do.
    static bool IsPossible(const Person& person) {
        const bool toSeat = person.Goal < Points::Counter, toCounter = person.Goal == Points::Counter;
        // A conversation needs the errand that belongs to it, a time below 60 and somebody who
        // isn't on the way home.
        if (person.Mode == Activity::Talks || person.Mode == Activity::Interviews) {
            const int32_t errand = person.Mode == Activity::Talks ? Errand::Talk : Errand::Interview;
            if (person.Errand != errand || person.Time >= 60 || person.GoesHome) {
                return false;
            }
        }
        // Only visitors can be outside. Their goal isn't looked at, just that the errand is a
        // known one.
        if (person.Point == Points::Outside) { // a new game's visitors have an errand until they first come
            return person.Visits && person.Errand >= Errand::None && person.Errand <= Errand::Out;
        }
        // Somebody who stands must have arrived or be at the entrance. Standing anywhere else on
        // the way is refused.
        if (person.Stands && person.Point != person.Goal && person.Point != Points::Entrance) {
            return false;
        }
        // Each errand fixes who can have it and where it leads: Sell takes a visitor to the
        // counter, Interview takes one to a seat, and Ask takes one of the staff to the counter.
        switch (person.Errand) {
        case Errand::None:
            return true;
        case Errand::Out:
            return person.Goal == Points::Entrance;
        case Errand::ToDesk:
        case Errand::Talk:
            return !person.Visits && toSeat;
        case Errand::Ask:
            return !person.Visits && toCounter;
        case Errand::Interview:
            return person.Visits && toSeat;
        case Errand::Sell:
            return person.Visits && toCounter;
        // The errand is read without a range, so numbers that mean nothing are caught here.
        default:
            return false;
        }
    }

    void People() {
        const int32_t people = Count(HumanMax, HumanEnabled.Length);
        block(HumanKaburanai);
        for (int32_t i = 0; i < HumanEnabled.Length; ++i) {
            // For a row that isn't in use the save has no such number, yet VisitorLooks may ask
            // for it. It then gets the one in memory.
            syain_[i] = HumanSyain[i];
            if (block(HumanEnabled[i], 0, 1) == 0) {
                continue;
            }
            block.Expect(i, [=] { return i < people; }); // nobody else does anything
            block(HumanDegree[i], -90, 359);
            Entry(HumanObjec[i], ObjecEnabled.Length);
            const int32_t seat = Row(HumanZisya[i], ZisyaSyain.Length);
            syain_[i] = Entry(HumanSyain[i], SyainName.Length);
            const int32_t kind = block(HumanSyurui[i]);
            const bool visits = kind != Staffer::Regular;
            // The kind is stored with the person and has to be that of the row of staff the person
            // stands for.
            block.Expect(kind, [&] { return kind == SyainSyurui[syain_[i]]; });
            // Regular staff need a seat that names them in turn, by the list that Staff noted.
            // With seat 4 and row 9, seated_[4] must be 9. Visitors are exempt.
            block.Expect(seat, [&] { return visits || (seat >= 0 && seated_[seat] == syain_[i]); });
            Entry(HumanVisitor[i], VisitorHuman.Length);
            Each(HumanFukiTime[i]);
            Row(HumanFukiIndex[i], FukiCX.Length);
            Person person{.Visits = visits};
            person.Mode = block(HumanMode[i], Activity::None, Activity::Sells);
            person.Time = block(HumanTime[i], 0, Moment);
            person.Stands = block(HumanStop[i], 0, 1) != 0;
            block(HumanWalkLong[i]);
            Row(HumanSitChair[i], DeskSyain.Length);
            Each(HumanReaction[i], HumanWait[i]);
            person.Point = Entry(HumanNowPoint[i], TargetX.Length);
            person.Goal = Entry(HumanGoalPoint[i], TargetX.Length);
            block(HumanTairyoku[i]);
            person.GoesHome = block(HumanGoHome[i]) != 0;
            person.Errand = block(HumanMeetMode[i]);
            // Can't come earlier: the errand is the last of the values that make up the person.
            block.Expect(person.Errand, [&] { return IsPossible(person); });
            block(HumanRequestMax[i]);
            Entry(HumanMeetSyain[i], SyainName.Length);
            block(HumanBallTime[i], 0, Moment);
            block(HumanBallMode[i]);
            Entry(HumanBallIndex[i], ParaTime.Length);
            block(HumanBallNumber[i], 0, 999);
            block(HumanDevProcess[i], 0, Moment);
            for (int32_t* place : {&HumanX[i], &HumanY[i], &HumanPX[i], &HumanPY[i]}) {
                block(*place, -20'000, 20'000);
            }
            Face(HumanFaceG[i]);
            Entry(HumanBodyG[i], Pictures::imgBody.Length);
            block(HumanAnime[i], 0, 999);
            block(HumanState[i]);
            for (int32_t j = 0; j < 3; ++j) {
                Each(HumanAverageX[i][j], HumanAverageY[i][j]);
            }
        }
    }

    void Events() {
        All(HelpTalk);
        All(NewsTalk);
        Passing([this] { Clocks(EventCall); });
        Count(EventMax, EventMode.Length);
        for (int32_t i = 0; i < EventMode.Length; ++i) {
            Each(EventMode[i], EventTemp[i], EventTemp2[i]);
        }
    }

    void Money() {
        // The same distance below zero as above it, so a company in debt can be loaded.
        Growing([this] { block(Shikin, -2 * ShikinMax, 2 * ShikinMax); });
        Passing([this] {
            for (auto& category : SyusiList) {
                for (auto& row : category) {
                    All(row);
                }
            }
            All(SyukkaList);
        });
    }

    void VisitorLooks() {
        // Goes from the visitor to the person and from there to the row of staff, whose name and
        // looks are stored. Those of other rows aren't in the save.
        for (const int32_t human : visitors_) {
            const int32_t syain = syain_[human];
            block(SyainName[syain]);
            Face(SyainFaceG[syain]);
            Entry(SyainBodyG[syain], Pictures::imgBody.Length);
        }
    }

    // The game that waits in the office until a shelf is free has the first row that isn't in use.
    void TitleOfFinishedGame() {
        // A finished game without a free row would have no place for its title, so such a save is
        // refused even where it ends before the title.
        block.Expect(freeGame_, [&] { return !finished_ || freeGame_ >= 0; });
        // A save that ends here was made before the title was added. Otherwise the title follows,
        // but only for a finished game.
        if (finished_ && freeGame_ >= 0 && !block.Ends()) {
            block(GameTitle[freeGame_]);
        }
    }

    // How often genres and contents went together that the first saves didn't know.
    void LaterPairings() {
        // Saves that end here leave these counts as they are in memory.
        if (block.Ends()) {
            return;
        }
        const int32_t genres = block.Known(ZyanruMax), contents = block.Known(NaiyoMax);
        block.Expect(genres, [=] { return genres <= ZyanruEnabled.Length; });
        block.Expect(contents, [=] { return contents <= NaiyoEnabled.Length; });
        for (int32_t genre = 0; genre < genres; ++genre) {
            // Takes up what Market left out: genre 5 begins at content 81, genre 20 at content 0.
            // Together they visit each pair once.
            for (int32_t content = genre < FirstGenres ? FirstContents : 0; content < contents; ++content) {
                block(KumiKakoZyanruNaiyo[genre][content]);
            }
        }
    }

    static constexpr int32_t OwnConsole_ = SalesState::OwnConsole;
    // Part of the format, and no measure of today's catalogue: raising either would move the bytes
    // after the first pairings in all stored games.
    static constexpr int32_t FirstGenres = 20, FirstContents = 81; // of the first version
    static constexpr int32_t Moment = 1000;    // in ticks: nothing that people do takes so long
    static constexpr int32_t Much = 1'000'000; // more than any project has
    // Multiplied in 64 bits, since the product is far beyond 32; the result is 150,323,855.
    static constexpr int64_t Revenue = int64_t(INT32_MAX) * 700 / 10'000; // of all copies that can be counted
    static constexpr int32_t Poses = BodyFace.Length;                     // of people
    Ints<12> seated_;  // who sits where, as the save has it
    Ints<2> visitors_; // who the visitors are
    // One place for each row of HumanEnabled, by which it is indexed. The two above follow
    // ZisyaSyain and VisitorHuman in the same way, so they have to grow with those tables.
    Ints<20> syain_;
    bool finished_ = false;
    // Stays -1 when all rows of games are in use.
    int32_t freeGame_ = -1;
};

} // namespace

Bytes GameBlock::Write() {
    BlockWriter writer;
    Fields<BlockWriter>(writer).Walk();
    return writer.Take();
}

// The whole block is walked before prepare runs, so damaged data end in an error while the running
// game is still untouched. What the walk leaves alone keeps the values that memory has after
// prepare, which is why that has to come before Store.
void GameBlock::Read(std::span<const uint8_t> data, const std::function<void()>& prepare) {
    BlockReader reader(data, BlockReader::Strict);
    Fields<BlockReader>(reader).Walk();
    prepare();
    reader.Store();
}

// Walks everything although it answers with a few values: callers such as TransferData rely on the
// error that a damaged block gives. Nothing is stored, so the running game goes on unchanged.
GameBlock::Summary GameBlock::Look(std::span<const uint8_t> data) {
    BlockReader reader(data, BlockReader::Strict);
    Fields<BlockReader>(reader).Walk();
    return {reader.Found(CompanyState::KaishaName),
            ClockState::NextTicksDay(reader.Found(ClockState::TimeDay), reader.Found(ClockState::TimeHour)),
            reader.Found(CompanyState::Shikin)};
}

// Both saves are walked into readers of their own, and the running game isn't touched by either.
bool GameBlock::IsIn(std::span<const uint8_t> data, std::span<const uint8_t> other) {
    BlockReader save(data, BlockReader::Strict), known(other, BlockReader::Strict);
    Fields<BlockReader>(save).Walk();
    Fields<BlockReader>(known).Walk();
    const auto ticks = [](BlockReader& game) {
        // In 64 bits, because the day can be as high as ten million before it is multiplied.
        return int64_t(game.Found(ClockState::TimeDay)) * ClockState::TimeDayWidth +
               game.Found(ClockState::TimeHour);
    };
    // Compares moments and not day numbers: the last hour of day 3 and hour 0 of day 4 are one
    // tick apart. Saves a full day or more apart are refused before their fields are compared.
    return std::abs(ticks(save) - ticks(known)) < ClockState::TimeDayWidth && save.IsIn(known);
}

} // namespace game
