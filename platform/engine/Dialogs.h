#pragma once

#include <optional>
#include <string>
#include <vector>

namespace platform {

// The device's own dialogs, drawn over the last picture of the application in the same window. While one is
// open, no input reaches the application; mouse, touch, keys and controllers work, Escape is the back key,
// and the window can be resized. All texts are UTF-8, line breaks are "\n".
struct DialogRequest {
    std::string title;
    std::string text;
    std::vector<std::string> buttons; // from left to right
    int backButton = -1;              // the button that the back key presses; -1: none, the dialog stays
    int chosen = 0;                   // the button that Enter presses at first
};
// Blocks, and answers the index of the pressed button.
int ShowDialog(const DialogRequest& request);

struct TextRequest {
    std::string title;
    std::string text; // what is offered
    std::string positive = "OK";
    std::string negative = "Cancel";
    int maxLength = 0; // characters, an emoji counting as two; 0: as many as fit a name
    enum class Kind { Text, Number, Password, Lines } kind = Kind::Text;
};
// Blocks, and answers the text, or nothing when it was cancelled.
std::optional<std::string> ShowTextPanel(const TextRequest& request);

// A text panel that doesn't block: frames go on under it, the application gets no input meanwhile.
class TextPanel {
public:
    static void Start(const TextRequest& request); // replaces an open one
    static bool IsFinished();
    static std::optional<std::string> Result();
};

// A choice from a list; answers the index, or -1 when it was closed.
int ShowList(const std::string& title, const std::vector<std::string>& rows, int selected);

// A short notice that fades by itself.
void ShowToast(const std::string& text, bool longer = false);

} // namespace platform
