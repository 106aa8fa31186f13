#pragma once

#include <filesystem>

namespace package {

// Whether each line of a table of texts is a Japanese text, a tab and its translation. A text is found by its
// Japanese alone, so that stands there once.
void CheckTexts(const std::filesystem::path& table);

} // namespace package
