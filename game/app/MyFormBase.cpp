#include "game/app/MyFormBase.h"

#include <limits>

#include "framework/app/IApplication.h"
#include "framework/graphics/Canvas.h"
#include "framework/graphics/SurfaceManagerBase.h"
#include "framework/graphics/TouchOption.h"
#include "game/app/FormManager.h"

namespace game {

using namespace pelta;

namespace {

constexpr int32_t ID_SCROLLBAR = 12, VALUE_SCROLLBAR = 0x40000;

void Count(int32_t& counter) {
    counter = counter == std::numeric_limits<int32_t>::max() ? 0 : counter + 1;
}

uint64_t Magnitude(int64_t value) {
    return value < 0 ? 0 - uint64_t(value) : uint64_t(value);
}

String Digits(bool negative, uint64_t magnitude, bool comma) {
    String digits = NumberText(magnitude);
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
    rest.insert(0, size_t(decimals) - rest.size(), u'0');
    return Text(Digits(value < 0, magnitude / unit, comma), u".", rest);
}

} // namespace

bool MyFormBase::Init() {
    result_ = -1;
    // Keys that are still held don't act on the new screen.
    Canvas::GetInstance().DecideKeyState();
    return true;
}

bool MyFormBase::Update() {
    Count(update_);
    return true;
}

void MyFormBase::Draw(Graphics& g) {
    Count(draw_);
}

bool MyFormBase::Active() const {
    const IApplication* app = IApplication::GetCurrentApp();
    return FormManager::GetInstance().GetTopForm().get() == this && app && app->Focus();
}

void MyFormBase::Pop(int32_t result) {
    result_ = result;
    FormBase::Pop();
}

String MyFormBase::Unit(int64_t value, bool comma) {
    return Digits(value < 0, Magnitude(value), comma);
}

String MyFormBase::YEN(StringView unit, int64_t value, bool comma) {
    const bool japanese = Jp();
    const bool thousands = unit == u"万円" || unit == u"万";
    if (!japanese && Language::GetLanguage() != Languages::English) {
        if (thousands || unit == u"K" || unit == u"\\") {
            return Unit(value, comma) + u"G";
        }
        if (unit == u"円") {
            return (comma ? Comma(value / 100) : Fraction(value, 2, false)) + u"G";
        }
    }
    if (unit == u"\\") {
        return (japanese ? u"\\" : u"$") + Unit(value, comma);
    }
    if (!japanese && thousands) {
        return Text(u"$", Fraction(value, 1, comma), u"K");
    }
    if (!japanese && unit == u"円") {
        return u"$" + (comma ? Comma(value / 100) : Fraction(value, 2, false));
    }
    return Unit(value, comma) + Language::LT(unit);
}

String MyFormBase::UNI(StringView unit, int64_t value, bool comma) {
    if (Jp()) {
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
        return Unit(value * 10, comma) + u"k";
    }
}

void MyFormBase::DrawScrollbarV(int32_t x, int32_t y, int32_t width, int32_t height, int32_t num,
                                int32_t showMax, int32_t valueType) {
    if (const auto& manager = Canvas::GetInstance().GetSurfaceManager()) {
        manager->GetSurfaceList().at(0)->AddTouchComponent(ID_SCROLLBAR, x, y, width, height, VALUE_SCROLLBAR,
                                                           TouchOption::Create({num, showMax, valueType}));
    }
}

} // namespace game
