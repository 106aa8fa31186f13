#pragma once

#include <functional>

#include "framework/text/LanguageState.h"

namespace pelta {

// Chooses a language without its pack; the change adds what a pack or the resources would bring.
inline void Speak(StringView code, const std::function<void(LanguageState&)>& change = {}) {
    LanguageState state;
    state.Number = code == u"ja-JP" ? Language::JAPANESE : Language::ENGLISH;
    state.Code = code;
    if (change) {
        change(state);
    }
    Language::Publish(std::move(state));
}

} // namespace pelta
