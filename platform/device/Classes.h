#pragma once

#include <vector>

#include "platform/device/JavaClass.h"

namespace platform {

// The device's side of the bridge: every class that the application calls by name.
std::vector<JavaObject> DeviceClasses();

// The operations of the plug-in's Utility: all, and by topic; each topic has a file of its own.
JavaMethods UtilityMethods();
JavaMethods ScreenMethods();
JavaMethods DialogMethods();
JavaMethods PreferenceMethods();
JavaMethods FileMethods();
JavaMethods MachineMethods();
JavaMethods ServiceMethods();
JavaMethods FontMethods();
JavaMethods DatabaseMethods();
// The operations of the game's own plug-in.
JavaMethods GameMethods();
JavaMethods PageMethods();
// The classes of the phone's own system.
std::vector<JavaObject> SystemClasses();

// The language that the application started in, which the captions it leaves to the device are in: 0 is
// Japanese.
void SetDialogLanguage(int32_t language);

} // namespace platform
