/*
 * Gives the screens their common behaviour: counters, a result, number formats, touch regions and
 * window frames. Drawing a window or a scroll bar adds touch regions to the current surface.
 * GetTouchValue and SetTouchValue tie types of touch values to the saved settings, and setting one
 * also applies it to the sound or the screen. Money and numbers all go through Digits, which works
 * on the magnitude and adds the sign last.
 */
#include "game/app/MyFormBase.h"

#include "framework/app/Dialog.h"
#include "framework/app/IApplication.h"
#include "framework/core/StringUtil.h"
#include "framework/graphics/Canvas.h"
#include "framework/graphics/SurfaceManagerBase.h"
#include "framework/graphics/TouchOption.h"
#include "framework/resources/SoundPlayer.h"
#include "game/app/FormManager.h"
#include "game/app/Main.h"
#include "game/state/AppData.h"

namespace game {

using namespace pelta;

namespace {

constexpr int32_t ID_RIGHT_ARROW = 1, ID_SCROLLBAR = 12, ID_LEFT_ARROW = 23; // kinds of touch regions
constexpr int32_t OwnButtons = ui::Dialog::DIALOG_YESNOCANCEL + 1;           // a dialog's type
// The low 16 bits are free for the value that Tv adds: VALUE_BGM_LEVEL with 3 is 0x80003.
constexpr int32_t VALUE_KEY = 0x10000, VALUE_SCROLLBAR = 0x40000, VALUE_BGM_LEVEL = 0x80000,
                  VALUE_SE_LEVEL = 0x90000, VALUE_CURRENCY = 0xA0000, VALUE_ORIENTATION = 0xB0000;

uint64_t Magnitude(int64_t value) {
    // The subtraction is unsigned because the lowest int64_t has no positive counterpart.
    return value < 0 ? 0 - uint64_t(value) : uint64_t(value);
}

String Digits(bool negative, uint64_t magnitude, bool comma) {
    String digits = NumberText(magnitude);
    // Commas go in from the right, so the places further left stay valid: "1234567", "1234,567",
    // "1,234,567".
    for (size_t end = digits.size(); comma && end > 3; end -= 3) {
        digits.insert(end - 3, u",");
    }
    return negative ? u"-" + digits : digits;
}

// The value in a unit as large as 10 to the power of `decimals` of its own. An amount between 0 and -1 keeps
// its sign.
String Fraction(int64_t value, int32_t decimals, bool comma) {
    // `decimals` has to be 1 or 2. For -5 with 2 decimals the unit is 100, the whole part 0 and
    // the rest "05", which gives "-0.05".
    uint64_t unit = decimals == 1 ? 10 : 100, magnitude = Magnitude(value);
    String rest = NumberText(magnitude % unit);
    rest.insert(0, size_t(decimals) - rest.size(), u'0');
    return Text(Digits(value < 0, magnitude / unit, comma), u".", rest);
}

void AddTouch(int32_t id, int32_t x, int32_t y, int32_t width, int32_t height, int32_t value,
              const TouchOption& option) {
    // Without a current surface the region is dropped.
    if (SurfaceBase* surface = SurfaceManagerBase::CurrentSurface()) {
        surface->AddTouchComponent(id, x, y, width, height, value, option);
    }
}

void SetLevel(int32_t slot, int32_t soundType, int32_t level) {
    int32_t& stored = AppData::GetInstance().sysSave_.ints[slot];
    // An unchanged level leaves the player alone.
    if (level == stored) {
        return;
    }
    stored = level;
    if (soundType == SoundPlayer::TYPE_BGM) {
        // Each level adds 51, so level 5 is a volume of 255. Level 0 is also muted below.
        Main::SetMusicVolume(level * 51);
    } else {
        SoundPlayer::GetInstance().SetVolume(soundType, level * 51);
    }
    SoundPlayer::GetInstance().SetMute(soundType, level == 0);
}

} // namespace

bool MyFormBase::Init() {
    // A screen that is opened again must not show its former result.
    result_ = -1;
    // Keys that are still held don't act on the new screen.
    Canvas::GetInstance().DecideKeyState();
    return true;
}

bool MyFormBase::Update() {
    CountUp(update_);
    return true;
}

void MyFormBase::Draw(Graphics& g) {
    // DrawWindow takes the swing of its arrows from this count, so a screen that overrides Draw
    // has to call this one to keep them moving.
    CountUp(draw_);
}

bool MyFormBase::Active() const {
    const IApplication* app = IApplication::GetCurrentApp();
    return AppData::IsTopForm(*this) && app && app->Focus();
}

void MyFormBase::Pop(int32_t result) {
    // Set before the screen goes, so that the result is there once it has been taken off.
    result_ = result;
    FormBase::Pop();
}

String MyFormBase::Unit(int64_t value, bool comma) {
    return Digits(value < 0, Magnitude(value), comma);
}

String MyFormBase::YEN(StringView unit, int64_t value, bool comma) {
    const bool japanese = Jp();
    const bool thousands = unit == u"万円" || unit == u"万";
    // Languages other than Japanese and English count in G. 12345 in u"円" is "123G" with commas
    // and "123.45G" without.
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
        // One decimal turns ten thousands of yen into thousands of dollars at 100 yen each: 123 is
        // "$12.3K".
        return Text(u"$", Fraction(value, 1, comma), u"K");
    }
    if (!japanese && unit == u"円") {
        // With commas the cents are cut off, not rounded: 199 is "$1".
        return u"$" + (comma ? Comma(value / 100) : Fraction(value, 2, false));
    }
    return Unit(value, comma) + Language::LT(unit);
}

