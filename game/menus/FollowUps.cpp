/*
 * Maps the number of a follow-up to the function that carries it out. Run looks the number up in a
 * table, and the function found there changes the shared state and usually opens the next screen,
 * event or talk. A function can lead on to another by leaving its number in
 * TalkState::KaiwaNextAction. Functions that open an event set their own event values after the
 * call that shows it.
 */
#include "game/menus/FollowUps.h"

#include "game/media/Pictures.h"
#include "game/media/Sounds.h"
#include "game/menus/FanChange.h"
#include "game/menus/FanGenerations.h"
#include "game/menus/Message.h"
#include "game/sim/Chance.h"
#include "game/sim/DevelopmentStart.h"
#include "game/sim/EventScreen.h"
#include "game/sim/ExpoOpening.h"
#include "game/sim/Hiring.h"
#include "game/sim/ItemSeller.h"
#include "game/sim/Ledger.h"
#include "game/sim/OwnConsoleLaunch.h"
#include "game/sim/ProjectEnd.h"
#include "game/state/Amounts.h"
#include "game/state/ConsoleState.h"
#include "game/state/ContractState.h"
#include "game/state/CursorState.h"
#include "game/state/FanState.h"
#include "game/state/FlowState.h"
#include "game/state/HiringState.h"
#include "game/state/InfoState.h"
#include "game/state/OfficeState.h"
#include "game/state/SceneState.h"
#include "game/state/ScreenNumber.h"
#include "game/state/StaffState.h"

