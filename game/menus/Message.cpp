/*
 * Shows a notice or a yes-or-no question and carries out what a yes stands for. Tell or Ask stores
 * the caption and the screen to go back to, Draw finds the text by the caption, and Key ends the
 * message. A no, or the end of a notice, leads back to ModeFormBack, while a yes goes to SayYes,
 * where each caption has its own next step. Some of these steps begin a talk and leave the rest to
 * its follow-up in KaiwaNextAction.
 */
#include "game/menus/Message.h"

#include "framework/app/IApplication.h"
#include "game/menus/FollowUps.h"
#include "game/menus/Ink.h"
#include "game/menus/SaveChoice.h"
#include "game/menus/Writing.h"
#include "game/office/People.h"
#include "game/saves/Saves.h"
#include "game/screen/NamePanel.h"
#include "game/sim/Chance.h"
#include "game/sim/DevelopmentStart.h"
#include "game/sim/EventQueue.h"
#include "game/sim/ProjectEnd.h"
#include "game/state/CompanyState.h"
#include "game/state/HiringState.h"
#include "game/state/ScreenNumber.h"
#include "game/view/FormManager.h"
#include "game/view/GameView.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

void Message::Tell(int32_t caption, int32_t back) {
    ModeCaption = caption;
    ModeFormBack = back;
    ModeForm = ScreenNumber::Message;
}

// The answer has to be set here because Tell leaves YesNoX as the last question left it.
void Message::Ask(int32_t caption, int32_t back, int32_t answer) {
    YesNoX = answer;
    Tell(caption, back);
}

// The back key closes a notice but does nothing on a question, which needs an answer. A step to
// the side also flips YesNoX on a notice, where nothing reads it.
void Message::Key() {
    const bool select = KeyFlag == GameKey::Select, back = KeyFlag == GameKey::Back;
    if (StepX() != 0) {
        YesNoX = 1 - YesNoX;
    } else if ((ModeCaption == BeginAnew || ModeCaption == BeginBesideUnreadable) &&
               YesNoX == 0) { // the name panel would take the key's release
        if (KeyFlag == GameKey::SelectReleased) {
            SayYes();
        }
    } else if (select || (back && !IsQuestion())) {
        KeyNext107 = 1; // letting go of the key doesn't count on the next screen
        if (IsQuestion() && YesNoX == 0) {
            SayYes();
        } else {
            ModeForm = ModeFormBack;
            IgnoreHeldKey();
        }
    }
}

// A caption without a case, such as that of a notice, does nothing. Most cases set ModeForm
// themselves or call something that takes over, because Key doesn't go back to ModeFormBack after
// a yes.
void Message::SayYes() {
    switch (ModeCaption) {
    case EndGame:
    case EndUnsaved:
        return Deref(IApplication::GetCurrentApp()).Terminate();
    case ReplaceSave:
        return Saves::GameSave();
    case BeginAnew:
    case BeginBesideUnreadable:
        // The message is closed before the panel for the name opens.
        ModeForm = 0;
        return NamePanel::Open(NamePanel::Company);
    case LoadOlder:
    case LoadBesideUnreadable:
        ModeForm = ScreenNumber::SaveChoice;
        return SaveChoice::Load();
    case EndHiring:
        ModeForm = ScreenNumber::Office;
        return;
    case GiveUpProject:
        return GiveUp();
    case ShipWithBugs:
        ModeForm = ScreenNumber::Office;
        // The project isn't finished at once: its end waits in the event queue, with the office as
        // the screen.
        return EventQueue::AddEvent(EventQueue::ProjectDone);
    case StartOwnConsole:
        return DevelopmentStart::StartOwnConsole();
    case Dismiss:
        return DismissEmployee();
    case AskForLicense:
        return RequestLicense();
    }
}

