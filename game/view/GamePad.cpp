/*
 * Draws the phone's keys from picture sheets and turns touches on them into key events for Canvas.
 * Draw converts the surface to the pad's own units and hands over to DrawFull, DrawPlain or
 * DrawOverlap by mode_; these place buttons through AddTouch, which paints a button and registers
 * its touch region in the same step. OnTouchEvent later receives those regions and sorts them by
 * button id, so drawing decides what can be touched. Load has to run first; pieces of a sheet that
 * didn't load are skipped.
 */
#include "game/view/GamePad.h"

#include <ctime>

#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Config.h"
#include "framework/core/Finally.h"
#include "framework/core/JString.h"
#include "framework/core/JSystem.h"
#include "framework/core/Log.h"
#include "framework/core/Types.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/Image.h"
#include "framework/storage/JarInflater.h"
#include "framework/text/Language.h"
#include "framework/text/TextLayout.h"
#include "game/saves/AppData.h"
#include "game/state/FlowState.h"
#include "game/state/MyConfig.h"
#include "game/view/FormManager.h"
#include "game/view/GameView.h"
#include "game/view/MyFormBase.h"
#include "game/view/Square.h"
#include "game/view/SurfaceManager.h"
#include "game/view/TouchEffectManager.h"

namespace game {

using namespace pelta;

namespace {

// The pieces of the pictures: where they are drawn from the button's place, and where they lie in the picture
// as it was designed. They are drawn in that size.
enum Piece : int32_t {
    // Up to TEX_COLON these numbers are indexes into TEXTURES, so both lists have to stay in the
    // same order; a piece put into only one of them shifts the pictures after it.
    TEX_BG_SHOW,
    TEX_BG_HIDE_TOP,
    TEX_BG_HIDE_BOTTOM,
    TEX_BUTTON,
    TEX_BUTTON_L, // pressed
    TEX_BUTTON_H, // without function
    TEX_SBUTTON,
    TEX_SBUTTON_L,
    TEX_SBUTTON_H,
    TEX_UP_L,
    TEX_DOWN_L,
    TEX_LEFT_L,
    TEX_RIGHT_L,
    TEX_SELECT_L,
    TEX_PELTA1, // the site button's face
    TEX_PELTA2,
    TEX_COPYLIGHT,
    TEX_COPYLIGHT_EN,
    TEX_PAD_ON,
    TEX_PAD_OFF,
    TEX_SOFT1_FRAME,
    TEX_SOFT2_FRAME,
    TEX_COLON,
    TEX_0,
    // GetTexture takes whatever lies from here on as a gauge. TEX_BATTERY_CHARGE is simply the one
    // after the fullest, number 14, and stands in the same rows.
    TEX_BATTERY0 = TEX_0 + 10, // empty
    TEX_BATTERY13 = TEX_BATTERY0 + 13,
    TEX_BATTERY_CHARGE,
    TEX_NONE = -1
};
// image counts the sheets as FILENAMES does. x and y make up for pictures of different sizes: a
// pressed soft key has -5 and -7, because its picture is 81 by 47 instead of 73 by 37.
struct Texture {
    int32_t image, x, y;
    Rect source;
};
constexpr Texture TEXTURES[] = {
    {0, 0, 0, {0, 0, 320, 160}},    {1, 0, 0, {0, 67, 320, 50}},     {1, 0, 0, {0, 118, 320, 90}},
    {0, 0, 0, {1, 161, 73, 37}},    {0, -5, -7, {75, 161, 81, 47}},  {0, -1, 1, {237, 161, 73, 34}},
    {0, 0, 0, {0, 198, 75, 20}},    {0, -5, -2, {320, 230, 82, 22}}, {0, -1, 0, {237, 196, 73, 17}},
    {0, 0, 0, {322, 1, 109, 57}},   {0, 0, 0, {322, 59, 109, 57}},   {0, 0, 0, {322, 117, 56, 109}},
    {0, 0, 0, {379, 117, 56, 109}}, {0, 0, 0, {157, 161, 78, 78}},   {0, 0, 0, {432, 13, 21, 19}},
    {0, 0, 0, {454, 13, 20, 19}},   {0, 0, 0, {432, 0, 52, 12}},     {0, 0, 0, {432, 53, 52, 12}},
    {0, 0, 0, {432, 65, 20, 12}},   {0, 0, 0, {453, 65, 20, 12}},    {1, -1, 0, {320, 0, 84, 46}},
    {1, 1, 0, {320, 46, 84, 46}},   {2, 0, 0, {102, 1, 3, 10}},
};

// Digits and gauges lie in rows.
Texture GetTexture(int32_t piece) {
    // Gauges stand five to a row, 21 by 12 apart: number 7 is in column 2 of row 1, at x 42 and y
    // 27. They are tested first, as their numbers are above TEX_0 too.
    if (piece >= TEX_BATTERY0) {
        const int32_t gauge = piece - TEX_BATTERY0;
        return {2, 0, 0, {21 * (gauge % 5), 15 + 12 * (gauge / 5), 21, 11}};
    }
    return piece >= TEX_0 ? Texture{2, 0, 0, {2 + 10 * (piece - TEX_0), 1, 8, 10}} : At(TEXTURES, piece);
}

constexpr StringView FILENAMES[] = {u"keypad01.png", u"keypad02.png", u"battery.png"};
constexpr int32_t SheetWidths[] = {484, 405, 128};
constexpr int32_t BatterySheet = 2;

constexpr int32_t FontSize = 14;
constexpr int32_t FrameWidth = 84, FrameHeight = 46; // of a soft key over the view
constexpr int32_t OverlayForm = 4, RankForm = 3, DebugForm = 5;

// How far a button can be touched beyond its pressed picture, and its pictures.
struct Button {
    int32_t left, right, top, bottom;
    int32_t picture, pressed, disabled;
};

// The rows follow the ids from ID_SOFT1 to ID_SELECT. A negative margin pulls the region's edge
// inside the picture. The pad switches are tested before the developers' buttons, because their
// ids 21 and 22 are above ID_DEBUG as well.
const Button& GetButton(int32_t id) {
    static constexpr Button Buttons[] = {
        {10, -7, 10, 10, TEX_BUTTON, TEX_BUTTON_L, TEX_BUTTON_H},   // the soft keys
        {-6, 10, 10, 10, TEX_BUTTON, TEX_BUTTON_L, TEX_BUTTON_H},   //
        {10, -7, 10, 10, TEX_BUTTON, TEX_BUTTON_L, TEX_BUTTON_H},   //
        {-6, 10, 10, 10, TEX_BUTTON, TEX_BUTTON_L, TEX_BUTTON_H},   //
        {10, 10, 10, 10, TEX_BUTTON, TEX_BUTTON_L, TEX_BUTTON_H},   //
        {10, -7, 10, 10, TEX_BUTTON, TEX_BUTTON_L, TEX_BUTTON_H},   //
        {25, 29, 0, -9, TEX_UP_L, TEX_UP_L, TEX_NONE},              // the cross
        {27, 27, -5, 20, TEX_DOWN_L, TEX_DOWN_L, TEX_NONE},         //
        {30, -8, 27, 27, TEX_LEFT_L, TEX_LEFT_L, TEX_NONE},         //
        {-7, 30, 25, 26, TEX_RIGHT_L, TEX_RIGHT_L, TEX_NONE},       //
        {-16, -15, -16, -15, TEX_SELECT_L, TEX_SELECT_L, TEX_NONE}, //
    };
    static constexpr Button Developer{1, 1, 0, 0, TEX_SBUTTON, TEX_SBUTTON_L, TEX_SBUTTON_H},
        PadOn{10, 10, 10, 10, TEX_SBUTTON, TEX_SBUTTON_L, TEX_SBUTTON_H},
        PadOff{10, -7, 10, 10, TEX_SBUTTON, TEX_SBUTTON_L, TEX_SBUTTON_H};
    return id == GamePad::ID_PAD_ON    ? PadOn
           : id == GamePad::ID_PAD_OFF ? PadOff
           : id >= GamePad::ID_DEBUG   ? Developer
                                       : At(Buttons, id);
}

bool IsCross(int32_t id) {
    return id >= GamePad::ID_UP && id <= GamePad::ID_SELECT;
}
bool IsArrow(int32_t id) {
    return id >= GamePad::ID_UP && id <= GamePad::ID_RIGHT;
}

// Whether the left soft key opens the maker's site.
bool IsSiteButton() {
    const Canvas::Caption& caption = Canvas::GetInstance().GetSoftLabelL();
    return caption && (*caption == u"ｻｲﾄ" || StringEx::EqualsIgnoreCase(*caption, u"site") ||
                       StringEx::EqualsIgnoreCase(*caption, u"web"));
}

bool HasCaption(const Canvas::Caption& caption) {
    return caption && !caption->empty();
}

String GetCaption(int32_t id, int32_t page) {
    const Canvas& canvas = Canvas::GetInstance();
    switch (id) {
    case GamePad::ID_SOFT1:
    case GamePad::ID_WEB:
        return canvas.GetSoftLabelL().value_or(String());
    case GamePad::ID_SOFT2:
        return canvas.GetSoftLabelR().value_or(String());
    case GamePad::ID_SOFT3:
        return canvas.GetSoftLabel(2).value_or(String());
    case GamePad::ID_SOFT4:
        return canvas.GetSoftLabel(3).value_or(String());
    case GamePad::ID_SOFTM:
        return (canvas.GetSoftLabel(2) ? canvas.GetSoftLabel(2) : canvas.GetSoftLabel(3)).value_or(String());
    case GamePad::ID_DEBUG:
        return u"debug";
    case GamePad::ID_SKIP:
        return u"skip";
    case GamePad::ID_DIALOG:
        return u"dialog";
    case GamePad::ID_HITTEST:
        return u"hittest";
    case GamePad::ID_OPTION:
        return Text(page + 1, u" / ", 2);
    case GamePad::ID_PAUSE:
        return FormManager::GetInstance().IsPause() ? u"play" : u"pause";
    case GamePad::ID_CAPTCHA:
        return u"captcha";
    case GamePad::ID_HIDE:
        return u"hide";
    default:
        return {};
    }
}

int32_t TopFormId() {
    const std::shared_ptr<FormBase> top = FormManager::GetInstance().GetTopForm();
    return top ? top->GetId() : -1;
}

bool ShowsDeveloperButtons() {
    return Config::DEBUG && !FormManager::GetInstance().IsCapturing();
}

void DrawVersion(Graphics& g, float x, float y, bool bold) {
    if (!GamePad::versionVisible_ || (Config::DEBUG && FormManager::GetInstance().IsCapturing())) {
        return;
    }
    static const String version = [] {
        String digits = Text(MyConfig::APPLI_VERSION);
        return u"ver " + digits.insert(1, u".");
    }();
    g.SetColor(Graphics::WHITE);
    if (bold) {
        g.DrawStringBold(version, x, y, Graphics::GetColorOfRGB(30, 30, 30), Graphics::ANCHOR_CENTER);
    } else {
        g.DrawString(version, x, y, Graphics::ANCHOR_CENTER);
    }
}

// The time on every other clock in the room. JCalendar has no summer time.
std::tm LocalTime() {
    const std::time_t seconds = JSystem::CurrentTimeMillis() / 1000;
    std::tm local{};
    tzset(); // the player may have travelled
    localtime_r(&seconds, &local);
    return local;
}

} // namespace

GamePad& GamePad::GetInstance() {
    return Deref(SurfaceManager::gpad_);
}

void GamePad::Load(const JarInflater& jar) {
    for (size_t i = 0; i < images_.size(); i++) {
        // A sheet missing from the jar leaves its place empty; drawing and touch effects check for
        // that before they use the picture.
        if (std::optional<Bytes> sheet = jar.GetData(FILENAMES[i])) {
            images_[i] = Image::Load(*sheet);
        }
    }
}

// Pictures

const std::shared_ptr<Image>& GamePad::GetImage(int32_t piece) const {
    return images_[size_t(GetTexture(piece).image)];
}

// The sheets can come in a higher resolution. Those of some widths were designed larger, with the same
// pieces.
Rect GamePad::GetSource(int32_t piece) const {
    constexpr int32_t LargerWidths[] = {384, 512, 576, 768}, LargerDesign = 512;
    const Texture texture = GetTexture(piece);
    // The first sheet decides for both keypad sheets. If it is 768 wide, the pad's 320 by 160
    // background is read as 480 by 240, since 768 / 512 is 1.5; if it is 968 wide, 484 applies and
    // the factor is 2. The battery's sheet always goes by its own width. The piece's image must be
    // loaded, which both callers test beforehand.
    const bool larger = texture.image != BatterySheet && images_[0] &&
                        std::ranges::count(LargerWidths, images_[0]->GetWidth()) > 0;
    return texture.source * Deref(GetImage(piece)).GetWidth() /
           (larger ? LargerDesign : SheetWidths[texture.image]);
}

void GamePad::DrawImage(Graphics& g, float x, float y, int32_t piece, float size) const {
    const Texture texture = GetTexture(piece);
    DrawScaledImage(g, x + size * float(texture.x), y + size * float(texture.y),
                    size * float(texture.source.Width), size * float(texture.source.Height), piece);
}

void GamePad::DrawScaledImage(Graphics& g, float x, float y, float width, float height, int32_t piece) const {
    if (const std::shared_ptr<Image>& image = GetImage(piece)) {
        const Rect source = GetSource(piece);
        g.DrawScaledImage(image, x, y, width, height, source.X, source.Y, source.Width, source.Height);
    }
}

void GamePad::Draw(Graphics& g) {
    // The ratio is in percent, so pad turns pixels into the pad's units: at 200 a surface 640
    // pixels wide is 320 units wide. After g.Scale the drawing calls take those units.
    const float scale = GetScaleRatio(), pad = 100 / scale;
    const GameView& view = GameView::GetInstance();
    // The pixels between the lower edge of the view and that of the pad. Where the pad's surface
    // covers the view too, area.top tells how far down the free part starts.
    const int32_t below = GetY() + GetHeight() - view.GetY() - view.GetHeight();
    g.PushFont(FontSize);
    Font::PushLocalizeSetting(false);
    g.Scale(scale);
    g.SetRenderRect(float(GetX()) * pad, float(GetY()) * pad, float(GetWidth()) * pad,
                    float(GetHeight()) * pad);
    const int32_t height = ToInt(float(GetHeight()) * pad);
    const Area area{ToInt(float(GetWidth()) * pad), height, height - ToInt(float(below) * pad)};
    const float top = float(GetHeight() - below);
    switch (mode_) {
    case MODE_FULL:
        DrawScaledImage(g, 0, (top - 0.5f) * pad, float(GetWidth()) * pad, float(below) * pad, TEX_BG_SHOW);
        DrawFull(g, area);
        break;
    case MODE_PLAIN:
        // The strip's picture is given at least 90 pixels of height. Where less is free, as with
        // 46, it runs over the lower edge instead of being squashed.
        DrawScaledImage(g, 0, (top - 1) * pad, float(GetWidth()) * pad, float(std::max(below, 90) + 1) * pad,
                        TEX_BG_HIDE_BOTTOM);
        DrawPlain(g, area);
        break;
    case MODE_OVERLAP:
        DrawOverlap(g, area);
        break;
    }
    Font::PopLocalizeSetting();
    g.PopFont();
}

void GamePad::DrawFull(Graphics& g, const Area& area) {
    const float top = float(area.top);
    // The cross is already painted in the background; here its parts get their regions and their
    // pressed pictures. Neighbouring arrows overlap at the corners: Up reaches from 79 to 242
    // across and Left from 49 to 127. Select gets only 47 by 47 of its 78 by 78 picture, from 137
    // to 184, which keeps it clear of all four.
    AddTouch(g, ID_UP, 104, top, Canvas::KEY_UP);
    AddTouch(g, ID_DOWN, 106, top + 107, Canvas::KEY_DOWN);
    AddTouch(g, ID_LEFT, 79, top + 27, Canvas::KEY_LEFT);
    AddTouch(g, ID_RIGHT, 186, top + 25, Canvas::KEY_RIGHT);
    AddTouch(g, ID_SELECT, 121, top + 41, Canvas::KEY_SELECT);
    if (ShowsDeveloperButtons() && !hideDebugButton_) {
        AddTouch(g, ID_DEBUG, 5, top + 80, Canvas::KEY_0);
        AddTouch(g, ID_SKIP, 243, top + 110, Canvas::KEY_4);
        if (!Config::PTW) {
            AddTouch(g, ID_DIALOG, 243, top + 90, Canvas::KEY_6);
            AddTouch(g, ID_HITTEST, 243, top + 64);
        }
    }
    AddSoftKey(g, ID_SOFT1, 5, top + 7);
    AddSoftKey(g, ID_SOFT2, 243, top + 7);
    AddTouch(g, ID_PAD_OFF, 5, float(area.height - 28));
    DrawRights(g, 15, top + 48);
    DrawStatus(g, 292, top + 142);
    DrawVersion(g, 277, top + 45, false);
}

void GamePad::DrawPlain(Graphics& g, const Area& area) {
    const float top = float(area.top), y = top + (Config::DEBUG ? 4 : 7), right = float(area.width);
    AddSoftKey(g, ID_SOFT1, 5, y);
    AddSoftKey(g, ID_SOFT2, right - 77, y);
    DrawMiddleSoftKeys(g, area.width, y);
    // With 90 free, the rights and the version fit under the soft keys, more than 40 down. With
    // only 46 they would fall outside, so they move up and inwards between the two keys.
    if (area.Below() >= 60) {
        DrawRights(g, 15, top + 48);
        DrawVersion(g, right - 43, top + 45, false);
    } else { // there is only room between the soft keys
        DrawRights(g, 92, top + 20);
        DrawVersion(g, right - 114, top + 17, false);
    }
    // Hiding replaces the developers' row with an undrawn strip along the lower edge: a click on
    // ID_HIDE toggles hide_, so something has to be left there to bring the row back.
    if (hide_) {
        AddTouchComponent(ID_HIDE, 0, area.height - 30, area.width, 35, 0);
    } else if (ShowsDeveloperButtons() && !hideDebugButton_) {
        DrawDeveloperRow(g, area);
    } else if (!Config::DEBUG && SurfaceManager::HasRoomForFullPad()) {
        AddTouch(g, ID_PAD_ON, 122, float(area.height - 28));
    }
}

// The third and the fourth soft key, or one of them alone in the middle.
void GamePad::DrawMiddleSoftKeys(Graphics& g, int32_t width, float y) {
    constexpr float KeyWidth = 73;
    const Canvas& canvas = Canvas::GetInstance();
    const Canvas::Caption &third = canvas.GetSoftLabel(2), &fourth = canvas.GetSoftLabel(3);
    if (third && fourth) {
        // The keys stand on the middles of the two inner quarters. For a width of 320 a quarter is
        // 77.5, which puts them at 84.75 and 162.25.
        const float quarter = float(width - 10) / 4;
        AddTouch(g, ID_SOFT3, 5 + quarter * 1.5f - KeyWidth / 2, y, Canvas::KEY_SOFT3, HasCaption(third));
        AddTouch(g, ID_SOFT4, 5 + quarter * 2.5f - KeyWidth / 2, y, Canvas::KEY_SOFT4, HasCaption(fourth));
    } else if (third || fourth) {
        AddTouch(g, ID_SOFTM, (float(width) - KeyWidth) / 2, y, third ? Canvas::KEY_SOFT3 : Canvas::KEY_SOFT4,
                 HasCaption(third) || HasCaption(fourth));
    }
}

void GamePad::DrawDeveloperRow(Graphics& g, const Area& area) {
    constexpr int32_t Pages[2][5] = {{ID_PAD_ON, ID_DEBUG, ID_HITTEST, ID_SKIP, ID_OPTION},
                                     {ID_PAD_ON, ID_CAPTCHA, ID_PAUSE, ID_HIDE, ID_OPTION}};
    constexpr float Size = 0.84f; // five fit side by side
    // On a width of 320 a slot is 64 and a button 75 * 0.84 = 63 wide, which leaves 1 unit between
    // neighbours.
    const float slot = float(area.width) / 5;
    float middle = slot / 2;
    for (int32_t id : Pages[optionPage_]) {
        const int32_t value = id == ID_DEBUG ? Canvas::KEY_0 : id == ID_SKIP ? Canvas::KEY_4 : 0;
        AddTouch(g, id, middle - 75 * Size / 2, float(area.height - 21), value, true, Size);
        middle += slot;
    }
}

float GamePad::GetSideViewRatio() const {
    // What the two soft keys leave of the game's width, measured against 240. A width of 320 gives
    // 156 / 240 = 0.65; 300 would give 0.57 and is held at 0.6. Above 0.9 the keys keep their full
    // size.
    const float ratio = float(GameView::GetInstance().GetGameWidth() - 2 * SOFT_W) / 240;
    return ratio < 0.9f ? std::max(ratio, SMALLEST_SIDE_KEY) : 1;
}

void GamePad::DrawOverlap(Graphics& g, const Area& area) {
    const Canvas& canvas = Canvas::GetInstance();
    const float size = GetSideViewRatio(), height = float(area.height), y = height - 39 * size;
    // Shrunken keys don't ask for the notch. At full size half the left inset moves both keys
    // inwards: with 80 the frames become 124 wide, still touching the edges, and the left key
    // starts at 43.
    const auto notch = size == 1 ? PeltaPlugin::GetSafeArea() : std::nullopt;
    const float left = notch ? float((*notch)[PeltaPlugin::SAFEAREA_LEFT] / 2) : 0,
                right = float(area.width) - left; // beside a notch the frames are wider
    const float frameWidth = left + FrameWidth * size, frameHeight = FrameHeight * size;
    if (HasCaption(canvas.GetSoftLabelL())) {
        DrawScaledImage(g, 0, height - frameHeight, frameWidth, frameHeight, TEX_SOFT1_FRAME);
        AddSoftKey(g, ID_SOFT1, left + 3 * size, y, size);
    }
    if (HasCaption(canvas.GetSoftLabelR())) {
        DrawScaledImage(g, float(area.width) - frameWidth, height - frameHeight, frameWidth, frameHeight,
                        TEX_SOFT2_FRAME);
        AddSoftKey(g, ID_SOFT2, right - 75 * size, y, size);
    }
    const float above = height - frameHeight;
    DrawRights(g, left + 13 * size, above - 13);
    if (hide_) {
        AddTouchComponent(ID_HIDE, ToInt(left) + FrameWidth, area.height - 69, area.width, 35, 0);
    } else if (ShowsDeveloperButtons() && !FormManager::GetInstance().IsPause()) {
        AddTouch(g, ID_SKIP, right - 75, above - 40, Canvas::KEY_4);
        AddTouch(g, ID_HITTEST, right - 75, above - 64);
        AddTouch(g, ID_DEBUG, left + 3, above - 40, Canvas::KEY_0);
    }
    if (TopFormId() == OverlayForm && FlowState::ModeMenu != 0) {
        // The bottom bar is measured in the view's units; going through pixels into the pad's
        // units keeps the status above it at any size. The gauge is 11 high and so ends 2 units
        // over the bar.
        const float bar = Square::BottomBar * GameView::GetInstance().GetScaleRatio() / GetScaleRatio();
        DrawStatus(g, float(area.width - 26), height - bar - 13);
    }
    DrawVersion(g, right - std::max(42 * size, 34.0f), above - 17, true);
}

void GamePad::DrawRights(Graphics& g, float x, float y) const {
    if (IsSiteButton()) {
        DrawImage(g, x, y, Language::Japanese() ? TEX_COPYLIGHT : TEX_COPYLIGHT_EN);
    }
}

void GamePad::UpdateStatus() {
    constexpr int64_t Interval = 5000; // asking the device takes its time
    const int64_t turn = JSystem::CurrentTimeMillis() / Interval;
    // statusTurn_ starts at -1, so the first call asks the device. Turns are counted from the
    // clock itself, and as a minute holds exactly twelve of them, a new minute shows with the next
    // drawing.
    if (std::exchange(statusTurn_, turn) != turn) {
        const std::tm now = LocalTime();
        hours_ = now.tm_hour;
        minutes_ = now.tm_min;
        // A charge of 50 percent gives 50 * 14 / 100 = 7, anything below 8 the empty gauge, and
        // 100 would give 14, the charging picture, were it not held at 13.
        battery_ = IApplication::IsBatteryCharging()
                       ? TEX_BATTERY_CHARGE
                       : TEX_BATTERY0 + std::clamp(IApplication::GetBattery() * 14 / 100, 0, 13);
    }
}

// The clock and the battery's gauge, which begins at (x, y).
void GamePad::DrawStatus(Graphics& g, float x, float y) {
    UpdateStatus();
    DrawImage(g, x, y, battery_);
    // The clock takes the 42 units left of the gauge. Hours below 10 have no leading zero, but its
    // place stays free: 9:05 begins 9 units further right.
    x -= 42, y += 1;
    if (hours_ > 9) {
        DrawImage(g, x, y, TEX_0 + hours_ / 10);
    }
    DrawImage(g, x + 9, y, TEX_0 + hours_ % 10);
    DrawImage(g, x + 18, y, TEX_COLON);
    DrawImage(g, x + 23, y, TEX_0 + minutes_ / 10);
    DrawImage(g, x + 32, y, TEX_0 + minutes_ % 10);
}

// Buttons

void GamePad::AddSoftKey(Graphics& g, int32_t id, float x, float y, float size) {
    const Canvas& canvas = Canvas::GetInstance();
    if (id == ID_SOFT1 && IsSiteButton()) {
        AddTouch(g, ID_WEB, x, y, Canvas::KEY_SOFT1, true, size);
    } else if (id == ID_SOFT1) {
        AddTouch(g, id, x, y, Canvas::KEY_SOFT1, HasCaption(canvas.GetSoftLabelL()), size);
    } else {
        AddTouch(g, id, x, y, Canvas::KEY_SOFT2, HasCaption(canvas.GetSoftLabelR()), size);
    }
}

void GamePad::AddTouch(Graphics& g, int32_t id, float x, float y, int32_t value, bool enabled, float size) {
    const Button& button = GetButton(id);
    if (!enabled) {
        DrawImage(g, x, y, button.disabled, size);
        return;
    }
    const bool pressed = CheckFirstTouch(id);
    if (!IsCross(id)) { // the cross is part of the pad's picture
        DrawImage(g, x, y, button.picture, size);
    }
    if (pressed) {
        DrawImage(g, x, y, button.pressed, size);
    }
    if (id == ID_PAD_ON || id == ID_PAD_OFF) {
        DrawImage(g, x + 27 * size, y + 4 * size, id == ID_PAD_ON ? TEX_PAD_ON : TEX_PAD_OFF, size);
    } else if (!IsCross(id)) {
        DrawCaption(g, id, x, y, size);
    }

    // The region goes by the pressed picture plus the margins from GetButton. The left soft key
    // placed at x 5 reaches from 5 - 5 - 10 = -10 to 5 + 81 - 7 = 79.
    const Texture shown = GetTexture(button.pressed);
    float left = x + size * float(shown.x) - float(button.left),
          top = y + size * float(shown.y) - float(button.top);
    const float right = x + size * float(shown.source.Width) + float(button.right),
                bottom = y + size * float(shown.source.Height) + float(button.bottom);
    // On two forms the back key's region grows 10 units to the left and 30 upwards; on DebugForm
    // it loses 30 on the left. The picture stays as it is.
    if (id == ID_SOFT2 && mode_ == MODE_OVERLAP && Canvas::GetInstance().GetSoftLabelR() == u"戻る") {
        const int32_t form = TopFormId(); // where going back is what players do most
        if (form == OverlayForm || form == RankForm) {
            left -= 10;
            top -= 30;
        } else if (form == DebugForm) {
            left += 30;
        }
    }
    TouchComponent* region = AddTouchComponent(id, ToInt(left), ToInt(top), ToInt(right - left),
                                               ToInt(bottom - top), value, GetOption(id));
    // The painted place differs from the region's corner, and AddEffect needs it to lay the
    // pressed picture over the button. There may be no region, hence the test.
    if (region) {
        region->SetPaint(ToInt(x), ToInt(y));
    }
}

TouchOption GamePad::GetOption(int32_t id) const {
    // FLAG_THROUGH goes to keys that are held rather than clicked; skip has it only on the full
    // pad. Over the view the pad's keys share their place with the game, so there they don't get
    // the lowest priority.
    const bool through = IsArrow(id) || id == ID_DIALOG || (id == ID_SKIP && mode_ == MODE_FULL);
    return TouchOption::Create((through ? TouchOption::FLAG_THROUGH : 0) |
                               (mode_ == MODE_OVERLAP ? 0 : TouchOption::FLAG_MIN_PRIORITY));
}

void GamePad::DrawCaption(Graphics& g, int32_t id, float x, float y, float size) const {
    const Texture button = GetTexture(GetButton(id).picture);
    const bool small = GetButton(id).picture == TEX_SBUTTON;
    float middleX = x + size * float(button.source.Width) / 2 - 1;
    const float middleY = y + size * float(button.source.Height) / 2 - 1.5f; // of the face above its edge
    if (id == ID_WEB) {
        // The two faces take turns every 400 milliseconds. They stand left of the middle, so the
        // caption moves 12 units to the right to make room.
        const bool first = JSystem::UptimeMillis() % 800 < 400;
        DrawImage(g, middleX - 27 * size, middleY - 10 * size, first ? TEX_PELTA1 : TEX_PELTA2, size);
        middleX += 12 * size;
    }
    g.PushFont(ToInt(size * float(small ? 8 : FontSize)));
    const float width = 60 * size, height = 30 * size;
    TextLayout::Draw(g, Language::TranslateSoftLabel(GetCaption(id, optionPage_)), middleX - width / 2,
                     middleY - height / 2, width, height, Graphics::BLACK, 0,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    g.PopFont();
}

// Touches

void GamePad::OnTouchEvent(const TouchEvent& event) {
    Canvas& canvas = Canvas::GetInstance();
    const TouchComponent& region = event.component;
    const int32_t id = region.id, key = region.value;
    // The switches leave first, since ids 21 and 22 would otherwise land in the branch for
    // developers' buttons.
    if (id == ID_PAD_ON || id == ID_PAD_OFF) {
        OnTouchPadSwitch(event);
        return;
    }
    if (event.type == TouchEvent::TYPE_CLICK) {
        AddEffect(region);
    }
    if (id == ID_WEB) {
        // A long hold is only watched here; a click goes on below and still sends the left soft
        // key.
        HoldSite(event);
    }
    if (IsArrow(id) || id == ID_SKIP || id == ID_DIALOG) {
        // Skip and dialog are pressed again while the finger stays on them, if their key is no
        // longer down. Arrows aren't; they wait for the next TYPE_DOWN.
        const bool again = event.type == TouchEvent::TYPE_ON && !IsArrow(id) && !canvas.CheckKeyState(key) &&
                           CheckFirstTouch(id);
        if (event.type == TouchEvent::TYPE_DOWN || again) {
            canvas.KeyDown(key, true);
        } else if (event.type == TouchEvent::TYPE_LOST || event.type == TouchEvent::TYPE_CANCEL) {
            // The key has to be released on both events, or it would stay down after the touch has
            // ended.
            canvas.KeyUp(key);
        }
    } else if (id > ID_DEBUG) {
        OnTouchDeveloperButton(event);
    } else if (event.type == TouchEvent::TYPE_CLICK) {
        canvas.KeyClick(key);
    }
}

void GamePad::HoldSite(const TouchEvent& event) {
    constexpr int64_t Long = 5000;
    const int64_t now = JSystem::UptimeMillis();
    if (event.type == TouchEvent::TYPE_DOWN) {
        webTouchBegin_ = now;
    } else if (event.type == TouchEvent::TYPE_LOST || event.type == TouchEvent::TYPE_CANCEL) {
        webTouchBegin_ = 0;
    } else if (event.type == TouchEvent::TYPE_ON && webTouchBegin_ > 0 && now - webTouchBegin_ > Long) {
        // The time is cleared only when a form has been told, so one hold reports once. While
        // another kind of form is on top, the check is repeated with each further TYPE_ON.
        if (auto* form = dynamic_cast<MyFormBase*>(FormManager::GetInstance().GetTopForm().get())) {
            webTouchBegin_ = 0;
            form->OnSiteHeld();
        }
    }
}

void GamePad::OnTouchDeveloperButton(const TouchEvent& event) {
    FormManager& forms = FormManager::GetInstance();
    const int32_t id = event.component.id;
    if (id == ID_PAUSE && event.type == TouchEvent::TYPE_DOWN) {
        forms.SetPause(!forms.IsPause());
        TouchEffectManager::GetInstance().Clear();
    } else if (event.type != TouchEvent::TYPE_CLICK) {
        return;
    } else if (id == ID_HITTEST) {
        visibleTouchRange_ = !visibleTouchRange_;
        SurfaceManagerBase::SetVisibleTouchRange(visibleTouchRange_);
    } else if (id == ID_OPTION) {
        optionPage_ = 1 - optionPage_;
    } else if (id == ID_CAPTCHA) {
        forms.Capture(nullptr, {}, nullptr, false, true);
    } else if (id == ID_HIDE) {
        hide_ = !hide_;
    }
}

// Developers hold the switch to hide their buttons.
void GamePad::OnTouchPadSwitch(const TouchEvent& event) {
    const bool developer = Config::DEBUG && !Config::PTW;
    const int64_t now = JSystem::UptimeMillis();
    if (event.type == TouchEvent::TYPE_DOWN && developer) {
        padTouchBegin_ = now;
    } else if (event.type == TouchEvent::TYPE_LOST) {
        padTouchBegin_ = 0;
    } else if (event.type == TouchEvent::TYPE_ON && padTouchBegin_ > 0 && now - padTouchBegin_ > 1000) {
        padTouchBegin_ = 0;
        hideDebugButton_ = !hideDebugButton_;
        // The registered regions still include the buttons that have just been switched; the next
        // Draw registers those that are left.
        ClearTouchComponent();
    } else if (event.type == TouchEvent::TYPE_CLICK) {
        mode_ = event.component.id == ID_PAD_ON ? MODE_FULL : MODE_PLAIN;
        AppData& data = AppData::GetInstance();
        // The mode is in force before it is saved, so the pad switches even where storage fails.
        data.sysSave_.ints[AppData::SYSSAVEI_PADMODE] = mode_;
        try {
            data.SaveSystem();
        } catch (const std::exception& error) {
            Log::Error(u"the key pad's mode", error); // it lasts until the game ends
        }
    }
}

void GamePad::AddEffect(const TouchComponent& region) const {
    const int32_t piece = GetButton(region.id).pressed;
    // Ids below ID_UP are the soft keys, the site button included; they alone shrink with the
    // game's width when they lie over the view.
    const float size = mode_ == MODE_OVERLAP && region.id < ID_UP ? GetSideViewRatio() : 1;
    // A region registered without a painted button, such as the strip of ID_HIDE, has no place to
    // lay a picture on and gets no effect.
    if (GetImage(piece) && region.paintX != TouchComponent::NoPaint) {
        const Texture texture = GetTexture(piece);
        const RectF place(float(region.paintX) + size * float(texture.x),
                          float(region.paintY) + size * float(texture.y), size * float(texture.source.Width),
                          size * float(texture.source.Height));
        TouchEffectManager::GetInstance().AddEffect(*this, region, place, GetImage(piece), GetSource(piece));
    }
}

} // namespace game
