#include "framework/app/IApplication.h"

namespace pelta {

IApplication* IApplication::GetCurrentApp() { return nullptr; }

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
