#pragma once

#include <filesystem>

namespace pelta {

// Where the test lies whose __FILE__ this is: the compiler may have named it as seen from the build's folder.
inline std::filesystem::path SourceFolder(const char* file) {
    const auto build = std::filesystem::canonical("/proc/self/exe").parent_path().parent_path();
    return (build / file).parent_path();
}

} // namespace pelta
