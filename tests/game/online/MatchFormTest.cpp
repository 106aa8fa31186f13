// Other players' companies, with a server in the place of the maker's. With GAME_PICTURES set to a folder,
// people can look at the screens.
#include "game/online/MatchForm.h"

#include "framework/core/DataOutputStream.h"
#include "framework/storage/RecordStore.h"
#include "game/online/PeltaService.h"
#include "game/saves/Saves.h"
#include "game/screen/GameForm.h"
#include "game/sim/CompanyEvents.h"
#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "game/state/ScreenNumber.h"
#include "game/store/MyBilling.h"
#include "game/view/SubForm.h"
#include "tests/shared/Driver.h"
#include "tests/shared/Hex.h"
#include "tests/shared/StandIn.h"

namespace game {
namespace {

using namespace pelta;

// What the server's replies are made of.
std::string Int(int32_t value) {
    // The highest byte goes first: 510 becomes 00 00 01 FE. Shifting the unsigned copy keeps -1 as
    // four bytes FF, which the replies use as the length of something that is not there.
    const uint32_t bits = uint32_t(value);
    return {char(bits >> 24), char(bits >> 16), char(bits >> 8), char(bits)};
}
std::string Block(const std::string& bytes) {
    return Int(int32_t(bytes.size())) + bytes;
}
std::string Block(std::span<const uint8_t> bytes) {
    // The zero byte is counted too: two bytes of data get the length 3, and an empty span gets the
    // length 1.
    return Block(std::string(1, '\0') + std::string(bytes.begin(), bytes.end())); // not compressed
}

// Answer reads found, ranking, entries and game when a request arrives, so a test fills them
// before the form or job asks. AddPlayer feeds both found and entries, since a list is fetched in
// two steps: a search for the numbers, then the rows that belong to them.
class MatchFormTest : public Driver {
protected:
    MatchFormTest() {

        OpenTitle();
        Language::SetLanguagePack(String(Language::PELTA_JAPANESE), std::nullopt, true);
        online.scripts["login.php"] = [](auto&) { return "OK\n254\n1700000000000\n7\n1000\n1"; };
        online.scripts["gamedata.php"] = [this](const std::string& request) { return Answer(request); };
        online.client.login_ = true;
        PeltaService::GetInstance().Init(254, u"", ToUtf16(online.server.url), std::nullopt,
                                         PeltaBase::NETLEVEL_LOW);
    }

    // A player of the list, who has as many visitors as the number says.
    void AddPlayer(int32_t id, const std::string& company, const std::string& name,
                   const std::string& progress, std::span<const uint8_t> picture = {}) {
        found += Block(Int(id) + Int(1) + Block(std::to_string(id)) + Block("1") + Block("0"));
        // These are six pairs of a column and its value. Answer writes the 6 in front of them, so
        // a pair added here has to be counted there.
        entries[id] = Block("v1") + Block(std::to_string(id)) + Block("s0") + Block(company) + Block("s1") +
                      Block(progress) + Block("d0") + Block(picture) + Block("country") + Block("JP") +
                      Block("t_user.name") + Block(name);
    }
    static std::string Place(int32_t rank, const std::string& company, const std::string& name,
                             int32_t visitors) {
        // A missing name is the length -1 with no bytes after it, which differs from an empty text
        // of length 0.
        return Int(rank) + Int(1) + Int(rank) + Block(std::to_string(rank)) + Block("1") +
               Block(std::to_string(visitors)) + (name.empty() ? Int(-1) : Block(name)) + Block(company);
    }

    std::shared_ptr<MatchForm> Open(MatchForm::Type type = MatchForm::TYPE_MATCHING) {
        auto screen = std::make_shared<MatchForm>(type);
        FormManager::GetInstance().Push(screen);
        Steps(3);
        Wait();
        return screen;
    }
    // Until no worker runs.
    void Wait() {
        WaitFor([] { return !IsWaiting(); });
        Steps(5);
    }
    // The label reads 中止 while a worker runs. A message on top of the form counts as not waiting,
    // so Wait also comes back after a failure.
    static bool IsWaiting() {
        return IsOnTop<MatchForm>() &&
               FormManager::GetInstance().GetTopForm()->GetRightSoftLabel() == u"中止";
    }
    void Refresh() {
        Tap(65, Below);
        Wait();
    }

