#include "platform/engine/Gif.h"

#include "platform/engine/Error.h"

namespace platform {
namespace {

[[noreturn]] void Damaged() {
    throw Error("The GIF is damaged.");
}

class Reader {
public:
    explicit Reader(std::span<const uint8_t> rest) : rest_(rest) {}

    std::span<const uint8_t> Take(size_t length) {
        if (length > rest_.size()) {
            Damaged();
        }
        std::span<const uint8_t> piece = rest_.first(length);
        rest_ = rest_.subspan(length);
        return piece;
    }
    int Byte() { return Take(1)[0]; }
    int Short() {
        int low = Byte();
        return low | Byte() << 8;
    }
    // Data comes in blocks with their length in front; one of length 0 ends it.
    std::vector<uint8_t> Blocks() {
        std::vector<uint8_t> out;
        while (int length = Byte()) {
            std::span<const uint8_t> block = Take(size_t(length));
            out.insert(out.end(), block.begin(), block.end());
        }
        return out;
    }
    // The colours after flags that say whether there are any, and how many.
    std::span<const uint8_t> Colors(int flags) { return Take(flags & 0x80 ? 6u << (flags & 7) : 0); }

private:
    std::span<const uint8_t> rest_;
};

// Undoes the compression. Each code stands for a run of colours: one that is known, and the first colour of
// the run after it. Codes take more bits as their number grows, until one of them begins anew.
std::vector<uint8_t> Expand(std::span<const uint8_t> data, int colorBits, size_t count) {
    struct Run {
        uint16_t before;
        uint8_t first, last;
        uint16_t length;
    };
    constexpr int MostBits = 12;
    if (colorBits < 1 || colorBits > 8) {
        Damaged();
    }
    const int clear = 1 << colorBits, end = clear + 1;
    std::array<Run, 1 << MostBits> runs;
    for (int color = 0; color < clear; color++) {
        runs[size_t(color)] = {0, uint8_t(color), uint8_t(color), 1};
    }
    std::vector<uint8_t> out;
    int bits = colorBits + 1, next = end + 1, previous = -1;
    for (size_t at = 0; out.size() < count;) {
        if (at + size_t(bits) > data.size() * 8) {
            Damaged();
        }
        int code = 0;
        for (int bit = 0; bit < bits; bit++, at++) {
            code |= (data[at / 8] >> at % 8 & 1) << bit;
        }
        if (code == clear) {
            bits = colorBits + 1;
            next = end + 1;
            previous = -1;
            continue;
        }
        // The newest run can be used by the very code that completes it.
        bool grows = previous >= 0 && next < int(runs.size());
        if (code == end || code > next || (code == next && !grows)) {
            Damaged();
        }
        if (grows) {
            const Run& before = runs[size_t(previous)];
            uint8_t color = code == next ? before.first : runs[size_t(code)].first;
            runs[size_t(next++)] = {uint16_t(previous), before.first, color, uint16_t(before.length + 1)};
            bits += next == 1 << bits && bits < MostBits;
        }
        previous = code;
        out.resize(out.size() + runs[size_t(code)].length);
        auto to = out.rbegin();
        for (int left = runs[size_t(code)].length; left > 0; left--, code = runs[size_t(code)].before) {
            *to++ = runs[size_t(code)].last;
        }
    }
    return out;
}

// The rows of an interlaced picture come in four passes, each between those of the ones before.
std::vector<int> RowOrder(int height, bool interlaced) {
    std::vector<int> rows;
    for (auto [first, step] : interlaced ? std::vector<std::pair<int, int>>{{0, 8}, {4, 8}, {2, 4}, {1, 2}}
                                         : std::vector<std::pair<int, int>>{{0, 1}}) {
        for (int row = first; row < height; row += step) {
            rows.push_back(row);
        }
    }
    return rows;
}

struct Frame {
    int left, top, columns, rows;
    bool interlaced;
    std::span<const uint8_t> colors; // three bytes each
    int transparent = -1;
    std::vector<uint8_t> pixels; // by their colours' numbers
};

// `colors` are those of the whole file, for a frame that has none of its own. No frame has more pixels than
// the whole, whatever it says.
Frame ReadFirstFrame(Reader& reader, std::span<const uint8_t> colors, size_t mostPixels) {
    constexpr int EXTENSION = 0x21, FRAME = 0x2C, CONTROL = 0xF9;
    Frame frame;
    int kind = reader.Byte();
    for (; kind == EXTENSION; kind = reader.Byte()) {
        bool control = reader.Byte() == CONTROL;
        std::vector<uint8_t> content = reader.Blocks();
        if (control && content.size() >= 4) {
            frame.transparent = content[0] & 1 ? content[3] : -1;
        }
    }
    if (kind != FRAME) {
        Damaged();
    }
    for (int* field : {&frame.left, &frame.top, &frame.columns, &frame.rows}) {
        *field = reader.Short();
    }
    int flags = reader.Byte();
    frame.interlaced = flags & 0x40;
    frame.colors = reader.Colors(flags);
    if (frame.colors.empty()) {
        frame.colors = colors;
    }
    const size_t pixels = size_t(frame.columns) * size_t(frame.rows);
    if (pixels > mostPixels) {
        Damaged();
    }
    int colorBits = reader.Byte();
    frame.pixels = Expand(reader.Blocks(), colorBits, pixels);
    return frame;
}

} // namespace

std::vector<Color32> DecodeGif(std::span<const uint8_t> file) {
    Reader reader(file);
    reader.Take(6);
    const int width = reader.Short(), height = reader.Short(), flags = reader.Byte();
    reader.Take(2);
    const size_t area = size_t(width) * size_t(height);
    const Frame frame = ReadFirstFrame(reader, reader.Colors(flags), area);
    std::vector<Color32> out(area, Color32{0, 0, 0, 0});
    auto pixel = frame.pixels.begin();
    for (int row : RowOrder(frame.rows, frame.interlaced)) {
        for (int column = 0; column < frame.columns; column++, ++pixel) {
            int x = frame.left + column, y = frame.top + row;
            size_t color = size_t(*pixel) * 3;
            if (x < width && y < height && *pixel != frame.transparent && color < frame.colors.size()) {
                out[size_t(y) * size_t(width) + size_t(x)] = {frame.colors[color], frame.colors[color + 1],
                                                              frame.colors[color + 2], 255};
            }
        }
    }
    return out;
}

} // namespace platform
