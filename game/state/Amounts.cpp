/*
 * Turns whole numbers into text for counts, money and pieces, with unit and scale chosen by the
 * game's language. Sign and magnitude are split first, so grouping and decimals work on unsigned
 * digits. The Japanese unit serves as a key: YEN compares it exactly, while UNI searches in it.
 */
#include "game/state/Amounts.h"

#include "framework/text/Language.h"

namespace game {

using namespace pelta;

namespace {

// Negating after the conversion to unsigned also works for the smallest int64_t, whose positive
// counterpart the signed type can't hold.
uint64_t Magnitude(int64_t value) {
    return value < 0 ? 0 - uint64_t(value) : uint64_t(value);
}

String Digits(bool negative, uint64_t magnitude, bool comma) {
    String digits = NumberText(magnitude);
    // Works from the right and stops at three digits or fewer, so no comma leads: 1234567 becomes
    // 1234,567 and then 1,234,567.
    for (size_t end = digits.size(); comma && end > 3; end -= 3) {
        digits.insert(end - 3, u",");
    }
    return negative ? u"-" + digits : digits;
}

// The value in a unit as large as 10 to the power of `decimals` of its own. An amount between 0 and -1 keeps
// its sign.
String Fraction(int64_t value, int32_t decimals, bool comma) {
    uint64_t unit = decimals == 1 ? 10 : 100, magnitude = Magnitude(value);
    String rest = NumberText(magnitude % unit);
    // Without the padding, 1205 with two decimals would read 12.5 instead of 12.05.
    rest.insert(0, size_t(decimals) - rest.size(), u'0');
    return Text(Digits(value < 0, magnitude / unit, comma), u".", rest);
}

// Of a value in hundreds: "$0", "$500K", "-$12.5K".
String Dollars(int64_t hundreds, bool comma) {
    if (hundreds == 0) {
        return u"$0";
    }
    const uint64_t magnitude = Magnitude(hundreds), rest = magnitude % 10;
    const String thousands = Digits(false, magnitude / 10, comma);
    return Text(hundreds < 0 ? u"-$" : u"$", thousands, rest == 0 ? String() : Text(u".", rest), u"K");
}

} // namespace

String Amounts::Unit(int64_t value, bool comma) {
    return Digits(value < 0, Magnitude(value), comma);
}

String Amounts::YEN(StringView unit, int64_t value, bool comma) {
    const bool japanese = Language::Japanese();
    const bool thousands = unit == u"万円" || unit == u"万";
    if (!japanese && Language::GetLanguage() != Languages::English) {
        if (thousands || unit == u"K" || unit == u"\\") {
            return Unit(value, comma) + u"G";
        }
        if (unit == u"円") {
            // With commas the hundredths are dropped: 1250 gives 12G, but 12.50G without.
            return (comma ? Comma(value / 100) : Fraction(value, 2, false)) + u"G";
        }
    }
    if (unit == u"\\") {
        return (japanese ? u"\\" : u"$") + Unit(value, comma);
    }
    // A unit of 10,000 yen counts as 100 dollars, so 5000 becomes $500K.
    if (!japanese && thousands) {
        return Dollars(value, comma);
    }
    if (!japanese && unit == u"円") {
        return u"$" + (comma ? Comma(value / 100) : Fraction(value, 2, false));
    }
    return Unit(value, comma) + Language::LT(unit);
}

String Amounts::UNI(StringView unit, int64_t value, bool comma) {
    if (Language::Japanese()) {
        return Text(Unit(value, comma), unit);
    }
    if (unit.find(u"万") == unit.npos) {
        return Unit(value, comma);
    }
    const bool pieces = unit.find(u"万台") != unit.npos;
    switch (Language::GetLanguage()) {
    case Languages::Korean:
        return Unit(value, comma) + (pieces ? u"만 대 " : u"만");
    case Languages::Chinese:
        return Unit(value, comma) + (pieces ? u"万台" : u"万");
    case Languages::TraditionalChinese:
        return Unit(value, comma) + (pieces ? u"萬台" : u"萬");
    default:
        // From ten thousands to thousands: 12 becomes 120k.
        return Unit(value * 10, comma) + u"k";
    }
}

} // namespace game
