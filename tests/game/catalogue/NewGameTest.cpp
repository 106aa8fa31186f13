/*
 * Checks the state in which a new game begins. NewGamePara fills the tables and opens the company
 * in one go; MakeCatalogue and OpenCompany do it in two steps, so that a test can change rows in
 * between. The results are static fields, read here through the inherited state classes, and they
 * outlast a test, so the tests that look at them start a game of their own first. One test works
 * on text instead: it compares the fields declared in the state headers with the words of
 * StartState.cpp and needs the source folder at run time.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <set>
#include <sstream>

#include "game/catalogue/NewGame.h"
#include "game/sim/Ability.h"
#include "game/sim/Chance.h"
#include "game/state/ClockState.h"
#include "game/state/EventState.h"
#include "tests/shared/SourceFolder.h"
#include "tests/shared/Speak.h"

namespace game {
namespace {

// The fixture is built anew for each test, so Japanese is spoken again even after a test that has
// changed to English.
class NewGameTest : public testing::Test, protected NewGame, protected ClockState, protected EventState {
protected:
    NewGameTest() { pelta::Speak(u"ja-JP"); }
};

TEST_F(NewGameTest, OpensWithThreePeopleAndALittleOfEverything) {
    NewGamePara();
    // A desk holds the row of its person in the staff tables, or -1 if nobody sits there.
    EXPECT_EQ(SyainName[DeskSyain[0]], u"社長太郎");
    EXPECT_EQ(SyainJobType[DeskSyain[1]], Job::Programmer);
    EXPECT_EQ(SyainJobType[DeskSyain[3]], Job::Writer);
    EXPECT_EQ(DeskSyain[2], -1);
    EXPECT_NE(HumanSyain[VisitorHuman[0]], HumanSyain[VisitorHuman[1]]);
    EXPECT_EQ(Shikin, 5000);
    EXPECT_EQ(KaishaData, 10);
    // Items are known by a number that needn't be their row; the PointIndex table leads from the
    // one to the other, here from item 6 to its row.
    EXPECT_EQ(ItemName[ItemPointIndex[6]], u"リポタンD2048");
    EXPECT_EQ(ItemHave[ItemPointIndex[6]], 1);

    EXPECT_EQ(HardEnabled[HardPointIndex[0]], MarketStage::OnSale);
    EXPECT_EQ(HardEnabled[HardPointIndex[1]], MarketStage::OnSale);
    EXPECT_NE(HardEnabled[HardPointIndex[8]], MarketStage::OnSale) << "it comes years later";
    // Both consoles are on sale, but the company owns the licence for the first alone.
    EXPECT_EQ(HardLicenseHave[HardPointIndex[0]], 1);
    EXPECT_EQ(HardLicenseHave[HardPointIndex[1]], 0);
}

// Somebody dear is better than nobody, and of those the cheapest; and where nobody comes, the game begins.
TEST_F(NewGameTest, HiresTheCheapestWhereAllAreDear) {
    // Applies the change to the regular programmers between the two steps: earlier, MakeCatalogue
    // would fill the tables over it, and later, OpenCompany would have hired already.
    const auto begin = [](const std::function<void(int32_t programmer)>& change) {
        MakeCatalogue();
        for (int32_t syain = 0; syain < SyainMax; ++syain) {
            if (SyainSyurui[syain] == Staffer::Regular && SyainJobType[syain] == Job::Programmer) {
                change(syain);
            }
        }
        OpenCompany();
    };
    // Two different people are made the cheapest in turn, so that hiring simply the first
    // programmer in the table can't pass both times.
    for (const int32_t cheapest : {2, 5}) { // by the person's number
        begin([=](int32_t syain) {
            // The one to be hired costs 450 and the other programmers 451, so a difference of 1
            // decides.
            SyainKeiyaku[syain] = SyainPoint[syain] == cheapest ? 450 : 451;
            SyainBosyuPoint[syain] = 0;
        });
        EXPECT_EQ(SyainPoint[DeskSyain[1]], cheapest);
        EXPECT_EQ(SyainJobType[DeskSyain[3]], Job::Writer);
    }
    // With 1 here instead of 0 no programmer can be hired at the opening. The writer then moves up
    // to desk 1, and desk 3 stays empty.
    begin([](int32_t syain) { SyainBosyuPoint[syain] = 1; });
    EXPECT_EQ(SyainJobType[DeskSyain[1]], Job::Writer) << "alone with the president";
    EXPECT_EQ(DeskSyain[3], -1);
}

TEST_F(NewGameTest, FindsRowsByTheirNumbers) {
    NewGamePara();
    EXPECT_EQ(ZyanruName[ZyanruPointIndex[18]], u"ｼﾐｭﾚｰｼｮﾝRPG");
    EXPECT_EQ(SyainName[SyainPointIndex[90]], u"フクメンＹ");
    EXPECT_EQ(HardName[HardPointIndex[MyHardPoint]], u"自社ﾊｰﾄﾞ予約");
    EXPECT_EQ(NaiyoName[NaiyoPointIndex[20]], u"漫画家 ");
    EXPECT_EQ(KumiZyanruNaiyo[1][0], 5); // a simulation about sports
    EXPECT_EQ(KumiZyanruNaiyo[15][2], 5);
    EXPECT_EQ(KumiZyanruNaiyo[16][2], 0);
}

TEST_F(NewGameTest, ForgetsWhatWasPlayedBefore) {
    // The same seed is set before both starts, so what is drawn by chance comes out alike and the
    // furniture and people can be compared.
    Chance::Rnd = pelta::JRandom(7);
    NewGamePara();
    const auto office = ObjecEnabled;
    const auto people = HumanSyain;

    // From here a played game is imitated, with changes to money, date, names, staff, items and
    // genres. Each must be gone after the second start.
    Shikin = -300;
    TimeDay = 700;
    KaishaName = u"倒産物産";
    KaishaOffice = 2;
    EventCall[14] = 1;
    GameMax = 1;
    GameTitle[0] = u"最後の一本";
    HanbaiGame[0] = 0;
    HardName[HardPointIndex[MyHardPoint]] = u"夢の箱";
    SyainPara[1][0] = 999;
    ItemHave[0] = 1;
    ZyanruEnabled[0] = 2;
    // Counted before a rival is added, so a start that only appended its rows to the old ones
    // would show as a higher number.
    const int32_t rivals = TaisyoCorpMax;
    AddTaisyoCorp(u"最後の一本", u"倒産物産");
    Chance::Rnd = pelta::JRandom(7);
    NewGamePara();

    EXPECT_EQ(Shikin, 5000);
    EXPECT_EQ(TimeDay, 12);
    EXPECT_EQ(KaishaName, u"ピコピコ物産");
    EXPECT_EQ(KaishaOffice, 0);
    EXPECT_EQ(EventCall[14], 0);
    EXPECT_EQ(GameTitle[0], u"");
    EXPECT_EQ(HanbaiGame[0], -1);
    EXPECT_EQ(HardName[HardPointIndex[MyHardPoint]], u"自社ﾊｰﾄﾞ予約");
    EXPECT_EQ(SyainPara[1][0], 3);
    EXPECT_EQ(ItemHave[0], 0);
    EXPECT_EQ(ZyanruEnabled[0], 1);
    EXPECT_EQ(TaisyoCorpMax, rivals);
    EXPECT_EQ(ObjecEnabled, office);
    EXPECT_EQ(HumanSyain, people);
}

// The words of a source file without its comments, each of the given signs standing apart.
std::vector<std::string> Words(const std::filesystem::path& path, std::string_view apart) {
    // A file that can't be opened gives no words and no error.
    std::ifstream file(path);
    std::vector<std::string> words;
    for (std::string line; std::getline(file, line);) {
        std::string spaced;
        // Without "//" find gives npos, and substr then takes the whole line.
        for (const char sign : line.substr(0, line.find("//"))) {
            // Signs in apart get a blank on both sides: with "{=;" the text "Shikin=5;" becomes
            // the words Shikin, =, 5 and ;.
            spaced += apart.find(sign) == apart.npos ? std::string(1, sign) : std::string{' ', sign, ' '};
        }
        std::istringstream text(spaced);
        words.insert(words.end(), std::istream_iterator<std::string>(text), {});
    }
    return words;
}

// A field that isn't put back would carry one game into the next.
TEST_F(NewGameTest, PutsEveryFieldOfTheStateBack) {
    // These headers hold what isn't part of a single game, so a new start needn't put their fields
    // back.
    const std::set<std::string> outlastAGame{"FlowState.h", "CursorState.h", "KeyState.h", "RecordState.h",
                                             "DebugState.h"};
    const auto game = pelta::SourceFolder(__FILE__) / "../../../game";
    // Brackets, commas and semicolons are split off, so a field's name is a word of its own even
    // inside a list of arguments.
    const std::vector<std::string> words = Words(game / "catalogue/StartState.cpp", "(),;");
    const std::set<std::string> kept(words.begin(), words.end());
    int32_t fields = 0;
    for (const auto& file : std::filesystem::directory_iterator(game / "state")) {
        const std::string header = file.path().filename();
        if (!header.ends_with("State.h") || outlastAGame.contains(header)) {
            continue;
        }
        bool declares = false;
        std::string before;
        for (const std::string& word : Words(file.path(), "{=;")) {
            // True from the word "inline" up to the next semicolon, that is, within one
            // declaration.
            declares = word == "inline" || (declares && word != ";");
            // The name is the word before the brace or equals sign: in "inline int32_t Shikin =
            // 0;" before holds Shikin when "=" comes up. A field thus counts if it has an
            // initializer.
            if (declares && (word == "{" || word == "=")) {
                EXPECT_TRUE(kept.contains(before)) << "StartState.cpp lacks " << before << " of " << header;
                ++fields;
            }
            before = word;
        }
    }
    // Without this the test would also pass if no header or no declaration had been recognized.
    EXPECT_GT(fields, 0);
}

TEST_F(NewGameTest, SpeaksTheLanguageOfTheMoment) {
    NewGamePara();
    // Taken before the second start fills the table anew in English.
    const pelta::String japanese = ZyanruName[ZyanruPointIndex[17]];
    pelta::Speak(u"en-US");
    pelta::Language::SetTextTable({{u"教育", u"Education"}});
    NewGamePara();
    EXPECT_EQ(japanese, u"教育");
    EXPECT_EQ(ZyanruName[ZyanruPointIndex[17]], u"Education");
}

} // namespace
} // namespace game
