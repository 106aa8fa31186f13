/*
 * Checks how the engine runs a game and talks to the desktop, in two ways. The HostTest cases
 * mostly use a Headless device, which feeds touches and keys, steps the frames and holds the
 * clock, or call platform::Run itself; a Recorder logs the calls that reach the application. The
 * DialogTest cases open a display and give panels real SDL events. Since a blocking dialog returns
 * only when it is answered, its events are pushed into the queue beforehand, while a panel that
 * was merely started gets them by Panels::Take. Some cases hold the clock, because clicks count
 * only after a panel could be read.
 */
#include <GLES3/gl3.h>
#include <SDL2/SDL.h>

#include <csignal>
#include <thread>

#include "platform/engine/Clock.h"
#include "platform/engine/Dialogs.h"
#include "platform/engine/Display.h"
#include "platform/engine/Error.h"
#include "platform/engine/Folders.h"
#include "platform/engine/Gui.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Input.h"
#include "platform/engine/InputQueue.h"
#include "platform/engine/Loop.h"
#include "platform/engine/Panel.h"
#include "platform/engine/Program.h"
#include "platform/engine/Renderer.h"
#include "platform/engine/Screen.h"
#include "platform/engine/TextField.h"
#include "platform/engine/Texture.h"
#include "tests/shared/Mishaps.h"
#include "tests/shared/TemporaryHome.h"

// Where an input method would show its list.
static SDL_Rect inputPlace;
// Has the name and the C linkage of SDL's own function, so the engine's calls are bound to this
// one and a test can read the last place from inputPlace.
extern "C" void SDL_SetTextInputRect(const SDL_Rect* place) {
    inputPlace = *place;
}

namespace platform {
namespace {

using HostTest = HomeTest;

// Writes down what it is called with, and runs what a test wants in its update.
struct Recorder : Application {
    // Keeps a reference to the log, which must outlive the application: "quit " is still written
    // while the device is being taken down.
    explicit Recorder(std::string& log, std::function<void()> update = {})
        : log(log), update(std::move(update)) {}
    void Awake() override { log += "awake "; }
    void Start() override { log += "start "; }
    void Update() override {
        log += "update ";
        if (update) {
            update();
        }
    }
    void LateUpdate() override { log += "late "; }
    void PreRender() override { log += "render "; }
    void Gui(const GuiEvent& event) override {
        // The event's type is the index, so the names have to stay in the order of the enum's
        // values.
        constexpr const char* Names[] = {"layout ", "down ", "up ", "drag ", "repaint "};
        log += Names[int(event.type)];
    }
    void Pause(bool paused) override { log += paused ? "pause " : "resume "; }
    void Focus(bool focused) override { log += focused ? "focus " : "blur "; }
    void Quit() override { log += "quit "; }

