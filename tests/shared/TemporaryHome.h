#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "tests/shared/TemporaryFolder.h"

namespace platform {

// A device of its own for each test, gone afterwards.
class HomeTest : public testing::Test {
protected:
    HomeTest() { setenv("GAME_HOME", home.c_str(), 1); }
    ~HomeTest() override {
        std::error_code error;
        std::filesystem::remove_all(home, error);
    }

    const std::filesystem::path home = MakeTemporaryFolder();
};

} // namespace platform
