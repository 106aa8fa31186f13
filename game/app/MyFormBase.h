#pragma once

#include "framework/app/FormBase.h"
#include "framework/graphics/TouchEvent.h"
#include "framework/text/Language.h"

namespace game {

// What the game's screens have in common: they count their updates, end with a result, and write numbers and
// money as the player's language does.
class MyFormBase : public pelta::FormBase {
public:
    using pelta::FormBase::FormBase;

    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;
    virtual bool OnTouchEvent(const pelta::TouchEvent& event) { return true; }

    // On top, and the player is looking.
    bool Active() const;
    void Pop(int32_t result);
    using pelta::FormBase::Pop;
    int32_t GetResult() const { return result_; } // -1: none yet

    static int32_t Tv(int32_t type, int32_t value) { return type | (value & 0xFFFF); }
    static bool Jp() { return pelta::Language::Japanese(); }
    static bool En() { return pelta::Language::English(); }

    static pelta::String Unit(int64_t value, bool comma);
    static pelta::String Comma(int64_t value) { return Unit(value, true); }
    // An amount in a unit of the Japanese texts: u"円", u"万円", u"万", u"K" or u"\\". Other languages have a
    // currency of their own.
    static pelta::String YEN(pelta::StringView unit, int64_t value, bool comma = true);
    static pelta::String YEN(int64_t value) { return YEN(u"円", value); }
    // A number of pieces in ten thousands: u"万台" or u"万".
    static pelta::String UNI(pelta::StringView unit, int64_t value, bool comma = true);

    // A scroll bar for `num` rows, of which `showMax` show; its value has the type given.
    static void DrawScrollbarV(int32_t x, int32_t y, int32_t width, int32_t height, int32_t num,
                               int32_t showMax, int32_t valueType);

protected:
    int32_t update_ = 0, draw_ = 0; // how often it was updated and drawn; they wrap to 0
    int32_t result_ = -1;
};

} // namespace game
