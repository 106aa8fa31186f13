/*
 * Fills a map from key names to controller buttons out of lines of text, and answers each question
 * about a key by asking the platform for the state of its button. Load or Read has to come first,
 * as a key missing from the map is asked for as button -1.
 */
#include "framework/app/EditorPad.h"

#include "framework/core/JNumber.h"
#include "framework/core/StringUtil.h"
#include "platform/engine/Files.h"
#include "platform/engine/Folders.h"
#include "platform/engine/Input.h"

namespace pelta {

void EditorPad::Load() {
    if (const auto file = platform::ReadWholeFile(platform::DevicePath(File))) {
        Read(ToUtf16(std::string(file->begin(), file->end())));
    }
}

void EditorPad::Read(StringView text) {
    for (const String& line : StringUtil::Split(text, u"\n")) {
        const std::vector<String> parts = StringUtil::Split(line, u"=");
        // A line without a "=" or without a whole number behind it is passed over.
        if (const auto number = parts.size() < 2 ? std::nullopt : JInteger::TryParse(parts[1])) {
            // The file counts from 1, so a 3 is kept as 2. A key named twice keeps the later
            // button.
            buttons_[parts[0]] = *number - 1;
        }
    }
}

int32_t EditorPad::Button(StringView key) const {
    auto found = buttons_.find(key);
    return found == buttons_.end() ? -1 : found->second;
}

bool EditorPad::GetKey(StringView key) const {
    return platform::Input::GetButton(Button(key));
}
bool EditorPad::GetKeyDown(StringView key) const {
    return platform::Input::GetButtonDown(Button(key));
}
bool EditorPad::GetKeyUp(StringView key) const {
    return platform::Input::GetButtonUp(Button(key));
}

} // namespace pelta
