#pragma once

namespace platform {

// What SDL leaves undone on an X server. Elsewhere, these do nothing.
class XServer {
public:
    // Takes back that the screen has to stay on, which SDL does only where the desktop has a service for it.
    static void LetScreenSleep();
    // Has the input method take what it composes, as Enter does. Some methods leave their list of candidates
    // open when they only hear that nothing is typed any more.
    static void EndComposing();
    // At the end of a session the server may go first, and its library then ends the program from within any
    // call. `end` runs before that.
    static void OnLoss(void (*end)());
};

} // namespace platform
