#pragma once

#include "framework/app/Canvas.h"
#include "framework/app/SurfaceBase.h"
#include "framework/core/Point.h"
#include "framework/core/Rect.h"

namespace pelta {
class Image;
class JarInflater;
class Seb;
} // namespace pelta

namespace game {

// The view that shows the screens. While they are drawn they register on it what can be touched, by kinds; a
// touch then presses a key or sets a value of the top screen.
class GameView : public pelta::SurfaceBase {
public:
    // The kinds of regions. Those that press do so with the key of their value, 0 standing for select; where
    // the value has a type, it is set instead.
    static constexpr int32_t ID_TITLEMENU = 0; // an entry of the title's menu
    static constexpr int32_t ID_DLGPAGE = 1;   // an arrow that turns pages and can be touched from afar
    static constexpr int32_t ID_DLGCMD = 2;    // a button of a dialog
    static constexpr int32_t ID_DLGSEL = 3;    // a row of a dialog
    static constexpr int32_t ID_KEYCLICK = 4;  // presses when it is tapped
    static constexpr int32_t ID_KEYPRESS = 5;  // presses for as long as the finger is down
    static constexpr int32_t ID_KEYDOWN = 6;   // presses when the finger comes down
    static constexpr int32_t ID_KEYUP = 7;     // presses when the finger is lifted
    static constexpr int32_t ID_MAINMENU = 8;  // an entry of the main menu
    static constexpr int32_t ID_SUBMENU = 9;   // an entry of the list beside the main menu
    static constexpr int32_t ID_LIST = 10;     // a row of a list, as wide as the view
    static constexpr int32_t ID_SLIST = 11;    // a row of a list that scrolls
    // A scroll bar. Its value's type is that of the first row that shows; the option's arguments are the
    // number of rows, of those that show, and the type of the list's cursor.
    static constexpr int32_t ID_VSCROLLBAR = 12;
    static constexpr int32_t ID_VSCROLLBAR3 = 15; // a scroll bar that the screen draws by itself
    static constexpr int32_t ID_VSCROLLBTN = 13;  // the space above or below a list; the view adds it
    static constexpr int32_t ID_BOTTOMBAR = 14;   // the main screen's bottom bar
    static constexpr int32_t ID_UNMARKER = 16;    // what isn't a marked row; the view adds it
    static constexpr int32_t ID_CAMERA = 17;
    static constexpr int32_t ID_ARROW = 18;    // an arrow that turns pages
    static constexpr int32_t ID_TRACKBAR = 19; // a slider; its option has the cells of its drag, in the view
    static constexpr int32_t ID_PLUS = 20;     // a plus button
    static constexpr int32_t ID_MINUS = 21;    // a minus button
    static constexpr int32_t ID_OVER = 22;     // sets its value while a finger rests on it
    static constexpr int32_t ID_ARROWPRESS = 23;   // an arrow that presses for as long as the finger is down
    static constexpr int32_t ID_ARROWPRESS_L = 24; // such an arrow that always points to the left
    static constexpr int32_t ID_ARROWPRESS_R = 25; // such an arrow that always points to the right
    static constexpr int32_t ID_NOTES = 26;
    static constexpr int32_t ID_NEXT = 27;    // an arrow that goes on while a finger rests on it
    static constexpr int32_t ID_PREV = 28;    // an arrow that goes back while a finger rests on it
    static constexpr int32_t ID_NO = 29;      // sets its value when a finger comes onto it
    static constexpr int32_t ID_CONCEPT = 31; // swiped to the left and to the right
    static constexpr int32_t ID_SWIPE_BAR = 32;

    // Types of values, to be joined with a number: VALUE_STATUSY | row. See TouchValueAccessor.
    static constexpr int32_t VALUE_KEY = 1 << 16, VALUE_SELECT = 2 << 16, VALUE_SELMENU = 3 << 16,
                             VALUE_SCROLL = 4 << 16, VALUE_BUILDCATEGORY = 5 << 16, VALUE_QUALITY = 6 << 16,
                             VALUE_GAMESPEED = 7 << 16, VALUE_BGM_VOLUME = 8 << 16, VALUE_SE_VOLUME = 9 << 16,
                             VALUE_CURRENCY = 10 << 16, VALUE_ORIENTATION = 11 << 16, VALUE_YESNOX = 12 << 16,
                             VALUE_STATUSX = 13 << 16, VALUE_STATUSY = 14 << 16, VALUE_STATUSXY = 15 << 16,
                             VALUE_FORMY = 16 << 16, VALUE_EVENTYESNO = 17 << 16, VALUE_MODOFORM = 18 << 16,
                             VALUE_MENUSUBY = 19 << 16, VALUE_BTMBARSCRL = 20 << 16, VALUE_BGMVOL = 21 << 16,
                             VALUE_SEVOL = 22 << 16, VALUE_QUARITY = 23 << 16, VALUE_CM = 24 << 16,
                             VALUE_MAINMENU = 25 << 16, VALUE_NO = 26 << 16, VALUE_SHARE = 27 << 16,
                             VALUE_YESNOX_ = 28 << 16, VALUE_DEBUG_STATEY = 29 << 16,
                             VALUE_DEBUG_FORMY = 30 << 16;

