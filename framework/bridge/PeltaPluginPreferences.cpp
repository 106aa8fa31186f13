// What the device keeps for the player: saves, files, and its user, clock and battery.
#include <ctime>

#include "framework/bridge/NativeStringUtil.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/bridge/PluginBase.h"
#include "framework/core/Log.h"
#include "framework/core/PeltaException.h"
#include "framework/core/PlayerLanguage.h"
#include "framework/core/StringUtil.h"
#include "platform/engine/Clock.h"
#include "platform/engine/Error.h"
#include "platform/engine/Files.h"
#include "platform/engine/Folders.h"

namespace pelta {
namespace {

String FullKey(StringView key) {
    return Text(Config::ROOT_FOLDER, key);
}

// Several applications can share one store: each one's keys begin with its folder, the main one's have none.
bool IsOwnKey(const String& key) {
    return Config::ROOT_FOLDER.empty() ? key.find(u'/') == key.npos : key.starts_with(Config::ROOT_FOLDER);
}

// "png" becomes "20261222-183000.png", "{date}_office.png" "20261222-183000_office.png".
String PictureName(StringView file) {
    std::time_t now = platform::Clock::UnixMillis() / 1000;
    std::tm local{};
    char stamp[16];
    std::strftime(stamp, sizeof stamp, "%Y%m%d-%H%M%S", localtime_r(&now, &local));
    const String date = ToUtf16(stamp);
    return StringUtil::Replace(file.find(u'.') == file.npos ? Text(date, u'.', file) : String(file),
                               u"{date}", date);
}

// The editor has no shared storage of a phone: there pictures go to a folder of the game's own.
void SaveInEditor(const std::filesystem::path& folder, StringView name, std::span<const uint8_t> data) {
    auto file = platform::PathInside(folder, ToUtf8(name));
    if (file) {
        platform::ReplaceFile(*file, data);
        Log::Info(ToUtf16(file->string()));
    }
}

std::filesystem::path DataFolder() {
    return platform::DevicePath(platform::PersistentDataPath().string());
}
std::filesystem::path CaptureFolder() {
    return DataFolder() / "tmp/capture";
}
// Pictures for the stores, which want them in each language.
std::filesystem::path ShotFolder() {
    return DataFolder() / "sd" /
           (PlayerLanguage::Japanese() ? "" : ToUtf8(PlayerLanguage::GetLanguageCode()));
}

} // namespace

void PeltaPlugin::PutPreference(StringView key, std::span<const uint8_t> data) {
    PluginBase::UtilityOnDevice("putPreference", FullKey(key), data);
}

std::optional<Bytes> PeltaPlugin::GetPreference(StringView key) {
    return UiThread::Run([&]() -> std::optional<Bytes> {
        bool exists = PluginBase::UtilityOnDevice<bool>("existPreference", FullKey(key));
        try {
            return exists ? PluginBase::Utility<std::optional<Bytes>>("getPreference", FullKey(key))
                          : std::nullopt;
        } catch (const platform::TooLargeError& error) {
            throw IllegalFileException(ToUtf16(error.what()), std::current_exception());
        }
    });
}

void PeltaPlugin::RemovePreference(StringView key) {
    PluginBase::UtilityOnDevice("removePreference", FullKey(key));
}

std::vector<String> PeltaPlugin::GetPreferenceKeys() {
    std::vector<String> keys;
    // An empty store reads as one missing key.
    for (std::optional<String>& key :
         native::util::StringUtil::GetStrArray(PluginBase::UtilityOnDevice<String>("getPreferenceKeys"))) {
        if (key && IsOwnKey(*key)) {
            keys.push_back(std::move(*key));
        }
    }
    return keys;
}

int64_t PeltaPlugin::GetSerialNumberForUser() {
    return UiThread::Run([]() -> int64_t {
        // Older systems know one user only.
        if (!PluginBase::OnDevice() || GetSDK() <= 16) {
            return 0;
        }
        using Object = PluginBase::Object;
        Object context =
            PluginBase::Call<Object>(*platform::JavaObject::CurrentActivity(), "getApplicationContext");
        Object users = PluginBase::Call<Object>(*context, "getSystemService",
                                                PluginBase::Get<String>(*context, "USER_SERVICE"));
        Object user =
            PluginBase::Call<Object>(platform::JavaClass::Find("android.os.Process"), "myUserHandle");
        return PluginBase::Call<int64_t>(*users, "getSerialNumberForUser", user);
    });
}

bool PeltaPlugin::SetClockTime(int64_t time, int32_t precision) {
    LogAndroidOnly(u"[PeltaPlugin.SetClockTime] 1");
    UiThread::Run([&] {
        LogAndroidOnly(u"[PeltaPlugin.SetClockTime] [RunOnUiThread] 1-1");
        if (PluginBase::OnDevice()) {
            LogAndroidOnly(u"[PeltaPlugin.SetClockTime] [RunOnUiThread] 1-2");
            PluginBase::Utility("setClockTime", time, precision);
            LogAndroidOnly(u"[PeltaPlugin.SetClockTime] [RunOnUiThread] 1-3");
        }
    });
    LogAndroidOnly(u"[PeltaPlugin.SetClockTime] 2");
    return PluginBase::OnDevice();
}

int64_t PeltaPlugin::GetClockTime() {
    return PluginBase::OnDevice() ? PluginBase::Utility<int64_t>("getClockTime")
                                  : platform::Clock::UnixMillis();
}

std::array<int32_t, 2> PeltaPlugin::GetBatteryInfo() {
    auto info = PluginBase::UtilityOnDevice<std::vector<int32_t>>("getBatteryInfo");
    return info.size() < 2 ? std::array{0, 0} : std::array{info[0], info[1]};
}

void PeltaPlugin::Vibrator(std::span<const int64_t> pattern) {
    PluginBase::UtilityOnDevice("vibrator", pattern);
}

std::optional<String> PeltaPlugin::SaveToSd(StringView file, std::span<const uint8_t> data) {
    return UiThread::Run([&]() -> std::optional<String> {
        String name = PictureName(file);
        if (Config::ENGINE_EDITOR) {
            SaveInEditor(ShotFolder(), name, data);
        }
        bool saved = PluginBase::UtilityOnDevice<bool>("saveToSd", name, data);
        return saved ? std::optional(name) : std::nullopt;
    });
}

std::optional<String> PeltaPlugin::SaveToTmpCaptureDirectory(StringView file, std::span<const uint8_t> data) {
    if (Config::ENGINE_EDITOR) {
        UiThread::Run([&] { SaveInEditor(CaptureFolder(), PictureName(file), data); });
    }
    return std::nullopt;
}

void PeltaPlugin::DeleteTmpCaptureDirectory() {
    if (Config::ENGINE_EDITOR) {
        UiThread::Run([] { platform::RemovePath(CaptureFolder()); });
    }
}

bool PeltaPlugin::ClosePeltaClub() {
    return PluginBase::OnDevice() ? PluginBase::Utility<bool>("closePeltaClub") : Config::ENGINE_EDITOR;
}

bool PeltaPlugin::FileExists(StringView path) {
    if (PluginBase::OnDevice()) {
        return PluginBase::Utility<bool>("fileExists", path);
    }
    auto file = platform::PathInside(platform::DeviceRoot(), ToUtf8(path));
    return file && platform::FileExists(*file);
}

std::optional<Bytes> PeltaPlugin::ReadFile(StringView path) {
    if (!FileExists(path)) {
        return std::nullopt;
    }
    return PluginBase::OnDevice()
               ? PluginBase::Utility<std::optional<Bytes>>("readFile", path)
               : platform::ReadWholeFile(*platform::PathInside(platform::DeviceRoot(), ToUtf8(path)));
}

void PeltaPlugin::SetParam(StringView key, StringView value) {
    PluginBase::UtilityOutsideEditor("setParam", key, value);
}

String PeltaPlugin::GetParam(StringView key) {
    return PluginBase::UtilityOutsideEditor<String>("getParam", key);
}

} // namespace pelta
