#pragma once

#include <functional>

#include "framework/core/Text.h"
#include "framework/core/Upcall.h"

namespace pelta {

class Graphics;
template <class T> class BasicSize;
using Size = BasicSize<int32_t>;

// What pictures and texts ask of the application and its screens.
struct Stage {
    static inline Upcall<float()> GetScreenScale; // percent at which the game draws
    static inline Upcall<int32_t()> GetBackground;
    static inline Upcall<bool()> IsFormChanging; // forms are being made or ended elsewhere

    // The size of the current surface, in its own pixels.
    static inline Upcall<Size()> GetSurfaceSize;
    // A region of the surface that opens a page. The address is put together when it is opened, not with
    // every draw.
    struct Link {
        int32_t Id, Value;
        int32_t X, Y, Width, Height;
        String (*Url)();
    };
    // Answers whether it is pressed.
    static inline Upcall<bool(const Graphics& g, const Link& link)> RegistLink;

    static inline Upcall<void(StringView title, StringView text)> Tell;
    static inline Upcall<void(StringView title, StringView text, std::function<void(bool yes)> answered)> Ask;
};

} // namespace pelta
