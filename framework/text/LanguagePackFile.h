#pragma once

#include <optional>

#include "framework/text/LanguagePack.h"

namespace pelta {

// A pack is a file of the lines "key,value", each perhaps in quotes, in which a quote is written twice:
//
//   "@title","Français"
//   "@language","fr-FR"
//   "#00012","the words for record 12 of the template"
//   "","its next segment"
//   "#00013","=#12"                          the same as record 12
//   "#00014","=MID(#12,1,-4)&' 2'"           made from it
//
// Other lines don't count.

// No text of the game comes near; laying out a longer one could take minutes.
constexpr size_t LONGEST_PACK_TEXT = 10000;

// A line of the file, without the quotes around its fields; none where there is no comma.
struct PackRow {
    StringView Key, Value;
};
std::optional<PackRow> ReadPackRow(StringView line);
// Reads the rows at the top of the file.
LanguagePackInfo ReadPackInfo(StringView source);
// Reads the whole file over what the pack holds. A number far beyond the template is an error, because the
// pack belongs to another game, and so are a text that is too long and far more segments than the template
// has.
void ReadPackWords(StringView source, LanguagePack& pack);
// Whether the words are made from those of other records.
bool IsPackFormula(StringView words);
// The words in the position that the record's source has.
String PositionedWords(String words, const LangPackRecord& record);
// Works the formulas out, once all the words are there.
void ComputePackFormulas(PackTemplate& texts);

} // namespace pelta