    static constexpr int Below = 226; // the commands, over the title and, a little lower, over the office
    static constexpr int32_t Self = 1000;
    // The job alone, as a screen has it done. Answers what the player is told of a failure.
    std::optional<String> Run(MatchJob& job) {
        ScreenWork work;
        work.Start([&job]() -> ScreenWork::Rest {
            job.Run();
            return {};
        });
        WaitFor([&] { return !work.IsRunning(); });
        return work.Finish();
    }
    std::string Answer(const std::string& request) {
        // Decoding first lets the conditions below, and the tests through asked, compare plain
        // text such as value=v0,7.
        const std::string url = ReadUrl(request.substr(0, request.find(" HTTP")));
        const std::string query = ToUtf8(URLDecoder::Decode(ToUtf16(url)));
        asked += query + "\n";
        if (query.find("mode=search") != query.npos) {
            return "OK\n" + found;
        }
        if (query.find("mode=rank") != query.npos) {
            return "OK\n" + ranking;
        }
        if (query.find("mode=set,get") != query.npos) {
            // This has the form of a row below, filled in for player 10 with the single column d1,
            // so the tests that visit use that number.
            return "OK\n" + Block(Int(510) + Int(10) + Int(1) + Int(1) + Block("d1") + game);
        }
        std::string rows;
        for (const auto& [id, columns] : entries) {
            // The numbers are looked for in the raw request, not in the decoded query: player 10
            // is the eight bytes 00 00 00 0A 00 00 00 01. The map gives the rows in order of their
            // numbers, whatever order was asked for.
            if (request.find(Int(id) + Int(1)) != request.npos) {
                rows += Block(Int(500 + id) + Int(id) + Int(1) + Int(6) + columns);
            }
        }
        return "OK\n" + rows;
    }

