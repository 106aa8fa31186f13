#include "tests/shared/DrawnTexts.h"

#include <gtest/gtest.h>

#include "platform/engine/Gui.h"

using namespace pelta;

// The linker leads every label through here, see tests/CMakeLists.txt.
#define LABEL "_ZN8platform3Gui5LabelERKNS_4AreaESt17basic_string_viewIDsSt11char_traitsIDsEERKNS_8GuiStyleE"
void DrawLabel(const platform::Area& area, StringView text,
               const platform::GuiStyle& style) asm("__real_" LABEL);
void NoteLabel(const platform::Area& area, StringView text,
               const platform::GuiStyle& style) asm("__wrap_" LABEL);

static std::set<String, std::less<>> texts;

void NoteLabel(const platform::Area& area, StringView text, const platform::GuiStyle& style) {
    if (!texts.contains(text)) {
        texts.emplace(text);
    }
    DrawLabel(area, text, style);
}

namespace pelta {

std::set<String> DrawnTexts::Take() {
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
                ADD_FAILURE() << "drawn on an English screen: " << ToUtf8(text);
                break;
            }
        }
    }
}

} // namespace pelta
