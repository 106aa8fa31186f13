#include "framework/online/AccessCounters.h"

#include "framework/core/StreamUtil.h"

namespace pelta {

String AccessCounters::AccessCount::ToString() const {
    return Text(name_, value_ >= 0 ? u"+" : u"", value_);
}

void AccessCounters::Add(std::vector<AccessCount>& counts, StringView name, int64_t up) {
    auto found = std::ranges::find(counts, name, &AccessCount::name_);
    if (found == counts.end()) {
        found = counts.insert(found, {String(name)});
    }
    found->value_ += up;
}

void AccessCounters::Add(StringView name, int64_t up) {
    std::lock_guard guard(lock_);
    Add(counts_, name, up);
}

void AccessCounters::Clear() {
    std::lock_guard guard(lock_);
    counts_.clear();
    telling_.clear();
}

std::vector<AccessCounters::AccessCount> AccessCounters::Take() {
    std::lock_guard guard(lock_);
    if (!telling_.empty()) {
        return {};
    }
    telling_ = std::exchange(counts_, {});
    return telling_;
}

void AccessCounters::EndTelling(bool told) {
    std::lock_guard guard(lock_);
    if (!told) {
        counts_ = All();
    }
    telling_.clear();
}

std::vector<AccessCounters::AccessCount> AccessCounters::All() const {
    std::vector<AccessCount> all = telling_;
    for (const AccessCount& since : counts_) {
        Add(all, since.name_, since.value_);
    }
    return all;
}

// The number of counters in 1 byte; for each, its name and its value in 8 bytes.
void AccessCounters::Serialize(OutputStream& os) const {
    std::lock_guard guard(lock_);
    const std::vector<AccessCount> all = All();
    const size_t count = std::min(all.size(), size_t(std::numeric_limits<int8_t>::max()));
    StreamUtil::WriteByte(os, int32_t(count));
    for (size_t i = 0; i < count; i++) {
        StreamUtil::WriteString(os, all[i].name_);
        StreamUtil::WriteLong(os, all[i].value_);
    }
}

void AccessCounters::Deserialize(InputStream& stream) {
    std::vector<AccessCount> counts;
    for (int32_t count = StreamUtil::ReadByte(stream); count > 0; count--) {
        String name = StreamUtil::ReadString(stream).value_or(u"");
        counts.push_back({std::move(name), StreamUtil::ReadLong(stream)});
    }
    std::lock_guard guard(lock_);
    counts_ = std::move(counts);
    telling_.clear();
}

} // namespace pelta
