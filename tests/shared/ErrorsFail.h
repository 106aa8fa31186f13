#pragma once

#include <gtest/gtest.h>

#include "framework/core/Log.h"

namespace pelta {

// While such an object lives, an error that is logged fails the test. The game itself only drops the step or
// the picture in which it happened, and goes on.
class ErrorsFail : LogListener {
public:
    ErrorsFail() { Log::SetListener(this); }
    ~ErrorsFail() override { Log::SetListener(nullptr); }
    ErrorsFail(const ErrorsFail&) = delete;

    // From now on, errors with these words are what the test is about.
    void Expect(StringView words) { expected_.emplace_back(words); }

private:
    void OnRecvLog(const String& log) override {
        if (std::ranges::none_of(expected_,
                                 [&](const String& words) { return log.find(words) != String::npos; })) {
            ADD_FAILURE() << ToUtf8(log);
        }
    }

    std::vector<String> expected_;
};

} // namespace pelta
