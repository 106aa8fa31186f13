/*
 * Keeps the one store that the process uses, and implements a store for trying purchases on two
 * JSON files. Offers are read from the configuration at each request; orders are read whole,
 * changed and written back whole, so the files are the only record. A purchase runs from the offer
 * through the check for an open order and the question on the frame loop to a new order, which
 * counts as owned until it is consumed. Connect has to come before Buy, because the question needs
 * the function that it stores. One lock guards the choice of the store, another the orders.
 */
#include "platform/engine/AppStore.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "platform/engine/Clock.h"
#include "platform/engine/Dialogs.h"
#include "platform/engine/Error.h"
#include "platform/engine/Files.h"
#include "platform/engine/Folders.h"

namespace platform {
namespace {

using Json = nlohmann::ordered_json;

// Guards the pointer below, not the store that it leads to.
std::mutex storeLock;
std::shared_ptr<AppStore> current;

std::filesystem::path Configuration() {
    return PersistentDataPath() / "store.json";
}

std::filesystem::path Orders() {
    return PersistentDataPath() / "purchases.json";
}

// Whether lists and objects lie in each other deeper than a store's: those would fill the stack. The parser's
// own callback would tell, but with it, each object takes longer than the one before.
bool IsDeep(std::span<const uint8_t> json) {
    // The loop stops as soon as a ninth level opens. A list of orders needs three: the list, the
    // order and its purchase.
    constexpr int Deepest = 8;
    int depth = 0;
    bool inText = false;
    for (size_t i = 0; i < json.size() && depth <= Deepest; i++) {
        const char c = char(json[i]);
        // Brackets within a text don't count, so the quotes are followed too.
        if (c == '"') {
            inText = !inText;
        } else if (inText) {
            // Skips the character after a backslash. Otherwise the escaped quote in "a\"[" would
            // end the text, and the bracket would count as a level.
            i += c == '\\';
        } else {
            depth += c == '[' || c == '{' ? 1 : c == ']' || c == '}' ? -1 : 0;
        }
    }
    return depth > Deepest;
}

// No bytes give null, which is not an error. Content that is nested too deep, can't be parsed or
// is a bare value such as 5 throws. The depth is checked first, since the parse itself would be
// what fills the stack.
Json Read(const std::filesystem::path& file) {
    const auto bytes = ReadWholeFile(file, LargestRecord);
    Json content = bytes && !IsDeep(*bytes) ? Json::parse(*bytes, nullptr, false) : Json();
    if (bytes && !content.is_structured()) {
        throw Error(file.filename().string() + " is damaged");
    }
    return content;
}

// What the store says of a product; none when it doesn't know it.
Json Offer(const std::string& id) {
    // An unknown product gives null, so callers test for an object before they use it.
    return Read(Configuration()).value("products", Json::object()).value(id, Json());
}

// The orders, oldest first: {"purchase": ..., "consumed": false}.
Json ReadOrders() {
    // Without a file, callers still get a list that they can count and append to.
    Json orders = Read(Orders());
    return orders.is_null() ? Json::array() : orders;
}

void Write(const Json& orders) {
    const std::string text = orders.dump(1);
    ReplaceFile(Orders(), {reinterpret_cast<const uint8_t*>(text.data()), text.size()}, LargestRecord);
}

bool IsOpen(const Json& order) {
    return !order.at("consumed").get<bool>();
}

// Only the inner purchase goes out; the "consumed" mark stays in the file.
AppStore::Purchase ToPurchase(const Json& order) {
    return {order.at("purchase").dump(), "tryout"};
}

} // namespace

// The lock spans the test and the making, so two threads can't each make a store. While there is
// none, each call looks for the configuration again; one that was found is kept.
std::shared_ptr<AppStore> AppStore::Find() {
    std::lock_guard guard(storeLock);
    if (!current && TryoutStore::IsConfigured()) {
        current = std::make_shared<TryoutStore>();
    }
    return current;
}

// After null is set, the next Find looks for the configuration again.
void AppStore::Set(std::shared_ptr<AppStore> store) {
    std::lock_guard guard(storeLock);
    current = std::move(store);
}

bool TryoutStore::IsConfigured() {
    return FileExists(Configuration());
}

// The list of products is not used, since the offers come from the configuration.
void TryoutStore::Connect(std::vector<Product>, OnFrameLoop onFrameLoop) {
    onFrameLoop_ = std::move(onFrameLoop);
}

std::vector<AppStore::Purchase> TryoutStore::Owned() {
    std::lock_guard guard(lock_);
    std::vector<Purchase> owned;
    for (const Json& order : ReadOrders()) {
        if (IsOpen(order)) {
            owned.push_back(ToPurchase(order));
        }
    }
    return owned;
}

// Unknown products are left out, so the result can be shorter than the ids and has to be matched
// by "productId", not by position.
std::vector<std::string> TryoutStore::Details(const std::vector<std::string>& ids) {
    std::vector<std::string> details;
    for (const std::string& id : ids) {
        Json offer = Offer(id);
        if (offer.is_object()) {
            offer["productId"] = id;
            offer["type"] = "inapp";
            details.push_back(offer.dump());
        }
    }
    return details;
}

// The caller must hold lock_. It isn't taken here, because a std::mutex can't be locked twice by
// one thread.
bool TryoutStore::IsOwned(const std::string& id) const {
    const Json orders = ReadOrders();
    return std::ranges::any_of(orders, [&](const Json& order) {
        return IsOpen(order) && order.at("purchase").at("productId") == id;
    });
}

std::optional<AppStore::Purchase> TryoutStore::Buy(const std::string& id) {
    const Json offer = Offer(id);
    // Holds the lock for this check alone, so that it is free again while the user is asked.
    const auto owned = [&] {
        std::lock_guard guard(lock_);
        return IsOwned(id);
    };
    // The order matters: the user is asked only about a product that is known and not owned.
    if (!offer.is_object() || owned() || !Ask(offer.value("title", id), offer.value("price", ""))) {
        return std::nullopt;
    }
    std::lock_guard guard(lock_);
    // Read again after the question, because the file may have changed while the window was open.
    Json orders = ReadOrders();
    // Applications know their orders by these numbers, also those that are deleted here.
    const int64_t now = Clock::UnixMillis();
    // Consumed orders stay in the list and count too, so two purchases in the same millisecond
    // still differ. With two orders there, it ends in "-3".
    const std::string number = std::to_string(now) + "-" + std::to_string(orders.size() + 1);
    orders.push_back({{"purchase",
                       {{"orderId", "TRYOUT-" + number},
                        {"productId", id},
                        {"purchaseTime", now},
                        {"purchaseState", 0},
                        {"purchaseToken", "token-" + number}}},
                      {"consumed", false}});
    Write(orders);
    return ToPurchase(orders.back());
}

bool TryoutStore::Ask(const std::string& title, const std::string& price) {
    constexpr int Cancel = 0, Buy = 1;
    int answer = Cancel;
    // The window writes into a local variable by reference, which works only because onFrameLoop_
    // waits until it is done.
    onFrameLoop_([&] {
        answer = ShowDialog({"テストストア / Test store",
                             title + "  " + price + "\n\n料金はかかりません。\nThis charges nothing.",
                             {"キャンセル / Cancel", "購入 / Buy"},
                             Cancel});
    });
    return answer == Buy;
}

bool TryoutStore::Consume(const std::string& orderId) {
    std::lock_guard guard(lock_);
    Json orders = ReadOrders();
    const auto order = std::ranges::find_if(
        orders, [&](const Json& each) { return each.at("purchase").at("orderId") == orderId; });
    // Only an order that was never made gives false. One that is consumed already gives true, and
    // the file isn't written again.
    if (order == orders.end()) {
        return false;
    }
    if (IsOpen(*order)) {
        (*order)["consumed"] = true;
        Write(orders);
    }
    return true;
}

} // namespace platform
