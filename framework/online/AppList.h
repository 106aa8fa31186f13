#pragma once

#include <mutex>
#include <optional>
#include <span>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

// One of the maker's applications.
struct GameAppli {
    int32_t Pid = 0;
    String Language; // "ja", "en"; empty: all
    String Name;
    String AndPkg;
    int32_t AndPrice = 0, AndDate = -1;
    String IOSPkg, IOSId;
    int32_t IOSPrice = 0, IOSDate = -1;

    bool IsReleaseAndroid() const { return AndDate != -1; }
    bool IsReleaseIOS() const { return IOSDate != -1; }
};

// The maker's applications: the newest list of those that were packaged and downloaded. Any thread may ask.
class AppList {
public:
    // On request only applications in the player's language, and those that this build's store has.
    std::vector<GameAppli> GetAppList(bool languageOnly, bool releaseOnly);

protected:
    void LoadAppList();
    // Asks the server for a newer list, and stores it.
    void UpdateAppList();

private:
    struct Version {
        int32_t Date = -1; // a newer list has a higher one
        std::vector<GameAppli> Applis;
    };
    static Version Parse(std::span<const uint8_t> data);
    static std::optional<Bytes> ConnectAppList(int32_t localFileDate);
    void Take(Version version);

    std::mutex lock_;
    std::vector<GameAppli> appList_;
    int32_t appListDate_ = 0;
};

} // namespace pelta
