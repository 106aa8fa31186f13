#pragma once

#include <cstdint>

namespace game {

// Screens over the office that talks and events open or lead to, as FlowState::ModeForm has them.
struct ScreenNumber {
    enum Number : int32_t {
        Office = 0,
        Conversation = 14,
        Message = 15, // FlowState::ModeCaption says which
        Project = 17,
        Applicants = 19,
        Event = 25,
        Article = 35,
        ShopQueue = 37,
        ItemSeller = 40,
        SoloWork = 43,
        ExpoBooth = 44,
        Ending = 56,
    };
};

} // namespace game
