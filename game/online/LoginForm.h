#pragma once

#include "framework/core/Text.h"

namespace pelta {
class Graphics;
struct TouchEvent;
} // namespace pelta

namespace game {

// The player's account on the maker's web pages. They open in the browser, where logging in links the account
// to this game. UI thread only, but for the questions.
struct LoginForm {
    static bool IsLogined();            // an account is linked
    static pelta::String GetUsrObjId(); // whose it is; empty: none is linked
    static void ResetUsrObjId();        // unlinks it

    // Opens the account's own page, or where the server knows no account for this game, the login.
    static void CheckOpenPage();
    static void OpenLoginPage();
    static void OpenMyPage();
    static void OpenFriendSearch();

    // The button of the account. Held for long, it unlinks the account and opens the login.
    static void DrawButton(pelta::Graphics& g, int32_t x, int32_t y);
    static bool OnTouchEvent(const pelta::TouchEvent& event); // false: the event was the button's

private:
    static inline int64_t touchBegin_ = 0; // when the finger went down on the button; 0: it isn't there
    static inline bool longPress_ = false; // the finger has unlinked the account; letting go means nothing
};

} // namespace game
