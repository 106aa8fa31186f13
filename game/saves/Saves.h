#pragma once

#include <span>

#include "framework/storage/Property.h"
#include "game/state/RecordState.h"

namespace game {

// Saving and loading, as the screens and the calendar ask for it. A save that storage refuses is said, and
// the game goes on.
struct Saves : RecordState {
    static constexpr int32_t MANUAL = 1, AUTOMATIC = 2; // the two saves

    // After the start: what the title offers is what can be loaded, whatever the last run ended in.
    static void LookForGames();
    // A save that is there, and can't be read or is damaged. The next one is stored in its place, but it
    // stays beside the records.
    static bool IsUnreadable(int32_t save) { return unreadable_[save - MANUAL]; }
    static bool HasUnreadable() { return IsUnreadable(MANUAL) || IsUnreadable(AUTOMATIC); }
    static bool Exists(int32_t save) {
        return (save == MANUAL ? KirokuLoadGame : KirokuLoadAuto) == 1 || IsUnreadable(save);
    }
    // On the title, before the player decides about a save that couldn't be read: the disk may be back.
    static void LookAgain();
    // Whether the suspended game has something that the player's own save hasn't; in doubt it has. The game
    // that is played next replaces it.
    static bool IsSuspendedAhead();
    // Whether the player's own save holds what the running game hasn't: another company, or a later week.
    static bool IsOwnSaveAhead();

    // The system record with all that lasts from game to game.
    static void LoadSystemData();
    static void SaveSystemData();

    // False: it's damaged, and the game in memory stays as it was. The caller shows the office.
    static bool GameLoad(int32_t save);
    // Plays another player's game, given as a record. Nothing of it is stored, and no record counts, until a
    // game of the player's own begins or is loaded. A damaged record is an error, and the old game stays.
    static void Visit(std::span<const uint8_t> record);
    // The player's own save, whatever it replaces. A message says how it went.
    static void GameSave();
    static void AutoSave(); // at the end of each week
    // Writes the game as it stands, with its summary and the system record. What fails is the caller's
    // matter.
    static void Store(int32_t save);
    // What a screen or an event still has to do isn't part of a save.
    static bool IsOfficeIdle();
    // A game is being played, and a load loses nothing but a menu, which can be opened again.
    static bool CanBeSuspended();
    // When the player has decided something, and when the program ends: what was done since the week began
    // isn't lost.
    static void Suspend();
    // The same before the player is asked whether to end it, and can still make room on the disk. False:
    // storage refuses the game, and what was played would be lost.
    static bool TrySuspend();

    // Notes the best-selling game and the richest company there ever were.
    static void HiScoreSave();
    // Stores all that lasts from game to game. What storage refuses now comes with the next save.
    static void KeepRecords();

private:
    static void LookFor(int32_t save);
    static void StoreGame(int32_t save);
    static bool Keep(int32_t save);
    static bool UpdateRecords();
    static void Summarize(int32_t save, const pelta::Property& record, pelta::StringView company, int32_t day,
                          int64_t money);
    static constexpr int32_t Never = -1;
    // The month in which the player was last told that storage refuses the automatic save.
    static inline constinit int32_t refusedMonth_ = Never;
    static inline constinit pelta::Table<bool, 2> unreadable_{};
    static inline constinit int64_t ownFounded_ = 0; // as SaveStore::FOUNDED, of the player's own save
};

} // namespace game
