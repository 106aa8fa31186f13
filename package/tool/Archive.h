#pragma once

#include <string>
#include <vector>

#include "package/tool/Source.h"

namespace package {

struct Entry {
    std::string name;
    Bytes content;
};

// The bytes of a ".dat" archive.
Bytes PackArchive(const std::vector<Entry>& entries);

} // namespace package
