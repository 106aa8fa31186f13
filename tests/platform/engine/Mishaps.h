#pragma once

#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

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

// Repeats `work` in a process of its own, which is killed after so many microseconds.
template <class F> void KillDuring(F work, useconds_t after) {
    pid_t child = fork();
    if (child == 0) {
        while (true) {
            work();
        }
    }
    usleep(after);
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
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
