#include "tests/shared/DrawnTexts.h"

#include <gtest/gtest.h>

#include <mutex>

#include "platform/engine/Gui.h"

using namespace pelta;

// The linker leads every label and every translated text through here, see tests/CMakeLists.txt.
#define LABEL "_ZN8platform3Gui5LabelERKNS_4AreaESt17basic_string_viewIDsSt11char_traitsIDsEERKNS_8GuiStyleE"
void DrawLabel(const platform::Area& area, StringView text,
               const platform::GuiStyle& style) asm("__real_" LABEL);
void NoteLabel(const platform::Area& area, StringView text,
               const platform::GuiStyle& style) asm("__wrap_" LABEL);

#define TRANSLATE "_ZN5pelta8Language2LTB5cxx11ESt17basic_string_viewIDsSt11char_traitsIDsEES4_"
String Translate(StringView text, StringView arguments) asm("__real_" TRANSLATE);
String NoteTranslation(StringView text, StringView arguments) asm("__wrap_" TRANSLATE);

static std::mutex lock; // the game is loaded on a thread
static std::set<String, std::less<>> texts;

static void Note(StringView text) {
    std::lock_guard hold(lock);
    if (!texts.contains(text)) {
        texts.emplace(text);
    }
}

void NoteLabel(const platform::Area& area, StringView text, const platform::GuiStyle& style) {
    Note(text);
    DrawLabel(area, text, style);
}

String NoteTranslation(StringView text, StringView arguments) {
    String translation = Translate(text, arguments);
    Note(translation);
    return translation;
}

namespace pelta {

std::set<String> DrawnTexts::Take() {
    std::lock_guard hold(lock);
    std::set<String> taken(texts.begin(), texts.end());
    texts.clear();
    return taken;
}

void DrawnTexts::ExpectEnglish(std::span<const StringView> names) {
    const auto isJapanese = [](char16_t unit) { return unit >= 0x3040; };
    for (const String& text : Take()) {
        for (auto end = text.begin(); end != text.end();) {
            const auto begin = std::find_if(end, text.end(), isJapanese);
            end = std::find_if_not(begin, text.end(), isJapanese);
            const StringView letters(begin, end);
            if (!letters.empty() && std::ranges::none_of(names, [&](StringView name) {
                    return name.find(letters) != name.npos;
                })) {
                ADD_FAILURE() << "in an English game: " << ToUtf8(text);
                break;
            }
        }
    }
}

} // namespace pelta
