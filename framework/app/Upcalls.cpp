// Who answers what a room asks of those above it.
#include "framework/app/Canvas.h"
#include "framework/app/CommonControl.h"
#include "framework/app/Dialog.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/GuiDialog.h"
#include "framework/app/IApplication.h"
#include "framework/app/LanguageSelectForm.h"
#include "framework/app/SurfaceManagerBase.h"
#include "framework/bridge/AdMobView.h"
#include "framework/bridge/AnalyticsTracker.h"
#include "framework/bridge/JavaPlugin.h"
#include "framework/bridge/LobiManager.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/bridge/PluginBase.h"
#include "framework/bridge/WebBox.h"
#include "framework/core/ActionReplay.h"
#include "framework/core/ClockTime.h"
#include "framework/core/Device.h"
#include "framework/core/PlayerLanguage.h"
#include "framework/core/Size.h"
#include "framework/core/StreamUtil.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/Stage.h"
#include "framework/online/HttpObject.h"
#include "framework/online/PeltaBase.h"
#include "framework/storage/Storage.h"
#include "framework/text/Language.h"
#include "platform/engine/Folders.h"
#include "platform/engine/Screen.h"

namespace pelta {
namespace {

// Gives each question of Device the plugin function of the same name, so that the core gets its
// answers without calling up into the bridge itself.
void RegistDevice() {
    Device::GetModel.Regist(PeltaPlugin::GetModel);
    Device::GetPackageName.Regist(PeltaPlugin::GetPackageName);
    Device::FreeMemory.Regist(JavaPlugin::FreeMemory);
    Device::TotalMemory.Regist(JavaPlugin::TotalMemory);
    Device::GetSerialNumberForUser.Regist(PeltaPlugin::GetSerialNumberForUser);
    Device::GetDefaultLocale.Regist(JavaPlugin::GetDefaultLocale);
    Device::GetDefaultTimeZone.Regist(JavaPlugin::GetDefaultTimeZone);
    Device::GetUtcOffset.Regist(JavaPlugin::GetUtcOffset);
    Device::SetClockTime.Regist(PeltaPlugin::SetClockTime);
    Device::GetClockTime.Regist(PeltaPlugin::GetClockTime);
    Device::PutPreference.Regist(PeltaPlugin::PutPreference);
    Device::GetPreference.Regist(PeltaPlugin::GetPreference);
    Device::RemovePreference.Regist(PeltaPlugin::RemovePreference);
    Device::GetPreferenceKeys.Regist(PeltaPlugin::GetPreferenceKeys);
    Device::ShowDialog.Regist(PeltaPlugin::ShowDialog);
}

// The functions are registered rather than their results, because the language can change later
// through SaveNewLanguage.
void RegistLanguage() {
    PlayerLanguage::LT.Regist(Language::LT);
    PlayerLanguage::TranslateText.Regist(Language::TranslateText);
    PlayerLanguage::Japanese.Regist(Language::Japanese);
    PlayerLanguage::JapanesePackage.Regist(Language::JapanesePackage);
    PlayerLanguage::GetLanguageCode.Regist(Language::GetLanguageCode);
    PlayerLanguage::SaveNewLanguage.Regist(Language::SaveNewLanguage);
    PlayerLanguage::GetResourceFolders.Regist(Language::GetResourceFolders);
    PlayerLanguage::ConvertLanguagePack.Regist(Language::ConvertLanguagePack);
}

// Looked up anew at each call, as there is no application yet when the functions below are
// registered. One must exist by the time a panel is opened or asked about.
GuiDialog& OwnDialog() {
    return Deref(IApplication::GetCurrentApp()).GetGuiDialog();
}

// The application's own dialog plays the input panel. The three functions belong together: one
// opens it, one tells whether it has ended, and one reads the result, all from the same dialog.
void RegistInputPanel() {
    PeltaPlugin::OpenInputPanel.Regist(
        [](StringView title, StringView text, StringView positive, StringView negative) {
            OwnDialog().StartGUI_Input(title, text, positive, negative);
        });
    PeltaPlugin::IsInputPanelFinish.Regist([] { return OwnDialog().IsEndGUI(); });
    PeltaPlugin::GetInputPanelResult.Regist([] {
        // The text is read only after OK. Otherwise it is nullopt, which keeps a cancelled input
        // apart from an accepted empty one.
        const bool accepted = OwnDialog().GetGUI_Result() == PeltaPlugin::INPUT_IDOK;
        return PeltaPlugin::FepResult{accepted, accepted ? std::optional(OwnDialog().GetGUI_InputText())
                                                         : std::nullopt};
    });
}

// Most of these need an object that doesn't exist at registration, so they are lambdas that fetch
// it when they are called.
void RegistApplication() {
    UiThread::Waiting.Regist([] {
        // Without a surface manager there is no layout to adjust.
        if (const auto& surfaces = Canvas::GetInstance().GetSurfaceManager()) {
            surfaces->DoAdjustSurfaceLayout();
        }
    });
    ClockTime::AskServer.Regist([] {
        // The connection has a name so that it lives until ConnectTime has returned. As an unnamed
        // result it would be gone at the end of this statement.
        [[maybe_unused]] auto connection = PeltaBase::GetInstance().ReadyConnection();
        PeltaBase::GetInstance().ConnectTime();
    });
    AnalyticsTracker::Send.Regist([](StringView url) { HttpObject().Connect(url, std::nullopt, false); });
    // Storage's folder is turned into UTF-8 and then into a path of the device. value() raises an
    // exception if Storage names no folder.
    ActionReplay::GetRecordFolder.Regist(
        [] { return platform::DevicePath(ToUtf8(Storage::GetFolder(Storage::MEDIA_RECORDSTORE).value())); });
    StreamUtil::ReadResource.Regist(
        [](StringView file) { return Storage::Read(Storage::MEDIA_RESOURCE, file); });
    // ToId and FromId go to the same CommonControl and must stay a pair, or an id would be looked
    // up where it wasn't given out.
    StreamUtil::ToId.Regist([](const std::any& object) {
        return Deref(IApplication::GetCurrentApp()).GetCommonControl().ToId(object);
    });
    StreamUtil::FromId.Regist([](int32_t id, const std::type_info& type) {
        return Deref(IApplication::GetCurrentApp()).GetCommonControl().FromId(id, type);
    });
    // Unlike the two above, this one accepts that there is no application and then does nothing.
    DeactivateApplication.Regist([] {
        if (IApplication* app = IApplication::GetCurrentApp()) {
            app->Deactivate();
        }
    });
    AdMobView::RemoveFromCanvas.Regist([] { Canvas::GetInstance().RemoveAdMobView(); });
    // Gives the place and size of the first surface in the list. As long as there is none, the
    // whole screen stands in for it, from 0, 0.
    WebBox::GetFirstSurface.Regist([] {
        const auto& surfaces = Canvas::GetInstance().GetSurfaceManager();
        if (!surfaces || surfaces->GetSurfaceList().empty()) {
            return Rect(0, 0, platform::Screen::Width(), platform::Screen::Height());
        }
        const SurfaceBase& first = *surfaces->GetSurfaceList().front();
        return Rect(first.GetX(), first.GetY(), first.GetWidth(), first.GetHeight());
    });
    PeltaPlugin::OpenBrowser.Regist(Canvas::OpenBrowser);
    PeltaPlugin::AskServer.Regist(PeltaBase::SConnect);
    LobiManager::SaveClient.Regist([] { PeltaBase::GetInstance().SaveAll(); });
    PeltaPlugin::OpenLanguageForm.Regist(
        [](const std::vector<String>& languages, int32_t index, PeltaPlugin::OnSelectLanguage onSelect) {
            // onSelect came by value, so it can be moved into the form, which keeps it after this
            // call has ended.
            Deref(FormManagerBase::GetInstance())
                .Push(std::make_shared<LanguageSelectForm>(languages, index, std::move(onSelect)));
        });
}

// A link can be touched a little beyond its edge.
bool RegistLink(const Graphics& g, const Stage::Link& link) {
    constexpr int32_t Margin = 10;
    SurfaceBase& surface = Deref(SurfaceManagerBase::CurrentSurface());
    // Id and Value have to be the same pair as in the registration below, so that the answer is
    // about this link.
    const bool pressed = surface.CheckTouch(link.Id, link.Value);
    // The handler runs after the drawing, when the link may be gone, so it holds a copy of Url.
    // The address itself is only asked for when the finger is lifted.
    auto open = [url = link.Url](const TouchEvent& event) {
        if (event.type == TouchEvent::TYPE_UP) {
            Canvas::OpenBrowser(url());
        }
    };
    // The margin is taken off the position once and added to the size twice, for both sides. With
    // the origin at 20, a link at 100 that is 50 wide covers 120 to 170 and can be touched from
    // 110 to 180.
    surface.AddTouchComponent(link.Id, link.X + g.GetOriginX() - Margin, link.Y + g.GetOriginY() - Margin,
                              link.Width + 2 * Margin, link.Height + 2 * Margin, link.Value,
                              TouchOption::Create(TouchOption::FLAG_SAME_ID).OnTouchEvent(open));
    return pressed;
}

// What the stage asks about the screen, the forms and the dialogs. Size and links concern the
// current surface, so they may only be asked for while there is one.
void RegistStage() {
    Stage::GetScreenScale.Regist(IApplication::GetScreenScale);
    Stage::GetBackground.Regist([] { return Canvas::GetInstance().GetBackground(); });
    Stage::IsFormChanging.Regist([] {
        const FormManagerBase* forms = FormManagerBase::GetInstance();
        // Without a form manager, no form is changing.
        return forms && forms->IsFormChanging();
    });
    Stage::GetSurfaceSize.Regist([]() -> Size {
        const SurfaceBase& surface = Deref(SurfaceManagerBase::CurrentSurface());
        return {surface.GetGameWidth(), surface.GetGameHeight()};
    });
    Stage::RegistLink.Regist(RegistLink);
    Stage::Tell.Regist([](StringView title, StringView text) {
        ui::Dialog dialog(ui::Dialog::DIALOG_INFO, title);
        dialog.SetText(text);
        // No handler is given, as there is no answer to pass on.
        dialog.Show(nullptr);
    });
    Stage::Ask.Regist([](StringView title, StringView text, std::function<void(bool yes)> answered) {
        ui::Dialog dialog(ui::Dialog::DIALOG_YESNO, title);
        dialog.SetText(text);
        // Any answer but BUTTON_YES counts as no. The handler has its own copy of answered, since
        // it may be called after this function has returned.
        dialog.Show([answered](int32_t answer) { answered(answer == ui::Dialog::BUTTON_YES); });
    });
}

} // namespace

// Every program that uses the framework is linked with this (see CMakeLists.txt), and runs it before the
// initializers of its own statics, which may already ask for a time zone or a text.
extern "C" [[gnu::constructor(101)]] void frameworkUpcalls() {
    // The five functions only register, so neither the application nor the canvas has to exist
    // yet. What they register on must be usable before ordinary statics are constructed, which
    // also goes for any entry added here. 101 is the earliest priority that isn't reserved for the
    // implementation.
    RegistDevice();
    RegistLanguage();
    RegistInputPanel();
    RegistApplication();
    RegistStage();
}

} // namespace pelta
