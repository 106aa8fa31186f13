// How the client starts.
#include "framework/app/Dialog.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/bridge/AnalyticsTracker.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Config.h"
#include "framework/core/Finally.h"
#include "framework/core/Log.h"
#include "framework/core/Try.h"
#include "framework/online/Http.h"
#include "framework/online/PeltaBase.h"
#include "framework/online/RetryDialog.h"
#include "framework/online/Servers.h"
#include "framework/storage/PlayerPrefs.h"
#include "platform/engine/Network.h"

namespace pelta {
namespace {

constexpr StringView PREF_RESET = u"_pz_reset";

// By the device's own dialogs: a screen of the game answers too late.
int32_t AskDeveloper(int32_t type, StringView text) {
    Finally answered([before = std::exchange(Config::GUI_DIALOG, false)] { Config::GUI_DIALOG = before; });
    ui::Dialog dialog(type, u"ﾒｯｾｰｼﾞ");
    dialog.SetText(text);
    return dialog.ShowSelection();
}

bool Confirms(StringView text) {
    return AskDeveloper(ui::Dialog::DIALOG_YESNO, text) == ui::Dialog::BUTTON_YES;
}

// "example.com" as "http://example.com/".
String BaseAddress(StringView host) {
    return host.empty() ? String()
                        : Http::GetHttpsUrl(Text(host.starts_with(u"http") ? u"" : u"http://", host,
                                                 host.ends_with(u'/') ? u"" : u"/"));
}

bool HasNumericAddress(StringView host) {
    const auto isDigit = [](char16_t unit) { return unit >= u'0' && unit <= u'9'; };
    for (size_t dot = host.find(u'.'); dot != host.npos; dot = host.find(u'.', dot + 1)) {
        if (dot > 0 && isDigit(host[dot - 1]) && dot + 1 < host.size() && isDigit(host[dot + 1])) {
            return true;
        }
    }
    return false;
}

// Where the game's own screens show dialogs, it ends when the player has read the last one.
void EndApplication() {
    UiThread::Run([] {
        if (FormManagerBase* forms = FormManagerBase::GetInstance(); forms && Config::GUI_DIALOG) {
            forms->RemoveAllForms();
        } else if (IApplication* app = IApplication::GetCurrentApp()) {
            app->Terminate();
        }
    });
}

} // namespace

bool PeltaBase::CheckNetwork() const {
    return platform::IsNetworkReachable();
}

void PeltaBase::Init(int32_t ver, StringView devHost, StringView pubHost, const std::optional<Bytes>& data,
                     int32_t networkLevel) {
    if (init_) {
        return;
    }
    const bool reset = PlayerPrefs::GetInt(PREF_RESET) == 1;
    Finish();
    appliVersion_ = ver;
    networkLevel_ = networkLevel;
    hosts_ = {String(pubHost), String(devHost)};
    accountType_ = -1;
    accessCounter_.Clear();
    userCounter_.Clear();
    ClearStartProgress();
    SetStartProcesses({{u"login", 2, 2}, {u"applist", 1, 1}, {u"start", 1, 1}});
    OnInit();
    AddLastProcess({u"end", 1, 1});
    LoadAppList();
    if (!reset) {
        Load(data);
    }
    if (!OfflineMode && !CheckAccount()) {
        init_ = true;
        EndApplication();
        return;
    }
    host_ = BaseAddress(ChooseServer(hosts_));
    commonServer_ = ChooseServer(Servers::COMMON);
    CountStart();
    init_ = true;
    Save();
    if (reset) {
        PlayerPrefs::DeleteKey(PREF_RESET);
        PlayerPrefs::Save();
    }
}

// An account belongs to the players' servers or to the development's, whatever the build. Answers whether the
// client goes on.
bool PeltaBase::CheckAccount() {
    if (!IsDevelopment() && accountType_ == 0) {
        AskDeveloper(ui::Dialog::DIALOG_INFO, u"開発サーバーのユーザーIDです。\n開発サーバーへ接続します。");
    }
    while (IsDevelopment() && accountType_ == 1) {
        switch (AskDeveloper(ui::Dialog::DIALOG_YESNOCANCEL,
                             u"本番サーバーのユーザーIDです。\n本番サーバーへ接続しますか？")) {
        case ui::Dialog::BUTTON_YES:
            if (Confirms(u"本番サーバーへ接続します。")) {
                return true;
            }
            break;
        case ui::Dialog::BUTTON_NO:
            if (Confirms(u"開発サーバーへ接続します。")) {
                accountType_ = 0;
            }
            break;
        case ui::Dialog::BUTTON_CANCEL:
            return false;
        }
    }
    return true;
}

String PeltaBase::ChooseServer(const Config::Server& server) const {
    return accountType_ == 1 ? server.Production : accountType_ == 0 ? server.Debug : server.InForce();
}

// Init saves the counts. Before its end, there is no state that could be.
void PeltaBase::CountStart() {
    if (startCount_ == 0) {
        AccessCounter(ACCESSCOUNT_COMMON, u"first_boot", 1, false);
    }
    AccessCounter(ACCESSCOUNT_COMMON, u"boot", 1, false);
    if (startCount_ < std::numeric_limits<int32_t>::max()) {
        startCount_++;
    }
}

void PeltaBase::Start() {
    if (!init_) {
        throw InvalidOperationException(u"PeltaServiceが初期化されていません");
    }
    if (start_) {
        return;
    }
    ClearStartProgress();
    if (!OfflineMode) {
        if (networkLevel_ > NETLEVEL_LOW && !UiThread::Run([this] { return WaitForNetwork(); })) {
            EndApplication();
            return;
        }
        if (Config::DEBUG && HasNumericAddress(hosts_.Production)) {
            PeltaPlugin::ShowToast(Text(u"『", hosts_.Production,
                                        u"』は海外でブロックされる可能性があります。\n"
                                        u"別の名前でドメインを登録しましょう。"),
                                   1);
        }
    }
    while (const std::optional<String> name = CurrentStartProcess()) {
        RunStartProcess(*name);
        NextStartProcess();
    }
}

// Waits until there is a network, or the player gives up.
bool PeltaBase::WaitForNetwork() const {
    try {
        for (bool asked = false; !CheckNetwork(); asked = true) {
            if (asked) {
                IApplication::Sleep(500); // the next dialog is seen to be another one
            }
            if (!AskRetry(u"ネットワークが検出されませんでした。", u"Network was not detected. ")) {
                return false;
            }
        }
    } catch (const std::exception& error) {
        Log::Info(u"WaitForNetwork", error); // the login finds out
    }
    return true;
}

void PeltaBase::RunStartProcess(StringView name) {
    if (name == u"login") {
        ConnectLogin(false,
                     networkLevel_ >= NETLEVEL_HIGH || (networkLevel_ == NETLEVEL_MIDDLE && !CheckNetwork()));
        SetSystemStartProgress(50);
    } else if (name == u"applist") {
        Try(u"UpdateAppList", [this] { UpdateAppList(); }); // the old one does
        SetSystemStartProgress(100);
    } else if (name == u"start") {
        OnStart();
    } else if (name == u"end") {
        SetOnStartProgress(100);
        start_ = true;
        AnalyticsTracker::DispatchPageView();
    } else {
        OnStart(name);
    }
}

void PeltaBase::Restart(StringView userId) {
    const bool wasInit = init_;
    ExecuteAsyncConnects();
    Reset();
    if (!wasInit) {
        return;
    }
    init_ = start_ = login_ = false;
    userId_ = userId;
    friendId_ = u"";
    flag_ = 0;
    UiThread::Run([this, hosts = hosts_] {
        const std::optional<Bytes> nothing;
        Init(appliVersion_, hosts.Debug, hosts.Production, nothing, networkLevel_);
    });
    const IApplication* app = IApplication::GetCurrentApp();
    if (!app || !app->IsTermination()) {
        Start();
        SaveOnUiThread();
    }
}

void PeltaBase::Reset() {
    UiThread::Run([] {
        PlayerPrefs::SetInt(PREF_RESET, 1);
        PlayerPrefs::Save();
    });
}

} // namespace pelta
