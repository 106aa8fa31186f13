// Start, finish, and what the device is.
#include "framework/bridge/PeltaPlugin.h"

#include "framework/bridge/DeviceFact.h"
#include "framework/bridge/PluginBase.h"
#include "framework/core/JString.h"
#include "framework/core/Log.h"
#include "platform/engine/Application.h"

namespace pelta {
namespace {

template <class T> T SystemField(const char* javaClass, const char* field) {
    return PluginBase::Get<T>(platform::JavaClass::Find(javaClass), field);
}

DeviceFact<int32_t> sdk;
DeviceFact<String> release, packageName;
DeviceFact<bool> isTablet;

} // namespace

void PeltaPlugin::Init(int32_t language, bool log) {
    if (PluginBase::OnDevice()) {
        PluginBase::Call(platform::JavaClass::Find("pelta.android.plugin.Config"), "init", language, log);
    }
    SetParam(u"ENGINE_VERSION", ToUtf16(platform::EngineVersion));
}

void PeltaPlugin::Finish() {
    if (PluginBase::OnDevice()) {
        PluginBase::Call(platform::JavaClass::Find("pelta.android.plugin.Config"), "finish");
    }
}

void PeltaPlugin::LogAndroidOnly(StringView text) {
    if (PluginBase::OnDevice()) {
        Log::Info(text);
    }
}

int32_t PeltaPlugin::GetSDK() {
    return sdk.Get([] {
        return PluginBase::OnDevice() ? SystemField<int32_t>("android.os.Build$VERSION", "SDK_INT") : 21;
    });
}

String PeltaPlugin::GetRelease() {
    return release.Get([]() -> String {
        return PluginBase::OnDevice() ? SystemField<String>("android.os.Build$VERSION", "RELEASE") : u"5.0";
    });
}

String PeltaPlugin::GetReleaseNumber() {
    String number = GetRelease();
    std::erase_if(number, [](char16_t unit) { return unit != u'.' && (unit < u'0' || unit > u'9'); });
    return number.empty() ? u"7.0" : number;
}

String PeltaPlugin::GetModel() {
    return PluginBase::OnDevice()  ? SystemField<String>("android.os.Build", "MODEL")
           : Config::ENGINE_EDITOR ? u"Editor"
                                   : u"Android";
}

String PeltaPlugin::GetPackageName() {
    return packageName.Get([] { return PluginBase::UtilityOnDevice<String>("getPackageName"); });
}

int32_t PeltaPlugin::GetEngineVarsion() {
    int32_t version = 0;
    for (char c : platform::EngineVersion) {
        if (c >= '0' && c <= '9') {
            version = version * 10 + (c - '0');
        } else if (c != '.') {
            break;
        }
    }
    return version;
}

bool PeltaPlugin::IsTablet() {
    return isTablet.Get([] { return PluginBase::UtilityOnDevice<bool>("isTablet"); });
}

bool PeltaPlugin::HasPermission(StringView name) {
    return name.empty() || !PluginBase::OnDevice() || PluginBase::Utility<bool>("hasPermission", name);
}

bool PeltaPlugin::CheckPermissionConfirmAfter(StringView name) {
    return !name.empty() && PluginBase::UtilityOnDevice<bool>("checkPermissionConfirmAfter", name);
}

void PeltaPlugin::RequestPermission2(StringView name) {
    if (!name.empty()) {
        PluginBase::UtilityOnDevice("requestPermission", name);
    }
}

void PeltaPlugin::ShowDetailsSettings() {
    PluginBase::UtilityOnDevice("showDetailsSettings");
}

void PeltaPlugin::LaunchSetting() {
    PluginBase::UtilityOnDevice("launchSetting");
}

bool PeltaPlugin::SupportsDepth24() {
    return UiThread::Run([] {
        if (!PluginBase::OnDevice()) {
            return true;
        }
        const platform::JavaObject& gl = platform::JavaClass::Find("android.opengl.GLES20");
        String extensions =
            PluginBase::Call<String>(gl, "glGetString", PluginBase::Get<int32_t>(gl, "GL_EXTENSIONS"));
        return StringEx::ToLowerCase(extensions).find(u"gl_oes_depth24") != String::npos;
    });
}

} // namespace pelta
