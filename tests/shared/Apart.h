#pragma once

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include "platform/engine/Files.h"
#include "platform/engine/Folders.h"

namespace platform {

// What the work answers in a process of its own, on the same device: an application that has quit leaves its
// workers' end behind, and none can run after it. Nothing of the platform may be open yet.
template <class Work> std::vector<uint8_t> Apart(Work work) {
    const std::filesystem::path file = DevicePath("answer");
    const pid_t child = fork();
    if (child == 0) {
        ReplaceFile(file, work());
        _exit(testing::Test::HasFailure());
    }
    int state = 0;
    waitpid(child, &state, 0);
    EXPECT_EQ(state, 0);
    return ReadWholeFile(file).value_or(std::vector<uint8_t>());
}

} // namespace platform
