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

// What the editor's chooser gave.
TextList chosenLanguage;

} // namespace

void PeltaPlugin::StartLanguagePanel(const std::vector<String>& languages, int32_t index,
                                     const std::optional<String>& customPackLocation, int32_t mode) {
    UiThread::Run([&] {
        DeactivateApplication();
        if (PluginBase::OnDevice()) {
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

bool PeltaPlugin::IsLanguagePanelFinish() {
    bool isForm = Config::FORM_LANGUAGESELECT || Config::BUILD_TYPE == Config::BUILDTYPE_HATCH;
    return isForm || !PluginBase::OnDevice() || PluginBase::Utility<bool>("isLanguagePanelFinish");
}

PeltaPlugin::LanguageResult PeltaPlugin::GetLanguagePanelResult() {
    return UiThread::Run([] {
        auto text = PluginBase::UtilityOnDevice<std::optional<String>>("getLanguagePanelResult");
        TextList answer = text ? StringUtil::GetStrArray(*text) : chosenLanguage;
        answer.resize(2);
        return LanguageResult{answer[0], answer[1]};
    });
}

} // namespace pelta
