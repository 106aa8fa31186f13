#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "platform/engine/Error.h"

namespace platform {

class JavaObject;

// What crosses to the device's side and back. Texts are UTF-8; the first kind stands for null and for "no
// result".
using JavaValue = std::variant<std::monostate, bool, int32_t, int64_t, float, std::string,
                               std::vector<uint8_t>, std::vector<int32_t>, std::vector<int64_t>,
                               std::vector<std::string>, std::shared_ptr<const JavaObject>>;
using JavaMethod = std::function<JavaValue(std::span<const JavaValue> arguments)>;
using JavaMethods = std::map<std::string, JavaMethod, std::less<>>;
using JavaFields = std::map<std::string, JavaValue, std::less<>>;

// Something of the device's side whose operations and fields are reached by name: an object, or a class with
// its static ones. Calls are made on the UI thread.
class JavaObject {
public:
    explicit JavaObject(std::string name, JavaMethods methods, JavaFields fields = {})
        : name_(std::move(name)), methods_(std::move(methods)), fields_(std::move(fields)) {}

    // The application's own object, through which it reaches the phone's services.
    static std::shared_ptr<const JavaObject> CurrentActivity();

    const std::string& Name() const { return name_; }
    // Call and Get throw Error for a name that the object doesn't have.
    JavaValue Call(std::string_view method, std::span<const JavaValue> arguments = {}) const;
    const JavaValue& Get(std::string_view field) const;

private:
    std::string name_;
    JavaMethods methods_;
    JavaFields fields_;
};

// The device's classes, by their full names.
class JavaClass {
public:
    // Throws Error for a class that doesn't exist. What it answers stays where it is until the process ends.
    static const JavaObject& Find(std::string_view name);
    // Adds a class, in place of one of the same name.
    static void Add(JavaObject javaClass);
};

[[noreturn]] void ThrowWrongArguments(const std::string& method);

// The pointer only tells the kind that the operation takes.
template <class T> const T& UnpackArgument(const JavaValue& value, const std::string& method, const T*) {
    const T* held = std::get_if<T>(&value);
    if (!held) {
        ThrowWrongArguments(method);
    }
    return *held;
}
template <class T>
std::optional<T> UnpackArgument(const JavaValue& value, const std::string& method, const std::optional<T>*) {
    return std::holds_alternative<std::monostate>(value)
               ? std::nullopt
               : std::optional<T>(UnpackArgument(value, method, static_cast<T*>(nullptr)));
}

// Makes an operation of a plain function, whose arguments are counted, checked and unpacked. An argument that
// can be null is a std::optional.
template <class R, class... A> JavaMethods::value_type Java(const std::string& name, R (*function)(A...)) {
    return {name, [name, function](std::span<const JavaValue> arguments) -> JavaValue {
                if (arguments.size() != sizeof...(A)) {
                    ThrowWrongArguments(name);
                }
                auto call = [&]<size_t... I>(std::index_sequence<I...>) {
                    return function(
                        UnpackArgument(arguments[I], name, static_cast<std::remove_cvref_t<A>*>(nullptr))...);
                };
                if constexpr (std::is_void_v<R>) {
                    call(std::index_sequence_for<A...>());
                    return {};
                } else {
                    return call(std::index_sequence_for<A...>());
                }
            }};
}

} // namespace platform
