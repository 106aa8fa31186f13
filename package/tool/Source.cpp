/*
 * Cuts the tools' source texts into words and moves raw bytes between memory and files. ReadLines
 * makes lines from ReadFile's bytes and gives each its place, so that Word, Number and Fail can
 * point there when a caller finds a mistake. Failures that the code here detects leave as
 * SourceError.
 */
#include "package/tool/Source.h"

#include <charconv>
#include <fstream>
#include <iterator>
#include <sstream>

namespace package {

const std::string& Line::Word(size_t index, const char* what) const {
    if (index >= words.size()) {
        Fail(std::string("missing: ") + what);
    }
    return words[index];
}

int Line::Number(size_t index, const char* what, int lowest, int highest) const {
    const std::string& word = Word(index, what);
    int value = 0;
    auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
    // The whole word must be the number: "12px" stops at the p, so end is not the word's end and
    // it is refused, as is a value too large for int.
    if (error != std::errc() || end != word.data() + word.size() || value < lowest || value > highest) {
        Fail(std::string(what) + " must be a number from " + std::to_string(lowest) + " to " +
             std::to_string(highest) + ", not \"" + word + "\"");
    }
    return value;
}

void Line::Fail(const std::string& why) const {
    throw SourceError(place + ": " + why);
}

std::vector<Line> ReadLines(const std::filesystem::path& file) {
    Bytes bytes = ReadFile(file);
    std::istringstream text(std::string(bytes.begin(), bytes.end()));
    std::vector<Line> lines;
    std::string row;
    for (int number = 1; std::getline(text, row); number++) {
        std::istringstream parts(row);
        Line line{{}, file.filename().string() + ":" + std::to_string(number)};
        for (std::string word; parts >> word && word != "#";) {
            line.words.push_back(word);
        }
        if (!line.words.empty()) {
            lines.push_back(std::move(line));
        }
    }
    return lines;
}

Bytes ReadFile(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in) {
        throw SourceError(file.string() + ": can't be read");
    }
    return Bytes(std::istreambuf_iterator<char>(in), {});
}

void WriteFile(const std::filesystem::path& file, const Bytes& bytes) {
    std::filesystem::create_directories(file.parent_path());
    std::ofstream out(file, std::ios::binary);
    out.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
    // Flushing brings out errors that buffered bytes would otherwise hide until the stream closes
    // unseen.
    if (!out.flush()) {
        throw SourceError(file.string() + ": can't be written");
    }
}

void Put8(Bytes& out, int value) {
    out.push_back(uint8_t(value));
}
// Put8 keeps the lowest eight bits, so 0x1234 becomes 12 34 and -1 becomes FF FF.
void Put16(Bytes& out, int value) {
    Put8(out, value >> 8);
    Put8(out, value);
}
void Put32(Bytes& out, int64_t value) {
    Put16(out, int(value >> 16));
    Put16(out, int(value));
}

} // namespace package
