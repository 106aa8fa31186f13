// What the player allows the application to do.
#include "framework/app/Dialog.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/storage/PlayerPrefs.h"

namespace pelta {
namespace {

// A request on its way. Method gets whether the permission was given; its answer counts only after
// a refusal, where true asks for the error dialog.
struct RequestPermissionRecord {
    String Name;
    bool Reboot;
    IApplication::OnRequestPermissionResult Method;
};
std::vector<RequestPermissionRecord> requestPermissionTable; // until the device has their answers

// Takes the record out before its method is called, so a method that makes a new request can't
// disturb it. Of two requests with the same name, the older one goes first.
std::optional<RequestPermissionRecord> TakeRecord(StringView name) {
    auto found = std::ranges::find(requestPermissionTable, name, &RequestPermissionRecord::Name);
    if (found == requestPermissionTable.end()) {
        return std::nullopt;
    }
    RequestPermissionRecord record = std::move(*found);
    requestPermissionTable.erase(found);
    return record;
}

// How often the permission was asked for, this time included.
int32_t CountRequest(StringView name) {
    // "android.permission.CAMERA" becomes "REQUEST_CAMERA". Without a dot, rfind gives npos, which
    // plus 1 is 0, and the whole name is used.
    String key = Text(u"REQUEST_", name.substr(name.rfind(u'.') + 1));
    // The first call returns 1 and stores 2 for the next.
    int32_t count = PlayerPrefs::GetInt(key, 1);
    PlayerPrefs::SetInt(key, count + 1);
    PlayerPrefs::Save();
    return count;
}

} // namespace

// With a message, closing the dialog leads to the application's settings. Without one, a standard
// text is shown and nothing follows.
void IApplication::ShowPermissionError(const std::optional<String>& message) {
    ui::Dialog dialog(ui::Dialog::DIALOG_INFO, message ? u"確認" : u"ｴﾗｰ");
    dialog.SetText(message ? *message : u"アプリ情報>権限から権限を許可して頂く必要があります。");
    dialog.Show([settings = message.has_value()](int32_t) {
        if (settings) {
            PeltaPlugin::ShowDetailsSettings();
        }
    });
}

void IApplication::RequestPermission(StringView name, const std::optional<String>& message, bool reboot,
                                     OnRequestPermissionResult method) {
    if (!method) {
        // Stands in for a missing method, so a refusal then shows no error.
        method = [](bool) { return false; };
    }
    RunOnUiThread([&] {
        if (PeltaPlugin::HasPermission(name)) {
            method(true);
            return;
        }
        // From the second request on, the plugin's check can end it here as refused, without
        // asking the device. CountRequest stands first, so the request is counted whatever the
        // check says.
        if (CountRequest(name) > 1 && PeltaPlugin::CheckPermissionConfirmAfter(name)) {
            if (method(false)) {
                ShowPermissionError(message);
            }
            return;
        }
        // Stored before the device is asked, so that OnPermit and OnNotPermit find it.
        requestPermissionTable.push_back({String(name), reboot, std::move(method)});
        if (!message) {
            PeltaPlugin::RequestPermission2(name);
            return;
        }
        ui::Dialog dialog(ui::Dialog::DIALOG_INFO, u"確認");
        dialog.SetText(*message);
        // The dialog may close after this call has returned, so it keeps its own copy of the name.
        dialog.Show([name = String(name)](int32_t) { PeltaPlugin::RequestPermission2(name); });
    });
}

void IApplication::OnPermit(StringView name) {
    lastPermitPermissionName_ = name;
    std::optional<RequestPermissionRecord> record = TakeRecord(name);
    if (!record) {
        return;
    }
    // Runs before the restart dialog, whose closing removes all forms.
    record->Method(true);
    if (record->Reboot) {
        ui::Dialog dialog(ui::Dialog::DIALOG_INFO, u"確認");
        dialog.SetText(u"アプリを再起動してください。");
        dialog.Show(
            [](int32_t) { FormManagerBase::GetInstance()->RemoveAllForms(); }); // which ends the application
    }
}

void IApplication::OnNotPermit(StringView name) {
    lastNotPermitPermissionName_ = name;
    std::optional<RequestPermissionRecord> record = TakeRecord(name);
    // The record doesn't hold the request's message, so the standard text appears.
    if (record && record->Method(false)) {
        ShowPermissionError();
    }
}

} // namespace pelta
