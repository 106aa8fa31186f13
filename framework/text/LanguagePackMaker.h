#pragma once

#include <optional>

#include "framework/text/LanguagePack.h"

namespace pelta {

// Makes the pack files that translators fill in: all numbered texts in the language of the source, or in that
// of the pack that is loaded.
class LanguagePackMaker {
public:
    struct Made {
        String File; // its name
        String Text;
        String Copy; // the texts that another of our packs has translated already; empty when there are none
    };
    // Makes the file from the template in Japanese or in English. The version is a hundredfold: 254 is 2.54.
    // With `separate`, what was translated before comes apart.
    static Made MakeLangPackTemplate(bool japanese, int32_t version, bool separate = false);

    struct Optimized {
        std::optional<String> FileFooter; // of the pack that the translations come from
        String Text, Copy;
    };
    // Has texts that differ in their numbers refer to the first of them, and takes over translations of the
    // packaged packs.
    static Optimized OptimizeLanguagePack(StringView pack, const PackTemplate& texts, bool separate);
};

} // namespace pelta
