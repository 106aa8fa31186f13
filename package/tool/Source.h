#pragma once

#include <filesystem>
#include <stdexcept>
#include <string>
#include <vector>

namespace package {

using Bytes = std::vector<uint8_t>;

// A mistake in a source file, in words for the person who edits it.
class SourceError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// A line of a source text, cut into words. Blank lines are left out, and so is what follows a "#" that stands
// alone.
struct Line {
    std::vector<std::string> words;
    std::string place; // "window.anim:3", for messages

    // The word at an index, or an error that says what is missing.
    const std::string& Word(size_t index, const char* what) const;
    int Number(size_t index, const char* what, int lowest = -32768, int highest = 32767) const;
    [[noreturn]] void Fail(const std::string& why) const;
};

std::vector<Line> ReadLines(const std::filesystem::path& file);
Bytes ReadFile(const std::filesystem::path& file);
void WriteFile(const std::filesystem::path& file, const Bytes& bytes);

// Numbers in the byte order of the archives: the highest byte first.
void Put8(Bytes& out, int value);
void Put16(Bytes& out, int value);
void Put32(Bytes& out, int64_t value);

} // namespace package
