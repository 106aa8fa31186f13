#pragma once

#include <mutex>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

class InputStream;
class OutputStream;

// What the servers want counted and haven't been told yet, in the order of its first use. Any thread may
// count.
class AccessCounters {
public:
    struct AccessCount {
        String name_;
        int64_t value_ = 0;

        String ToString() const; // "boot+3", "x-2"
    };

    void Add(StringView name, int64_t up);
    // Takes all out, ...
    std::vector<AccessCount> Take();
    // ... and puts back what couldn't be told, together with what was counted since.
    void PutBack(std::vector<AccessCount> counts);

    // As part of the stored state, which holds 127 at most.
    void Serialize(OutputStream& os) const;
    void Deserialize(InputStream& stream);

private:
    static void Add(std::vector<AccessCount>& counts, StringView name, int64_t up);

    mutable std::mutex lock_;
    std::vector<AccessCount> counts_;
};

} // namespace pelta
