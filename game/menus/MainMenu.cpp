/*
 * Runs the main menu, a bar of entries with a list beside the chosen one, and starts the action
 * behind each row. MenuSubY holds the entry and StatusY the row. Key opens a list by putting the
 * entry's screen number into ModeForm; ListKey goes back to the bar with 0, or closes the menu and
 * calls the action. Many actions check first whether they are possible and explain a refusal
 * through Say. Those that offer a selection fill the shared List and ListMax before their screen
 * opens, so one list replaces the last.
 */
#include "game/menus/MainMenu.h"

#include "framework/app/TouchOption.h"
#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"
#include "framework/text/TextLayout.h"
#include "game/menus/Message.h"
#include "game/menus/PagedList.h"
#include "game/menus/StaffChoice.h"
#include "game/saves/AppData.h"
#include "game/saves/Saves.h"
#include "game/sim/Ability.h"
#include "game/sim/EventScreen.h"
#include "game/sim/Lists.h"
#include "game/sim/Talk.h"
#include "game/state/ConsoleState.h"
#include "game/state/ContractState.h"
#include "game/state/EventState.h"
#include "game/state/GenreState.h"
#include "game/state/PeopleState.h"
#include "game/state/ScreenNumber.h"
#include "game/state/ShopState.h"
#include "game/view/GameView.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

namespace {

constexpr int32_t RowStep = 25;
constexpr int32_t UnfoldFrames = 3; // until the bar is whole

// A step off one end comes back at the other: of 5 rows, -1 gives 4 and 5 gives 0. It suits single
// steps only, since a row further out lands on the same end.
int32_t Wrapped(int32_t row, int32_t rows) {
    return row < 0 ? rows - 1 : row >= rows ? 0 : row;
}

} // namespace

// An entry of the bar, with its list.
struct MainMenu::Entry {
    StringView Caption;
    int32_t Screen;
    int32_t Top, Width; // of the list while the first entry is chosen
    // The row number picks from both vectors, so Items and Choices need the same order and length.
    std::vector<String> Items;
    std::vector<void (*)()> Choices;
};

const std::vector<MainMenu::Entry>& MainMenu::Bar() {
    // Built on the first call and kept, so references to its entries stay valid. The position of
    // an entry also picks its icon in Draw, so a new order would need the icons rearranged.
    static const std::vector<Entry> bar = {
        {u"開発",
         ScreenNumber::DevelopmentMenu,
         25,
         75,
         {u"新規企画", u"受注開発", u"続編開発", u"ﾊｰﾄﾞ開発"},
         {PlanGame, TakeContract, PlanSequel, PlanConsole}},
        {u"社員",
         ScreenNumber::StaffMenu,
         25,
         75,
         {u"教育する", u"ﾚﾍﾞﾙｱｯﾌﾟ", u"雇用する", u"解雇する"},
         {Train, RaiseLevels, Hire, Dismiss}},
        {u"行動",
         ScreenNumber::ActionMenu,
         25,
         81,
         {u"宣伝広告", u"ｱｲﾃﾑ使用", u"席替え"},
         {Advertise, UseItem, ChangeSeats}},
        {u"情報",
         ScreenNumber::InformationMenu,
         25,
         75,
         {u"過去製品", u"社員一覧", u"市場ﾘｻｰﾁ", u"受賞ﾄﾛﾌｨｰ"},
         {ShowGames, ShowStaff, ShowMarket, ShowTrophies}},
        {u"ｼｽﾃﾑ",
         ScreenNumber::SystemMenu,
         11, // its five rows end inside the square
         81,
         {u"セーブ", u"設定変更", u"遊び方", u"ハイスコア", u"ｹﾞｰﾑ終了"},
         {Save, ChangeSettings, ShowHelp, ShowRecords, EndGame}},
    };
    return bar;
}

// Sequels and own consoles come with success.
int32_t MainMenu::RowsOf(const Entry& entry) {
    // Rows are cut off from the end, which is why sequels and consoles stand last in their entry.
    // From KaishaOffice 2 on all four show, whatever KaishaDendou is.
    if (entry.Screen == ScreenNumber::DevelopmentMenu) {
        return KaishaOffice >= 2 ? 4 : KaishaDendou > 0 ? 3 : 2;
    }
    return int32_t(entry.Items.size());
}

void MainMenu::Open() {
    // Draw counts this up, so the bar unfolds anew whenever it is opened.
    MenuTime[0] = 0;
    ModeMenu = 1;
}

