// What the game's own screens get from their base.
#include "framework/graphics/Canvas.h"
#include "framework/graphics/SurfaceManagerBase.h"
#include "framework/resources/SoundPlayer.h"
#include "framework/storage/RecordStore.h"
#include "game/app/FormManager.h"
#include "game/app/Main.h"
#include "game/app/MyFormBase.h"
#include "game/state/AppData.h"
#include "platform/engine/Headless.h"
#include "tests/platform/engine/TemporaryHome.h"

namespace game {
namespace {

using namespace pelta;

// A screen that draws one window and keeps what DrawWindow returns, so a test can read it after a
// frame has been drawn.
struct Staff : MyFormBase {
    Staff() : MyFormBase(1) {}
    void Draw(Graphics& g) override {
        MyFormBase::Draw(g);
        window = DrawWindow(
            g, 200, 120, u"社員",
            {.SideSpace = 8, .TopSpace = 4, .BottomSpace = 4, .Flag = WNDFLAG_BOX, .Page = 1, .PageMax = 3});
    }
    Window window{};
};

class GameFormTest : public platform::HomeTest {
protected:
    // Both members exist before this body runs, though they are declared below it. Main has to be
    // open and have run its frames before the form can become the current one; the 12 frames of
    // 0.05 then give the change 0.6 seconds.
    GameFormTest() {
        device.Open([] { return std::make_unique<Main>(); });
        device.Frames();
        FormManager::GetInstance().ChangeCurrentForm(form);
        device.Frames(12, 0.05);
    }
    platform::Headless device;
    std::shared_ptr<Staff> form = std::make_shared<Staff>();
};

TEST_F(GameFormTest, DrawsWindowsWithPages) {
    EXPECT_EQ(form->window.Box.Left, 28);
    EXPECT_EQ(form->window.Box.Height(), 97);
    SurfaceBase& view = *Canvas::GetInstance().GetSurfaceManager()->GetSurfaceList()[0];
    EXPECT_NE(view.GetComponentId(23), nullptr);
    EXPECT_NE(view.GetComponentId(1), nullptr);
}

TEST_F(GameFormTest, ChangesTheSettings) {
    constexpr int32_t Music = 0x80000, Orientation = 0xB0000;
    // Music goes from 0 to 5. 0 mutes it, and 3 gives 255 * 3 / 5 = 153.
    EXPECT_EQ(form->GetTouchValue(Music, 0), 5);
    form->SetTouchValue(Music, 0);
    EXPECT_TRUE(SoundPlayer::GetInstance().IsMute(SoundPlayer::TYPE_BGM));
    form->SetTouchValue(Music, 3);
    EXPECT_FALSE(SoundPlayer::GetInstance().IsMute(SoundPlayer::TYPE_BGM));
    EXPECT_EQ(SoundPlayer::GetInstance().GetVolume(SoundPlayer::TYPE_BGM), 153);
    form->SetTouchValue(Orientation, 1);
    // What is read back is one less than what was set: 1 gives 0, and 0 gives -1.
    EXPECT_EQ(form->GetTouchValue(Orientation, 0), 0);
    form->SetTouchValue(Orientation, 0);
    EXPECT_EQ(form->GetTouchValue(Orientation, 0), -1);
}

TEST_F(GameFormTest, PutsMessagesOverItself) {
    EXPECT_TRUE(form->Active());
    int32_t answer = -1;
    // The tab separates the buttons, and the callback gets the index of the one chosen. The -1
    // above would mean that nobody answered.
    form->Push(u"採用しますか?", u"はい\tいいえ", [&](int32_t button) { answer = button; });
    device.Frames(12, 0.05);
    EXPECT_FALSE(form->Active());
    // The key is held for three frames and then let go. The six frames after it let the message
    // close, so that the form is active again.
    device.KeyDown('z');
    device.Frames(3, 0.05);
    device.KeyUp('z');
    device.Frames(6, 0.05);
    EXPECT_EQ(answer, 0);
    EXPECT_TRUE(form->Active());
}

// The support reads what went wrong from the system record: the newest, and never more than fits.
TEST_F(GameFormTest, ErrorsOfAGameAreKeptForTheSupport) {
    AppData& data = AppData::GetInstance();
    String& log = data.sysSave_.strs[AppData::SYSSAVES_ERROR];
    // Leaves just 24 characters free, so the new entry fits only if the oldest ones are dropped.
    log = String(1000, u'x');
    data.save_.emplace();
    struct Broken : FormBase {
        Broken() : FormBase(1) {}
        bool Update() override { throw FormatException(u"a rule that nobody wrote"); }
    };
    // Set before the frames run, since the error is thrown and its dialog answered within them.
    platform::Headless::AnswerDialog(0);
    FormManager::GetInstance().Push(std::make_shared<Broken>());
    device.Frames(3, 0.05);
    EXPECT_EQ(log.size(), 1024u);
    // The entry ends with the message and the open forms, from the lowest to the one on top.
    EXPECT_TRUE(log.ends_with(u"a rule that nobody wrote:Staff\nBroken\n"));
    Property stored = data.sysSave_;
    // Emptied first, so that an equal text can only have come from the stored record.
    stored.strs[AppData::SYSSAVES_ERROR].clear();
    stored.Load(RecordStore::ReadRecord(0, 0));
    EXPECT_EQ(stored.strs[AppData::SYSSAVES_ERROR], log);
}

} // namespace
} // namespace game
