#pragma once

#include <filesystem>

#include "framework/bridge/NativeStringUtil.h"

namespace pelta::native::util {

// The dialogs of a development desktop, which has no device: each is shown by a program of its own.
class Dialog {
public:
    // Arguments: the kind ("dialog", "ime", "input" or "lang") and its texts; missing ones are left out.
    // Blocks, and gives the texts of the answer, or none when there was no answer or the game doesn't run in
    // the editor.
    static TextList ShowNativeDialog(const TextList& arguments);

    // The program; it lies beside the game's.
    static std::filesystem::path Program;
};

} // namespace pelta::native::util
