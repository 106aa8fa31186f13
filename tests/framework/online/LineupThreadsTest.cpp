#include "framework/core/StreamUtil.h"
#include "framework/online/LineupManager.h"
#include "framework/storage/Compressor.h"
#include "framework/storage/Storage.h"
#include "tests/shared/StandIn.h"

namespace pelta {
namespace {

using LineupThreads = StandInTest;

// How often each product was shown is part of what the game saves, also while a worker chooses one.
TEST_F(LineupThreads, CountWhileTheGameSaves) {
    const auto store = [](StringView name, const Bytes& data) {
        Storage::Write(Storage::MEDIA_DATAFOLDER, true, name, data);
    };
    ByteArrayOutputStream applis;
    StreamUtil::WriteInt(applis, 1);
    StreamUtil::WriteString(applis, StringView(u"0,12\n12,1"));
    Bytes list = applis.ToByteArray();
    Encrypter::Encode(list);
    store(u"app/list.bin", list);
    store(u"lineup/list.bin", Compressor::Compress(StringEx::GetBytes(u"12\ttext@x@@0@0,5")));
    LineupManager lineup;
    RunWorkers(
        1, [&](int) { lineup.Start(1); }, [&] { lineup.Write(); });
    EXPECT_EQ(lineup.Write().size(), 2u + 13);
}

} // namespace
} // namespace pelta
