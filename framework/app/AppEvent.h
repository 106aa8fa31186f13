#pragma once

#include <any>
#include <cstdint>

namespace pelta {

enum class AppEventType : int32_t {
    Hidden, // out of sight
    Sleep,
    Browser, // a page is being opened; the argument is its address
    Exit,
    Resume,
};

// What happens to the application as a whole. Screens are told from the top one down.
struct AppEvent {
    AppEventType Type;
    std::any Argument;
};

} // namespace pelta
