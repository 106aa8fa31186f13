#pragma once

#include <map>
#include <optional>

#include "framework/core/Text.h"

namespace pelta {

class InputStream;
class JarInflater;
class OutputStream;

// Texts by numbers. Those of the system come from an archive; from USERHEAD on they are given out to texts
// that are registered while the program runs, and can be stored with the data that refers to them. One thread
// at a time.
class TextTable {
public:
    static constexpr int32_t USERHEAD = 1'000'000;

    // Reads the system's texts from "strtbl.txt": lines of a number, a tag and a text, with tabs between them
    // and "\n" for a line break. Other lines don't count.
    static void Load(const JarInflater& jar);
    // None for a number without a text.
    static std::optional<String> Get(int32_t id);

    // Registered texts belong to the current tag. The same text gets the same number again.
    static void SetTag(StringView tag) { tag_ = tag; }
    static int32_t Regist(StringView text);
    static void Clear(); // the texts of the current tag; the others keep their numbers

    static void Serialize(OutputStream& stream);
    // Replaces all registered texts. Damaged data is an error and changes nothing.
    static void Deserialize(InputStream& stream);

private:
    struct TextData {
        String tag_, text_;
        bool operator==(const TextData&) const = default;
    };
    using Table = std::map<int32_t, TextData>;

    static inline Table systemTable_, userTable_; // the latter counts from 0
    static inline String tag_;
};

} // namespace pelta
