/*
 * Checks that an error reaches the listener in the same text that the call returns, and that
 * written lines stay readable until they are deleted.
 */
#include "framework/core/Log.h"

#include "framework/core/PeltaException.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {
namespace {

using LogTest = platform::HomeTest;

TEST_F(LogTest, TellsItsListenerWhetherItPrintsOrNot) {
    struct Listener : LogListener {
        std::vector<String> texts;
        void OnRecvLog(const String& log) override { texts.push_back(log); }
    } listener;
    Log::SetListener(&listener);
    EXPECT_EQ(Log::Error(u"a save", IllegalFileException(u"damaged")), u"IllegalFile:a save");
    Log::Info(u"only for the console");
    // The listener is a local object known by its address, so it has to be taken out before the
    // test ends.
    Log::SetListener(nullptr);
    EXPECT_EQ(listener.texts, std::vector<String>{u"IllegalFile:a save"});
}

TEST_F(LogTest, KeepsLinesForTheNextRun) {
    Log::Write(u"一行目");
    Log::Write(u"b");
    EXPECT_EQ(Log::Read(), u"一行目\nb\n");
    Log::Delete();
    EXPECT_EQ(Log::Read(), u"");
}

} // namespace
} // namespace pelta
