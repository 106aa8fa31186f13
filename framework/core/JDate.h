#pragma once

#include <cstdint>
#include <optional>

#include "framework/core/Text.h"

namespace pelta {

// An instant, in milliseconds since 1970 UTC.
class JDate {
public:
    JDate(); // now, by the device's clock
    explicit JDate(int64_t time) : time_(time) {}

    int64_t GetTime() const { return time_; }
    void SetTime(int64_t time) { time_ = time; }
    bool operator==(const JDate&) const = default;

private:
    int64_t time_;
};

// A zone with its standard offset; daylight saving is never applied.
class JTimeZone {
public:
    explicit JTimeZone(StringView id);
    static JTimeZone GetDefault();
    static std::optional<JTimeZone> GetTimeZone(StringView id); // none where that fails

    const String& GetID() const { return id_; }
    int64_t UtcOffset() const { return utcOffset_; } // milliseconds

private:
    String id_;
    int64_t utcOffset_;
};

} // namespace pelta
