#include "package/tool/Sheet.h"

#include <spawn.h>
#include <sys/wait.h>

#include <optional>
#include <regex>

extern char** environ;

namespace package {
namespace {

std::optional<std::string> Attribute(const std::string& tag, const std::string& name) {
    std::smatch found;
    return std::regex_search(tag, found, std::regex("\\s" + name + "=\"([^\"]*)\"")) ? std::optional(found[1].str())
                                                                                       : std::nullopt;
}

int Length(const std::string& tag, const std::string& name, const std::string& place) {
    std::string text = Attribute(tag, name).value_or(name == "x" || name == "y" ? "0" : "");
    if (!std::regex_match(text, std::regex("[0-9]{1,4}"))) {
        throw SourceError(place + ": " + name + " must be a whole number in " + tag);
    }
    return std::stoi(text);
}

} // namespace

Sheet ReadSheet(const std::filesystem::path& svg) {
    Bytes bytes = ReadFile(svg);
    std::string text(bytes.begin(), bytes.end());
    std::string place = svg.filename().string();
    std::regex tag("<svg\\s[^>]*>");
    std::optional<Sheet> sheet;
    for (std::sregex_iterator at(text.begin(), text.end(), tag), end; at != end; ++at) {
        std::string element = at->str();
        int width = Length(element, "width", place), height = Length(element, "height", place);
        if (!sheet) {
            sheet = Sheet{width, height, {}};
            continue;
        }
        std::string name = Attribute(element, "id").value_or("");
        Piece piece{Length(element, "x", place), Length(element, "y", place), width, height};
        if (name.empty() || sheet->pieces.contains(name)) {
            throw SourceError(place + ": a piece needs a name of its own: " + element);
        }
        if (piece.x + piece.width > sheet->width || piece.y + piece.height > sheet->height) {
            throw SourceError(place + ": the piece \"" + name + "\" lies outside the sheet");
        }
        sheet->pieces[name] = piece;
    }
    if (!sheet) {
        throw SourceError(place + ": no <svg> with a width and a height");
    }
    return *sheet;
}

Bytes RenderSheet(const std::filesystem::path& svg, int zoom) {
    std::filesystem::path png = std::filesystem::temp_directory_path() /
                                ("sheet-" + std::to_string(getpid()) + "-" + svg.stem().string() + ".png");
    std::string zoomText = std::to_string(zoom), out = png.string(), in = svg.string();
    std::string command = "rsvg-convert", z = "-z", o = "-o";
    char* arguments[] = {command.data(), z.data(), zoomText.data(), o.data(), out.data(), in.data(), nullptr};
    pid_t child;
    int status = 1;
    if (posix_spawnp(&child, command.c_str(), nullptr, nullptr, arguments, environ) != 0 ||
        waitpid(child, &status, 0) != child || status != 0) {
        throw SourceError(in + ": rsvg-convert couldn't draw it (Debian package librsvg2-bin)");
    }
    Bytes picture = ReadFile(png);
    std::filesystem::remove(png);
    return picture;
}

} // namespace package
