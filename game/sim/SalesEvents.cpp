/*
 * Carries out events about games on sale, fans and levels. The handlers take their arguments from
 * EventSuzi and EventSuzi2, whose meaning differs from one event to the next, change the state and
 * then hand a text to a conversation or an event screen. Most fan changes are written as pending
 * amounts through EachCell, while the change of generations rewrites the fan counts directly. Some
 * handlers also set GameIndex or a follow-up action for what comes after the text.
 */
#include "game/sim/SalesEvents.h"

#include <algorithm>

#include "game/sim/Chance.h"
#include "game/sim/EventScreen.h"
#include "game/sim/Ledger.h"
#include "game/sim/Sales.h"
#include "game/sim/Talk.h"
#include "game/state/Amounts.h"
#include "game/state/GenreState.h"
#include "game/state/ScreenNumber.h"

using namespace pelta;

namespace game {

namespace {

// What the secretary says of a place among the month's games, up to the last one given.
struct PlaceText {
    int32_t Last;
    StringView Text;
};
// Searched from the top, so the rows must ascend. The last one takes whatever is left, such as
// place 31.
constexpr PlaceText PlaceTexts[] = {
    {1, u"1位でした!!/どのくらいまで売れるか楽しみです!!"},
    {2, u"2位でした!!/惜しくもトップは逃しましたが、どこまで売れるか楽しみです!!"},
    {3, u"3位でした!!/もうちょっとでトップでしたね!!このあともどれくらい売れるか楽しみです!!"},
    {10, u"<0>位でした!!/みごとトップ10に入れました!!注目度もアップして販売本数が期待できます。"},
    {15, u"<0>位でした。/惜しくもトップ10入りは逃しましたが、今後注文の伸びがあるかもしれません。"},
    {20, u"<0>位でした。/宣伝等を行って知名度をあげて、次回は更に上位を目指したいですね。"},
    {25, u"<0>位でした。/"
         u"まあまあでしたが次回はもっと上を狙いたいですね。無事にチャートインしたことを喜びましょう。"},
    {30, u"<0>位でした。/なんとかチャートインすることができました。次回作は上位を狙っていきたいですね。"},
    {INT32_MAX, u"圏外だったようです…|めげずに頑張りましょう…"},
};

// Why there are more fans, and how many in each cell.
struct FanNews {
    int32_t Kind;
    // Rows are generations and columns are sexes, as in EachCell.
    Ints<5, 2> Fans;
    StringView Text;
};
constexpr FanNews FanNewsRows[] = {
    {1,
     {{5, 5}, {5, 5}, {5, 5}, {5, 5}, {5, 5}},
     u"先日のラジオ広告が好評で、巷でファンが微増しているようです!!"},
    {15, {{10, 9}, {25, 23}, {8, 6}}, u"全国の中高生を中心に|我が社のファンが|急増している模様です!!"},
    {16,
     {{0, 0}, {0, 0}, {8, 7}, {27, 21}, {10, 8}},
     u"全国の社会人を中心に|我が社のファンが|急増している模様です!!"},
    {30,
     {{0, 0}, {0, 0}, {8, 7}, {27, 21}, {10, 8}},
     u"いままで開発した|ﾏﾆｱｯｸな方向性のｹﾞｰﾑが好評で、/秋葉原を中心に我が社のファンが拡大している模様です。"},
    {31,
     {{5, 9}, {3, 15}, {7, 7}, {0, 3}, {2, 0}},
     u"いままで開発した|可愛さの方向性のｹﾞｰﾑが好評で、/女子高を中心に我が社のファンが拡大している模様です。"},
    {32,
     {{2, 1}, {6, 4}, {8, 8}, {8, 13}, {3, 2}},
     u"いままで開発した|手軽さの方向性のｹﾞｰﾑが好評で、/"
     u"電車通勤する人を中心に我が社のファンが拡大している模様です。"},
    {33,
     {{0, 0}, {9, 7}, {12, 11}, {3, 2}, {1, 0}},
     u"いままで開発した|世界観の方向性のｹﾞｰﾑが好評で、/"
     u"同人誌業界を中心に我が社のファンが拡大している模様です。"},
    {34,
     {{0, 0}, {2, 3}, {12, 1}, {20, 8}, {3, 0}},
     u"いままで開発した|作りこみの方向性のｹﾞｰﾑが好評で、/"
     u"ゲーム業界関係者を中心に我が社のファンが拡大している模様です。"},
};

// What a game and its company win by being shown in a medium.
struct Medium {
    int32_t Fans, Crowded;      // won in each cell that has fewer than that
    int32_t Fame;               // of the game
    int32_t Popularity, Famous; // of a company that has less than that
    StringView Text;
};
// Indexed by the fame that SalesNews::Fame returns, so the order and the number of rows must fit
// its results.
constexpr Medium Media[] = {
    {5, 40, 3, 4, 30, u"販売中の<0>が|三流雑誌で紹介されました!!|売上微増が期待できます。"},
    {8, 60, 6, 6, 30, u"販売中の<0>が|二流雑誌で紹介されました!!|売上アップが期待できます。"},
    {10, 90, 9, 6, 40, u"販売中の<0>が|ネット上で話題になってます!!|売上大幅アップが期待できます"},
    {15, 140, 15, 6, 50, u"販売中の<0>が|大人気雑誌で紹介されました!!|売上大幅アップが期待できます"},
    {17, 200, 20, 6, 60, u"販売中の<0>が|テレビ番組で紹介されました!!|売上大幅アップが期待できます"},
};

} // namespace

// Hands over the present count and a reference to the pending change. A visitor that assigns
// replaces a change still waiting there. The row with index 5, which ChangeGenerations also fills,
// is not visited.
template <class Visit> void SalesEvents::EachCell(const Visit& visit) {
    for (int32_t generation = 0; generation < 5; ++generation) {
        for (int32_t sex = 0; sex < 2; ++sex) {
            visit(GameZinko[generation][sex], ZinkoHenka[generation][sex]);
        }
    }
}

// Reads week 0 of the slot, so it must run before that week is shifted. The comment is the first
// row whose limit isn't below the place: place 12 gets the row for 15.
void SalesEvents::ReportFirstWeek() {
    const int32_t slot = EventSuzi, place = HanbaiChart[slot][0];
    GameIndex = HanbaiGame[slot];
    const auto comment =
        std::ranges::find_if(PlaceTexts, [&](const PlaceText& each) { return place <= each.Last; });
    Talk::AddKaiwa(Talk::Say(u"<0>の一週目の売上速報が届きました。販売数は、|", GameTitle[GameIndex]) +
                       Amounts::UNI({}, HanbaiWeekly[slot][0]) + Talk::Say(u"本でした。|売上チャートは…/") +
                       Talk::Say(comment->Text, place),
                   ScreenNumber::Office);
    TalkState::KaiwaNextAction = FollowUp::FirstWeekSeen;
}

// EventSuzi has to be the Kind of one of the rows; it is a key, not an index.
void SalesEvents::GainFans() {
    const auto kind =
        std::ranges::find_if(FanNewsRows, [](const FanNews& each) { return each.Kind == EventSuzi; });
    const FanNews& news = At(FanNewsRows, kind - std::begin(FanNewsRows));
    Expect(news.Fans);
    EventScreen::Show(Talk::Say(news.Text), EventScreen::GoodNews);
}

void SalesEvents::CelebrateMilestone() {
    static constexpr int32_t Copies[] = {10, 25, 50, 100, 200, 500, 1000, 2000}; // in ten thousands
    // Marks start at 4 here, and the list follows the one in Sales::TellMilestones. Mark 5 gives
    // 25, which is 250,000 copies written out.
    const int32_t copies = At(Copies, EventSuzi2 - 4);
    GameIndex = EventSuzi;
    // Only the Japanese text counts in ten thousands.
    EventScreen::Show(
        Talk::Say(u"<0>の売上が|<1>万本を達成しました!!|おめでとうございます。", GameTitle[GameIndex],
                  Language::Japanese() ? Amounts::Unit(copies, false) : Amounts::Comma(copies * 10'000)),
        EventScreen::GoodNews);
}

// EventSuzi tells how bad the bug is: anything but 0 leads to a recall. GameIndex must be set
// before that, since RecallGame works on it.
void SalesEvents::FindBug() {
    GameIndex = EventSuzi2;
    if (EventSuzi != 0) {
        RecallGame();
        return;
    }
    KaishaNinki -= 5;
    EachCell([](int32_t, int32_t& change) { change = -(12 + Chance::Rndm(3)); });
    EventScreen::Show(
        Talk::Say(u"た、大変です!!|販売中の<0>にバグが発見されてしまいました。/大したことないバグでしたが|"
                  u"会社の人気が下がってしまいました…",
                  GameTitle[GameIndex]),
        EventScreen::BadNews);
}

void SalesEvents::RecallGame() {
    const String& title = GameTitle[GameIndex];
    KaishaNinki -= 8;
    Talk::AddMessage(Talk::Say(u"<0>の販売終了", title));
    // Stops further sales at once; Sales::Leave then gives the slot back.
    GameEnabled[GameIndex] = MarketStage::Ended;
    // 1,200 yen a copy, paid when the player has read it.
    EventNextShikin = int32_t(-(int64_t(GameSyukka[GameIndex]) * 12 / 100));
    EventNextShikinMode = Ledger::Games;
    EachCell([](int32_t, int32_t& change) { change = -(15 + Chance::Rndm(5)); });
    EventScreen::Show(
        Talk::Say(u"た、大変です!!|販売中の<0>にバグが発見されてしまいました。/重大なバグで販売は中止され|"
                  u"一本あたり1200円で回収することになってしまいました…",
                  title),
        EventScreen::BadNews);
}

// Needs a game that still has its sales slot. The coverage counts as advertising too, so it uses
// up part of the same limit of 20.
void SalesEvents::PresentGame() {
    const Medium& medium = At(Media, EventSuzi);
    GameIndex = EventSuzi2;
    const int32_t slot = GameHanbai[GameIndex];
    Sales::AddHanbaiSendenNinki(slot, 10);
    EachCell([&](int32_t fans, int32_t& change) {
        // A crowded cell keeps whatever change was already pending.
        if (fans < medium.Crowded) {
            change = medium.Fans + Chance::Rndm(4);
        }
    });
    HanbaiNinkiLong[slot] += medium.Fame;
    // Checked before adding, so the result may pass the bound: in the first medium 29 becomes 33.
    if (KaishaNinki < medium.Famous) {
        KaishaNinki += medium.Popularity;
    }
    EventScreen::Show(Talk::Say(medium.Text, GameTitle[GameIndex]), EventScreen::GoodNews);
}

// Everybody gets older. The pupils who come now know the company from their grandparents and from those who
// are a little older.
void SalesEvents::ChangeGenerations() {
    // Kept aside because the shift overwrites this row, and the new pupils are derived from it.
    const Ints<2> eldest = GameZinko[4];
    // Runs from the back so that each row is read before it is overwritten.
    for (int32_t generation = 5; generation > 0; --generation) {
        GameZinko[generation] = GameZinko[generation - 1];
    }
    const int32_t luck = Chance::Rndm(100);
    const int32_t share = luck <= 5 ? 65 : luck <= 15 ? 50 : 40;
    for (int32_t sex = 0; sex < 2; ++sex) {
        // Row 1 already holds the former pupils here. With 100 eldest, 200 former pupils and a
        // share of 40, the first column gets 40 * 150 / 100 = 60; the second, at 35, would get 52.
        GameZinko[0][sex] = (share - 5 * sex) * ((eldest[sex] + GameZinko[1][sex]) / 2) / 100;
    }

    String text = Talk::Say(u"ファン層の世代交代が起きているようです。");
    // The advice is given once; the flag suppresses it afterwards.
    if (HelpTalk[Advice::Generations] == 0) {
        HelpTalk[Advice::Generations] = 1;
        text += Talk::Say(u"/低年齢層のファン数は伸びが良いので、"
                          u"うまく波に乗れば全体のファン数を拡大するチャンスでもあります。");
    }
    const int32_t pupils = GameZinko[0][0] + GameZinko[0][1];
    text += Talk::Say(u"/今回新しく入ってきた小学生達には我が社");
    text += Talk::Say(pupils < 50 ? u"のゲームは人気は低いようです…これから開拓していきましょう!!"
                      : pupils < 200 ? u"のゲームの人気はまあまあ高いようです。良い傾向ですね。"
                      : pupils < 350 ? u"のゲームの人気は高く学校でもはやっているようです!!"
                      : pupils < 500 ? u"のゲームのファンがたくさんいます!!これからもっと伸ばしましょう!!"
                                     : u"のゲームの人気は抜群です!!これからも勢いを維持したいものです。");
    Talk::AddKaiwa(text, ScreenNumber::Office);
    TalkState::KaiwaNextAction = FollowUp::ShowGenerations;
}

// EventSuzi 1 means a content, anything else a genre, and EventSuzi2 is its index. Levels are
// stored in tenths, so 25 is shown as 2.
void SalesEvents::RaiseLevel() {
    if (EventSuzi == 1) {
        const int32_t content = GenreState::NaiyoIndex = EventSuzi2;
        EventScreen::Show(Talk::Say(u"ゲームの方向性と内容が|マッチして <0>が|Lv<1>に成長しました!!",
                                    GenreState::NaiyoName[content], GenreState::NaiyoLevel[content] / 10),
                          EventScreen::GoodNews);
        return;
    }
    const int32_t genre = GenreState::ZyanruIndex = EventSuzi2;
    const int32_t level = GenreState::ZyanruLevel[genre] / 10;
    String text = Talk::Say(u"ゲームの方向性とジャンルが|マッチして <0>が|Lv<1>に成長しました!!",
                            GenreState::ZyanruName[genre], level);
    // Only genres bring points, on reaching level 2 or 5. The last raise can start from 79 and end
    // at 81.
    if (HoukouPointMax <= 79 && (level == 2 || level == 5)) {
        HoukouPointMax += 2;
        text += Talk::Say(u"/また新しい方向性も発見し|今後割り振れる方向性ﾎﾟｲﾝﾄが|2ﾎﾟｲﾝﾄ増加します!!");
    }
    EventScreen::Show(text, EventScreen::GoodNews);
}

// Fans leave a company that repeats itself or has nothing new.
void SalesEvents::ReportResearch() {
    // In the order of Finding from SameGame on, because the finding minus SameGame is the index.
    static constexpr StringView Repeated[] = {
        u"ジャンルと内容が連続してるため/ファン層がかなり縮小している模様です…",
        u"ジャンルが連続してるため/ファン層がやや縮小している模様です…",
        u"内容が連続してるため/ファン層がやや縮小している模様です…",
    };
    const int32_t lost = EventSuzi == Silence ? 6 : EventSuzi == SameGame ? 10 : 5; // in per cent
    const String text =
        EventSuzi == Silence
            ? Talk::Say(u"リサーチ会社の調査によると、最近の我が社はしばらくゲームを出してないために|"
                        u"ファンが離れていっているようです…")
            : Talk::Say(u"リサーチ会社の調査によると、最近の我が社は同じゲームの") +
                  Talk::Say(At(Repeated, EventSuzi - SameGame));
    // Rounded down per cell, so small cells may lose nobody: at 5 per cent, 19 fans lose none.
    EachCell([&](int32_t fans, int32_t& change) { change = -(fans * lost / 100); });
    EventStringCenter = 1;
    EventScreen::Show(text, EventScreen::BadNews);
}

void SalesEvents::CelebrateFirstRelease() {
    EachCell([](int32_t, int32_t& change) { change = Chance::Rndm(5); });
    // Added after EachCell, which assigns and would wipe out these extras. The 1 keeps them above
    // nothing even on a draw of 0.
    ZinkoHenka[0][0] += Chance::Rndm(5) + 1;
    ZinkoHenka[1][0] += Chance::Rndm(5) + 1;
    Talk::AddKaiwa(Talk::Say(u"ついに自社ゲームの発売が開始されました!!/"
                             u"さっそく全国でファンがちらほらと微増しているようです。/"
                             u"今後は宣伝も行って更に会社の知名度があがるといいですね。"),
                   ScreenNumber::Office);
    TalkState::KaiwaNextAction = FollowUp::ShowFans;
}

} // namespace game