    std::string& log;
    std::function<void()> update;
};

TEST_F(HostTest, CallsTheApplicationInOrder) {
    std::string log;
    {
        // The inner block destroys the device before the log is compared, which is where "quit "
        // comes from. The touch shows up as "down " between the layout and the repaint of the
        // second frame.
        Headless device;
        device.Open([&] { return std::make_unique<Recorder>(log); });
        device.Frames(1);
        device.TouchDown(10, 20);
        device.Frames(1);
        device.Pause(true);
        device.Pause(false);
        device.Focus(false);
    }
    EXPECT_EQ(log, "awake start update late render layout repaint update late render layout down repaint "
                   "pause resume blur quit ");
}

TEST_F(HostTest, ATapWithinOneFrameIsSeenDownAndUp) {
    std::string log, phases;
    Headless device(320, 240);
    device.Open([&] {
        return std::make_unique<Recorder>(log, [&] {
            phases += Input::Touches().empty() ? "-" : std::to_string(int(Input::Touches()[0].phase));
            phases += Input::GetKeyDown(KeyEscape) ? "k"
                      : Input::GetKey(KeyEscape)   ? "h"
                      : Input::GetKeyUp(KeyEscape) ? "u"
                                                   : "";
        });
    });
    // All of it arrives before the first frame, yet no step may be lost. The frames add "0", "1",
    // "3k", "-u", "-" and "-": the touch is spread over three of them, and the key goes up one
    // frame after it went down.
    device.TouchDown(10, 20);
    device.TouchMove(15, 30);
    device.TouchUp();
    device.KeyDown(KeyEscape);
    device.KeyUp(KeyEscape);
    device.Frames(6);
    EXPECT_EQ(phases, "013k-u--"); // began, moved, ended and the key down, the key up
}

TEST_F(HostTest, TouchesCountFromTheBottomAndFollowTheScreen) {
    std::string log;
    Touch seen;
    Headless device(320, 240);
    device.Open([&] {
        // Keeps the last touch when there is none, so that the checks after a frame have something
        // to read.
        return std::make_unique<Recorder>(
            log, [&] { seen = Input::Touches().empty() ? seen : Input::Touches()[0]; });
    });
    device.TouchDown(10, 20);
    device.Frames(1);
    // The device counts from the top and Input from the bottom: 240 - 20 = 220. The move to 15
    // gives 225, so deltaY is 5, upwards.
    EXPECT_EQ(seen.y, 220);
    device.TouchMove(13, 15);
    device.Frames(1);
    EXPECT_EQ(seen.deltaX, 3);
    EXPECT_EQ(seen.deltaY, 5);
    Screen::SetOrientation(Orientation::Portrait);
    device.Frames(1);
    EXPECT_EQ(Screen::Width(), 240);
    EXPECT_EQ(device.Picture()->Height(), 320);
}

TEST_F(HostTest, ATestHoldsTheClock) {
    Headless device;
    int64_t before = Clock::UnixMillis();
    device.Frames(10, 0.05);
    // Ten frames of 0.05 seconds are 500 milliseconds. The exact number is possible only because
    // real time doesn't count here.
    EXPECT_EQ(Clock::UnixMillis(), before + 500);
}

TEST_F(HostTest, DialogsTakeTheAnswersOfATestAndOthersEndIt) {
    std::string log;
    int pressed = -1;
    std::optional<std::string> name;
    Headless device;
    // One answer of each kind is laid in beforehand, so the first frame uses them up. In the
    // second one ShowDialog has none left and must throw an error that names the question, instead
    // of waiting for somebody.
    Headless::AnswerDialog(1);
    Headless::AnswerText("123456");
    device.Open([&] {
        return std::make_unique<Recorder>(log, [&] {
            pressed = ShowDialog({"確認", "よろしいですか？", {"はい", "いいえ"}});
            name = ShowTextPanel({.title = "社名", .text = "A", .maxLength = 4});
        });
    });
    device.Frames(1);
    EXPECT_EQ(pressed, 1);
    // The answer passes through the limit of the request too: four of the six digits are left.
    EXPECT_EQ(name, "1234");
    EXPECT_EQ(Headless::Shown()[0], "確認\nよろしいですか？\n[はい][いいえ]");
    EXPECT_NE(ErrorOf<Error>([&] { device.Frames(1); }).find("よろしいですか？"), std::string::npos);
}

// The program that a development desktop's dialogs come from.
TEST_F(HostTest, DialogsOfTheirOwnEndWithoutAScreen) {
    const auto program = PackageFolder().parent_path() / "dialog";
    EXPECT_EQ(RunProgram(program, {"0,0", "dialog", "0", "確認", "よろしいですか？"}), std::nullopt);
}

// Without a place the scancode is unknown, so a key counts by its letter alone.
SDL_Event KeyEvent(SDL_Keycode key, Uint16 mod = 0, SDL_Scancode place = SDL_SCANCODE_UNKNOWN) {
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym = {.scancode = place, .sym = key, .mod = mod};
    return event;
}

// Takes a copy, so that a temporary can be passed where SDL wants an address. SDL copies the event
// into its queue.
void Push(SDL_Event event) {
    SDL_PushEvent(&event);
}

void PressKey(SDL_Keycode key, Uint16 mod = 0) {
    Push(KeyEvent(key, mod));
}

SDL_Event TextEvent(const char* text) {
    SDL_Event event{};
    event.type = SDL_TEXTINPUT;
    // The event holds a small array of fixed size, so the text and its closing null have to fit
    // into it.
    std::strcpy(event.text.text, text);
    return event;
}

// What an input method shows before it's accepted. A long one comes in an event of another kind.
SDL_Event Composed(const std::string& text) {
    SDL_Event event{};
    // The comparison leaves room for the closing null. The array has 32 bytes: とんぼ needs 9 and
    // fits, but the eleven characters of かぶしきがいしゃとんぼ need 33 and go the other way.
    if (text.size() < sizeof event.edit.text) {
        event.type = SDL_TEXTEDITING;
        std::strcpy(event.edit.text, text.c_str());
    } else {
        event.type = SDL_TEXTEDITING_EXT;
        // This kind of event carries a pointer only, so the text needs memory of its own that
        // outlives the argument.
        event.editExt.text = SDL_strdup(text.c_str());
    }
    return event;
}

SDL_Event FocusEvent(bool focused) {
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = focused ? SDL_WINDOWEVENT_FOCUS_GAINED : SDL_WINDOWEVENT_FOCUS_LOST;
    return event;
}

TEST_F(HostTest, KeysWithoutALatinLetterOrDigitAreKnownByTheirPlace) {
    // A letter or digit of the Latin kind counts as it is, so the French a on the place of Q stays
    // a. Other characters count by their place: the quotation mark on the 3 becomes 3. Keys such
    // as the arrow, which have no character, keep their own code.
    struct {
        SDL_Keycode letter;
        SDL_Scancode place;
        int code;
    } keys[] = {
        {U'м', SDL_SCANCODE_V, 'v'},         // Russian
        {U'ь', SDL_SCANCODE_M, 'm'},         //
        {U'ж', SDL_SCANCODE_SEMICOLON, ';'}, //
        {'a', SDL_SCANCODE_Q, 'a'},          // French
        {'"', SDL_SCANCODE_3, '3'},          //
        {'-', SDL_SCANCODE_6, '6'},          //
        {SDLK_UP, SDL_SCANCODE_UP, KeyUp},
    };
    Headless device;
    std::string log;
    for (const auto& key : keys) {
        TakeInput(KeyEvent(key.letter, 0, key.place));
        // A key that was taken counts as pressed from the next frame on.
        InputQueue::NextFrame(0);
        EXPECT_TRUE(Input::GetKeyDown(key.code)) << key.code;
    }
}

TEST_F(HostTest, TheScreenSleepsWhileTheGameIsntInFront) {
    Headless device;
    Screen::SetSleepAllowed(false);
    for (bool focused : {true, false, true}) {
        Push(FocusEvent(focused));
        // No frame runs between the push and this check, so the change has to come with the event
        // itself. The screen may sleep just while the focus is elsewhere.
        EXPECT_EQ(SDL_IsScreenSaverEnabled(), !focused);
    }
    Screen::SetSleepAllowed(true);
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
}

struct FieldPainter : Application {
    explicit FieldPainter(TextField& field) : field(field) {}
    void Gui(const GuiEvent& event) override {
        if (event.type == GuiEvent::Type::Repaint) {
            // Covers the whole picture, so that two of them differ only by what the field draws.
            // The platform:: is needed because the method Gui hides the class of that name here.
            platform::Gui::Fill({0, 0, 320, 240}, {1, 1, 1, 1});
            field.Draw({10, 10, 300, 40}, {.fontSize = 20}, {1, 0, 0, 1}, {0, 0, 1, 1}, true);
        }
    }
    TextField& field;
};

TEST_F(HostTest, WhatIsComposedTakesThePlaceOfWhatIsOffered) {
    std::vector<std::vector<uint8_t>> pictures;
    for (const char16_t* offered : {u"", u"Pico"}) {
        // Made before the device, and so destroyed after it: the painter in the device holds a
        // reference to the field.
        const auto field = std::make_shared<TextField>(offered);
        TextField::SetFocus(field);
        field->Take(Composed("とんぼ"));
        Headless device(320, 240);
        device.Open([&] { return std::make_unique<FieldPainter>(*field); });
        device.Frames(1);
        pictures.push_back(device.Picture()->EncodePng());
        EXPECT_EQ(field->Text(), offered); // until it's accepted
        // Taking the focus away accepts what is being composed, and it replaces the offered text
        // instead of being added to it.
        TextField::SetFocus(nullptr);
        EXPECT_EQ(field->Text(), u"とんぼ");
    }
    // If the offered Pico were still drawn beside the composed text, the second picture would
    // differ from the first.
    EXPECT_EQ(pictures[0], pictures[1]);
}

// The desktop's units aren't the picture's pixels.
TEST_F(HostTest, AnInputMethodIsToldWhereTheTextIsSeen) {
    TextField field;
    Headless device(320, 240);
    device.Open([&] { return std::make_unique<FieldPainter>(field); });
    // At 50 percent one pixel of the picture covers two units of the window, so the field at 10
    // with a height of 40 is seen at 20 with a height of 80.
    for (const auto& [percent, y, height] : {std::tuple(100, 10, 40), {50, 20, 80}}) {
        Display::SetResolution(float(percent));
        device.Frames(1);
        EXPECT_EQ(inputPlace.y, y) << percent;
        EXPECT_EQ(inputPlace.h, height) << percent;
    }
}

// The display without a screen has 1024 x 768 pixels.
TEST_F(HostTest, AWindowIsSeenWholeAndStaysReadable) {
    Display::Open("test", 720, 840, true);
    SDL_Rect usable, place;
    ASSERT_EQ(SDL_GetDisplayUsableBounds(0, &usable), 0);
    SDL_GetWindowPosition(Display::Window(), &place.x, &place.y);
    SDL_GetWindowSize(Display::Window(), &place.w, &place.h);
    EXPECT_GT(place.y, usable.y); // room for a title bar
    EXPECT_LE(place.y + place.h, usable.y + usable.h);
    // The same as width / height = 720 / 840 without dividing. The allowed 840 stand for one pixel
    // of width, which rounding may cost.
    EXPECT_NEAR(place.w * 840, place.h * 720, 840);
    // Far too small a size is asked for, and the window must stop at its least width.
    SDL_SetWindowSize(Display::Window(), 10, 10);
    EXPECT_EQ(Display::WindowWidth(), 240);
    Display::Close();
}

// What the user reads of a run that ends at once.
std::string Refusal(const RunOptions& options) {
    // Only one capture of stderr can be open at a time, so calls of this function must not be
    // nested.
    testing::internal::CaptureStderr();
    // Nothing is made here, since a run that is refused has no use for an application.
    int code = Run(options, [] { return nullptr; });
    std::string text = testing::internal::GetCapturedStderr();
    EXPECT_EQ(code, 1) << text;
    return text;
}

TEST_F(HostTest, RunsOnceAtATime) {
    std::string log, refusal;
    // Runs inside the first game's update, while that one holds its lock. The quit is asked for
    // after the second run was refused, and is meant for the first.
    auto once = [&] {
        refusal = Refusal({});
        RequestQuit();
    };
    EXPECT_EQ(platform::Run({}, [&] { return std::make_unique<Recorder>(log, once); }), 0);
    EXPECT_EQ(refusal, "The game is already running.\n");
    EXPECT_TRUE(log.ends_with("quit "));
}

// Where each game keeps its things decides whether two of them get on with each other.
TEST_F(HostTest, KeepsItsThingsInTheFolderThatItNames) {
    // Without GAME_HOME, the place is made of XDG_DATA_HOME and the folder's name, so the name
    // starts to matter.
    unsetenv("GAME_HOME");
    setenv("XDG_DATA_HOME", (home / "share").c_str(), 1);
    // Empty names, the folder itself, and ways that lead out of it: x/../.. goes in once and out
    // twice. Each is tried as the folder and as the package, with the other one valid.
    for (const char* name : {"", ".", "..", "../x", "/x", "x/../.."}) {
        Refusal({.folder = name, .package = "small.game"});
        Refusal({.folder = "small", .package = name});
    }
    // A refusal has to come before anything is made: not even share may exist yet.
    EXPECT_TRUE(std::filesystem::is_empty(home));
    EXPECT_NE(Refusal({.title = "Small"}).find("Give platform::Run a folder"), std::string::npos);

    std::string log;
    // RequestQuit serves as the update itself, so the game ends after its first frame and leaves
    // its lock file to be found.
    EXPECT_EQ(platform::Run({.folder = "small", .package = "small.game"},
                            [&] { return std::make_unique<Recorder>(log, RequestQuit); }),
              0);
    EXPECT_TRUE(std::filesystem::exists(home / "share/small/lock"));
    EXPECT_EQ(PackageName(), "small.game");
}

// Without such a file, the player would see hardly more than a black window.
TEST_F(HostTest, DoesntStartWithoutAFileItNeeds) {
    EXPECT_NE(Refusal({.needed = {"absent.dat"}}).find("Data/absent.dat. Build it anew"), std::string::npos);
}

// The terminal is closed, or the machine shut down.
TEST_F(HostTest, SignalsEndItInOrder) {
    for (int signal : {SIGHUP, SIGTERM, SIGINT}) {
        std::signal(signal, SIG_DFL); // a shell may have started this one in the background
        std::string log;
        unsigned patience = 0; // seconds until the system ends a game that hangs
        auto update = [&] {
            raise(signal);
            // alarm(0) calls off the pending alarm and returns the seconds it had left, or 0 if
            // there was none. A number above 0 thus proves that the signal has set one, and
            // calling it off keeps it from ending the test.
            patience = alarm(0);
        };
        EXPECT_EQ(platform::Run({}, [&] { return std::make_unique<Recorder>(log, update); }), 0);
        EXPECT_TRUE(log.ends_with("quit ")) << signal;
        EXPECT_GT(patience, 0u) << signal;
    }
}

// Nobody looks for the window's events in a test that hangs.
TEST_F(HostTest, ASignalEndsATest) {
    // Headless must leave the signal its deadly effect. If raise came back, the function would
    // return and the death test would fail.
    auto hang = [] {
        Headless device;
        raise(SIGTERM);
    };
    EXPECT_EXIT(hang(), testing::KilledBySignal(SIGTERM), "");
}

// Both are asked for by the test below them, which would find the first one's state in the second otherwise.
class OwnProcess : public testing::TestWithParam<int> {};
// The static counter lives as long as the process. If the two instances shared one, the second
// would find 2 here.
TEST_P(OwnProcess, BeginsAnew) {
    static int begun = 0;
    EXPECT_EQ(++begun, 1);
}
// The values 0 and 1 aren't used; they are there to make two tests out of one.
INSTANTIATE_TEST_SUITE_P(Tests, OwnProcess, testing::Range(0, 2));

TEST(TestProgram, RunsEachTestInAProcessOfItsOwn) {
    unsetenv("GTEST_OUTPUT"); // a report is this test's alone
    // Starts this same program again for the two tests above. The name of this test doesn't match
    // the filter, or it would start itself without end.
    EXPECT_TRUE(RunProgram("/proc/self/exe", {"--gtest_filter=*OwnProcess*"}));
}

// Dialogs as a user meets them: with the window's own events.
struct DialogTest : HomeTest {
    // Opens the display anew for each test, so that no size or resolution is left over from the
    // one before.
    void SetUp() override { Display::Open("test", 720, 840, false); }
    void TearDown() override { Display::Close(); }

