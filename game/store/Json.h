#pragma once

#include <optional>
#include <span>

#include "framework/core/Text.h"

namespace game {

// The flat JSON of stores and receipts, read key by key. Values end at the next quote; a number is its digits
// and points, and any other value an empty text.
struct Json {
    // The value of a key, also in "key = value".
    static std::optional<pelta::String> ReadJSon(pelta::StringView json, pelta::StringView key);
    // The value of a key in "key: value" alone, as the store writes it.
    static std::optional<pelta::String> ReadMember(pelta::StringView json, pelta::StringView key);

    // A member of an object: a number bare, anything else in quotes. A missing value is logged with `tag`.
    static pelta::String Record(pelta::StringView type, pelta::StringView value, pelta::StringView tag);
    static pelta::String MakeJson(std::span<const pelta::String> records);
    // What a receipt says of its purchase, in one form whatever store wrote it.
    static pelta::String AdjustJson(pelta::StringView receipt);
};

} // namespace game
