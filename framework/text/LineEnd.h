#pragma once

#include "framework/core/Text.h"

namespace pelta {

// Where the first line of a text ends that is written without spaces between its words, when there is room
// for so many of its units: no number and no word of Latin letters is torn, and no mark stands without what
// it belongs to. 0: there is no such place. With `hanging`, a "。" and the like may stand behind the room.
// For the UI thread.
size_t LineEnd(StringView text, size_t room, bool hanging);

// Where a reader of such a text pauses, so that no word is torn: the places within it at which its phrases
// end. Tags don't count.
std::vector<size_t> PhraseEnds(StringView text);

} // namespace pelta
