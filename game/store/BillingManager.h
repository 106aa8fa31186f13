#pragma once

#include <array>
#include <thread>

#include "game/store/ApplyTask.h"
#include "game/store/PurchaseRecord.h"
#include "game/store/StoreBase.h"

namespace game {

// The shop's items: which are owned, what of them the player has yet to get, and what the servers are told.
//
// Buying makes an item owned; a task then grants its effect, after a consumable one was struck off at the
// store. Whatever asks the store or a server waits for the answer and belongs on a worker.
class BillingManager : public StoreBase {
public:
    static BillingManager* GetInstance() { return instance_; } // none before the game's service stands

    // A row of the product table.
    struct Product {
        int32_t Id, Flags;
        pelta::StringView ProductId;
        pelta::String Name;
    };
    // Builds the items.
    void Init(std::span<const Product> table, pelta::StringView paymentProducts = u"payment");

    BillingItemPtr GetItem(int32_t id) const; // none: there is no such item
    BillingItemPtr GetItem(pelta::StringView productId) const;
    const std::vector<BillingItemPtr>& GetItemListAll() const { return itemList_; }
    // Items to choose from as one: those of a series by their numbers, any other by itself.
    const std::vector<std::vector<BillingItemPtr>>& GetItemGroup() const { return itemGroup_; }
    std::vector<BillingItemPtr> GetItemList(bool game) const; // what belongs to a game, or what doesn't
    std::vector<BillingItemPtr> GetSales() const;             // what is offered now
    // Whether there is a game that tickets can go to.
    virtual bool CheckPlayingGame() const { return prepareGame_; }

    // Asks the store and the server what is owned, and with `detail` for prices too.
    void UpdateBillingItems(bool detail, bool askServer = true);
    // The player buys it: the store asks and charges, and the tasks run. False: it was declined.
    bool LaunchPurchaseFlow(const BillingItemPtr& item);

    // What is to be granted or withdrawn. An equal task isn't added again, unless `force`.
    bool AddApplyTask(ApplyTaskPtr task, bool force = false);
    bool RemoveApplyTask(const ApplyTask& task);
    std::vector<ApplyTaskPtr> GetApplyTaskList(bool game) const;
    // Something was bought that has to be consumed before it can be granted.
    bool CheckNextConsume() const;
    // Makes the tasks that are due; with `notice`, after consuming what has to be. Answers whether there were
    // any. RegistApplyTask alone leaves them to be run later.
    bool RegistApplyTask(bool notice);
    void UpdateApplyTask(bool notice);
    // Grants a task's effect, and withdraws it.
    virtual void Provisioning(const ApplyTaskPtr& task);
    virtual void Cancel(const ApplyTaskPtr& task);

    // The purchases so far.
    void AddPurchaseLog(pelta::StringView productId, int32_t state, const game::Purchase* purchase);
    std::vector<PurchaseRecord> GetPurchaseLog() const;
    void ClearPurchaseLog();
    // Tells the server what it hasn't heard of yet. A failure is an error, and the next call tells it.
    void ConnectRegistMarketPurchase();
    // What the server knows to be bought: lines of the product's id and the order's, and more. None where it
    // can't be asked.
    std::optional<std::vector<std::vector<pelta::String>>> ConnectGetMarketPurchase();

    // What is saved with the player's settings, and what with each game. Without data, nothing is owned in
    // that game.
    pelta::Bytes Write() const;
    void Load(std::span<const uint8_t> data);
    pelta::Bytes WriteGame() const;
    void LoadGame(std::span<const uint8_t> data);
    // With `take`, the new game gets what was bought for games before.
    void NewGame(bool take);

protected:
    BillingManager() = default;
    virtual void ExecuteApplyTask(const ApplyTaskPtr& task);

    static inline std::atomic<BillingManager*> instance_ = nullptr;

private:
    std::array<BillingItemPtr, 1000> items_; // by their ids
    std::vector<BillingItemPtr> itemList_;   // in the table's order
    std::vector<std::vector<BillingItemPtr>> itemGroup_;
    std::atomic<bool> prepareGame_ = false; // a new game is being set up
};

} // namespace game