    // Not every SDL takes a text from a program: the panel is given it here.
    static std::optional<std::string> Answer(const TextRequest& request,
                                             std::initializer_list<SDL_Event> events) {
        TextPanel::Start(request);
        for (const SDL_Event& event : events) {
            Panels::Take(event);
        }
        return TextPanel::Result();
    }
};

TEST_F(DialogTest, KeysChooseAButtonAndTheBackKeyLeaves) {
    // The events wait in the queue until ShowDialog reads them. Two tabs lead from button 0 over 1
    // to 2, although the back button, given after the list, is 0.
    PressKey(SDLK_TAB);
    PressKey(SDLK_TAB);
    PressKey(SDLK_RETURN);
    EXPECT_EQ(ShowDialog({"", "?", {"a", "b", "c"}, 0}), 2);
    for (const SDL_Keycode back : {SDLK_ESCAPE, SDLK_BACKSPACE}) {
        PressKey(back);
        // Now the back button is 1, so both keys have to give 1.
        EXPECT_EQ(ShowDialog({"", "?", {"a", "b", "c"}, 1}), 1);
    }
    // Without a back button the dialog stays until it is answered.
    PressKey(SDLK_ESCAPE);
    PressKey(SDLK_RETURN);
    EXPECT_EQ(ShowDialog({"", "?", {"a"}}), 0);
}

// The key was pressed for what lies below, and may be what brought the dialog up.
TEST_F(DialogTest, AKeyThatIsStillHeldAnswersNothing) {
    const auto repeated = [](SDL_Keycode key) {
        SDL_Event event = KeyEvent(key);
        // SDL marks in this way what a held key sends after its first press.
        event.key.repeat = 1;
        return event;
    };
    for (const SDL_Keycode held : {SDLK_ESCAPE, SDLK_BACKSPACE, SDLK_RETURN}) {
        Push(repeated(held));
        PressKey(SDLK_RIGHT);
        // This repeat does count, because the dialog has seen the key go down: the press moves
        // from 0 to 1 and the repeat to 2. The held key before them must do nothing.
        Push(repeated(SDLK_RIGHT));
        PressKey(SDLK_RETURN);
        EXPECT_EQ(ShowDialog({"", "?", {"a", "b", "c"}, 0}), 2) << held;
    }
    // The letter of the held key comes as a text event of its own, and has to be dropped along
    // with the key.
    EXPECT_EQ(Answer({.text = "Pico"}, {repeated(SDLK_z), TextEvent("z"), KeyEvent(SDLK_RETURN)}), "Pico");
}

// Wherever its buttons are.
void ClickEverywhereOnTheLeft() {
    // 84 clicks from 0 to 830 in steps of 10, close enough together to meet a button wherever it
    // stands.
    for (int y = 0; y < 840; y += 10) {
        for (const Uint32 type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
            SDL_Event event{};
            // The type is the first field of each kind of event in SDL's union, so setting it here
            // sets event.type as well.
            event.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = 250, .y = y};
            SDL_PushEvent(&event);
        }
    }
}

// The second half of a double click comes before anybody has read what the first one has opened.
TEST_F(DialogTest, AClickSaysYesOnceTheQuestionCanBeRead) {
    constexpr int Yes = 0, No = 1;
    Clock::Hold(0);
    ClickEverywhereOnTheLeft();
    // The last number is the button chosen at first. As that is Yes, a click on it counts at once,
    // even with the clock held at 0; no key is pushed that could end the dialog otherwise.
    EXPECT_EQ(ShowDialog({"", "?", {"yes", "no"}, No, Yes}), Yes);
    // The dialog may return before it has read all the clicks, and the rest would go to the next
    // one.
    SDL_FlushEvents(SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP);
    ClickEverywhereOnTheLeft();
    PressKey(SDLK_RETURN);
    // Here No is chosen at first, and the clock still stands at 0. The clicks on Yes are ignored,
    // and Return takes No.
    EXPECT_EQ(ShowDialog({"", "?", {"yes", "no"}, No, No}), No);

    ClickEverywhereOnTheLeft();
    // ShowDialog blocks this thread, so the later clicks must come from another. It waits until
    // the early ones are out of the queue; otherwise they might be read after the clock has moved
    // and count as well.
    std::thread player([] {
        while (SDL_HasEvents(SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP)) {
            std::this_thread::yield();
        }
        Clock::Advance(0.5);
        ClickEverywhereOnTheLeft();
    });
    EXPECT_EQ(ShowDialog({"", "?", {"yes", "no"}, No, No}), Yes);
    // The thread uses the clock, so it has to end before the clock is released.
    player.join();
    Clock::Release();
}

TEST_F(DialogTest, ADoubleClickNeitherTakesNorRefusesTheNameThatIsOffered) {
    Clock::Hold(0);
    ClickEverywhereOnTheLeft();
    PressKey(SDLK_RETURN);
    // With the clock at 0, a click that counted would end the panel before Return is read, and one
    // on its refusal would give no name at all.
    EXPECT_EQ(ShowTextPanel({.text = "x"}), "x");
    Clock::Release();
}

TEST_F(DialogTest, ATextIsEditedByWholeCharacters) {
    // Backspace leaves ag, the next text makes ag社. Shift and right select the a, which b
    // replaces: bg社. That leaves room for three of the ten digits below the limit of 6.
    EXPECT_EQ(Answer({.text = "ag😀", .maxLength = 6},
                     {KeyEvent(SDLK_END), KeyEvent(SDLK_BACKSPACE), // the emoji, which is two units
                      TextEvent("社"), KeyEvent(SDLK_HOME), KeyEvent(SDLK_RIGHT, KMOD_SHIFT), TextEvent("b"),
                      KeyEvent(SDLK_END), TextEvent("1234567890"), KeyEvent(SDLK_RETURN)}),
              "bg社123");
    PressKey(SDLK_ESCAPE);
    EXPECT_EQ(ShowTextPanel({.text = "x"}), std::nullopt);
    // What was offered makes room.
    EXPECT_EQ(Answer({.text = "Bleep", .maxLength = 5}, {TextEvent("Pico"), KeyEvent(SDLK_RETURN)}), "Pico");
}

TEST_F(DialogTest, WhatIsSeenAsOneCharacterIsOne) {
    // The numbers work out if what is seen as one character counts two at most: flag, family and
    // thumb take 6 of 7, and 🎮 would need 8. What doesn't fit ends the paste, so with a limit of 1
    // nothing after 😀 is taken either. A limit of 0 means none. Marks are joined to their letters
    // before counting, which makes ガンバ Café 8 long.
    const struct {
        const char *offered, *pasted;
        std::vector<SDL_Keycode> keys; // then
        const char* text;
        int maxLength = 0;
    } cases[] = {
        {"a🇯🇵", "", {SDLK_END, SDLK_BACKSPACE}, "a"},
        {"🇯🇵🇫🇷a", "", {SDLK_HOME, SDLK_RIGHT, SDLK_DELETE}, "🇯🇵a"},
        {"👍🏽a", "", {SDLK_END, SDLK_LEFT, SDLK_BACKSPACE}, "a"},
        {"", "abc🇯🇵", {}, "abc", 4},
        {"", "🇯🇵👨‍👩‍👧👍🏽🎮", {}, "🇯🇵👨‍👩‍👧👍🏽", 7},
        {"", "ab😀😀", {}, "ab😀", 5},
        {"", "😀ab", {}, "", 1},
        // Copied with its marks apart.
        {"", "カ\u3099ンハ\u3099 Cafe\u0301", {}, "ガンバ Café", 8},
        {"", "q\u0301q\u0301", {}, "q\u0301", 3},
        // Old forms of 神, 都 and 隆, as some families write them.
        {"", "\uFA19カ\u3099\uFA26\uF9DC", {}, "\uFA19ガ\uFA26\uF9DC"},
        // One line.
        {"", "Pico\r\nSoft\tInc\n2\a", {}, "Pico Soft Inc 2"},
    };
    for (const auto& c : cases) {
        SDL_SetClipboardText(c.pasted);
        // An empty clipboard marks a case that only edits the offered text, so nothing is pasted.
        if (*c.pasted) {
            PressKey(SDLK_v, KMOD_CTRL);
        }
        for (const SDL_Keycode key : c.keys) {
            PressKey(key);
        }
        PressKey(SDLK_RETURN);
        EXPECT_EQ(ShowTextPanel({.text = c.offered, .maxLength = c.maxLength}), c.text);
    }
}

TEST_F(DialogTest, ShortcutsDontTypeInAnyLayout) {
    SDL_SetClipboardText("Pico");
    // The key with м stands where V is on a Latin keyboard, so with Ctrl it has to paste. Some
    // systems send its letter as text all the same.
    const SDL_Event v = KeyEvent(U'м', 0, SDL_SCANCODE_V),
                    pasting = KeyEvent(U'м', KMOD_CTRL, SDL_SCANCODE_V), up{.type = SDL_KEYUP},
                    text = TextEvent("м");
    // Pasting replaces the x, and the м that follows belongs to the shortcut and is dropped. After
    // the key has gone up, the same key without Ctrl types its м.
    EXPECT_EQ(Answer({.text = "x"}, {pasting, text, up, v, text, KeyEvent(SDLK_RETURN)}), "Picoм");
}

TEST_F(DialogTest, AControllerAnswers) {
    const auto pressed = [](SDL_GameControllerButton button) {
        SDL_Event event{};
        event.type = SDL_CONTROLLERBUTTONDOWN;
        event.cbutton.button = Uint8(button);
        return event;
    };
    const auto moved = [](Sint16 value) {
        SDL_Event event{};
        event.type = SDL_CONTROLLERAXISMOTION;
        event.caxis.axis = SDL_CONTROLLER_AXIS_LEFTX;
        event.caxis.value = value;
        return event;
    };
    Push(pressed(SDL_CONTROLLER_BUTTON_DPAD_LEFT));
    Push(pressed(SDL_CONTROLLER_BUTTON_A));
    // No button leads back (-1), and button 1 is chosen at first. One step to the left reaches 0.
    EXPECT_EQ(ShowDialog({"", "?", {"a", "b"}, -1, 1}), 0);
    // 5000 is too little to count, 20000 makes one step, and 32767 is still the same push. Only
    // after 0 does 20000 count again, so the choice goes from 0 to 2.
    for (Sint16 value : {5000, 20000, 32767, 0, 20000}) { // to the right twice
        Push(moved(value));
    }
    Push(pressed(SDL_CONTROLLER_BUTTON_A));
    EXPECT_EQ(ShowDialog({"", "?", {"a", "b", "c", "d"}}), 2);
    Push(pressed(SDL_CONTROLLER_BUTTON_B));
    EXPECT_EQ(ShowTextPanel({.text = "x"}), std::nullopt);
    // The button takes a name that is still being composed.
    const char* name = "かぶしきがいしゃとんぼ";
    EXPECT_EQ(Answer({.text = "x"}, {Composed(name), pressed(SDL_CONTROLLER_BUTTON_A)}), name);
}

// Makes a controller that exists only in SDL and opens it. The caller moves its axes and buttons
// through the pointer and has to close it.
SDL_Joystick* PlugIn() {
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1"); // the window of a test has no focus
    return SDL_JoystickOpen(SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER,
                                                      SDL_CONTROLLER_AXIS_MAX, SDL_CONTROLLER_BUTTON_MAX, 0));
}

