/*
 * Checks that words replace the tab-separated segments at their line and segment, both counted
 * from 0, while empty segments and lines stay.
 */
#include <gtest/gtest.h>

#include "framework/text/LanguagePack.h"

namespace pelta {
namespace {

PackFile File(std::initializer_list<std::pair<TextPosition, std::vector<String>>> texts) {
    PackFile file;
    for (const auto& [position, words] : texts) {
        auto record = std::make_shared<LangPackRecord>();
        record->From = {u"source"};
        *record->To = words;
        file.Lines[position.Line].push_back({position.Segment, record});
    }
    return file;
}

TEST(PackFile, KeepsTheColumnsOfTheFile) {
    PackFile file = File({{{1, 1}, {u"one\ttwo"}},
                          {{1, 3}, {u"three", u"four"}},
                          {{3, 2}, {u"missing"}},
                          {{9, 0}, {u"gone"}}});
    EXPECT_EQ(file.Convert(u"\n\ta\t\tb\tc\n\t\nd\te\n"), u"\n\tone two\t\tthree\tfour\tc\n\t\nd\te\n");
}

} // namespace
} // namespace pelta
