#include "framework/core/Log.h"
#include "framework/core/PeltaException.h"
#include "framework/storage/RecordStore.h"
#include "game/saves/GameBlock.h"
#include "game/saves/Saves.h"
#include "game/state/PeopleState.h"
#include "tests/game/play/PlayTest.h"
#include "tests/shared/Mishaps.h"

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
        for (size_t frame = 0; frame < 37 * i % 140 || !Player::IsQuiet(); ++frame) {
            player.Frame();
        }
        Saves::Store(Saves::MANUAL);
        saves[i].Record = RecordStore::ReadRecord(0, Saves::MANUAL);
        saves[i].Weeks = PlayOn();
    }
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

    const size_t titleSize = 2 + ToUtf8(title).size();
    GameBlock::Read(std::span(save).first(save.size() - titleSize), NewGamePara); // saved before there was it
}

// Such a game would stand still, as every step of it fails.
TEST_F(SavedGameTest, RefusesNumbersThatLeadOutOfATable) {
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
                 {PeopleState::HumanFaceG[0], 36},
                 {PeopleState::HumanFaceG[0], 39},
                 {PeopleState::HumanFaceG[0], 42}};
    for (const auto& each : cases) {
        const int32_t sound = std::exchange(each.Field, each.Forged);
        const Bytes forged = GameBlock::Write();
        each.Field = sound;
        EXPECT_THROW(GameBlock::Read(forged, NewGamePara), IllegalFileException) << each.Forged;
    }
}

// One change of the kind that a failing disk or a curious player makes.
Bytes Damage(Bytes save, JRandom& dice) {
    const size_t place = size_t(dice.NextInt(int32_t(save.size()) - 4));
    static constexpr uint8_t numbers[][4] = {
        {0x7F, 0xFF, 0xFF, 0xFF}, {0x80, 0, 0, 0}, {0xFF, 0xFF, 0xFF, 0xFE}, {0, 0, 0, 200}};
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
    struct : LogListener {
        void OnRecvLog(const String& log) override { ADD_FAILURE() << ToUtf8(log); }
    } listener;
    Player player(Player::Able);
    PlayWeeks(player, 80);
    const Bytes save = GameBlock::Write();
    JRandom dice(3);
    int32_t refused = 0;
    Log::SetListener(&listener);
    for (int32_t i = 0; i < 4000 && !HasFailure(); ++i) {
        const Bytes damaged = Damage(save, dice);
        try {
            GameBlock::Read(damaged, NewGamePara);
        } catch (const std::exception&) {
            ++refused;
            ASSERT_TRUE(GameBlock::Write() == save) << "the running game has changed";
            continue;
        }
        Player heir(Player::Able);
        for (int32_t frame = 0; frame < 100; ++frame) {
            heir.Frame();
        }
        GameBlock::Read(save, NewGamePara);
    }
    Log::SetListener(nullptr);
    EXPECT_GT(refused, 2000);
}

} // namespace
} // namespace game
