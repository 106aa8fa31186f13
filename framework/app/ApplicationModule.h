#pragma once

#include <any>
#include <functional>
#include <map>
#include <memory>
#include <span>

#include "framework/core/Masked.h"
#include "platform/engine/Application.h"

namespace pelta {

// What a module does for others while it doesn't run itself. Meanwhile storage is the module's.
class IContainerPlugin {
public:
    virtual ~IContainerPlugin() = default;
    virtual std::map<String, std::any> GetGamePlayData(std::span<const String> args) = 0;
    virtual SecureByteArray GetEncryptionKey() = 0; // of what it stores
};

// What the host does for the module that runs in it.
class IRootPlugin {
public:
    virtual ~IRootPlugin() = default;
    virtual int32_t GetCoin() = 0;
    virtual bool CheckCoin(int32_t num) = 0;
    virtual bool UseCoin(int32_t num) = 0;
};

// One of several games in a package. Each part can be missing.
struct ApplicationModule {
    String Name;
    platform::MakeApplication Main = {};
    std::function<std::unique_ptr<IContainerPlugin>()> ContainerPlugin = {};
    std::function<std::unique_ptr<IRootPlugin>()> RootPlugin = {};
};

} // namespace pelta
