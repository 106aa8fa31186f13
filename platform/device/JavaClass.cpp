/*
 * Looks up the device's classes, and their operations and fields, by name, and throws an Error
 * that names the owner and the missing name. The table of classes is filled from DeviceClasses at
 * its first use, by Find or Add, and then kept.
 */
#include "platform/device/JavaClass.h"

#include "platform/device/Classes.h"

namespace platform {
namespace {

std::map<std::string, JavaObject, std::less<>>& Classes() {
    static auto classes = [] {
        std::map<std::string, JavaObject, std::less<>> made;
        for (JavaObject& javaClass : DeviceClasses()) {
            // Of two classes with one name the first stays, unlike in Add.
            made.emplace(javaClass.Name(), std::move(javaClass));
        }
        return made;
    }();
    return classes;
}

template <class M>
const typename M::mapped_type& Need(const M& members, std::string_view name, const std::string& owner) {
    auto found = members.find(name);
    if (found == members.end()) {
        throw Error(owner + " has no " + std::string(name) + ".");
    }
    return found->second;
}

} // namespace

JavaValue JavaObject::Call(std::string_view method, std::span<const JavaValue> arguments) const {
    return Need(methods_, method, name_)(arguments);
}

const JavaValue& JavaObject::Get(std::string_view field) const {
    return Need(fields_, field, name_);
}

const JavaObject& JavaClass::Find(std::string_view name) {
    return Need(Classes(), name, "The device");
}

void JavaClass::Add(JavaObject javaClass) {
    // Name() refers into the object that is moved from below, so the key needs its own copy.
    std::string name = javaClass.Name();
    Classes().insert_or_assign(std::move(name), std::move(javaClass));
}

void ThrowWrongArguments(const std::string& method) {
    throw Error("The device's operation " + method + " takes other arguments.");
}

} // namespace platform
