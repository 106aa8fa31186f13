/*
 * Takes the running game through its saved form and back, and checks what survives, what is
 * refused and what counts as a change. The game's state is shared by all tests here:
 * GameBlock::Write turns it into bytes, and GameBlock::Read puts bytes back over it or throws.
 * Some tests go the longer way through RecordStore and Saves, as a player's load does. The order
 * of steps matters: a value found after a Read proves something if it was different just before.
 */
#include <fstream>
#include <iterator>

#include "framework/core/JString.h"
#include "framework/core/PeltaException.h"
#include "framework/storage/RecordStore.h"
#include "game/media/Pictures.h"
#include "game/office/Activity.h"
#include "game/saves/GameBlock.h"
#include "game/saves/SaveStore.h"
#include "game/saves/Saves.h"
#include "game/sim/ConsoleMarket.h"
#include "game/state/PeopleState.h"
#include "tests/game/play/PlayTest.h"
#include "tests/shared/ErrorsFail.h"
#include "tests/shared/Mishaps.h"
#include "tests/shared/SourceFolder.h"

namespace game {
namespace {

using namespace pelta;

class SavedGameTest : public PlayTest {
protected:
    static void PlayWeeks(Player& player, int32_t weeks) {
        for (; weeks > 0; --weeks) {
            player.PlayWeek();
        }
    }
};

// What the first version of the game saved in a company's fourteenth year. Players have such saves: whatever
// is changed, this one has to be understood, and the file stays as it is.
Bytes FirstVersionsSave() {
    std::ifstream file(SourceFolder(__FILE__) / "company.save", std::ios::binary);
    return {std::istreambuf_iterator(file), {}};
}

// The loaded game is listed as names and compared with Known as one text. A catalogue row that has
// moved gives another name for the same saved number, so it shows even where the load succeeds.
TEST_F(SavedGameTest, OfTheFirstVersionIsUnderstood) {
    static constexpr std::string_view Known = R"(社長太郎 ｼﾅﾘｵﾗｲﾀｰ
森田かずお ﾌﾟﾛﾃﾞｭｰｻ
宮沢はやと ﾌﾟﾛﾃﾞｭｰｻ
大堂ﾄﾞﾙﾘﾝ子 ｻｳﾝﾄﾞｸﾘｴｲﾀ
加藤三木助 ﾌﾟﾛﾃﾞｭｰｻ
桂こじろう ﾌﾟﾛｸﾞﾗﾏ
モフリン子 ﾌﾟﾛﾃﾞｭｰｻ
梶山奈保 ﾌﾟﾛﾃﾞｭｰｻ
秋みかん ﾊｰﾄﾞｴﾝｼﾞﾆｱ
ﾊﾟｿｺﾝｹﾞｰﾑ
ﾌﾟﾚｽﾃｰﾀｽ
ｾﾀｶﾞﾔﾀｰﾝ
ﾌﾟﾚﾃﾞｨｱﾝ
ﾗﾎﾞﾘｭｰｼｭﾝ
ｹﾞｰﾑﾎﾞｰﾔ
ﾜｰﾙﾄﾞｽｵﾝ
ﾌﾟﾚｽﾎﾟｹｯﾄ
自社ハード1
ゲーム 第47作 自社ハード1 ｱｸｼｮﾝｹﾞｰﾑ 忍者
自社ハード1 ﾊﾟｽﾞﾙ ﾘﾊﾞｰｼ
アニメの効果音
映画音楽
ツール開発
転職の教科書
)";
    static constexpr std::string_view Hint = "Players' saves break too. Has a row of game/catalogue moved, "
                                             "or a field of GameBlock? The comment above "
                                             "each says where new ones go.";
    RecordStore::WriteRecord(0, Saves::MANUAL, FirstVersionsSave());
    ASSERT_TRUE(Saves::GameLoad(Saves::MANUAL)) << Hint;
    std::string found;
    // One call makes one line: a space follows each name, and the last space becomes the line end.
    // A call needs at least one name, or it would overwrite the end of the line before.
    const auto note = [&found](const auto&... names) {
        ((found += ToUtf8(names) + " "), ...);
        found.back() = '\n';
    };
    for (int32_t seat = 0; seat < KaishaZisyaMax; ++seat) {
        note(SyainName[ZisyaSyain[seat]], JobTypeName[SyainJobType[ZisyaSyain[seat]]]);
    }
    for (int32_t console = 0; console < HardMax; ++console) {
        if (HardEnabled[console] == MarketStage::OnSale) {
            note(HardName[console]);
        }
    }
    for (const int32_t game : HanbaiGame) {
        if (game >= 0 && game != OwnConsole) {
            note(GameTitle[game], HardName[GameHard[game]], ZyanruName[GameZyanru[game]],
                 NaiyoName[GameNaiyo[game]]);
        }
    }
    note(HardName[KikakuHard], ZyanruName[KikakuZyanru], NaiyoName[KikakuNaiyo]);
    for (int32_t offer = 0; offer < ZyuchuEnabled.Length; ++offer) {
        if (ZyuchuEnabled[offer] != JobOffer::None) {
            note(AnkenName[ZyuchuAnken[offer]]);
        }
    }
    for (int32_t item = 0; item < ItemMax; ++item) {
        if (ItemHave[item] > 0) {
            note(ItemName[item]);
        }
    }
    EXPECT_TRUE(found == Known) << found << Hint;