TEST_F(DialogTest, AStickThatMovesAPanelMovesNothingBelow) {
    SDL_Joystick* pad = PlugIn();
    // SDL takes over a virtual axis when events are pumped, and Input shows it from the next frame
    // on, so both steps have to come before the value is read.
    const auto push = [&](Sint16 value) {
        SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTX, value);
        SDL_PumpEvents();
        InputQueue::NextFrame(0);
        return Input::GetAxis(0);
    };
    EXPECT_EQ(push(16384), 0.5f);
    TextPanel::Start({.text = "x"});
    EXPECT_EQ(push(32767), 0);
    Panels::Take(KeyEvent(SDLK_ESCAPE));
    // One less than before, as SDL reports an axis only when its value changes. The stick is still
    // pushed from the time of the panel, so it counts for nothing until it has been back at 0.
    EXPECT_EQ(push(32766), 0); // until it's let go
    EXPECT_EQ(push(0), 0);
    EXPECT_GT(push(32767), 0.9f);
    SDL_JoystickClose(pad);
}

TEST_F(DialogTest, AControllerThatIsPluggedInMeanwhileAnswers) {
    struct PluggingIn : Panel {
        void Draw() override {
            // The first drawing plugs the controller in while the panel is already waiting, and
            // the later ones press its button. SDL sends controller events only for a controller
            // that was opened as such, so the engine has to notice the new one.
            if (!pad) {
                pad = PlugIn();
            } else {
                SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_A, 1);
            }
            // Gives up after 20 drawings, so that a press that doesn't arrive fails the test
            // instead of hanging it.
            done_ = ++drawn == 20;
        }
        void Take(const SDL_Event& event) override {
            answered = answered || event.type == SDL_CONTROLLERBUTTONDOWN;
            done_ = answered;
        }
        void Answer() override {}
        SDL_Joystick* pad = nullptr;
        int drawn = 0;
        bool answered = false;
    } panel;
    Panels::Block(panel);
    EXPECT_TRUE(panel.answered);
    SDL_JoystickClose(panel.pad);
}