String MyFormBase::UNI(StringView unit, int64_t value, bool comma) {
    if (Jp()) {
        return Text(Unit(value, comma), unit);
    }
    // Outside Japanese, a unit that doesn't count in ten thousands is left out and the bare number
    // stays.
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
        // Ten thousands become thousands: 5 is "50k".
        return Unit(value * 10, comma) + u"k";
    }
}

void MyFormBase::DrawScrollbarV(int32_t x, int32_t y, int32_t width, int32_t height, int32_t num,
                                int32_t showMax, int32_t valueType) {
    // The options are read by position: the rows, the rows that show, the type of value.
    AddTouch(ID_SCROLLBAR, x, y, width, height, VALUE_SCROLLBAR,
             TouchOption::Create({num, showMax, valueType}));
}

void MyFormBase::Push(StringView text, StringView buttons, DialogForm::OnFinishMethod onFinish) {
    // Tabs separate the labels of the buttons.
    Push(std::make_shared<DialogForm>(OwnButtons, u"", text, StringUtil::Split(buttons, u"\t"), false,
                                      std::move(onFinish)));
}

int32_t MyFormBase::GetTouchValue(int32_t type, int32_t index) {
    const auto& settings = AppData::GetInstance().sysSave_.ints;
    switch (type) {
    case VALUE_BGM_LEVEL:
        return settings[AppData::SYSSAVEI_BGM_LEVEL];
    case VALUE_SE_LEVEL:
        return settings[AppData::SYSSAVEI_SE_LEVEL];
    case VALUE_CURRENCY:
        return settings[AppData::SYSSAVEI_CURRENCY];
    case VALUE_ORIENTATION:
        // This is the orientation that is held, or -1 where it is free, and not the value that was
        // passed to SetTouchValue.
        return settings[AppData::SYSSAVEI_SCREEN_ORIENTATION];
    default:
        return 0;
    }
}

