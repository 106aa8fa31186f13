/*
 * Runs a child program with its standard output led into a pipe, reads that until every writer has
 * closed it, and only then collects the exit state, so a long output can't block the child.
 */
#include "platform/engine/Program.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>

extern char** environ;

namespace platform {
namespace {

std::string ReadToEnd(int descriptor) {
    std::string out;
    char buffer[4096];
    for (ssize_t count; (count = read(descriptor, buffer, sizeof buffer)) != 0;) {
        if (count > 0) {
            out.append(buffer, size_t(count));
        } else if (errno != EINTR) {
            break;
        }
    }
    return out;
}

} // namespace

std::optional<std::string> RunProgram(const std::filesystem::path& program,
                                      const std::vector<std::string>& arguments) {
    std::vector<char*> words{const_cast<char*>(program.c_str())};
    for (const std::string& argument : arguments) {
        words.push_back(const_cast<char*>(argument.c_str()));
    }
    words.push_back(nullptr);
    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0) {
        return std::nullopt;
    }
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
    pid_t child;
    bool started = posix_spawn(&child, program.c_str(), &actions, nullptr, words.data(), environ) == 0;
    posix_spawn_file_actions_destroy(&actions);
    // The parent's copy of the writing end has to go before reading: while it is open, read never
    // returns 0 and ReadToEnd would wait for ever.
    close(ends[1]);
    std::optional<std::string> out;
    if (started) {
        out = ReadToEnd(ends[0]);
        int state = 0;
        // The state is 0 only for an exit with code 0; any other code or a signal drops the
        // output.
        if (waitpid(child, &state, 0) == child && state != 0) {
            out.reset(); // half an answer is none
        }
    }
    close(ends[0]);
    return out;
}

} // namespace platform
