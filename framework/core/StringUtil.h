#pragma once

#include <optional>
#include <ranges>
#include <span>

#include "framework/core/Text.h"

namespace pelta {

class InputStream;

class StringUtil {
public:
    // Fills "<0>", "<1>" ... with the arguments, which are separated by tabs, each in the player's language.
    static String Replace(StringView value, StringView arguments);
    // What a replacement inserts isn't searched again. The text looked for can't be empty.
    static String Replace(StringView value, StringView oldText, StringView newText);

    // With `escape`, a backslash before the separator keeps it, and Escape is applied to every part.
    static std::vector<String> Split(StringView text, StringView separator, bool trim, bool excludeZeroLength,
                                     bool escape);
    static std::vector<String> Split(StringView text, StringView separator, bool zeroSkip = false) {
        return Split(text, separator, true, zeroSkip, false);
    }
    static std::vector<int32_t> SplitIntegers(StringView text, StringView separator);
    // "\t", "\n" and "\\" become characters; other escapes vanish.
    static String Escape(StringView text);
    // Texts, characters and whole numbers; a list among them is joined as if its parts stood there.
    template <class Part> static void Join(String& out, StringView separator, const Part& part) {
        if constexpr (std::ranges::range<Part> && !std::convertible_to<Part, StringView>) {
            for (const auto& each : part) {
                Join(out, separator, each);
            }
        } else {
            out += Text(out.empty() ? StringView() : separator, part);
        }
    }
    template <class List> static String Join(StringView separator, const List& parts) {
        String out;
        Join(out, separator, parts);
        return out;
    }
    static StringView Trim(StringView text); // blanks and control characters at both ends
    static StringView Trim(StringView text, bool (*isBlank)(char16_t unit));

    // A text padded to a width that counts UTF-8 bytes, so that a full-width character takes three; on the
    // left unless `left` has the text stand there.
    static String FormatString(StringView value, int32_t width, char16_t padding = u' ', bool left = false);
    static String Format(int64_t value, int32_t width, char16_t padding = u' ', bool left = false) {
        return FormatString(NumberText(value), width, padding, left);
    }
    static String ToWideString(StringView text);

    // Bytes that were written by some version of the game: UTF-8 where they are valid UTF-8, else Shift_JIS.
    static String GetString(std::span<const uint8_t> bytes);
    static StringView GetCode(std::span<const uint8_t> bytes);

    // The lines of the rest of a stream; a carriage return stays at the end of its line.
    static std::vector<String> LoadStringArray(InputStream& stream, bool zeroSkip = false);
    // The lines of a file in an archive (JarInflater); none where it isn't there.
    template <class Jar>
    static std::optional<std::vector<String>> LoadStringArray(const Jar& jar, StringView fileName,
                                                              bool zeroSkip = false) {
        const auto stream = jar.GetInputStream(fileName);
        return stream ? std::optional(LoadStringArray(*stream, zeroSkip)) : std::nullopt;
    }
};

} // namespace pelta