void MainMenu::Draw(Graphics& g) {
    const std::vector<Entry>& bar = Bar();
    const int32_t entries = int32_t(bar.size());
    const int32_t origin = g.GetOriginX();
    // With steps 1, 2 and 3 the outer frame is 26, 52 and 78 wide. The limit then keeps it whole.
    const int32_t step = MenuTime[0] = std::min(MenuTime[0] + 1, UnfoldFrames);
    // An origin of 40 gives -15, which is 25 pixels from the left edge at -40. At 20 both ways
    // give 5, so the bar doesn't jump.
    const int32_t left = origin > 20 ? 25 - origin : 5; // wide screens have it near their edge
    // The clip grows by the origin on both sides, since on wide screens the bar reaches into
    // negative x. With a conversation or an event up, the clip stays as it was.
    if (ModeForm != ScreenNumber::Conversation && ModeForm != ScreenNumber::Event) {
        g.SetClip(float(-origin), 0, float(240 + 2 * origin), 240);
    }
    // Beside the menu, a finger means "back".
    GameView::AddTouch(GameView::ID_KEYDOWN, GameView::KEYID_SOFT2,
                       TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));

    g.DrawRect(float(left), 25, float(78 * step / UnfoldFrames), float(128 * step / UnfoldFrames - 1),
               Graphics::GetColorOfRGB(72, 76, 79));
    g.DrawRect(float(left + 1), 26, float(76 * step / UnfoldFrames), float(126 * step / UnfoldFrames - 1),
               Graphics::GetColorOfRGB(135, 147, 156));
    for (int32_t i = 0; i < entries; ++i) {
        const int32_t y = 26 + RowStep * i, width = 76 * step / UnfoldFrames,
                      height = 26 * step / UnfoldFrames;
        Paint::DrawImage(g, Pictures::imgMain, left + 1, y, width, height, 0, 10, 58 * step / UnfoldFrames,
                         20 * step / UnfoldFrames);
        // The entry number is packed into the touch value, so it has to fit into bits that
        // VALUE_MAINMENU leaves free.
        GameView::AddTouch(g, GameView::ID_MAINMENU, left + 1, y, width, height,
                           GameView::VALUE_MAINMENU | i);
    }
    // Painted over the plain entry, so it has to follow that loop. Icons and captions come later
    // still, or this would cover them.
    Paint::DrawImage(g, Pictures::imgMain, left + 1, 26 + RowStep * MenuSubY, 76, 26, 0, 30, 58, 20);
    g.SetColor(23, 40, 91);
    for (int32_t i = 0; i < entries; ++i) {
        const int32_t y = RowStep * i;
        Paint::DrawImage(g, Pictures::imgMain, left + 7, 32 + y, 14 * i, 69, 14, 14);
        if (Language::Japanese()) {
            Paint::DrawString(g, bar[size_t(i)].Caption, left + 35, 45 + y);
        } else {
            TextLayout::Draw(g, bar[size_t(i)].Caption, float(left + 22), float(25 + y), 50, 20, g.GetColor(),
                             0, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM);
        }
    }
    if (ModeForm == 0) { // the hand that points at the entry
        Paint::DrawHand(g, left + 72 + KeyAnimeT / 6 % 2, 32 + RowStep * MenuSubY);
    }
}

void MainMenu::Key() {
    switch (KeyFlag) {
    case GameKey::Up:
    case GameKey::Down:
        MenuSubY = Wrapped(MenuSubY + StepY(), int32_t(Bar().size()));
        break;
    case GameKey::Left:
    case GameKey::Back:
        ModeMenu = KeyPress = 0;
        break;
    case GameKey::LeftSoft:
        AppData::JumpSite();
        break;
    case GameKey::Right:
    case GameKey::Select:
        // Each list starts at its top row. A row kept from a longer list could lie beyond the end
        // of this one.
        MenuSubTime = StatusY = 0;
        ModeForm = At(Bar(), MenuSubY).Screen;
        break;
    }
}

void MainMenu::DrawList(Graphics& g) {
    const Entry& entry = At(Bar(), MenuSubY);
    // Only the rows that RowsOf allows are shown, and ListKey wraps at the same number, so the
    // cursor doesn't reach a hidden action. The list moves down 25 pixels with each entry, to stay
    // beside it.
    Paint::DrawMenu(g, std::span(entry.Items).first(size_t(RowsOf(entry))), 84,
                    entry.Top + RowStep * MenuSubY, StatusY, entry.Width);
}

