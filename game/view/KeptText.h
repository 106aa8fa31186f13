#pragma once

#include <array>

#include "framework/text/Language.h"

namespace game {

// A text that is put together from numbers and drawn in every frame: it is made anew only when one of them or
// the language has changed.
class KeptText {
public:
    using Numbers = std::array<int64_t, 3>;

    template <class F> const pelta::String& Get(const Numbers& numbers, F make) {
        const int32_t language = pelta::Language::Version();
        if (language != language_ || numbers != numbers_) {
            text_ = make();
            language_ = language;
            numbers_ = numbers;
        }
        return text_;
    }

private:
    int32_t language_ = -1;
    Numbers numbers_{};
    pelta::String text_;
};

} // namespace game
