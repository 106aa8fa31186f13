/*
 * Reads the named pieces of SVG sheets and turns the sheets into PNG bytes, drawing again just
 * those that have changed. ReadSheet takes size and zoom from the first svg tag and a piece from
 * each later one. RenderSheets compares every kept PNG with the newest file its drawing uses, lets
 * several threads run rsvg-convert for the stale ones, and then reads all PNGs in the order of the
 * drawings. A new picture is checked and written again under a temporary name before it replaces
 * the kept one.
 */
#include "package/tool/Sheet.h"

#include <png.h>
#include <spawn.h>
#include <sys/wait.h>

#include <atomic>
#include <future>
#include <optional>
#include <thread>

extern char** environ;

namespace package {
namespace fs = std::filesystem;
namespace {

// The value of an attribute of a tag; none when the tag has no such attribute.
std::optional<std::string> Attribute(const std::string& tag, const std::string& name) {
    // The space in front keeps "x" from matching the end of a longer name such as "data-x". It is
    // skipped together with the equals sign and the quote, hence the 3 below.
    size_t begin = tag.find(" " + name + "=\"");
    if (begin == tag.npos) {
        return std::nullopt;
    }
    begin += name.size() + 3;
    return tag.substr(begin, tag.find('"', begin) - begin);
}

int Length(const std::string& tag, const std::string& name, const std::string& place) {
    // A missing x or y counts as 0; any other missing length is an error. At most four digits are
    // taken, so stoi can't overflow, and "-3", "2.5" and "24px" are refused.
    std::string text = Attribute(tag, name).value_or(name == "x" || name == "y" ? "0" : "");
    if (text.empty() || text.size() > 4 || text.find_first_not_of("0123456789") != text.npos) {
        throw SourceError(place + ": " + name + " must be a whole number in " + tag);
    }
    return std::stoi(text);
}

// When drawings last changed, with everything that they use.
class Sources {
public:
    fs::file_time_type LastChange(const fs::path& svg) {
        auto last = fs::file_time_type::min();
        std::vector<fs::path> files{svg};
        // The list grows while it is walked, which reaches files used by used files. It goes by
        // index because push_back may move the elements, and the search for known files ends
        // circles of drawings that name each other.
        for (size_t i = 0; i < files.size(); i++) {
            last = std::max(last, fs::last_write_time(files[i]));
            for (const fs::path& file : Used(files[i])) {
                if (std::find(files.begin(), files.end(), file) == files.end()) {
                    files.push_back(file);
                }
            }
        }
        return last;
    }

private:
    // A file uses all drawings and style sheets that it names.
    const std::vector<fs::path>& Used(const fs::path& file) {
        // Each file is read once, even if many drawings share it. References to the lists stay
        // valid when more files are added, since a map doesn't move its elements.
        auto [known, isNew] = used_.try_emplace(file);
        if (!isNew) {
            return known->second;
        }
        const Bytes bytes = ReadFile(file);
        const std::string text(bytes.begin(), bytes.end());
        for (size_t dot = text.find('.'); dot != text.npos; dot = text.find('.', dot + 1)) {
            const std::string extension = text.substr(dot, 4);
            // The name reaches back to the nearest quote, bracket or blank and ends after the
            // extension: "../shop/a.svg#door" gives "../shop/a.svg", seen from the naming file's
            // folder. Without such a sign before it, npos + 1 is 0, the start of the text.
            const size_t before = text.find_last_of("\"'( \n", dot) + 1;
            const fs::path other = file.parent_path() / text.substr(before, dot + 4 - before);
            if ((extension == ".svg" || extension == ".css") && fs::exists(other)) {
                known->second.push_back(other);
            }
        }
        return known->second;
    }