    // Values without a type: the keys.
    using Keys = pelta::Canvas;
    static constexpr int32_t KEYID_0 = Keys::KEYID_0, KEYID_1 = Keys::KEYID_1, KEYID_2 = Keys::KEYID_2,
                             KEYID_3 = Keys::KEYID_3, KEYID_4 = Keys::KEYID_4, KEYID_5 = Keys::KEYID_5,
                             KEYID_6 = Keys::KEYID_6, KEYID_7 = Keys::KEYID_7, KEYID_8 = Keys::KEYID_8,
                             KEYID_9 = Keys::KEYID_9, KEYID_ASTERISK = Keys::KEYID_ASTERISK,
                             KEYID_POUND = Keys::KEYID_POUND, KEYID_LEFT = Keys::KEYID_LEFT,
                             KEYID_UP = Keys::KEYID_UP, KEYID_RIGHT = Keys::KEYID_RIGHT,
                             KEYID_DOWN = Keys::KEYID_DOWN, KEYID_SELECT = Keys::KEYID_SELECT,
                             KEYID_SOFT1 = Keys::KEYID_SOFT1, KEYID_SOFT2 = Keys::KEYID_SOFT2,
                             KEYID_SOFT3 = Keys::KEYID_SOFT3, KEYID_SOFT4 = Keys::KEYID_SOFT4,
                             KEYID_USER1 = Keys::KEYID_USER1, KEYID_USER2 = Keys::KEYID_USER2,
                             KEYID_USER3 = Keys::KEYID_USER3, KEYID_USER4 = Keys::KEYID_USER4,
                             KEYID_USER5 = Keys::KEYID_USER5, KEYID_USER6 = Keys::KEYID_USER6;

    static GameView& GetInstance();

    void Load(const pelta::JarInflater& jar); // the pictures of its buttons

    // A region at the place where the context draws, for this frame; none while the screen may not register.
    // It is larger than told by its kind's margins, or those of the option. Arrows, plus and minus buttons,
    // sliders and scroll bars are drawn as well. An option belongs to one region: the view adds flags to it.
    static pelta::TouchComponent* AddTouch(pelta::Graphics& g, int32_t id, int32_t x, int32_t y,
                                           int32_t width, int32_t height, int32_t value = 0,
                                           const pelta::TouchOption& option = {});
    // A region with a part of a picture, which is drawn there.
    static pelta::TouchComponent* AddTouch(pelta::Graphics& g, int32_t id,
                                           const std::shared_ptr<pelta::Image>& image, int32_t x, int32_t y,
                                           int32_t sourceX, int32_t sourceY, int32_t width, int32_t height,
                                           int32_t value = 0, const pelta::TouchOption& option = {});
    // A region that a frame of an animation covers, drawn at (x, y). An arrow is drawn in its middle; it
    // points to the left for frames 0 and 3.
    static pelta::TouchComponent* AddTouch(pelta::Graphics& g, int32_t id, int32_t x, int32_t y,
                                           const pelta::Seb& seb, int32_t frame, int32_t value = 0,
                                           const pelta::TouchOption& option = {});
    // A region as large as the view.
    static pelta::TouchComponent* AddTouch(int32_t id, int32_t value = 0,
                                           const pelta::TouchOption& option = {});
    static pelta::TouchComponent* AddTouch(int32_t id, const pelta::TouchOption& option) {
        return AddTouch(id, 0, option);
    }

    // What the top screen has for a type of value; of another value, its type counts.
    static int32_t Get(int32_t type);
    // Gives the top screen a value that has a type, and those that the region's option adds.
    static void Set(int32_t value, const pelta::TouchComponent& region);
    // Replaces the number of a value. The type may also be given as a number: 2 for VALUE_SELECT.
    static constexpr int32_t Join(int32_t type, int32_t number) {
        return (type == int16_t(type) ? type : type >> 16) << 16 | (number & 0xFFFF);
    }

    // The marker of lists whose rows have FLAG_MARKER: it stands on the row that was tapped last. Any key
    // takes it away.
    static void ClearMarker();
    static bool CheckMarker(int32_t id, int32_t value);

