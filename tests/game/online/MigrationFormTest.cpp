// The way of a game to another device, with a server in the place of the maker's. With GAME_PICTURES set to a
// folder, people can look at its screens.
#include "game/online/MigrationForm.h"

#include "framework/core/StreamUtil.h"
#include "framework/storage/PlayerPrefs.h"
#include "framework/storage/RecordStore.h"
#include "game/online/BillingForm.h"
#include "game/online/LoginForm.h"
#include "game/online/MyMigration.h"
#include "game/online/TransferData.h"
#include "game/saves/AppData.h"
#include "game/saves/Saves.h"
#include "game/screen/GameForm.h"
#include "game/state/CompanyState.h"
#include "game/view/SubForm.h"
#include "platform/engine/Clock.h"
#include "tests/game/store/Shop.h"
#include "tests/shared/Driver.h"
#include "tests/shared/Mishaps.h"
#include "tests/shared/Speak.h"
#include "tests/shared/StandIn.h"

namespace game {
namespace {

using namespace pelta;

// One process plays both devices: Send leaves the saved game in kept, the test then changes what
// is stored here, and Receive fetches kept again. A test changes the replies by replacing a script
// or one of the strings kept, state and checked.
class MigrationFormTest : public Driver {
protected:
    explicit MigrationFormTest(StringView language = Language::PELTA_JAPANESE) {
        OpenTitle();
        Language::SetLanguagePack(String(language), std::nullopt, false);
        online.emplace();
        online->client.login_ = true;
        online->scripts["migration.php"] = [this](const std::string& request) { return Answer(request); };
    }

    // The server keeps one game.
    std::string Answer(const std::string& request) {
        const std::string url = ReadUrl(request.substr(request.find('/'), request.find(" HTTP")));
        const auto asks = [&](const char* mode) { return url.find(mode) != url.npos; };
        if (asks("mode=start")) {
            kept = request.substr(request.find("\r\n\r\n") + 4);
            kept.resize(kept.size() - 4); // less the mark
            return "OK\nAB12";
        }
        // mode=cancel and mode=complete end up here too and get the value of state, which is why
        // the test that takes a game back sets it to -1.
        return "OK\n" + (asks("mode=read") ? kept : asks("mode=check") ? checked : state);
    }
    void Link() { // an account, where the server has a note about a game
        PlayerPrefs::SetString(u"USR_OBJ_ID", u"me");
        Config::PELTA_ACOUNT_SERVER = ToUtf16(online->server.url) + u"/";
    }

    static void SaveGame(StringView company) {
        CompanyState::KaishaName = company;
        Saves::Store(Saves::MANUAL);
    }
    static std::string SavedGame() { return ToUtf8(Saves::KirokuLoadGameName); }

    void Open() {
        const auto form = MigrationForm::CreateMigration();
        FormManager::GetInstance().Push(form);
        // The callers press keys at once, so this waits until the form is alive and shows 戻る.
        WaitFor([&] { return form->IsAlive() && form->GetRightSoftLabel() == u"戻る"; });
    }
    void Send() {
        Open();
        Press('z');
        WaitFor<SubForm>();
        Press('z');
    }
    void Receive(const std::string& code) {
        Open();
        // The answer is laid ready before the keys, because the code is asked for as soon as the
        // second button is pressed.
        platform::Headless::AnswerText(code);
        Press(platform::KeyDown);
        Press('z');
    }

