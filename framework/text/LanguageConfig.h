#pragma once

#include <vector>

#include "framework/core/Text.h"

namespace pelta {

// Which languages are offered, in which order, and what the player may do there. It comes with the language
// archive:
//
//   [config]
//   [global settings.en]        ; ".en", ".ja" or ".mu" is the kind of build it is for
//   flag = switch
//   [language settings]
//   code = fr                   ; "!fr" isn't offered
//   priority = 3
//   flag = switch | create
class LanguageConfig {
public:
    enum Flag : int32_t {
        Switch = 1,  // the player may choose another language
        Create = 2,  // ... and make packs
        Disable = 4, // not offered
        Empty = 255  // nothing was said
    };
    struct Settings {
        String code_;
        int32_t priority_ = -1; // nothing was said
        int32_t flag_ = Empty;

        bool Check(Flag flag) const { return (flag & flag_) != 0; }
    };

    LanguageConfig() = default;
    // What isn't written like this is a FormatException that names the line.
    explicit LanguageConfig(StringView source);

    // The settings of the language, or else of the language without its country, filled up with those of the
    // build. `archive` tells whether there are packs beside the built-in ones.
    Settings GetLanguageSettings(StringView code, bool archive) const;

private:
    void ReadLine(StringView line);
    bool ReadHeader(StringView header); // whether it is one
    void ReadSetting(StringView key, StringView value);

    enum class Section { Ignored, Config, Global, Language } section_ = Section::Ignored;
    bool hasGlobal_ = false, hasLanguage_ = false;
    int32_t flag_ = Empty;
    std::vector<Settings> settings_;
};

} // namespace pelta
