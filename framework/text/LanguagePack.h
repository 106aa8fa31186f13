#pragma once

#include <functional>
#include <map>
#include <memory>
#include <span>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

// Cuts off what stands before the separator, or all there is.
StringView TakeField(StringView& rest, char16_t separator);

// Where a text stands in a resource file. Both count from 0.
struct TextPosition {
    int32_t Line, Segment;
};

// A numbered text of the resources and what a pack says for it. Either can take several segments.
struct LangPackRecord {
    int32_t Id = 0;
    String File; // in lower case, without its extension; "lib.language" for the framework's own texts
    std::vector<TextPosition> Positions;
    std::vector<String> From;
    // Records that refer to another one share its translation.
    std::shared_ptr<std::vector<String>> To = std::make_shared<std::vector<String>>();
};

// The numbers by which packs know the texts. Each line of the file is a record, or a further segment of the
// one before:
//
//   id,file,line-segment&line-segment...,source
//   ,,,further segment
struct PackTemplate {
    std::map<int32_t, std::shared_ptr<LangPackRecord>> Records;
    std::map<String, std::vector<std::shared_ptr<LangPackRecord>>, std::less<>>
        Files; // in the template's order

    PackTemplate() = default;
    explicit PackTemplate(StringView source);
};

// A resource file whose texts the pack replaces, and the characters that end its lines and part their
// segments.
struct PackFile {
    struct Replacement {
        int32_t Segment;
        std::shared_ptr<const LangPackRecord> Record;
    };

    char16_t LineCode = u'\n', SegCode = u'\t';
    std::map<int32_t, std::vector<Replacement>> Lines; // each by its segments

    // The file with the pack's words. A line that hasn't the segments the pack expects stays as it is.
    String Convert(StringView text) const;
};

// The rows that describe a pack; what is missing is empty.
struct LanguagePackInfo {
    String Author;
    String Code;  // letters and "-"
    String Title; // in the language itself
    String Scale; // of the font: "90%" or "auto"
    String Appli; // the number of the application
    String Version;
};

// A language pack as it was loaded.
struct LanguagePack {
    LanguagePackInfo Info;
    std::vector<String> Folders; // of the resources that come by language, the most specific first
    std::map<String, PackFile, std::less<>> Files;
    PackTemplate Texts;

    int32_t FontScale() const; // in percent of the sizes that suit Japanese
};

} // namespace pelta