    // Members are destroyed in reverse order. Standing before online, these two are still there
    // when the server goes.
    std::atomic<bool> asked = false, release = false; // a server that thinks outlives the test's body
    std::optional<StandIn> online;
    std::string kept, state = "0", checked = "0";
    MyMigration& migration = MyMigration::GetInstance();
};

TEST_F(MigrationFormTest, AGameIsPlayedOnOnTheOtherDevice) {
    OpenOffice();
    SaveGame(u"Traveller");
    Send();
    WaitFor<GameForm>();
    EXPECT_TRUE(migration.IsMigrationStarted());

    SaveGame(u"Homebody"); // on the other device
    // Three names tell where a game comes from: Traveller was sent, Homebody is stored here and
    // Unsaved is being played. Traveller has to take the place of both others.
    CompanyState::KaishaName = u"Unsaved";
    Link();
    online->Asked();
    platform::Headless::AnswerDialog(0);
    Receive("AB12");
    WaitFor<TitleForm>();
    // Asked gives the requests since its last call, so they are gathered from one poll to the next
    // until the completion turns up.
    WaitFor([&, asked = std::string()]() mutable {
        asked += online->Asked();
        return asked.find("mode=complete") != asked.npos;
    });
    EXPECT_EQ(SavedGame(), "Traveller");
    EXPECT_FALSE(LoginForm::IsLogined());
    EXPECT_FALSE(AppData::GetInstance().save_) << "the old game could be saved over the new one";
    Look("transfer-title");
    Steps(10);
    Press('z'); // "load"
    WaitFor<GameForm>();
    EXPECT_EQ(CompanyState::KaishaName, u"Traveller");
    Look("transfer-office");
}

// The ads were bought off on this device alone, whose store knows of it whatever game is played.
TEST_F(MigrationFormTest, WhatThisDeviceHasPaidForStays) {
    OpenOffice();
    SaveGame(u"Traveller");
    Send();
    WaitFor<GameForm>();
    // The store opens after the game was sent, so the purchase is not part of that game and has to
    // come back from the store.
    OpenStore(home);
    const auto store = std::make_shared<Buyer>();
    const auto asked = std::make_shared<std::atomic<int>>(0); // also when the test is over
    store->onOwned = [asked] { ++*asked; };
    platform::AppStore::Set(store);
    MyBilling& shop = MyBilling::GetInstance();
    const BillingItemPtr adOff = shop.GetItem(MyBilling::ITEM_AD_OFF);
    JThread buying([&] {
        shop.UpdateBillingItems(false);
        shop.LaunchPurchaseFlow(adOff);
    });
    buying.Start();
    WaitFor<BillingForm>(); // which says so
    Steps(60);
    Press('z');
    WaitFor([&] { return !buying.IsRunning() && IsOnTop<GameForm>(); });
    EXPECT_TRUE(adOff->CheckProvision());

    *asked = 0;
    platform::Headless::AnswerDialog(0);
    Receive("AB12");
    WaitFor<TitleForm>();
    WaitFor([&] { return *asked > 0; });
    EXPECT_TRUE(adOff->CheckProvision());
}

// The account's note is only a help.
TEST_F(MigrationFormTest, TheCodeIsThereBeforeTheAccountKnowsOfIt) {
    online->scripts["peltagame_migration.php"] = [this](const std::string& request) {
        const std::string url = ReadUrl(request.substr(request.find('/'), request.find(" HTTP")));
        // Only the report of the new code hangs until release; other requests to this script get
        // -99 at once.
        while (url.find("mode=start&pw=AB12") != url.npos && !release) {
            asked = true;
            std::this_thread::yield();
        }
        return "OK\n-99";
    };
    OpenOffice();
    Link();
    Send();
    WaitFor([this] { return asked.load(); });
    const double begin = platform::Clock::Seconds();
    // The game has to come back while the note's request still hangs, for release stays false
    // until the end. Yielding gives the workers their turn between frames.
    while (!IsOnTop<GameForm>()) {
        device.Frames(1, 0.001);
        std::this_thread::yield();
    }
    EXPECT_LT(platform::Clock::Seconds() - begin, 50) << "it waited for the note's time-out";
    EXPECT_TRUE(migration.IsMigrationStarted());
    release = true;
}

TEST_F(MigrationFormTest, AFailureLeavesTheGameAsItWas) {
    errors.Expect(u"the end of a screen's work");
    OpenOffice();
    SaveGame(u"Mine");
    // The records are what must stay the same. sent is a good reply, and leaving out its last byte
    // makes the damaged one.
    const Bytes records = RecordStore::ReadAllRecords({}, false), sent = TransferData::Read();
    const auto expectMessage = [&](const char* what) {
        WaitFor<SubForm>();
        EXPECT_EQ(RecordStore::ReadAllRecords({}, false), records) << what;
        EXPECT_FALSE(migration.IsMigrationStarted()) << what;
        // complete goes out when a game has arrived, so it must not be sent after a failure.
        EXPECT_EQ(online->Asked().find("complete"), std::string::npos) << what;
        Press('z');
        WaitFor<MigrationForm>();
        Press(platform::KeyEscape); // it can be left
        WaitFor<GameForm>();
    };
    kept.assign(sent.begin(), sent.end() - 1);
    Receive("AB12");
    expectMessage("a damaged reply");
    kept.assign(sent.begin(), sent.end());
    {
        // The reply is whole this time, so that the disk alone is the cause. full ends with the
        // braces, and what follows meets a normal disk.
        platform::FullDisk full;
        Receive("AB12");
        expectMessage("a full disk");
    }
    online->scripts["migration.php"] = [](auto&) { return "NG\n210\nno such code"; };
    Receive("AB12");
    expectMessage("a refusal");
    online->scripts["migration.php"] = [](auto&) { return "OK\n"; };
    Send();
    expectMessage("no code");
    online->client.host_ = u"";
    Send();
    expectMessage("no connection");
}

TEST_F(MigrationFormTest, TheGameEndsWhileTheServerThinks) {
    online->scripts["migration.php"] = [this](auto&) {
        asked = true;
        while (!release) {
            std::this_thread::yield();
        }
        return "OK";
    };
    Receive("AB12");
    WaitFor([&] { return asked.load(); });
    Look("transfer-waiting");
    IApplication::GetCurrentApp()->Terminate();
    // Runs the frames until the application has ended. release comes after that, so the end cannot
    // depend on the server's answer.
    while (Steps()) {
    }
    release = true;
}

// The server has the game by then, and gives it to nobody.
TEST_F(MigrationFormTest, WhoGoesBackMeanwhileKeepsTheGameHere) {
    online->scripts["migration.php"] = [this](const std::string& request) {
        asked = true;
        while (!release) {
            std::this_thread::yield();
        }
        // The answer is made after release, when the player is already back in the game. Its code
        // AB12 has to be taken back with mode=cancel although the screen that asked for it has
        // been left.
        return Answer(request);
    };
    OpenOffice();
    Send();
    WaitFor([&] { return asked.load(); });
    Press(platform::KeyEscape);
    WaitFor<GameForm>();
    release = true;
    std::string told;
    WaitFor([&] { return (told += online->Asked()).find("mode=cancel") != told.npos; });
    EXPECT_NE(told.find("pw=AB12"), std::string::npos) << told;
    EXPECT_FALSE(migration.IsMigrationStarted());
    EndWorkers();
}

// The three buttons are "code", "no" and "yes".
TEST_F(MigrationFormTest, AnAccountsGameIsFoundWithoutItsCode) {
    errors.Expect(u"the end of a screen's work");
    OpenOffice();
    Link();
    checked = "1059";
    const auto leaveMessage = [&] { // the server has no game
        WaitFor<SubForm>();
        Press('z');
        Press(platform::KeyEscape);
        WaitFor<GameForm>();
    };
    // None of these notes leads to the question with the three buttons. They are a lone number,
    // too few fields, too many, a number one short of the accepted 1000, and a word.
    for (const char* note : {"-99", "7,AB12", "7,AB12,1000,1", "7,AB12,999", "7,AB12,soon"}) {
        online->scripts["peltagame_migration.php"] = [note](auto&) { return std::string("OK\n") + note; };
        Receive("CD34"); // asks for the code at once
        leaveMessage();
    }
    online->scripts["peltagame_migration.php"] = [](auto&) { return "OK\n7,AB12,1000"; };
    const auto choose = [&](int button) {
        platform::Headless::AnswerDialog(button);
        Press(platform::KeyDown);
        Press('z');
    };
    Open();
    // Empties the list of requests, so that "no" can be shown to ask the server for nothing.
    online->Asked();
    choose(1);
    Steps(5);
    EXPECT_EQ(online->Asked(), "");
    EXPECT_NE(platform::Headless::Shown().back().find("1970/01/01"), std::string::npos);
    // choose goes one down itself, so the cursor has to be back at the top first.
    Press(platform::KeyUp);
    choose(2);
    // kept is empty here, so even the right code ends in a message.
    leaveMessage();
    EXPECT_EQ(online->Asked(), "migration.php?mode=read&pw=AB12");
}

// A screen that stands still while its game lies with the server.
class Standing : public MyFormBase {
public:
    Standing() : MyFormBase(1) {}
    bool Update() override {
        MyFormBase::Update();
        goesOn = MyMigration::GetInstance().Update(*this);
        return true;
    }
    void Draw(Graphics& g) override { MyMigration::GetInstance().Draw(g); }
    bool goesOn = true;
};

TEST_F(MigrationFormTest, TheGameStandsStillUntilItArrivesOrIsTakenBack) {
    const auto office = std::make_shared<Standing>();
    FormManager::GetInstance().Push(office);
    WaitFor<Standing>();
    EXPECT_TRUE(office->goesOn);
    migration.Start(u"AB12");
    Steps(5);
    EXPECT_FALSE(office->goesOn);

    Press(platform::KeyEscape);
    WaitFor<SubForm>();
    Press('z'); // "no" is chosen
    WaitFor<Standing>();
    EXPECT_EQ(online->Asked(), "");
    state = "-1";
    Press(platform::KeyEscape);
    WaitFor<SubForm>();
    Press(platform::KeyLeft);
    Press('z');
    WaitFor([&] { return !migration.IsMigrationStarted(); });
    EXPECT_EQ(online->Asked(), "migration.php?mode=cancel&pw=AB12");

    migration.Start(u"CD34");
    state = "1";
    // One request is expected from these 250 steps, so the state is not asked for in each frame.
    // The reply 1 does not end the migration, as the last check of the test shows.
    Steps(250); // more than ten seconds
    WaitFor<Standing>();
    EXPECT_EQ(online->Asked(), "migration.php?mode=state&pw=CD34");
    online->client.host_ = u"";
    Steps(250);
    WaitFor<Standing>(); // without a word
    EXPECT_TRUE(migration.IsMigrationStarted());
}

TEST_F(MigrationFormTest, ItsStateIsKept) {
    const auto words = [](const Bytes& data) {
        std::vector<int32_t> words;
        ByteArrayInputStream stream(data);
        while (stream.Available() >= 4) {
            words.push_back(StreamUtil::ReadInt(stream));
        }
        return words;
    };
    // The layout of a migration that has not begun, number by number. If this line has to change,
    // states stored earlier may no longer be read.
    EXPECT_EQ(words(migration.Write()), std::vector({5, 0, 0, 1, 3, 254, -1, 0, 2, 0, 3, 1, 0, 4, 0}));
    migration.Start(u"AB12");
    const Bytes started = migration.Write();
    // Loading nothing clears the state, so the next check for a started migration can be met only
    // by the stored bytes.
    migration.Load(std::nullopt);
    EXPECT_FALSE(migration.IsMigrationStarted());
    migration.Load(started);
    EXPECT_TRUE(migration.IsMigrationStarted());
    EXPECT_EQ(migration.Write(), started);
}

class MigrationLooks : public MigrationFormTest, public testing::WithParamInterface<StringView> {
protected:
    // GetParam is static in GoogleTest, so it can be called here although the base that offers it
    // is built after MigrationFormTest.
    MigrationLooks() : MigrationFormTest(GetParam()) {}
};

TEST_P(MigrationLooks, EveryPageIsDrawn) {
    const std::string language = Language::Japanese() ? "" : "-english";
    Open();
    Look("transfer" + language);
    Press('z');
    Steps(5);
    Look("transfer-send" + language);
    Press(platform::KeyEscape);
    Steps(5);
    Press(platform::KeyEscape);
    Steps(5);
    FormManager::GetInstance().Push(std::make_shared<Standing>());
    for (const int state : {0, 1}) {
        migration.Start(u"AB12CD34");
        migration.SetState(state);
        Steps(5);
        Look("transfer-state" + std::to_string(state) + language);
    }
}

INSTANTIATE_TEST_SUITE_P(Languages, MigrationLooks,
                         testing::Values(Language::PELTA_JAPANESE, Language::PELTA_ENGLISH), LanguageName);

} // namespace
} // namespace game