void Message::GiveUp() {
    ProjectEnd::Abandon();
    // Seat 0 is left out, and a negative number marks an empty seat. From the seat the way leads
    // to the employee and then to the person, whose HumanTairyoku becomes 0.
    for (int32_t seat = 1; seat < CompanyState::KaishaZisyaMax; ++seat) {
        if (const int32_t syain = ZisyaSyain[seat]; syain >= 0) {
            PeopleState::HumanTairyoku[SyainHuman[syain]] = 0;
        }
    }
    Talk::AddKaiwa(Talk::Say(u"現在開発中のゲームを中止しました…"), ScreenNumber::Office);
    TalkState::KaiwaNextAction = FollowUps::LoseMorale;
}

void Message::DismissEmployee() {
    static constexpr StringView farewells[] = {
        u"…そうですか…残念ですが、明日から職探しをします。/さようなら。",
        u"いままで一生懸命働いてきたのに…/次の会社ではヒット作を作って見せます!!",
        u"ちょうどやめようと思ってたんですよ。さようなら。",
        u"今までありがとうございました。とても楽しい職場でしたので、他の方々にもよろしくお伝えください。",
        u"大変お世話になりました…/残念ではありますが、私の役割が終わったのだと思います。/"
        u"今後は１ファンとして発売されるゲームを遊んでいきたいと思います。",
    };
    People::TakeOut(SyainIndex);
    // The array's own size limits the draw, so a farewell can be added without changing a number
    // here.
    Talk::Answer(SyainIndex, Talk::Say(farewells[Chance::Rndm(std::ssize(farewells))]), ScreenNumber::Office);
    // When the dismissal was made to get room for somebody new, hiring goes on after the farewell.
    if (HiringState::KaikoMode == 1) {
        TalkState::KaiwaNextAction = FollowUps::HireAfterDismissal;
    }
}

// A console's maker looks at the company's funds, and the licence has to be paid from them, too.
void Message::RequestLicense() {
    const int32_t funds = CompanyState::Shikin;
    // There are two limits. With a price of 500 and a demand of 2,000, funds of 300 end in a
    // notice, 1,000 in a talk that refuses, and 2,000 in one that grants the licence. The notice
    // keeps ModeFormBack, so it leads to where the question would have led.
    if (funds < HardLicenseNedan[HardIndex]) {
        return Tell(NoMoney, ModeFormBack);
    }
    EventState::HelpTalk[Advice::Licenses] = 1;
    String text =
        Talk::Say(u"こんにちは、|この度は『<0>』のライセンス申請ありがとうございます。", HardName[HardIndex]);
    const bool rich = funds >= HardLiceShikin[HardIndex];
    if (rich) {
        text += Talk::Say(u"/ふむふむ。資本力についても問題ないようですね。");
        text += Talk::Say(u"/さっそくライセンスの許可と開発機材をお渡ししますので、/"
                          u"当社ハードの普及に貢献できるようなゲームソフトの開発をよろしくお願いします。|"
                          u"頑張ってくださいね!!");
    } else {
        text += Talk::Say(u"/せっかくお越し頂いたのですが、"
                          u"当社では資本に余裕のあるゲーム会社だけ集める戦略ですので、"
                          u"もう少し成長させてから改めてお越しください。");
        text += Talk::Say(u"/また次の機会が宜しくお願いします。/それではさようなら。");
    }
    Talk::AddKaiwa(text, ScreenNumber::ConsoleDetails, Talk::Say(u"ライセンス担当者"), 0, 0);
    // Nothing is deducted or unlocked here. That is left to the follow-up, which has to match the
    // text chosen above.
    TalkState::KaiwaNextAction = rich ? FollowUps::GrantLicense : FollowUps::RefuseLicense;
}

void Message::Draw(Graphics& g) {
    Paint::DrawWindow(g, 200, 110, 0, u"メッセージ");
    Paint::DrawBox(g, 26, 90, 213, 148);
    DrawText(g);
    g.SetColor(Ink::Button);
    // A notice has one button and leaves the method here. A question has two, 64 pixels apart,
    // with the highlight at 63 for yes and at 127 for no.
    if (!IsQuestion()) {
        Paint::FillRect(g, 101, 155, 38, 14);
        g.SetColor(Graphics::BLACK);
        Paint::DrawString(g, u"了解", 120, 168, Paint::CentredAt);
        GameView::AddTouch(GameView::ID_DLGCMD);
        return;
    }
    Paint::FillRect(g, 63 + 64 * YesNoX, 155, 50, 14);
    Writing::Answers(g, Graphics::BLACK, 155, GameView::VALUE_YESNOX);
}

