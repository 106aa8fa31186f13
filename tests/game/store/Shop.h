#pragma once

#include <atomic>
#include <filesystem>
#include <fstream>

#include "framework/core/UiThread.h"
#include "game/saves/AppData.h"
#include "game/store/MyBilling.h"
#include "platform/engine/AppStore.h"
#include "platform/engine/Error.h"

namespace game {

// The store to try the shop with, where the player buys whatever is asked.
struct Buyer : platform::TryoutStore {
    bool Ask(const std::string&, const std::string&) override {
        onAsk();
        return buys;
    }
    std::vector<Purchase> Owned() override {
        onOwned();
        return TryoutStore::Owned();
    }
    bool Consume(const std::string& orderId) override {
        consumed++;
        onConsume(false);
        const bool struck = TryoutStore::Consume(orderId);
        onConsume(true);
        return struck;
    }
    std::vector<std::string> Details(const std::vector<std::string>& ids) override {
        asked.push_back(ids.size());
        if (ids.size() > most) {
            throw platform::Error("too many");
        }
        return TryoutStore::Details(ids);
    }

    bool buys = true;
    std::function<void()> onOwned = [] {}, onAsk = [] {};
    std::function<void(bool struck)> onConsume = [](bool) {}; // before, and after
    std::atomic<int> consumed = 0;
    std::vector<size_t> asked;
    size_t most = 20;
};

// A shop in which each ticket leaves its mark in the running game's save, and no report has to be read first.
struct TicketShop : MyBilling {
    void ExecuteApplyTask(const ApplyTaskPtr& task) override { BillingManager::ExecuteApplyTask(task); }
    bool CheckPlayingGame() const override {
        return pelta::UiThread::Run([] { return AppData::GetInstance().save_.has_value(); });
    }
    void Provisioning(const ApplyTaskPtr& task) override {
        if (task->GetProvisionType() == TICKET_PRODUCT) {
            AppData::GetInstance().save_->strs[0] += u"*";
        }
        MyBilling::Provisioning(task);
    }
    // Until the server has heard of what was bought.
    static void WaitForServer() {
        pelta::UiThread::Wait([] { return telling_ == 0 || pelta::JThread::IsAborted(); }, 1, 0);
    }
    static size_t Tickets() { return AppData::GetInstance().save_->strs[0].size(); }
    static constexpr int32_t TICKET = 10;
};

// Configures a store on the device.
inline void OpenStore(const std::filesystem::path& home) {
    std::filesystem::create_directories(home / "data");
    std::ofstream(home / "data/store.json") << R"({"products": {
        "ad_off_case0": {"price": "¥600", "title": "広告OFF", "description": "静か\nです"},
        "ticket_1_case0": {"price": "¥120", "title": "チケット"},
        "ticket_10_case0_00": {"price": "¥1,000", "title": "チケット10枚"},
        "ticket_10_case0_01": {"price": "¥1,000", "title": "チケット10枚"}}})";
}

} // namespace game