void MyFormBase::SetTouchValue(int32_t type, int32_t value) {
    auto& settings = AppData::GetInstance().sysSave_.ints;
    switch (type) {
    case VALUE_KEY:
        // The mask keeps the shift within the 32 bits of the key state; a wider shift would be
        // undefined.
        Canvas::GetInstance().KeyClick(1 << (value & 31));
        break;
    case VALUE_BGM_LEVEL:
        SetLevel(AppData::SYSSAVEI_BGM_LEVEL, SoundPlayer::TYPE_BGM, value);
        break;
    case VALUE_SE_LEVEL:
        SetLevel(AppData::SYSSAVEI_SE_LEVEL, SoundPlayer::TYPE_SE, value);
        break;
    case VALUE_CURRENCY:
        settings[AppData::SYSSAVEI_CURRENCY] = value;
        FormManager::GetInstance().DrawAllForms();
        break;
    case VALUE_ORIENTATION: // held as it is now, or free
        settings[AppData::SYSSAVEI_SCREEN_ORIENTATION] = value != 0 ? IApplication::GetOrientation() : -1;
        IApplication::SetOrientation(settings[AppData::SYSSAVEI_SCREEN_ORIENTATION]);
        FormManager::GetInstance().DrawAllForms();
        break;
    }
}

MyFormBase::Window MyFormBase::DrawWindow(Graphics& g, int32_t width, int32_t height, StringView title,
                                          const WindowStyle& style) {
    // A window that is higher than what is left of the screen moves up.
    const SurfaceBase* view = SurfaceManagerBase::CurrentSurface();
    // A window 250 high on a surface of 240, with the origin at 0, moves by -10. One that fits
    // stays at 0.
    const int32_t top = view ? std::min(0, view->GetGameHeight() - height - g.GetOriginY()) : 0;
    // Pages count from 0 but are shown from 1: page 1 of 3 reads " 2/3".
    String page = style.PageMax > 0 ? Text(u" ", style.Page + 1, u"/", style.PageMax) : String();
    AppData::DrawWindow(g, width, height, top, Text(title, page));

    const int32_t flag = style.Flag | (style.PageMax > 1 ? WNDFLAG_LEFT_ARW | WNDFLAG_RIGHT_ARW : 0);
    // Only the top screen gets arrows to touch, so a window that is covered by another doesn't
    // react to them.
    if (AppData::IsTopForm(*this)) {
        CountUp(arwFrame_);
        const bool beside = style.BarArwSpace == -1;
        // The arrows swing outwards by 0 to 2 pixels, a step every four draws, or by 0 to 3, a
        // step every five calls. At rest, those beside a window 200 wide start at 32 and 205.
        const int32_t swing = beside ? draw_ / 4 % 3 : arwFrame_ % 20 / 5;
        const int32_t left = beside ? 132 - width / 2 - swing : 114 - style.BarArwSpace - swing;
        const int32_t right = beside ? width / 2 + 105 + swing : style.BarArwSpace + 123 + swing;
        const int32_t y = top + (240 - height) / 2 + 5;
        const auto option = TouchOption::Create().Margin(35, 35, 30, 30);
        if (flag & WNDFLAG_LEFT_ARW) {
            AddTouch(ID_LEFT_ARROW, left, y, 4, 8, 16, option);
        }
        if (flag & WNDFLAG_RIGHT_ARW) {
            AddTouch(ID_RIGHT_ARROW, right, y, 4, 8, 18, option);
        }
    }

    Window window;
    // The window is centred on 120 both ways, and the area begins below the title. A window 200 by
    // 160 that isn't moved spans 20 to 220 across and ends at 200.
    const int32_t x = 120 - width / 2, y = top + TITLE_HEIGHT - height / 2 + 120;
    window.Area = {x, y, x + width, y + height - TITLE_HEIGHT};
    window.Box = {x + style.SideSpace, y + style.TopSpace, window.Area.Right - style.SideSpace,
                  window.Area.Bottom - style.BottomSpace};
    // The flag only decides whether the box is drawn; its bounds are returned in either case.
    if (flag & WNDFLAG_BOX) {
        AppData::DrawBox(g, window.Box.Left, window.Box.Top, window.Box.Right, window.Box.Bottom);
    }
    return window;
}

} // namespace game
