#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>

namespace platform {

// A device of its own for each test, gone afterwards.
class HomeTest : public testing::Test {
protected:
    HomeTest() : home(std::filesystem::temp_directory_path() / ("game-test-" + std::to_string(getpid()))) {
        std::filesystem::remove_all(home); // a killed test that had this number may have left its own
        std::filesystem::create_directories(home);
        setenv("GAME_HOME", home.c_str(), 1);
    }
    ~HomeTest() override {
        std::error_code error;
        std::filesystem::remove_all(home, error);
    }

    std::filesystem::path home;
};

} // namespace platform
