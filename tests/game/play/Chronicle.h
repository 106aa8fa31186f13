#pragma once

#include <map>

#include "game/state/AwardState.h"
#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "game/state/ConsoleState.h"
#include "game/state/ContractState.h"
#include "game/state/CursorState.h"
#include "game/state/ExpoState.h"
#include "game/state/FanState.h"
#include "game/state/FlowState.h"
#include "game/state/GameState.h"
#include "game/state/GenreState.h"
#include "game/state/HiringState.h"
#include "game/state/ProjectState.h"
#include "game/state/StaffState.h"

namespace game {

// Writes down what a player would remember of a company: a line for what happens once, and for each year its
// accounts, its people, and how often the player was told of what happens again and again. The words of
// talks, and the pages that they fill, leave no trace here.
class Chronicle : AwardState,
                  ClockState,
                  CompanyState,
                  ConsoleState,
                  ContractState,
                  CursorState,
                  ExpoState,
                  FanState,
                  FlowState,
                  GameState,
                  GenreState,
                  HiringState,
                  ProjectState,
                  StaffState {
public:
    Chronicle() { writer_ = this; }
    ~Chronicle() { writer_ = nullptr; }
    Chronicle(const Chronicle&) = delete;

    void Look(); // after each frame
    std::string End();

    // An event joins the queue; the linker leads each of them through here.
    static void Hear(int32_t event, int32_t argument, int32_t argument2);

private:
    template <class... Parts> void Note(const Parts&... parts) {
        text_ += pelta::Text(u"  ", Month(), u"月", Week(), u"週 ", parts..., u"\n");
    }
    template <class... Parts> void Sum(const Parts&... parts) {
        text_ += pelta::Text(u"    ", parts..., u"\n");
    }
    void NoteEvent(int32_t event, int32_t argument, int32_t argument2);
    void NoteContract(pelta::StringView outcome);
    void NoteOffer();
    void NoteWeek();
    void NoteConsoles();
    void NoteGames();
    void SumUpYear();
    void SumUpAccounts();
    void SumUpStaff();

    static inline Chronicle* writer_ = nullptr;

    pelta::String text_ = u"Year 1\n";
    int32_t noted_ = -1; // the last week
    // What was so when it was last noted. Nothing is said of what hasn't changed.
    struct {
        Ints<30> Consoles = HardEnabled, Licences = HardLicenseHave;
        Ints<24> Genres = ZyanruEnabled;
        Ints<96> Contents = NaiyoEnabled, Staff = SyainEnabled;
        Ints<32> Games = GameEnabled;
        Ints<5> Prizes = TaisyoZyusyoMax;
        int32_t Office = KaishaOffice, OwnConsoles = KaishaHardMax;
        std::vector<pelta::String> People;
        std::pair<int32_t, int32_t> Choice;
    } known_;
    bool applicants_ = false;              // some are still to be seen
    std::pair<int32_t, int32_t> choice_;   // of consoles and of predecessors, when a game was last planned
    std::vector<pelta::String> contracts_; // of this year
    std::map<int32_t, int32_t> told_;      // how often this year, by event
};

} // namespace game
