#pragma once

#include <optional>
#include <span>

#include "framework/core/Config.h"
#include "framework/core/Exception.h"
#include "framework/core/UiThread.h"
#include "platform/device/JavaClass.h"

namespace pelta {

// Time that goes by in a dialog of the device isn't caught up with.
inline Upcall<void()> DeactivateApplication;

// How the bridge reaches the device's side: by name, on the UI thread, waiting for the answer. The device's
// error is raised in the caller.
//
// A result is asked for as what it becomes here: int32_t, bool, String, Bytes, Object ...; as a std::optional
// where the device may answer null, and as void where the answer doesn't matter.
class PluginBase {
public:
    using Object = std::shared_ptr<const platform::JavaObject>;

    // Off the device, nothing on its side is called, and each query has an answer of its own.
    static bool OnDevice() {
        return Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && !Config::ENGINE_EDITOR;
    }

    template <class T = void, class... A>
    static T Call(const platform::JavaObject& object, std::string_view method, const A&... arguments) {
        return UiThread::Run([&] {
            const std::array<platform::JavaValue, sizeof...(A)> packed{Pack(arguments)...};
            return Unpack<T>(object.Call(method, packed));
        });
    }
    template <class T> static T Get(const platform::JavaObject& object, std::string_view field) {
        return UiThread::Run([&] { return Unpack<T>(object.Get(field)); });
    }
    // An operation of the device's plug-in, which does most of the work.
    template <class T = void, class... A> static T Utility(std::string_view method, const A&... arguments) {
        static const platform::JavaObject& utility =
            platform::JavaClass::Find("pelta.android.plugin.Utility");
        return Call<T>(utility, method, arguments...);
    }
    // An operation of the plug-in where there may be no device: then nothing is called, and the answer is
    // empty.
    template <class T = void, class... A>
    static T UtilityOnDevice(std::string_view method, const A&... arguments) {
        return OnDevice() ? Utility<T>(method, arguments...) : T();
    }

    // An operation of the plug-in that only the editor lacks.
    template <class T = void, class... A>
    static T UtilityOutsideEditor(std::string_view method, const A&... arguments) {
        return Config::ENGINE_EDITOR ? T() : Utility<T>(method, arguments...);
    }

private:
    static platform::JavaValue Pack(bool value) { return value; }
    static platform::JavaValue Pack(int32_t value) { return value; }
    static platform::JavaValue Pack(int64_t value) { return value; }
    static platform::JavaValue Pack(float value) { return value; }
    static platform::JavaValue Pack(StringView text) { return ToUtf8(text); }
    static platform::JavaValue Pack(const String& text) { return ToUtf8(text); }
    static platform::JavaValue Pack(const std::optional<String>& text) {
        return text ? Pack(*text) : platform::JavaValue();
    }
    static platform::JavaValue Pack(std::span<const uint8_t> bytes) {
        return Bytes(bytes.begin(), bytes.end());
    }
    static platform::JavaValue Pack(std::span<const int64_t> numbers) {
        return std::vector<int64_t>(numbers.begin(), numbers.end());
    }
    static platform::JavaValue Pack(const Object& object) { return object; }
    static platform::JavaValue Pack(const std::vector<String>& texts) {
        std::vector<std::string> packed;
        for (const String& text : texts) {
            packed.push_back(ToUtf8(text));
        }
        return packed;
    }

    template <class T> struct Kind {
        static T From(platform::JavaValue&& value) {
            T* held = std::get_if<T>(&value);
            if (!held) {
                throw InvalidCastException(u"The device answered with another kind of value.");
            }
            return std::move(*held);
        }
    };

    template <class T> static T Unpack(platform::JavaValue value) {
        if constexpr (!std::is_void_v<T>) {
            return Kind<T>::From(std::move(value));
        }
    }
};

template <> struct PluginBase::Kind<String> {
    static String From(platform::JavaValue&& value) {
        return ToUtf16(Kind<std::string>::From(std::move(value)));
    }
};
template <> struct PluginBase::Kind<std::vector<String>> {
    static std::vector<String> From(platform::JavaValue&& value) {
        std::vector<String> texts;
        for (const std::string& text : Kind<std::vector<std::string>>::From(std::move(value))) {
            texts.push_back(ToUtf16(text));
        }
        return texts;
    }
};
template <class T> struct PluginBase::Kind<std::optional<T>> {
    static std::optional<T> From(platform::JavaValue&& value) {
        return std::holds_alternative<std::monostate>(value)
                   ? std::nullopt
                   : std::optional<T>(Kind<T>::From(std::move(value)));
    }
};

} // namespace pelta
