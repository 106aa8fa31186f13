/*
 * Loads recorded input files and checks the steps they hand out and the saves they bring along.
 * Load puts the player's own saves aside and writes those of the recording in their place;
 * Restore, or Init at the next start, brings the player's back. Most tests therefore compare the
 * save folder's listing with Mine, after damage, after kills at many moments and among foreign
 * folders. The last ones cover how the mode is chosen and when dice take their seed.
 */
#include "framework/core/ActionReplay.h"

#include <fstream>

#include "framework/core/Config.h"
#include "framework/core/EOFException.h"
#include "framework/core/JRandom.h"
#include "framework/core/PeltaException.h"
#include "platform/engine/Files.h"
#include "platform/engine/Folders.h"
#include "platform/engine/Preferences.h"
#include "tests/shared/Hex.h"
#include "tests/shared/Mishaps.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {
namespace {

using Modes = ActionReplay::Modes;

// A player with two saves.
class ActionReplayTest : public platform::HomeTest {
protected:
    ActionReplayTest() {
        // Mode is None outside the editor whatever the preferences say. The flag is static and
        // some tests clear it, so each test sets it again.
        Config::ENGINE_EDITOR = true;
        Write(Saves() / "0000", "mine");
        Write(Saves() / "0001", "second");
    }
    static std::filesystem::path Saves() { return ActionReplay::GetRecordFolder(); }
    static void Write(const std::filesystem::path& file, std::string_view content) {
        platform::ReplaceFile(file, {reinterpret_cast<const uint8_t*>(content.data()), content.size()});
    }
    // Writes the folder as one line, sorted by name through the map because a directory has no
    // fixed order. Names that begin with a dot are left out, and just the first line of a file is
    // read.
    static std::string Listed() {
        std::map<std::string, std::string> files;
        for (const auto& file : std::filesystem::directory_iterator(Saves())) {
            if (const std::string name = file.path().filename(); !name.starts_with('.')) {
                std::getline(std::ifstream(file.path()), files[name]);
            }
        }
        std::string out;
        for (const auto& [name, content] : files) {
            out += name + "=" + content + " ";
        }
        return out;
    }
    static constexpr const char* Mine = "0000=mine 0001=second ";
};

// One step at (2, 3) with the left button; "0000" holds "A".
const std::string Scrolled = "3F 80 00 00 00 00 00 00 ", At = "40 00 00 00 40 40 00 00 00 00 00 00 ",
                  Wheel = "3F 80 00 00 ", Pressed = "01 01 00 ", Free = "00 00 02 ",
                  OneSave = "00 00 00 01 00 00 00 04 30 30 30 30 00 00 00 01 41";

TEST_F(ActionReplayTest, ReadsEachLayout) {
    const std::string step = Scrolled + At;
    // The oldest layout begins at once with its number of steps, 0x0B = 11. The others begin with
    // 1 or 0 and have the number of steps second.
    std::string old = "00 00 00 0B ";
    for (int i = 0; i < 11; i++) {
        old += step + Pressed;
    }
    // Saves is the listing expected during the replay. The oldest layout brings none, so the
    // player's own stay in place.
    const struct {
        std::string File;
        float Wheel;
        bool Capture;
        int Steps;
        const char* Saves;
    } Cases[] = {
        {"00 00 00 01 00 00 00 01 " + step + Wheel + "01 " + Pressed + Free + OneSave, 1, true, 1, "0000=A "},
        {"00 00 00 00 00 00 00 01 " + step + Wheel + Pressed + Free + OneSave, 1, false, 1, "0000=A "},
        {old, 0, false, 11, Mine},
    };
    for (const auto& c : Cases) {
        // Twelve characters are the first four bytes, enough to tell the layouts apart.
        SCOPED_TRACE(c.File.substr(0, 12));
        ActionReplay::Load(FromHex(c.File));
        EXPECT_EQ(Listed(), c.Saves);
        const auto first = ActionReplay::Pop();
        ASSERT_TRUE(first);
        EXPECT_EQ(first->scrollDelta_, (std::array{1.0f, 0.0f}));
        EXPECT_EQ(first->position_, (std::array{2.0f, 3.0f, 0.0f}));
        EXPECT_EQ(first->button_, (std::array{true, false}));
        EXPECT_EQ(first->buttonDown_, (std::array{true, false}));
        // Each button has three bytes: held, down and up. The second button's last byte is 2,
        // which must read as false.
        EXPECT_EQ(first->buttonUp_, (std::array{false, false})); // only 1 is true
        EXPECT_EQ(first->wheel_, c.Wheel);
        EXPECT_EQ(first->capture_, c.Capture);
        // One step has been taken already.
        int steps = 1;
        while (ActionReplay::Pop()) {
            steps++;
        }
        EXPECT_EQ(steps, c.Steps);
        ActionReplay::Restore();
        EXPECT_EQ(Listed(), Mine);
    }
}

TEST_F(ActionReplayTest, ADamagedFileChangesNoSave) {
    // Layout 1, no steps, one save; the length of its name comes next. The content is one byte
    // long, "A".
    const std::string head = "00 00 00 01 00 00 00 00 00 00 00 01 ", content = "00 00 00 01 41";
    for (const std::string& file : {
             std::string("00 00 00 01 00 00 00 02 3F"),       // ends within a step
             head + "00 00 00 04 30 30 30 30 00 00 00 09 41", // ... within a save
             head + "00 00 00 04 2E 2E 2F 78 " + content,     // "../x"
             head + "00 00 00 02 2E 2E " + content,
             head + "00 00 00 02 2F 78 " + content, // "/x"
             head + "00 00 00 00 " + content,
         }) {
        // Nothing is restored between the files, so a failing Load has to leave the folder just as
        // it was.
        EXPECT_THROW(ActionReplay::Load(FromHex(file)), IOException) << file;
        EXPECT_EQ(Listed(), Mine) << file;
    }
}

TEST_F(ActionReplayTest, AStartAfterAKilledReplayBringsTheSavesBack) {
    // No steps and one save: enough to swap the folders.
    ActionReplay::Load(FromHex("00 00 00 01 00 00 00 00 " + OneSave));
    EXPECT_EQ(Listed(), "0000=A ");
    Config::ENGINE_EDITOR = false; // be it a player's
    // Init plays the next start here; Restore isn't called.
    ActionReplay::Init();
    EXPECT_EQ(Listed(), Mine);
}

TEST_F(ActionReplayTest, AKillAtAnyMomentLosesNoSave) {
    const Bytes recording = FromHex("00 00 00 01 00 00 00 00 " + OneSave);
    // What the next start has to manage: one Restore, and the player's saves are there, however
    // far the killed run came.
    const auto start = [] {
        ActionReplay::Restore();
        ASSERT_EQ(Listed(), Mine);
    };
    platform::KillEverywhere([&] { ActionReplay::Load(recording); }, start);
    // One complete Load, so that the Restore killed next has something to bring back.
    ActionReplay::Load(recording);
    // Restore may be cut off anywhere and run again. After each check the recording is loaded once
    // more for the next round.
    platform::KillEverywhere([] { ActionReplay::Restore(); },
                             [&] {
                                 start();
                                 ActionReplay::Load(recording);
                             });
}

// Somebody else may have made folders of the names that a replay uses.
TEST_F(ActionReplayTest, OnlyWhatAReplayHasPutAsideComesBack) {
    // += joins without a separator, so the folder's own name gets longer.
    const std::filesystem::path kept = Saves() += "_before_replay", replays = Saves() += "_in_replay";
    const std::function<void()> cases[] = {
        [&] { std::filesystem::create_directory(kept); },
        [&] { Write(kept / "0000", "half"); },
        [&] { Write(replays / "0000", "another"); },
        [&] { Write(replays / ".replay", ""); },
    };
    // Nothing is cleaned up between the cases, so each one meets what the earlier ones and Init
    // left behind.
    for (const auto& set : cases) {
        set();
        ActionReplay::Init();
        EXPECT_EQ(Listed(), Mine);
    }
    // They don't stand in the way of a replay either.
    ActionReplay::Load(FromHex("00 00 00 01 00 00 00 00 " + OneSave));
    EXPECT_EQ(Listed(), "0000=A ");
    ActionReplay::Restore();
    EXPECT_EQ(Listed(), Mine);
    // The foreign folder was moved out of the way under another name, with its file still in it.
    EXPECT_TRUE(std::filesystem::exists(kept.string() + ".damaged/0000"));
}

// The player is told of it later, in words that help.
TEST_F(ActionReplayTest, AStartGoesOnWhereAFolderIsLocked) {
    platform::Preferences::Load();
    // Runs in the child process of EXPECT_EXIT. Coming as far as _exit(0) shows that Init returned
    // although the folder can't be read.
    const auto start = [this] {
        std::filesystem::permissions(home, std::filesystem::perms::none);
        const platform::OrdinaryRights player;
        ActionReplay::Init();
        _exit(0);
    };
    EXPECT_EXIT(start(), testing::ExitedWithCode(0), "");
    // The child's change of permissions outlives it, and Listed couldn't read the folder without
    // this.
    std::filesystem::permissions(home, std::filesystem::perms::owner_all);
    EXPECT_EQ(Listed(), Mine);
}

TEST_F(ActionReplayTest, PreferencesChooseTheMode) {
    using platform::Preferences;
    EXPECT_EQ(ActionReplay::Mode(), Modes::None);
    Preferences::SetString("DEVCMD_REPLAY_PLAY", "run");
    EXPECT_EQ(ActionReplay::Mode(), Modes::None); // there is none of this name
    // Eleven steps again, as the number of steps is what marks the oldest layout.
    std::string old = "00 00 00 0B ";
    for (int i = 0; i < 11; i++) {
        old += Scrolled + At + Pressed;
    }
    platform::ReplaceFile(platform::DevicePath("Assets/Resources/Replay/run.bin"), FromHex(old));
    EXPECT_EQ(ActionReplay::Mode(), Modes::Play);

    // The steps of an older file begin after the title.
    ActionReplay::Init();
    // Init alone doesn't begin the replay; Start with a form's name does.
    EXPECT_EQ(ActionReplay::CurrentMode(), Modes::None);
    ActionReplay::Start(u"TitleForm");
    EXPECT_EQ(ActionReplay::CurrentMode(), Modes::Play);
    // The mode is Play already, but no step is handed out before the game's form starts.
    EXPECT_FALSE(ActionReplay::Pop());
    EXPECT_FALSE(ActionReplay::EndsWithReplay());
    ActionReplay::Start(u"GameForm");
    EXPECT_TRUE(ActionReplay::Pop());
    EXPECT_TRUE(ActionReplay::EndsWithReplay());

    Preferences::SetString("DEVCMD_REPLAY_RECORD", "on");
    // The preference for playing is still set, so recording goes first.
    EXPECT_EQ(ActionReplay::Mode(), Modes::Record);
    Config::ENGINE_EDITOR = false;
    EXPECT_EQ(ActionReplay::Mode(), Modes::None);
}

// Most of a game's dice are there before the application wakes.
TEST(FixedDice, CountFromTheFirstThrow) {
    // Made before the flag is set, yet its first number must equal that of seed 5. The seed may
    // therefore be settled no earlier than at the first draw.
    JRandom early;
    JRandom::FixedSeed = true;
    EXPECT_EQ(early.NextInt(), JRandom(5).NextInt());
}

} // namespace
} // namespace pelta
