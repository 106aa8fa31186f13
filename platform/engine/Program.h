#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace platform {

// Runs a program to its end and gives what it wrote; none when it can't be started or ends with an error. The
// arguments reach it as they are, without a shell.
std::optional<std::string> RunProgram(const std::filesystem::path& program,
                                      const std::vector<std::string>& arguments);

} // namespace platform
