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
    void Clear();
    // What is to be told now. Until that has ended it is still stored, or a kill would lose it, and nobody
    // else gets any.
    std::vector<AccessCount> Take();
    void EndTelling(bool told);

    // As part of the stored state, which holds 127 at most.
    void Serialize(OutputStream& os) const;
    void Deserialize(InputStream& stream);

private:
    static void Add(std::vector<AccessCount>& counts, StringView name, int64_t up);
    std::vector<AccessCount> All() const;

    mutable std::mutex lock_;
    std::vector<AccessCount> counts_, telling_;
};

} // namespace pelta
