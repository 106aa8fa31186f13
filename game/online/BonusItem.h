#pragma once

#include <vector>

#include "framework/core/Text.h"

namespace pelta {
class InputStream;
class OutputStream;
} // namespace pelta

namespace game {

// A bonus that another of the maker's games gives this one's player.
struct BonusItem {
    // One of the player's other games.
    struct GameAppliState {
        int32_t gid_;
        int32_t flag_; // 1: its own bonus was received
    };

    int32_t gid_ = 0;
    int32_t bonusValue_ = 0;
    int64_t receivedTimeMillis_ = 0;
    int32_t state_ = 0;          // see InstallManager
    int32_t installDataGid_ = 0; // the installed game that it is for
    std::vector<GameAppliState> gameAppliStateList_;

    static BonusItem Read(const pelta::Bytes& data);
    static BonusItem Unpack(pelta::StringView text); // as another application hands it over

    void ClampBonusValue(int32_t max) { bonusValue_ = std::min(bonusValue_, max); }

    static void WriteGames(pelta::OutputStream& stream, const std::vector<GameAppliState>& games);
    static std::vector<GameAppliState> ReadGames(pelta::InputStream& stream);
};

} // namespace game
