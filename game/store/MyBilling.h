#pragma once

#include "game/store/BillingManager.h"

namespace game {

// The game's own store: no ads, and tickets.
class MyBilling : public BillingManager {
public:
    static constexpr int32_t ITEM_AD_OFF = 0;                      // the item that removes the ads
    static constexpr pelta::StringView TICKET_PRODUCT = u"ticket"; // what tickets grant, see BillingItem

    static MyBilling& GetInstance();

    // The products, with their names in the player's language.
    static std::vector<Product> GetBillingTable();
    // Builds the items, once the game's service stands.
    void Init() { BillingManager::Init(GetBillingTable()); }

    bool CheckPlayingGame() const override;
    void Provisioning(const ApplyTaskPtr& task) override;
    void Cancel(const ApplyTaskPtr& task) override;

protected:
    void ExecuteApplyTask(const ApplyTaskPtr& task) override;

private:
    MyBilling() { instance_ = this; }
};

} // namespace game
