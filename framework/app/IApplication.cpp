#include "framework/app/IApplication.h"

#include "framework/bridge/PeltaPlugin.h"
#include "platform/engine/Folders.h"

namespace pelta {

IApplication* IApplication::GetCurrentApp() { return nullptr; }

String IApplication::GetDataPath() { return ToUtf16(platform::PersistentDataPath().string()); }

float IApplication::GetScreenScale() { return PeltaPlugin::GetScaleRatio(240, 240); }

void IApplication::RunOnUiThread(std::function<void()> action, bool wait) {
    try {
        action();
    } catch (const std::exception&) {
        if (wait) {
            throw;
        }
    }
}

} // namespace pelta
