#include <gtest/gtest.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <string>
#include <vector>

#include "platform/engine/Folders.h"

// Libraries that keep memory until the process ends.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:swrast_dri\nleak:libgallium\nleak:libLLVM\nleak:libEGL\nleak:libGL\nleak:libasound\nleak:"
           "libdbus\nleak:libcrypto\nleak:libfontconfig\n";
}

// The leak checker would guess where the thread-local data of loaded drivers lies, and crash where the guess
// is wrong.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0";
}

namespace {

constexpr const char* Apart = "GAME_TEST_APART"; // set where this process is one of many

// Much of the game's state is static, and what has quit can't begin again: however many tests are asked for
// at once, each runs in a process of its own, as it does under ctest.
class EachApart : public testing::EmptyTestEventListener {
public:
    explicit EachApart(std::vector<std::string> words) : words_(std::move(words)) {}

    void OnTestProgramStart(const testing::UnitTest& program) override {
        if (program.test_to_run_count() < 2 && GTEST_FLAG_GET(repeat) == 1) {
            return;
        }
        if (!GTEST_FLAG_GET(output).empty()) {
            std::fprintf(stderr, "Only one test at a time writes a report. For one of many, run:\n"
                                 "  ctest --output-junit FILE -R PATTERN\n");
            std::exit(1);
        }
        for (int left = GTEST_FLAG_GET(repeat); left != 0; left--) {
            RunAll(program);
        }
        std::printf("[==========] %d tests ran, each in a process of its own.\n", ran_);
        std::printf("[  PASSED  ] %d tests.\n", ran_ - int(failed_.size()));
        for (const std::string& name : failed_) {
            std::printf("[  FAILED  ] %s\n", name.c_str());
        }
        std::fflush(stdout);
        std::_Exit(failed_.empty() ? 0 : 1);
    }

private:
    void RunAll(const testing::UnitTest& program) {
        for (int i = 0; i < program.total_test_suite_count(); i++) {
            const testing::TestSuite& suite = *program.GetTestSuite(i);
            for (int j = 0; j < suite.total_test_count(); j++) {
                if (suite.GetTestInfo(j)->should_run()) {
                    Run(std::string(suite.name()) + "." + suite.GetTestInfo(j)->name());
                }
            }
        }
    }

    void Run(const std::string& name) {
        const pid_t child = fork();
        if (child == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL); // whoever stops this program stops them all
            Start(name);
        }
        int state = 0;
        waitpid(child, &state, 0);
        ran_++;
        if (state != 0) {
            failed_.push_back(name);
        }
    }

    [[noreturn]] void Start(const std::string& name) {
        unsetenv("GTEST_TOTAL_SHARDS"); // what it is to run has been decided here
        setenv(Apart, "1", 1);
        words_.push_back("--gtest_filter=" + name);
        words_.push_back("--gtest_repeat=1");
        std::vector<char*> words;
        for (std::string& word : words_) {
            words.push_back(word.data());
        }
        words.push_back(nullptr);
        execv("/proc/self/exe", words.data());
        std::perror("/proc/self/exe");
        std::_Exit(1);
    }

    std::vector<std::string> words_; // that the program was called with
    std::vector<std::string> failed_;
    int ran_ = 0;
};

// Of the usual report, one test of many writes only what is about itself.
class OneOfMany : public testing::EmptyTestEventListener {
public:
    explicit OneOfMany(testing::TestEventListener* usual) : usual_(usual) {}
    void OnTestStart(const testing::TestInfo& test) override { usual_->OnTestStart(test); }
    void OnTestPartResult(const testing::TestPartResult& part) override { usual_->OnTestPartResult(part); }
    void OnTestEnd(const testing::TestInfo& test) override { usual_->OnTestEnd(test); }

private:
    std::unique_ptr<testing::TestEventListener> usual_;
};

} // namespace

int main(int count, char** words) {
    // No screen, no sound card, and nothing of the user's own.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("ALSOFT_DRIVERS", "null", 1);
    setenv("GAME_HOME", "/nonexistent/set-by-the-test", 1);
    platform::NameProgram("game-test", "game.company"); // as the game tells its servers
    // The same language and the same hours for everybody, and no proxy before a test's own server.
    setenv("LC_ALL", "C.UTF-8", 1);
    setenv("TZ", "UTC", 1);
    setenv("no_proxy", "*", 1);
    std::vector<std::string> called(words, words + count);
    testing::InitGoogleTest(&count, words);
    testing::TestEventListeners& listeners = testing::UnitTest::GetInstance()->listeners();
    listeners.Append(std::make_unique<EachApart>(std::move(called)).release());
    if (std::getenv(Apart)) {
        listeners.Append(
            std::make_unique<OneOfMany>(listeners.Release(listeners.default_result_printer())).release());
    }
    return RUN_ALL_TESTS();
}
