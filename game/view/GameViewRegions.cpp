// How screens register what can be touched, and the controls that are drawn with it.
#include <cmath>
#include <numbers>

#include "framework/app/Dialog.h"
#include "framework/app/FormBase.h"
#include "framework/app/IApplication.h"
#include "framework/core/Config.h"
#include "framework/core/Types.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/Seb.h"
#include "game/state/FlowState.h"
#include "game/view/FormManager.h"
#include "game/view/GameView.h"
#include "game/view/PaintKit.h"

namespace game {

using namespace pelta;

namespace {

// How much larger than told a kind's regions are, whether they share out the space that they overlap on, and
// whether they end at the view's edge. Buttons and answers end before the text above them and with their
// window: a finger that rests there mustn't pay or dismiss anybody.
struct Kind {
    // A negative margin makes the region smaller than told.
    int32_t left = 0, right = 0, top = 0, bottom = 0;
    bool collides = true, limited = true;
};
// Indexed by the ID_ numbers, so each entry has to keep its place, the one for the unused number
// 30 included. Margins stand in the order left, right, top, bottom.
constexpr Kind TOUCHPARAMS[] = {
    {10, 10, 10, 10},           // ID_TITLEMENU
    {120, 120, 120, 20},        // ID_DLGPAGE
    {31, 31, 2, 5},             // ID_DLGCMD
    {16, 16, 2, 5},             // ID_DLGSEL
    {0, 0, 0, 0, false},        // ID_KEYCLICK
    {},                         // ID_KEYPRESS
    {},                         // ID_KEYDOWN
    {},                         // ID_KEYUP
    {10, 25, 10, 10},           // ID_MAINMENU
    {0, 25, 10, 10},            // ID_SUBMENU
    {240, 240, 10, 10},         // ID_LIST
    {80, -10, 3, 3},            // ID_SLIST
    {20, 40, 0, 0, false},      // ID_VSCROLLBAR
    {0, 0, 0, 0, false, false}, // ID_VSCROLLBTN
    {0, 0, 0, 0, false},        // ID_BOTTOMBAR
    {20, 40, 0, 0, false},      // ID_VSCROLLBAR3
    {0, 0, 0, 0, false},        // ID_UNMARKER
    {0, 0, 0, 0, false},        // ID_CAMERA
    {},                         // ID_ARROW
    {0, 0, 0, 0, false, false}, // ID_TRACKBAR
    {},                         // ID_PLUS
    {},                         // ID_MINUS
    {},                         // ID_OVER
    {},                         // ID_ARROWPRESS
    {},                         // ID_ARROWPRESS_L
    {},                         // ID_ARROWPRESS_R
    {},                         // ID_NOTES
    {},                         // ID_NEXT
    {},                         // ID_PREV
    {},                         // ID_NO
    {0, 0, 0, 0, false, false}, //
    {0, 0, 11, 10},             // ID_CONCEPT
    {},                         // ID_SWIPE_BAR
};

constexpr int32_t Orange = int32_t(0xFFEF9A16);

// An arrow's frame tells where it points, as in the animations of arrows.
constexpr int32_t LeftFrame = 0, RightFrame = 1;

// The kinds whose direction comes from the value or the frame. ID_ARROWPRESS_L and ID_ARROWPRESS_R
// carry it in the kind itself and are handled apart, while ID_NEXT and ID_PREV are drawn by
// DrawControl.
bool IsArrow(int32_t id) {
    return id == GameView::ID_DLGPAGE || id == GameView::ID_ARROW || id == GameView::ID_ARROWPRESS;
}

void AddFlag(TouchOption& option, int32_t flag) {
    // Joined to the flags that the caller has set, which stay.
    option.Edit().flag |= flag;
}

const std::vector<int32_t>& Arguments(const TouchOption& option) {
    return Deref(option.operator->()).args;
}

// The main menu is a screen that others open over; its entries stay lit behind them.
bool BelongsToTopScreen() {
    constexpr int32_t Overlay = 4;
    // A form drawn beneath the top one gets no regions, unless both have the overlay's id and a
    // menu mode is set.
    const FormManager& forms = FormManager::GetInstance();
    const auto drawn = forms.GetCurrentForm(), top = forms.GetTopForm();
    return drawn == top ||
           (drawn && top && drawn->GetId() == Overlay && top->GetId() == Overlay && FlowState::ModeMenu != 0);
}

void TellDeveloper(int32_t value) {
    ui::Dialog dialog(ui::Dialog::DIALOG_INFO, u"GameTouch._addTouch");
    dialog.SetText(Text(u"valueの値が不正です(value=", value, u")"));
    dialog.Show({});
    Deref(IApplication::GetCurrentApp()).Terminate();
}

int32_t Bits(const TouchComponent& region) {
    // A region's own bit makes it share space with others of its kind; collisionBits adds further
    // kinds. The cast turns a negative id into a huge number, so that one check covers both ends
    // of the table.
    const bool collides = uint32_t(region.id) < std::size(TOUCHPARAMS) && TOUCHPARAMS[region.id].collides;
    return (collides ? int32_t(1u << (region.id & 31)) : 0) |
           (region.option ? region.option->collisionBits : 0);
}

// What lies outside the view has no size, and takes nothing from the others.
bool HasSize(const TouchComponent& region) {
    return region.width > 0 && region.height > 0;
}

bool Overlap(const TouchComponent& a, const TouchComponent& b) {
    return HasSize(a) && HasSize(b) &&
           PaintKit::ColRect(a.x, a.y, a.x + a.width, a.y + a.height, b.x, b.y, b.x + b.width,
                             b.y + b.height);
}

} // namespace

TouchComponent* GameView::AddTouch(Graphics& g, int32_t id, int32_t x, int32_t y, int32_t width,
                                   int32_t height, int32_t value, const TouchOption& option) {
    constexpr int32_t ArrowY = 3; // its middle lies so far below the region's top
    GameView& view = GetInstance();
    // Only the value KEYID_LEFT points to the left; an arrow with another value points to the
    // right.
    const bool arrow = IsArrow(id), left = value == KEYID_LEFT;
    if (arrow) {
        const int32_t part = left ? TEX_LEFT_ARW : TEX_RIGHT_ARW,
                      pressed = left ? TEX_LEFT_ARW_L : TEX_RIGHT_ARW_L;
        // Drawn before registering, so the arrow shows even where Regist gives no region.
        view.DrawImage(g, float(x), float(y + ArrowY), view.CheckTouch(id, value) ? pressed : part);
    }
    TouchComponent* region = view.Regist(&g, id, {x, y, width, height}, value, option);
    if (region && arrow) {
        // Regist noted the region's corner, with the origin in it. The picture lies ArrowY lower,
        // and the frame keeps its direction.
        region->SetPaint(region->paintX, region->paintY + ArrowY, left ? LeftFrame : RightFrame);
    }
    return region;
}

TouchComponent* GameView::AddTouch(Graphics& g, int32_t id, const std::shared_ptr<Image>& image, int32_t x,
                                   int32_t y, int32_t sourceX, int32_t sourceY, int32_t width, int32_t height,
                                   int32_t value, const TouchOption& option) {
    g.DrawImage(image, float(x), float(y), sourceX, sourceY, width, height);
    return GetInstance().Regist(&g, id, {x, y, width, height}, value, option);
}

TouchComponent* GameView::AddTouch(Graphics& g, int32_t id, int32_t x, int32_t y, const Seb& seb,
                                   int32_t frame, int32_t value, const TouchOption& option) {
    GameView& view = GetInstance();
    // Lies relative to (x, y), as do the rectangles that replace it below.
    Rect area = seb.GetBRect(frame);
    const bool pointed = id == ID_ARROWPRESS_L || id == ID_ARROWPRESS_R;
    if (IsArrow(id) || pointed) {
        const bool left = pointed ? id == ID_ARROWPRESS_L : frame == 0 || frame == 3;
        const int32_t part = left ? TEX_LEFT_ARW : TEX_RIGHT_ARW,
                      pressed = left ? TEX_LEFT_ARW_L : TEX_RIGHT_ARW_L;
        const int32_t shown = view.CheckTouch(id, value) ? pressed : part;
        const RectF arrow = GetImageRect(shown);
        // Moves the drawing point so that the arrow's middle falls on the middle of the frame's
        // bounds. With bounds from 0 to 20, the left arrow's middle is at -3.75 + 5.625 = 1.875,
        // so x grows by 8.
        x += ToInt(float(area.X + area.Width / 2) - (arrow.X + arrow.Width / 2));
        y += ToInt(float(area.Y + area.Height / 2) - (arrow.Y + arrow.Height / 2));
        view.DrawImage(g, float(x), float(y), shown);
        area = Rect(ToInt(arrow.X), ToInt(arrow.Y), ToInt(arrow.Width), ToInt(arrow.Height));
        // A left arrow gains 30 on its left and 10 on its right, a right arrow the reverse.
        // ID_DLGPAGE is left out because its kind already has wide margins.
        if (id != ID_DLGPAGE) { // reaches further where it points
            constexpr int32_t Ahead = 30, Behind = 10;
            area = Rect(area.X - (left ? Ahead : Behind), area.Y - 10, area.Width + Ahead + Behind,
                        area.Height + 20);
        }
        frame = left ? LeftFrame : RightFrame;
    }
    TouchComponent* region =
        view.Regist(&g, id, {x + area.X, y + area.Y, area.Width, area.Height}, value, option);
    if (region) {
        // Replaces the corner that Regist noted by the point that the picture was drawn at, since
        // the region is offset from it.
        region->SetPaint(x + g.GetOriginX(), y + g.GetOriginY(), frame);
    }
    return region;
}

TouchComponent* GameView::AddTouch(int32_t id, int32_t value, const TouchOption& option) {
    GameView& view = GetInstance();
    // Without a context there is no control, no highlight and no origin; the view's own scale
    // counts.
    return view.Regist(nullptr, id, {0, 0, view.GetGameWidth(), view.GetGameHeight()}, value, option);
}

TouchComponent* GameView::Regist(Graphics* g, int32_t id, Rect area, int32_t value, TouchOption option) {
    if (id == ID_DLGCMD) {
        AddFlag(option, TouchOption::FLAG_SAME_ID | TouchOption::FLAG_TOUCH_LIGHT);
    }
    if (g) {
        // Comes before the checks, so that controls of a screen beneath the top one are drawn even
        // though they get no region. It may also narrow the area and add flags to the option.
        area = DrawControl(*g, id, area, value, option);
    }
    if (!BelongsToTopScreen() || option.Check(TouchOption::FLAG_CANCEL_COMPONENT)) {
        return nullptr;
    }
    if (value < 0 && Config::PRINT) {
        TellDeveloper(value);
        return nullptr;
    }
    const int32_t originX = g ? g->GetOriginX() : 0, originY = g ? g->GetOriginY() : 0;
    // Has to come before the origin is added, as the context adds its own when it draws.
    if (g && option) {
        DrawHighlight(*g, id, area, value, option);
    }
    if (!registTouch()) {
        return nullptr;
    }

    area.X += originX;
    area.Y += originY;
    // Noted before the margins, so that it stays the corner of what is drawn and not of the larger
    // region.
    const int32_t paintX = area.X, paintY = area.Y;
    // Needs the origin in the area already, since it compares with regions that have it.
    area = Enlarge(id, area, value, option);
    const float scale = g ? g->GetScale() : GetScaleRatio();
    if (At(TOUCHPARAMS, id).limited && !option.Check(TouchOption::FLAG_CANCEL_SCREEN_LIMIT)) {
        // The view's size in the units of the drawing scale, as the area is still in those. A
        // region from -10 to 40 is cut to 0 to 40. One that lies wholly outside ends up with a
        // width or height of zero or less, which HasSize filters out.
        const int32_t width = ToInt(float(GetWidth()) * 100 / scale + 0.01f),
                      height = ToInt(float(GetHeight()) * 100 / scale + 0.01f);
        const int32_t left = std::max(area.X, 0), top = std::max(area.Y, 0);
        area = Rect(left, top, std::min(area.Right(), width) - left, std::min(area.Bottom(), height) - top);
    }
    if (scale != GetScaleRatio()) { // drawn at a scale of its own, and so is its origin
        // Other regions are in the view's units, and so must this one be before they are compared.
        // Drawn at 150 in a view at 100, an x of 20 becomes 30.
        area = Rect(area * (scale / GetScaleRatio()));
    }
    TouchComponent* region = AddTouchComponent(id, area.X, area.Y, area.Width, area.Height, value, option);
    if (region) {
        region->SetPaint(paintX, paintY);
        // Comes last, as it needs the final place and size and may also shrink regions registered
        // earlier.
        Separate(*region);
    }
    return region;
}

// Draws what comes with a kind. The result is where it can be touched.
Rect GameView::DrawControl(Graphics& g, int32_t id, const Rect& area, int32_t value, TouchOption& option) {
    const float middle = float(area.Y + area.Height / 2);
    // Draws a picture around a point at half the area's height, pressed while this kind and value
    // are touched.
    auto button = [&](int32_t x, int32_t part, int32_t pressed) {
        DrawImage(g, float(x), middle, CheckTouch(id, value) ? pressed : part);
    };
    switch (id) {
    case ID_VSCROLLBAR:
    case ID_VSCROLLBAR3:
        return DrawScrollBar(g, id, area, value, option);
    case ID_TRACKBAR:
        return DrawTrackBar(g, area, value, option);
    case ID_PLUS:
        button(area.X + 15, TEX_PLUS, TEX_PLUS_L);
        break;
    case ID_MINUS:
        button(area.Right() - 15, TEX_MINUS, TEX_MINUS_L);
        break;
    case ID_NEXT:
        button(area.X + area.Width / 2 + 1, TEX_RIGHT_ARW, TEX_RIGHT_ARW_L);
        break;
    case ID_PREV:
        button(area.X + area.Width / 2, TEX_LEFT_ARW, TEX_LEFT_ARW_L);
        break;
    }
    return area;
}

// A scroll bar is touched at its thumb. While that is dragged, the finger may be anywhere.
Rect GameView::DrawScrollBar(Graphics& g, int32_t id, const Rect& area, int32_t value, TouchOption& option) {
    // The option must carry at least these two arguments.
    const int32_t rows = At(Arguments(option), 0), shown = At(Arguments(option), 1);
    // A list that fits can't be dragged, which also keeps rows - shown above zero further down.
    const bool held = shown < rows && CheckFirstTouch(id, value);
    if (held) {
        ClearMarker();
    }
    // Stays until the next scroll bar comes. Enlarge reads it for ID_SLIST, so a bar has to be
    // registered before its rows.
    addScrollMargin_ = option.Check(TouchOption::FLAG_SCROLL_BAR_ADD_MARGIN);
    const auto thumb = id == ID_VSCROLLBAR ? Paint::DrawScrollBarY(g, area.X, area.Y, area.Height, shown,
                                                                   Get(value), rows, held)
                                           : std::nullopt;
    // Without a thumb, as for ID_VSCROLLBAR3, the whole area can be touched.
    if (!thumb) {
        return area;
    }
    if (!held) {
        // Only 5 wide; the kind's margins and the extra 20 above and below in Enlarge make it
        // large enough for a finger.
        return Rect(area.X, thumb->top, 5, thumb->length);
    }
    AddFlag(option, TouchOption::FLAG_MAX_PRIORITY | TouchOption::FLAG_CANCEL_SCREEN_LIMIT);
    // With one row showing, the bar is split into one cell for each row. Otherwise the drag counts
    // in steps of the thumb's travel: a bar 100 high with a thumb of 40, 10 rows and 4 showing
    // gives 60 / 6 = 10 for each row. A thumb that has no room to move falls back to steps of 1.
    if (shown == 1) {
        option.Edit().dragCell = {
            g.GetOriginX() + area.X, g.GetOriginY() + area.Y, area.Width, area.Height, 0, rows};
    } else {
        const float step = float(area.Height - thumb->length) / float(rows - shown);
        option.Edit().dragGridH = step > 0 ? step : 1;
    }
    // Reaches far beyond the view, which works only because FLAG_CANCEL_SCREEN_LIMIT keeps Regist
    // from cutting it.
    return Rect(area.X - 30, -1000, 125, 2000);
}

Rect GameView::DrawTrackBar(Graphics& g, const Rect& area, int32_t value, const TouchOption& option) const {
    constexpr int32_t Groove = 4, Dark = int32_t(0xFF1E1E1E);
    const int32_t steps = At(Deref(option.operator->()).dragCell, 4);
    const int32_t y = area.Y + (area.Height - Groove) / 2;
    // The taller rectangle is a unit shorter at both ends, which leaves the groove with rounded
    // corners.
    g.FillRect(float(area.X + 1), float(y), float(area.Width - 2), Groove, Dark);
    g.FillRect(float(area.X), float(y + 1), float(area.Width), Groove - 2, Dark);
    // With a width of 102 and 11 steps, each step is 10 wide, so the value 3 puts the knob 30 from
    // the left. The division drops the remainder; with one step or none the knob stays at the left
    // end.
    const int32_t knob = area.X + Get(value) * (steps > 1 ? (area.Width - 2) / (steps - 1) : 0);
    DrawImage(g, float(knob), float(y + 2), TEX_TRACK_BAR);
    // Covers the knob only. Once it is dragged, Enlarge replaces this by the whole view.
    return Rect(knob - 15, area.Y, 32, area.Height);
}

// Shows where to tap: what was tapped once, what isn't chosen yet, and what the player is led to.
void GameView::DrawHighlight(Graphics& g, int32_t id, const Rect& area, int32_t value,
                             const TouchOption& option) {
    auto rect = [&area](auto draw, int32_t inset) {
        draw(float(area.X + inset), float(area.Y + inset), float(area.Width - 2 * inset),
             float(area.Height - 2 * inset));
    };
    // Only queued here, with origin and scale, because DrawMarkers paints when both have changed.
    // The marker hides while a finger is down.
    if (option.Check(TouchOption::FLAG_MARKER) && CheckMarker(id, value) && !IsTouch()) {
        markers_.push_back(
            {area.X + g.GetOriginX(), area.Y + g.GetOriginY(), area.Width, area.Height, g.GetScale()});
    }
    // Stops blinking once the screen has this value: VALUE_SELECT | 2 glows until Get returns 2. A
    // value of 0 has nothing to compare and keeps glowing.
    if (option.Check(TouchOption::FLAG_TOUCH_F_RECT) && (value == 0 || Get(value) != (value & 0xFFFF))) {
        // Runs from 0 to 176 degrees in 45 frames, where the sine isn't negative. Frame 15 gives
        // 60 degrees and a strength of 83, so what lies beneath weighs 172.
        const double turn = loopFrame_ % 45 * 4 * std::numbers::pi / 180;
        const int32_t strength = int32_t(std::sin(turn) * 96);
        g.PushRenderMode(Graphics::OP_ADD, strength, 255 - strength);
        // Arguments, if there are some, are a rectangle to fill in place of the region, and all
        // four numbers are needed.
        if (const std::vector<int32_t>& place = option->args; !place.empty()) {
            g.FillRect(float(place[0]), float(At(place, 1)), float(At(place, 2)), float(At(place, 3)),
                       Orange);
        } else {
            rect([&g](auto... sides) { g.FillRect(sides..., Orange); }, 0);
        }
        g.PopRenderMode();
    }
    if (option.Check(TouchOption::FLAG_TOUCH_RECT)) {
        // The outline steps in by one unit and out again, changing every 12 frames.
        rect([&g](auto... sides) { g.DrawRect(sides..., Orange); }, loopFrame_ / 12 % 2);
    }
}

// Adds the margins. What is being dragged takes more, so that the finger keeps its grip.
Rect GameView::Enlarge(int32_t id, const Rect& area, int32_t value, TouchOption& option) {
    const Kind& kind = At(TOUCHPARAMS, id);
    // The option's margins replace all four of the kind's; the cases below adjust whichever was
    // taken.
    auto [left, right, top, bottom] =
        option && option->margin ? *option->margin : std::array{kind.left, kind.right, kind.top, kind.bottom};
    switch (id) {
    case ID_MAINMENU:
        // Drawn beneath another form, the entries don't reach to the right.
        if (FormManager::GetInstance().GetCurrentForm() != FormManager::GetInstance().GetTopForm()) {
            right = 0;
        }
        break;
    case ID_SUBMENU:
        if (GetComponentId(ID_MAINMENU)) {
            left = 0;
        }
        break;
    case ID_SLIST:
        // With the kind's own -10, this makes 110.
        right += addScrollMargin_ ? 120 : 0;
        break;
    case ID_VSCROLLBAR:
    case ID_VSCROLLBAR3:
        if (CheckFirstTouch(id, value)) {
            AddFlag(option, TouchOption::FLAG_TOP_PRIORITY);
        } else {
            top += 20;
            bottom += 20;
        }
        break;
    case ID_VSCROLLBTN: // leaves a dialog's buttons and rows free
        // Each button or row that is in the way cuts the margin back to its edge. If the area ends
        // at 200 and a button starts at 180, bottom becomes -20 and the region ends at 180. The
        // rectangle is built anew each time, so later ones are checked against what is left.
        for (int32_t i = 0; i < GetComponentLength(); i++) {
            const TouchComponent& other = GetComponent(i);
            const TouchComponent whole{.x = area.X - left,
                                       .y = area.Y - top,
                                       .width = area.Width + left + right,
                                       .height = area.Height + top + bottom};
            if ((other.id != ID_DLGCMD && other.id != ID_DLGSEL) || !Overlap(other, whole)) {
                continue;
            }
            if ((value & 0xFFFF) == 1) { // below the list
                bottom = other.y - area.Bottom();
            } else if ((value & 0xFFFF) == 0) {
                top = area.Y - (other.y + other.height);
            }
        }
        break;
    case ID_BOTTOMBAR:
        if (CheckFirstTouch(id)) {
            // Stretches the region up to the view's top while the bar is held.
            top = area.Y;
            bottom += 240;
        }
        break;
    case ID_TRACKBAR:
        if (CheckFirstTouch(id, value)) {
            AddFlag(option, TouchOption::FLAG_TOP_PRIORITY);
            return Rect(0, 0, GetGameWidth(), GetGameHeight());
        }
        break;
    }
    return Rect(area.X - left, area.Y - top, area.Width + left + right, area.Height + top + bottom);
}

// Shares out what the region and those before it both cover: half of it for each.
void GameView::Separate(TouchComponent& region) {
    for (int32_t i = 0; i < GetComponentLength(); i++) {
        TouchComponent& other = GetComponent(i);
        // It is enough if one of the two names the other's kind. Regions of different priority are
        // left to overlap.
        const bool collides =
            (Bits(region) & 1u << (other.id & 31)) != 0 || (Bits(other) & 1u << (region.id & 31)) != 0;
        if (&other == &region || !collides || other.GetPriority() != region.GetPriority() ||
            !Overlap(other, region)) {
            continue;
        }
        // On a tie the new region counts as the left or the upper one.
        TouchComponent &left = region.x <= other.x ? region : other,
                       &right = &left == &region ? other : region;
        TouchComponent &upper = region.y <= other.y ? region : other,
                       &lower = &upper == &region ? other : region;
        // Measured from the right one's start to the left one's end. For 0 to 100 and 90 to 150
        // that is 10: the left one then ends at 95, where the right one starts. Of an odd overlap,
        // the right or lower one gives up the larger half, so nothing is covered twice.
        const int32_t width = left.x + left.width - right.x, height = upper.y + upper.height - lower.y;
        // Cuts across the shorter side of the overlap. Regions of the same column are split one
        // above the other, unless they also have the same top and height; those of the same row
        // are split side by side.
        const bool beside = width < height && (left.x != right.x || left.width != right.width);
        if (beside || (upper.y == lower.y && upper.height == lower.height)) {
            left.width -= width / 2;
            right.x += width - width / 2;
            right.width -= width - width / 2;
        } else {
            upper.height -= height / 2;
            lower.y += height - height / 2;
            lower.height -= height - height / 2;
        }
    }
}

bool GameView::HasPages() {
    // Looks only at what has been registered so far.
    const auto has = [this](int32_t id) {
        for (int32_t i = 0; i < GetComponentLength(); i++) {
            if (GetComponent(i).id == id) {
                return true;
            }
        }
        return false;
    };
    return has(ID_DLGPAGE) && !has(ID_SLIST) && !has(ID_VSCROLLBAR);
}

void GameView::EndTouchRegist(Graphics& g) {
    // Needs the regions of the whole frame, so it can't run while screens still draw, and it has
    // to add its own before the base class ends the registration.
    ArrangeLists();
    DrawMarkers(g);
    FormBase::CountUp(loopFrame_);
    SurfaceBase::EndTouchRegist(g);
}

// A finger that went down on a row and slides out of the list scrolls it. Rows of a list that needs no bar
// take its place. Where rows can be marked, everything else unmarks them.
void GameView::ArrangeLists() {
    TouchComponent *bar = nullptr, *first = nullptr, *last = nullptr;
    bool marked = false;
    // The lower 16 bits hold the row; the type above them would spoil the comparison.
    auto row = [](const TouchComponent& region) { return int16_t(region.value); };
    for (int32_t i = 0; i < GetComponentLength(); i++) {
        TouchComponent& region = GetComponent(i);
        marked |= region.Check(TouchOption::FLAG_MARKER);
        if (region.id == ID_VSCROLLBAR || region.id == ID_VSCROLLBAR3) {
            bar = &region;
        } else if (region.id == ID_SLIST) {
            // Picked by row number and not by place, so the order of registration doesn't matter.
            first = !first || row(region) < row(*first) ? &region : first;
            last = !last || row(region) > row(*last) ? &region : last;
        }
    }

    if (first) {
        constexpr int32_t Reach = 10; // of the outer rows beyond the list
        // Taken before the loop, which moves the rows that these come from.
        const int32_t top = first->y, bottom = last->y + last->height;
        const bool fits = bar && At(Arguments(bar->option), 1) >= At(Arguments(bar->option), 0);
        int32_t left = INT32_MAX, right = INT32_MIN;
        bool touchedTop = false, touchedBottom = false;
        for (int32_t i = 0; i < GetComponentLength(); i++) {
            TouchComponent& region = GetComponent(i);
            // Several regions may share the top or bottom edge, and a single row has both. Such a
            // row, 20 high, grows by 10 at each end to 40.
            const bool atTop = region.y == top, atBottom = region.y + region.height == bottom;
            if (region.id != ID_SLIST) {
                continue;
            }
            if (atTop || atBottom) {
                const bool touched = CheckTouch(ID_SLIST, region.value);
                left = std::min(left, region.x);
                right = std::max(right, region.x + region.width);
                touchedTop |= atTop && touched;
                touchedBottom |= atBottom && touched;
            }
            region.y -= atTop ? Reach : 0;
            region.height += (atTop ? Reach : 0) + (atBottom ? Reach : 0);
            // Takes up the 20 by which the bar is moved away below.
            region.width += fits ? 20 : 0;
        }
        auto scrollButton = [&](bool touched, int32_t value, int32_t y, int32_t height) {
            // Appears once an outer row is touched and stays while it is touched itself, so the
            // finger can slide from the row onto it without losing it. A tap on the empty space
            // beside the list therefore finds no such region.
            if (touched || CheckTouch(ID_VSCROLLBTN, value)) {
                AddTouchComponent(ID_VSCROLLBTN, left, y, right - left, height, value,
                                  TouchOption::Create(Arguments(bar->option)));
            }
        };
        if (bar) {
            // Fills the space from the view's top to the enlarged first row: a list that starts at
            // 50 leaves 40. The value's lowest bit tells the two apart, 0 above and 1 below, as
            // Enlarge reads it too.
            scrollButton(touchedTop, bar->value, 0, top - Reach);
            scrollButton(touchedBottom, bar->value | 1, bottom + Reach, 240);
        }
    }
    // Applies to a bar without rows of ID_SLIST as well.
    if (bar && At(Arguments(bar->option), 1) >= At(Arguments(bar->option), 0)) {
        AddFlag(bar->option, TouchOption::FLAG_MIN_PRIORITY);
        bar->x += 20;
    }
    // Added as soon as one row can be marked, whether or not one is.
    if (marked) {
        AddTouchComponent(ID_UNMARKER, 0, 0, GetGameWidth(), GetGameHeight(), 0,
                          TouchOption::Create(TouchOption::FLAG_THROUGH));
    }
}

} // namespace game
