// The mark that says that select goes on.
#include "game/menus/Screens.h"
#include "game/menus/SoloWork.h"
#include "game/sim/EventScreen.h"
#include "game/sim/Talk.h"
#include "tests/game/screen/Scene.h"
#include "tests/shared/Speak.h"

namespace game {
namespace {

using namespace pelta;

// Finds the mark by drawing a screen at two moments of its blinking and comparing the pixels.
// KeyAnimeT is the clock it blinks by, so the tests set it by hand.
class PageMarkTest : public SceneTest, protected KeyState, protected TalkState {
protected:
    // The screen from a height of the square on, where nothing but the mark moves.
    std::vector<int32_t> See(int32_t screen, int32_t top, int32_t time) {
        KeyAnimeT = time;
        Show([&](Graphics& g) { Deref(FindScreen(screen)).Draw(g); });
        // The strip is as wide as the screen and ends at a height of 230. From 84 on, for
        // instance, that is 3 * 146 = 438 rows of pixels.
        return picture->GetARGBPixels(0, 3 * top, 720, 3 * (230 - top));
    }
    // Both pictures must be of the same size. The places come out in rising order, which
    // set_intersection needs later.
    static std::vector<size_t> Changes(const std::vector<int32_t>& a, const std::vector<int32_t>& b) {
        std::vector<size_t> places;
        for (size_t i = 0; i < a.size(); ++i) {
            if (a[i] != b[i]) {
                places.push_back(i);
            }
        }
        return places;
    }
};

TEST_F(PageMarkTest, NeverCoversAFullPage) {
    // The windows blink differently: the conversation shows its mark at 8 and hides it at 0, the
    // others show it at 0 and hide it at 3.
    const struct {
        int32_t Screen, Top, Shown, Hidden; // and the mark's times
        std::function<void(StringView)> Say;
    } windows[] = {
        {ScreenNumber::Conversation, 84, 8, 0, [](StringView text) { Talk::AddKaiwa(text, 0); }},
        {ScreenNumber::Event, 158, 0, 3,
         [](StringView text) { EventScreen::ShowQuietly(text, EventScreen::Idea); }},
        {ScreenNumber::ShopQueue, 158, 0, 3, [](StringView text) { Talk::FillPages(text, 0, 15, 3); }},
    };
    // A dense character and letters that reach below the line, repeated 80 times, fill the page to
    // its edges.
    for (const auto& [language, word] : {std::pair{u"ja-JP", u"鬱"}, {u"en-US", u"gyqj"}}) {
        Speak(language);
        String text;
        for (int32_t i = 0; i < 80; ++i) {
            text += word;
        }
        for (const auto& window : windows) {
            SCOPED_TRACE(ToUtf8(Text(window.Screen, u" ", language)));
            CursorState::FormUnload = 1;
            const auto see = [&](StringView said, int32_t time) {
                window.Say(said);
                // Text appears over time, so the clocks are put far ahead once it is set, to have
                // all of the page drawn.
                EventState::EventTextTime = 30;
                KaiwaTime = 999;
                return See(window.Screen, window.Top, time);
            };
            // The mark and the letters are each compared with an empty window and never drawn
            // together, as overlapping pixels could not be told apart afterwards.
            const std::vector<int32_t> empty = see(u"", window.Hidden);
            const std::vector<size_t> mark = Changes(empty, see(u"", window.Shown)),
                                      letters = Changes(empty, see(text, window.Hidden));
            // Without this check and the next, a window that draws nothing would pass, since two
            // empty sets share no pixel.
            EXPECT_FALSE(mark.empty());
            EXPECT_GT(letters.size(), 1000u);
            std::vector<size_t> both;
            std::ranges::set_intersection(mark, letters, std::back_inserter(both));
            EXPECT_TRUE(both.empty()) << both.size() << " pixels";
        }
    }
}

// Else the game seems to hang.
TEST_F(PageMarkTest, ShowsThatSoloWorkIsDone) {
    constexpr int32_t Top = 175; // below the worker
    for (const SoloWork::Page page : {SoloWork::ItemUse, SoloWork::Production, SoloWork::Result}) {
        SoloWork::Open(page);
        CursorState::FormTime = 100;
        // While the work isn't finished, the two moments have to look alike: no mark blinks yet.
        // Setting FormUnload then brings it out.
        EXPECT_EQ(See(SoloWork::Number, Top, 0), See(SoloWork::Number, Top, 6)) << page;
        CursorState::FormUnload = 1;
        EXPECT_NE(See(SoloWork::Number, Top, 0), See(SoloWork::Number, Top, 6)) << page;
    }
}

} // namespace
} // namespace game
