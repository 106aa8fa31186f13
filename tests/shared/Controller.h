#pragma once

#include <SDL2/SDL.h>

#include <vector>

namespace platform {

// A controller that is plugged in while this lives, and keeps how strongly it was shaken.
class Controller {
public:
    Controller() {
        SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1"); // the window of a test has no focus
        SDL_VirtualJoystickDesc about{.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION,
                                      .type = SDL_JOYSTICK_TYPE_GAMECONTROLLER,
                                      .naxes = SDL_CONTROLLER_AXIS_MAX,
                                      .nbuttons = SDL_CONTROLLER_BUTTON_MAX,
                                      .userdata = this};
        about.Rumble = [](void* shaken, Uint16 low, Uint16) {
            auto& controller = *static_cast<Controller*>(shaken);
            controller.strengths.push_back(low);
            return controller.done_;
        };
        pad = SDL_JoystickOpen(SDL_JoystickAttachVirtualEx(&about));
        // SDL takes 0 for success; SDL 2 on SDL 3, for a failure.
        done_ = SDL_JoystickRumble(pad, 1, 1, 0) == 0 ? 0 : 1;
        SDL_JoystickRumble(pad, 0, 0, 0);
        strengths.clear();
    }
    ~Controller() {
        SDL_JoystickRumble(pad, 0, 0, 0); // or the game, which holds it too, would do so later
        SDL_JoystickClose(pad);
    }
    Controller(const Controller&) = delete;
    Controller& operator=(const Controller&) = delete;

    SDL_Joystick* pad;
    std::vector<int> strengths;

private:
    int done_ = 0; // what it answers when it was shaken
};

} // namespace platform
