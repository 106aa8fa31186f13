#include "framework/resources/ResourceEntry.h"

#include <map>

#include "framework/core/JNumber.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"

namespace pelta {
namespace {

int32_t ParseBetween(StringView text, int32_t lowest, int32_t highest) {
    int32_t value = JInteger::ParseInt(text);
    if (value < lowest || value > highest) {
        throw FormatException(text);
    }
    return value;
}

} // namespace

std::vector<String> PlaceEntries(const std::vector<String>& lines) {
    std::map<int32_t, String> placed;
    std::vector<String> others;
    for (StringView line : lines) {
        std::vector<String> parts = StringUtil::Split(StringUtil::Trim(line), u"\t");
        int32_t index = parts.size() < 2 ? -1 : ParseBetween(parts[0], -1, 65535);
        if (index == -1) {
            others.push_back(parts.empty() ? String() : std::move(parts.back()));
        } else {
            placed[index] = std::move(parts[1]);
        }
    }
    int32_t next = 0;
    for (String& entry : others) {
        while (!placed.try_emplace(next, std::move(entry)).second) {
            next++;
        }
    }
    std::vector<String> entries(placed.empty() ? 0 : size_t(placed.rbegin()->first) + 1);
    for (auto& [index, entry] : placed) {
        entries[size_t(index)] = std::move(entry);
    }
    return entries;
}

ResourceEntry::ResourceEntry(StringView entry) {
    options = StringUtil::Split(entry, u",");
    if (options.empty()) {
        return;
    }
    file = std::move(options.front());
    options.erase(options.begin());
    elsewhere = file.starts_with(u"../") || file.starts_with(u"..\\");
    if (elsewhere) {
        file.erase(0, file.find_last_of(u"/\\") + 1);
    }
}

ImageOptions::ImageOptions(const ResourceEntry& entry, bool english) {
    for (const String& option : entry.options) {
        if (!Apply(option, english)) {
            Log::Info(Text(u"ｲﾒｰｼﾞのｵﾌﾟｼｮﾝが[bin][res][pt][bi][tri][24][32][565][4444][*.pal][q][@]"
                           u"のどれにも当てはまりません:",
                           entry.file, u",", option));
        }
    }
}

bool ImageOptions::Apply(StringView asWritten, bool english) {
    static const std::map<StringView, ImageFilter> filters = {
        {u"pt", ImageFilter::Point}, {u"bi", ImageFilter::Bilinear}, {u"tri", ImageFilter::Trilinear}};
    static const std::map<StringView, ImageFormat> formats = {{u"24", ImageFormat::RGB24},
                                                              {u"565", ImageFormat::RGB565},
                                                              {u"32", ImageFormat::ARGB32},
                                                              {u"4444", ImageFormat::ARGB4444}};
    String option = StringEx::ToLowerCase(asWritten);
    if (option == u"bin") {
        bin = true;
    } else if (option == u"res") {
        res = true;
    } else if (auto smooth = filters.find(option); smooth != filters.end()) {
        filter = smooth->second;
    } else if (auto pixels = formats.find(option); pixels != formats.end()) {
        format = pixels->second;
    } else if (option.ends_with(u".pal")) {
        palette = asWritten;
    } else if (option.starts_with(u"q+") || option.starts_with(u"q-")) {
        renderQueue = ParseBetween(option.substr(1), -65535, 65535);
    } else if (option.starts_with(u"@")) {
        atlas = option.size() > 1 ? ParseBetween(option.substr(1), -1, 255) : 0;
    } else if (size_t by = option.find(u'x'); by != option.npos) {
        size_t begin = option.starts_with(u"e") ? 1 : 0;
        int32_t w = ParseBetween(option.substr(begin, by - begin), 0, 65535);
        int32_t h = ParseBetween(option.substr(by + 1), 0, 65535);
        if (begin == 0 || english) {
            width = w;
            height = h;
        }
    } else {
        return false;
    }
    return true;
}

SebOptions::SebOptions(const ResourceEntry& entry) {
    for (const String& option : entry.options) {
        u = u || option.starts_with(u"u");
        v = v || option.starts_with(u"v");
    }
}

} // namespace pelta
