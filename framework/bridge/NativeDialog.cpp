/*
 * Shows a dialog by running a separate program, and reads the answer from what it prints.
 * ShowNativeDialog does so only in the editor, on the UI thread, with a position as the first word
 * and the arguments that are present after it. ParseAnswer cuts the output at blanks and decodes
 * each piece. An empty list stands for no answer.
 */
#include "framework/bridge/NativeDialog.h"

#include "framework/core/Config.h"
#include "framework/core/UiThread.h"
#include "platform/engine/Folders.h"
#include "platform/engine/Program.h"
#include "platform/engine/Screen.h"

namespace pelta::native::util {
namespace {

std::string PercentDecode(std::string_view text) {
    std::string out;
    for (size_t i = 0; i < text.size(); i++) {
        unsigned byte = 0;
        if (text[i] == '%' && i + 2 < text.size() &&
            std::sscanf(std::string(text.substr(i + 1, 2)).c_str(), "%2x", &byte) == 1) {
            // Single bytes are collected here, and only the caller turns them into characters:
            // "%E7%A4%BE" is three bytes but one character.
            out += char(byte);
            i += 2;
        } else {
            out += text[i];
        }
    }
    return out;
}

// Texts in quotes and percent-encoded, with blanks between them; a NUL character for a missing one:
//   "1" "%E7%A4%BE"
TextList ParseAnswer(std::string_view output) {
    // The length is given because a view of the bare literal would end before the NUL and be
    // empty.
    constexpr std::string_view Missing("\0", 1);
    TextList answer;
    if (output == Missing) {
        return answer;
    }
    while (true) {
        std::string_view piece = output.substr(0, output.find(' '));
        output.remove_prefix(piece.size());
        // For a piece of quotes alone both searches give npos, and the result is an empty text,
        // not a missing one.
        piece.remove_prefix(std::min(piece.find_first_not_of('"'), piece.size()));
        piece = piece.substr(0, piece.find_last_not_of('"') + 1);
        answer.push_back(piece == Missing ? std::nullopt : std::optional(ToUtf16(PercentDecode(piece))));
        if (output.empty()) {
            return answer;
        }
        output.remove_prefix(1);
    }
}

} // namespace

std::filesystem::path Dialog::Program = platform::PackageFolder().parent_path() / "dialog";

TextList Dialog::ShowNativeDialog(const TextList& arguments) {
    if (!Config::ENGINE_EDITOR) {
        return {};
    }
    return UiThread::Run([&]() -> TextList {
        platform::PixelPosition center = platform::Screen::DesktopCenter();
        // A centre of 960, 540 gives the word "960,620".
        std::vector<std::string> words{std::to_string(center.x) + "," + std::to_string(center.y + 80)};
        for (const std::optional<String>& argument : arguments) {
            if (argument) {
                words.push_back(ToUtf8(*argument));
            }
        }
        auto output = platform::RunProgram(Program, words);
        return output ? ParseAnswer(*output) : TextList();
    });
}

} // namespace pelta::native::util