    std::map<fs::path, std::vector<fs::path>> used_;
};

struct Pixels {
    size_t width, height;
    Bytes rgba;
};

Pixels ReadPng(const fs::path& png) {
    png_image image{.version = PNG_IMAGE_VERSION};
    if (!png_image_begin_read_from_file(&image, png.c_str())) {
        throw SourceError(png.string() + ": " + image.message);
    }
    // Whatever the file holds, libpng converts it to four bytes a pixel with alpha last, which
    // CheckPieces and WritePng count on.
    image.format = PNG_FORMAT_RGBA;
    Bytes rgba(PNG_IMAGE_SIZE(image));
    if (!png_image_finish_read(&image, nullptr, rgba.data(), 0, nullptr)) {
        throw SourceError(png.string() + ": " + image.message);
    }
    return {image.width, image.height, std::move(rgba)};
}

// Rows are stored as they are, not as their differences: flat colours are smaller so than as rsvg-convert
// leaves them, and three times as quick to decode.
void WritePng(const fs::path& file, const Pixels& pixels) {
    std::unique_ptr<FILE, int (*)(FILE*)> out(std::fopen(file.c_str(), "wb"), std::fclose);
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png ? png_create_info_struct(png) : nullptr;
    // An error in a later libpng call jumps back to this setjmp and enters the branch. No object
    // with a destructor may be created between here and the last such call, as the jump would skip
    // it.
    if (!out || !info || setjmp(png_jmpbuf(png))) {
        png_destroy_write_struct(&png, &info);
        throw SourceError(file.string() + ": can't be written");
    }
    png_init_io(png, out.get());
    png_set_IHDR(png, info, png_uint_32(pixels.width), png_uint_32(pixels.height), 8, PNG_COLOR_TYPE_RGBA,
                 PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_set_filter(png, PNG_FILTER_TYPE_BASE, PNG_FILTER_NONE);
    png_set_compression_level(png, 9);
    png_write_info(png, info);
    for (size_t row = 0; row < pixels.height; row++) {
        png_write_row(png, pixels.rgba.data() + row * pixels.width * 4);
    }
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);
    // The last bytes may still be in the stream's buffer, so a full disk may show only now.
    if (std::fflush(out.get()) != 0) {
        throw SourceError(file.string() + ": can't be written");
    }
}

// A piece that shows nothing was forgotten, or hides what it should show.
void CheckPieces(const Drawing& drawing, const Pixels& pixels) {
    // Pieces are measured in units of the sheet, the picture in pixels: at zoom 2, a piece at x 10
    // with width 4 covers the columns 20 to 27. A single pixel that isn't fully transparent is
    // enough.
    const int zoom = drawing.sheet.zoom;
    for (const auto& [name, piece] : drawing.sheet.pieces) {
        bool seen = false;
        for (int y = piece.y * zoom; y < (piece.y + piece.height) * zoom && !seen; y++) {
            for (int x = piece.x * zoom; x < (piece.x + piece.width) * zoom && !seen; x++) {
                seen = pixels.rgba[(size_t(y) * pixels.width + size_t(x)) * 4 + 3] != 0;
            }
        }
        if (!seen) {
            throw SourceError(drawing.svg.filename().string() + ": the piece \"" + name + "\" shows nothing");
        }
    }
}

void Render(const Drawing& drawing, const fs::path& png) {
    fs::create_directories(png.parent_path());
    const auto begin = fs::file_time_type::clock::now();
    // Another set may render the same sheet meanwhile.
    std::string out = png.string() + "." + std::to_string(getpid());
    std::string zoom = std::to_string(drawing.sheet.zoom), in = drawing.svg.string();
    std::string command = "rsvg-convert", z = "-z", o = "-o";
    // The arguments go to the program without a shell, so blanks in a path need no quoting. The
    // strings are variables because the call wants writable pointers.
    char* arguments[] = {command.data(), z.data(), zoom.data(), o.data(), out.data(), in.data(), nullptr};
    pid_t child;
    int status = 1;
    if (posix_spawnp(&child, command.c_str(), nullptr, nullptr, arguments, environ) != 0 ||
        waitpid(child, &status, 0) != child || status != 0) {
        throw SourceError(in + ": rsvg-convert couldn't draw it (Debian package librsvg2-bin)");
    }
    const Pixels pixels = ReadPng(out);
    CheckPieces(drawing, pixels);
    WritePng(out, pixels);
    fs::last_write_time(out, begin); // a source that was saved meanwhile is newer
    // The temporary file lies in the same folder, so the rename replaces the old picture in one
    // step and nobody reads a half-written one.
    fs::rename(out, png);
}

} // namespace

Sheet ReadSheet(const std::filesystem::path& svg) {
    Bytes bytes = ReadFile(svg);
    std::string text(bytes.begin(), bytes.end());
    std::string place = svg.filename().string();
    std::optional<Sheet> sheet;
    // Tags may be broken over lines; with blanks instead, the searches for "<svg " and for a blank
    // before an attribute still match.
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
        // x and y are taken as written, without adding the position of an enclosing element.
        Piece piece{Length(element, "x", place), Length(element, "y", place), width, height};
        if (name.empty() || sheet->pieces.contains(name)) {
            throw SourceError(place + ": a piece needs a name of its own: " + element);
        }
        // Touching the edge is allowed: on a sheet 100 wide, a piece of width 10 fits at x 90 but
        // not at 91.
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

std::vector<Bytes> RenderSheets(const std::vector<Drawing>& drawings, const std::filesystem::path& kept) {
    std::vector<fs::path> pngs;
    std::vector<size_t> changed;
    Sources sources;
    for (const Drawing& drawing : drawings) {
        // A changed zoom gives another picture even where no source has changed.
        pngs.push_back(kept / drawing.name.parent_path() /
                       (drawing.name.stem().string() + "@" + std::to_string(drawing.sheet.zoom) + ".png"));
        // The test for existence comes first, as last_write_time throws for a missing file. Equal
        // times count as up to date.
        if (!fs::exists(pngs.back()) || fs::last_write_time(pngs.back()) < sources.LastChange(drawing.svg)) {
            changed.push_back(pngs.size() - 1);
        }
    }
    // Each worker draws the next number from this counter, so no picture is rendered twice and a
    // slow one doesn't hold up the rest. Numbers past the end just stop a worker.
    std::atomic<size_t> next = 0;
    std::vector<std::future<void>> workers;
    // hardware_concurrency may return 0 when the number is unknown; one worker is started even
    // then.
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++) {
        workers.push_back(std::async(std::launch::async, [&] {
            for (size_t at = next++; at < changed.size(); at = next++) {
                Render(drawings[changed[at]], pngs[changed[at]]);
            }
        }));
    }
    for (std::future<void>& worker : workers) {
        // get passes on a worker's exception. The futures of the others then wait in their
        // destructors, before the variables that the threads use are gone.
        worker.get();
    }
    std::vector<Bytes> pictures;
    for (const fs::path& png : pngs) {
        pictures.push_back(ReadFile(png));
    }
    return pictures;
}

} // namespace package
