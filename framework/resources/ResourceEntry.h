#pragma once

#include <vector>

#include "framework/resources/Image.h"

namespace pelta {

// A list file of a resource set has a line for each entry, also for the empty ones:
//
//     [index TAB] file [, option] ...
//
// Lines without an index get the lowest numbers that are free, in their order. This puts the entries in their
// places. An index that can't be read, or lies beyond 65535, is an error; of two lines with the same one the
// later counts.
std::vector<String> PlaceEntries(const std::vector<String>& lines);

// An entry cut into its file and its options.
struct ResourceEntry {
    String file;
    // Named "../file": it is in another archive, which the set is given later.
    bool elsewhere = false;
    std::vector<String> options;

    explicit ResourceEntry(StringView entry);
};

// What the options say of a picture:
//
//     bin         keep the file in memory and decode it when it is first drawn
//     res         the same, but read it anew from the package
//     pt bi tri   filter           24 32 565 4444   pixel format
//     NAME.pal    colours for a GIF
//     q+N q-N     drawn later or earlier than others
//     @ @N        put it into a common texture with its group
//     WxH eWxH    the size that it is drawn at; with "e" only in English
struct ImageOptions {
    bool bin = false;
    bool res = false;
    ImageFilter filter = ImageFilter::Default;
    ImageFormat format = ImageFormat::Default;
    String palette;
    int32_t renderQueue = 0;
    int32_t atlas = -1;
    int32_t width = 0;
    int32_t height = 0;

    ImageOptions(const ResourceEntry& entry, bool english);

private:
    bool Apply(StringView option, bool english);
};

// Mirrored horizontally ("u") or vertically ("v"). Other options are for programs of the past.
struct SebOptions {
    bool u = false;
    bool v = false;

    explicit SebOptions(const ResourceEntry& entry);
};

} // namespace pelta
