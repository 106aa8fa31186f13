#pragma once

#include "framework/core/Text.h"

namespace pelta {

// The preferences that hold the player's choice of a language.
constexpr StringView PREF_LANG_PACK = u"_language_pack";          // the pack's file
constexpr StringView PREF_LANG_MATCH = u"_language_pack_match";   // 1: it outlives the next start
constexpr StringView PREF_LAST_LOCALE = u"_language_pack_locale"; // the device's at the last start
constexpr StringView PREF_CUSTOM_LANG_LOCATION =
    u"_language_pack_location";                                      // where the player's own pack came from
constexpr StringView PREF_CUSTOM_LANG_SEND = u"_language_pack_send"; // 1: the player shares it
constexpr StringView PREF_LANG_NEW = u"_language_pack_new";          // how many packs the player has seen

// Tells how the resource files are divided that packs rewrite. Without it, no pack is applied at the start.
constexpr StringView PACK_FORMAT_FILE = u"language_pack_format.txt";

} // namespace pelta
