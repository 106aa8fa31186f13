#pragma once

#include "framework/core/Text.h"

namespace pelta {

// Where the first line of a text ends that is written without spaces between its words, when there is room
// for so many of its units: no number and no word of Latin letters is torn, and no mark stands without what
// it belongs to. 0: there is no such place. With `hanging`, a "。" and the like may stand behind the room.
// For the UI thread.
size_t LineEnd(StringView text, size_t room, bool hanging);

// Where a reader of such a text pauses, so that no word is torn: the places within it at which its phrases
// end. Tags don't count. With `weak`, those before words such as "ですが" are among them: a line had better
// not begin with these, but it's better than to tear a word.
std::vector<size_t> PhraseEnds(StringView text, bool weak);

} // namespace pelta
