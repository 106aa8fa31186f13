/*
 * Writes the history of a company as text while it is played. Look(), called after each frame,
 * reads the game's state: in the last hour of a week it notes what differs from known_, and in the
 * last week of a year it adds the sums. Events come another way, through a wrapper around the
 * game's queue, and are written at once or kept for later. End() adds the best sellers and hands
 * over the text. A week whose last hour Look() doesn't see goes unnoted.
 */
#include "tests/game/play/Chronicle.h"

#include <algorithm>
#include <numeric>

#include "framework/core/StringUtil.h"
#include "game/menus/ConsoleDetails.h"
#include "game/menus/ProductDetails.h"
#include "game/sim/Articles.h"
#include "game/sim/EventQueue.h"
#include "game/sim/Ledger.h"
#include "game/sim/Order.h"
#include "game/state/Amounts.h"
#include "game/state/ScreenNumber.h"

// See tests/CMakeLists.txt.
#define ADD_EVENT "_ZN4game10EventQueue8AddEventEiii"
// With the linker's --wrap option, calls to the wrapped symbol go to __wrap_, and __real_ leads to
// the real function. The name is the mangled game::EventQueue::AddEvent(int, int, int), so a
// change of its namespace or parameters must be made here too.
void AddEvent(int32_t event, int32_t argument, int32_t argument2) asm("__real_" ADD_EVENT);
void HearEvent(int32_t event, int32_t argument, int32_t argument2) asm("__wrap_" ADD_EVENT);

void HearEvent(int32_t event, int32_t argument, int32_t argument2) {
    game::Chronicle::Hear(event, argument, argument2);
    AddEvent(event, argument, argument2);
}

