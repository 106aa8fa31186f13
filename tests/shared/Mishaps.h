#pragma once

#include <fcntl.h>
#include <gtest/gtest.h>
#include <linux/capability.h>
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

// While this lives, the disk takes no file of more bytes.
class FullDisk {
public:
    explicit FullDisk(rlim_t bytes = 1000) {
        signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &before_);
        rlimit small{bytes, before_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &small);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &before_); }
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;

private:
    rlimit before_{};
};

constexpr uid_t Nobody = 65534;

// Root is refused nothing. While this lives, this thread and those that it starts are refused what any user
// is. They stay who they are: the project may lie in a folder that is closed to everybody else.
class OrdinaryRights {
public:
    OrdinaryRights() {
        syscall(SYS_capget, &about_, before_.data());
        auto none = before_;
        for (auto& rights : none) {
            rights.effective = 0;
        }
        EXPECT_EQ(syscall(SYS_capset, &about_, none.data()), 0);
    }
    ~OrdinaryRights() { EXPECT_EQ(syscall(SYS_capset, &about_, before_.data()), 0); }
    OrdinaryRights(const OrdinaryRights&) = delete;
    OrdinaryRights& operator=(const OrdinaryRights&) = delete;

private:
    __user_cap_header_struct about_{_LINUX_CAPABILITY_VERSION_3, 0};
    std::array<__user_cap_data_struct, _LINUX_CAPABILITY_U32S_3> before_{};
};

// Whether the system is asked for a change of the disk. Opening a file is one where that may make it.
inline bool IsChange(const __ptrace_syscall_info& call) {
    constexpr std::array Changes{
        SYS_write, SYS_ftruncate, SYS_mkdirat, SYS_renameat, SYS_renameat2, SYS_unlinkat,
#ifdef SYS_rename // older machines know these as well
        SYS_mkdir, SYS_rename,    SYS_unlink,
#endif
    };
    const int number = int(call.entry.nr);
#ifdef SYS_open
    if (number == SYS_open) {
        return call.entry.args[1] & O_CREAT;
    }
#endif
    return number == SYS_openat ? (call.entry.args[2] & O_CREAT) != 0
                                : std::find(Changes.begin(), Changes.end(), number) != Changes.end();
}

// A file that is replaced whole is the old one until then.
inline bool IsRename(const __ptrace_syscall_info& call) {
    const int number = int(call.entry.nr);
#ifdef SYS_rename
    if (number == SYS_rename) {
        return true;
    }
#endif
    return number == SYS_renameat || number == SYS_renameat2;
}

// Lets a traced process go on until it is about to make a call that the filter takes. False: the process has
// ended.
using CallFilter = bool (*)(const __ptrace_syscall_info& call);
inline bool GoToNext(pid_t process, int& state, CallFilter filter) {
    for (long signal = 0;;) { // a signal reaches the process: otherwise a crash would repeat for ever
        ptrace(PTRACE_SYSCALL, process, nullptr, signal);
        waitpid(process, &state, 0);
        if (!WIFSTOPPED(state)) {
            return false;
        }
        signal = WSTOPSIG(state) == (SIGTRAP | 0x80) ? 0 : WSTOPSIG(state);
        __ptrace_syscall_info call{};
        ptrace(PTRACE_GET_SYSCALL_INFO, process, sizeof call, &call);
        if (call.op == PTRACE_SYSCALL_INFO_ENTRY && filter(call)) {
            return true;
        }
    }
}

// Ends `work` in every state that it can leave the disk in: the first process is killed before its first
// change, the next before its second, until one comes to its end. `check` sees what each has left, and puts
// it right for the next.
template <class Work, class Check>
void KillEverywhere(Work work, Check check, CallFilter changes = IsChange) {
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
        while (reached < change && GoToNext(child, state, changes)) {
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
