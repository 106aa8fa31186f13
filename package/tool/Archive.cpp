#include "package/tool/Archive.h"

namespace package {

// int32 0
// int32 size of the data area
// int32 entries
// each entry's name: int32 length, UTF-8 bytes
// each entry's int32 offset into the data area
// each entry's int32 size
// each entry's flag byte: 0, stored as it is
// the data area: for each entry an int32 length and its bytes
Bytes PackArchive(const std::vector<Entry>& entries) {
    Bytes names, offsets, sizes, data;
    for (const Entry& entry : entries) {
        Put32(names, int64_t(entry.name.size()));
        names.insert(names.end(), entry.name.begin(), entry.name.end());
        Put32(offsets, int64_t(data.size()));
        Put32(sizes, int64_t(entry.content.size()));
        Put32(data, int64_t(entry.content.size()));
        data.insert(data.end(), entry.content.begin(), entry.content.end());
    }
    Bytes out;
    Put32(out, 0);
    Put32(out, int64_t(data.size()));
    Put32(out, int64_t(entries.size()));
    for (const Bytes* part : {&names, &offsets, &sizes}) {
        out.insert(out.end(), part->begin(), part->end());
    }
    out.resize(out.size() + entries.size());
    out.insert(out.end(), data.begin(), data.end());
    return out;
}

} // namespace package
