#include "platform/device/Classes.h"

namespace platform {
namespace {

void Init(int32_t language, bool log) {
    SetDialogLanguage(language);
}
void Finish() {}

} // namespace

JavaMethods UtilityMethods() {
    JavaMethods all;
    for (JavaMethods methods : {ScreenMethods(), DialogMethods(), PreferenceMethods(), FileMethods(),
                                MachineMethods(), ServiceMethods(), FontMethods()}) {
        all.merge(methods);
    }
    return all;
}

std::vector<JavaObject> DeviceClasses() {
    std::vector<JavaObject> classes = SystemClasses();
    classes.emplace_back("pelta.android.plugin.Utility", UtilityMethods());
    classes.emplace_back("pelta.android.plugin.Config",
                         JavaMethods{Java("init", Init), Java("finish", Finish)});
    return classes;
}

} // namespace platform
