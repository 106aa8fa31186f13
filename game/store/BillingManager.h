#pragma once

#include <array>

#include "game/store/ApplyTask.h"
#include "game/store/PurchaseRecord.h"
#include "game/store/StoreBase.h"

namespace game {

// The shop's items: which are owned, what of them the player has yet to get, and what the servers are told.
//
// Buying makes an item owned; a task then grants its effect. A consumable has to be struck off at the store
// before, and mustn't be lost or come twice if the game is killed on the way:
//
//   1. the item is marked, and all is saved
//   2. the store strikes the purchase off, and that is saved
//   3. the grant's task is saved with the game
//   4. the mark goes, and that is saved
//   5. the task runs
//
// The mark names the purchase, and so does the task. A marked item whose task a loaded game has is past the
// third step; any other marked one goes on with the second, which the store knows when it comes again. What
// was bought since then waits for its own mark. Where a player takes another device's game over, the marks of
// both devices are stored with it (Join).
//
// Whatever asks the store or a server waits for the answer and belongs on a worker.
class BillingManager : public StoreBase {
public:
    static constexpr int32_t ITEM_MAX = 1000; // ids lie below

    static BillingManager* GetInstance() { return instance_; } // none before the game's service stands

    // A row of the product table.
    struct Product {
        int32_t Id, Flags;
        pelta::StringView ProductId, Name, OtherName = {}; // in Japanese, and in all other languages
    };
    // Builds the items.
    void Init(std::span<const Product> table, pelta::StringView paymentProducts = u"payment");

    BillingItemPtr GetItem(int32_t id) const; // none: there is no such item
    BillingItemPtr GetItem(pelta::StringView productId) const override;
    const std::vector<BillingItemPtr>& GetItemListAll() const { return itemList_; }
    // Items to choose from as one: those of a series by their numbers, any other by itself.
    const std::vector<std::vector<BillingItemPtr>>& GetItemGroup() const { return itemGroup_; }
    std::vector<BillingItemPtr> GetItemList(bool game) const; // what belongs to a game, or what doesn't
    std::vector<BillingItemPtr> GetSales() const;             // what is offered now
    // Whether there is a game that tickets can go to.
    virtual bool CheckPlayingGame() const { return prepareGame_; }

    // Asks the store and the server what is owned, and with `detail` for prices too.
    void UpdateBillingItems(bool detail, bool askServer = true);
    bool IsRefreshed() const { return refreshed_; } // the store has answered since they were loaded
    // The player buys it: the store asks and charges, and the tasks run. False: it was declined. While the
    // store is busy with something else, the player can think better of it.
    bool LaunchPurchaseFlow(
        const BillingItemPtr& item, const std::function<bool()>& isWanted = [] { return true; });

    // What is to be granted or withdrawn. An equal task isn't added again, unless `force`.
    bool AddApplyTask(ApplyTaskPtr task, bool force = false);
    bool RemoveApplyTask(const ApplyTask& task);
    std::vector<ApplyTaskPtr> GetApplyTaskList(bool game) const; // what belongs to a game, or what doesn't
    // Something was bought that has to be consumed before it can be granted.
    bool CheckNextConsume() const;
    // Makes the tasks that are due, and answers whether there were any. With `notice`, the player is told of
    // each, and consumables are handed over too, unless this is the UI thread, which doesn't wait for the
    // store.
    bool RegistApplyTask(bool notice);
    // Makes the tasks that are due, and runs them.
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

    // What is saved with the player's settings, and what with each game. Without data, nothing is owned in
    // that game.
    pelta::Bytes Write() const;
    void Load(std::span<const uint8_t> data);
    // The shop's state was loaded, or something was bought since: an older copy has nothing to add.
    bool IsKnown() const { return known_; }
    // What another device has written, together with what this one has paid for. Here, nothing changes.
    pelta::Bytes Join(std::span<const uint8_t> theirs, std::span<const Product> table) const;
    pelta::Bytes WriteGame() const;
    void LoadGame(std::span<const uint8_t> data);
    // With `take`, the new game gets what was bought for games before.
    void NewGame(bool take);

protected:
    BillingManager() = default;
    virtual void ExecuteApplyTask(const ApplyTaskPtr& task);
    void ProcessIncompletePayment(const BillingItemPtr& item, const game::Purchase& purchase) override;
    void RestoreItems() override;
    bool IsHandedOver(pelta::StringView orderId) const override;

    static inline std::atomic<BillingManager*> instance_ = nullptr;
    static inline std::atomic<int32_t> telling_ = 0; // what a worker tells the server of; 0: it is idle

private:
    // What the server knows to be bought: lines of the product's id, the order's, and more.
    using Rows = std::vector<std::vector<pelta::String>>;

    void Build(std::span<const Product> table);
    void BuildGroups();
    void AddPurchases(const BillingManager& own);
    void ClearGame();
    void ReadTasks(pelta::InputStream& stream, bool game);
    void ReadMarks(pelta::InputStream& stream);

    bool HasTask(const BillingItemPtr& item, int32_t type) const;
    bool IsDue(const BillingItemPtr& item, int32_t type, bool playing) const;
    bool CanHandOver(const BillingItemPtr& item, bool playing) const;
    bool HandOver(bool playing);
    bool HandOver(const BillingItemPtr& item);
    std::shared_ptr<const game::Purchase> Mark(const BillingItemPtr& item);
    static void Settle(BillingItem& item, const game::Purchase& purchase);
    BillingItem::Marks GetMarks(const BillingItemPtr& item, bool granting) const;
    bool IsMarked(pelta::StringView orderId) const;
    void Unmark(bool saveGame);
    ApplyTaskPtr TakeTask(bool playing);
    static bool TrySave(bool all);

    void TakeTurn();
    void UpdateStates(bool askServer);
    void UpdateStates(const Rows& rows);
    Rows AskServer();
    Rows ConnectGetMarketPurchase();
    bool TakeOver(const BillingItemPtr& item, const Inventory& owned, const Rows& rows);
    bool AwaitsPayment(const BillingItem& item, const std::optional<pelta::String>& orderId) const;
    void UpdateDetails() const;
    static std::optional<std::vector<BillingItemPtr>> AskDetails(std::span<const BillingItemPtr> items);
    std::shared_ptr<const game::Purchase> Ask(const BillingItemPtr& item,
                                              const std::function<bool()>& isWanted);
    void Purchase(const BillingItemPtr& item, std::shared_ptr<const game::Purchase> purchase);
    bool PayIn(const BillingItem& item, const game::Purchase& purchase);
    std::vector<PurchaseRecord> GetUntold() const;
    void TellServer();

    std::array<BillingItemPtr, ITEM_MAX> items_; // by their ids
    std::vector<BillingItemPtr> itemList_;       // in the table's order
    std::vector<std::vector<BillingItemPtr>> itemGroup_;

    std::atomic<bool> prepareGame_ = false;   // a new game is being set up
    std::atomic<bool> confirm_ = false;       // a mark that only the saves know
    std::atomic<bool> known_ = false;         // see IsKnown
    std::atomic<bool> refreshed_ = false;     // the store has answered since the purchases were loaded
    std::atomic<bool> recoveryCheck_ = false; // the server too, or somebody is asking it
    // Somebody talks to the store. A refresh, a purchase and a hand-over count on what it told them last, and
    // never run at once.
    std::atomic<bool> busy_ = false;

    mutable std::mutex listLock_; // held for the access alone
    std::vector<ApplyTaskPtr> applyTaskList_;
    std::vector<PurchaseRecord> purchaseLog_;
};

} // namespace game
