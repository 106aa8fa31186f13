#pragma once

#include "framework/core/JThread.h"
#include "framework/core/Upcall.h"
#include "game/store/BillingManager.h"

namespace game {

// The game's own store: no ads, and tickets.
class MyBilling : public BillingManager {
public:
    static constexpr int32_t ITEM_AD_OFF = 0;                      // the item that removes the ads
    static constexpr pelta::StringView TICKET_PRODUCT = u"ticket"; // what tickets grant, see BillingItem

    static MyBilling& GetInstance();

    // The game's screens tell the player of a grant, which is made when that message is closed.
    static inline pelta::Upcall<void(const ApplyTaskPtr&)> Report;
    // Who has bought off the ads may turn the screen, which otherwise stays as it is held.
    static inline pelta::Upcall<void(bool)> FreeScreen = +[](bool) {};

    // The products, with their names in the player's language.
    static std::vector<Product> GetBillingTable();
    // Builds the items, once the game's service stands.
    void Init() { BillingManager::Init(GetBillingTable()); }

    // As a game begins: with what its save holds of the shop, or nothing for a new one.
    void OpenGame(const std::optional<pelta::Bytes>& saved);
    // Grants what was still open when the game was left or killed; as the title and a game open. With
    // `notice`, the player is told. What was paid for at that very moment only the store knows, which a
    // worker asks once in a run.
    void GrantOpen(bool notice = false);
    // Waits for the store, and grants what it says is owned. Without an answer, all stays as it was.
    void AskStore();

    bool CheckPlayingGame() const override;
    void Provisioning(const ApplyTaskPtr& task) override;
    void Cancel(const ApplyTaskPtr& task) override;

protected:
    MyBilling() { instance_ = this; }
    // What the player is told of is granted when its report is closed.
    void ExecuteApplyTask(const ApplyTaskPtr& task) override;

    static inline pelta::JThread asking_; // that worker
};

} // namespace game