    const ErrorsFail errors;
    Player player(Player::Able);
    PlayWeeks(player, 12);
}

// Two calls that start from equal games must give equal lists, so a field that the save lacks
// shows as soon as it changes what happens in these eight weeks.
std::vector<Bytes> PlayOn() {
    Chance::Rnd.SetSeed(7); // a save has none
    Player player(Player::Able);
    std::vector<Bytes> weeks(8);
    for (Bytes& week : weeks) {
        player.PlayWeek();
        week = GameBlock::Write();
    }
    return weeks;
}

// The game is saved again and again while it goes on; then each save is loaded.
TEST_F(SavedGameTest, GoesOnAsIfItHadNeverBeenLeft) {
    struct Save {
        Bytes Record;
        std::vector<Bytes> Weeks; // after it
    };
    std::vector<Save> saves(30);
    for (size_t i = 0; i < saves.size(); ++i) {
        Player player(Player::Able);
        PlayWeeks(player, 13);
        // Moves the moment of saving about: 37 * i % 140 is 0, 37, 74, 111 and then 8 for the
        // fifth save. After that many frames the loop still goes on until the player is quiet.
        for (size_t frame = 0; frame < 37 * i % 140 || !Player::IsQuiet(); ++frame) {
            player.Frame();
        }
        Saves::Store(Saves::MANUAL);
        saves[i].Record = RecordStore::ReadRecord(0, Saves::MANUAL);
        // Played on in the same running game, so the next round begins eight weeks further: thirty
        // rounds of 13 and 8 weeks cover at least 630.
        saves[i].Weeks = PlayOn();
    }
    // Loading begins after the last round. The running game has then moved on from every save, and
    // a field that the load left alone would keep a value of another time.
    for (const Save& save : saves) {
        RecordStore::WriteRecord(0, Saves::MANUAL, save.Record);
        ASSERT_TRUE(Saves::GameLoad(Saves::MANUAL));
        const int32_t day = TimeDay;
        EXPECT_TRUE(PlayOn() == save.Weeks) << "saved in week " << day;
    }
}

TEST_F(SavedGameTest, IsPlayedOnWhileTheDiskIsFull) {
    Player player(Player::Able);
    {
        const platform::FullDisk full;
        Saves::GameSave();
        EXPECT_EQ(ModeCaption, MessageNumber::SaveRefused);
        Saves::AutoSave();
        Saves::AutoSave();
        EXPECT_EQ(std::ranges::count(MessageText, u"ｵｰﾄｾｰﾌﾞできませんでした"), 1) << "it's said once";
        const int32_t day = TimeDay;
        player.PlayWeek();
        EXPECT_EQ(TimeDay, day + 1);
        EXPECT_FALSE(Saves::GameLoad(Saves::AUTOMATIC));
    }
    // With room on the disk again, the week has to save by itself: no AutoSave is called before
    // the load.
    player.PlayWeek();
    EXPECT_TRUE(Saves::GameLoad(Saves::AUTOMATIC));
}

TEST_F(SavedGameTest, KeepsTheTitleOfAGameThatWaitsForItsRelease) {
    Player player(Player::Able);
    while (ProjectState::KikakuMode != 2) {
        player.Frame();
    }
    String& title = GameState::GameTitle[0];
    title = u"星のぼうけん";
    const Bytes save = GameBlock::Write();
    title = u"another game's";
    GameBlock::Read(save, NewGamePara);
    EXPECT_EQ(title, u"星のぼうけん");

    const Bytes text = StringEx::GetBytes(title);
    // The two bytes before the text hold its length. With the text at byte 500, the Read below
    // gets bytes 0 to 497, with neither length nor title.
    const auto begin = std::ranges::search(save, text).begin() - 2; // its length
    // No check follows, as an exception from Read would fail the test.
    GameBlock::Read(std::span(save.begin(), begin), NewGamePara);   // saved before there was a title
}

TEST_F(SavedGameTest, KeepsPairingsThatTheFirstVersionDidNotHave) {
    ++ZyanruMax; // as where the catalogue has one more of each
    ++NaiyoMax;
    // Taken after the counts were raised, so these lie in the new last row and the new last
    // column. Their values differ, so that a mix-up would show.
    int8_t &genres = KumiKakoZyanruNaiyo[ZyanruMax - 1][0], &contents = KumiKakoZyanruNaiyo[0][NaiyoMax - 1];
    genres = 3;
    contents = 2;
    const Bytes save = GameBlock::Write();
    genres = contents = 0;
    GameBlock::Read(save, NewGamePara);
    EXPECT_EQ(genres, 3);
    EXPECT_EQ(contents, 2);
}

// A row that the catalogue has got since the game was saved.
TEST_F(SavedGameTest, KnowsWhatIsNewInTheCatalogue) {
    const int32_t genre = ZyanruMax - 1, content = NaiyoMax - 1, console = HardPointIndex[22];
    const auto found = [&] {
        return std::vector{
            ZyanruEnabled[genre], ZyanruNinkiNow[genre], NaiyoEnabled[content], NaiyoNinkiNow[content],
            HardEnabled[console], HardNinki[console],    HardSyukka[console],   SyainMax};
    };
    const std::vector<int32_t> start = found();
    // Zeros, and one employee fewer below, make a save as if these rows had not been there. After
    // Read they must have the values of a new game instead.
    for (int32_t* field :
         {&ZyanruEnabled[genre], &ZyanruNinkiNow[genre], &NaiyoEnabled[content], &NaiyoNinkiNow[content],
          &HardEnabled[console], &HardNinki[console], &HardSyukka[console]}) {
        *field = 0;
    }
    --SyainMax;
    const Bytes save = GameBlock::Write();
    GameBlock::Read(save, NewGamePara);
    EXPECT_EQ(found(), start);

    // Its time has passed: it neither comes any more nor stays for ever.
    HardEndDay[console] = 3;
    // Due in week 4 but ended in week 3, the console must not be announced. If it's on sale
    // already, as below, the same dates have to end it.
    TimeDay = HardYoteiDay[console] = 4;
    ConsoleMarket::StepWeek();
    EXPECT_EQ(EventState::EventMax, 0);
    HardEnabled[console] = MarketStage::OnSale;
    ConsoleMarket::EndConsoles();
    EXPECT_EQ(HardEnabled[console], MarketStage::Ended);
}

// Each step of such a game would fail, or somebody would keep all others from going on.
TEST_F(SavedGameTest, RefusesNumbersThatBringTheGameToAStandstill) {
    const int32_t visitor = PeopleState::VisitorHuman[0], employee = SyainHuman[ZisyaSyain[1]];
    // Each case is a live field and one wrong value for it. Several are just past a limit, as
    // BosyuMax for an index or FinishedGame + 1 for a mode; others are near the ends of int32_t,
    // where further counting could overflow. HumanMax set to the employee's own number makes
    // employee - 1 the last one counted, which leaves that person out.
    const struct {
        int32_t& Field;
        int32_t Forged;
    } cases[] = {{ZisyaSyain[1], 96},
                 {KikakuHard, 30},
                 {ZisyaSyain[1], -1}, // who sits there is in the office
                 {ChairMainObjec[1], -1},
                 {SyainHuman[0], -1},
                 {HanbaiGame[2], 1000},
                 {HanbaiGame[2], 32},
                 {PeopleState::HumanZisya[0], 1},
                 {PeopleState::HumanObjec[0], -1},
                 {PeopleState::HumanDegree[0], 1000},
                 {PeopleState::HumanFaceG[0], Pictures::imgFace.Length},
                 {PeopleState::HumanFaceG[0], Pictures::OddNumbers + 2},
                 {PeopleState::HumanMax, employee},
                 {PeopleState::HumanMeetMode[visitor], Errand::Ask},
                 {PeopleState::HumanMeetMode[visitor], Errand::Talk},
                 {PeopleState::HumanMode[visitor], Activity::Interviews},
                 {PeopleState::HumanNowPoint[employee], 50},
                 {PeopleState::HumanStop[employee], 2},
                 {KikakuMode, Project::FinishedGame + 1},
                 {BosyuKetteiIndex, BosyuMax},
                 {AwardState::TaisyoZyusyoMax[0], -1},
                 {GameMax, INT32_MAX},
                 {GameMax, INT32_MAX - 100},
                 {TimeDay, INT32_MAX},
                 {Shikin, INT32_MIN},
                 {EventState::EventCall[Past::WorkSinceFailure], INT32_MAX}};
    for (const auto& each : cases) {
        // Field is a reference, so it can be set although each is const. The right value goes back
        // before Read, so the running game stays sound and the cases don't add up.
        const int32_t sound = std::exchange(each.Field, each.Forged);
        const Bytes forged = GameBlock::Write();
        each.Field = sound;
        EXPECT_THROW(GameBlock::Read(forged, NewGamePara), IllegalFileException) << each.Forged;
    }
}

// Texts repeat names, and lines are measured for them.
TEST_F(SavedGameTest, RefusesNamesThatNobodyCanHaveTyped) {
    // The old name is put back before Read, so the name found afterwards shows whether the block
    // was taken.
    const auto readWith = [](size_t length) {
        const String name = std::exchange(KaishaName, String(length, u'社'));
        const Bytes save = GameBlock::Write();
        KaishaName = name;
        GameBlock::Read(save, NewGamePara);
    };
    readWith(1000); // as much as the longest panel takes
    EXPECT_EQ(KaishaName.size(), 1000u);
    EXPECT_THROW(readWith(20'000), IllegalFileException);
    EXPECT_EQ(KaishaName.size(), 1000u);
}

// The clock, people, sales and offers go on between the player's own save and the end of the program. Nothing
// of that is worth a question; what the player decides is.
TEST_F(SavedGameTest, IsInAnotherOneUntilThePlayerDecidesSomething) {
    Player player(Player::Able);
    int32_t asked = 0, rounds = 0;
    for (; rounds < 60; ++rounds) {
        player.PlayWeek();
        // Waits at least 0 frames in the first round and 118 in the last, so that the saves fall
        // at different moments.
        for (int32_t frame = 0; frame < rounds * 2 || !Player::IsQuiet(); ++frame) {
            player.Frame();
        }
        const Bytes save = GameBlock::Write();
        for (int32_t frame = 0; frame < 40; ++frame) {
            Player::Step(0);
        }
        asked += !GameBlock::IsIn(GameBlock::Write(), save);
    }
    EXPECT_LT(asked, rounds / 4) << "as where a stage of the development has ended meanwhile";

    // Set before the save, so that 2 and 4 below lie on either side of it: falling is time
    // passing, rising is the player's doing.
    BosyuKetteiDay = 3;
    const Bytes save = GameBlock::Write();
    // Tries one field and puts it back, so the checks stay independent. True means that the
    // changed game isn't found in the save.
    const auto changes = [&save](int32_t& field, int32_t value) {
        const int32_t before = std::exchange(field, value);
        const bool found = !GameBlock::IsIn(GameBlock::Write(), save);
        field = before;
        return found;
    };
    const int32_t employee = ZisyaSyain[1];
    EXPECT_FALSE(changes(TimeDay, TimeDay));
    EXPECT_TRUE(changes(TimeDay, TimeDay + 2));
    EXPECT_TRUE(changes(Shikin, Shikin - 1));
    EXPECT_TRUE(changes(SyainPara[employee][0], SyainPara[employee][0] + 1)) << "a training";
    EXPECT_TRUE(changes(SyainEnabled[employee], 1)) << "a dismissal";
    EXPECT_TRUE(changes(HardLicenseHave[3], 1 - HardLicenseHave[3]));
    EXPECT_FALSE(changes(BosyuKetteiDay, 2)) << "a week of waiting for applicants";
    EXPECT_TRUE(changes(BosyuKetteiDay, 4)) << "a new search for them";
    EXPECT_FALSE(changes(MyHardKingaku, MyHardKingaku + 1)) << "the company's console sells";

    // The same game as two versions have saved it
    const Bytes old = FirstVersionsSave();
    // The weeks and checks above leave a game behind; nothing of it should get into the block
    // written below.
    NewGamePara();
    RecordStore::WriteRecord(0, Saves::MANUAL, old);
    ASSERT_TRUE(Saves::GameLoad(Saves::MANUAL));
    const Bytes today = GameBlock::Write();
    NewGamePara();
    EXPECT_TRUE(GameBlock::IsIn(today, SaveStore::ReadGame(Saves::MANUAL).bins[0].value()));
}

// Whatever the game is at: here people walk, talk and wait, and screens are open.
TEST_F(SavedGameTest, IsUnderstoodWheneverItWasMade) {
    for (const Player::Character character :
         {Player::Able, Player::Versatile, Player::Restless, Player::Fickle}) {
        NewGamePara();
        ModeForm = ModeMenu = MainMode = 0;
        Player player(character);
        for (int32_t frame = 0; TimeDay < 2 * 48; ++frame) {
            player.Frame();
            // Looks at frames 0, 61, 122 and so on. As 61 is prime, the checks don't keep meeting
            // the same point of a shorter cycle.
            if (frame % 61 == 0) {
                ASSERT_EQ(GameBlock::Look(GameBlock::Write()).Day, NextTicksDay());
            }
        }
    }
}

// One change of the kind that a failing disk or a curious player makes.
Bytes Damage(Bytes save, JRandom& dice) {
    // Leaves room for the four bytes that may be written from here: with 100 bytes, place is at
    // most 95, and they end at 98. The save must be longer than four bytes.
    const size_t place = size_t(dice.NextInt(int32_t(save.size()) - 4));
    static constexpr uint8_t numbers[][4] = {
        {0x7F, 0xFF, 0xFF, 0xFF}, {0x80, 0, 0, 0}, {0xFF, 0xFF, 0xFF, 0xFE}, {0, 0, 0, 200}};
    // A cut, a changed byte, a lost byte that shifts all behind it, or four bytes overwritten. The
    // place need not be the start of a field, and a changed byte may get the value it had, so the
    // result can still be valid.
    switch (dice.NextInt(4)) {
    case 0:
        save.resize(place);
        break;
    case 1:
        save[place] = uint8_t(dice.NextInt(256));
        break;
    case 2:
        save.erase(save.begin() + ptrdiff_t(place));
        break;
    default:
        std::ranges::copy(numbers[dice.NextInt(4)], save.begin() + ptrdiff_t(place));
    }
    return save;
}

// A change that can't be told from what happens in a game is read, and then the game can be played.
TEST_F(SavedGameTest, RefusesDamageAsAWhole) {
    Player player(Player::Able);
    PlayWeeks(player, 80);
    const Bytes save = GameBlock::Write();
    // Dice of its own, apart from the game's Chance::Rnd, so the damage is the same whatever the
    // game draws in between.
    JRandom dice(3);
    int32_t refused = 0;
    const ErrorsFail errors;
    for (int32_t i = 0; i < 4000 && !HasFailure(); ++i) {
        const Bytes damaged = Damage(save, dice);
        try {
            GameBlock::Read(damaged, NewGamePara);
        } catch (const std::exception&) {
            ++refused;
            // The whole block is compared, so a Read that fails halfway must not leave even one
            // saved field altered.
            ASSERT_TRUE(GameBlock::Write() == save) << "the running game has changed";
            continue;
        }
        Player heir(Player::Able);
        for (int32_t frame = 0; frame < 100; ++frame) {
            heir.Frame();
        }
        // The accepted game has been played on, so the sound one is put back: the comparison after
        // the next refusal expects exactly that.
        GameBlock::Read(save, NewGamePara);
    }
    EXPECT_GT(refused, 2000);
}

} // namespace
} // namespace game
