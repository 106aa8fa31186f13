#pragma once

#include "framework/core/JRandom.h"
#include "game/catalogue/Shop.h"
#include "game/menus/Proposal.h"
#include "game/state/AwardState.h"
#include "game/state/ClockState.h"
#include "game/state/ContractState.h"
#include "game/state/EventState.h"
#include "game/state/ExpoState.h"
#include "game/state/GrowthState.h"
#include "game/state/HiringState.h"
#include "game/state/InfoState.h"
#include "game/state/PeopleState.h"
#include "game/state/SalesState.h"
#include "game/state/StaffState.h"
#include "game/state/TalkState.h"

namespace game {

// Plays the game as a person does: with one key in each frame, chosen by what the open screen shows. Nothing
// is drawn, unless whoever leads the program presses what it chooses.
class Player : Proposal,
               AwardState,
               ClockState,
               ContractState,
               EventState,
               ExpoState,
               GrowthState,
               HiringState,
               InfoState,
               PeopleState,
               SalesState,
               StaffState,
               TalkState {
public:
    enum Character {
        Able,      // pairs what goes together, trains its people and keeps some money
        Careless,  // hires whom it can pay today, ships poor games with their bugs, and after ten years none
        Restless,  // able, but its fingers slip
        Versatile, // able, works for others in spring and summer, and tries other ways to develop
        Fickle,    // able, but dismisses people, changes their seats, and gives a game up when a stage ends
    };
    explicit Player(Character character) : character_(character) {}

    void PlayWeek();
    void Frame();
    // The key to press now, for KeyState::KeyFlag; 0 for none. Throws when a week doesn't end, as when every
    // step of the game fails.
    int32_t ChooseKey();
    // Where the key leads the cursor: a finger goes there at once.
    struct Way {
        int32_t From, To;
    };
    std::optional<Way> GetWay() const { return way_; }
    static void Step(int32_t key); // a frame in which it is pressed
    // Nothing is open, said or waits to be said.
    static bool IsQuiet() { return ModeForm == 0 && ModeMenu == 0 && MainMode == 0 && EventMax == 0; }

private:
    using enum GameKey::Flag;
    // Something to do from the menu, at most once a week.
    struct Errand {
        int32_t Entry, Row; // in the menu's bar, and in its list
        bool (Player::*IsDue)();
    };
    static const Errand errands[];
    using enum ItemKind::Kind;
    struct Rule {
        int32_t Screen;
        int32_t (Player::*Key)();
    };
    static const Rule rules[];

    int32_t AnyKey();
    bool IsAble() const { return character_ != Careless; }
    bool Works() const { return IsAble() || TimeDay < 10 * 48; }

    int32_t InOffice();
    int32_t InMenu();
    int32_t InMenuList();
    int32_t GoOn() { return Select; }

    // Whether to do an errand now
    bool PlanGame();
    bool PlanSequel();
    bool PlanConsole();
    bool TakeContract();
    bool Train();
    bool RaiseLevel();
    bool Hire();
    bool Advertise();
    bool UseItem();
    bool Dismiss() { return character_ == Fickle && !HasFreeSeat(); }
    bool ChangeSeats() { return character_ == Fickle; }
    bool HurryOut() { return character_ == Careless && KikakuMode == Project::BugRemoval; }
    bool GiveUp() { return character_ == Fickle && KikakuStopTime > 0 && !IsIdle() && TimeDay % 3 == 0; }
    bool LookAround();

    // What to press on the screens
    int32_t OnProposal();
    int32_t OnSequel();
    int32_t OnOwnConsole();
    int32_t OnConsole();
    int32_t OnList();
    int32_t OnPolicy();
    int32_t OnDirections();
    int32_t OnStaff();
    int32_t OnSeats();
    int32_t OnTraining();
    int32_t OnItem();
    int32_t OnMessage();
    int32_t OnEvent();
    int32_t OnSoloWork();
    int32_t OnProject();
    int32_t OnContracts();
    int32_t OnExpoBooth();
    int32_t OnPastGame();
    int32_t OnJobs();

    int32_t OnEntry(int32_t entry); // opens an entry of a paged list; back if it isn't there
    int32_t OnDearest(int32_t (*price)(int32_t entry));
    // The key that leads a cursor to its goal, and then select.
    int32_t MoveTo(int32_t now, int32_t goal, GameKey::Flag step) {
        way_ = {now, goal};
        return now == goal ? Select : step;
    }
    int32_t Once(int32_t key); // for screens that come back after each choice: the second time they are left
    bool IsIdle() const { return KikakuSigotoNow < 1; }
    int32_t Budget() const; // for one purchase
    void ChooseGame();
    int32_t ChoosePolicy(int32_t cost) const; // for a game of that cost
    std::optional<int32_t> Value(int32_t syain) const;
    static int32_t Talent(int32_t syain);
    static int32_t LeastTalent(); // of the employees
    static bool HasFreeSeat();
    static bool HasMaster(); // of a job, who can learn another one
    int32_t UsefulItem() const;
    int32_t NeededItem() const;

    Character character_;
    std::optional<Way> way_;
    int32_t watched_ = -1, patience_ = 0; // the week that has to end, and its steps left
    int32_t week_ = -1;                   // of the errands
    size_t errand_ = 0;                   // the next one
    const Errand* current_ = nullptr;     // on the way through the menu
    bool done_ = false;                   // what the errand was for
    int32_t parts_ = 0;                   // of an own console that are chosen
    int32_t console_ = 0, genre_ = 0, content_ = 0, policy_ = 0; // of the next game
    pelta::JRandom dice_{5};                                     // not the game's own
};

} // namespace game
