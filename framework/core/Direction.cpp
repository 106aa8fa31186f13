#include "framework/core/Direction.h"

#include <unicode/uchar.h>
#include <unicode/utf16.h>

namespace pelta {
namespace {

// Marks that set the direction of what follows until they are ended.
bool BeginsIsolate(char16_t unit) {
    return unit >= 0x2066 && unit <= IsolateBegin;
}
bool IsEmbedding(char16_t unit) {
    return unit >= 0x202A && unit <= 0x202E;
}

} // namespace

bool TurnsOthers(StringView text) {
    constexpr uint32_t Letters =
        U_MASK(U_RIGHT_TO_LEFT) | U_MASK(U_RIGHT_TO_LEFT_ARABIC) | U_MASK(U_ARABIC_NUMBER);
    for (size_t i = 0; i < text.size();) {
        const char16_t unit = text[i];
        UChar32 character;
        U16_NEXT(text.data(), i, text.size(), character);
        if (unit >= 0x590 && (IsEmbedding(unit) || BeginsIsolate(unit) || unit == IsolateEnd ||
                              U_MASK(u_charDirection(character)) & Letters)) {
            return true;
        }
    }
    return false;
}

String Isolated(StringView text) {
    if (text.empty()) {
        return {};
    }
    String out(1, IsolateBegin);
    size_t open = 1;
    for (char16_t unit : text) {
        if (IsEmbedding(unit) || (unit == IsolateEnd && open == 1)) {
            continue;
        }
        open += BeginsIsolate(unit);
        open -= unit == IsolateEnd;
        out += unit;
    }
    return out.append(open, IsolateEnd);
}

} // namespace pelta
