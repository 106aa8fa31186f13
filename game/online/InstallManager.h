#pragma once

#include <array>
#include <optional>

#include "framework/core/Types.h"
#include "game/online/BonusItem.h"

namespace game {

// Bonuses for players who have others of the maker's games. This game tells what it gives and has given; who
// grants the next bonus is the server of the players' accounts (see InstallForm) or the maker's companion
// application. Each installed game brings one. UI thread only, but for LaunchBonusFlow.
class InstallManager {
public:
    static constexpr int32_t STATE_NONE = -1, STATE_RECEIVE = 0;

    virtual ~InstallManager() = default;
    InstallManager(const InstallManager&) = delete;

    // What this game tells of itself, and whose it is.
    pelta::Bytes WriteSendData(const std::optional<pelta::String>& objId) const;

    bool EnableTodayBonus() const; // one for each day
    bool EnableBonusItemData(const BonusItem& item) const;
    virtual void ExecuteApplyBonus(BonusItem item); // gives it to the player

    // Lets the companion application look for a bonus, on a worker that waits for it. Without one, that is an
    // error.
    void LaunchBonusFlow();

    void Init(); // nothing was received yet
    // What was received so far.
    pelta::Bytes Write();
    pelta::Bytes WriteGame(); // nothing; but the client knows that it was asked for
    void Load(const pelta::Bytes& data);

protected:
    static constexpr int32_t LAYOUT_TYPE_ONEDAY_ONCE = 0;
    struct Offer {
        int32_t LayoutId = LAYOUT_TYPE_ONEDAY_ONCE; // other layouts belong to other games
        pelta::StringView BonusName = u"ﾎﾞｰﾅｽ";     // what a bonus consists of
        int32_t BonusMax = 100;
        std::vector<std::array<int32_t, 2>> BonusItemRateTable = {{0, 100}, {100, 300}};
    };
    explicit InstallManager(Offer offer) : offer_(std::move(offer)) {}

    void Provisioning(const BonusItem& item);

private:
    struct InstallDataInfo {
        int32_t gid_;
        int64_t gottenTime_;
    };
    // What the server and the stored state have in common.
    void WriteInstalled(pelta::OutputStream& stream) const;

    const Offer offer_;
    int8_t hasReceivedToday_ = 1; // 0: yes, 1: no
    int64_t lastReceivedTimeMillis_ = 0;
    int32_t state_ = STATE_NONE;
    std::vector<InstallDataInfo> installList_; // the installed games that have brought their bonus
    std::vector<BonusItem::GameAppliState> gameAppliStateList_;
};

} // namespace game
