#pragma once

#include <gtest/gtest.h>

#include "framework/app/IApplication.h"
#include "framework/core/Exception.h"
#include "framework/core/JThread.h"
#include "tests/shared/Empty.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {

// An application without a screen: the test's thread is its UI thread, and workers run beside it.
class WorkersTest : public platform::HomeTest {
protected:
    // Runs the work on so many threads, each with its number. Until they end, the UI thread does what they
    // ask of it and goes through `frame`.
    static void RunWorkers(
        int count, const std::function<void(int)>& work, const std::function<void()>& frame = [] {}) {
        std::vector<JThread> workers;
        for (int number = 0; number < count; number++) {
            workers.emplace_back([&work, number] {
                try {
                    work(number);
                } catch (const std::exception& error) {
                    ADD_FAILURE() << ToUtf8(ErrorText(error));
                }
            });
            workers.back().Start();
        }
        while (std::ranges::any_of(workers, &JThread::IsRunning)) {
            IApplication::ExecuteUIMethods();
            frame();
        }
    }

private:
    EmptyApplication application_;
};

} // namespace pelta
