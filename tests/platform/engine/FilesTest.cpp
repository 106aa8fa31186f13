// Data folders that somebody else has made.
#include "platform/engine/Files.h"

#include <gtest/gtest.h>
#include <linux/filter.h>
#include <linux/seccomp.h>
#include <sys/file.h>
#include <sys/prctl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <fstream>

#include "platform/engine/Application.h"
#include "platform/engine/Error.h"
#include "platform/engine/Folders.h"
#include "platform/engine/Preferences.h"
#include "tests/shared/Mishaps.h"
#include "tests/shared/TemporaryHome.h"

namespace platform {
namespace {

namespace fs = std::filesystem;
using Bytes = std::vector<uint8_t>;

// Sets up a second folder beside the temporary home with three entries in it: file, folder and
// folder/save, where both files say "mine". The tests plant links to it inside home and then check
// that nothing out there was changed, added or removed.
class FilesTest : public HomeTest {
protected:
    FilesTest() {
        fs::create_directories(outside / "folder");
        std::ofstream(outside / "file") << "mine";
        std::ofstream(outside / "folder/save") << "mine";
    }
    ~FilesTest() override { fs::remove_all(outside); }

    void ExpectOutsideUntouched(const char* name) const {
        for (const fs::path& file : {outside / "file", outside / "folder/save"}) {
            std::string text;
            std::ifstream(file) >> text;
            EXPECT_EQ(text, "mine") << name;
        }
        // Counting the entries catches what the texts can't show. A write through the link to
        // outside/new would leave both texts alone, but make four entries out of three.
        EXPECT_EQ(std::distance(fs::recursive_directory_iterator(outside), {}), 3) << name;
    }

    // truncate needs a file that exists already. The stream closes it on return, and handing the
    // path back lets the call stand inside another one.
    static const fs::path& MakeEmpty(const fs::path& file) {
        std::ofstream made(file);
        return file;
    }

    // What a folder can hold in the place of a file: each of them would keep a plain open waiting, lead it
    // astray or fill the memory.
    struct Trap {
        const char* Name;
        std::function<void(const fs::path&)> Set;
    };
    // The huge file is 5 << 30 bytes long, which is 5 GiB, but truncate merely sets the length, so
    // it takes hardly any room on common file systems. The folder has another one inside, so that
    // removing it without its contents fails.
    const std::vector<Trap> traps = {
        {"a link", [this](auto& file) { fs::create_symlink(outside / "file", file); }},
        {"a link to nothing yet", [this](auto& file) { fs::create_symlink(outside / "new", file); }},
        {"a second name", [this](auto& file) { fs::create_hard_link(outside / "file", file); }},
        {"a pipe", [](auto& file) { mkfifo(file.c_str(), 0600); }},
        {"a folder", [](auto& file) { fs::create_directories(file / "folder"); }},
        {"a huge file", [](auto& file) { truncate(MakeEmpty(file).c_str(), 5ll << 30); }},
    };

