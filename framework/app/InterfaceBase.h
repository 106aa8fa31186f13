#pragma once

#include "framework/app/FrameworkBehaviour.h"
#include "framework/core/ClassName.h"

namespace pelta {

// The base of a behaviour T: struct PeltaAdInterface : InterfaceBase<PeltaAdInterface>.
template <class T> class InterfaceBase : public FrameworkBehaviour {
public:
    // Makes the behaviour, if there is none yet.
    static T& Instantiate() {
        if (!Exist()) {
            Enter(std::make_shared<T>());
        }
        return *GetInstance();
    }
    static bool Exist() { return GetInstance() != nullptr; }
    static T* GetInstance() {
        for (const auto& behaviour : All()) {
            if (T* found = dynamic_cast<T*>(behaviour.get())) {
                return found;
            }
        }
        return nullptr;
    }
    // The name of the class, of which "Pelta" and "Interface" around a word are left out.
    static String Name() {
        const String name = ClassName(typeid(T));
        constexpr StringView Before = u"Pelta", After = u"Interface";
        const bool framed =
            name.size() > Before.size() + After.size() && name.starts_with(Before) && name.ends_with(After);
        return framed ? name.substr(Before.size(), name.size() - Before.size() - After.size()) : name;
    }
};

} // namespace pelta
