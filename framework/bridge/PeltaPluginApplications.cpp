// Other applications of the device, and what passes between them and this one.
#include "framework/bridge/AsyncThread.h"
#include "framework/bridge/Bundle.h"
#include "framework/bridge/NativeStringUtil.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/bridge/PluginBase.h"
#include "framework/core/PlayerLanguage.h"
#include "framework/core/StringUtil.h"
#include "platform/engine/Files.h"
#include "platform/engine/Folders.h"
#include "platform/engine/Resources.h"

namespace pelta {
namespace {

std::optional<String> OfIntent(std::string_view method) {
    return UiThread::Run([&] {
        return PeltaPlugin::HasIntent() ? PluginBase::Utility<std::optional<String>>(method) : std::nullopt;
    });
}

// Whether the folder is the other one or lies somewhere in it.
bool IsWithin(const std::filesystem::path& folder, const std::filesystem::path& other) {
    return std::mismatch(other.begin(), other.end(), folder.begin(), folder.end()).first == other.end();
}

// The folder as the system names it, whichever way the path leads there.
std::filesystem::path RealFolder(const std::filesystem::path& path) {
    const std::filesystem::path folder = std::filesystem::weakly_canonical(path);
    return folder.has_filename() ? folder : folder.parent_path();
}

} // namespace

bool PeltaPlugin::IsInstalledApplication(StringView packageName) {
    return PluginBase::UtilityOnDevice<bool>("isInstalledApplication", packageName);
}

std::optional<String> PeltaPlugin::InstalledApplicationList() {
    return PluginBase::UtilityOnDevice<std::optional<String>>("installedApplicationList");
}

bool PeltaPlugin::LaunchApplication(StringView packageName, StringView arguments, bool notInstalledMarket) {
    return UiThread::Run([&] {
        if (!PluginBase::OnDevice()) {
            return false;
        }
        const bool launched = PluginBase::Utility<bool>("launchApplication", packageName, arguments);
        if (!launched && notInstalledMarket) {
            OpenBrowser(Text(u"market://details?id=", packageName));
        }
        return launched;
    });
}

PeltaPlugin::BonusResult PeltaPlugin::LaunchBonusFlow(StringView data, int32_t requestCode) {
    if (!PluginBase::OnDevice()) {
        return {u"-2", u"", std::nullopt};
    }
    const auto answer = AsyncThread::CallStatic(platform::JavaClass::Find("pelta.android.plugin.Utility"),
                                                "launchBonusFlowAsync", data, requestCode);
    native::util::TextList items;
    if (answer) {
        items = native::util::StringUtil::GetStrArray(*answer);
    }
    if (items.size() < 3) {
        throw Exception(u"The companion application gave no result.");
    }
    if (items[2] && items[2]->empty()) {
        items[2].reset();
    }
    return {items[0].value_or(u""), items[1].value_or(u""), std::move(items[2])};
}

void PeltaPlugin::LaunchLobi(StringView data, int32_t type) {
    UiThread::Run([&] {
        const StringView action = type == 0   ? u"net.peltasoft.android.LOBI_CHAT"
                                  : type == 1 ? u"net.peltasoft.android.LOBI_RANKING"
                                              : u"android.intent.action.MAIN";
        if (!PluginBase::UtilityOnDevice<bool>("launchLobi", action, data)) {
            OpenBrowser(GetPeltaClubSite());
        }
    });
}

String PeltaPlugin::GetPeltaClubSite() {
    return Text(Config::PORTAL_SERVER, PlayerLanguage::Japanese() ? u"android/peltaclub/guide.html"
                                                                  : u"android/peltaclub/guide_en.html");
}

bool PeltaPlugin::OpenPage(StringView url) {
    return platform::OpenUrl(ToUtf8(url));
}

void PeltaPlugin::ShowShareChooser(StringView text, StringView url, const std::optional<String>& imagePath) {
    const bool hasPicture = imagePath && !imagePath->empty();
    PluginBase::UtilityOnDevice("share", url.empty() ? String(text) : Text(text, u'\t', url),
                                hasPicture ? imagePath : std::nullopt);
}

String PeltaPlugin::GetLaunchArguments() {
    return PluginBase::UtilityOnDevice<String>("getLaunchArguments");
}

std::optional<String> PeltaPlugin::GetInstallReferrer(const std::optional<String>& key) {
    const auto referrer = PluginBase::UtilityOnDevice<std::optional<String>>("getInstallReferrer");
    if (!referrer || !key) {
        return referrer;
    }
    for (size_t from = 0, equals; (equals = referrer->find(u'=', from)) != referrer->npos;) {
        const size_t end = std::min(referrer->find(u'&', equals), referrer->size());
        if (StringUtil::Trim(referrer->substr(from, equals - from)) == *key) {
            return referrer->substr(equals + 1, end - equals - 1);
        }
        from = end + 1;
    }
    return std::nullopt;
}

bool PeltaPlugin::HasIntent() {
    return PluginBase::UtilityOutsideEditor<bool>("hasIntent");
}

std::optional<String> PeltaPlugin::GetIntentAction() {
    return OfIntent("getIntentAction");
}
std::optional<String> PeltaPlugin::GetIntentPackage() {
    return OfIntent("getIntentPackage");
}
std::optional<String> PeltaPlugin::GetIntentScheme() {
    return OfIntent("getIntentScheme");
}
std::optional<Bundle> PeltaPlugin::GetIntentExtras() {
    const auto extras = OfIntent("getIntentExtras");
    return extras ? std::optional(Bundle(*extras)) : std::nullopt;
}

void PeltaPlugin::setEmptyIntent() {
    PluginBase::UtilityOutsideEditor("setEmptyIntent");
}

void PeltaPlugin::SetResult(int32_t resultCode, const std::vector<std::pair<String, String>>& extras) {
    String text;
    for (const auto& [key, value] : extras) {
        text += Text(text.empty() ? u"" : u" , ", key, u" = \"", StringUtil::Replace(value, u"\"", u"\\\""),
                     u"\" ");
    }
    PluginBase::UtilityOutsideEditor("setResult", resultCode, text);
}

bool PeltaPlugin::ExistsSaveDirectory(StringView name) {
    const auto folder = platform::PathInside(platform::PersistentDataPath(), ToUtf8(name));
    return folder && platform::FolderExists(*folder);
}

void PeltaPlugin::CopyDirectory(StringView source, StringView destination) {
    UiThread::Run([&] {
        const std::filesystem::path from = platform::DevicePath(ToUtf8(source)),
                                    to = platform::DevicePath(ToUtf8(destination));
        if (!platform::FolderExists(from)) {
            return;
        }
        const std::filesystem::path realFrom = RealFolder(from), realTo = RealFolder(to);
        // Emptying the destination would delete the source, or the copy would go on into itself.
        if (IsWithin(realFrom, realTo) || IsWithin(realTo, realFrom)) {
            throw ArgumentException(Text(source, u" and ", destination, u" lie in each other."));
        }
        platform::RemovePath(to);
        platform::MakeFolder(to);
        std::filesystem::copy(from, to,
                              std::filesystem::copy_options::recursive |
                                  std::filesystem::copy_options::copy_symlinks);
    });
}

} // namespace pelta
