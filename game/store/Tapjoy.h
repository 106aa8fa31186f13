#pragma once

#include <optional>

#include "framework/core/Text.h"
#include "framework/online/ITapjoy.h"

namespace game {

// The offer wall, on which players earn tickets by watching videos. No such service is connected: what was
// earned is kept, and a request to show something fails.
class Tapjoy : public pelta::ITapjoy {
public:
    static constexpr pelta::StringView PREFS_KEY = u"_Tapjoy"; // the balance, in the device's preferences
    enum class OfferState { None, Start, Failed, Disp };
    using Name = std::optional<pelta::String>;

    // With the places where the wall and its videos are shown; none: it has no such thing.
    Tapjoy(const Name& offerwallName, const Name& movieName, bool log);
    ~Tapjoy() override;
    Tapjoy(const Tapjoy&) = delete;
    static Tapjoy* GetInstance() { return instance_; } // the last one made

    void Init(); // reads the balance, once
    void Quit() const;
    void CallBalance() override;

    bool ShowMovie() { return Show(); }
    bool ShowFreeMovie() { return Show(); }
    bool ShowOffers() { return Show(); }
    OfferState GetOfferState() const { return offerState_; }

    int32_t GetBalance() const { return balance_; }
    void AddBalance(int32_t add);
    void SubBalance(int32_t sub); // down to 0

private:
    void Print(pelta::StringView text) const;
    bool Show();
    void Store(pelta::StringView operation, int32_t balance);

    static inline Tapjoy* instance_ = nullptr;

    bool log_;
    bool initialize_ = false;
    int32_t balance_ = 0;
    OfferState offerState_ = OfferState::None;
};

// The game's own offer wall: free tickets.
class MyTapjoy : public Tapjoy {
public:
    static MyTapjoy& GetInstance();

private:
    MyTapjoy() : Tapjoy(u"GetFreeTicket", std::nullopt, true) {}
};

} // namespace game
