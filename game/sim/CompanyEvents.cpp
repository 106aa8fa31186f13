/*
 * Plays out the company's events as talks of the secretary. Each handler builds a text, hands it
 * to Talk::AddKaiwa() with the screen to show, and may leave a follow-up or a sum of money in
 * TalkState for afterwards. EventSuzi carries the number that came with the event, such as a
 * contract's slot or a piece of advice. The file also carries levels from one game to the next:
 * EndGame() writes them to the records through HandDown(), and the secretary's introduction brings
 * them back through TakeOver().
 */
#include "game/sim/CompanyEvents.h"

#include <algorithm>

#include "game/media/Pictures.h"
#include "game/saves/Saves.h"
#include "game/sim/Applicants.h"
#include "game/sim/Ledger.h"
#include "game/sim/Talk.h"
#include "game/state/Amounts.h"
#include "game/state/ClockState.h"
#include "game/state/ContractState.h"
#include "game/state/GameState.h"
#include "game/state/ScreenNumber.h"

using namespace pelta;

namespace game {

void CompanyEvents::PresentApplicants() {
    // Fills the list of applicants, so it must come before KoyoListMax is read.
    Applicants::Find();
    String text = Talk::Say(u"先日の『<0>』で募った入社希望者の結果が出ました…/",
                            HiringState::BosyuName[HiringState::BosyuKetteiIndex]);
    if (HiringState::KoyoListMax == 0) {
        text += Talk::Say(u"応募は0件でした…|次は他の方法で募集をかけてみましょう…");
        Talk::AddKaiwa(text, ScreenNumber::Office);
        return;
    }
    text += Talk::Say(u"なんと、|<0>人の応募がありました!!|誰を採用しましょう。", HiringState::KoyoListMax);
    // The hint about the scroll bar is given with the first list that isn't empty, and not again.
    if (HelpTalk[Advice::Applicants] == 0) {
        HelpTalk[Advice::Applicants] = 1;
        text += Talk::Say(u"/なお、スクロールバーを下に移動すれば過去の職歴も見れますよ。");
    }
    // The cursor and scroll position may be left from another form; the list has to open at its
    // top.
    StatusX = StatusY = FormY = 0;
    FormPageNow = StaffPurpose::Hire;
    Talk::AddKaiwa(text, ScreenNumber::Applicants);
}

void CompanyEvents::MissDeadline() {
    // EventSuzi is the slot that Calendar::CountDeadlines() put into the event. ZyuchuIndex keeps
    // it for the follow-up, which runs after the talk.
    ContractState::ZyuchuIndex = EventSuzi;
    Talk::AddKaiwa(Talk::Say(u"<0>の納期がきてしまいました。",
                             ContractState::AnkenName[ContractState::ZyuchuAnken[EventSuzi]]),
                   ScreenNumber::Office);
    TalkState::KaiwaNextAction = FollowUp::LoseContract;
}

void CompanyEvents::SuggestMove() {
    Talk::AddKaiwa(Talk::Say(u"そろそろオフィスを移転して、会社の規模を大きくするのはどうでしょうか？"),
                   ScreenNumber::Office);
    TalkState::KaiwaNextAction = FollowUp::OfferMove;
}

void CompanyEvents::Help() {
    String text;
    // Each advice that is queued needs a case here; without one the talk would be empty.
    switch (EventSuzi) {
    case Advice::Welcome:
        // Leaves at once because the introduction adds its own talk, and the end of this method
        // would add an empty one.
        IntroduceSecretary();
        return;
    case Advice::OldGames:
        text =
            Talk::Say(u"発売したゲームが<0>作をこえました。/"
                      u"次にゲームを発売すると、過去に発売したゲームの詳細データが古い順に消されていきます。/"
                      u"殿堂入りしたゲームもここで消えてしまうと続編が作れなくなってしまうのでご注意下さい。/"
                      u"いままでの最高販売数や累計販売数などは残っているのでご安心下さい!!",
                      GameState::GameMax);
        break;
    case Advice::ResearchData:
        text = Talk::Say(u"研究データがかなり蓄積されてきましたね。/"
                         u"左上のフロッピーの絵は現在の研究データ量を表しています。/"
                         u"研究データは社員のレベルアップに使ったり、開発中のゲームに使うことが出来ます。");
        break;
    case Advice::Points:
        // Two wordings of the same advice: the Japanese one speaks of swiping and tapping, the
        // other of keys. A change of content has to be made in both.
        text = Language::Japanese()
                   ? u"ついにゲームの開発が開始されました。/"
                     u"パソコンから飛び出るのは開発してるゲームのポイントで、"
                     u"おもしろさや独創性やバグなどがあります。/"
                     u"メイン画面の情報バー上でスワイプするとスクロールして、タップで詳細も見れます。"
                   : Talk::Say(u"ついにゲームの開発が開始されました。/"
                               u"パソコンから飛び出るのは開発してるゲームのポイントで、"
                               u"おもしろさや独創性やバグなどがあります。/"
                               u"メイン画面で上下キーを押すと情報バーがスクロールして、"
                               u"決定キーで詳細も見れます。");
        break;
    case Advice::Licenses:
        text = Talk::Say(u"会社も順調に成長してきましたね。/"
                         u"そろそろ何かゲーム機の開発ライセンスを取得してみてはどうでしょうか。/"
                         u"費用はかかりますがパソコンで出すよりも多くの売上本数が望めますよ。");
        break;
    case Advice::Funds:
        text = Talk::Say(u"かなり資金が潤沢になって来ましたね!!/"
                         u"しかしここからのお金の使い方もよく考えないといけません。/"
                         u"宣伝等に投資してファン層を開拓しておくと、会社の将来も安定すると思われます。");
        break;
    }
    Talk::AddKaiwa(text, ScreenNumber::Office);
}

void CompanyEvents::IntroduceSecretary() {
    Pictures::ShowOffice(KaishaOffice);
    // Done before the player can act, so that a new company starts with the levels reached in
    // earlier games.
    TakeOver();
    Talk::AddKaiwa(
        Talk::Say(u"こんにちわ!!/これから<0>の秘書を務めさせてもらう、|筆野ふで子と申します。/"
                  u"初めての方も、すでに私のことをどこかで知ってる方も、今後ともよろしくお願い致します。/"
                  u"今後は人気ゲームを出すためにサポートさせて頂きます。|"
                  u"日本ゲーム躍進大賞を狙っていっしょに頑張りましょう!!/"
                  u"ゲームで困ったことがあれば、いつでもメニューから「ｼｽﾃﾑ」の「遊び方」を開いてくださいね。/"
                  u"まずは社員が少ないので、|メニューを開いて|「社員」-「雇用する」を行いましょう。",
                  KaishaName),
        ScreenNumber::Office);
}

// The state pays for the first year. From the second one on the secretary warns once, and then it costs.
void CompanyEvents::EndYear() {
    // The steps are passed in this order. The first year's end leads to Paid,
    // Calendar::InviteToShows() makes it WarningDue in January, and the warning makes it Warned.
    // From then on each call goes through to the salaries below.
    enum { FirstYear = 0, Paid = 1, WarningDue = 2, Warned = 3 };
    if (HelpTalk[Advice::Salaries] == FirstYear) {
        HelpTalk[Advice::Salaries] = Paid;
        Talk::AddKaiwa(
            Talk::Say(u"年度末になりました。来期分の社員の合計年俸が引かれます。/"
                      u"しかし今期はゲーム振興特例法により国が年俸を負担してくれました!!/"
                      u"来期からは年度末に社員全員分の年俸が引かれるので、資金難にご注意ください。"),
            ScreenNumber::Office);
        return;
    }
    if (HelpTalk[Advice::Salaries] == WarningDue) {
        HelpTalk[Advice::Salaries] = Warned;
        Talk::AddKaiwa(Talk::Say(u"そろそろ年度末が近づいてきました。/"
                                 u"3月末には社員の年俸が引かれるので今のうちに資金繰りを考えておくと良いと"
                                 u"思われます。"),
                       ScreenNumber::Office);
        return;
    }
    int32_t salaries = 0;
    // Seat 0 draws no salary, and a negative entry in ZisyaSyain is an empty seat.
    for (int32_t seat = 1; seat < KaishaZisyaMax; ++seat) {
        if (const int32_t syain = ZisyaSyain[seat]; syain >= 0) {
            salaries += SyainKyuryo[syain];
        }
    }
    Talk::AddKaiwa(Talk::Say(u"年度末になりました。|来期分の社員の合計年俸|<0>が引かれます。",
                             Amounts::YEN(u"万円", salaries)),
                   ScreenNumber::Office);
    // Nothing has been taken from the funds yet: the sum above is for the text, and the payment is
    // left to the follow-up.
    TalkState::KaiwaNextAction = FollowUp::PaySalaries;
}

void CompanyEvents::OpenSafe() {
    // In units of 10,000 yen. The text below names the same amount, so both must change together.
    TalkState::KaiwaNextShikin = 1500;
    TalkState::KaiwaNextShikinMode = Ledger::Others;
    Talk::AddKaiwa(Talk::Say(u"ちょっと会社の資金が少なくなってしまいましたね…/"
                             u"しょうがないので隠し金庫にあった1500万円を出すことにしましょう。/"
                             u"開発中に資金がなくなると、最悪のケースで開発中止もありえます。/"
                             u"もう残り財産はありませんので今後は資金難になる前に「開発」-「受注開発」で"
                             u"仕事を受けるようにしましょう。"),
                   ScreenNumber::Office);
}

void CompanyEvents::EndGame() {
    // Raises the records before anything is saved, so that the levels of this game are among what
    // Saves finds.
    HandDown();
    Saves::HiScoreSave();
    Saves::KeepRecords();

    const Ints<10>& projects = GameState::KaishaBestProject;
    const Ints<10>& copies = GameState::KaishaBestHonsu;
    // The list has no gaps, so the index of the first -1 is its length: 12, 7, -1 gives 2. A full
    // list has no -1 and gives 10.
    GameState::BestListMax = int32_t(std::ranges::find(projects, -1) - projects.begin());
    // Becomes an index, used for both the name and the copies. Of equal sales the first wins, and
    // an empty list gives 0, which is still a valid place.
    const int64_t best =
        std::max_element(copies.begin(), copies.begin() + GameState::BestListMax) - copies.begin();
    Talk::AddKaiwa(Talk::Say(u"<0>年が終了しました。これにてゲームは一区切りとなります。/"
                             u"<1>は<2>作のゲームを発売し、累計で <3>本の売上げを記録しました。/"
                             u"最も売れたゲームソフトは|<4>で|<5>本を記録しました。/"
                             u"この後もまだまだゲームを遊べます。しかしスコアの総資産は更新されません。/"
                             u"次回ニューゲームではここまでのジャンルと内容のレベルが引き継がれてハイスコアの"
                             u"更新がしやすくなります。",
                             ClockState::GameEndYear, KaishaName, GameState::GameMax,
                             Amounts::UNI({}, KaishaUriage), GameState::KaishaBestName[best],
                             Amounts::UNI({}, copies[best])),
                   ScreenNumber::Ending);
}

void CompanyEvents::TakeOver() {
    // Taking the larger value means that a record never lowers what the company has, and that a
    // second call changes nothing.
    HoukouPointMax = std::max(HoukouPointMax, RecordState::KirokuHoukouPoint);
    for (int32_t genre = 0; genre < ZyanruMax; ++genre) {
        ZyanruLevel[genre] = std::max(ZyanruLevel[genre], RecordState::KirokuZyanruLevel[genre]);
    }
    for (int32_t content = 0; content < NaiyoMax; ++content) {
        NaiyoLevel[content] = std::max(NaiyoLevel[content], RecordState::KirokuNaiyoLevel[content]);
    }
}

void CompanyEvents::HandDown() {
    if (KaishaVisited) {
        return; // it is another player's heritage
    }
    // The mirror of TakeOver(): a record only grows. A record of 5 stays when this game reached 3.
    RecordState::KirokuHoukouPoint = std::max(RecordState::KirokuHoukouPoint, HoukouPointMax);
    for (int32_t genre = 0; genre < ZyanruLevel.size(); ++genre) {
        int32_t& record = RecordState::KirokuZyanruLevel[genre];
        record = std::max(record, ZyanruLevel[genre]);
    }
    for (int32_t content = 0; content < NaiyoLevel.size(); ++content) {
        int32_t& record = RecordState::KirokuNaiyoLevel[content];
        record = std::max(record, NaiyoLevel[content]);
    }
}

} // namespace game
