/*
 * Plays the game by itself, one key per frame, from what the shared game state shows. PlayWeek
 * repeats Frame, which has ChooseKey pick a key and Step hand it to the game. In the office,
 * InOffice picks the next errand that is due; InMenu and InMenuList lead to its row, and the rule
 * for each screen that follows carries it out. What ChooseGame decides is kept in members until
 * the proposal screens need it, and character_ shifts most of the thresholds.
 */
#include "tests/shared/Player.h"

#include <algorithm>
#include <stdexcept>

#include "game/menus/Message.h"
#include "game/menus/OwnConsolePlan.h"
#include "game/menus/PagedList.h"
#include "game/menus/ProductDetails.h"
#include "game/menus/ScreensForm.h"
#include "game/menus/SoloWork.h"
#include "game/menus/StaffChoice.h"
#include "game/menus/Training.h"
#include "game/screen/GameForm.h"
#include "game/sim/Ability.h"
#include "game/sim/ItemPrices.h"
#include "game/sim/Release.h"
#include "game/state/ScreenNumber.h"
#include "game/view/Keys.h"

namespace game {

using namespace pelta;

// The order is the priority within a week: a console of one's own goes before a sequel, and a
// sequel before a new game.
const Player::Errand Player::errands[] = {
    {1, 2, &Player::Hire},       {0, 3, &Player::PlanConsole},  {0, 2, &Player::PlanSequel},
    {0, 0, &Player::PlanGame},   {0, 1, &Player::TakeContract}, {1, 1, &Player::RaiseLevel},
    {1, 0, &Player::Train},      {2, 0, &Player::Advertise},    {2, 1, &Player::UseItem},
    {1, 3, &Player::Dismiss},    {2, 2, &Player::ChangeSeats},  {3, 0, &Player::LookAround},
    {3, 1, &Player::LookAround}, {3, 2, &Player::LookAround},   {3, 3, &Player::LookAround},
    {4, 3, &Player::LookAround},
};

// On all other screens there is nothing to do but to go back.
const Player::Rule Player::rules[] = {
    {ScreenNumber::StaffMenu, &Player::InMenuList},
    {ScreenNumber::SystemMenu, &Player::InMenuList},
    {ScreenNumber::DevelopmentMenu, &Player::InMenuList},
    {ScreenNumber::NewGame, &Player::OnProposal},
    {ScreenNumber::Conversation, &Player::GoOn},
    {ScreenNumber::Message, &Player::OnMessage},
    {ScreenNumber::PagedList, &Player::OnList},
    {ScreenNumber::Project, &Player::OnProject},
    {ScreenNumber::InformationMenu, &Player::InMenuList},
    {ScreenNumber::StaffChoice, &Player::OnStaff},
    {ScreenNumber::ConsoleDetails, &Player::OnConsole},
    {ScreenNumber::MagazineReview, &Player::GoOn},
    {ScreenNumber::ProductDetails, &Player::OnPastGame},
    {ScreenNumber::Event, &Player::OnEvent},
    {ScreenNumber::JobChange, &Player::OnJobs},
    {ScreenNumber::LevelUp, &Player::GoOn},
    {ScreenNumber::ContractList, &Player::OnContracts},
    {ScreenNumber::ActionMenu, &Player::InMenuList},
    {ScreenNumber::SeatChange, &Player::OnSeats},
    {ScreenNumber::Article, &Player::GoOn},
    {ScreenNumber::ShopQueue, &Player::GoOn},
    {ScreenNumber::ItemList, &Player::OnItem},
    {ScreenNumber::PolicyChoice, &Player::OnPolicy},
    {ScreenNumber::ContractDetail, &Player::GoOn},
    {ScreenNumber::SoloWork, &Player::OnSoloWork},
    {ScreenNumber::ExpoBooth, &Player::OnExpoBooth},
    {ScreenNumber::Sequel, &Player::OnSequel},
    {ScreenNumber::Training, &Player::OnTraining},
    {ScreenNumber::FanChange, &Player::GoOn},
    {ScreenNumber::DirectionPoints, &Player::OnDirections},
    {ScreenNumber::ContractDelivery, &Player::GoOn},
    {ScreenNumber::FanGenerations, &Player::GoOn},
    {ScreenNumber::OwnConsolePlan, &Player::OnOwnConsole},
    {ScreenNumber::Ending, &Player::GoOn},
    {ScreenNumber::OwnConsoleDone, &Player::GoOn},
};

// A week is over when TimeDay changes. If it never does, ChooseKey ends the loop by throwing.
void Player::PlayWeek() {
    for (const int32_t day = TimeDay; TimeDay == day;) {
        Frame();
    }
}

void Player::Frame() {
    // The dice are thrown here for a Restless player only; about one frame in four then gets a
    // random key.
    Step(character_ == Restless && dice_.NextInt(4) == 0 ? AnyKey() : ChooseKey());
}

// A frame, as GameForm and ScreensForm lead it.
void Player::Step(int32_t key) {
    if (key != None) {
        Keys::Press(key);
    }
    if (!ScreensForm::IsNeeded()) {
        GameForm::Step();
        return;
    }
    Keys::Repeat(ScreensForm::Key);
    ScreensForm::Step();
    // Asked again because the step may just have closed the last screen.
    if (!ScreensForm::IsNeeded()) {
        Keys::Forget();
    }
}

int32_t Player::ChooseKey() {
    constexpr int32_t Patience = 10'000; // the longest weeks take 1,600 steps
    // The first call in a new week sets the count to 10,000, and each further call takes one off.
    // The exchange also notes the week for the next call.
    patience_ = std::exchange(watched_, TimeDay) == TimeDay ? patience_ - 1 : Patience;
    if (patience_ < 0) {
        throw std::runtime_error(ToUtf8(Text(u"week ", TimeDay, u" doesn't end: hour ", TimeHour,
                                             u", screen ", ModeForm, u", page ", FormPageNow, u", menu ",
                                             ModeMenu, u", scene ", MainMode, u", events ", EventMax)));
    }
    way_.reset();
    // An open screen goes before the menu, and the menu before the scene behind it.
    if (ModeForm != 0) {
        const Rule* rule = std::ranges::find(rules, ModeForm, &Rule::Screen);
        return rule == std::end(rules) ? int32_t(Back) : (this->*rule->Key)();
    }
    return ModeMenu != 0                    ? InMenu()
           : MainMode == MainScreen::Stage  ? int32_t(Select)
           : MainMode == MainScreen::Office ? InOffice()
                                            : None;
}

int32_t Player::AnyKey() {
    // A random key might end the game here, so the question gets the same answer as in OnMessage.
    if (ModeForm == ScreenNumber::Message && ModeCaption == Message::EndGame) {
        return MoveTo(YesNoX, 1, Left);
    }
    if (ModeForm == ScreenNumber::Settings) { // the settings change the device, not the game
        return Back;
    }
    // Relies on the seven key codes from Up onwards being consecutive.
    return Up + dice_.NextInt(7);
}

// The office and the menu

int32_t Player::InOffice() {
    // Without a key the game just runs on, until the waiting events are through and the welcome
    // has been given.
    if (EventMax > 0 || HelpTalk[Advice::Welcome] == 0) {
        return None;
    }
    // To release a game that waited for it or still has bugs, or to give one up
    if ((KikakuMode == Project::FinishedGame && Release::HasFreeSlot()) || HurryOut() || GiveUp()) {
        // The bar is first turned to the project's page, Up from pages above 1 and Down from the
        // others; only there does Select open the project. This goes before all errands.
        return InfoMode[InfoIndex] == BarPage::Project ? Select : InfoIndex > 1 ? Up : Down;
    }
    if (week_ != TimeDay) {
        week_ = TimeDay;
        errand_ = 0;
    }
    // The index moves on before the test, so every errand gets one chance a week, whether it is
    // due or not. After one is done, the next call goes on behind it. done_ and parts_ belong to a
    // single errand and start afresh with it.
    while (errand_ < std::size(errands)) {
        const Errand& errand = errands[errand_++];
        if ((this->*errand.IsDue)()) {
            current_ = &errand;
            done_ = false;
            parts_ = 0;
            return Back;
        }
    }
    return None;
}

int32_t Player::InMenu() {
    // Without an errand there is nothing to do in the menu, so it is closed.
    return current_ ? MoveTo(MenuSubY, current_->Entry, Down) : int32_t(Back);
}

int32_t Player::InMenuList() {
    if (!current_) {
        return Back;
    }
    const int32_t key = MoveTo(StatusY, current_->Row, Down);
    // The errand counts as delivered once its row is selected. When the list shows up again
    // afterwards, current_ is empty and the way leads back to the office.
    if (key == Select) {
        current_ = nullptr;
    }
    return key;
}

// Lets Select through once per errand. The first Select sets done_ but is still returned, as
// exchange gives the old value; from the next call on the answer is Back. Other keys pass
// unchanged until then.
int32_t Player::Once(int32_t key) {
    return std::exchange(done_, done_ || key == Select) ? int32_t(Back) : key;
}

int32_t Player::Budget() const {
    // An able player holds back 40 percent: of 10,000 it spends at most 6,000 on one thing.
    return IsAble() ? Shikin * 6 / 10 : Shikin;
}

// Games

bool Player::PlanGame() {
    // A Versatile player starts no game in the first 20 of every 48 weeks, which leaves room for
    // other work.
    if (!IsIdle() || !Works() || (character_ == Versatile && TimeDay % 48 < 20)) {
        return false;
    }
    ChooseGame();
    return genre_ >= 0;
}

// Picks the console first, since the costs of genre and content depend on it, then the best pair.
// genre_ stays -1 if no pair can be paid, and the callers take that as "no game".
void Player::ChooseGame() {
    console_ = 0;
    for (int32_t console = 0; console < HardMax; ++console) {
        const int32_t licence = HardLicenseHave[console] != 0 ? 0 : HardLicenseNedan[console];
        // A licence that must still be bought takes an earlier game and enough money; one that is
        // owned or free is granted at once.
        const bool granted = licence == 0 || (GameMax > 0 && Shikin >= HardLiceShikin[console]);
        // A quarter of the money must cover licence and development: with 40,000 that is 10,000.
        // Of those consoles the one with the highest HardSyukka wins. Console 0 needs no test and
        // remains the choice of everybody who isn't able.
        if (IsAble() && HardEnabled[console] == MarketStage::OnSale && granted &&
            Shikin / 4 >= licence + HardKaihatuhi[console] && HardSyukka[console] > HardSyukka[console_]) {
            console_ = console;
        }
    }
    genre_ = -1;
    int32_t best = INT32_MIN;
    for (int32_t genre = 0; genre < ZyanruMax; ++genre) {
        for (int32_t content = 0; content < NaiyoMax; ++content) {
            const int32_t subject = ZyanruHiyou[genre] + NaiyoHiyou[content] + 5 * NaiyoNinkiNow[content];
            // The factor is divided before it is multiplied, so 250 counts as 2: a subject of 300
            // then adds 600 to the console's own cost.
            const int32_t cost = HardKaihatuhi[console_] + subject * (HardHiyouKeisu[console_] / 100);
            if (ZyanruEnabled[genre] != 2 || NaiyoEnabled[content] != 2 || cost > Budget()) {
                continue;
            }
            static constexpr Ints<6> pairing{0, 40, 70, -20, -50, 10};
            // Pairing 2 with popularities of 20 and 10 and levels of 3 and 2 gives 70 + 20 + 10 +
            // 2 = 102. If the genre is the one already in KikakuZyanru, 30 go off, which leaves
            // 72.
            const int32_t value = pairing[Pairing(genre, content)] + ZyanruNinkiNow[genre] +
                                  NaiyoNinkiNow[content] + (ZyanruLevel[genre] + NaiyoLevel[content]) / 2 -
                                  30 * (genre == KikakuZyanru) - 30 * (content == KikakuNaiyo);
            // Players who aren't able look for the worst pair: 72 becomes -72 and loses to a pair
            // worth 10.
            const int32_t wish = IsAble() ? value : -value;
            if (wish > best) {
                best = wish;
                genre_ = genre;
                content_ = content;
                // Depends on the cost of this very pair, so it must change together with genre_
                // and content_.
                policy_ = ChoosePolicy(cost);
            }
        }
    }
}

int32_t Player::ChoosePolicy(int32_t cost) const {
    switch (character_) {
    case Careless:
        return Policy::Fast;
    case Versatile:
        return KikakuHousin == Policy::Usual ? Policy::Fast : Policy::Usual;
    default:
        // With 50,000 in hand, a game that costs less than 5,000 gets the larger budget.
        return cost < Shikin / 10 ? Policy::MoreMoney : Policy::Usual;
    }
}

int32_t Player::OnProposal() {
    // The first row that differs from the plan is put right next; row 4, the start, is reached
    // only when all four agree.
    const int32_t row = KikakuHard != console_    ? 0
                        : KikakuZyanru != genre_  ? 1
                        : KikakuNaiyo != content_ ? 2
                        : KikakuHousin != policy_ ? 3
                                                  : 4;
    if (row == 4 && (done_ || Shikin < Cost())) {
        return Back;
    }
    // Set when the cursor already stands on the start, that is, along with the Select. If the
    // proposal is still open at the next call, the player leaves instead of trying for ever.
    done_ |= row == 4 && StatusY == row;
    return MoveTo(StatusY, row, Down);
}

int32_t Player::OnConsole() {
    enum Page { ForGame, ForSequel = 2 };
    const bool chooses = FormPageNow == ForGame || FormPageNow == ForSequel;
    // Only the first HardListMax entries count. A console that isn't among them could never come
    // under the cursor, so the answer is Back.
    const bool listed = std::find(HardList.begin(), HardList.begin() + HardListMax, console_) !=
                        HardList.begin() + HardListMax;
    return chooses && listed ? MoveTo(HardList[StatusX], console_, Right) : int32_t(Back);
}

int32_t Player::OnPolicy() {
    return MoveTo(StatusY, policy_, Down);
}

// The points that are left go to the first directions that have room.
int32_t Player::OnDirections() {
    constexpr int32_t Start = 8, Most = 10;
    // Start is tested first, so HoukouPoint isn't read for that row. From empty directions, 14
    // points end up as 10 and 4.
    return StatusY == Start || HoukouPointNow == 0 ? Select : HoukouPoint[StatusY] < Most ? Right : Down;
}

bool Player::PlanSequel() {
    if (!IsIdle() || character_ != Able || KaishaProjectMax % 3 != 0) {
        return false;
    }
    // Gives the console for OnSequel; a genre of -1 also means that there is no money for a game.
    ChooseGame();
    for (int32_t game = 0; game < GameEnabled.size(); ++game) {
        if (GameEnabled[game] > 0 && GameCrossTen[game] >= CrossDendo && GameSeriesEnd[game] == 0) {
            return genre_ >= 0;
        }
    }
    return false;
}

int32_t Player::OnSequel() {
    // Row 1, the choice of the earlier game, is due as long as KikakuSeries is negative. Row 2
    // stays as it is.
    const int32_t row = KikakuHard != console_ ? 0 : KikakuSeries < 0 ? 1 : 3;
    if (row == 3 && (done_ || Shikin < Cost())) {
        return Back;
    }
    done_ |= row == 3 && StatusY == row;
    return MoveTo(StatusY, row, Down);
}

// The oldest game that can be continued, which often isn't like the last one.
int32_t Player::OnPastGame() {
    return FormPageNow == ProductDetails::Sequel ? MoveTo(StatusX, 0, Right) : int32_t(Back);
}

bool Player::PlanConsole() {
    constexpr int32_t Dear = 200'000;
    // Leaves out seat 0, the president's: the engineer must be one of the staff.
    const auto seated = std::span(ZisyaSyain.begin(), size_t(KaishaZisyaMax)).subspan(1);
    return IsIdle() && IsAble() && KaishaOffice == 2 && Shikin > Dear && TimeDay % 192 < 24 &&
           std::ranges::any_of(
               seated, [](int32_t syain) { return syain >= 0 && SyainJobType[syain] == Job::Engineer; });
}

int32_t Player::OnOwnConsole() {
    constexpr int32_t Start = 3;
    // parts_ is the next row to be filled. On row 0 the first call selects and raises it to 1;
    // back from the list of parts, row 0 no longer matches, so Down leads to row 1. After three
    // parts the start row remains.
    if (StatusY == parts_ && parts_ < Start) {
        ++parts_;
        return Select;
    }
    return StatusY == Start ? Once(Select) : Down;
}

int32_t Player::OnProject() {
    constexpr int32_t End = 0, Ship = 1;
    // A game that is ready is shipped even if GiveUp would hold as well.
    return KikakuMode == Project::FinishedGame || HurryOut() ? MoveTo(StatusX, Ship, Right)
           : GiveUp()                                        ? MoveTo(StatusX, End, Right)
                                                             : int32_t(Back);
}

int32_t Player::OnSoloWork() {
    if (FormPageNow != SoloWork::Question) {
        return Select;
    }
    const bool can = KaishaData > 0 && Shikin >= ChosenHiyou;
    // For work that costs 500, an able player wants at least 2,000 in hand and 20 in KaishaData;
    // the others accept whatever can be paid.
    const bool wants = IsAble() ? KaishaData >= 20 && Shikin >= 4 * ChosenHiyou : true;
    return MoveTo(StatusX, can && wants ? 0 : 1, Right);
}

bool Player::TakeContract() {
    return IsIdle() && Works() && (IsAble() || TimeDay % 96 < 12);
}

int32_t Player::OnContracts() {
    int32_t best = 0;
    for (int32_t i = 1; i < ListMax; ++i) {
        const auto worth = [](int32_t offer) {
            // Starts at 1 so that an offer that asks for nothing doesn't divide by zero. Pay of
            // 3,000 for paras that add up to 99 is worth 30.
            int32_t work = 1;
            for (const int32_t para : ZyuchuPara[offer]) {
                work += para;
            }
            return ZyuchuHousyu[offer] / work;
        };
        best = worth(List[i]) > worth(List[best]) ? i : best;
    }
    // StatusY counts from the top of the visible part, so the scroll offset FormY is added.
    return MoveTo(FormY + StatusY, best, Down);
}

// Staff

int32_t Player::Talent(int32_t syain) {
    int32_t sum = 0;
    for (int32_t para = 0; para < 4; ++para) {
        sum += SyainPara[syain][para] + SyainEduPara[syain][para];
    }
    return sum;
}

bool Player::HasFreeSeat() {
    // A negative entry is an empty seat; only seats that the present office has are looked at.
    return std::ranges::any_of(std::span(ZisyaSyain.begin(), size_t(KaishaZisyaMax)),
                               [](int32_t syain) { return syain < 0; });
}

bool Player::Hire() {
    const int32_t least = IsAble() || GameMax > 0 ? 1500 : 3000; // or the first game is never finished
    // With all seats taken it still looks for people every 24th week, as Value lets somebody much
    // better through.
    return BosyuKetteiDay <= 0 && (HasFreeSeat() || TimeDay % 24 == 0) && Shikin >= least;
}

bool Player::RaiseLevel() {
    return KaishaData >= 30;
}

bool Player::Train() {
    // Weeks 1, 5, 9 and so on; Advertise takes 0, 4, 8, so that a player who isn't Careless
    // doesn't pay for both in one week.
    return Shikin >= 5000 && (character_ == Careless || TimeDay % 4 == 1);
}

int32_t Player::OnStaff() {
    const bool bySeat = FormPageNow == StaffChoice::RaiseLevel || FormPageNow == StaffChoice::Dismiss;
    int32_t best = -1, most = INT32_MIN;
    for (int32_t card = 0; card < (bySeat ? ListMax : KoyoListMax); ++card) {
        // List holds seats on two of the pages and has to go through ZisyaSyain; KoyoList holds
        // the people themselves.
        const std::optional<int32_t> value = Value(bySeat ? ZisyaSyain[List[card]] : KoyoList[card]);
        if (value && *value > most) {
            best = card;
            most = *value;
        }
    }
    // Once in OnTraining has set done_ when a course was chosen, so the cards are left after one
    // training.
    if (best < 0 || (done_ && FormPageNow == StaffChoice::Train)) {
        return Back;
    }
    const int32_t key = MoveTo(StatusX, best, Right);
    return FormPageNow == StaffChoice::RaiseLevel ? Once(key) : key;
}

// What somebody is worth for what the cards are turned over; none for somebody who can't do it.
std::optional<int32_t> Player::Value(int32_t syain) const {
    const int32_t job = SyainJobType[syain], level = SyainJobLevel[syain][job], talent = Talent(syain);
    const auto only = [](bool possible, int32_t value) {
        return possible ? std::optional(value) : std::nullopt;
    };
    switch (FormPageNow) {
    case StaffChoice::RaiseLevel:
        // The level is tested first, because JobTypeLevel is read with it and 5 is the top.
        return only(level < 5 && KaishaData >= JobTypeLevel[job][level], talent);
    case StaffChoice::Dismiss:
        return -talent;
    case StaffChoice::Hire:
        // LeastTalent is asked only when no seat is free. With nobody beyond seat 0 it gives
        // INT32_MAX, which must not be doubled. If the weakest has 60, a newcomer needs more than
        // 120.
        return only(SyainKeiyaku[syain] <= Budget() && (HasFreeSeat() || talent > 2 * LeastTalent()), talent);
    case StaffChoice::UseItem:
        return only(ItemPoint[ItemIndex] != Textbook || level == 5, talent);
    case StaffChoice::Train:
        return HumanTairyoku[SyainHuman[syain]];
    default: // a role in a new game
        // In debt the limit is 0 rather than negative, so people who cost nothing can still be
        // chosen.
        return only(SyainHiyou[syain] <= std::max(Budget() / 4, 0), talent);
    }
}

int32_t Player::LeastTalent() {
    int32_t least = INT32_MAX;
    for (int32_t seat = 1; seat < KaishaZisyaMax; ++seat) {
        least = ZisyaSyain[seat] < 0 ? least : std::min(least, Talent(ZisyaSyain[seat]));
    }
    return least;
}

// Two people change places.
int32_t Player::OnSeats() {
    // After the exchange FormTime is 0 again, and Once then answers Back: one exchange per errand.
    return FormTime == 0 ? Once(Select) : MoveTo(StatusY, 1, Down);
}

int32_t Player::OnTraining() {
    if (FormPageNow != Training::Courses) {
        return Select;
    }
    return Once(OnDearest([](int32_t course) { return EduHiyou[course]; }));
}

int32_t Player::OnJobs() {
    int32_t best = 0; // the highest that isn't mastered
    for (int32_t i = 0; i < JobListMax; ++i) {
        // Later entries win, so the list is taken to rise: levels of 5, 2, 5, 3 give entry 3. If
        // all are mastered, it stays at 0.
        best = SyainJobLevel[SyainIndex][JobList[i]] < 5 ? i : best;
    }
    return MoveTo(FormY + StatusY, best, Down);
}

// Money

bool Player::Advertise() {
    return GameMax > 0 && (character_ == Careless || (Shikin >= 3000 && TimeDay % 4 == 0));
}

int32_t Player::OnList() {
    switch (FormPageNow) {
    case PagedList::Genres:
        return OnEntry(genre_);
    case PagedList::Contents:
        return OnEntry(content_);
    case PagedList::Recruiting:
        return Once(OnDearest([](int32_t method) { return BosyuHiyou[method]; }));
    case PagedList::Advertising:
        return Once(OnDearest([](int32_t method) { return SendenHiyou[method]; }));
    case PagedList::FirstConsolePart:
    case PagedList::FirstConsolePart + 1:
    case PagedList::LastConsolePart:
        // No Once here: OnOwnConsole counts the parts itself, and done_ must stay free for its
        // start row.
        return OnDearest([](int32_t part) {
            return OwnConsolePlan::Get(FormPageNow - PagedList::FirstConsolePart).Prices[part];
        });
    default:
        return Back;
    }
}

int32_t Player::OnEntry(int32_t entry) {
    // An entry that isn't found, such as -1 for "none", gives an index past ListMax and so leads
    // Back. With 8 rows to a page, index 19 would be page 2, row 3.
    const int32_t index = int32_t(std::ranges::find(List, entry) - List.begin());
    const int32_t page = index / PagedList::Rows, row = index % PagedList::Rows;
    return index >= ListMax ? int32_t(Back) : FormX != page ? int32_t(Right) : MoveTo(StatusY, row, Down);
}

// Chooses the dearest entry that the company can well pay.
int32_t Player::OnDearest(int32_t (*price)(int32_t entry)) {
    int32_t best = -1;
    for (int32_t i = 0; i < ListMax; ++i) {
        const int32_t entry = List[i];
        // An able player pays up to an eighth: with 8,000 in hand, 1,000. Of equal prices the
        // first stays.
        if (price(entry) <= (IsAble() ? Shikin / 8 : Shikin) && (best < 0 || price(entry) > price(best))) {
            best = entry;
        }
    }
    return OnEntry(best);
}

// An item that the company has and can use now; -1 for none.
int32_t Player::UsefulItem() const {
    const bool game = KikakuSigotoNow > 0 && KikakuMode == 0;
    for (int32_t item = 0; item < ItemMax; ++item) {
        const int32_t kind = ItemPoint[item];
        // Drinks are taken every 12th week and books need a master. Everything else needs a game
        // in progress, no earlier use of that kind in it, and enough data.
        const bool useful = kind == Drink      ? TimeDay % 12 == 0
                            : kind == Textbook ? HasMaster()
                                               : game && KikakuItemTimeP[kind] == 0 && kind != Bugs &&
                                                     KaishaData >= ItemPrices::CallItemData(item);
        if (ItemHave[item] > 0 && useful) {
            return item;
        }
    }
    return -1;
}

bool Player::HasMaster() {
    for (int32_t seat = 1; seat < KaishaZisyaMax; ++seat) {
        if (const int32_t syain = ZisyaSyain[seat];
            syain >= 0 && SyainJobLevel[syain][SyainJobType[syain]] == 5) {
            return true;
        }
    }
    return false;
}

bool Player::UseItem() {
    return UsefulItem() >= 0;
}

// An item of the seller's that the company needs and can well pay; -1 for none.
int32_t Player::NeededItem() const {
    // Books make engineers, who build consoles, and drinks keep everybody at work.
    static constexpr int32_t needs[] = {
        Textbook, Drink, Fire, Project::Sound, Project::Graphics, Project::Creativity, Project::Fun};
    const int32_t stock = character_ == Versatile ? 1 : 3; // one of each, or books above all
    const std::span goods(List.begin(), size_t(ListMax));
    // The first need wins that is on sale, below the stock and within a fifth of the budget. An
    // able player with 10,000 has a budget of 6,000 and so pays up to 1,200.
    for (const int32_t kind : needs) {
        const int32_t item = ItemPointIndex[kind];
        if (std::ranges::find(goods, item) != goods.end() && ItemHave[item] < stock &&
            ItemPrices::CallItemHiyou(item) <= Budget() / 5) {
            return item;
        }
    }
    return -1;
}

int32_t Player::OnItem() {
    constexpr int32_t Shop = 1;
    const int32_t wish = FormPageNow == Shop ? NeededItem() : UsefulItem();
    const auto end = List.begin() + ListMax, found = std::find(List.begin(), end, wish);
    // A wish of -1 isn't among the goods either, so it ends here too.
    if (found == end) {
        return Back;
    }
    const int32_t key = MoveTo(StatusX, int32_t(found - List.begin()), Right);
    // In the shop, buying goes on until NeededItem finds nothing more; from the company's own
    // stock one item is used per errand.
    return FormPageNow == Shop ? key : Once(key);
}

int32_t Player::OnExpoBooth() {
    int32_t booth = 0;
    // Goes up while the next booth costs at most a fifth of the budget and stops at the first that
    // is dearer. Booth 0 is taken without a look at its price.
    while (booth + 1 < DexHiyou.size() && DexHiyou[booth + 1] <= Budget() / 5) {
        ++booth;
    }
    return MoveTo(StatusY, booth, Down);
}

// Questions

int32_t Player::OnMessage() {
    // Captions from EndGame on are questions. They are answered with 0, except that EndGame itself
    // gets 1, so the game goes on.
    const bool question = ModeCaption >= Message::EndGame;
    return question ? MoveTo(YesNoX, ModeCaption == Message::EndGame, Left) : int32_t(Select);
}

// Whether to move to a larger office.
int32_t Player::OnEvent() {
    // A negative EventYesNo means that nothing is being asked. Otherwise an able player takes
    // answer 0 and the others 1.
    return EventYesNo < 0 ? int32_t(Select) : MoveTo(EventYesNo, IsAble() ? 0 : 1, Left);
}

bool Player::LookAround() {
    // One week in 48, and all errands that share this test fall due in it one after another.
    return TimeDay % 48 == 20;
}

} // namespace game
