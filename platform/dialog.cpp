// The dialogs of a development desktop, where the game has no device to show them: one for each run, in a
// window of its own.
//   dialog X,Y KIND TEXT...        writes the answer's texts, in quotes and percent-encoded, with blanks
//   between them
#include <SDL2/SDL.h>

#include <cstdio>

#include "platform/device/JavaClass.h"
#include "platform/engine/Dialogs.h"
#include "platform/engine/Display.h"
#include "platform/engine/Error.h"

namespace platform {
namespace {

using Answer = std::vector<std::optional<std::string>>;

// The words after KIND. Get keeps a missing text apart from an empty one, while Text makes both
// empty.
struct Arguments {
    std::vector<std::string> texts;
    std::optional<std::string> Get(size_t i) const {
        return i < texts.size() ? std::optional(texts[i]) : std::nullopt;
    }
    std::string Text(size_t i) const { return Get(i).value_or(""); }
};

// There is always at least one row: "" gives one empty row, "a,b" gives two, and "a," gives "a"
// and an empty one.
std::vector<std::string> SplitRows(const std::string& text) {
    std::vector<std::string> rows(1);
    for (char c : text) {
        if (c == ',') {
            rows.emplace_back();
        } else {
            rows.back() += c;
        }
    }
    return rows;
}

// The number and order of the texts in the answer depend on the kind. An unknown kind throws, so
// that nothing is written for it.
Answer Ask(const std::string& kind, const Arguments& arguments) {
    if (kind == "dialog") {
        // Missing buttons are passed on as an empty JavaValue, not as an empty text.
        auto buttons = arguments.Get(3);
        const JavaValue values[] = {std::atoi(arguments.Text(0).c_str()), arguments.Text(1),
                                    arguments.Text(2), buttons ? JavaValue(*buttons) : JavaValue()};
        return {std::to_string(
            std::get<int32_t>(JavaClass::Find("pelta.android.plugin.Utility").Call("showDialog", values)))};
    }
    if (kind == "ime") {
        // When the panel gives no text, the text that it began with is the answer, so this kind
        // never answers with a missing one.
        return {ShowTextPanel({.text = arguments.Text(0)}).value_or(arguments.Text(0))};
    }
    if (kind == "input") {
        auto text =
            ShowTextPanel({arguments.Text(0), arguments.Text(1), arguments.Text(2), arguments.Text(3)});
        // "1" and the text, or two missing items when the panel gave none. An empty text that was
        // entered still comes with "1".
        return {text ? std::optional<std::string>("1") : std::nullopt, text};
    }
    if (kind == "lang") {
        // A missing number counts as 0. A negative row means that none was chosen and is written
        // as missing; the second item is missing either way.
        int row = ShowList("", SplitRows(arguments.Text(0)), std::atoi(arguments.Text(1).c_str()));
        return {row < 0 ? std::nullopt : std::optional(std::to_string(row)), std::nullopt};
    }
    throw Error("There is no dialog of the kind " + kind + ".");
}

// A missing item is a bare zero byte, an empty one is two quotes. As each byte of a text is
// encoded, no quote or blank within it can be taken for a divider: "1" and "a b" become "%31"
// "%61%20%62".
void Write(const Answer& answer) {
    for (size_t i = 0; i < answer.size(); i++) {
        std::fputs(i > 0 ? " " : "", stdout);
        if (!answer[i]) {
            std::fputc('\0', stdout);
            continue;
        }
        std::fputc('"', stdout);
        for (char c : *answer[i]) {
            // Without the cast to uint8_t, a byte above 7F could be negative as a char and print
            // as eight digits, FFFFFFE3 in place of E3.
            std::printf("%%%02X", unsigned(uint8_t(c)));
        }
        std::fputc('"', stdout);
    }
}

// The words come without the program's name: first the position, then the kind, then its texts.
int Run(const std::vector<std::string>& words) {
    if (words.size() < 2) {
        throw Error("dialog X,Y KIND TEXT...");
    }
    Display::Open("", 420, 320, true);
    if (!Display::HasScreen()) {
        throw Error("There is no screen on which to ask."); // it would wait for ever
    }
    int x = SDL_WINDOWPOS_CENTERED, y = SDL_WINDOWPOS_CENTERED;
    // X,Y is the middle of the window, so half of 420 by 320 is taken off: "500,400" puts its
    // corner at 290,240. Unless both numbers can be read, the window stays where it was opened.
    if (std::sscanf(words[0].c_str(), "%d,%d", &x, &y) == 2) {
        SDL_SetWindowPosition(Display::Window(), x - 210, y - 160);
    }
    // The answer is written only once Ask has returned, so a dialog that fails leaves stdout
    // empty.
    Write(Ask(words[1], {{words.begin() + 2, words.end()}}));
    Display::Close();
    return 0;
}

} // namespace
} // namespace platform

// An Error becomes one line on stderr and exit code 1, which keeps it apart from an answer on
// stdout.
int main(int count, char** words) {
    try {
        return platform::Run({words + 1, words + count});
    } catch (const platform::Error& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