// Looks up the caption in the table and fills in <0> with a name and <1> with a date. Texts
// without these marks stay as they are, and a caption that isn't in the table draws nothing.
void Message::DrawText(Graphics& g) {
    struct Text {
        int32_t Caption;
        StringView First, Second;
    };
    static constexpr Text texts[] = {
        {NoConnection, u"通信を許可し電波状況", u"を確認して下さい"},
        {NothingToLoad, u"ロードできるデータ", u"がありません"},
        {LastEmployee, u"最後の一人は", u"解雇できません"},
        {NewMagazine, u"ピコゲーマガジン最新号", u"が発行されました"},
        {Saving, u"ゲームセーブ中"},
        {Saved, u"ゲームセーブ完了"},
        {NoMoney, u"資金が足りません"},
        {ConsoleInWork, u"自社ハードを開発中です"},
        {FanLetter, u"ファンレターが届きました"},
        {Visiting, u"訪問中のゲームは", u"セーブできません"},
        {SaveRefused, u"セーブできませんでした", u"ゲームは続けられます"},
        {EndGame, u"ゲームを終了します"},
        {EndUnsaved, FormManager::EndUnsaved[0], FormManager::EndUnsaved[1]},
        {ReplaceSave, u"<0> <1>の", u"データに上書きしますか？"},
        {BeginAnew, u"中断データは上書きされます", u"最初から始めますか？"},
        {LoadOlder, u"中断データは上書きされます", u"ロードしますか？"},
        {BeginBesideUnreadable, u"読み込めないデータがあります", u"最初から始めますか？"},
        {LoadBesideUnreadable, u"読み込めないデータがあります", u"ロードしますか？"},
        {EndHiring, u"雇用を終了します"},
        {GiveUpProject, u"本当にこのゲームの", u"開発を中止しますか"},
        {ShipWithBugs, u"まだバグがありますが", u"出荷しますか？"},
        {StartOwnConsole, u"新ハードの開発を", u"開始しますか？"},
        {Dismiss, u"<0>さんを", u"解雇しますか"},
        {AskForLicense, u"<0>の", u"ライセンス交渉に向かいます"},
    };
    const Text* text = std::ranges::find(texts, ModeCaption, &Text::Caption);
    if (text == std::end(texts)) {
        return;
    }
    // Languages differ in which line the name belongs to.
    StringView name;
    String date;
    if (ModeCaption == ReplaceSave) {
        name = Saves::KirokuLoadGameName;
        date = Writing::Date(Saves::KirokuLoadGameDay);
    } else if (ModeCaption == Dismiss) {
        name = SyainName[SyainIndex];
    } else if (ModeCaption == AskForLicense) {
        name = HardName[HardIndex];
    }
    // Both lines get both values, so a translation may move a mark from one line to the other.
    const String first = Talk::Say(text->First, name, date), second = Talk::Say(text->Second, name, date);
    const auto draw = [&g](StringView line, int32_t y) {
        constexpr int32_t Size = 12, Room = 181; // in which a company's name can be too long
        // The font size has to stay pushed while the line is drawn, so this object must live until
        // the end of the lambda.
        const auto font = MyFormBase::PushFontSize(g, Writing::SizeFor(g, line, Size, Room));
        Writing::Line(g, Ink::Text, line, 120, y, Paint::CentredAt);
    };
    // An entry with a single text has an empty second line, and its first line then moves down to
    // the middle of the box.
    if (second.empty()) {
        draw(first, IsQuestion() ? 126 : 125);
    } else {
        draw(first, 117);
        draw(second, IsQuestion() && ModeCaption != AskForLicense ? 135 : 133);
    }
}

} // namespace game
