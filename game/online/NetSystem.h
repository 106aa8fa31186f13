#pragma once

#include "game/online/ScoreScripts.h"

namespace game {

// The maker's old servers, from before the client (PeltaBase).
class NetSystem : public ScoreScripts {
public:
    // Settings: hosts with a "/" at their ends, and a page. Without its host, an address is empty.
    static inline pelta::String SOURCE_SERVER, SAVE_SERVER, VERSION_PAGE;
    static inline pelta::String HIDDEN_FOLDER = u"R5wnQe2b"; // on both

    static NetSystem& GetInstance();

    // Makes the addresses below, which are empty before.
    void SetUp(int32_t pid, int32_t appVer);
    int32_t PID = -99, APP_VER = -99;
    pelta::String PLATFROM_NAME;           // the device's model
    pelta::String URL, HOST;               // where the game was once loaded from
    pelta::String SITE_URL, VERSIONUP_URL; // pages for the player
    pelta::String SP_OUT_URL;              // takes saves

    static pelta::String GetSourceURL();
    static pelta::String GetSiteURL();
    static pelta::String GetVersionURL() { return VERSION_PAGE; }
    pelta::String GetSpInOutUrl() const;
    static pelta::String GetMarketURL() { return u"market://details?id=main"; }
    static pelta::String GetHttpErrorText(); // for the player

    // The last of the scores that the server has.
    int32_t UpdateScoreFromNetwork() const;
    static int32_t ReadScore(pelta::StringView reply);

    // Trimmed pieces: one more than there are separators.
    static std::vector<pelta::String> Split(pelta::StringView text, pelta::StringView sep);
    static pelta::String CommaSeparate(int64_t value);

private:
    NetSystem() = default;
};

} // namespace game
