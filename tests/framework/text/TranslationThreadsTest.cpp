#include "framework/text/LanguageState.h"
#include "tests/framework/app/Workers.h"

namespace pelta {
namespace {

using TranslationThreads = WorkersTest;

// Loaders and request workers translate while the player changes the language. Nothing of the old one stays
// behind.
TEST_F(TranslationThreads, NothingOfTheOldLanguageStays) {
    auto speak = [](int32_t number, StringView code, std::vector<TextPair> texts) {
        LanguageState state;
        state.Number = number;
        state.Code = code;
        state.Texts = std::make_shared<const TranslationTable>(texts, false);
        Language::Publish(std::move(state));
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
            speak(Language::JAPANESE, u"ja-JP", {});
            EXPECT_EQ(translate(), u"決定と犬");
            speak(Language::ENGLISH, u"en-US", {{u"<0>と<1>", u"<0>, <1>"}, {u"犬", u"dog"}});
            EXPECT_EQ(translate(), u"OK, dog");
            Language::RemoveExpiredTranslateCache();
            done = ++changes >= 50;
        });
}

} // namespace
} // namespace pelta
