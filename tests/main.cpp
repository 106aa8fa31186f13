#include <gtest/gtest.h>

#include <cstdlib>

// Libraries that keep memory until the process ends.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:swrast_dri\nleak:libgallium\nleak:libLLVM\nleak:libEGL\nleak:libGL\nleak:libasound\nleak:"
           "libdbus\nleak:libcrypto\n";
}

// The leak checker would guess where the thread-local data of loaded drivers lies, and crash where the guess
// is wrong.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0";
}

int main(int count, char** words) {
    // No screen, no sound card, and nothing of the user's own.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("ALSOFT_DRIVERS", "null", 0);
    setenv("GAME_HOME", "/nonexistent/set-by-the-test", 1);
    // The same language and the same hours for everybody, and no proxy before a test's own server.
    setenv("LC_ALL", "C.UTF-8", 1);
    setenv("TZ", "UTC", 1);
    setenv("no_proxy", "*", 1);
    testing::InitGoogleTest(&count, words);
    return RUN_ALL_TESTS();
}
