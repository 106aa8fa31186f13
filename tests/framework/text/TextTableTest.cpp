/*
 * Loads numbered texts from an archive and hands out numbers from USERHEAD upwards for texts
 * registered while the program runs. Registered texts belong to the tag set at that moment and can
 * be written to a stream and read back. The table is static, so the second test counts on nothing
 * being registered before it starts.
 */
#include "framework/text/TextTable.h"

#include <gtest/gtest.h>

#include "framework/core/EOFException.h"
#include "framework/core/InputStream.h"
#include "framework/core/OutputStream.h"
#include "framework/storage/JarInflater.h"
#include "package/tool/Archive.h"

namespace pelta {
namespace {

constexpr int32_t First = TextTable::USERHEAD;

package::Bytes ToBytes(std::string_view text) {
    return {text.begin(), text.end()};
}

TEST(TextTable, ReadsTheTextsOfAnArchive) {
    // A line holds a number, a tag and a text, and further tabs belong to the text. A written \n
    // becomes a line break, and the later of two lines with the same number wins. Lines without a
    // number or a text, or with a number far too high, must not stop the others from loading.
    const JarInflater archive(package::PackArchive({{"strtbl.txt", ToBytes("12\tgreeting\tgood\\nmorning\n"
                                                                           "13\tno text\n"
                                                                           "x\ttag\tno number\n"
                                                                           "\n"
                                                                           "2000000000\ttag\tfar away\n"
                                                                           "5\ttag\told\n"
                                                                           "5\ttag\tnew\tpart")}}));
    TextTable::Load(archive);
    const std::pair<int32_t, std::optional<String>> Cases[] = {
        {12, u"good\nmorning"}, {5, u"new\tpart"}, {13, std::nullopt}, {0, std::nullopt}, {-1, std::nullopt}};
    for (const auto& [id, text] : Cases) {
        EXPECT_EQ(TextTable::Get(id), text) << id;
    }
    // Loading an archive without the table file empties the table instead of keeping the old
    // texts.
    TextTable::Load(JarInflater(package::PackArchive({{"other.txt", {}}})));
    EXPECT_EQ(TextTable::Get(12), std::nullopt);
}

TEST(TextTable, RegisteredTextsKeepTheirNumbers) {
    EXPECT_EQ(TextTable::Regist(u"a"), First);
    EXPECT_EQ(TextTable::Regist(u"b"), First + 1);
    EXPECT_EQ(TextTable::Regist(u"a"), First);
    // The same text under another tag gets a number of its own.
    TextTable::SetTag(u"other");
    EXPECT_EQ(TextTable::Regist(u"a"), First + 2);
    TextTable::SetTag(u"");
    // Clears only the texts of the current tag, so the one registered under the other tag keeps
    // its number.
    TextTable::Clear();
    EXPECT_EQ(TextTable::Get(First), std::nullopt);
    EXPECT_EQ(TextTable::Get(First + 2), u"a");
    EXPECT_EQ(TextTable::Regist(u"c"), First); // the first one that is free

    ByteArrayOutputStream stored;
    TextTable::Serialize(stored);
    const Bytes data = stored.ToByteArray();
    TextTable::Regist(u"d");
    // The last byte is missing. A failed read must leave the table as it was, with d still in it;
    // a complete one replaces everything, so d is gone afterwards.
    ByteArrayInputStream damaged(std::span<const uint8_t>(data).first(data.size() - 1));
    EXPECT_THROW(TextTable::Deserialize(damaged), EOFException);
    EXPECT_EQ(TextTable::Get(First + 1), u"d");
    ByteArrayInputStream whole{std::span<const uint8_t>(data)};
    TextTable::Deserialize(whole);
    EXPECT_EQ(TextTable::Get(First), u"c");
    EXPECT_EQ(TextTable::Get(First + 1), std::nullopt);
    TextTable::SetTag(u"other");
    // The tags are stored too: the text is found again under its old number.
    EXPECT_EQ(TextTable::Regist(u"a"), First + 2);
    // A stream with nothing in it is no error, unlike one that breaks off; it leaves an empty
    // table.
    ByteArrayInputStream empty{Bytes()};
    TextTable::Deserialize(empty);
    EXPECT_EQ(TextTable::Get(First), std::nullopt);
}

} // namespace
} // namespace pelta
