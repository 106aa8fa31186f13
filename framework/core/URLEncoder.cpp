/*
 * Converts text to the form used in queries and back, by way of bytes in the named encoding.
 * Encode percent-encodes whole runs of characters between the ones it treats singly. Decode
 * gathers the bytes of the entire text and converts them once at the end, since one character's
 * bytes can be spread over several percent groups.
 */
#include "framework/core/URLEncoder.h"

#include "framework/core/JNumber.h"
#include "framework/core/StringUtil.h"

namespace pelta {

String URLEncoder::Encode(StringView text, StringView encoding) {
    constexpr char16_t Digits[] = u"0123456789ABCDEF";
    String out;
    for (size_t i = 0; i < text.size(); i++) {
        if (text[i] == u' ') {
            out += u'+';
        } else if (StringView(u"*-._").find(text[i]) != StringView::npos) {
            out += text[i];
        } else {
            // The run goes on to the next special character or the end, and is encoded as a whole
            // so that surrogate pairs aren't split. "ab c" gives "%61%62+%63".
            size_t end = std::min(text.find_first_of(u" *-._", i), text.size());
            for (uint8_t byte : StringEx::GetBytes(text.substr(i, end - i), encoding)) {
                out += {u'%', Digits[byte >> 4], Digits[byte & 15]};
            }
            // The loop's own increment then lands on `end`.
            i = end - 1;
        }
    }
    return out;
}

String URLDecoder::Decode(StringView text, StringView encoding) {
    Bytes bytes;
    for (size_t i = 0; i < text.size(); i++) {
        if (text[i] == u'%') {
            // Two characters must follow: "%4" has size 2, and 0 + 2 reaches it, so it throws.
            if (i + 2 >= text.size()) {
                throw FormatException(u"A percent sign ends the text.");
            }
            bytes.push_back(uint8_t(ParseHexadecimal(StringUtil::Trim(text.substr(i + 1, 2)), 8)));
            i += 2;
        } else if (text[i] == u'+') {
            bytes.push_back(' ');
        } else {
            size_t end = std::min(text.find_first_of(u"%+", i), text.size());
            // Plain characters go through the same encoding, so that their bytes fit with those
            // from percent groups.
            Bytes plain = StringEx::GetBytes(text.substr(i, end - i), encoding);
            bytes.insert(bytes.end(), plain.begin(), plain.end());
            i = end - 1;
        }
    }
    return JString::Decode(bytes, encoding);
}

} // namespace pelta
