#pragma once

#include "framework/app/FepPanel.h"

namespace game {

// Asks for the short entries of the online screens.
using InputPanel = pelta::FepPanel;

} // namespace game
