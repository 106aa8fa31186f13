#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

namespace platform {

// The device's store, in which players buy what the application offers.
class AppStore {
public:
    // A consumable can be bought again once the last one was struck off, anything else once.
    enum class Kind { Consumable, OneOff, Subscription };
    struct Product {
        std::string id;
        Kind kind = Kind::OneOff;
    };
    // A purchase as the store wrote it: a flat JSON, and what proves it.
    struct Purchase {
        std::string json, signature;
    };
    // Runs something on the thread of the frame loop, to which the store's window belongs, and waits for it.
    using OnFrameLoop = std::function<void(const std::function<void()>& window)>;

    // None on a device without a store.
    static std::shared_ptr<AppStore> Find();
    // Tests have stores of their own.
    static void Set(std::shared_ptr<AppStore> store);

    virtual ~AppStore() = default;

    // Returns at once.
    virtual void Connect(std::vector<Product> products, OnFrameLoop onFrameLoop) = 0;

    // What follows waits for the store, on a worker, and throws Error while it can't be reached.

    // Purchases that are paid for and not struck off.
    virtual std::vector<Purchase> Owned() = 0;
    // Prices and texts of the products, each a flat JSON. A product that the store doesn't know is missing.
    virtual std::vector<std::string> Details(const std::vector<std::string>& ids) = 0;
    // Asks the user and charges; none when that was declined, or it's owned already.
    virtual std::optional<Purchase> Buy(const std::string& id) = 0;
    // Strikes a purchase off. True also when that was done before.
    virtual bool Consume(const std::string& orderId) = 0;
};

// A store for trying the shop, which asks like any other and charges nothing. It is there when, as the
// program starts, the application's folder (PersistentDataPath) holds "store.json":
//
//   {"products": {"ad_off_case0": {"price": "¥600", "title": "広告OFF", "description": "..."}, ...}}
//
// The shop stays closed while one of its products is missing there. What was bought lies beside it, in
// "purchases.json"; without that file, nothing was.
class TryoutStore : public AppStore {
public:
    static bool IsConfigured();

    void Connect(std::vector<Product> products, OnFrameLoop onFrameLoop) override;
    std::vector<Purchase> Owned() override;
    std::vector<std::string> Details(const std::vector<std::string>& ids) override;
    std::optional<Purchase> Buy(const std::string& id) override;
    bool Consume(const std::string& orderId) override;

protected:
    // Shows the window; true: the user buys it.
    virtual bool Ask(const std::string& title, const std::string& price);

private:
    bool IsOwned(const std::string& id) const;

    std::mutex lock_; // guards the files; not held while the user is asked
    OnFrameLoop onFrameLoop_;
};

} // namespace platform
