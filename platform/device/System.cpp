// The classes of the phone's own system: its version, user, locale, time zones and memory.
#include <GLES3/gl3.h>
#include <unicode/locid.h>
#include <unicode/timezone.h>

#include <cstdlib>
#include <cstring>
#include <fstream>

#include "platform/device/Classes.h"

namespace platform {
namespace {

using Object = std::shared_ptr<const JavaObject>;

// The object is handed out as const, so a caller can't change its methods or fields once it is
// made.
Object Make(std::string name, JavaMethods methods, JavaFields fields = {}) {
    return std::make_shared<JavaObject>(std::move(name), std::move(methods), std::move(fields));
}

// An operation without arguments.
JavaMethods::value_type Answer(const char* name, std::function<JavaValue()> answer) {
    // The arguments are dropped unread, so a call that brings some is answered like one without.
    // The answer is worked out anew at each call.
    return {name, [answer = std::move(answer)](std::span<const JavaValue>) { return answer(); }};
}

// As the environment names it. ICU would take a variable that is set to nothing for English.
icu::Locale SystemLocale() {
    // The first variable that holds text decides, and the later ones are not looked at:
    // LC_ALL=de_DE wins over LANG=ja_JP.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        if (value && *value) {
            // Cuts off the encoding and the modifier: "ja_JP.UTF-8" becomes "ja_JP", and "C.UTF-8"
            // becomes "C", which the next line then takes for US English.
            const std::string name(value, std::strcspn(value, ".@"));
            return name == "C" || name == "POSIX" ? icu::Locale::getUS()
                                                  : icu::Locale::createCanonical(name.c_str());
        }
    }
    return icu::Locale::getUS();
}

// Language and country are copied into strings because ICU's pointers lead into the local locale,
// which is gone when the operations are called.
Object DefaultLocale() {
    const icu::Locale locale = SystemLocale();
    return Make("Locale",
                {Answer("getLanguage", [language = std::string(locale.getLanguage())] { return language; }),
                 Answer("getCountry", [country = std::string(locale.getCountry())] { return country; })});
}

// Takes over the zone, which ICU leaves to its caller to delete. Both operations share it, so it
// lives until the last of them is gone. The raw offset is in milliseconds and leaves out daylight
// saving time: 32400000 for Asia/Tokyo.
Object Zone(icu::TimeZone* owned) {
    std::shared_ptr<icu::TimeZone> zone(owned);
    return Make("TimeZone", {Answer("getID",
                                    [zone] {
                                        // getID fills this string and returns it, and toUTF8String
                                        // appends to the text that is then returned by value.
                                        icu::UnicodeString id;
                                        std::string text;
                                        return zone->getID(id).toUTF8String(text);
                                    }),
                             Answer("getRawOffset", [zone] { return zone->getRawOffset(); })});
}
Object DefaultZone() {
    return Zone(icu::TimeZone::createDefault());
}
// For a name that ICU doesn't know, it makes a zone "Etc/Unknown" with GMT's offset, not null.
Object ZoneOf(const std::string& id) {
    return Zone(icu::TimeZone::createTimeZone(icu::UnicodeString::fromUTF8(id)));
}

// One of the machine's memory figures, in bytes.
int64_t Memory(const std::string& name) {
    std::ifstream lines("/proc/meminfo");
    std::string key;
    // A line such as "MemTotal:  2048 kB" is read as key, number and a rest that is skipped. The
    // key keeps its colon, so the name has to be given with one. With these figures the result is
    // 2097152.
    for (int64_t kilobytes; lines >> key >> kilobytes; lines.ignore(100, '\n')) {
        if (key == name) {
            return kilobytes * 1024;
        }
    }
    // Reached when the file can't be read or has no such line.
    return 0;
}
Object GetRuntime() {
    return Make("Runtime", {Answer("freeMemory", [] { return Memory("MemAvailable:"); }),
                            Answer("totalMemory", [] { return Memory("MemTotal:"); })});
}

// Each user of the machine has a device of their own, and owns it.
Object MyUserHandle() {
    return Make("UserHandle", {});
}
int64_t GetSerialNumberForUser(const Object& user) {
    return 0;
}
// Any name gets an object with the same single method; the name only becomes the object's own.
Object GetSystemService(const std::string& name) {
    return Make(name, {Java("getSerialNumberForUser", GetSerialNumberForUser)});
}
Object GetApplicationContext() {
    return Make("Context", {Java("getSystemService", GetSystemService)},
                {{"USER_SERVICE", std::string("user")}});
}

// glGetString answers null for a name it doesn't know or without a current context, and a string
// can't be built from null. The calling thread therefore needs the GL context to get a real
// answer.
std::string GlGetString(int32_t name) {
    const GLubyte* text = glGetString(GLenum(name));
    return text ? reinterpret_cast<const char*>(text) : "";
}

} // namespace

// The start of a chain: the activity gives the context, the context a service, and the service a
// serial number for the handle from myUserHandle.
Object JavaObject::CurrentActivity() {
    return Make("Activity", {Java("getApplicationContext", GetApplicationContext)});
}

std::vector<JavaObject> SystemClasses() {
    return {
        // New enough that the window has no status bar of the phone's.
        JavaObject("android.os.Build$VERSION", {}, {{"SDK_INT", 33}, {"RELEASE", std::string("13")}}),
        JavaObject("android.os.Build", {}, {{"MODEL", std::string("Desktop")}}),
        JavaObject("android.os.Process", {Java("myUserHandle", MyUserHandle)}),
        JavaObject("android.opengl.GLES20", {Java("glGetString", GlGetString)},
                   {{"GL_EXTENSIONS", int32_t(GL_EXTENSIONS)}}),
        JavaObject("java.util.Locale", {Java("getDefault", DefaultLocale)}),
        JavaObject("java.util.TimeZone", {Java("getDefault", DefaultZone), Java("getTimeZone", ZoneOf)}),
        JavaObject("java.lang.Runtime", {Java("getRuntime", GetRuntime)}),
    };
}

} // namespace platform
