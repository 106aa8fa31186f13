/*
 * Finds texts by number in two tables, one read from an archive and one filled at run time. The
 * second is keyed from 0: Regist adds USERHEAD to the key and Get takes it off, so number 1000005
 * is key 5. Serialize and Deserialize handle the second table alone and store the bare keys.
 */
#include "framework/text/TextTable.h"

#include "framework/core/JNumber.h"
#include "framework/core/StreamUtil.h"
#include "framework/core/StringUtil.h"
#include "framework/storage/JarInflater.h"

namespace pelta {

void TextTable::Load(const JarInflater& jar) {
    // Cleared before reading, so an archive without the file leaves the table empty.
    systemTable_.clear();
    const String file = StringUtil::GetString(jar.GetData(u"strtbl.txt").value_or(Bytes()));
    for (const String& line : StringUtil::Split(file, u"\n", false, false, false)) {
        // A line needs two tabs; further ones belong to the text. When a number comes twice, the
        // later line wins.
        const size_t tag = line.find(u'\t'), text = tag == line.npos ? tag : line.find(u'\t', tag + 1);
        const std::optional<int32_t> id =
            text == line.npos ? std::nullopt : JInteger::TryParse(StringView(line).substr(0, tag));
        if (id) {
            auto field = [&](size_t begin, size_t end) {
                return StringUtil::Replace(StringView(line).substr(begin, end - begin), u"\\n", u"\n");
            };
            systemTable_.insert_or_assign(*id, TextData{field(tag + 1, text), field(text + 1, line.size())});
        }
    }
}

std::optional<String> TextTable::Get(int32_t id) {
    const Table& table = id < USERHEAD ? systemTable_ : userTable_;
    const auto found = id < 0 ? table.end() : table.find(id < USERHEAD ? id : id - USERHEAD);
    return found == table.end() ? std::nullopt : std::optional(found->second.text_);
}

int32_t TextTable::Regist(StringView text) {
    const TextData data{tag_, String(text)};
    int32_t free = 0;
    for (const auto& [id, registered] : userTable_) {
        if (registered == data) {
            return id + USERHEAD;
        }
        // The map runs in ascending order, so this stops at the first gap: keys 0, 1 and 3 give 2.
        // The loop still goes on, because an equal text may come after the gap.
        free += id == free;
    }
    userTable_.emplace(free, data);
    return free + USERHEAD;
}

void TextTable::Clear() {
    // The numbers set free here are given out again by Regist, so nothing should still refer to
    // them.
    std::erase_if(userTable_, [](const auto& entry) { return entry.second.tag_ == tag_; });
}

// int32 count; for each its number (int32, from 0), its tag and its text.
void TextTable::Serialize(OutputStream& stream) {
    StreamUtil::WriteInt(stream, int32_t(userTable_.size()));
    for (const auto& [id, data] : userTable_) {
        StreamUtil::WriteInt(stream, id);
        StreamUtil::WriteString(stream, data.tag_);
        StreamUtil::WriteString(stream, data.text_);
    }
}

void TextTable::Deserialize(InputStream& stream) {
    Table read;
    // An empty stream counts as 0 texts and so empties the table.
    for (int32_t left = stream.Available() > 0 ? StreamUtil::ReadInt(stream) : 0; left > 0; left--) {
        const int32_t id = StreamUtil::ReadInt(stream);
        // The upper bound keeps id + USERHEAD within int32_t.
        if (id < 0 || id > INT32_MAX - USERHEAD) {
            throw FormatException(Text(u"No text has the number ", id));
        }
        String tag = StreamUtil::ReadString(stream).value_or(u"");
        read.insert_or_assign(id, TextData{std::move(tag), StreamUtil::ReadString(stream).value_or(u"")});
    }
    userTable_ = std::move(read);
}

} // namespace pelta
