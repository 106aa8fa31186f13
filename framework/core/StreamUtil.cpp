/*
 * Reads and writes the pieces of saved data: blocks and texts behind their length, version marks,
 * and lengths of a chosen width. A length of -1 stands for no value, which differs from an empty
 * one. Records can put off calls until the reading is done; these wait in a list that can be set
 * aside for a nested read. Texts may pass through a translation table on their way in. The lists
 * of calls are shared and have no lock.
 */
#include "framework/core/StreamUtil.h"

#include <unordered_map>

#include "framework/core/Config.h"
#include "framework/core/EOFException.h"
#include "framework/core/Finally.h"
#include "framework/core/StringUtil.h"
#include "framework/core/UiThread.h"
#include "framework/core/Vector3D.h"

namespace pelta {
namespace {

constexpr uint8_t VersionCodeMark[] = {'V', 'E', 'R'};
// The bound holds for writing and reading. It also helps to tell a real mark from data that
// happens to begin with the same three bytes.
constexpr int32_t LargestVersion = 1000;

std::vector<StreamUtil::FinalDeserialize> finals;
std::vector<std::vector<StreamUtil::FinalDeserialize>> savedFinals;

[[noreturn]] void EndOfData(size_t wanted, size_t got) {
    throw EOFException(Text(u"request[", wanted, u"] read[", got, u"]"));
}

// Fills the bytes as far as the data goes; answers how many there were.
size_t ReadUpTo(InputStream& stream, std::span<uint8_t> bytes) {
    // One Read may bring fewer bytes than asked for, so it is repeated until the span is full or
    // nothing more comes.
    size_t got = 0;
    for (int32_t count; got < bytes.size() && (count = stream.Read(bytes.subspan(got))) > 0;) {
        got += size_t(count);
    }
    return got;
}

// -1 passes, as the sign for no value; anything lower can only be damaged data.
void CheckLength(int64_t length) {
    if (length < -1) {
        throw IOException(Text(u"no length: ", length));
    }
}

} // namespace

void StreamUtil::ReadExactly(InputStream& stream, std::span<uint8_t> bytes) {
    if (size_t got = ReadUpTo(stream, bytes); got < bytes.size()) {
        EndOfData(bytes.size(), got);
    }
}

// The size must fit into an int32_t, the type in which it is stored.
void StreamUtil::WriteBlock(OutputStream& os, std::span<const uint8_t> data) {
    WriteInt(os, int32_t(data.size()));
    os.Write(data);
}

void StreamUtil::WriteBlock(OutputStream& os, const std::optional<Bytes>& data) {
    if (data) {
        // The explicit span selects the overload above.
        WriteBlock(os, std::span<const uint8_t>(*data));
    } else {
        WriteInt(os, -1);
    }
}

// The length counts UTF-8 bytes, not characters: a single kana is stored with length 3.
void StreamUtil::WriteString(OutputStream& os, StringView text) {
    std::string utf8 = ToUtf8(text);
    WriteBlock(os, std::span<const uint8_t>(reinterpret_cast<const uint8_t*>(utf8.data()), utf8.size()));
}

Vector3D StreamUtil::ReadVector3D_iOS_OLD(InputStream& stream) {
    // The braces make the three reads run from left to right; as arguments in parentheses their
    // order would be open.
    return {ReadFloat_iOS_OLD(stream), ReadFloat_iOS_OLD(stream), ReadFloat_iOS_OLD(stream)};
}

std::optional<Bytes> StreamUtil::Read(InputStream& stream, int32_t size) {
    constexpr size_t Piece = 1 << 16;
    CheckLength(size);
    if (size < 0) {
        return std::nullopt;
    }
    Bytes out;
    // In pieces: what a damaged length announces isn't allocated before it arrives.
    for (size_t wanted = size_t(size); out.size() < wanted;) {
        // A size of 70000 is asked for as 65536 and then 4464 bytes, if each read is filled.
        size_t got = out.size(), piece = std::min(Piece, wanted - got);
        out.resize(got + piece);
        int32_t count = stream.Read(std::span(out).subspan(got));
        if (count <= 0) {
            EndOfData(wanted, got);
        }
        // Cuts off the part a short read left unfilled, so the next round goes on right behind the
        // real data.
        out.resize(got + size_t(count));
    }
    return out;
}

// Answers false for -1 and leaves the buffer alone. A size beyond the buffer throws before
// anything is read, and a smaller one leaves the rest of the buffer as it was.
bool StreamUtil::Read(InputStream& stream, std::span<uint8_t> buffer, int32_t size) {
    CheckLength(size);
    if (size > std::ssize(buffer)) {
        ThrowIndexOutOfRange(size, std::ssize(buffer));
    }
    if (size >= 0) {
        ReadExactly(stream, buffer.first(size_t(size)));
    }
    return size >= 0;
}

// The end of the data is the normal way out here, so a short read is no error.
Bytes StreamUtil::ReadAll(InputStream& stream) {
    Bytes out;
    std::array<uint8_t, 4096> piece;
    for (int32_t count; (count = stream.Read(piece)) > 0;) {
        out.insert(out.end(), piece.begin(), piece.begin() + count);
    }
    return out;
}

std::optional<Bytes> StreamUtil::ReadBlock(InputStream& stream) {
    return Read(stream, ReadInt(stream));
}

std::optional<String> StreamUtil::ReadString(InputStream& stream) {
    std::optional<Bytes> bytes = ReadBlock(stream);
    if (!bytes) {
        return std::nullopt;
    }
    String text = StringUtil::GetString(*bytes);
    return Config::SAVEDATA_LOCALIZE ? ReadTranslate(std::move(text)) : text;
}

void StreamUtil::WriteVersion(OutputStream& os, int32_t code) {
    // Checked before the mark is written, so a refused version leaves nothing in the stream.
    if (code < 0 || code > LargestVersion) {
        throw ArgumentOutOfRangeException(Text(u"no data version: ", code));
    }
    os.Write(VersionCodeMark);
    WriteInt(os, code);
}

// Looks ahead at seven bytes, three for the mark and four for the number. If they are too few,
// differ from the mark or hold a number out of range, the stream goes back and the version is 0. A
// stream that can't go back isn't read at all. The version is pushed in each of these cases.
StreamUtil::VersionObject StreamUtil::ReadVersion(InputStream& stream) {
    int32_t version = 0;
    if (stream.MarkSupported()) {
        stream.Mark();
        std::array<uint8_t, 7> bytes;
        bool marked = ReadUpTo(stream, bytes) == bytes.size() &&
                      std::equal(std::begin(VersionCodeMark), std::end(VersionCodeMark), bytes.begin());
        int32_t code = marked ? EncodeUtil::ByteAryTo<int32_t>(std::span(bytes).subspan(3), true) : -1;
        if (code >= 0 && code <= LargestVersion) {
            version = code;
        } else {
            stream.Reset();
        }
    }
    stream.PushVersion(version);
    return VersionObject(stream);
}

// The limit itself is refused: one byte takes lengths up to 126, and 127 throws. Widths other than
// 1, 2 and 8 are stored as an int, and ReadLength must be given the same width.
void StreamUtil::WriteLength(OutputStream& os, int64_t length, int32_t lengthBytes) {
    int64_t limit = lengthBytes == 1   ? INT8_MAX
                    : lengthBytes == 2 ? INT16_MAX
                    : lengthBytes == 8 ? INT64_MAX
                                       : INT32_MAX;
    if (length >= limit) {
        throw ArgumentException(Text(u"StreamUtil.WriteArray : out of range ", length, u" >= ", limit));
    }
    lengthBytes == 1   ? WriteByte(os, int32_t(length))
    : lengthBytes == 2 ? WriteShort(os, int16_t(length))
    : lengthBytes == 8 ? WriteLong(os, length)
                       : WriteInt(os, int32_t(length));
}

int64_t StreamUtil::ReadLength(InputStream& stream, int32_t lengthBytes) {
    int64_t length = lengthBytes == 1   ? ReadByte(stream)
                     : lengthBytes == 2 ? ReadShort(stream)
                     : lengthBytes == 8 ? ReadLong(stream)
                                        : ReadInt(stream);
    CheckLength(length);
    return length;
}

void StreamUtil::AddFinalDeserialize(FinalDeserialize method) {
    finals.push_back(std::move(method));
}

void StreamUtil::ExecuteFinalDeserialize() {
    // The list is emptied in every case: a call that fails must not leave the next pass calling into records
    // that are gone.
    Finally empty([] { finals.clear(); });
    // A call may add further ones, which run in the same pass, so the size is read anew each time.
    // The copy keeps the running call alive if the list grows and moves its elements.
    for (size_t i = 0; i < finals.size(); i++) {
        FinalDeserialize method = finals[i];
        method();
    }
}

void StreamUtil::ClearFinalDeserialize() {
    finals.clear();
}

// Gives a nested read an empty list of its own; the calls of the outer read wait until
// PopFinalDeserialize.
void StreamUtil::PushFinalDeserialize() {
    savedFinals.push_back(std::exchange(finals, {}));
}

void StreamUtil::PopFinalDeserialize() {
    if (savedFinals.empty()) {
        return;
    }
    // Runs after the nested list has been executed and emptied, even if a call throws, so the
    // outer list comes back in either case.
    Finally restore([] {
        finals = std::move(savedFinals.back());
        savedFinals.pop_back();
    });
    ExecuteFinalDeserialize();
}

namespace {

using TranslateTable = std::unordered_map<String, String>;

TranslateTable LoadTranslateTable() {
    TranslateTable table;
    try {
        std::optional<Bytes> file = StreamUtil::ReadResource(u"translate_table.txt");
        for (const String& line :
             StringUtil::Split(JString::New(file.value_or(Bytes())), u"\n", false, true, false)) {
            if (std::vector<String> parts = StringUtil::Split(line, u"\t", false, false, false);
                parts.size() > 1) {
                // The text before the first tab is the key, the next part its translation. Of two
                // lines with the same key the later one counts, and lines without a tab are
                // skipped.
                table[parts[0]] = parts[1];
            }
        }
    } catch (const std::exception&) {
        // A save reads without its translations.
        table.clear();
    }
    return table;
}

// Numbers, addresses and receipts stay as they are.
bool IsTranslated(const String& text) {
    // An empty text is left out too, since no character other than a digit is found in it.
    return text.size() <= 127 && text.find_first_not_of(u"0123456789") != text.npos &&
           !text.starts_with(u"http://") && !text.starts_with(u"https://") && !text.starts_with(u"GPA.");
}

} // namespace

String StreamUtil::ReadTranslate(String text) {
    if (!TranslateEnable || !IsTranslated(text)) {
        return text;
    }
    // Only the first text waits for the UI thread: a save read by a worker holds thousands.
    static std::atomic<const TranslateTable*> known = nullptr;
    if (!known) {
        // Threads that arrive together may each ask, but the static table is loaded once and all
        // get the same address. From then on it is only read.
        known = UiThread::Run([] {
            static const TranslateTable loaded = LoadTranslateTable();
            return &loaded;
        });
    }
    const TranslateTable& table = *known;
    // An entry of the table takes one line with tabs between its parts, so line breaks and tabs
    // are looked up as written \n and \t. Both kinds of line break give the same key, and
    // backspaces are dropped.
    String key = StringUtil::Replace(StringUtil::Replace(text, u"\r\n", u"\n"), u"\n", u"\\n");
    key = StringUtil::Replace(StringUtil::Replace(key, u"\t", u"\\t"), u"\b", u"");
    auto found = table.find(key);
    // A text without an entry comes back just as it was read, not in the form of its key; a
    // translation gets its real line breaks and tabs back.
    return found == table.end()
               ? text
               : StringUtil::Replace(StringUtil::Replace(found->second, u"\\n", u"\n"), u"\\t", u"\t");
}

} // namespace pelta