void MainMenu::ListKey() {
    const Entry& entry = At(Bar(), MenuSubY);
    switch (KeyFlag) {
    case GameKey::Up:
    case GameKey::Down:
        StatusY = Wrapped(StatusY + StepY(), RowsOf(entry));
        break;
    case GameKey::Left:
    case GameKey::Back:
        ModeForm = 0;
        // In the bar the same two keys close the whole menu, so one that is still held must not
        // carry on there.
        IgnoreHeldKey();
        break;
    case GameKey::LeftSoft:
        if (entry.Screen == ScreenNumber::SystemMenu) {
            AppData::JumpSite();
        }
        break;
    case GameKey::Right:
    case GameKey::Select: {
        // The menu closes before the action runs, even if that action only explains why it can't
        // be done.
        ModeMenu = 0;
        const auto choose = At(entry.Choices, StatusY);
        choose();
        break;
    }
    }
}

void MainMenu::Say(StringView text) {
    Talk::AddKaiwa(Language::LT(text), 0);
}

// Staff

void MainMenu::Train() {
    StaffChoice::ListPeople();
    StaffChoice::Open(StaffChoice::Train);
}

void MainMenu::RaiseLevels() {
    StaffChoice::ListSeats();
    StaffChoice::Open(StaffChoice::RaiseLevel);
}

void MainMenu::Hire() {
    if (BosyuKetteiDay > 0) {
        return Say(u"現在、募集期間中です。|結果が出るまで少々お待ち下さい。");
    }
    // List holds channel numbers, not rows. With only channels 0 and 2 enabled, row 1 stands for
    // channel 2.
    ListMax = 0;
    for (int32_t channel = 0; channel < BosyuMax; ++channel) {
        if (BosyuEnabled[channel] == 1) {
            List[ListMax++] = channel;
        }
    }
    PagedList::Open(PagedList::Recruiting);
}

void MainMenu::Dismiss() {
    KaikoMode = 0;
    StaffChoice::ListSeats();
    StaffChoice::Open(StaffChoice::Dismiss);
}

// Development

bool MainMenu::IsBusy() {
    // More than a question: when the answer is true, the player has already been told why, so
    // callers simply return.
    if (KikakuSigotoNow < 1) {
        return false;
    }
    Say(u"現在他のプロジェクトが進行しています。");
    return true;
}

// What was chosen last stays chosen as long as it can be had.
void MainMenu::PrepareProposal() {
    // The last choice stays if it reaches least, but a replacement must be exactly Known. For the
    // content least is ToBeFound, so one may stay that wouldn't be picked anew. Where no row is
    // Known, the old choice remains.
    const auto choose = [](int32_t& chosen, const auto& enabled, int32_t count, int32_t least) {
        if (enabled[chosen] >= least) {
            return;
        }
        for (int32_t row = 0; row < count; ++row) {
            if (enabled[row] == Topic::Known) {
                chosen = row;
                return;
            }
        }
    };
    choose(KikakuZyanru, GenreState::ZyanruEnabled, GenreState::ZyanruMax, Topic::Known);
    choose(KikakuNaiyo, GenreState::NaiyoEnabled, GenreState::NaiyoMax, Topic::ToBeFound);
    if (ConsoleState::HardEnabled[KikakuHard] != MarketStage::OnSale) {
        KikakuHard = 0;
    }
    Pictures::ShowEvent(EventScreen::Meeting);
    // -1 means no series, and MagazineReview::Comment later tells sequels by it. PlanSequel passes
    // through here too, so its series can only be set after this.
    KikakuSeries = -1;
    StatusY = 0;
}

void MainMenu::PlanGame() {
    if (IsBusy()) {
        return;
    }
    PrepareProposal();
    ModeForm = ScreenNumber::NewGame;
    // The explanation comes once, with the first proposal. Its Japanese text speaks of tapping,
    // while the text for other languages names the confirm key.
    if (EventState::HelpTalk[Advice::Proposal] == 0) {
        EventState::HelpTalk[Advice::Proposal] = 1;
        Talk::AddKaiwa(Language::LT(Language::Japanese() ? u"新規に開発するゲームの企画書をまとめます。"
                                                           u"ジャンルと内容はタップをすることで変更できます。"
                                                         : u"新規に開発するゲームの企画書をまとめます。"
                                                           u"ジャンルと内容は決定キーを押すと変更できます。"),
                       ScreenNumber::NewGame);
    }
}

void MainMenu::PlanSequel() {
    if (!IsBusy()) {
        PrepareProposal();
        ModeForm = ScreenNumber::Sequel;
    }
}

