/*
 * Passes requests of the game to two Java classes, plugin.Config and plugin.Utility. They share
 * one template, which finds the class by its name and calls the method on the device, and does
 * nothing elsewhere.
 */
#include "framework/bridge/AppPlugin.h"

#include "framework/bridge/PluginBase.h"

namespace pelta {
namespace {

// Off the device the answer is T(), so ShowPurchaseLog gives 0 there and deletes nothing.
template <class T = void, class... A>
T Call(const char* javaClass, std::string_view method, const A&... arguments) {
    return PluginBase::OnDevice()
               ? PluginBase::Call<T>(platform::JavaClass::Find(javaClass), method, arguments...)
               : T();
}

} // namespace

void AppPlugin::Init(int32_t language, bool log) {
    Call("plugin.Config", "init", language, log);
}

void AppPlugin::Finish() {
    Call("plugin.Config", "finish");
}

int32_t AppPlugin::ShowPurchaseLog(StringView title, int32_t number, StringView text, bool log) {
    return Call<int32_t>("plugin.Utility", "showPurchaseLog", title, number, text, log);
}

void AppPlugin::LaunchMailer(StringView subject, StringView text) {
    Call("plugin.Utility", "launchMailer", subject, text);
}

} // namespace pelta
