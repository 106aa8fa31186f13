#include <gtest/gtest.h>

#include "framework/app/IApplication.h"
#include "framework/core/DisplayMetrics.h"
#include "framework/core/JLocale.h"
#include "framework/core/JThread.h"
#include "framework/core/TimeUtil.h"
#include "tests/shared/Empty.h"

namespace pelta {
namespace {

// Only the UI thread can ask the device. It needs the answers itself while a worker waits for the first ones.
TEST(DeviceFacts, ComeToTheUiThreadWhileAWorkerWaitsForThem) {
    EmptyApplication application;
    const std::function<void()> facts[] = {[] { JLocale::GetDefault(); }, [] { TimeUtil::TimeZone(); },
                                           [] { DisplayMetrics::Density(); }};
    for (const auto& ask : facts) {
        JThread worker(ask);
        worker.Start();
        JThread::Sleep(50);
        ask();
        while (worker.IsRunning()) {
            IApplication::ExecuteUIMethods();
            JThread::Sleep(1);
        }
    }
}

} // namespace
} // namespace pelta
