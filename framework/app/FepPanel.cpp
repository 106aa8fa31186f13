/*
 * Asks for a line of text through the plugin's panel, checks it, and either asks again or hands it
 * on. With a method, Start opens the panel and Update, polled from outside, fetches the answer;
 * the other Show does the same in a loop that returns the text itself. Both keep what was entered
 * in text_, so a refused text is there again to be corrected. current_ owns the panel while it is
 * open.
 */
#include "framework/app/FepPanel.h"

#include <unicode/uchar.h>
#include <unicode/utf16.h>

#include "framework/app/Canvas.h"
#include "framework/app/Dialog.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Config.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/core/UiThread.h"
#include "framework/graphics/Font.h"
#include "framework/text/Language.h"
#include "platform/engine/Characters.h"

namespace pelta {
namespace {

constexpr char16_t EndMark = u'\b';

int32_t Width(StringView text) {
    return Font().StringWidth(text);
}

// Japanese keyboards type a full-width space.
StringView Trim(StringView text) {
    return StringUtil::Trim(text, [](char16_t unit) { return u_isUWhiteSpace(unit) != 0; });
}

// Whether a text shows nothing: blanks, and characters that only say how others are to be drawn.
bool IsInvisible(StringView text) {
    const auto invisible = [](UChar32 c) {
        constexpr UChar32 BlankOfBraille = 0x2800;
        return u_isUWhiteSpace(c) || u_iscntrl(c) || c == BlankOfBraille ||
               u_hasBinaryProperty(c, UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
    };
    // U16_NEXT moves `at` on by one unit or by two, so a surrogate pair is judged as one
    // character.
    for (size_t at = 0; at < text.size();) {
        UChar32 c = 0;
        U16_NEXT(text.data(), at, text.size(), c);
        if (!invisible(c)) {
            return false;
        }
    }
    // An empty text ends here too, which is how Refuse comes to ask for input.
    return true;
}

String WithoutEndMarks(StringView text) {
    return StringUtil::Replace(text, StringView(&EndMark, 1), u"");
}

ui::Dialog Warning(StringView text) {
    ui::Dialog dialog(ui::Dialog::DIALOG_WARNING, u"ﾒｯｾｰｼﾞ");
    dialog.SetText(text);
    return dialog;
}

// The soft keys are those of the screen that is on top by now, and nobody's while a panel is open.
void ShowSoftLabel() {
    if (FormManagerBase* forms = FormManagerBase::GetInstance()) {
        forms->ShowSoftLabel();
    }
}

// The key that closed the panel isn't meant for the screen below.
void GuardKeys() {
    IApplication::RunOnUiThread([] { Canvas::GetInstance().SetInputGuard(100); });
}

String ButtonText(StringView text) {
    return Language::TranslateSoftLabel(Language::TranslateText(text, true));
}

// One line, without the blank that is left at its end where the room was used up.
String Line(StringView entered) {
    return String(Trim(StringUtil::Replace(entered, u"\n", u" ")));
}

} // namespace

// originalText_ stays as it was given, while defaultText_ loses its end marks and perhaps its end;
// Accept compares with the second to give back the first. The room in pixels is that of maxLength
// times the letter w, and a negative length counts as 0.
FepPanel::FepPanel(StringView label, StringView defaultText, int32_t maxLength, int32_t inputMode,
                   StringView itemName)
    : label_(Language::TranslateText(label, true)), originalText_(defaultText), maxLength_(maxLength),
      maxWidth_(Width(String(size_t(std::max(0, maxLength)), u'w'))), inputMode_(inputMode),
      itemName_(itemName), endMark_(inputMode == KANA) {
    defaultText_ = WithoutEndMarks(defaultText);
    // Only languages measured by width have their default cut; the Japanese limit is a count,
    // which Refuse checks.
    while (!Language::Japanese() && !defaultText_.empty() && Width(defaultText_) > maxWidth_) {
        defaultText_.resize(platform::Characters::Before(defaultText_, defaultText_.size()));
    }
    text_ = defaultText_;
}

bool FepPanel::IsSimpleChara(char16_t unit) {
    return (unit >= u' ' && unit <= u'~') || (unit >= 0xFF61 && unit <= 0xFF9F);
}

// Printable ASCII and half-width katakana count 1, other characters 2: "ab漢" gives 1 + 1 + 2 = 4.
int32_t FepPanel::GetStringLength(StringView text) {
    return UiThread::Run([&] {
        return int32_t(platform::Characters::Length(
            text, [](char16_t unit) { return size_t(IsSimpleChara(unit) ? 1 : 2); }));
    });
}

void FepPanel::Show(OnFinishMethod onFinish) {
    onFinish_ = std::move(onFinish);
    Start();
}

void FepPanel::Start() {
    // The caller may let go of the panel after Show, so this reference keeps it alive.
    // shared_from_this needs a shared_ptr that owns the panel already, or it throws.
    current_ = shared_from_this();
    ShowSoftLabel();
    Canvas::GetInstance().UpdateSoftLabel();
    PeltaPlugin::StartFepPanel(label_, text_, inputMode_, ButtonText(u"決定"), ButtonText(u"戻る"),
                               maxLength_);
}

// True means that the open panel was closed in this call, even if a warning about its text comes
// next.
bool FepPanel::Update() {
    if (!PeltaPlugin::IsFepPanelFinish()) {
        return false;
    }
    // current_ is emptied before anyone is told, so a panel opened by the method isn't wiped out
    // afterwards. `self` keeps this one alive until the end of the call.
    std::shared_ptr<FepPanel> self = std::exchange(current_, nullptr);
    PeltaPlugin::FepResult result = PeltaPlugin::GetFepPanelResult();
    if (!result.Positive) {
        Finish(std::nullopt);
        return true;
    }
    text_ = result.Text.value_or(u"");
    if (std::optional<String> warning = Refuse(text_)) {
        // The warning's handler holds `self`, as current_ no longer does; Start then opens the
        // panel with the refused text.
        Warning(*warning).Show([self](int32_t) { self->Start(); });
    } else {
        Finish(Accept(text_));
    }
    return true;
}

void FepPanel::Finish(const std::optional<String>& text) {
    if (!text) {
        GuardKeys();
    }
    ShowSoftLabel();
    if (onFinish_) {
        onFinish_(text);
    }
}

// current_ isn't set on this way, so Update has no part in it.
std::optional<String> FepPanel::Show() {
    while (true) {
        PeltaPlugin::FepResult result = PeltaPlugin::ShowFepPanel(
            label_, text_, inputMode_, ButtonText(u"決定"), ButtonText(u"戻る"), maxLength_);
        if (!result.Positive) {
            GuardKeys();
            return std::nullopt;
        }
        text_ = result.Text.value_or(u"");
        if (std::optional<String> warning = Refuse(text_)) {
            Warning(*warning).ShowSelection();
        } else {
            return Accept(text_);
        }
    }
}

// With the default "Bob\b", an entered "Bob" gives "Bob\b" again and "Tom" gives "Tom\b". Without
// endMark_ the loop takes off the marks at the end, those of the original text included: "Bob" and
// "Tom".
String FepPanel::Accept(StringView entered) const {
    String text = Line(entered);
    text = text == defaultText_ ? originalText_ : text + EndMark;
    while (!endMark_ && text.ends_with(EndMark)) {
        text.pop_back();
    }
    return text;
}

// What is wrong with the text.
std::optional<String> FepPanel::Refuse(StringView entered) const {
    const String text = Line(entered);
    if (text.find(u"';") != text.npos) {
        return Language::LT(u"システムの都合上 <0> は使えません", u"';");
    }
    if (IsInvisible(text)) {
        return Language::LT(u"<0>を入力して下さい", itemName_);
    }
    // One prohibited character is enough, but the warning lists them all, with the default ones as
    // "/ | < >".
    if (text.find_first_of(prohibition_) != text.npos) {
        std::vector<String> refused;
        for (char16_t unit : prohibition_) {
            refused.emplace_back(1, unit);
        }
        return Language::LT(u"システムの都合上 <0> は使えません", StringUtil::Join(u" ", refused));
    }
    if (Config::DEBUG && inputMode_ == NUMBER) {
        return std::nullopt; // developers enter numbers of any length
    }
    if (!Language::Japanese()) {
        return Width(text) > maxWidth_ ? std::optional(Language::LT(u"内容を短くして下さい")) : std::nullopt;
    }
    if (GetStringLength(text) <= maxLength_) {
        return std::nullopt;
    }
    // The limit is told in full-width characters here: a maxLength_ of 10 is announced as 5,
    // though ten half-width ones pass as well.
    return inputMode_ == KANA ? Language::LT(u"全角<0>文字以内にして下さい", maxLength_ / 2)
                              : Language::LT(u"<0>文字以内にして下さい", maxLength_);
}

} // namespace pelta
