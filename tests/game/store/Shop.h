#pragma once

#include <fstream>

#include "framework/storage/RecordStore.h"
#include "game/online/PeltaService.h"
#include "game/state/AppData.h"
#include "game/state/SaveStore.h"
#include "game/store/MyBilling.h"
#include "platform/engine/AppStore.h"
#include "tests/shared/TemporaryHome.h"

namespace game {

// The store to try the shop with, where the player buys whatever is asked.
struct Buyer : platform::TryoutStore {
    bool Ask(const std::string&, const std::string&) override { return buys; }
    bool buys = true;
};

// A shop in which each ticket leaves its mark in the running game's save.
struct TicketShop : MyBilling {
    bool CheckPlayingGame() const override { return AppData::GetInstance().save_.has_value(); }
    void Provisioning(const ApplyTaskPtr& task) override {
        if (task->GetProvisionType() == TICKET_PRODUCT) {
            AppData::GetInstance().save_->strs[0] += u"*";
        }
        MyBilling::Provisioning(task);
    }
    static size_t Tickets() { return AppData::GetInstance().save_->strs[0].size(); }
};

// A device with a configured store.
class ShopTest : public platform::HomeTest {
protected:
    static constexpr int32_t AD_OFF = MyBilling::ITEM_AD_OFF, TICKET = 10;

    ShopTest() {
        std::filesystem::create_directories(home / "data");
        std::ofstream(home / "data/store.json") << R"({"products": {
            "ad_off_case0": {"price": "¥600", "title": "広告OFF", "description": "静か\\nです"},
            "ticket_1_case0": {"price": "¥120", "title": "チケット"},
            "ticket_10_case0_00": {"price": "¥1,000", "title": "チケット10枚"}}})";
    }
};

} // namespace game
