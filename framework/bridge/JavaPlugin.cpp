/*
 * Asks the Java runtime for locale, time zone and memory: a static call gives an object, and that
 * object is asked for the details. The questions run on the UI thread and their answers are handed
 * back to the caller. Off the device, fixed values and a table answer instead.
 */
#include "framework/bridge/JavaPlugin.h"

#include "framework/bridge/PluginBase.h"
#include "framework/bridge/UtcOffsets.h"

namespace pelta {
namespace {

using Object = PluginBase::Object;

// What a static operation of one of the device's classes answers.
template <class... A> Object Ask(const char* javaClass, const char* method, const A&... arguments) {
    return PluginBase::Call<Object>(platform::JavaClass::Find(javaClass), method, arguments...);
}

int64_t Memory(const char* figure) {
    // Run hands back the result, so it has to wait for it, and capturing by reference is enough.
    return UiThread::Run([&] {
        return PluginBase::OnDevice()
                   ? PluginBase::Call<int64_t>(*Ask("java.lang.Runtime", "getRuntime"), figure)
                   : 0;
    });
}

} // namespace

std::vector<String> JavaPlugin::GetDefaultLocale() {
    return UiThread::Run([]() -> std::vector<String> {
        if (!PluginBase::OnDevice()) {
            return {u"ja", u"JP"};
        }
        // Language and country come from the same object, so they match even if the setting
        // changes between the two calls.
        Object locale = Ask("java.util.Locale", "getDefault");
        return {PluginBase::Call<String>(*locale, "getLanguage"),
                PluginBase::Call<String>(*locale, "getCountry")};
    });
}

String JavaPlugin::GetDefaultTimeZone() {
    return UiThread::Run([]() -> String {
        return PluginBase::OnDevice()
                   ? PluginBase::Call<String>(*Ask("java.util.TimeZone", "getDefault"), "getID")
                   : u"Asia/Tokyo";
    });
}

int32_t JavaPlugin::GetUtcOffset(StringView id) {
    return UiThread::Run([&] {
        if (PluginBase::OnDevice()) {
            // Java answers GMT for an id it doesn't know, which gives 0 like a miss in the table
            // below. "Asia/Tokyo" gives 32400000.
            return PluginBase::Call<int32_t>(*Ask("java.util.TimeZone", "getTimeZone", id), "getRawOffset");
        }
        auto found = UtcOffsets().find(id);
        return found != UtcOffsets().end() ? found->second : 0;
    });
}

int64_t JavaPlugin::FreeMemory() {
    return Memory("freeMemory");
}
int64_t JavaPlugin::TotalMemory() {
    return Memory("totalMemory");
}

} // namespace pelta
