#pragma once

#include <vector>

#include "framework/core/Text.h"
#include "framework/core/Upcall.h"

namespace pelta {

// The player's language for the rooms below that of the texts, where Language answers.
struct PlayerLanguage {
    static inline Upcall<String(StringView text, StringView arguments)> LT;
    static inline Upcall<String(StringView text, bool tabCheck)> TranslateText;
    static inline Upcall<bool()> Japanese, JapanesePackage;
    static inline Upcall<String()> GetLanguageCode;
    static inline Upcall<void()> SaveNewLanguage;

    // Where packaged files lie that come by language, the best folder first.
    static inline Upcall<std::vector<String>()> GetResourceFolders;
    // Puts the words of the player's language pack into a packaged file.
    static inline Upcall<Bytes(StringView file, Bytes data)> ConvertLanguagePack;
};

} // namespace pelta
