#pragma once

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/ptrace.h>
#include <sys/resource.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <string>

namespace platform {

// While this lives, the disk takes no file of more than 1,000 bytes.
class FullDisk {
public:
    FullDisk() {
        signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &before_);
        rlimit small{1000, before_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &small);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &before_); }
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;

private:
    rlimit before_{};
};

// Lets a traced process go on until it is about to call the system for a change of the disk. False: it has
// ended.
inline bool GoToNextChange(pid_t process, int& state) {
    constexpr std::array Changes{
        SYS_openat, SYS_write, SYS_ftruncate, SYS_mkdirat, SYS_renameat, SYS_renameat2, SYS_unlinkat,
#ifdef SYS_rename // older machines know these as well
        SYS_open,   SYS_mkdir, SYS_rename,    SYS_unlink,
#endif
    };
    while (true) {
        ptrace(PTRACE_SYSCALL, process, nullptr, nullptr);
        waitpid(process, &state, 0);
        if (!WIFSTOPPED(state)) {
            return false;
        }
        __ptrace_syscall_info call{};
        ptrace(PTRACE_GET_SYSCALL_INFO, process, sizeof call, &call);
        if (call.op == PTRACE_SYSCALL_INFO_ENTRY &&
            std::find(Changes.begin(), Changes.end(), int(call.entry.nr)) != Changes.end()) {
            return true;
        }
    }
}

// Ends `work` in every state that it can leave the disk in: the first process is killed before its first
// change, the next before its second, until one comes to its end. `check` sees what each has left, and puts
// it right for the next.
template <class Work, class Check> void KillEverywhere(Work work, Check check) {
    for (int change = 1;; change++) {
        pid_t child = fork();
        if (child == 0) {
            ptrace(PTRACE_TRACEME, 0, nullptr, nullptr);
            raise(SIGSTOP);
            work();
            _exit(0);
        }
        int state = 0;
        waitpid(child, &state, 0);
        ptrace(PTRACE_SETOPTIONS, child, nullptr, PTRACE_O_TRACESYSGOOD); // or no stop says what it is for
        int reached = 0;
        while (reached < change && GoToNextChange(child, state)) {
            reached++;
        }
        bool ended = reached < change;
        if (ended) {
            ASSERT_EQ(state, 0) << "the work failed";
            ASSERT_GT(change, 1) << "the work changed nothing";
        } else {
            kill(child, SIGKILL);
            waitpid(child, &state, 0);
        }
        ASSERT_NO_FATAL_FAILURE(check()) << "killed before change " << change;
        if (ended) {
            return;
        }
    }
}

// What the error says that `call` ends in; nothing if it ends well.
template <class E, class F> std::string ErrorOf(F call) {
    try {
        call();
    } catch (const E& error) {
        return error.what();
    }
    return {};
}

} // namespace platform
