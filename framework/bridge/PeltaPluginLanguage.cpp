// The language chooser.
#include "framework/bridge/NativeDialog.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/bridge/PluginBase.h"
#include "framework/core/PlayerLanguage.h"
#include "platform/device/TextList.h"

namespace pelta {
namespace {

using native::util::StringUtil;
using native::util::TextList;

// What a chooser gave that isn't the device's.
TextList chosenLanguage;

} // namespace

void PeltaPlugin::StartLanguagePanel(const std::vector<String>& languages, int32_t index,
                                     const std::optional<String>& customPackLocation, int32_t mode) {
    UiThread::Run([&] {
        DeactivateApplication();
        if (Config::FORM_LANGUAGESELECT) {
            chosenLanguage.clear();
            OpenLanguageForm(languages, index,
                             [](int32_t row) { chosenLanguage = {NumberText(int64_t(row))}; });
        } else if (PluginBase::OnDevice()) {
            PluginBase::Utility("startLanguagePanel", languages, index, customPackLocation, mode);
        } else {
            String rows =
                platform::JoinTextList(languages, ',', [](const String& language) { return language; });
            chosenLanguage = native::util::Dialog::ShowNativeDialog(
                {u"lang", rows, NumberText(int64_t(index)), customPackLocation, NumberText(int64_t(mode))});
        }
    });
    PlayerLanguage::SaveNewLanguage();
}

// Who opened a form isn't updated before it has gone.
bool PeltaPlugin::IsLanguagePanelFinish() {
    return Config::FORM_LANGUAGESELECT || !PluginBase::OnDevice() ||
           PluginBase::Utility<bool>("isLanguagePanelFinish");
}

PeltaPlugin::LanguageResult PeltaPlugin::GetLanguagePanelResult() {
    return UiThread::Run([] {
        TextList answer;
        if (Config::FORM_LANGUAGESELECT) {
            answer = std::exchange(chosenLanguage, {}); // a choice is told once
        } else {
            auto text = PluginBase::UtilityOnDevice<std::optional<String>>("getLanguagePanelResult");
            answer = text ? StringUtil::GetStrArray(*text) : chosenLanguage;
        }
        answer.resize(2);
        return LanguageResult{answer[0], answer[1]};
    });
}

} // namespace pelta
