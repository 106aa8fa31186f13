// The device's dialogs, text-input panels and notices.
#include "framework/bridge/NativeDialog.h"
#include "framework/bridge/NativeStringUtil.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/bridge/PluginBase.h"
#include "framework/core/Log.h"

namespace pelta {
namespace {

using native::util::StringUtil;
using native::util::TextList;
using DesktopDialog = native::util::Dialog;

// What StartFepPanel was called with: without a device, the panel only comes up when its result is wanted.
struct FepRequest {
    String title, text, positive, negative;
};
FepRequest fepRequest;

// An answer that is missing or too short is as good as a cancelled panel.
PeltaPlugin::FepResult ToFepResult(const TextList& answer) {
    return answer.size() < 2 ? PeltaPlugin::FepResult()
                             : PeltaPlugin::FepResult{answer[0].has_value(), answer[1]};
}

PeltaPlugin::FepResult AskOnDesktop(const FepRequest& request) {
    return ToFepResult(DesktopDialog::ShowNativeDialog(
        {u"input", request.title, request.text, request.positive, request.negative}));
}

int32_t ShowDialogOnDesktop(int32_t type, const String& title, const String& message,
                            const std::optional<String>& buttons) {
    TextList answer =
        DesktopDialog::ShowNativeDialog({u"dialog", NumberText(int64_t(type)), title, message, buttons});
    if (answer.empty() && buttons) {
        return ShowDialogOnDesktop(type, title, message, std::nullopt);
    }
    return answer.empty() || !answer[0] ? -1 : std::atoi(ToUtf8(*answer[0]).c_str());
}

} // namespace

int32_t PeltaPlugin::ShowDialog(int32_t type, const std::optional<String>& title,
                                const std::optional<String>& message, const std::optional<String>& buttons) {
    return UiThread::Run([&] {
        DeactivateApplication();
        if (Config::GUI_DIALOG) {
            return -1;
        }
        return PluginBase::OnDevice()
                   ? PluginBase::Utility<int32_t>("showDialog", type, title, message, buttons)
                   : ShowDialogOnDesktop(type, title.value_or(u""), message.value_or(u""), buttons);
    });
}

String PeltaPlugin::ImeOnBlock(StringView text, int32_t displayMode, int32_t inputMode) {
    return UiThread::Run([&]() -> String {
        DeactivateApplication();
        if (PluginBase::OnDevice()) {
            return PluginBase::Utility<String>("imeOnBlock", text, displayMode, inputMode);
        }
        TextList answer = DesktopDialog::ShowNativeDialog({u"ime", String(text)});
        return answer.empty() ? String(text) : answer[0].value_or(String(text));
    });
}

void PeltaPlugin::ShowToast(StringView text, int32_t duration) {
    UiThread::Run([&] {
        if (PluginBase::OnDevice()) {
            PluginBase::Utility("showToast", text, duration);
        } else {
            Log::DebugLog(text);
        }
    });
}

PeltaPlugin::FepResult PeltaPlugin::ShowFepPanel(StringView title, StringView text, int32_t mode,
                                                 StringView positive, StringView negative,
                                                 int32_t maxLength) {
    return UiThread::Run([&] {
        DeactivateApplication();
        if (Config::GUI_INPUTPANEL) {
            // The application's own panel needs frames to go on, so it can't be waited for.
            throw Exception(u"\t\t<<< DA ME DEATH >>>\tCustom Keyboard Change! [A]\t\t");
        }
        if (Config::APPLI_TYPE == Config::APPLITYPE_IPHONE && !Config::ENGINE_EDITOR) {
            return FepResult{true, String(text)}; // there is no panel to wait for
        }
        if (!PluginBase::OnDevice()) {
            return AskOnDesktop({String(title), String(text), String(positive), String(negative)});
        }
        auto answer = PluginBase::Utility<std::optional<String>>("showInputPanel", title, text, mode,
                                                                 positive, negative, maxLength);
        return answer ? ToFepResult(StringUtil::GetStrArray(*answer)) : FepResult();
    });
}

void PeltaPlugin::StartFepPanel(StringView title, StringView text, int32_t mode, StringView positive,
                                StringView negative, int32_t maxLength) {
    UiThread::Run([&] {
        if (Config::GUI_INPUTPANEL) {
            OpenInputPanel(title, text, positive, negative);
            return;
        }
        fepRequest = {String(title), String(text), String(positive), String(negative)};
        // The screen's size as it is now is the answer for as long as the panel is open.
        GetWidth();
        GetHeight();
        PluginBase::UtilityOnDevice("startInputPanel", title, text, mode, positive, negative, maxLength);
        fepPanelOpen_ = true;
    });
}

bool PeltaPlugin::IsFepPanelFinish() {
    return UiThread::Run([] {
        if (Config::GUI_INPUTPANEL) {
            return IsInputPanelFinish();
        }
        bool finished = !PluginBase::OnDevice() || PluginBase::Utility<bool>("isInputPanelFinish");
        fepPanelOpen_ = fepPanelOpen_ && !finished;
        return finished;
    });
}

PeltaPlugin::FepResult PeltaPlugin::GetFepPanelResult() {
    return UiThread::Run([] {
        if (Config::GUI_INPUTPANEL) {
            return GetInputPanelResult();
        }
        if (!PluginBase::OnDevice()) {
            return AskOnDesktop(fepRequest);
        }
        auto answer = PluginBase::Utility<std::optional<String>>("getInputPanelResult");
        return answer ? ToFepResult(StringUtil::GetStrArray(*answer)) : FepResult();
    });
}

} // namespace pelta
