#include "tests/shared/Speak.h"
#include "tests/shared/Workers.h"

namespace pelta {
namespace {

using TranslationThreads = WorkersTest;

// Loaders and request workers translate while the player changes the language. Nothing of the old one stays
// behind.
TEST_F(TranslationThreads, NothingOfTheOldLanguageStays) {
    auto speak = [](StringView code, const std::vector<TextPair>& texts) {
        Speak(code, [&](LanguageState& state) {
            state.Texts = std::make_shared<const TranslationTable>(texts, false);
        });
    };
    auto translate = [] { return Language::LT(u"<0>と<1>", u"決定\t犬"); };
    std::atomic<bool> done = false;
    int changes = 0;
    RunWorkers(
        3,
        [&](int) {
            while (!done) {
                translate();
            }
        },
        [&] {
            speak(u"ja-JP", {});
            EXPECT_EQ(translate(), u"決定と犬");
            speak(u"en-US", {{u"<0>と<1>", u"<0>, <1>"}, {u"犬", u"dog"}});
            EXPECT_EQ(translate(), u"OK, dog");
            Language::RemoveExpiredTranslateCache();
            done = ++changes >= 50;
        });
}

} // namespace
} // namespace pelta
