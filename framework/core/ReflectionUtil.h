#pragma once

#include <any>
#include <functional>
#include <optional>
#include <span>
#include <typeindex>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

// A type whose members are reached by their names. Values keep their exact types; texts pass as String.
struct ReflectionType {
    // The object is ignored by static members.
    struct Field {
        String Name;
        std::function<std::any(void* object)> Get;
        std::function<void(void* object, const std::any& value)> Set;
        bool Static = false;
    };
    struct Method {
        String Name;
        std::vector<std::type_index> Parameters;
        std::function<std::any(void* object, std::span<const std::any> arguments)> Call;
        bool Static = false;
    };

    String FullName;           // namespace, class and nested classes, with dots between them
    std::vector<Field> Fields; // in the order of their entries
    std::vector<Method> Methods;
    std::function<std::any(int32_t)> Enum; // of an enumeration: the value with this number

    const Field* FindField(StringView name) const;
};

// Reaches types, fields and methods by name at run time. A type that is reached so enters its members by a
// call at the program's start. Whatever isn't found is an error with its name.
class ReflectionUtil {
    template <class T>
    using Kept = std::conditional_t<std::is_convertible_v<T, StringView>, String, std::decay_t<T>>;

public:
    template <class C> class Members;

    template <class C> static Members<C> Regist(StringView fullName) {
        return Members<C>(Enter(typeid(C), fullName));
    }

    // A name can have its module before it in brackets: "[game] game.Title". Else the text before the first
    // dot is its module.
    static const ReflectionType& GetType(StringView typeFullName);
    template <class C>
    requires(!std::is_convertible_v<const C&, StringView>) static const ReflectionType& GetType(
        const C& object) {
        return FindType(typeid(object));
    }
    // All types of a module that were entered.
    static std::vector<const ReflectionType*> GetTypes(StringView module);
    static const ReflectionType::Field& GetField(const ReflectionType& type, StringView name);
    // The method that takes exactly these arguments, or whichever has the name; static ones first. A
    // parameter list after the name is ignored.
    static const ReflectionType::Method&
    GetMethod(const ReflectionType& type, StringView name,
              std::optional<std::span<const std::any>> arguments = std::nullopt);

    // The owner is a type's name for static members, or else an object. A value of another type is a
    // std::bad_any_cast.
    template <class T, class Owner> static T GetValue(Owner&& owner, StringView name) {
        return std::any_cast<T>(GetField(GetType(owner), name).Get(Address(owner)));
    }
    template <class Owner, class T> static void SetValue(Owner&& owner, StringView name, const T& value) {
        GetField(GetType(owner), name).Set(Address(owner), Kept<T>(value));
    }
    template <class T = void, class Owner, class... Arguments>
    static T Invoke(Owner&& owner, StringView method, const Arguments&... arguments) {
        std::vector<std::any> values{std::any(Kept<Arguments>(arguments))...};
        std::any result = GetMethod(GetType(owner), method, values).Call(Address(owner), values);
        if constexpr (!std::is_void_v<T>) {
            return std::any_cast<T>(std::move(result));
        }
    }
    template <class E> static E GetEnum(StringView typeFullName, int32_t value) {
        const ReflectionType& type = GetType(typeFullName);
        return std::any_cast<E>(type.Enum ? type.Enum(value) : std::any());
    }

private:
    static ReflectionType& Enter(std::type_index type, StringView fullName);
    static const ReflectionType& FindType(std::type_index type);

    template <class Owner> static void* Address(Owner& owner) {
        if constexpr (std::is_convertible_v<Owner, StringView>) {
            return nullptr;
        } else if constexpr (std::is_polymorphic_v<Owner>) {
            return dynamic_cast<void*>(&owner);
        } else {
            return &owner;
        }
    }
};

// Enters the members of a type.
template <class C> class ReflectionUtil::Members {
public:
    explicit Members(ReflectionType& type) : type_(type) {
        if constexpr (std::is_enum_v<C>) {
            type_.Enum = [](int32_t value) { return std::any(C(value)); };
        }
    }

    template <class T> Members& Field(StringView name, T* value) {
        Add(name, [value](void*) -> T& { return *value; });
        type_.Fields.back().Static = true;
        return *this;
    }
    template <class B, class T> Members& Field(StringView name, T B::*value) {
        return Add(name, [value](void* object) -> T& { return static_cast<C*>(object)->*value; });
    }
    template <class R, class... A> Members& Method(StringView name, R (*method)(A...)) {
        Add<R, A...>(name,
                     [method](void*, const Kept<A>&... arguments) -> R { return method(arguments...); });
        type_.Methods.back().Static = true;
        return *this;
    }
    template <class B, class R, class... A> Members& Method(StringView name, R (B::*method)(A...)) {
        return Add<R, A...>(name, [method](void* object, const Kept<A>&... arguments) -> R {
            return (static_cast<C*>(object)->*method)(arguments...);
        });
    }

private:
    template <class At> Members& Add(StringView name, At at) {
        using T = std::remove_cvref_t<decltype(at(nullptr))>;
        type_.Fields.push_back(
            {String(name), [at](void* object) { return std::any(at(object)); },
             [at](void* object, const std::any& value) { at(object) = std::any_cast<const T&>(value); }});
        return *this;
    }
    template <class R, class... A, class Call> Members& Add(StringView name, Call call) {
        auto unpacked = [call](void* object, std::span<const std::any> arguments) {
            return [&]<size_t... I>(std::index_sequence<I...>) {
                if constexpr (std::is_void_v<R>) {
                    call(object, std::any_cast<const Kept<A>&>(arguments[I])...);
                    return std::any();
                } else {
                    return std::any(Kept<R>(call(object, std::any_cast<const Kept<A>&>(arguments[I])...)));
                }
            }
            (std::index_sequence_for<A...>());
        };
        type_.Methods.push_back({String(name), {typeid(Kept<A>)...}, unpacked});
        return *this;
    }

    ReflectionType& type_;
};

} // namespace pelta
