// What the game's own screens get from their base.
#include "framework/app/Canvas.h"
#include "framework/resources/Image.h"
#include "framework/resources/SoundPlayer.h"
#include "framework/storage/RecordStore.h"
#include "game/menus/ScreensForm.h"
#include "game/online/SpForm.h"
#include "game/saves/AppData.h"
#include "game/saves/Saves.h"
#include "game/screen/BootForm.h"
#include "game/screen/TitleForm.h"
#include "game/state/ScreenNumber.h"
#include "game/view/FormManager.h"
#include "game/view/GameView.h"
#include "game/view/SubForm.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Input.h"
#include "platform/engine/Texture.h"
#include "tests/shared/ErrorsFail.h"
#include "tests/shared/Mishaps.h"
#include "tests/shared/OpenWith.h"
#include "tests/shared/TemporaryHome.h"

namespace game {
namespace {

using namespace pelta;

// A form with one window of three pages. It publishes the inherited dialog_ so that a test can
// read the answer, and keeps what DrawWindow returned so that a test can look at the box.
struct Staff : MyFormBase {
    Staff() : MyFormBase(1) {}
    using MyFormBase::dialog_;
    bool Update() override {
        // Two steps forward in a ring of three are one step back, so the sum never falls below
        // zero: from page 0, left gives (0 + 2) % 3 = 2. Both keys in one step cancel out.
        page = (page + (canvas_->CheckKeyPulse(Canvas::KEY_RIGHT) ? 1 : 0) +
                (canvas_->CheckKeyPulse(Canvas::KEY_LEFT) ? 2 : 0)) %
               3;
        return MyFormBase::Update();
    }
    void Draw(Graphics& g) override {
        MyFormBase::Draw(g);
        window = DrawWindow(g, 200, 120, u"社員",
                            {.SideSpace = 8,
                             .TopSpace = 4,
                             .BottomSpace = 4,
                             .Flag = WNDFLAG_BOX,
                             .Page = page,
                             .PageMax = 3});
    }
    Window window{};
    int32_t page = 1;
};

class GameFormTest : public platform::HomeTest {
protected:
    GameFormTest() {
        OpenWith(device, form);
        device.Frames(12, 0.05);
    }
    // Members are built in this order and destroyed in the reverse one, so errors is there before
    // the device and outlives it.
    ErrorsFail errors;
    platform::Headless device;
    std::shared_ptr<Staff> form = std::make_shared<Staff>();
};

TEST_F(GameFormTest, DrawsWindowsWithPages) {
    EXPECT_EQ(form->window.Box.Left, 28);
    EXPECT_EQ(form->window.Box.Height(), 97);
    // Pixels of the arrow's colour around the right arrow.
    auto orange = [this] {
        // The area lies around the tap at (620, 210) below. White and grey have as much red as
        // blue, so they don't count.
        std::vector<int32_t> pixels = Image(device.Picture()).GetARGBPixels(570, 165, 90, 90);
        return std::ranges::count_if(
            pixels, [](int32_t pixel) { return (pixel >> 16 & 0xFF) > (pixel & 0xFF) + 20; });
    };
    const auto before = orange();
    // If nothing were counted here, a single pixel would pass for a ripple below.
    EXPECT_GT(before, 100);
    // Update looks at key pulses alone, so a page that turns after a tap shows that the window's
    // arrows press the keys.
    device.Tap(620, 210, 0.05);
    EXPECT_EQ(form->page, 2);
    EXPECT_GT(orange(), before * 3 / 2) << "the press leaves no ripple";
    device.Tap(100, 210, 0.05);
    device.Frames(8, 0.05);
    EXPECT_EQ(form->page, 1);
    EXPECT_LT(orange(), before * 3 / 2);
}

// The settings act at once and are there again after a restart.
TEST_F(GameFormTest, ChangesTheSettings) {
    constexpr int32_t Music = GameView::VALUE_BGMVOL, Effects = GameView::VALUE_SEVOL,
                      Orientation = GameView::VALUE_ORIENTATION;
    SoundPlayer& player = SoundPlayer::GetInstance();
    const auto start = [this] {
        FormManager::GetInstance().ChangeCurrentForm(std::make_shared<BootForm>());
        do {
            device.Frames(1, 0.05);
        } while (!dynamic_cast<TitleForm*>(FormManager::GetInstance().GetTopForm().get()));
    };
    start();
    form->SetTouchValue(Music, 0);
    EXPECT_TRUE(player.IsMute(SoundPlayer::TYPE_BGM));
    form->SetTouchValue(Music, 4);
    EXPECT_FALSE(player.IsMute(SoundPlayer::TYPE_BGM));
    EXPECT_EQ(player.GetVolume(SoundPlayer::TYPE_BGM), 204);
    form->SetTouchValue(Effects, 2);
    form->SetTouchValue(Orientation, 1);
    // The orientation reads back on another scale than it is set in: 1 comes back as 0, and
    // further down 0 as -1.
    EXPECT_EQ(form->GetTouchValue(Orientation, 0), 0);
    Saves::SaveSystemData();

    // Wipes the settings in memory, the volumes in Saves included, so that the second start has to
    // take them from the record. This must follow the save, or the wiped values would be written.
    AppData::GetInstance().InitSystemSaveData();
    Saves::SoundVolume = {0, 0};
    start();
    EXPECT_EQ(form->GetTouchValue(Orientation, 0), 0);
    EXPECT_EQ(player.GetVolume(SoundPlayer::TYPE_BGM), 204);
    EXPECT_EQ(form->GetTouchValue(Effects, 0), 2);
    form->SetTouchValue(Orientation, 0);
    EXPECT_EQ(form->GetTouchValue(Orientation, 0), -1);
}

TEST_F(GameFormTest, StartsWithDamagedSettings) {
    errors.Expect(u"the system record");
    RecordStore::WriteRecord(0, 0, Bytes{1, 2, 3});
    AppData& data = AppData::GetInstance();
    // The 1 tells a reset from a value that was never touched: the damaged record must turn it
    // into 0, while LoadSystem still reports success.
    data.sysSave_.ints[AppData::SYSSAVEI_CURRENCY] = 1;
    EXPECT_TRUE(data.LoadSystem());
    EXPECT_EQ(data.sysSave_.ints[AppData::SYSSAVEI_CURRENCY], 0);
    // There is no room for a copy of an older version's record, nor for that of a damaged one.
    errors.Expect(u"a record of the older version");
    RecordStore::WriteRecord(0, 0, Bytes(2000));
    data.sysSave_.ints[AppData::SYSSAVEI_CURRENCY] = 1;
    {
        const platform::FullDisk full;
        EXPECT_TRUE(data.LoadSystem());
        EXPECT_EQ(data.sysSave_.ints[AppData::SYSSAVEI_CURRENCY], 0);
    }
    errors.Expect(u"its copy");
    RecordStore::WriteRecord(0, 0, Bytes{1, 2, 3});
    {
        const platform::FullDisk full(0);
        EXPECT_TRUE(data.LoadSystem());
    }
    // The full disk ended with the block, so it isn't a lack of room that holds this save back:
    // the damaged record has no copy yet, and is therefore left as it is.
    Saves::SaveSystemData();
    EXPECT_EQ(RecordStore::ReadRecord(0, 0), (Bytes{1, 2, 3})) << "replaced without a copy";
}

TEST_F(GameFormTest, AsksAndReadsTheAnswer) {
    struct Case {
        std::function<void()> Player;
        int32_t Answer;
    };
    // Both helpers return a function that runs later, in the loop. It captures by value because
    // the parameters are gone by then.
    auto press = [this](std::vector<int> keys) {
        return [=, this] {
            for (int key : keys) {
                device.Press(key, 0.05);
            }
        };
    };
    auto tap = [this](float x, float y) { return [=, this] { device.Tap(x, y, 0.05); }; };
    const Case cases[] = {
        {press({'z'}), 1}, // the second button is chosen already
        {press({platform::KeyRight, 'z'}), 0},
        {press({platform::KeyRightShift}), -1},
        {tap(260, 485), 0},  // the first button
        {tap(460, 485), 1},  // the second one
        {tap(680, 820), -1}, // the soft key on the screen
    };
    EXPECT_TRUE(form->Active());
    for (const Case& c : cases) {
        form->Push(u"採用しますか?", u"はい\tいいえ", 1);
        device.Frames(12, 0.05); // until it can have been read
        EXPECT_FALSE(form->Active());
        c.Player();
        EXPECT_TRUE(form->Active()) << &c - cases;
        EXPECT_EQ(form->dialog_->result_, c.Answer) << &c - cases;
    }
    form->Push(u"採用しました");
    device.Frames(6, 0.05);
    tap(30, 30)(); // anywhere
    EXPECT_TRUE(form->Active());
}

// Throws at each step while fails is set. A test can clear it first to let the form run for a
// while.
struct Broken : FormBase {
    Broken() : FormBase(1) {}
    bool Update() override { return fails ? throw FormatException(u"a rule that nobody wrote") : true; }
    bool fails = true;
};

// The support reads what went wrong, and on which screens, from the system record: the newest, and never more
// than fits.
TEST_F(GameFormTest, ErrorsOfAGameAreKeptForTheSupport) {
    errors.Expect(u"a rule that nobody wrote");
    AppData& data = AppData::GetInstance();
    String& log = data.sysSave_.strs[AppData::SYSSAVES_ERROR];
    // 1000 characters leave room for 24 more, which the message alone takes up. The names of the
    // forms need still more, so the front of the log has to go for 1024 to remain.
    log = String(1000, u'x');
    data.save_.emplace();
    platform::Headless::AnswerDialog(0);
    FlowState::ModeForm = ScreenNumber::Settings;
    FormManager::GetInstance().Push(std::make_shared<ScreensForm>());
    FormManager::GetInstance().Push(std::make_shared<Broken>());
    device.Frames(3, 0.05);
    EXPECT_EQ(log.size(), 1024u);
    // The forms stand in the order in which they were pushed, the one that failed last.
    EXPECT_TRUE(log.ends_with(
        Text(u"a rule that nobody wrote:Staff\nSubForm:3,", FlowState::ModeForm, u"\nBroken\n")))
        << ToUtf8(log);
    Property stored = data.sysSave_;
    // Emptied so that an equal text can only have come from the record, not from the copy made
    // above.
    stored.strs[AppData::SYSSAVES_ERROR].clear();
    stored.Load(RecordStore::ReadRecord(0, 0));
    EXPECT_EQ(stored.strs[AppData::SYSSAVES_ERROR], log);
}

TEST_F(GameFormTest, AnErrorWithTheSupportKeyHeldIsShown) {
    errors.Expect(u"a rule that nobody wrote");
    FormManager& forms = FormManager::GetInstance();
    auto broken = std::make_shared<Broken>();
    // The form runs without failing at first, so that the key is already held when the error
    // comes.
    broken->fails = false;
    forms.Push(broken);
    device.Frames(3, 0.05);
    device.KeyDown('#');
    device.Frames(2, 0.05);
    platform::Headless::AnswerDialog(0);
    broken->fails = true;
    EXPECT_TRUE(device.Frames(6, 0.05));
    // One SpForm has taken the place of all the forms and the game runs on, until Escape makes
    // Frames return false.
    EXPECT_EQ(forms.GetFormsNum(), 1);
    EXPECT_NE(dynamic_cast<SpForm*>(forms.GetTopForm().get()), nullptr);
    device.KeyUp('#');
    device.Frames(2, 0.05);
    device.KeyDown(platform::KeyEscape);
    EXPECT_FALSE(device.Frames(6, 0.05));
}

} // namespace
} // namespace game
