/*
 * Reads a format into four parts and applies them to what a caller wanted; a part that is missing
 * or unreadable leaves the choice to the caller.
 */
#include "framework/text/TextFormat.h"

#include "framework/core/JNumber.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Types.h"
#include "framework/graphics/Graphics.h"

namespace pelta {

TextFormat::TextFormat(StringView format) {
    std::vector<String> pieces = StringUtil::Split(format, u",");
    // Missing parts become empty and further ones are dropped, so that the four reads below stay
    // in range.
    pieces.resize(4);
    font_ = JInteger::TryParse(pieces[0]).value_or(-1);
    x_ = Change::Read(pieces[1]);
    y_ = Change::Read(pieces[2]);
    anchor_ = JInteger::TryParse(pieces[3]).value_or(-1);
}

int32_t TextFormat::GetAnchor(int32_t anchor) const {
    if (anchor_ == -1) {
        return anchor;
    }
    // A format with just a vertical bit keeps the caller's horizontal ones.
    for (int32_t direction : {Graphics::ANCHOR_HORIZONTAL, Graphics::ANCHOR_VERTICAL}) {
        if ((anchor_ & direction) != 0) {
            anchor &= ~direction;
        }
    }
    return anchor | anchor_;
}

TextFormat::Change TextFormat::Change::Read(StringView piece) {
    if (piece.empty()) {
        return {};
    }
    char16_t mode = u'=';
    // A leading "-" is a change: "-5" means 5 less than the caller's coordinate, not the place -5.
    if (StringView(u"*+-/").find(piece.front()) != StringView::npos) {
        mode = piece.front();
        piece.remove_prefix(1);
    }
    std::optional<float> value = JFloat::TryParse(piece);
    return value ? Change{mode, ToInt(*value * 10)} : Change{};
}

float TextFormat::Change::Apply(float basis) const {
    float value = float(tenths) / 10;
    switch (mode) {
    case u'=':
        return value;
    case u'+':
        return basis + value;
    case u'-':
        return basis - value;
    case u'*':
        return basis * value;
    case u'/':
        // A divisor of 0 leaves the coordinate as it was.
        return value == 0 ? basis : basis / value;
    default:
        return basis;
    }
}

} // namespace pelta
