/*
 * Chooses the news of a week from the company's records, its games, its staff and the consoles on
 * the market, and queues them as events. StepNews first updates the milestones, then collects
 * every article that could be told, and only afterwards decides what is. Occasions go first; if
 * there are none, a radio report may follow, and either of them keeps the collected articles back
 * for another week. Marks in NewsTalk and EventCall outlast the week and prevent repetition,
 * whereas the collected articles are gathered afresh each time.
 */
#include "game/sim/WeeklyNews.h"

#include <algorithm>

#include "game/sim/Chance.h"
#include "game/sim/EventQueue.h"
#include "game/sim/SalesEvents.h"
#include "game/state/AwardState.h"
#include "game/state/ExpoState.h"
#include "game/state/FanState.h"
#include "game/state/GenreState.h"
#include "game/state/ProjectState.h"
#include "game/state/StaffState.h"

using namespace pelta;

namespace game {

namespace {

void AddArticle(int32_t article, int32_t argument = 0) {
    EventQueue::AddEvent(EventQueue::Article, article, argument);
}

} // namespace

void WeeklyNews::StepNews() {
    const int32_t best = std::max(0, *std::ranges::max_element(KaishaBestHonsu));
    // Milestones have to be noted before the articles are collected, since CollectArticles reads
    // their marks.
    NoteMilestones(best);
    AnnounceHiddenConsoles(best);
    Articles articles;
    CollectArticles(articles);
    // About every fourth week brings post, once there are three games.
    const bool post = Chance::Rndm(4) == 0 && GameMax >= 3;
    if (post) {
        CollectLetters(articles);
    }
    bool full = TellOccasions(post);
    Remind();
    if (!full) {
        full = ReportAdvertisement();
    }
    // A report about fans doesn't make the week full, so an article can still follow it.
    if (!full) {
        ReportFans();
    }
    if (EventCall[Past::EmergencyFunds] == 0 && Shikin <= 500) {
        EventCall[Past::EmergencyFunds] = 1;
        EventQueue::AddEvent(EventQueue::EmergencyFunds);
    }
    if (full) {
        return;
    }
    // One collected article is told a week, the one with the lowest number first. The others get
    // no mark and have their chance later, if they are still due then.
    for (int32_t article = 0; article < articles.size(); ++article) {
        if (articles[article] && NewsTalk[article] == 0) {
            NewsTalk[article] = 1;
            AddArticle(article, *articles[article]);
            return;
        }
    }
}

void WeeklyNews::NoteMilestones(int32_t best) {
    const int32_t prizes = AwardState::TaisyoZyusyoMax[AwardState::GrandPrize];
    const bool reached[] = {best >= 300'000, best >= 1'000'000, best >= 5'000'000 && prizes >= 1,
                            best >= 10'000'000 && prizes >= 3,
                            best >= 20'000'000 && TimeDay >= WeekOf(14, 1) && prizes >= 5 &&
                                ExpoState::GameDexSaiko >= 50'000};
    for (int32_t milestone = 0; milestone < 5; ++milestone) {
        int32_t& mark = EventCall[Past::FirstStory + milestone];
        // A mark never falls: 0 becomes 1 when the milestone is reached, and the 2 that
        // CollectArticles sets stays, even if the condition no longer holds.
        mark = std::max(mark, int32_t(reached[milestone]));
    }
}

// Makers build two consoles only for a company that can fill them. Their launch is long due, so that they
// come with the next week.
void WeeklyNews::AnnounceHiddenConsoles(int32_t best) {
    const int32_t prizes = AwardState::TaisyoZyusyoMax[AwardState::GrandPrize];
    const auto announce = [](int32_t console) {
        int32_t& state = HardEnabled[HardPointIndex[console]];
        // Only a console that has ended is changed. One that is already announced or on sale keeps
        // its state.
        if (state == MarketStage::Ended) {
            state = MarketStage::Announced;
        }
    };
    if (best >= 16'000'000 && prizes >= 2) {
        announce(24);
    }
    if (best >= 20'000'000 && prizes >= 5 && ExpoState::GameDexSaiko >= 50'000) {
        announce(23);
    }
}

void WeeklyNews::CollectArticles(Articles& articles) {
    const auto add = [&](int32_t article, bool due, int32_t argument = 0) {
        // An article that isn't due leaves its entry alone, so an earlier call for the same
        // article still counts. Of two that are due, the later one gives the argument.
        if (due) {
            articles[article] = argument;
        }
    };
    int32_t consoles = 0;
    for (int32_t hard = 0; hard < HardMax; ++hard) {
        const bool sells = HardEnabled[hard] == MarketStage::OnSale;
        consoles += sells;
        add(News::MillionConsoles, sells && HardSyukka[hard] >= 1'000'000, hard);
    }
    add(News::FourConsoles, consoles >= 4);
    add(News::Newcomers, TimeDay >= 16);
    add(News::FindingContents, TimeDay >= 65);
    add(News::Technologies, TimeDay >= 262);

    Ints<12> staff{};
    int32_t count = 0;
    for (int32_t seat = 1; seat < KaishaZisyaMax; ++seat) {
        const int32_t syain = StaffState::ZisyaSyain[seat];
        if (syain < 0) {
            continue;
        }
        staff[count++] = syain;
        const auto mastered =
            std::ranges::count_if(StaffState::SyainJobLevel[syain], [](int32_t level) { return level > 4; });
        // The first in the order of seats is kept, unlike the games below, where the last one that
        // fits wins.
        add(News::JobsMastered, mastered >= 3 && !articles[News::JobsMastered], syain);
    }
    for (int32_t game = 0; game < GameEnabled.size(); ++game) {
        const bool sells = GameEnabled[game] == MarketStage::OnSale;
        add(News::MillionCopies, sells && GameSyukka[game] >= 1'000'000, game);
        add(News::TwoMillionCopies, sells && GameSyukka[game] >= 2'000'000, game);
    }
    add(News::OwnConsole, ProjectState::KikakuMode == Project::ConsoleFirstHalf);
    for (int32_t milestone = 0; milestone < 5; ++milestone) {
        int32_t& mark = EventCall[Past::FirstStory + milestone];
        // A milestone is entered again each week, so its article isn't lost when other news fills
        // the week in which it was reached.
        if (mark >= 1) {
            mark = 2;
            add(News::FirstStory + milestone, true);
        }
    }
    // Somebody on the staff tells of the move.
    for (int32_t office = 1; office <= KaishaOffice && count > 0; ++office) {
        // Office 1 gives MediumOffice, office 2 the article after it. Moves made earlier are
        // entered too, and without staff there is nobody to draw.
        add(News::MediumOffice - 1 + office, true, staff[Chance::Rndm(count)]);
    }
}

void WeeklyNews::CollectLetters(Articles& articles) {
    constexpr int32_t BrainTraining = 11, Racing = 7, Shooting = 5, Collection = 10; // catalogue numbers
    articles[News::FirstLetter] = 0;
    for (int32_t game = 0; game < GameEnabled.size(); ++game) {
        if (GameEnabled[game] != MarketStage::OnSale) {
            continue;
        }
        // A game holds an index into the list of contents, and NaiyoPoint turns it into the
        // catalogue number. ZyanruPoint does the same for genres.
        if (GenreState::NaiyoPoint[GameNaiyo[game]] == BrainTraining) {
            articles[News::BrainTrainingLetter] = 0;
        }
        if (GenreState::ZyanruPoint[GameZyanru[game]] == Racing) {
            articles[News::RacingLetter] = 0;
        }
    }
    // Without such a game on sale the entry is empty, and the letter isn't due.
    articles[News::ShootingLetter] = AnyOnSale(Shooting);
    articles[News::CollectionLetter] = AnyOnSale(Collection);
}

std::optional<int32_t> WeeklyNews::AnyOnSale(int32_t genre) {
    Ints<32> games{};
    int32_t count = 0;
    for (int32_t game = 0; game < GameEnabled.size(); ++game) {
        if (GameEnabled[game] == MarketStage::OnSale && GenreState::ZyanruPoint[GameZyanru[game]] == genre) {
            games[count++] = game;
        }
    }
    // The draw needs at least one game, so an empty list is dealt with before it.
    return count > 0 ? std::optional(games[Chance::Rndm(count)]) : std::nullopt;
}

bool WeeklyNews::TellOccasions(bool post) {
    bool told = false;
    const auto tell = [&](int32_t article) {
        // For these articles 1 means due and 2 told. Those of StepNews go from 0 to 1 when they
        // are told. Several occasions can be told in one week.
        if (NewsTalk[article] == 1) {
            NewsTalk[article] = 2;
            AddArticle(article);
            told = true;
        }
    };
    if (post) { // from visitors of the expo
        tell(News::ExpoLetter);
        tell(News::CelebrityLetter);
    }
    tell(News::DisappointedLetter);
    // The mark itself says which award it is: a 3 is passed on as the argument, and then 10 stands
    // for told.
    if (int16_t& award = NewsTalk[News::Award]; award >= 1 && award <= 9) {
        AddArticle(News::Award, award);
        award = 10;
        told = true;
    }
    tell(News::GrandPrize);
    return told;
}

void WeeklyNews::Remind() {
    const int32_t weeks = TimeDay - EventCall[Past::LastRelease];
    static constexpr int32_t patience[] = {33, 45};
    for (int32_t reminder = 0; reminder < 2; ++reminder) {
        // The first reminder comes after 33 weeks without a release and raises the count to 1,
        // which opens the way for the second after 45.
        if (EventCall[Past::Reminders] == reminder && GameMax >= 1 && weeks >= patience[reminder]) {
            ++EventCall[Past::Reminders];
            EventQueue::AddEvent(EventQueue::Research, SalesEvents::Silence);
        }
    }
    // A new game brings a letter about itself, every three years at most.
    ++EventCall[Past::ReleaseLetter];
    if (GameMax >= 5 && weeks <= 7 && EventCall[Past::ReleaseLetter] >= 140) {
        // Starting between 0 and -9, the count needs 140 to 149 weeks to get back to 140. After
        // that, the letter still waits for a release no more than 7 weeks old.
        EventCall[Past::ReleaseLetter] = -Chance::Rndm(10);
        AddArticle(News::NewestGameLetter);
    }
}

// Three weeks after a radio advertisement, the number of fans shows it.
bool WeeklyNews::ReportAdvertisement() {
    int32_t& weeks = EventCall[Past::Radio];
    // From 1, three calls lead over 2 and 3 to 4, and the third one reports. At 0 no advertisement
    // is running, and at 4 it has been told. Weeks filled by an occasion don't count, as this
    // isn't called then.
    if (weeks < 1 || weeks > 3 || ++weeks < 4) {
        return false;
    }
    EventQueue::AddEvent(EventQueue::MoreFans, 1);
    return true;
}

// Tells once in a game when an age has taken to the company, and when its games have got a character.
void WeeklyNews::ReportFans() {
    const auto report = [](int32_t kind) {
        // The same number marks the report as told and tells the event what it is about.
        EventCall[kind] = 1;
        EventQueue::AddEvent(EventQueue::MoreFans, kind);
    };
    const auto many = [](int32_t generation) {
        const Ints<2>& fans = FanState::GameZinko[generation];
        return fans[0] >= 100 || fans[1] >= 100;
    };
    if (EventCall[15] == 0 && many(1)) {
        report(15);
    }
    if (EventCall[16] == 0 && many(3)) {
        report(16);
    }
    // The two ages above are looked at every week, a character only in about one week of three.
    if (Chance::Rndm(3) != 0) {
        return;
    }
    struct Character {
        int32_t Kind, Direction, Least;
    };
    static constexpr Character characters[] = {
        {30, 5, 120}, {31, 0, 100}, {32, 2, 50}, {33, 3, 80}, {34, 7, 100}};
    // The first one in the table that fits is told, and any others wait for a later week. Kind 30,
    // for example, needs 120 in direction 5.
    for (const Character& each : characters) {
        if (EventCall[each.Kind] == 0 && KaishaHoukouData[each.Direction] >= each.Least) {
            report(each.Kind);
            return;
        }
    }
}

} // namespace game
