/*
 * Switches the process between the games of several modules and lets one module borrow another's
 * storage, key and plug-in. Boot hands the platform a function that makes the next game; when it
 * runs, Enter first clears forms and resources and sets the storage folder. Calls into a module
 * that isn't running go through AssemblyCall, which changes folder and key for as long as it
 * lives. The tables of keys and of saved static fields are static members, so they outlast each
 * game.
 */
#include "framework/app/ApplicationManager.h"

#include "framework/app/FormManagerBase.h"
#include "framework/core/Config.h"
#include "framework/core/Log.h"
#include "framework/core/PeltaException.h"
#include "framework/core/ReflectionUtil.h"
#include "framework/core/StreamUtil.h"
#include "framework/core/StringUtil.h"
#include "framework/graphics/Offscreen.h"
#include "framework/resources/Image.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/SoundPlayer.h"
#include "framework/storage/RecordStore.h"

namespace pelta {
namespace {

bool IsBlank(StringView name) {
    return StringUtil::Trim(name).empty();
}

// A module's folder, below the record folder; the host's is that folder itself.
String FolderOf(StringView assemblyName) {
    // The folder ends in a slash: a module "abc" gives "abc/", while the host and a blank name
    // give an empty string.
    return IsBlank(assemblyName) || assemblyName == ApplicationManager::ROOT_ASSEMBLY
               ? String()
               : Text(assemblyName, u"/");
}

// The module's plug-in; what is wrong with it is for the developers.
template <class T>
std::unique_ptr<T> MakePlugin(const ApplicationModule* module, StringView name, StringView operation,
                              StringView kind, std::function<std::unique_ptr<T>()> ApplicationModule::*make) {
    // The lambda answers nullptr, so "return fail(...)" logs the message and hands the caller an
    // empty pointer in one step.
    auto fail = [&](auto... message) {
        Log::Info(Text(u"[ApplicationManager.", operation, u"] ", message...));
        return nullptr;
    };
    // Has to come first, since the next test reaches through the pointer.
    if (!module) {
        return fail(u"アセンブリ ", name, u" の読み込みに失敗しました。");
    }
    // Only the wording of the message depends on this; which plug-in is made is decided by the
    // member pointer.
    const StringView type = kind == u"コンテナ" ? u"IContainerPlugin" : u"IRootPlugin";
    if (!(module->*make)) {
        return fail(name, u" に ", type, u" を実装したクラスが見つかりません。");
    }
    // A factory that throws and one that answers null end in the same message below; a thrown
    // error is logged as well.
    try {
        if (std::unique_ptr<T> plugin = (module->*make)()) {
            return plugin;
        }
    } catch (const std::exception& error) {
        Log::Info(error);
    }
    return fail(name, u" の", kind, u"プラグインメソッドの呼び出しに失敗しました。\r\n", name, u" の", kind,
                u"プラグインクラスの生成に失敗しました。");
}

} // namespace

// The pointer leads into modules_, so it holds only until another Regist, which may move the
// elements. Of two modules with one name the first registered is found.
const ApplicationModule* ApplicationManager::Find(StringView assemblyName) {
    auto found = std::ranges::find(modules_, assemblyName, &ApplicationModule::Name);
    return found == modules_.end() ? nullptr : &*found;
}

// Booting

void ApplicationManager::Boot(StringView assemblyName, int32_t arg, BootFlags bootFlags) {
    UiThread::Run([&] {
        const bool back = assemblyName.empty();
        bootArg_ = arg;
        // An empty name means the way back to the host, and the flags say so: Default, 1, becomes
        // 33 with BackToRoot.
        bootFlag_ = back ? bootFlags | BootFlags::BackToRoot : bootFlags;
        Offscreen::DisposeAll();
        // Empty until a first change has taken place, in which case a way back ends at the test
        // for make below.
        platform::MakeApplication make = firstEntry_;
        if (!back) {
            const ApplicationModule* module = Find(assemblyName);
            if (!module) {
                throw InvalidOperationException(Text(u"「", assemblyName, u"」のDLLが見つかりません。"));
            }
            if (!module->Main) {
                throw InvalidOperationException(
                    Text(u"「", assemblyName, u"」の Main クラスが見つかりません。"));
            }
            make = module->Main;
        }
        if (!make) {
            return; // the host is what runs
        }
        // The function runs after this call, so it owns its copy of the name; a captured view
        // could point to text that is gone. The flags are a copy too, so that ResetBootFlag
        // doesn't change what Enter gets.
        auto before = platform::ChangeApplication(
            [make, name = String(back ? ROOT_ASSEMBLY : assemblyName), flags = bootFlag_] {
                // Before make, so that the new game is already constructed with its own folder and
                // without the old forms.
                Enter(name, flags);
                return make();
            });
        // Only the first change gets the host's entry back. When A and then B are booted, the
        // second call gets A's function, which must not replace it.
        firstEntry_ = firstEntry_ ? firstEntry_ : before;
    });
}

void ApplicationManager::Enter(StringView assemblyName, BootFlags bootFlags) {
    if (FormManagerBase* forms = FormManagerBase::GetInstance()) {
        // Forms go before the resources, so that none is left that still uses a disposed one.
        forms->RemoveAllForms();
    }
    ReleaseAllResource();
    Config::ROOT_FOLDER = FolderOf(assemblyName);
    currentAssemblyName_ = assemblyName;
    // IsRootApplication reads the name set just above, so the order matters. For the host the
    // setting stays as it is.
    if (!IsRootApplication()) {
        Config::ADMOB_ENABLE = HasFlag(bootFlags, BootFlags::AdMob);
    }
}

void ApplicationManager::ReleaseAllResource() {
    SoundPlayer::GetInstance().StopAll();
    // Each list is disposed from its last entry to its first.
    auto dispose = [](const auto& all) {
        std::for_each(all.rbegin(), all.rend(), [](const auto& resource) { resource->Dispose(); });
    };
    dispose(ResourceManager::All());
    dispose(Image::All());
}

// Static fields

bool ApplicationManager::CheckBackupedStaticFields(StringView assemblyName) {
    // True after a backup even if the module has no static fields, since an empty entry is stored
    // as well.
    return assemblyTable_.contains(assemblyName);
}

// Collects everything first and stores it at the end, so a getter that throws leaves an earlier
// backup as it was. A later backup replaces the earlier one.
void ApplicationManager::BackupStaticFields(StringView assemblyName) {
    AssemblyData data;
    for (const ReflectionType* type : ReflectionUtil::GetTypes(assemblyName)) {
        for (const ReflectionType::Field& field : type->Fields) {
            if (field.Static) {
                // The null object stands for a static field. The first such field of a type
                // creates the type's entry; types without any get none.
                data[type->FullName][field.Name] = field.Get(nullptr);
            }
        }
    }
    assemblyTable_[String(assemblyName)] = std::move(data);
}

void ApplicationManager::RestoreStaticFields(StringView assemblyName) {
    auto data = assemblyTable_.find(assemblyName);
    if (data == assemblyTable_.end()) {
        return;
    }
    for (const auto& [type, fields] : data->second) {
        for (const auto& [name, value] : fields) {
            // The name in brackets tells GetType which module is meant, as in "[abc] " before the
            // type's name.
            ReflectionUtil::GetField(ReflectionUtil::GetType(Text(u"[", assemblyName, u"] ", type)), name)
                .Set(nullptr, value);
        }
    }
}

// Keys

void ApplicationManager::RegisterEncryptionKey(StringView assemblyName) {
    // Tested before the plug-in is made, so that a module with a key doesn't have another one
    // constructed for nothing.
    if (IsBlank(assemblyName) || GetEncryptionKey(assemblyName)) {
        return;
    }
    if (const std::unique_ptr<IContainerPlugin> plugin = GetContainerPlugin(assemblyName)) {
        Encrypter::KeyKeeper keys; // the plug-in may set the current key
        RegisterEncryptionKey(assemblyName, plugin->GetEncryptionKey());
    }
}

void ApplicationManager::RegisterEncryptionKey(StringView assemblyName, const SecureByteArray& key) {
    if (!IsBlank(assemblyName) && !GetEncryptionKey(assemblyName)) {
        // Added at the end: the order of registration is the order in which SearchKeyAssembly and
        // ReadRecord go through the keys.
        encryptionKeyTable_.emplace_back(assemblyName, key);
    }
}

std::optional<SecureByteArray> ApplicationManager::GetEncryptionKey(StringView assemblyName) {
    for (const auto& [name, key] : encryptionKeyTable_) {
        if (name == assemblyName) {
            return key;
        }
    }
    return std::nullopt;
}

std::optional<String> ApplicationManager::SearchKeyAssembly(const SecureByteArray& key) {
    for (const auto& [name, registered] : encryptionKeyTable_) {
        // Compares the contents, so equal keys in separate objects match.
        if (registered.Get() == key.Get()) {
            return name;
        }
    }
    return std::nullopt;
}

// Calls

ApplicationManager::FolderChange::FolderChange(StringView assemblyName)
    : rootFolderBackup_(std::exchange(Config::ROOT_FOLDER, FolderOf(assemblyName))) {
    // After the folder has been exchanged, so that the store is set up for the new one.
    RecordStore::Setup();
}

// Changes may be nested, each putting back the folder it found, so they have to end in reverse
// order. keys_ is destroyed after this body.
ApplicationManager::FolderChange::~FolderChange() {
    Config::ROOT_FOLDER = rootFolderBackup_;
    RecordStore::Setup();
}

ApplicationManager::AssemblyCall::AssemblyCall(StringView assemblyName)
    : plugin_(GetContainerPlugin(assemblyName)) {
    if (plugin_) {
        // The folder change comes before the new key, because its KeyKeeper has to exist by then.
        folder_.emplace(assemblyName);
        const std::optional<SecureByteArray> key = ApplicationManager::GetEncryptionKey(assemblyName);
        // A registered key goes first; the plug-in is asked only if there is none, and its answer
        // isn't registered here.
        Encrypter::SetEncryptionKey((key ? *key : plugin_->GetEncryptionKey()).Get());
    }
}

// Makes a new plug-in for each call, which the caller owns, unlike GetRootPlugin.
std::unique_ptr<IContainerPlugin> ApplicationManager::GetContainerPlugin(StringView assemblyName) {
    return MakePlugin(Find(assemblyName), assemblyName, u"GetContainerPlugin", u"コンテナ",
                      &ApplicationModule::ContainerPlugin);
}

IRootPlugin* ApplicationManager::GetRootPlugin() {
    // A failure isn't remembered, so the next call tries, and logs, again. The plug-in stays owned
    // by rootPlugin_.
    if (!rootPlugin_) {
        rootPlugin_ = MakePlugin(Find(ROOT_ASSEMBLY), ROOT_ASSEMBLY, u"GetRootPlugin", u"ルート",
                                 &ApplicationModule::RootPlugin);
    }
    return rootPlugin_.get();
}

std::optional<std::map<String, std::any>> ApplicationManager::GetGamePlayData(StringView assemblyName,
                                                                              std::span<const String> args) {
    return UiThread::Run([&] {
        const AssemblyCall module(assemblyName);
        // Without a plug-in the answer is none; a plug-in with nothing to tell gives an empty map.
        // The call object lives until the answer is made.
        return module ? std::optional(module->GetGamePlayData(args)) : std::nullopt;
    });
}

// A record that its own key doesn't open may have been written with another module's. That key is then used
// for the records that follow.
Bytes ApplicationManager::ReadRecord(StringView assemblyName, int32_t number, std::optional<Bytes>& key) {
    // The key is given to the store's constructor, so each attempt opens a store of its own.
    auto read = [&](const std::optional<Bytes>& with) { return RecordStore(0, {}, with).ReadRecord(number); };
    std::exception_ptr damaged;
    try {
        return read(key);
    } catch (const IllegalFileException&) {
        // Kept so that, if no key fits, the caller gets the first failure and not that of the last
        // key tried.
        damaged = std::current_exception();
    }
    for (const auto& [name, other] : encryptionKeyTable_) {
        try {
            Bytes record = read(other.Get());
            // Set only after a successful read. If B's key opened record 3, record 4 starts with
            // B's and goes through the table again only if that fails.
            key = other.Get();
            Log::Info(Text(u"[ApplicationManager.ReadSystemRecord] ", assemblyName, u"「", name,
                           u"」の暗号化キーが適用されていました。"));
            return record;
        } catch (const IllegalFileException&) {
        }
    }
    std::rethrow_exception(damaged);
}

std::optional<Bytes> ApplicationManager::ReadSystemRecord(StringView assemblyName) {
    return UiThread::Run([&]() -> std::optional<Bytes> {
        const AssemblyCall module(assemblyName);
        if (!module) {
            return std::nullopt;
        }
        std::optional<Bytes> key; // the module's own
        const int32_t count = RecordStore(0).GetNumRecords();
        ByteArrayOutputStream bundle;
        // Two records of 3 and 5 bytes give 4 + (4 + 3) + (4 + 5) = 20 bytes.
        StreamUtil::WriteInt(bundle, count);
        for (int32_t number = 0; number < count; number++) {
            StreamUtil::WriteBlock(bundle, ReadRecord(assemblyName, number, key));
        }
        return bundle.ToByteArray();
    });
}

void ApplicationManager::WriteSystemRecord(StringView assemblyName, std::span<const uint8_t> data) {
    // The whole bundle is read before storage is touched, so an error thrown while reading it
    // leaves the records as they were.
    ByteArrayInputStream bundle(data);
    ByteArrayOutputStream records; // as RecordStore takes them, which changes all or none
    StreamUtil::WriteBoolean(records, false);
    for (int32_t number = 0, count = StreamUtil::ReadInt(bundle); number < count; number++) {
        StreamUtil::WriteInt(records, number);
        // A block that is absent becomes an empty record, so the numbers of those after it don't
        // shift.
        StreamUtil::WriteBlock(records, StreamUtil::ReadBlock(bundle).value_or(Bytes()));
    }
    UiThread::Run([&] {
        // Declared in the condition, the call object keeps the module's folder and key in place
        // until the records are written.
        if (const AssemblyCall module(assemblyName); module) {
            RecordStore::WriteAllRecords(records.Content());
        }
    });
}

} // namespace pelta