// Else an input method takes the keys that are meant for the game.
TEST_F(DialogTest, TextsAreTypedWhileTheirPanelIsOpenAndOnlyThen) {
    // The second pass shows that closing the panel has turned typing off again, and that it can be
    // turned on once more.
    for (int name = 0; name < 2; name++) {
        EXPECT_FALSE(SDL_IsTextInputActive());
        TextPanel::Start({.text = "x"});
        EXPECT_TRUE(SDL_IsTextInputActive());
        PressKey(SDLK_RETURN);
        // A dialog on top of the panel must not end typing when it closes, as the panel below
        // still wants texts.
        ShowDialog({"", "?", {"a"}});
        EXPECT_TRUE(SDL_IsTextInputActive());
        Panels::Take(KeyEvent(SDLK_RETURN));
    }
    EXPECT_FALSE(SDL_IsTextInputActive());
    PressKey(SDLK_RETURN);
    EXPECT_EQ(ShowTextPanel({.text = "y"}), "y");
    EXPECT_FALSE(SDL_IsTextInputActive());
}

TEST_F(DialogTest, ThePictureKeepsItsSizeBelowAPanel) {
    TextPanel::Start({.text = "x"});
    // The new size is put off while the panel is open: the picture below would have to be painted
    // again, and the game isn't running. FitWindow takes it up after the panel has closed.
    Display::Resize(300, 200);
    Display::FitWindow();
    EXPECT_EQ(Display::Width(), 720);
    Panels::Take(KeyEvent(SDLK_ESCAPE));
    EXPECT_TRUE(TextPanel::IsFinished());
    Display::FitWindow();
    EXPECT_EQ(Display::Width(), 300);
}