    // How much of each side the soft keys take while they lie over the view.
    int32_t GetSideSoftWidth() const;

    // Whether the screen has pages to turn. What scrolls up and down comes before them.
    bool HasPages();

    void Draw(pelta::Graphics& g) override;
    void EndTouchRegist(pelta::Graphics& g) override;
    void OnTouchEvent(const pelta::TouchEvent& event) override;
    void OnReceiveTouchEvent(const pelta::MotionEvent& event) override;
    void DoBegin() override;
    bool DoEvent(const pelta::TouchComponent& region) override;
    void OnKeyDown(int32_t key) override { ClearMarker(); }
    void RotateClear() override { ClearMarker(); }
    int32_t GetMouseWheelMode() const override { return 1; }
    bool IsGameSurface() const override { return true; }

private:
    // Parts of the sheet with the controls.
    static constexpr int32_t TEX_LEFT_ARW = 0, TEX_RIGHT_ARW = 1, TEX_LEFT_ARW_L = 2, TEX_RIGHT_ARW_L = 3,
                             TEX_MINUS = 4, TEX_PLUS = 5, TEX_MINUS_L = 6, TEX_PLUS_L = 7,
                             TEX_MARKER_LEFT = 8, TEX_MARKER_CENTER = 9, TEX_MARKER_RIGHT = 10,
                             TEX_TRACK_BAR = 11;
    struct Marker {
        int32_t x, y, width, height;
        float scale; // of what it lies on
    };
    using Rect = pelta::Rect;

    // Pictures
    static pelta::RectF GetImageRect(int32_t part); // from the point that it is drawn at
    Rect GetSource(int32_t part) const;             // in the sheet
    void DrawImage(pelta::Graphics& g, float x, float y, int32_t part) const;
    void DrawScaledImage(pelta::Graphics& g, float x, float y, float width, float height, int32_t part) const;
    void DrawDeveloperInfo(pelta::Graphics& g) const;
    void DrawMarker(pelta::Graphics& g, const Marker& marker) const;
    void DrawMarkers(pelta::Graphics& g);

    // Registration
    pelta::TouchComponent* Regist(pelta::Graphics* g, int32_t id, Rect area, int32_t value,
                                  pelta::TouchOption option);
    Rect DrawControl(pelta::Graphics& g, int32_t id, const Rect& area, int32_t value,
                     pelta::TouchOption& option);
    Rect DrawScrollBar(pelta::Graphics& g, int32_t id, const Rect& area, int32_t value,
                       pelta::TouchOption& option);
    Rect DrawTrackBar(pelta::Graphics& g, const Rect& area, int32_t value,
                      const pelta::TouchOption& option) const;
    void DrawHighlight(pelta::Graphics& g, int32_t id, const Rect& area, int32_t value,
                       const pelta::TouchOption& option);
    Rect Enlarge(int32_t id, const Rect& area, int32_t value, pelta::TouchOption& option);
    void Separate(pelta::TouchComponent& region);
    void ArrangeLists();

    // Touches
    void FollowScreen(); // notes when another one has come up
    bool ComesTooSoon() const;
    void PressArrow(const pelta::TouchEvent& event);
    void HoldArrow(const pelta::TouchEvent& event);
    void AddArrowEffect(const pelta::TouchComponent& region);
    void ChooseRow(const pelta::TouchEvent& event);
    void ChooseMainMenu(const pelta::TouchEvent& event);
    void DragScrollBar(const pelta::TouchEvent& event);
    void ScrollOn(const pelta::TouchEvent& event);
    void SlideBottomBar(const pelta::TouchEvent& event);
    void Unmark(const pelta::TouchEvent& event);

    std::shared_ptr<pelta::Image> buttons_;
    int64_t markComponentKey_ = -1; // of the marked region; -1: none
    int32_t markComponentFrame_ = 0;
    std::vector<Marker> markers_;  // they come on top of all screens
    bool addScrollMargin_ = false; // the rows beside the last scroll bar reach further to the right
    int32_t loopFrame_ = 0;        // frames, for what blinks

    // The screen, as a player sees it: its form, ModeForm, ModeCaption and FormPageNow.
    std::weak_ptr<pelta::FormBase> form_;
    std::array<int32_t, 3> modes_{};
    int32_t shownSince_ = 0; // the step
    bool beginsWithNo_ = false;
    struct Touch {
        pelta::Point place;   // where it began
        int32_t since = 0;    // in which step
        bool isMeant = false; // for this screen
    } touch_, before_;
    bool ignoresTouch_ = false; // until the next one begins
};

} // namespace game
