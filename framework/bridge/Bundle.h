#pragma once

#include <map>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

// Named values that another application started this one with. They come as one text:
//
//   name = value , name = "a value, with a \" in it"
//
// Blanks, commas and equals signs divide it, whichever stands where. The last value of a name counts.
class Bundle {
public:
    Bundle() = default;
    explicit Bundle(StringView data);

    std::vector<String> Keys() const;
    bool ContainsKey(StringView key) const { return data_.contains(key); }
    bool IsEmpty() const { return data_.empty(); }

    // A missing key is an error.
    const String& GetString(StringView key) const;
    String GetString(StringView key, StringView defaultValue) const;

    // A value that is no number is an error, too. The default stands in for such a value, but not for a
    // missing key.
    int32_t GetInt(StringView key) const;
    int32_t GetInt(StringView key, int32_t defaultValue) const;
    int64_t GetLong(StringView key) const;
    int64_t GetLong(StringView key, int64_t defaultValue) const;
    float GetFloat(StringView key) const;
    float GetFloat(StringView key, float defaultValue) const;

private:
    std::map<String, String, std::less<>> data_;
};

} // namespace pelta