TEST_F(DialogTest, AWindowOfAnotherShapeShowsTheWholePictureBelowAPanel) {
    const Color top{1, 0, 0, 1}, middle{0, 1, 0, 1}, bottom{0, 0, 1, 1};
    Display::BeginFrame();
    Gui::Fill({0, 0, 720, 840}, middle);
    // Coloured edges show whether the picture was cut off: they are 40 of 840 rows high, and are
    // gone first if it is.
    Gui::Fill({0, 0, 720, 40}, top);
    Gui::Fill({0, 800, 720, 40}, bottom);
    Display::EndFrame();
    TextPanel::Start({.text = "x"});
    // The smaller scale is the height's: 420 / 840 = 0.5. The picture becomes 360 x 420 and stands
    // between 120 and 480 in the width, so column 300 runs through its middle.
    Display::Resize(600, 420);
    Display::BeginOverlay();
    // Drawing is collected, so it has to be sent out before the pixels are read, and they have to
    // be read before Present swaps the buffers.
    Renderer::Flush();
    std::array<Color32, 420> column;
    glReadPixels(300, 0, 1, 420, GL_RGBA, GL_UNSIGNED_BYTE, column.data());
    Display::Present();
    // OpenGL counts rows from the bottom, so 410 lies near the top. The edges are 20 pixels high
    // after scaling: rows 400 to 419 and 0 to 19.
    EXPECT_EQ(column[410].r, 255);
    EXPECT_EQ(column[210].g, 255);
    EXPECT_EQ(column[10].b, 255);
}

