#pragma once

namespace game {

// The game's own values of the build configuration.
struct MyConfig {
    static void Apply();
};

} // namespace game
