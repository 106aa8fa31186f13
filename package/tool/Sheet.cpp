#include "package/tool/Sheet.h"

#include <spawn.h>
#include <sys/wait.h>

#include <optional>

extern char** environ;

namespace package {
namespace {

// The value of an attribute of a tag; none when the tag has no such attribute.
std::optional<std::string> Attribute(const std::string& tag, const std::string& name) {
    size_t begin = tag.find(" " + name + "=\"");
    if (begin == tag.npos) {
        return std::nullopt;
    }
    begin += name.size() + 3;
    return tag.substr(begin, tag.find('"', begin) - begin);
}

int Length(const std::string& tag, const std::string& name, const std::string& place) {
    std::string text = Attribute(tag, name).value_or(name == "x" || name == "y" ? "0" : "");
    if (text.empty() || text.size() > 4 || text.find_first_not_of("0123456789") != text.npos) {
        throw SourceError(place + ": " + name + " must be a whole number in " + tag);
    }
    return std::stoi(text);
}

} // namespace

Sheet ReadSheet(const std::filesystem::path& svg) {
    Bytes bytes = ReadFile(svg);
    std::string text(bytes.begin(), bytes.end());
    std::string place = svg.filename().string();
    std::optional<Sheet> sheet;
    std::replace(text.begin(), text.end(), '\n', ' ');
    for (size_t at = text.find("<svg "); at != text.npos; at = text.find("<svg ", at + 1)) {
        std::string element = text.substr(at, text.find('>', at) + 1 - at);
        int width = Length(element, "width", place), height = Length(element, "height", place);
        if (!sheet) {
            sheet = Sheet{width, height};
            if (Attribute(element, "data-zoom")) {
                sheet->zoom = Length(element, "data-zoom", place);
            }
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
