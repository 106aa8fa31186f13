#pragma once

#include "framework/bridge/PluginBase.h"

namespace pelta {

// Runs work that the device's side does on a thread of its own.
class AsyncThread {
public:
    // The method answers a job, which is waited for; none when there was no job or it gave no result.
    template <class... A>
    static std::optional<String> CallStatic(const platform::JavaObject& javaClass, std::string_view method,
                                            const A&... arguments) {
        return PluginBase::OnDevice() ? Wait(PluginBase::Call<std::optional<PluginBase::Object>>(
                                            javaClass, method, arguments...))
                                      : std::nullopt;
    }

private:
    static std::optional<String> Wait(const std::optional<PluginBase::Object>& job) {
        if (!job) {
            return std::nullopt;
        }
        while (PluginBase::Call<bool>(**job, "isRunning")) {
            // Each question goes through the frames of the UI thread, which is pause enough.
        }
        return PluginBase::Call<std::optional<String>>(**job, "getResult");
    }
};

} // namespace pelta
