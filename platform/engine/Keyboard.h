#pragma once

struct SDL_Keysym;

namespace platform {

// The character by which the application and its shortcuts know a key, or SDL's number of one that types
// none. Where the user's layout has no Latin letter, as a Cyrillic or Greek one, or a digit only with Shift,
// as a French one, it's what a Latin keyboard has in that place.
int LatinKey(const SDL_Keysym& key);

} // namespace platform
