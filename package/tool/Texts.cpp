/*
 * Checks a translation table line by line and stops at the first mistake with a SourceError that
 * names the file and line.
 */
#include "package/tool/Texts.h"

#include <map>
#include <sstream>

#include "package/tool/Source.h"

namespace package {

void CheckTexts(const std::filesystem::path& table) {
    const Bytes bytes = ReadFile(table);
    std::istringstream lines(std::string(bytes.begin(), bytes.end()));
    std::map<std::string, int> numbers;
    std::string row;
    for (int number = 1; std::getline(lines, row); number++) {
        const Line line{{}, table.filename().string() + ":" + std::to_string(number)};
        const size_t tab = row.find('\t');
        if (tab == row.npos) {
            line.Fail("there is no tab between the Japanese text and its translation");
        }
        // The text before the tab is taken with its blanks, so one at its end makes another key. A
        // key that exists keeps its first line number, which the message names.
        const auto [first, isNew] = numbers.try_emplace(row.substr(0, tab), number);
        if (!isNew) {
            line.Fail("line " + std::to_string(first->second) + " has the same Japanese text, and its " +
                      "translation is shown for both; a blank at the end of this one, and in the program, " +
                      "tells them apart");
        }
    }
}

} // namespace package