    const fs::path outside = home.string() + "-outside";
};

TEST_F(FilesTest, NothingInThePlaceOfAFileLeadsOutOrIsWaitedFor) {
    for (const Trap& trap : traps) {
        // The second round plants the trap at .save.new and still writes to save: whatever lies
        // under that name may neither stop ReplaceFile nor lead it astray.
        for (const char* name : {"save", ".save.new"}) {
            trap.Set(home / name);
            // A second name and a huge file are regular files, so "nothing there" isn't the answer
            // expected for them. The std::string makes == compare letters instead of two pointers.
            const bool isFile =
                trap.Name == std::string("a second name") || trap.Name == std::string("a huge file");
            if (name[0] != '.' && !isFile) {
                EXPECT_EQ(ReadWholeFile(home / name), std::nullopt) << trap.Name;
                EXPECT_FALSE(FileExists(home / name)) << trap.Name;
            }
            ReplaceFile(home / "save", Bytes{1});
            EXPECT_EQ(ReadWholeFile(home / "save"), Bytes{1}) << trap.Name;
            ExpectOutsideUntouched(trap.Name);
            // The next round needs the name free, as create_symlink throws where something exists
            // already.
            fs::remove(home / "save");
        }
    }
}

// It may be the player's, damaged or not, so it is neither missing nor overwritten.
TEST_F(FilesTest, AFileThatIsTooLargeIsKeptAside) {
    const fs::path save = home / "save", other = home / "other";
    for (const bool moved : {false, true}) {
        // In the second round this replaces the {4} of the first one. That is small enough and
        // leaves no copy, so the next free name is still save.damaged2.
        ReplaceFile(save, Bytes{1, 2, 3});
        EXPECT_EQ(ReadWholeFile(save, 3), (Bytes{1, 2, 3}));
        // The limit itself is allowed: three bytes pass with 3 and are refused with 2.
        EXPECT_THROW(ReadWholeFile(save, 2), TooLargeError);
        EXPECT_TRUE(FileExists(save));
        EXPECT_THROW(ReplaceFile(save, Bytes(3), 2), Error) << "it couldn't be read again";
        // Both ways of giving save a new content meet three bytes where two are allowed, and have
        // to move them aside first.
        if (moved) {
            ReplaceFile(other, Bytes{4});
            MoveFile(other, save, 2);
        } else {
            ReplaceFile(save, Bytes{4}, 2);
        }
        EXPECT_EQ(ReadWholeFile(save), Bytes{4});
        EXPECT_EQ(ReadWholeFile(home / (moved ? "save.damaged2" : "save.damaged")), (Bytes{1, 2, 3}));
    }
}

TEST_F(FilesTest, WhatWasPutAsideIsNeitherReplacedNorWithoutEnd) {
    size_t files = 0;
    // The count goes up after the failing round too, because what it wrote stays behind as save.
    // If three files could be put aside, the fourth would make PutAside throw, and files would end
    // at 4.
    for (bool room = true; room; files++) {
        // The number is the content, so a copy that was overwritten is missing from the set below.
        // A byte tells 256 files apart; with more of them, contents would repeat and the last
        // check would fail.
        ReplaceFile(home / "save", Bytes{uint8_t(files)});
        try {
            PutAside(home / "save");
        } catch (const Error&) {
            room = false;
        }
        ASSERT_LT(files, 1000u);
    }
    std::set<Bytes> kept;
    // FilesBelow gives paths relative to the folder, so home has to be put in front again.
    for (const fs::path& file : FilesBelow(home)) {
        kept.insert(*ReadWholeFile(home / file));
    }
    EXPECT_EQ(kept.size(), files);
}

// From here on, the system has nothing to say of any open file.
void FailToLookAtFiles() {
    constexpr auto Number = offsetof(seccomp_data, nr), Flags = offsetof(seccomp_data, args[3]);
    // A jump counts from the step after it. fstat goes 3 ahead to the EIO step; any other call but
    // newfstatat goes to the last step, which allows it. For newfstatat the flags, its fourth
    // argument, are loaded, and it fails only with AT_EMPTY_PATH, which asks about an open
    // descriptor. Looking at a file by its path still works.
    sock_filter steps[] = {
        BPF_STMT(BPF_LD | BPF_W | BPF_ABS, Number),
        BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, SYS_fstat, 3, 0),
        BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, SYS_newfstatat, 0, 3),
        BPF_STMT(BPF_LD | BPF_W | BPF_ABS, Flags),
        BPF_JUMP(BPF_JMP | BPF_JSET | BPF_K, AT_EMPTY_PATH, 0, 1),
        BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ERRNO | EIO),
        BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ALLOW),
    };
    const sock_fprog filter{std::size(steps), steps};
    // Without the first call, the kernel refuses a filter from a process that has no special
    // rights. A filter can't be taken off again, so this must run in a child process.
    if (prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0) != 0 ||
        prctl(PR_SET_SECCOMP, SECCOMP_MODE_FILTER, &filter) != 0) {
        _exit(2);
    }
}