namespace game {

using namespace pelta;

namespace {

// What is told so often that the year's sum is enough.
struct Story {
    int32_t Event;
    StringView Name;
};
// An event missing here isn't lost: SumUpYear() tells it by its number.
constexpr Story Stories[] = {
    {EventQueue::ProjectDone, u"work done"},
    {EventQueue::NewConsole, u"stage"},
    {EventQueue::PowerUp, u"wish to power up"},
    {EventQueue::ItemSeller, u"seller"},
    {EventQueue::Expo, u"expo"},
    {EventQueue::ShopQueue, u"queue at the shops"},
    {EventQueue::MoveHint, u"hint to move"},
    {EventQueue::FirstWeek, u"first week"},
    {EventQueue::Alpha, u"α version"},
    {EventQueue::Beta, u"β version"},
    {EventQueue::Help, u"advice"},
    {EventQueue::MoreFans, u"more fans"},
    {EventQueue::PowerFailure, u"power failure"},
    {EventQueue::Coverage, u"coverage"},
    {EventQueue::Salaries, u"salaries"},
    {EventQueue::FanGenerations, u"generations"},
    {EventQueue::Research, u"research"},
    {EventQueue::HighParameter, u"high value"},
    {EventQueue::ConsoleLeaves, u"console to leave"},
    {EventQueue::EmergencyFunds, u"emergency funds"},
    {EventQueue::FirstRelease, u"first release"},
    {EventQueue::GameEnds, u"end"},
    {EventQueue::Incident, u"incident"},
};

String Amount(int64_t value) {
    return Amounts::Comma(value);
}

// Calls for each row that isn't as it was.
template <class Row, class Tell> void Compare(Row& before, const Row& now, const Tell& tell) {
    for (int32_t i = 0; i < now.size(); ++i) {
        if (before[i] != now[i]) {
            tell(i);
        }
    }
    // Taken over only after the loop, so the row still holds the old values while tell() runs.
    // That gets just the index, and is called for a change in either direction.
    before = now;
}

String Joined(const std::vector<String>& parts) {
    return StringUtil::Join(u", ", parts);
}

} // namespace

void Chronicle::Hear(int32_t event, int32_t argument, int32_t argument2) {
    if (writer_) {
        writer_->NoteEvent(event, argument, argument2);
    }
}

void Chronicle::NoteEvent(int32_t event, int32_t argument, int32_t argument2) {
    const auto level = [&](const auto& names, const auto& levels) {
        // The stored value is ten times the level, and the rest is dropped: 37 reads as level 3.
        Note(names[argument2], u" reaches level ", levels[argument2] / 10);
    };
    switch (event) {
    case EventQueue::Applicants:
        // The names are written later by NoteOffer(), once the list is on the screen.
        applicants_ = true;
        return;
    case EventQueue::Milestone:
        return Note(GameTitle[argument], u" has sold ", Amount(GameSyukka[argument]));
    case EventQueue::BugFound:
        return Note(argument == 0 ? u"small" : u"grave", u" bug in ", GameTitle[argument2]);
    case EventQueue::LevelUp:
        return argument == 0 ? level(ZyanruName, ZyanruLevel) : level(NaiyoName, NaiyoLevel);
    case EventQueue::Article: {
        const Article* article = Article::Find(argument);
        return Note(u"to read: ", article ? article->Title : u"a letter about the last game");
    }
    case EventQueue::ContractDeadline:
        return NoteContract(u" too late");
    case EventQueue::ProjectDone:
        // A finished contract joins the year's list. Other projects leave the switch and are
        // counted below, as are the events that have no case.
        if (KikakuMode == Project::Contract) {
            return NoteContract(u"");
        }
    }
    ++told_[event];
}

void Chronicle::NoteContract(StringView outcome) {
    // Made into text at once, from the project as it is at this moment; the list then waits for
    // SumUpYear().
    contracts_.push_back(
        Text(AnkenName[ZyuchuAnken[KikakuZyuchu]], u" ", Amount(ZyuchuHousyu[KikakuZyuchu]), outcome));
}

void Chronicle::Look() {
    NoteOffer();
    // Several frames can fall into the same hour, and noted_ keeps the week from being written
    // twice.
    if (TimeHour == TimeDayWidth - 1 && noted_ != TimeDay) {
        noted_ = TimeDay;
        NoteWeek();
        // Weeks count from 0, so 47, 95 and 143 each close a year of 48.
        if (TimeDay % 48 == 47) {
            SumUpYear();
        }
    }
}

// Whom and what the player can choose shows only on the screens.
void Chronicle::NoteOffer() {
    if (ModeForm == ScreenNumber::ConsoleDetails && FormPageNow == ConsoleDetails::ForGame) {
        // Overwritten in each frame on this screen, so at the year's end the last planning counts.
        choice_.first = HardListMax;
    } else if (ModeForm == ScreenNumber::ProductDetails && FormPageNow == ProductDetails::Sequel) {
        choice_.second = ListMax;
    } else if (ModeForm == ScreenNumber::Applicants && FormPageNow == StaffPurpose::Hire && applicants_) {
        // Cleared at the first look, or the same names would be written again in the next frame.
        applicants_ = false;
        std::vector<String> names;
        for (int32_t i = 0; i < KoyoListMax; ++i) {
            names.push_back(SyainName[KoyoList[i]]);
        }
        Note(BosyuName[BosyuKetteiIndex], u": ", Joined(names));
    }
}

void Chronicle::NoteWeek() {
    NoteConsoles();
    Compare(known_.Staff, SyainEnabled, [&](int32_t syain) {
        Note(SyainName[syain], SyainEnabled[syain] == Staffer::Employed ? u" joins" : u" leaves");
    });
    Compare(known_.Genres, ZyanruEnabled, [&](int32_t genre) { Note(u"new genre ", ZyanruName[genre]); });
    Compare(known_.Contents, NaiyoEnabled,
            [&](int32_t content) { Note(u"new content ", NaiyoName[content]); });
    NoteGames();
    Compare(known_.Prizes, TaisyoZyusyoMax, [&](int32_t award) {
        static constexpr StringView names[] = {u"ﾃﾞｻﾞｲﾝ賞", u"音楽賞", u"ｸｿｹﾞｰﾑ賞", u"準ｸﾞﾗﾝﾌﾟﾘ", u"ｸﾞﾗﾝﾌﾟﾘ"};
        Note(At(names, award), u" for ", TaisyoZyusyoName[award][0]);
    });
    if (std::exchange(known_.Office, KaishaOffice) != KaishaOffice) {
        Note(u"an office with ", KaishaZisyaMax, u" seats");
    }
}

void Chronicle::NoteConsoles() {
    // The company's own console is left out of the market's comings and goings; it is told below,
    // when the number of own consoles changes.
    const int32_t own = HardPointIndex[MyHardPoint];
    Compare(known_.Consoles, HardEnabled, [&](int32_t console) {
        if (console != own && HardEnabled[console] == MarketStage::Ended) {
            Note(HardName[console], u" leaves, ", Amount(HardSyukka[console]), u" sold");
        } else if (console != own && HardEnabled[console] == MarketStage::OnSale) {
            Note(HardName[console], u" comes");
        }
    });
    if (std::exchange(known_.OwnConsoles, KaishaHardMax) != KaishaHardMax) {
        Note(HardName[own], u" comes: ", CPUName[KikakuCPU], u", ", MediaName[KikakuMedia], u", ",
             KeitaiName[KikakuKeitai], u", ", Amount(MyHardMaxSyukka), u" at most");
    }
    Compare(known_.Licences, HardLicenseHave, [&](int32_t console) {
        if (console != own) {
            Note(u"licence for ", HardName[console]);
        }
    });
}

void Chronicle::NoteGames() {
    for (int32_t game = 0; game < GameEnabled.size(); ++game) {
        const bool sells = GameEnabled[game] == MarketStage::OnSale;
        // Relies on one call a week: the week of release equals the present one just once, and
        // games on sale for longer stay silent.
        if (sells && GameDay[game] == TimeDay) {
            const Ints<6>& para = GamePara[game];
            Note(GameTitle[game], u" comes: ", ZyanruName[GameZyanru[game]], u", ",
                 NaiyoName[GameNaiyo[game]], u", ", HardName[GameHard[game]], u", ", para[0], u" ", para[1],
                 u" ", para[2], u" ", para[3], u", reviews ", GameCrossTen[game]);
        } else if (!sells && known_.Games[game] == MarketStage::OnSale) {
            Note(GameTitle[game], u" leaves, ", Amount(GameSyukka[game]), u" sold, place ",
                 GameTopChart[game]);
        }
    }
    // Only after the loop, which still needs the states of last time to see what has left the
    // market.
    known_.Games = GameEnabled;
}

void Chronicle::SumUpYear() {
    SumUpAccounts();
    String fans;
    for (int32_t generation = 0; generation < 5; ++generation) {
        fans += Text(u" ", GameZinko[generation][0] + GameZinko[generation][1]);
    }
    Sum(u"fans", fans, u", popularity ", KaishaNinki, u", research data ", KaishaData, u", at the expo ",
        Amount(GameDexHuman));
    SumUpStaff();
    if (std::exchange(known_.Choice, choice_) != choice_) {
        Sum(u"a choice of ", choice_.first, u" consoles and ", choice_.second, u" predecessors");
    }
    if (!contracts_.empty()) {
        Sum(u"for others: ", Joined(std::exchange(contracts_, {})));
    }
    std::vector<String> told;
    // Takes the counts out and leaves the map empty for the next year. Its order by event number
    // keeps the lines of two runs comparable.
    for (const auto& [event, times] : std::exchange(told_, {})) {
        const auto story = std::ranges::find(Stories, event, &Story::Event);
        told.push_back(story == std::end(Stories) ? Text(u"event ", event, u" ", times)
                                                  : Text(story->Name, u" ", times));
    }
    Sum(u"told: ", Joined(told));
    // Heads what follows: the next year, or after the last one the list that End() adds. The first
    // heading is already in text_.
    text_ += Year() < GameEndYear ? Text(u"Year ", Year() + 1, u"\n") : String(u"Best sellers\n");
}

void Chronicle::SumUpAccounts() {
    static constexpr StringView names[] = {u"games",       u"contracts", u"equipment", u"items",
                                           u"advertising", u"salaries",  u"others"};
    std::vector<String> accounts{u"funds " + Amount(Shikin)};
    for (int32_t category = 0; category < SyusiList.size(); ++category) {
        const int32_t income = SyusiList[category][0][0], expense = SyusiList[category][1][0];
        // An income of 500 and an expense of 200 for games read "games +500 -200". A side that is
        // 0 is left out, and so is a category with neither.
        if (income != 0 || expense != 0) {
            accounts.push_back(Text(At(names, category), income != 0 ? u" +" + Amount(income) : u"",
                                    expense != 0 ? u" -" + Amount(expense) : u""));
        }
    }
    Sum(Joined(accounts));
}

void Chronicle::SumUpStaff() {
    std::vector<String> staff;
    for (int32_t seat = 1; seat < KaishaZisyaMax; ++seat) {
        // A negative number marks an empty seat.
        if (const int32_t syain = ZisyaSyain[seat]; syain >= 0) {
            const int32_t job = SyainJobType[syain];
            int32_t abilities = 0;
            for (int32_t ability = 0; ability < 4; ++ability) {
                abilities += SyainPara[syain][ability] + SyainEduPara[syain][ability];
            }
            staff.push_back(
                Text(SyainName[syain], u" ", JobTypeName[job], SyainJobLevel[syain][job], u" ", abilities));
        }
    }
    // The whole list is written again as soon as one seat, job level or sum of abilities differs
    // from the last time.
    if (std::exchange(known_.People, staff) != staff) {
        Sum(Joined(staff));
    }
}

std::string Chronicle::End() {
    Ints<10> places;
    std::iota(places.begin(), places.end(), 0);
    // Sorts the ten places and not the entries, since names, projects and amounts lie in rows of
    // their own.
    SortDescending(places, places.size(), [](int32_t place) { return KaishaBestHonsu[place]; });
    for (const int32_t place : places) {
        if (KaishaBestProject[place] >= 0) {
            Sum(KaishaBestName[place], u" ", Amount(KaishaBestHonsu[place]));
        }
    }
    // The list has gone into text_ itself, so a second call would add it once more.
    return ToUtf8(text_);
}

} // namespace game
