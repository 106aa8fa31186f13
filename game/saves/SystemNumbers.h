#pragma once

#include <cstdint>
#include <utility>

namespace game {

// The numbers of the system record: the player's settings, and what else lasts from game to game. Stored
// records know them by their places, so a new one goes to the end. It begins with its first value in older
// records, too. Numbers without a comment are only kept: the game has no use for them any more.
struct SystemNumbers {
    enum Number : int32_t {
        SYSSAVEI_VER,
        SYSSAVEI_FLAG,
        SYSSAVEI_PUSH_INTRO_CNT,
        SYSSAVEI_BGM_LEVEL,
        SYSSAVEI_SE_LEVEL,
        SYSSAVEI_UNUSED,
        SYSSAVEI_SAVE1_DATE,
        SYSSAVEI_SAVE2_DATE,
        SYSSAVEI_AUTO1_DATE,
        SYSSAVEI_AUTO2_DATE,
        SYSSAVEI_CURRENT_SAVE,
        SYSSAVEI_SCREEN_ORIENTATION, // -1: as the device is held
        SYSSAVEI_CURRENCY,           // in which amounts are shown
        SYSSAVEI_PADMODE,            // GamePad::MODE_FULL or MODE_PLAIN
        SYSSAVEI_QUALITY,            // 1: drawing comes before speed
        SYSSAVEI_CM_CLICK,
        SYSSAVEI_CM_VERSION,
        SYSSAVEI_PELTAKUN_TWITTED, // 1: the player has shared a picture
        SYSSAVEI_REVIEW,           // of the game by the player; 1: to be asked for, 2: done
        SYSSAVEI_REVIEW_DUMMY,
        SYSSAVEI_END
    };

    // The numbers at the first start; all others are 0. Those of the volumes aren't heard: what counts is
    // RecordState::SoundVolume, which begins with 3.
    static constexpr std::pair<Number, int32_t> FIRST_VALUES[] = {
        {SYSSAVEI_VER, 254},       {SYSSAVEI_BGM_LEVEL, 5},           {SYSSAVEI_SE_LEVEL, 5},
        {SYSSAVEI_SAVE1_DATE, -1}, {SYSSAVEI_SAVE2_DATE, -1},         {SYSSAVEI_AUTO1_DATE, -1},
        {SYSSAVEI_AUTO2_DATE, -1}, {SYSSAVEI_SCREEN_ORIENTATION, -1}, {SYSSAVEI_PADMODE, 1},
    };
};

} // namespace game