// Whatever size the picture below it has.
TEST_F(DialogTest, APanelIsPressedWhereItIsSeen) {
    auto closes = [](int x, int y) {
        TextPanel::Start({.text = "x"});
        // The panel is drawn before it is clicked, so that its buttons stand where this size of
        // the picture puts them.
        Display::BeginOverlay();
        Panels::Draw();
        Display::Present();
        Clock::Advance(0.5); // until it can be read
        for (Uint32 type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
            SDL_Event event{};
            event.type = type;
            event.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = x, .y = y};
            Panels::Take(event);
        }
        bool closed = TextPanel::IsFinished();
        // Takes the panel away even if the click has missed, so that the next try starts with a
        // new one.
        Panels::Show(nullptr);
        return closed;
    };
    Clock::Hold(0);
    int x = 500, y = 200;
    // Looks for a button by trying, so the test doesn't depend on the panel's exact layout.
    while (y < 840 && !closes(x, y)) {
        y += 10;
    }
    ASSERT_LT(y, 840);
    Display::SetResolution(50);
    Display::FitWindow();
    EXPECT_EQ(Display::Width(), 360);
    // The picture has half the width now, 360 instead of 720, but the window hasn't changed. The
    // same point of the window must still hit the button.
    EXPECT_TRUE(closes(x, y));
    Clock::Release();
}

} // namespace
} // namespace platform
