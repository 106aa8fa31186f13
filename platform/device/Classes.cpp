#include "platform/device/Classes.h"

namespace platform {
namespace {

void Init(int32_t language, bool log) {
    SetDialogLanguage(language);
}
void Finish() {}

} // namespace

std::vector<JavaObject> DeviceClasses() {
    JavaMethods utility;
    for (JavaMethods methods : {ScreenMethods(), DialogMethods(), PreferenceMethods(), FileMethods(),
                                MachineMethods(), FontMethods()}) {
        utility.merge(methods);
    }
    std::vector<JavaObject> classes = SystemClasses();
    classes.emplace_back("pelta.android.plugin.Utility", std::move(utility));
    classes.emplace_back("pelta.android.plugin.Config",
                         JavaMethods{Java("init", Init), Java("finish", Finish)});
    return classes;
}

} // namespace platform
