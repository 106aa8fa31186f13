#include "framework/online/PeltaBase.h"

#include <gtest/gtest.h>

#include "framework/core/Exception.h"
#include "framework/core/Log.h"
#include "platform/engine/Clock.h"

namespace pelta {
namespace {

// A save that the disk refuses is kept and tried again, but not in every step. The log isn't filled with it.
TEST(PeltaBase, SavesBetweenTheSteps) {
    struct : LogListener {
        void OnRecvLog(const String&) override { ++Lines; }
        int Lines = 0;
    } log;
    Log::SetListener(&log);
    struct Client : PeltaBase {
        void Save() override {
            ++Tries;
            if (Fails) {
                throw IOException(u"full");
            }
        }
        int Tries = 0;
        bool Fails = true;
    } client;
    platform::Clock::Hold(1'000'000'000'000);
    client.SetReserveSaveEnable(false);
    client.SetReserveSave(false);
    client.ExecuteReservedSave();
    EXPECT_EQ(client.Tries, 0);
    client.SetReserveSaveEnable(true);
    for (int second = 0; second < 15; second++) {
        client.ExecuteReservedSave();
        platform::Clock::Advance(1);
    }
    EXPECT_EQ(client.Tries, 2);
    client.Fails = false;
    platform::Clock::Hold(900'000'000'000); // the player sets the device's clock back
    platform::Clock::Advance(25);
    client.ExecuteReservedSave();
    client.ExecuteReservedSave();
    EXPECT_EQ(client.Tries, 3);
    EXPECT_EQ(log.Lines, 1);

    client.Fails = true; // again, which is news
    client.SetReserveSave(false);
    client.ExecuteReservedSave();
    EXPECT_EQ(log.Lines, 2);
    Log::SetListener(nullptr);
}

} // namespace
} // namespace pelta
