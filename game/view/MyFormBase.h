#pragma once

#include "framework/app/FormBase.h"
#include "framework/app/TouchEvent.h"
#include "framework/core/Finally.h"
#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"
#include "game/state/Amounts.h"

namespace pelta {
class Canvas;
class IApplication;
} // namespace pelta

namespace game {

class AppData;
class FormManager;
class GamePad;
class GameView;
class SubForm;

// What the game's screens have in common: they count their updates, end with a result, and write numbers and
// money as the player's language does.
class MyFormBase : public pelta::FormBase, public Amounts {
public:
    using pelta::FormBase::FormBase;

    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;
    bool Finish() override;
    virtual bool OnTouchEvent(const pelta::TouchEvent& event) { return true; }
    virtual void OnSiteHeld() {} // the key pad's button to the maker's site, for some seconds
    // Whether it asks something with "no" chosen at first: no touch counts before that can have been read.
    virtual bool BeginsWithNo() const { return false; }

    // Whether the screen is on top and the player is looking.
    bool Active() const;
    int32_t result_ = -1; // what it ended with; -1: nothing yet
    void Pop(int32_t result);
    using pelta::FormBase::Pop;

    // A message over this screen. One with buttons, which are separated by tabs, is dialog_ from then on.
    using pelta::FormBase::Push;
    void Push(pelta::StringView text);
    void Push(pelta::StringView text, pelta::StringView buttons, int32_t defaultSelect = 0);

    // The cursors and settings that the game's touch regions show and change.
    int32_t GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;

    static bool Jp() { return pelta::Language::Japanese(); }
    static bool En() { return pelta::Language::English(); }
    // The player's language; see Language::LT.
    template <class... Arguments>
    static pelta::String LT(pelta::StringView text, const Arguments&... arguments) {
        return pelta::Language::LT(text, arguments...);
    }
    // How a text differs from the Japanese one in size and place: u"10,,+2".
    static pelta::TextFormat LF(pelta::StringView format) { return pelta::TextFormat::Create(format); }

    // A scroll bar for `num` rows, of which `showMax` show; its value has the type given.
    static void DrawScrollbarV(pelta::Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height,
                               int32_t num, int32_t showMax, int32_t valueType);

    // Draws with another size of font for as long as the result lives.
    static auto PushFontSize(pelta::Graphics& g, int32_t size) {
        g.PushFont(size);
        return pelta::Finally([&g] { g.PopFont(); });
    }

protected:
    // What every screen needs, from its Init on.
    pelta::IApplication* app_ = nullptr;
    AppData* apdat_ = nullptr;
    pelta::Canvas* canvas_ = nullptr;
    FormManager* formMan_ = nullptr;
    GameView* view_ = nullptr;
    GamePad* pad_ = nullptr;

    std::shared_ptr<SubForm> dialog_; // the last question, for its answer
    int32_t select_ = 0;              // the button or row that was touched last

    // Draws in the square of 240 pixels in the middle of the view for as long as the result lives.
    auto PushSquare(pelta::Graphics& g) const {
        g.PushOrigin(SquareX(), SquareY(), false);
        return pelta::Finally([&g] { g.PopOrigin(); });
    }

    static constexpr int32_t TITLE_HEIGHT = 16;
    static constexpr int32_t WNDFLAG_LEFT_ARW = 1, WNDFLAG_RIGHT_ARW = 2, WNDFLAG_BOX = 4;
    struct WindowStyle {
        int32_t SideSpace = 0, TopSpace = 0, BottomSpace = 0; // between the window and its box
        int32_t Flag = 0;
        int32_t Page = 0, PageMax = 0; // shown in the title; with several pages there are arrows
        int32_t BarArwSpace = -1;      // from the middle to the arrows; -1: beside the window
    };
    struct Edges {
        int32_t Left, Top, Right, Bottom;
        int32_t Width() const { return Right - Left + 1; }
        int32_t Height() const { return Bottom - Top + 1; }
    };
    struct Window {
        Edges Area, Box; // below the title, and what is left for the content
    };
    // The standard window, in the middle of the screen.
    Window DrawWindow(pelta::Graphics& g, int32_t width, int32_t height, pelta::StringView title,
                      const WindowStyle& style);

    static int32_t GetBoxFooterY(int32_t boxBottom) { return boxBottom + 4; } // the line below a window's box

    int32_t update_ = 0, draw_ = 0; // how often it was updated and drawn; they wrap to 0

private:
    float SquareX() const;
    float SquareY() const;

    int32_t arwFrame_ = 0;
};

} // namespace game
