#pragma once

#include <any>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "framework/app/ApplicationModule.h"
#include "framework/core/Exception.h"
#include "framework/core/UiThread.h"
#include "framework/storage/Encrypter.h"

namespace pelta {

// What a module is booted for; it can read these flags.
enum class BootFlags : int32_t {
    Default = 1,
    AdMob = 4,
    OpenAppliPurchasing = 8,
    OpenPointPurchasing = 16,
    BackToRoot = 32,
    OpenMonthlyPurchasing = 64,
};
constexpr BootFlags operator|(BootFlags a, BootFlags b) {
    return BootFlags(int32_t(a) | int32_t(b));
}
constexpr bool HasFlag(BootFlags source, BootFlags flag) {
    return (int32_t(source) & int32_t(flag)) == int32_t(flag);
}

// Several games in one package: the host, with which the application starts, runs another one in its own
// place, and they call each other's plug-ins. A module stores in a folder of its name, with a key of its own.
// UI thread only, except where callers are waited for.
class ApplicationManager {
public:
    static constexpr StringView ROOT_ASSEMBLY = u"game"; // the host's name

    // At the program's start.
    static void Regist(ApplicationModule module) { modules_.push_back(std::move(module)); }

    // From the next frame on another module's game runs, or without a name the host's again. Any thread.
    static void Boot(StringView assemblyName, BootFlags bootFlags) { Boot(assemblyName, 0, bootFlags); }
    static void Boot(StringView assemblyName, int32_t arg, BootFlags bootFlags);
    static bool IsRootApplication() { return currentAssemblyName_ == ROOT_ASSEMBLY; }
    static const String& currentAssemblyName() { return currentAssemblyName_; }
    static int32_t BootArg() { return bootArg_; }
    static BootFlags BootFlag() { return bootFlag_; }
    static void ResetBootFlag() { bootFlag_ = BootFlags::Default; }

    // The static fields of a module's types (see ReflectionUtil), as they were when it first began: so that
    // it begins anew each time.
    static bool CheckBackupedStaticFields(StringView assemblyName);
    static void BackupStaticFields(StringView assemblyName);
    static void RestoreStaticFields(StringView assemblyName);

    // The key that scrambles a module's records: the one that its plug-in tells, or the given one. The first
    // key stays.
    static void RegisterEncryptionKey(StringView assemblyName);
    static void RegisterEncryptionKey(StringView assemblyName, const SecureByteArray& key);
    static std::optional<SecureByteArray> GetEncryptionKey(StringView assemblyName);
    static std::optional<String> SearchKeyAssembly(const SecureByteArray& key); // the first with this key

    // While such a change lives, storage is in another module's folder.
    class FolderChange {
    public:
        explicit FolderChange(StringView assemblyName);
        ~FolderChange();
        FolderChange(const FolderChange&) = delete;

    private:
        const String rootFolderBackup_;
        const Encrypter::KeyKeeper keys_;
    };
    // A module's plug-in, with its storage until the call object goes; or none.
    class AssemblyCall {
    public:
        explicit AssemblyCall(StringView assemblyName);
        explicit operator bool() const { return plugin_ != nullptr; }
        IContainerPlugin* operator->() const { return plugin_.get(); }

    private:
        const std::unique_ptr<IContainerPlugin> plugin_;
        std::optional<FolderChange> folder_;
    };
    static std::unique_ptr<IContainerPlugin> GetContainerPlugin(StringView assemblyName);

    // The next three operations answer none, or do nothing, without a plug-in. Any thread.
    static std::optional<std::map<String, std::any>> GetGamePlayData(StringView assemblyName,
                                                                     std::span<const String> args);
    // The module's records in one piece: int32 count; for each, int32 length and the bytes.
    static std::optional<Bytes> ReadSystemRecord(StringView assemblyName);
    static void WriteSystemRecord(StringView assemblyName, std::span<const uint8_t> data);

    // The host's plug-in, or none.
    static IRootPlugin* GetRootPlugin();
    // Calls the host's plug-in with the host's storage. Any thread.
    template <class T> static T InvokeRootPlugin(const std::function<T(IRootPlugin* plugin)>& func) {
        if (!func) {
            throw ArgumentException(u"func");
        }
        return UiThread::Run([&] {
            FolderChange host(ROOT_ASSEMBLY);
            return func(GetRootPlugin());
        });
    }

    static void ReleaseAllResource();

private:
    using TypeData = std::map<String, std::any>; // values by field
    using AssemblyData = std::map<String, TypeData>;

    static const ApplicationModule* Find(StringView assemblyName);
    static void Enter(StringView assemblyName, BootFlags bootFlags);
    static Bytes ReadRecord(StringView assemblyName, int32_t number, std::optional<Bytes>& key);

    static inline std::vector<ApplicationModule> modules_;
    static inline platform::MakeApplication firstEntry_; // the host's; none before the first boot
    static inline String currentAssemblyName_{ROOT_ASSEMBLY};
    static inline int32_t bootArg_ = 0;
    static inline BootFlags bootFlag_ = BootFlags::Default;
    static inline std::unique_ptr<IRootPlugin> rootPlugin_;
    static inline std::vector<std::pair<String, SecureByteArray>> encryptionKeyTable_;
    static inline std::map<String, AssemblyData, std::less<>> assemblyTable_;
};

} // namespace pelta
