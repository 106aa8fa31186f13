#pragma once

#include <span>

#include "framework/storage/Property.h"

namespace game {

// The player's records: the system record, the manual and the automatic game, and copies of all three as an
// older version left them.
struct SaveStore {
    static constexpr int32_t SYSTEM = 0, MANUAL = 1, AUTOMATIC = 2, OLD = 3, RECORDS = 6;
    // Blobs of a record: its block, and what the shop has to do with it, which older records lack.
    static constexpr int32_t BLOCK = 0, SHOP = 1;
    // The long number of a game's record: when the company was founded, which tells it from others of its
    // name. Companies of older versions have 0 for good.
    static constexpr int32_t FOUNDED = 0;

    static pelta::Property NewSystemRecord(); // the settings of the first start
    static pelta::Property NewGameRecord();

    // Makes the store whole, whatever a start before this one was stopped at: records that are missing are
    // added, and those of the older version are copied aside and brought into today's form. False: nothing
    // was ever saved.
    static bool Prepare();
    // A game's block is empty when there is no game. A damaged record is an IllegalFileException.
    static pelta::Property ReadGame(int32_t record);
    // The content of a stored record, in today's form whatever version has written it.
    static pelta::Property Read(int32_t record, std::span<const uint8_t> stored);
    static void Write(int32_t record, const pelta::Property& content);

private:
    static bool IsOld(std::span<const uint8_t> content);
    static void Upgrade(int32_t record);
};

} // namespace game
