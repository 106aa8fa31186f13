// Several games in one package.
#include "framework/app/ApplicationManager.h"

#include "framework/core/Config.h"
#include "framework/core/PeltaException.h"
#include "framework/core/ReflectionUtil.h"
#include "framework/resources/Peltalib.h"
#include "framework/storage/RecordStore.h"
#include "tests/shared/Mishaps.h"
#include "tests/shared/Screens.h"

namespace pelta {
namespace {

const Bytes HostKey{1, 2, 3}, GuestKey{7, 8}, OldKey{9};

struct GuestPlugin : IContainerPlugin {
    std::map<String, std::any> GetGamePlayData(std::span<const String> args) override {
        // Braced elements are evaluated in order, so the record is read after the call into the
        // host has returned, and shows whether the guest's folder and key were put back.
        return {{u"folder", Config::ROOT_FOLDER},
                {u"coins", ApplicationManager::InvokeRootPlugin<int32_t>(
                               [](IRootPlugin* host) { return host ? host->GetCoin() : -1; })},
                {u"record", RecordStore::ReadRecord(0, 0)},
                {u"arguments", int32_t(args.size())}};
    }
    SecureByteArray GetEncryptionKey() override {
        Encrypter::SetEncryptionKey(OldKey); // it may do with the key what it likes
        return SecureByteArray(GuestKey);
    }
};
struct HostPlugin : IRootPlugin {
    // Gives 30 only while the host's own folder is set, so a call made with the guest's folder
    // still in place shows as -1.
    int32_t GetCoin() override { return Config::ROOT_FOLDER.empty() ? 30 : -1; }
    bool CheckCoin(int32_t num) override { return num <= 30; }
    bool UseCoin(int32_t num) override { return CheckCoin(num); }
};

class ApplicationManagerTest : public ScreensTest {
protected:
    // "guest" has both a main application and a plug-in, "parts" has neither. The frames run here
    // so that each test's log starts with the host's screen already shown.
    ApplicationManagerTest() {
        ApplicationManager::Regist({.Name = u"guest",
                                    .Main = [this] { return std::make_unique<Guest>(forms, log); },
                                    .ContainerPlugin = [] { return std::make_unique<GuestPlugin>(); }});
        ApplicationManager::Regist({.Name = u"parts"});
        Encrypter::SetEncryptionKey(HostKey);
        RecordStore::Setup();
        Push("host");
        Frames();
    }
    // Its entries in the shared log tell when the application is made, created and destroyed in
    // relation to the screens' own entries.
    struct Guest : App {
        Guest(FormManagerBase& forms, std::string& log) : App(forms), Log(log) { Log += " make"; }
        ~Guest() override { Log += " end"; }
        void OnCreate() override {
            App::OnCreate();
            Log += " create";
            Forms.Push(std::make_shared<Screen>(Log, "guest"));
        }
        std::string& Log;
    };
};

TEST_F(ApplicationManagerTest, AModuleRunsInPlaceOfTheHost) {
    const IApplication* host = IApplication::GetCurrentApp();
    ApplicationManager::Boot(u"", BootFlags::Default); // it runs already
    EXPECT_TRUE(HasFlag(ApplicationManager::BootFlag(), BootFlags::BackToRoot));
    EXPECT_EQ(Frames(), "update host, draw host,");
    // An unknown name and a module without a main application are both refused, and the host
    // stays.
    EXPECT_THROW(ApplicationManager::Boot(u"missing", BootFlags::Default), InvalidOperationException);
    EXPECT_THROW(ApplicationManager::Boot(u"parts", BootFlags::Default), InvalidOperationException);

    ApplicationManager::Boot(u"guest", 5, BootFlags::AdMob | BootFlags::OpenPointPurchasing);
    // The guest is made and created before the host's screen finishes, and its own screen starts
    // only after that.
    EXPECT_EQ(Frames(), " make create finish host, init guest, update guest, draw guest,");
    EXPECT_NE(IApplication::GetCurrentApp(), host);
    EXPECT_EQ(ApplicationManager::currentAssemblyName(), u"guest");
    EXPECT_EQ(ApplicationManager::BootArg(), 5);
    EXPECT_EQ(Config::ROOT_FOLDER, u"guest/");
    EXPECT_TRUE(Config::ADMOB_ENABLE);
    // This is global state that the boot switched on, so it is reset for the tests that follow.
    Config::ADMOB_ENABLE = false;

    EXPECT_TRUE(Peltalib::resource) << "which all modules share";

    ApplicationManager::Boot(u"", BootFlags::Default);
    // The guest is destroyed before its screen finishes, so the screen has to log to something
    // that outlives the application, here the fixture's string.
    EXPECT_EQ(Frames(), " end finish guest,");
    EXPECT_TRUE(ApplicationManager::IsRootApplication());
    EXPECT_EQ(Config::ROOT_FOLDER, u"");
}

TEST_F(ApplicationManagerTest, PlugInsHaveTheirOwnStorage) {
    ApplicationManager::Regist({.Name = String(ApplicationManager::ROOT_ASSEMBLY),
                                .RootPlugin = [] { return std::make_unique<HostPlugin>(); }});
    // Both go to record 0 of storage 0, one in each module's folder, and differ in length, so that
    // a mix-up would show.
    const Bytes own{1, 1}, guests{2, 2, 2};
    RecordStore::WriteRecord(0, 0, own);
    RecordStore(0, u"guest", GuestKey).WriteRecord(0, guests);
    const std::vector<String> arguments{u"a", u"b"};
    auto data = ApplicationManager::GetGamePlayData(u"guest", arguments).value();
    EXPECT_EQ(std::any_cast<String>(data[u"folder"]), u"guest/");
    EXPECT_EQ(std::any_cast<int32_t>(data[u"coins"]), 30);
    EXPECT_EQ(std::any_cast<Bytes>(data[u"record"]), guests) << "also after the host was called";
    EXPECT_EQ(std::any_cast<int32_t>(data[u"arguments"]), 2);
    // The guest ran with its own folder and key in between; the host's must be back for this to
    // read.
    EXPECT_EQ(RecordStore::ReadRecord(0, 0), own);
    EXPECT_EQ(ApplicationManager::GetGamePlayData(u"parts", {}), std::nullopt);
    EXPECT_THROW(ApplicationManager::InvokeRootPlugin<int32_t>({}), ArgumentException);
}

TEST_F(ApplicationManagerTest, RecordsMoveInOnePiece) {
    EXPECT_EQ(ApplicationManager::ReadSystemRecord(u"parts"), std::nullopt);
    // An empty storage still gives a bundle, the four bytes of a count of zero.
    EXPECT_EQ(ApplicationManager::ReadSystemRecord(u"guest"), (Bytes{0, 0, 0, 0}));
    // A count of 3, then for each record its length in four bytes, highest first, and its content:
    // {5, 6}, nothing and {7}.
    const Bytes bundle{0, 0, 0, 3, 0, 0, 0, 2, 5, 6, 0, 0, 0, 0, 0, 0, 0, 1, 7};
    ApplicationManager::WriteSystemRecord(u"guest", bundle);
    EXPECT_EQ(ApplicationManager::ReadSystemRecord(u"guest"), bundle);
    // A bundle that is cut off changes nothing.
    const std::span<const uint8_t> whole(bundle);
    // The cut falls after the count and the first record, 4 + 4 + 2 bytes, where the second's
    // length should begin.
    EXPECT_THROW(ApplicationManager::WriteSystemRecord(u"guest", whole.first(10)), IOException);
    EXPECT_EQ(ApplicationManager::ReadSystemRecord(u"guest"), bundle);

    // Its records {8}, {9} and nothing each differ from those of `bundle`, so a mix of the two
    // equals neither.
    const Bytes other{0, 0, 0, 3, 0, 0, 0, 1, 8, 0, 0, 0, 1, 9, 0, 0, 0, 0};
    platform::KillEverywhere([&] { ApplicationManager::WriteSystemRecord(u"guest", other); },
                             [&] {
                                 const Bytes now = ApplicationManager::ReadSystemRecord(u"guest").value();
                                 ASSERT_TRUE(now == bundle || now == other);
                                 ApplicationManager::WriteSystemRecord(u"guest", bundle);
                             });

    // What was written with another module's key is still read.
    const RecordStore old(0, u"guest", OldKey);
    for (int32_t number = 0; number < 3; number++) {
        // The storage holds three records by now, so each gets the single byte 5. The bundle read
        // at the end is therefore the count and three times four length bytes and one of content.
        old.WriteRecord(number, old.GetNumRecords() ? Bytes{5} : Bytes{});
    }
    // No key known so far opens these records; they are read once OldKey is registered, though
    // under another module's name.
    EXPECT_THROW(ApplicationManager::ReadSystemRecord(u"guest"), IllegalFileException);
    ApplicationManager::RegisterEncryptionKey(u"guest");
    ApplicationManager::RegisterEncryptionKey(u"older", SecureByteArray(OldKey));
    EXPECT_EQ(ApplicationManager::ReadSystemRecord(u"guest")->size(), 4u + 3 * 5);
}

TEST_F(ApplicationManagerTest, KeysAreRegisteredOnce) {
    // A blank name registers nothing, as the search for OldKey shows.
    ApplicationManager::RegisterEncryptionKey(u"  ", SecureByteArray(OldKey));
    ApplicationManager::RegisterEncryptionKey(u"parts"); // it has no plug-in
    EXPECT_EQ(ApplicationManager::SearchKeyAssembly(SecureByteArray(OldKey)), std::nullopt);
    ApplicationManager::RegisterEncryptionKey(u"guest");
    // The first key stays; a second one for the same module is ignored.
    ApplicationManager::RegisterEncryptionKey(u"guest", SecureByteArray(OldKey));
    EXPECT_EQ(ApplicationManager::GetEncryptionKey(u"guest")->Get(), GuestKey);
    EXPECT_EQ(ApplicationManager::SearchKeyAssembly(SecureByteArray(GuestKey)), u"guest");
}

struct Shop {
    static inline std::vector<int32_t> prices{1, 2};
    static inline String name = u"a";
    int32_t open = 1;
};

TEST_F(ApplicationManagerTest, AModuleBeginsAnewEachTime) {
    ReflectionUtil::Regist<Shop>(u"guest.Shop")
        .Field(u"prices", &Shop::prices)
        .Field(u"open", &Shop::open)
        .Field(u"name", &Shop::name);
    EXPECT_FALSE(ApplicationManager::CheckBackupedStaticFields(u"guest"));
    Config::MULTIPLE_PACKAGE = true;
    for (int time = 0; time < 3; time++) {
        ApplicationManager::Boot(u"guest", BootFlags::Default);
        Frames();
        // The first round finds the values as declared. From the second on, 9 and "b" were left in
        // the static members by the round before, and the boot has to undo them.
        EXPECT_EQ(Shop::prices, (std::vector<int32_t>{1, 2}));
        EXPECT_EQ(Shop::name, u"a");
        Shop::prices[0] = 9;
        Shop::name = u"b";
    }
    Config::MULTIPLE_PACKAGE = false;
}

} // namespace
} // namespace pelta
