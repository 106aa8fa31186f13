#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "framework/core/Text.h"

namespace pelta {

// Asks the player for a line of text, in the device's own panel. What breaks the rules is sent back with a
// warning, to be corrected. An accepted new text ends with U+0008, which keeps names from being translated;
// left as it was, it comes back as it was given.
class FepPanel : public std::enable_shared_from_this<FepPanel> {
public:
    // Kinds of text that can be entered.
    static constexpr int32_t NUMBER = 0, ALPHA = 1, KANA = 2;
    using OnFinishMethod =
        std::function<void(const std::optional<String>& text)>; // none: the player went back

    // Lengths count half-width characters, a full-width one twice; in other languages than Japanese, the room
    // that they would take.
    FepPanel(StringView label, StringView defaultText, int32_t maxLength, int32_t inputMode = KANA,
             StringView itemName = u"名前");

    void SetProhibition(StringView characters) { prohibition_ = characters; }
    void SetItemName(StringView name) { itemName_ = name; } // in the warning about an empty text
    void SetEndMark(bool enable) { endMark_ = enable; }

    // Answers by the method; meanwhile the screens go on being drawn, but not updated.
    void Show(OnFinishMethod onFinish);
    // Waits for the answer.
    std::optional<String> Show();

    // The open panel, or none. The form manager asks it in each step whether the player is done.
    static FepPanel* Current() { return current_.get(); }
    bool Update();

    static bool IsSimpleChara(char16_t unit); // a half-width character
    // The length of a text in half-width characters. An emoji or a flag counts as a full-width one.
    static int32_t GetStringLength(StringView text);

private:
    std::optional<String> Refuse(StringView entered) const;
    String Accept(StringView entered) const; // as it is handed on
    void Start();
    void Finish(const std::optional<String>& text);

    static inline std::shared_ptr<FepPanel> current_;

    String label_, originalText_, defaultText_, text_;
    int32_t maxLength_;
    int32_t maxWidth_; // pixels
    int32_t inputMode_;
    String itemName_;
    String prohibition_ = u"/|<>";
    bool endMark_;
    OnFinishMethod onFinish_;
};

} // namespace pelta
