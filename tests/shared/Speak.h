#pragma once

#include <gtest/gtest.h>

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

// Names a test by the language that it is given, for those that run in several.
inline std::string LanguageName(const testing::TestParamInfo<StringView>& test) {
    return ToUtf8(test.param.substr(1)); // without the mark of a packaged language
}

} // namespace pelta