    std::string asked; // of the table
    std::string found, ranking;
    std::map<int32_t, std::string> entries;
    std::string game; // of whoever is visited
    StandIn online;
};

// The server counts the visit. What happens in the visited game leaves no trace in the player's own.
TEST_F(MatchFormTest, AVisitCostsTheOwnGameNothing) {
    OpenOffice("Mari");
    CompanyState::Shikin = 777'777;
    Saves::Store(Saves::MANUAL);
    // The game just stored becomes the one to visit. The own game that follows has 1000 in its
    // manual record and 2000 in memory, so the checks can tell the three apart by their money.
    game = Block(std::span<const uint8_t>(RecordStore::ReadRecord(0, Saves::MANUAL)));
    CompanyState::KaishaName = u"Pico";
    CompanyState::Shikin = 1000;
    Saves::Store(Saves::MANUAL);
    const Bytes manual = RecordStore::ReadRecord(0, Saves::MANUAL);
    CompanyState::Shikin = 2000; // earned since

    AddPlayer(10, "Mari", "Mari", "1,2,3,4");
    Open();
    Refresh();
    Press(platform::KeyDown);
    Press('z');
    Wait();
    Steps(10);
    EXPECT_EQ(CompanyState::KaishaName, u"Mari\b");
    Look("match-visit");
    EXPECT_FALSE(MyBilling::GetInstance().CheckPlayingGame()) << "tickets would be lost";
    // By now the visit has put the own running game, with its 2000, into the automatic record, and
    // the load at the end relies on that.
    const Bytes automatic = RecordStore::ReadRecord(0, Saves::AUTOMATIC);
    const int32_t richest = Saves::KirokuSuzi[1];
    for (const int32_t day = ClockState::TimeDay; ClockState::TimeDay == day;) {
        Steps();
        if (FlowState::ModeForm != 0) {
            Press('z');
        }
    }
    LeaveTalks();
    // The end of the visited game and a save are both tried, since either could write to the
    // records.
    CompanyEvents::EndGame();
    LeaveTalks();
    Saves::GameSave();
    Steps(3);
    Look("match-save");
    EXPECT_EQ(FlowState::ModeCaption, MessageNumber::Visiting);
    EXPECT_EQ(RecordStore::ReadRecord(0, Saves::MANUAL), manual);
    EXPECT_EQ(RecordStore::ReadRecord(0, Saves::AUTOMATIC), automatic);
    EXPECT_EQ(Saves::KirokuSuzi[1], richest);
    EXPECT_EQ(Saves::KirokuHoukouPoint, 0);

    ASSERT_TRUE(Saves::GameLoad(Saves::AUTOMATIC));
    EXPECT_EQ(CompanyState::KaishaName, u"Pico");
    EXPECT_EQ(CompanyState::Shikin, 2000);
    // Loading the own game has ended the visit, so storing works again: the manual record now gets
    // 2000 in place of 1000.
    Saves::Store(Saves::MANUAL);
    EXPECT_NE(RecordStore::ReadRecord(0, Saves::MANUAL), manual);
}

TEST_F(MatchFormTest, ListsPlayersAndTheMostVisited) {
    device.Painted = true;
    Steps();
    AddPlayer(10, "ゆのはな旅館", "さくら", "1,2,3,45000000", device.Picture()->EncodePng());
    AddPlayer(11, "Grand Hotel", "Maximilian", "19,11,3,9999999990000");
    std::string top;
    for (int32_t place = 1; place <= 7; ++place) {
        // Places 2 and 3 share rank 2, so the ranks run 1, 2, 2, 4, 5, 6, 7, and the fourth
        // company has no name. The visitors fall from 9998 to 9992.
        top += Place(place == 3 ? 2 : place, "ゆのはな旅館", place == 4 ? "" : "さくら", 9999 - place);
    }
    ranking = Block(Int(7) + top) + Block(Int(1) + Place(123, "Pico", "Mari", 1234));
    Open();
    Press('z'); // there is nobody yet
    EXPECT_FALSE(IsWaiting());
    Refresh();
    Look("match");
    Tap(175, Below);
    Steps(2);
    Wait();
    Look("match-ranking");
    // The ranking is a second MatchForm above the list, so it takes two escapes to reach the
    // title.
    Press(platform::KeyEscape);
    Steps(3);
    EXPECT_TRUE(IsOnTop<MatchForm>());
    Press(platform::KeyEscape);
    Steps(3);
    EXPECT_TRUE(IsOnTop<TitleForm>());
}

TEST_F(MatchFormTest, LeavesOutTheOwnAndDamagedEntries) {
    AddPlayer(Self, "Pico", "Mari", "1,2,3,4");
    MatchJob alone{MatchJob::THTYPE_MATCHING, 7};
    EXPECT_EQ(Run(alone), std::nullopt);
    EXPECT_TRUE(alone.userList.empty());
    AddPlayer(10, "A", "Ann", "1,2,3,4");
    AddPlayer(11, "B", "Bo", "soon");
    // Neither a word in place of the numbers nor two bytes that are no picture may spoil the list:
    // the job reports no failure, and Ann alone is left.
    AddPlayer(12, "C", "Cy", "1,2,3,4", FromHex("01 02"));
    MatchJob job{MatchJob::THTYPE_MATCHING, 7};
    ASSERT_EQ(Run(job), std::nullopt);
    // For the 7 given to the job, the search goes five to either side, from 2 to 12.
    EXPECT_NE(asked.find("&value=v0,7&low=2&high=12&"), asked.npos) << asked;
    ASSERT_EQ(job.userList.size(), 1u);
    EXPECT_EQ(job.userList[0].name, u"Ann\b");
    EXPECT_EQ(job.userList[0].money, 4);

    game = Int(-1); // there is none
    MatchJob visit{MatchJob::THTYPE_DOWNLOAD, 7, job.userList[0]};
    EXPECT_EQ(Run(visit), u"エラーが発生しました") << "the connection is all right";
}

TEST_F(MatchFormTest, PublishesTheOwnEntryOnce) {
    OpenOffice();
    Saves::Store(Saves::MANUAL);
    // One byte is enough for something to be waiting. A refused request must keep it for the next
    // try, and an accepted one must clear it, or it would be sent again.
    MatchForm::upload = Bytes{1};
    online.scripts["gamedata.php"] = [](auto&) { return "NG\n7\nclosed"; };
    Open();
    Refresh();
    Press('z');
    Steps(5);
    EXPECT_TRUE(MatchForm::upload);
    online.scripts["gamedata.php"] = [this](const std::string& request) { return Answer(request); };
    Refresh();
    EXPECT_NE(asked.find("mode=set"), asked.npos);
    EXPECT_FALSE(MatchForm::upload);
}

TEST_F(MatchFormTest, TellsWhatWentWrong) {
    AddPlayer(10, "A", "Ann", "1,2,3,4");
    Open();
    Refresh();
    for (const bool answers : {true, false}) {
        if (answers) {
            online.scripts["gamedata.php"] = [](auto&) { return "NG\n7\nclosed"; };
        } else {
            Config::INTERNET = false;
        }
        Refresh();
        EXPECT_TRUE(IsOnTop<SubForm>());
        Look(answers ? "match-refused" : "match-offline");
        Press('z');
        Steps(5);
        ASSERT_TRUE(IsOnTop<MatchForm>());

        Tap(175, Below); // the ranking has nothing to show, and goes
        Steps(3);
        Wait();
        EXPECT_TRUE(IsOnTop<SubForm>());
        Press('z');
        Steps(5);
        ASSERT_TRUE(IsOnTop<MatchForm>());
        // The title and the list are left; a ranking that had stayed would make it three.
        EXPECT_EQ(FormManager::GetInstance().GetFormsNum(), 2);
    }
}

// The window can be closed while the server still thinks.
TEST_F(MatchFormTest, EndsWithoutTheServersAnswer) {
    struct Server {
        std::atomic<bool> reached = false, ended = false;
    };
    const auto thinking = std::make_shared<Server>(); // until after the test
    online.scripts["gamedata.php"] = [thinking](auto&) {
        for (thinking->reached = true; !thinking->ended;) {
            std::this_thread::yield();
        }
        return "OK";
    };
    FormManager::GetInstance().Push(std::make_shared<MatchForm>(MatchForm::TYPE_RANKING));
    WaitFor([&] { return thinking->reached.load(); });
    IApplication::GetCurrentApp()->Terminate();
    // Steps answers false once the application has ended. The server is let go only afterwards, so
    // the end cannot have waited for its reply.
    EXPECT_FALSE(Steps(10));
    thinking->ended = true;
}

} // namespace
} // namespace game
