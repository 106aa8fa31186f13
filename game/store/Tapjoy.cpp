/*
 * Keeps a balance in the device's preferences and logs what is asked of it. AddBalance and
 * SubBalance call Init first, which reads the stored balance once, and then go through Store, so
 * that memory and preferences change together. Show only marks the offer state as failed and
 * returns false.
 */
#include "game/store/Tapjoy.h"

#include <algorithm>

#include "framework/core/JString.h"
#include "framework/core/Log.h"
#include "platform/engine/Preferences.h"

namespace game {

using namespace pelta;

Tapjoy::Tapjoy(const Name& offerwallName, const Name& movieName, bool log) : log_(log) {
    instance_ = this;
    Print(Text(u"[Tapjoy] Create(", offerwallName.value_or(u"null"), u",", movieName.value_or(u"null"),
               u")    movieOnly_:", JString::ValueOf(!offerwallName && movieName)));
}

Tapjoy::~Tapjoy() {
    // A newer object may have taken the place already; only the registered one clears it.
    instance_ = instance_ == this ? nullptr : instance_;
}

void Tapjoy::Init() {
    if (std::exchange(initialize_, true)) {
        return;
    }
    Print(u"[Tapjoy] Init");
    balance_ = platform::Preferences::GetInt(ToUtf8(PREFS_KEY));
    Print(Text(u"[Tapjoy] Init_balance:", balance_));
}

void Tapjoy::Quit() const {
    if (initialize_) {
        Print(u"[Tapjoy] Quit");
    }
}

void Tapjoy::CallBalance() {
    Print(u"[Tapjoy] CallBalance");
}

bool Tapjoy::Show() {
    offerState_ = OfferState::Failed;
    return false;
}

void Tapjoy::AddBalance(int32_t add) {
    Init(); // or what was earned before would be gone
    Store(u"AddBalance", balance_ + add);
}

void Tapjoy::SubBalance(int32_t sub) {
    Init();
    // Taking 5 from a balance of 3 stores 0, so the balance doesn't go below zero here.
    Store(u"SubBalance", std::max(0, balance_ - sub));
}

void Tapjoy::Store(StringView operation, int32_t balance) {
    balance_ = balance;
    Print(Text(u"[Tapjoy] ", operation, u":", balance_));
    platform::Preferences::SetInt(ToUtf8(PREFS_KEY), balance_);
    platform::Preferences::Save();
}

void Tapjoy::Print(StringView text) const {
    if (log_) {
        Log::Info(text);
    }
}

MyTapjoy& MyTapjoy::GetInstance() {
    static MyTapjoy instance;
    return instance;
}

} // namespace game
