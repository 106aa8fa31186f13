#pragma once

#include <cstdint>

#include "framework/core/Text.h"

namespace pelta {

class InputStream;
class OutputStream;

// A number that names something, such as a kind of event; -1 names nothing. Two are the same if their numbers
// are. The class that declares it and its name there are for those who read logs:
//
//   static constexpr Id EVT_BOSS{1, u"game.Events", u"EVT_BOSS"};
struct Id {
    int32_t Value = -1;
    StringView Type = u"";        // the declaring class's full name, or nothing
    StringView Name = u"Unknown"; // both last as long as the program

    static const Id Empty;

    constexpr Id() = default;
    constexpr explicit Id(int32_t id, StringView type = u"", StringView name = u"Unknown")
        : Value(id), Type(type), Name(name) {}

    // One text for this number of this class: "game.Events.1"; nothing for -1.
    StringView Key() const;
    // The same text for equal texts, which lasts as long as the program.
    static StringView Regist(StringView text);

    constexpr explicit operator int32_t() const { return Value; }
    constexpr bool operator==(const Id& other) const { return Value == other.Value; }
    constexpr bool operator==(int32_t id) const { return Value == id; }
    String ToString() const; // "Events.EVT_BOSS(1)"

    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);
};

inline constexpr Id Id::Empty{};

} // namespace pelta
