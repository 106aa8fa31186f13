/*
 * Tells the player how a project ends and what befalls it on the way. EventQueue calls the public
 * methods, which take no parameters: what they need comes in EventSuzi and EventSuzi2 and in the
 * shared project state. EndProject is the hub: it sends contracts and consoles on to their
 * follow-ups, and a game either into bug removal or to CompleteGame, which gives it a row, a title
 * and a closing speech. Most methods end by queueing a talk or opening an event screen, and where
 * the player must act next, KaiwaNextAction names the step that follows.
 */
#include "game/sim/DevelopmentEvents.h"

#include <algorithm>

#include "framework/graphics/Font.h"
#include "game/media/Sounds.h"
#include "game/sim/Chance.h"
#include "game/sim/CrowdFaces.h"
#include "game/sim/Development.h"
#include "game/sim/EventScreen.h"
#include "game/sim/Talk.h"
#include "game/state/ContractState.h"
#include "game/state/CursorState.h"
#include "game/state/GenreState.h"
#include "game/state/InfoState.h"
#include "game/state/ScreenNumber.h"
#include "platform/engine/Characters.h"

using namespace pelta;

namespace game {

void DevelopmentEvents::EndProject() {
    // A contract can be done in the very tick in which its time runs out; then it has been taken away by now.
    if (KikakuSigotoNow < 1) {
        return;
    }
    // Points still in the air must be counted first, as the bug check and the closing speech below
    // both read KikakuPara.
    Development::LandPoints();
    switch (KikakuMode) {
    case Project::Contract: {
        const int32_t contract = ContractState::ZyuchuAnken[KikakuZyuchu];
        Talk::AddKaiwa(Talk::Say(u"受注開発していた、|<0>が完成しました。さっそく納品しましょう。",
                                 ContractState::AnkenName[contract]),
                       ScreenNumber::Office);
        TalkState::KaiwaNextAction = FollowUp::DeliverContract;
        break;
    }
    case Project::ConsoleFirstHalf:
        Talk::AddKaiwa(Talk::Say(u"自社ハード開発の前半工程が完了しました!!/これから後半工程に入ります。"),
                       ScreenNumber::Office);
        TalkState::KaiwaNextAction = FollowUp::BeginSecondHalf;
        break;
    case Project::ConsoleSecondHalf:
        Talk::AddKaiwa(
            Talk::Say(
                u"ついに自社ハードが完成しました!!あとは名前をつければ出荷が開始されます。/"
                u"自社ハードは販売終了がありませんし、ゲームソフトを発売すればハードの出荷数も延びます。"),
            ScreenNumber::Office);
        TalkState::KaiwaNextAction = FollowUp::NameOwnConsole;
        break;
    default:
        CursorState::StatusX = 1; // on shipping it, not on giving it up
        // Only the first end of a game can lead to bug removal. That changes KikakuMode, so when
        // the work is done again this test fails and the game is completed, whatever its bug
        // count.
        if (KikakuMode == Project::Game && KikakuPara[Project::Bugs] != 0) {
            BeginBugRemoval();
        } else {
            CompleteGame();
        }
    }
}

void DevelopmentEvents::BeginBugRemoval() {
    String text = KikakuSeries == -1
                      ? Talk::Say(u"開発中のゲームが完成しました。")
                      : Talk::Say(u"『<0>』の続編の開発が完了しました。", GameTitle[KikakuSeries]);
    // HelpTalk remembers that the long explanation has been given. From then on the short notice
    // is used.
    if (HelpTalk[Advice::BugRemoval] == 0) {
        HelpTalk[Advice::BugRemoval] = 1;
        text += Talk::Say(u"/これから開発中に発生していたバグ取り作業に入ります。/"
                          u"バグは消すたびに研究データが手に入り、社員のﾚﾍﾞﾙｱｯﾌﾟなどに使えます。/"
                          u"また開発中のゲーム情報の画面からバグが残っていても出荷することができます。");
    } else {
        text += Talk::Say(u"/これからバグ取り作業に入りますが、途中でも出荷できます。");
    }
    // This mode is what brings the next EndProject to CompleteGame instead of back here.
    KikakuMode = Project::BugRemoval;
    Talk::AddKaiwa(text, ScreenNumber::Office);
}

// The row comes first, since the title is written into it. Title and Announcement still read the
// series' earlier game through KikakuSeries, which is why FreeGameRow must not give that row away.
// GameMax isn't raised here, so it counts the earlier games throughout.
void DevelopmentEvents::CompleteGame() {
    GameIndex = FreeGameRow();
    GameTitle[GameIndex] = Title();
    const String text = Announcement() + StrongestParameter() + Pairing();
    NoteRecords();
    RestStaff();
    KikakuMode = Project::FinishedGame;
    Talk::AddKaiwa(text, ScreenNumber::Project);
}

// With all rows taken, the oldest game is forgotten, but never the one that is being continued.
int32_t DevelopmentEvents::FreeGameRow() {
    int32_t oldest = -1;
    for (int32_t game = 0; game < GameEnabled.size(); ++game) {
        // A row without a market stage is free, and the first such row ends the search, so the
        // oldest game found so far matters only when all rows are taken.
        if (GameEnabled[game] == MarketStage::None) {
            return game;
        }
        // With equal days the lower row stays chosen, as the comparison is strict.
        if (game != KikakuSeries && (oldest == -1 || GameDay[game] < GameDay[oldest])) {
            oldest = game;
        }
    }
    GameEnabled[oldest] = MarketStage::None;
    // The sales of the old game would go on in the name of the new one.
    std::ranges::replace(HanbaiGame, oldest, -1);
    return oldest;
}

String DevelopmentEvents::Title() {
    return KikakuSeries == -1 ? Talk::Say(u"ゲーム 第<0>作", KikakuProject + 1) : SequelTitle(KikakuSeries);
}

// The first title of the series, as much of it as the bars have room for, and a number.
String DevelopmentEvents::SequelTitle(int32_t before) {
    constexpr int32_t Room = 85;
    // GameSeriesTime counts from 0 for a first game, so its sequel gets the number 2 and the next
    // one 3.
    const String number = NumberText(int64_t(GameSeriesTime[before] + 2));
    const String first =
        GameSeriesMoto[before].empty() ? Language::LT(u"続編のｹﾞｰﾑ") : GameSeriesMoto[before];
    // Widths are measured in this font, so a title is judged by its drawn width and not by its
    // number of characters.
    const Font font = Font().Fitting();
    if (const String title = Text(first, u" ", number);
        !Language::Japanese() && font.PlainWidth(title) < Room) {
        return title;
    }
    // Drops one unit at a time from the end of the name until name and number fit together, this
    // time without a space. If not even the shortest beginning fits, the whole name is returned
    // without a number.
    for (size_t length = first.size(); length > 0; --length) {
        const String title = Text(platform::Characters::Beginning(first, length), number);
        if (font.PlainWidth(title) < Room) {
            return title;
        }
    }
    return first;
}

String DevelopmentEvents::Announcement() {
    if (KikakuSeries != -1) {
        return Talk::Say(u"開発中だった|『<0>』の続編が|ついに完成しました!!", GameTitle[KikakuSeries]);
    }
    // GameMax is still the count before this game: with 4 games out, this one is announced as the
    // fifth.
    return GameMax == 0 ? Talk::Say(u"記念すべき１作品目のゲームソフトがついに完成しました!!")
                        : Talk::Say(u"<0>作品目のゲームソフトがついに完成しました!!", GameMax + 1);
}

String DevelopmentEvents::StrongestParameter() {
    // Only the first four values compete, and among equals the first one wins. The distance from
    // the start is also the index of its name.
    const auto strongest = std::max_element(KikakuPara.begin(), KikakuPara.begin() + 4);
    const String& name = ParaName[strongest - KikakuPara.begin()];
    // The limits belong to the lower step: 30 is still called low, 60 a good tendency and 100
    // promising. Only from 101 is the hall of fame mentioned.
    if (*strongest <= 30) {
        return Talk::Say(u"/今回は<0>が高いものの、全体は低調です…", name);
    }
    if (*strongest <= 60) {
        return Talk::Say(u"/今回は<0>が高くて良い傾向です。", name);
    }
    return *strongest <= 100 ? Talk::Say(u"/今回は<0>が高く期待が持てるんじゃないでしょうか。", name)
                             : Talk::Say(u"/今回は<0>が高く殿堂入りが期待できます!!", name);
}

String DevelopmentEvents::Pairing() {
    switch (GenreState::Pairing(KikakuZyanru, KikakuNaiyo)) {
    case Match::Eccentric:
        return Talk::Say(u"/組み合わせの奇抜さはどこまで受け入れられるか不安ですね…");
    case Match::Bad:
        return Talk::Say(u"/組み合わせの悪さは売上げに影響が出てしまうかもしれません…");
    case Match::VeryGood:
        return Talk::Say(u"/組み合わせの良さは売上にも大きくプラスしそうですよ!!");
    // An ordinary pairing adds no page to the speech.
    default:
        return {};
    }
}

void DevelopmentEvents::NoteRecords() {
    // Marks from the game before would otherwise show up as new records of this one.
    NewParaBest.Fill(0);
    for (int32_t para = 0; para < KaishaParaBest.size(); ++para) {
        // Equalling a record doesn't count. If the best is 50, a 50 changes nothing and a 51
        // replaces it.
        if (KikakuPara[para] > KaishaParaBest[para]) {
            KaishaParaBest[para] = KikakuPara[para];
            NewParaBest[para] = GameMax > 0; // the first game can't but be the best
        }
    }
}

void DevelopmentEvents::RestStaff() {
    // Seat 0 is left out, and a negative entry is an empty seat, which must not be used as an
    // index into SyainHuman.
    for (int32_t seat = 1; seat < KaishaZisyaMax; ++seat) {
        if (const int32_t syain = ZisyaSyain[seat]; syain >= 0) {
            HumanWait[SyainHuman[syain]] = 40;
        }
    }
}

void DevelopmentEvents::AskForPowerUp() {
    // The request may have waited in the queue until the work was over. Then there is nothing left
    // to raise and nobody asks.
    if (KikakuSigotoNow < 1) {
        return;
    }
    // EventSuzi holds the person on the screen. The talk needs the employee's own number, so it is
    // looked up here.
    SyainIndex = HumanSyain[EventSuzi];
    ChosenBomb = 0;
    // Must run before the name is read below, because it settles ChosenMode.
    ChooseParameter();
    ChosenData = 20;
    // Dividing first makes the price a multiple of ten: funds of 50123 give 250 * 10 = 2500. Below
    // 10200 it stays at 500, even with debts, and from 160000 on it is 8000.
    ChosenHiyou = std::clamp(Shikin / 200 * 10, 500, 8000);

    const String& name = ParaName[ChosenMode];
    String text;
    if (KikakuMode == Project::Contract) {
        text = Talk::Say(u"社長。/<0>の|<1>アップに挑戦したいのですが。許可を頂けるでしょうか…",
                         ContractState::AnkenName[ContractState::ZyuchuAnken[KikakuZyuchu]], name);
    } else if (MakesConsole()) {
        text = Talk::Say(u"社長。/自社ハード開発の|<0>アップに挑戦したいのですが。許可を頂けるでしょうか…",
                         name);
    } else {
        text = Talk::Say(u"社長。/開発中のゲームの|<0>アップに挑戦したいのですが。許可を頂けるでしょうか…",
                         name);
    }
    Talk::Answer(SyainIndex, text, ScreenNumber::Office);
    TalkState::KaiwaNextAction = FollowUp::TryPowerUp;
}

// Work with targets is helped where it hasn't reached them; a game anywhere.
void DevelopmentEvents::ChooseParameter() {
    if (MakesGame()) {
        ChosenMode = Chance::Rndm(4);
        return;
    }
    // Otherwise the last choice stands, provided that it is one of the four values.
    if (const int32_t missing = Development::ChooseMissing(); missing >= 0) {
        ChosenMode = missing;
    } else if (ChosenMode > Project::Sound) {
        ChosenMode = 0; // all is done, and what was chosen last was the use of an item
    }
}

void DevelopmentEvents::QueueAtShops() {
    constexpr int32_t Force = 93, Robot = 94; // who come when the queue is long
    // A reference, so lowering people further down also lowers the count kept in ExpoState.
    int32_t& people = ExpoState::HumanDexMax;
    people = EventSuzi;
    for (int32_t person = 0; person < people; ++person) {
        ExpoState::HumanDexTime[person] = Chance::Rndm(12);
        const int32_t somebody = CrowdFaces::Anybody();
        // Places 9 and 10 are the tenth and eleventh in the queue, so a queue of nine has neither
        // of the two.
        CrowdFaces::LookLike(person, person == 9 ? Force : person == 10 ? Robot : somebody);
    }
    // For such a game the robot brings its whole series.
    if (people >= 12) {
        for (int32_t person = 0; person < people; ++person) {
            CrowdFaces::LookLike(person, Robot);
        }
        // Faces were set for everybody, but only the first eleven remain in the count: an
        // EventSuzi of 15 ends as 11 robots.
        people = 11;
    }
    Sounds::SoundPlay(Sounds::Effect, Sounds::GoodNews);
    Talk::FillPages(Talk::Say(u"行列ができてます!!/開発中のゲームの<0>に|期待する人々がゲームショップに|"
                              u"列をなしているようです!!",
                              ParaName[EventSuzi2]),
                    ScreenNumber::Office, 15, 3, false);
    EventScreen::SetPicture(EventScreen::ShopQueue);
    TalkState::KaiwaPage = 1; // the first one is the headline
    EventScreen::Open(ScreenNumber::ShopQueue);
}

void DevelopmentEvents::FinishAlpha() {
    // The info is locked before the talk that leads to the choice of a designer. FinishBeta does
    // the same for the musician.
    InfoState::InfoLock = 1;
    String text = Talk::Say(u"開発中のゲームのα版が完成しました。これから本格的に絵を入れていきましょう。/"
                            u"キャラクターデザインは誰に頼みましょうか。");
    if (GameMax == 0) {
        text += Talk::Say(u"/社内のデザイナー経験者か外部の専門家が作れます。");
    }
    Talk::AddKaiwa(text, ScreenNumber::Office);
    TalkState::KaiwaNextAction = FollowUp::ChooseDesigner;
}

void DevelopmentEvents::FinishBeta() {
    InfoState::InfoLock = 1;
    String text = Talk::Say(u"開発中のゲームのβ版が完成しました。最後に音楽を作りこみましょう。");
    if (GameMax == 0) {
        text += Talk::Say(u"/社内のサウンドクリエイター経験者か外部の専門家が作れます。");
    }
    Talk::AddKaiwa(text, ScreenNumber::Office);
    TalkState::KaiwaNextAction = FollowUp::ChooseMusician;
}

void DevelopmentEvents::FailPower() {
    String text;
    // Unlike the other events, this one is told without a game in work too, and then no value is
    // touched.
    if (KikakuSigotoNow < 1 || KikakuMode > Project::BugRemoval) {
        text = Talk::Say(
            u"た、大変です!!|停電が発生しました…/しかし、|開発中のゲームもなく|特に影響はありませんでした…");
    } else {
        for (int32_t para = 0; para < 4; ++para) {
            // Each value has its own roll. With a roll of 10, 60 percent is left, so 50 becomes 60
            // * 50 / 100 = 30. Multiplying first keeps small values from being rounded to nothing.
            KikakuPara[para] = (70 - Chance::Rndm(20)) * KikakuPara[para] / 100;
        }
        text = Talk::Say(u"た、大変です!!|停電が発生して開発中のゲームのポイントが減少しました…");
    }
    EventActionMode = EventScreen::LightsOn;
    EventScreen::Show(text, EventScreen::BadNews);
}

// From now on the work leans towards what has turned out well.
void DevelopmentEvents::PraiseParameter() {
    KikakuEventTime[Project::Focus] = EventSuzi;
    // Show has no sound for the Idea picture, so one is played here.
    Sounds::SoundPlay(Sounds::Effect, Sounds::Good);
    EventHyouzyou = EventScreen::Glad;
    EventScreen::Show(Talk::Say(u"開発中のゲームの|<0>がかなり高くなってきましたね!!/今後の開発は、|"
                                u"更に<0>を掘り下げていきたいと思います。",
                                ParaName[EventSuzi]),
                      EventScreen::Idea);
}

// What an incident does to the game was done when it happened.
void DevelopmentEvents::TellIncident() {
    static constexpr StringView Bad[] = {
        u"た、大変です!!|現在開発中のゲームに|よく似たものが発売されました/売上に悪影響がでそうです…",
        u"た、大変です!!|ゲームの開発機材が故障してしまいました…/すぐに復旧したものの開発した|"
        u"ポイントの一部が消えてしまいました…",
    };
    static constexpr StringView Good[] = {
        u"現在開発中のゲームが|ﾊｰﾄﾞｰﾒｰｶｰの主力ﾀｲﾄﾙとして|援護されることになりました!!/"
        u"発売後の売上大幅アップが|期待できます。",
        u"現在開発中のゲームが|今週発売のゲーム雑誌で大きく特集されました!!/発売後の売上大幅アップが|"
        u"期待できます。",
        u"開発中のゲームのアイデアが|急にあふれでてきました!!/ゲームのポイントが|全体的に大幅上昇しました!!",
    };
    if (EventSuzi == Project::Mishap) {
        // EventSuzi2 counts from 1, so 1 picks the first text. The order of both lists is
        // therefore tied to the numbers with which incidents are queued.
        EventScreen::Show(Talk::Say(At(Bad, EventSuzi2 - 1)), EventScreen::BadNews);
    } else {
        EventScreen::Show(Talk::Say(At(Good, EventSuzi2 - 1)), EventScreen::GoodNews);
    }
}

} // namespace game