TEST_F(FilesTest, ADiskThatFailsIsAnErrorAndMovesNothing) {
    ReplaceFile(home / "save", Bytes{1});
    // Runs in the child that EXPECT_EXIT makes. The exit codes tell the outcomes apart: 0 if the
    // three accesses all reported an error, 1 if one of them didn't, 2 if the filter couldn't be
    // set.
    const auto use = [this] {
        FailToLookAtFiles();
        for (const std::function<void()>& access :
             {std::function<void()>([&] { ReadWholeFile(home / "save"); }),
              {[&] { ReplaceFile(home / "save", Bytes{2}); }},
              {[&] { OpenFile(home / "save"); }}}) {
            if (ErrorOf<Error>(access).empty()) {
                _exit(1);
            }
        }
        _exit(0);
    };
    EXPECT_EXIT(use(), testing::ExitedWithCode(0), "");
    // The parent has no filter, so it can look at what the child left: the old content, and
    // nothing put aside because of a failure that says nothing about the file.
    EXPECT_EQ(ReadWholeFile(home / "save"), Bytes{1});
    EXPECT_FALSE(fs::exists(home / "save.damaged"));
}

TEST_F(FilesTest, NoLinkedFolderLeadsOut) {
    const fs::path linked = home / "linked";
    fs::create_directory_symlink(outside / "folder", linked);
    EXPECT_EQ(ReadWholeFile(linked / "save"), std::nullopt);
    EXPECT_FALSE(FolderExists(linked));
    EXPECT_TRUE(FilesBelow(linked).empty());
    // This must not follow the link, or the save outside would be gone.
    RemovePath(linked / "save");
    ExpectOutsideUntouched("read");
    // Writing can't go through the link either. It is moved aside as linked.damaged, and a real
    // folder takes its name.
    ReplaceFile(linked / "save", Bytes{1});
    EXPECT_EQ(FilesBelow(linked), std::vector<fs::path>{"save"});
    EXPECT_TRUE(fs::is_symlink(home / "linked.damaged")) << "nobody could tell what was there";
    // Now a link lies inside a real folder. Listing must not enter it, and removing the folder
    // must take the link without its target.
    fs::create_directory_symlink(outside / "folder", linked / "inner");
    EXPECT_EQ(FilesBelow(home), std::vector<fs::path>{"linked/save"});
    RemovePath(linked);
    ExpectOutsideUntouched("removed");
}

// A player's way of keeping saves on another disk.
TEST_F(FilesTest, TheDataFolderItselfMayBeALink) {
    // fs::remove takes a folder only if it is empty, as home still is here. Further down it
    // removes the link and not what it leads to.
    fs::remove(home);
    fs::create_directory_symlink(outside, home);
    EXPECT_EQ(ReadWholeFile(home / "file"), (Bytes{'m', 'i', 'n', 'e'}));
    ReplaceFile(home / "a/b", Bytes{1});
    EXPECT_TRUE(fs::exists(outside / "a/b"));
    fs::remove(home);
}

TEST_F(FilesTest, TheDataFolderIsFoundThroughALinkAndBack) {
    fs::create_directory_symlink(outside / "folder", home / "linked");
    // The system follows linked first, so its ".." is outside and the data goes to
    // outside/company. Shortening the path as mere text would give home/company instead.
    setenv("GAME_HOME", (home / "linked/../company").c_str(), 1);
    ReplaceFile(DevicePath("save"), Bytes{1});
    EXPECT_EQ(FilesBelow(DeviceRoot()), std::vector<fs::path>{"save"});
    EXPECT_TRUE(fs::exists(outside / "company/save"));
}