namespace game {

using namespace pelta;

namespace {

// Contracts

int32_t Job() {
    // Two steps: KikakuZyuchu picks a slot among the contract offers, and the slot holds the index
    // into the Anken arrays.
    return ContractState::ZyuchuAnken[ProjectState::KikakuZyuchu];
}

void ClientSays(StringView text, int32_t back) {
    Talk::AddKaiwa(text, back, Talk::Say(u"クライアント"), ContractState::AnkenFace[Job()],
                   ContractState::AnkenBody[Job()]);
}

void DeliverContract() {
    static constexpr StringView thanks[] = {
        u"ごくろうであった。|次からも頑張ってくれ。",
        u"ありがとうございました。|またよろしくお願いします!!",
        u"おお、さすが<0>ですね。出来栄えに満足しています。今後もよろしく。",
    };
    // The number is used as an index, so Rndm(3) has to stay within 0 to 2. One text has a place
    // for the company's name; the name is passed with each of them.
    const StringView words = thanks[Chance::Rndm(std::ssize(thanks))];
    // FormTime carries the amount over to the delivery screen: a contract worth 20 brings 20 to
    // 24.
    CursorState::FormTime = ContractState::AnkenGetData[Job()] + Chance::Rndm(5); // research data
    Pictures::ShowEvent(EventScreen::Meeting);
    ClientSays(Talk::Say(words, CompanyState::KaishaName), ScreenNumber::ContractDelivery);
}

void LoseContract() {
    ClientSays(Talk::Say(u"間に合ってないじゃないか!!|もうお宅の会社には頼まないからね!!"),
               ScreenNumber::Office);
    // Chains the bad news to the end of the client's talk, so the player reads the two one after
    // the other.
    TalkState::KaiwaNextAction = FollowUps::TellLostTrust;
    // The loss stops at 0: 30 becomes 18, but 7 becomes 0.
    CompanyState::KaishaNinki = std::max(CompanyState::KaishaNinki - 12, 0);
    // The slot is found through the project's KikakuZyuchu, so it is cleared before the project is
    // abandoned.
    ContractState::ZyuchuEnabled[ProjectState::KikakuZyuchu] = JobOffer::None;
    ProjectEnd::Abandon();
}

void TellLostTrust() {
    EventScreen::Show(Talk::Say(u"受注開発に失敗しました…|会社の信用が下がりました…"), EventScreen::BadNews);
}

// Licences

void BackToConsoles() {
    // Both callers come here after EventScreen::Show, so these two values are the ones that stand
    // when the event is left.
    EventState::EventModoriForm = ScreenNumber::ConsoleDetails;
    EventState::EventActionMode = EventScreen::LeaveLicence;
}

void GrantLicense() {
    // HardIndex still names the console under negotiation; the licence, its price and the text all
    // go by it.
    const int32_t console = ConsoleState::HardIndex;
    ConsoleState::HardLicenseHave[console] = 1;
    Ledger::Calcu(-ConsoleState::HardLicenseNedan[console], Ledger::Equipment);
    EventScreen::Show(Talk::Say(u"おめでとうございます!!|<0>でゲーム開発ができるようになりました!!",
                                ConsoleState::HardName[console]),
                      EventScreen::GoodNews);
    BackToConsoles();
}

void RefuseLicense() {
    EventScreen::Show(Talk::Say(u"ライセンス交渉に失敗しました…実績を積んで将来また交渉に行きましょう。"),
                      EventScreen::BadNews);
    BackToConsoles();
}

// Staff

void HireAfterDismissal() {
    // The same index serves for the charge and for the hiring, so the two can't concern different
    // people.
    const int32_t syain = HiringState::KoyoSyainIndex;
    Ledger::Calcu(-StaffState::SyainKeiyaku[syain], Ledger::Salaries);
    Hiring::Hire(syain);
}

void PaySalaries() {
    // Seat 0 draws no salary here, unlike in ItemList::RefreshStaff, which starts from seat 0. A
    // negative entry is an empty seat and must not be used as an index.
    for (int32_t seat = 1; seat < CompanyState::KaishaZisyaMax; ++seat) {
        if (const int32_t syain = StaffState::ZisyaSyain[seat]; syain >= 0) {
            Ledger::Calcu(-StaffState::SyainKyuryo[syain], Ledger::Salaries);
        }
    }
    Talk::AddMessage(Talk::Say(u"社員の年俸が引かれました"));
    FlowState::ModeForm = ScreenNumber::Office;
}

void RefreshStaff() {
    int32_t& points = EventState::EventCall[Past::Inspiration];
    // Repeated use doesn't pile up: 0 becomes 5, and 3 becomes 8, which is cut back to 5.
    points = std::min(points + 5, 5);
    // The stamina that the text speaks of has been restored before, in ItemList::RefreshStaff,
    // which names this follow-up.
    EventScreen::Show(
        Talk::Say(u"全社員の体力が回復しました|更にしばらく研究データが|多く入るようになります!!"),
        EventScreen::GoodNews);
}

void LoseMorale() {
    // The letter is marked for the news just when the shop queue's time is above 0; the event
    // itself is shown in either case.
    if (ProjectState::KikakuEventTime[Project::ShopQueue] > 0) {
        EventState::NewsTalk[News::DisappointedLetter] = 1;
    }
    EventScreen::Show(Talk::Say(u"『やる気がさがるなぁ…』|社員全員の気力が急激にダウンしました…"),
                      EventScreen::BadNews);
}

// The office

void OfferMove() {
    EventScreen::ShowQuietly(
        Talk::Say(u"<0>かけて|オフィスを移転しますか？",
                  Amounts::YEN(u"万円", OfficeState::OfficeHikkosiHiyou[CompanyState::KaishaOffice])),
        EventScreen::Idea);
    // Nothing is paid or moved yet. The answer starts from 0, and the action mode tells the event
    // screen which question it belongs to.
    EventState::EventYesNo = 0;
    EventState::EventActionMode = EventScreen::OfferMove;
}

void TellOfLargerOffice() {
    EventScreen::Show(Talk::Say(u"会社の規模が拡大し|雇える社員も増えました!!"), EventScreen::GoodNews);
}

// The stage and the expo

void OpenStage() {
    Sounds::SoundPlay(Sounds::Music, Sounds::StageTune);
    Pictures::ShowEvent(EventScreen::Stage);
    FlowState::MainMode = MainScreen::Stage;
}

// Shared by the end of the stage and of the expo. It leaves ModeForm alone; CloseExpo sets that
// itself.
void BackToOffice() {
    Sounds::SoundPlay(Sounds::Music, Sounds::OfficeTune);
    FlowState::MainMode = MainScreen::Office;
}

void CloseExpo() {
    BackToOffice();
    FlowState::ModeForm = ScreenNumber::Office;
}

// Somebody wants to make the game better.
void TryPowerUp() {
    InfoState::InfoLock = 1;
    // SoloWork shares these cursor fields with other screens, so values left by the last one must
    // go. ItemUser::Choose leads to the same screen but leaves 1 in both GaichuSyurui and
    // FormTime.
    CursorState::StatusX = CursorState::FormTime = CursorState::FormPageNow = 0;
    SceneState::GaichuSyurui = 0;
    Pictures::ShowEvent(EventScreen::SoloWork);
    FlowState::ModeForm = ScreenNumber::SoloWork;
}

// Fans

void ShowAdvertising() {
    // Keeps the list's scroll position under its own screen number, as FormX is shared and the
    // screens shown next may change it.
    CursorState::FormPageX[ScreenNumber::PagedList] = CursorState::FormX;
    // Three cases: with room for more fans the change is shown; with none, the explanation comes
    // the first time, and later the list opens at once. The flag in HelpTalk remembers that it was
    // given.
    if (FanChange::Limit() != 0) {
        FanChange::Open(ScreenNumber::PagedList);
    } else if (EventState::HelpTalk[Advice::Advertising] != 0) {
        FlowState::ModeForm = ScreenNumber::PagedList;
    } else {
        EventState::HelpTalk[Advice::Advertising] = 1;
        Talk::AddKaiwa(Talk::Say(u"しかしファンの数は変化ありませんでした…"
                                 u"この宣伝方法ではこれ以上自社ファンが増えないようです。/"
                                 u"他の方法で自社ファン拡大を目指しましょう!!"),
                       ScreenNumber::PagedList);
    }
}

struct Rule {
    // The numbers come from FollowUp, through FollowUps. Run takes the first rule that matches, so
    // a number should stand in the table once.
    int32_t Number;
    // A plain function pointer: lambdas fit into the table as long as they capture nothing.
    void (*Run)();
};

constexpr Rule rules[] = {
    {FollowUps::GrantLicense, GrantLicense},
    {FollowUps::ChoosePlanner, [] { Hiring::OfferWork(StaffPurpose::Planner); }},
    {FollowUps::DeliverContract, DeliverContract},
    {FollowUps::RefuseLicense, RefuseLicense},
    {FollowUps::HireAfterDismissal, HireAfterDismissal},
    {FollowUps::OpenStage, OpenStage},
    {FollowUps::LeaveStage, BackToOffice},
    {FollowUps::LoseContract, LoseContract},
    {FollowUps::TellLostTrust, TellLostTrust},
    {FollowUps::TryPowerUp, TryPowerUp},
    {FollowUps::AskWhatElseToBuy, ItemSeller::AskForMore},
    {FollowUps::RefreshStaff, RefreshStaff},
    {FollowUps::OpenExpo, ExpoOpening::Open},
    {FollowUps::CloseExpo, CloseExpo},
    {FollowUps::OfferMove, OfferMove},
    {FollowUps::FirstWeekSeen, [] { EventState::EventCall[Past::FirstWeekSeen] = 1; }},
    {FollowUps::ShowAdvertising, ShowAdvertising},
    {FollowUps::ChooseDesigner, [] { Hiring::OfferWork(StaffPurpose::Designer); }},
    {FollowUps::ChooseMusician, [] { Hiring::OfferWork(StaffPurpose::Musician); }},
    {FollowUps::LoseMorale, LoseMorale},
    {FollowUps::PaySalaries, PaySalaries},
    {FollowUps::TellOfLargerOffice, TellOfLargerOffice},
    {FollowUps::ShowGenerations, FanGenerations::Open},
    {FollowUps::NameOwnConsole, OwnConsoleLaunch::Launch},
    {FollowUps::ShowFans, [] { FanChange::Open(ScreenNumber::Office); }},
    {FollowUps::AskForOwnConsole, [] { Message::Ask(Message::StartOwnConsole, FlowState::ModeForm, 0); }},
    {FollowUps::BeginSecondHalf, DevelopmentStart::StartSecondHalf},
};

} // namespace

void FollowUps::Run(int32_t number) {
    // A number without a rule, such as 0, yields the end of the table and is passed over silently.
    // A new follow-up therefore does nothing until it has its line in the table.
    const Rule* rule = std::ranges::find(rules, number, &Rule::Number);
    if (rule != std::end(rules)) {
        rule->Run();
    }
}

} // namespace game
