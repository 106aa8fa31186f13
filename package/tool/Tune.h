#pragma once

#include <filesystem>
#include <vector>

#include "package/tool/Source.h"

namespace package {

constexpr int TuneRate = 32000;

// The sound of a tune's text, one channel from -1 to 1; package/README.md describes the text.
std::vector<float> PlayTune(const std::vector<Line>& lines);
void WriteOgg(const std::filesystem::path& file, const std::vector<float>& samples);

} // namespace package