void MainMenu::TakeContract() {
    ListMax = 0;
    for (int32_t offer = 0; offer < ContractState::ZyuchuEnabled.size(); ++offer) {
        if (ContractState::ZyuchuEnabled[offer] == JobOffer::Open) {
            List[ListMax++] = offer;
        }
    }
    // Answered before the screen opens, so the contract list starts with at least one offer.
    if (ListMax == 0) {
        return Say(u"ただいま受注できる仕事の候補が無いようです…");
    }
    FormY = StatusY = 0;
    ModeForm = ScreenNumber::ContractList;
}

void MainMenu::PlanConsole() {
    if (IsBusy()) {
        return;
    }
    // Seat 0 is passed over, as in ChangeSeats. A negative entry means an empty seat and is ruled
    // out before it serves as an index. Only the present job counts, so somebody who has changed
    // from engineer to another job no longer helps.
    for (int32_t seat = 1; seat < KaishaZisyaMax; ++seat) {
        if (ZisyaSyain[seat] >= 0 && SyainJobType[ZisyaSyain[seat]] == Job::Engineer) {
            Pictures::ShowEvent(EventScreen::Meeting);
            StatusY = 0;
            ModeForm = ScreenNumber::OwnConsolePlan;
            return;
        }
    }
    Say(u"自社ハードを開発するには、|現役ハードエンジニアが最低一人必要です。");
}

// Actions

void MainMenu::Advertise() {
    ListMax = 0;
    for (int32_t kind = 0; kind < ShopState::SendenMax; ++kind) {
        // A kind is listed once KaishaOffice reaches its SendenOffice: at office 1, those with 0
        // or 1.
        if (ShopState::SendenOffice[kind] <= KaishaOffice) {
            List[ListMax++] = kind;
        }
    }
    PagedList::Open(PagedList::Advertising);
}

void MainMenu::UseItem() {
    ListMax = 0;
    for (int32_t item = 0; item < ShopState::ItemMax; ++item) {
        if (ShopState::ItemHave[item] > 0) {
            List[ListMax++] = item;
        }
    }
    if (ListMax == 0) {
        return Say(u"アイテムをひとつも持っていません。");
    }
    StatusX = FormPageNow = 0;
    ModeForm = ScreenNumber::ItemList;
}

void MainMenu::ChangeSeats() {
    ListMax = 0;
    for (int32_t seat = 1; seat < KaishaZisyaMax; ++seat) {
        // Empty seats are listed as well, so List runs from 1 to KaishaZisyaMax - 1 without gaps.
        List[ListMax++] = seat;
        if (const int32_t syain = ZisyaSyain[seat]; syain >= 0) {
            // Notes whether the goal of the person seated here is their own desk, as things stand
            // before the screen opens. An empty seat has nobody to note.
            SyainGoalHome[syain] = PeopleState::HumanGoalPoint[SyainHuman[syain]] == SyainMyDesk[syain];
        }
    }
    FormY = StatusX = StatusY = FormTime = FormTime2 = 0;
    ModeForm = ScreenNumber::SeatChange;
}

// Information

void MainMenu::ShowGames() {
    Lists::Games();
    // Without a released game there is nothing to page through, so the list doesn't open.
    if (ListMax == 0) {
        return Say(u"まだ発売した製品がありません。");
    }
    PagedList::Open(PagedList::PastGames);
}

void MainMenu::ShowStaff() {
    StaffChoice::ListSeats();
    FormX = FormY = StatusX = StatusY = 0;
    ModeForm = ScreenNumber::StaffList;
}

void MainMenu::ShowMarket() {
    Lists::OpenMarket();
}

void MainMenu::ShowTrophies() {
    StatusX = 0;
    ModeForm = ScreenNumber::Trophies;
}

// System

void MainMenu::Save() {
    // Here the save waits for the player's answer, and GameSave isn't called on this path.
    if (Saves::IsOwnSaveAhead()) {
        return Message::Ask(Message::ReplaceSave, ScreenNumber::Office, 1);
    }
    Saves::GameSave();
}

void MainMenu::ChangeSettings() {
    StatusY = 0;
    ModeForm = ScreenNumber::Settings;
}

void MainMenu::ShowHelp() {
    HelpX = 0;
    ModeForm = ScreenNumber::HowToPlay;
}

void MainMenu::ShowRecords() {
    Saves::HiScoreSave();
    StatusX = StatusY = 0;
    ModeForm = ScreenNumber::HighScores;
}

void MainMenu::EndGame() {
    // TrySuspend already runs while the question is being picked, so before the player answers.
    // Its result decides which of the two questions is asked.
    Message::Ask(Saves::TrySuspend() ? Message::EndGame : Message::EndUnsaved, ScreenNumber::Office, 1);
}

} // namespace game
