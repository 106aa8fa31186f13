/*
 * Takes the key's place on the keyboard where the layout gives a character beyond ASCII or the key
 * is in the digit row, and SDL's own key number otherwise.
 */
#include "platform/engine/Keyboard.h"

#include <SDL2/SDL_keyboard.h>

namespace platform {
namespace {

// From SDL_SCANCODE_A on.
constexpr char Latin[] = "abcdefghijklmnopqrstuvwxyz1234567890\r\x1b\b\t -=[]\\\\;'`,./";
// The last character, before the terminating zero, must fall on the slash key.
static_assert(SDL_SCANCODE_A + std::size(Latin) - 2 == SDL_SCANCODE_SLASH);

} // namespace

int LatinKey(const SDL_Keysym& key) {
    const bool foreign = key.sym > SDLK_DELETE && !(key.sym & SDLK_SCANCODE_MASK),
               digit = key.scancode >= SDL_SCANCODE_1 && key.scancode <= SDL_SCANCODE_0;
    return digit || (foreign && key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_SLASH)
               ? Latin[key.scancode - SDL_SCANCODE_A]
               : key.sym;
}

} // namespace platform
