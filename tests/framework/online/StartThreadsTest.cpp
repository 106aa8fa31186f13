// The start of the client, and what it keeps for the next one.
#include "framework/core/ClockTime.h"
#include "framework/core/PeltaException.h"
#include "framework/core/StreamUtil.h"
#include "framework/storage/PlayerPrefs.h"
#include "tests/shared/StandIn.h"

namespace pelta {
namespace {

class StartThreads : public StandInTest {
protected:
    struct Game : PeltaBase {
        Game() { instance_ = this; }
        using PeltaBase::accountType_;

        void Save() override { Note("save"); }
        void OnInit() override {
            if (OwnStep) {
                AddStartProcess(u"own");
            }
        }
        void OnStart() override { Note("start"); }
        void OnStart(StringView name) override { Note(ToUtf8(name)); }
        void OnLoad(InputStream& stream) override { Own = StreamUtil::ReadByte(stream); }
        void OnWrite(OutputStream& os) override { StreamUtil::WriteByte(os, Own); }

        void Note(const std::string& what) {
            Steps += what + " " + std::to_string(GetStartProgress()) + ", ";
        }
        bool OwnStep = false;
        int32_t Own = 0;
        std::string Steps;
    };

    StartThreads() {
        scripts["login.php"] = [](auto&) { return "OK\n300\n1700000000000\n12\n34\n5"; };
        Servers::COMMON.Production = ToUtf16(server.url) + u"/";
    }
    ~StartThreads() override { ClockTime::Destroy(); }

    void Init(int32_t networkLevel = PeltaBase::NETLEVEL_LOW,
              const std::optional<Bytes>& data = std::nullopt) {
        game.Init(254, u"", ToUtf16(server.url), data, networkLevel);
    }

    Game game;
};

TEST_F(StartThreads, GoStepByStep) {
    Run([this] { EXPECT_THROW(game.Start(), InvalidOperationException); });
    const struct {
        bool OwnStep;
        std::string Steps;
    } cases[] = {{false, "save 12, save 12, start 50, 100"},
                 {true, "save 16, save 16, start 50, own 66, 100"}};
    for (const auto& c : cases) {
        game.OwnStep = c.OwnStep;
        game.Reboot();
        Init();
        game.Steps.clear();
        Run([this] { game.Start(); });
        EXPECT_EQ(game.Steps + std::to_string(game.GetStartProgress()), c.Steps);
        EXPECT_TRUE(game.IsStart());
    }
}

} // namespace
} // namespace pelta
