#pragma once

#include "framework/app/FepPanel.h"

namespace game::panel {

// Asks for the name of the company, of a game or of a console.
class MainPanel : public pelta::FepPanel {
public:
    MainPanel(pelta::StringView label, pelta::StringView defaultText, int32_t maxLength = 14)
        : FepPanel(label, defaultText, maxLength) {}
};

} // namespace game::panel
