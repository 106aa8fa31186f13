#pragma once

#include "game/online/FriendData.h"

namespace game {

// The friends of this game's players.
class MyFriend : public FriendData {
public:
    static MyFriend& GetInstance();

    Mail IntroductionApply() const override;
    Mail Introduction() const override;
    void PlayBonus(int32_t value) override {} // this game has nothing to give

    // The page that a friend is led to.
    static pelta::String GetPage();

private:
    MyFriend() = default;
};

} // namespace game
