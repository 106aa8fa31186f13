#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {
class Image;
}

namespace game {

// One player, as the others see them.
struct UserRecord {
    int32_t rank = 0;
    int32_t friendId = 0, number = 0; // whose row of the server's table it is, and which
    int32_t visitor = 0;              // how many have visited
    pelta::String innName;
    int32_t year = 0, month = 0, week = 0; // how far the game is, counted from 0
    int64_t money = 0;                     // in 円
    pelta::String country, name;
    std::shared_ptr<pelta::Image> image; // none: there is no such picture
};

// What is shown of the player, and the saved game that others then visit.
struct OwnEntry {
    UserRecord User;
    pelta::Bytes Picture, Game;
};

// What a screen of other players asks the server for, on a worker. The screen reads the result afterwards.
struct MatchJob {
    static constexpr int32_t USER_MAX = 3, TOPRANK_MAX = 7; // players in the list, and at the top

    // Players whose game is about as old as this one; the most visited ones and the own place; a visit.
    enum Type { THTYPE_MATCHING, THTYPE_RANKING, THTYPE_DOWNLOAD };

    void Run();

    Type threadType;
    int32_t year = 0;                    // of the own game, as UserRecord counts it
    UserRecord dlUser = {};              // who is visited
    std::optional<OwnEntry> upload = {}; // published before all else

    bool uploaded = false;
    std::vector<UserRecord> userList = {}, self = {}; // of a ranking, the top and the own place
    pelta::Bytes game = {};                           // of whom was visited

private:
    static void Publish(const OwnEntry& entry);
    void FindUsers();
    void FindRanking();
    void Visit();
};

} // namespace game