TEST_F(FilesTest, TheGameStartsWhateverItsFolderHolds) {
    // Runs in a child process, so the preferences loaded for one trap aren't still in memory for
    // the next. An exception would keep it from reaching the exit code 0.
    const auto keepSettings = [] {
        Preferences::Load();
        Preferences::SetInt("a", 1);
        Preferences::Save();
        _exit(0);
    };
    for (const Trap& trap : traps) {
        trap.Set(home / "lock");
        // Asks to quit before the game exists, so that Run comes back by itself once it has got
        // past the lock.
        const auto quit = []() -> std::unique_ptr<Application> {
            RequestQuit();
            return std::make_unique<Application>();
        };
        EXPECT_EQ(platform::Run({}, quit), 0) << trap.Name;
        for (const char* name : {"preferences.json", ".preferences.json.new"}) {
            // Starting from an empty home leaves one trap at a time, and nothing that an earlier
            // round has put aside.
            fs::remove_all(home);
            fs::create_directory(home);
            trap.Set(home / name);
            EXPECT_EXIT(keepSettings(), testing::ExitedWithCode(0), "") << trap.Name;
            EXPECT_TRUE(FileExists(home / "preferences.json")) << trap.Name;
        }
        ExpectOutsideUntouched(trap.Name);
        fs::remove_all(home);
        fs::create_directory(home);
    }
}

TEST_F(FilesTest, WhatAnArchiveLeavesUnreadableIsRead) {
    ReplaceFile(home / "folder/save", Bytes{1});
    const auto read = [this] {
        // The file comes first: once the folder has no rights, an ordinary user can't reach
        // anything in it.
        fs::permissions(home / "folder/save", fs::perms::none);
        fs::permissions(home / "folder", fs::perms::none);
        const OrdinaryRights player;
        _exit(ReadWholeFile(home / "folder/save") != Bytes{1});
    };
    EXPECT_EXIT(read(), testing::ExitedWithCode(0), "");
}

TEST_F(FilesTest, ASecondNameChangesNoRightsElsewhere) {
    fs::permissions(outside / "file", fs::perms::owner_read);
    // Both names belong to one file, and rights belong to the file and not to a name. Opening up
    // .save.new in order to write to it would therefore change outside/file as well.
    fs::create_hard_link(outside / "file", home / ".save.new");
    const auto save = [this] {
        const OrdinaryRights player;
        ReplaceFile(home / "save", Bytes{1});
        _exit(fs::status(outside / "file").permissions() != fs::perms::owner_read);
    };
    EXPECT_EXIT(save(), testing::ExitedWithCode(0), "");
}

// Archives keep second names, and the game holds its lock for as long as it runs.
TEST_F(FilesTest, NoLockIsWaitedForUnderASecondName) {
    const int lock = OpenFile(home / "lock");
    // flock belongs to the open file and not to the process. Opening .save.new, which is the same
    // file, and locking it would wait for this lock without end, even from the same process.
    ASSERT_EQ(flock(lock, LOCK_EX), 0);
    fs::create_hard_link(home / "lock", home / ".save.new");
    ReplaceFile(home / "save", Bytes{1});
    EXPECT_EQ(ReadWholeFile(home / "save"), Bytes{1});
    close(lock);
}

// Any other one, as below /tmp, could be somebody else's.
TEST_F(FilesTest, WithoutAVariableTheSystemKnowsTheHomeFolder) {
    const auto look = [] {
        // Giving up root can't be undone, and the variables are gone as well, so this happens in a
        // child process.
        if (getuid() == 0 && setuid(Nobody) != 0) { // nothing is made in root's own
            _exit(2);
        }
        for (const char* variable : {"GAME_HOME", "XDG_DATA_HOME", "HOME"}) {
            unsetenv(variable);
        }
        // true becomes exit code 1, so a folder below the temporary one fails the test.
        _exit(DeviceRoot().string().starts_with(fs::temp_directory_path().string()));
    };
    EXPECT_EXIT(look(), testing::ExitedWithCode(0), "");
}

} // namespace
} // namespace platform
