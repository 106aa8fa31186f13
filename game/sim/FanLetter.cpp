/*
 * Composes a letter about the newest game and works out what it does to the number of fans. Write
 * draws the writer, appends greeting and purchase to Text, and has Judge pick one of four verdicts
 * by how well genre and content match. The verdict adds its own text and closes with End, which
 * keeps the effect until ChangeFans enters it in ZinkoHenka. The order matters: Greet needs the
 * generation that ChooseWriter drew, and ChangeFans needs that, the sex and the effect.
 */
#include "game/sim/FanLetter.h"

#include "game/sim/Chance.h"
#include "game/sim/Talk.h"
#include "game/state/CompanyState.h"
#include "game/state/FanState.h"
#include "game/state/GameState.h"
#include "game/state/GenreState.h"
#include "game/state/ProjectState.h"

using namespace pelta;

namespace game {

int32_t FanLetter::NewestGame() {
    const Ints<32>& games = GameState::GameDayListGame;
    return games[GameState::GameEnabled[games[0]] == MarketStage::Announced ? 1 : 0];
}

FanLetter FanLetter::Write() {
    FanLetter letter;
    letter.game_ = NewestGame();
    letter.best_ = GameState::GameBestListGame[0];
    const int32_t genre = GameState::GameZyanru[letter.game_], content = GameState::GameNaiyo[letter.game_];
    letter.pairing_ = GenreState::Pairing(genre, content);
    letter.genre_ = GenreState::ZyanruName[genre];
    letter.content_ = GenreState::NaiyoName[content];
    letter.ChooseWriter();
    letter.Greet();
    letter.TellPurchase();
    letter.Judge();
    letter.ChangeFans();
    return letter;
}

template <class... Names> void FanLetter::Add(StringView text, const Names&... names) {
    Text += Talk::Say(text, names...);
}

// Among equals the last one is what people remember.
StringView FanLetter::Best() const {
    // Only the first four of the six parameters are compared.
    const Ints<6>& para = GameState::GamePara[game_];
    int32_t best = 0;
    for (int32_t each = 1; each < 4; ++each) {
        best = para[each] >= para[best] ? each : best;
    }
    return ProjectState::ParaName[best];
}

StringView FanLetter::Worst() const {
    const Ints<6>& para = GameState::GamePara[game_];
    int32_t worst = 0;
    for (int32_t each = 1; each < 4; ++each) {
        // Here too the last among equals wins, so if all four are equal, Best and Worst both name
        // the fourth.
        worst = para[each] <= para[worst] ? each : worst;
    }
    return ProjectState::ParaName[worst];
}

void FanLetter::ChooseWriter() {
    struct Writer {
        int32_t Below; // of the draw
        StringView Sender;
    };
    static constexpr Writer writers[] = {{25, u"小学生からの手紙"},
                                         {50, u"中高生からの手紙"},
                                         {70, u"大学生からの手紙"},
                                         {90, u"社会人からの手紙"},
                                         {100, u"熟年層からの手紙"}};
    const int32_t draw = Chance::Rndm(100);
    // The limits add up, so the chances are 25, 25, 20, 20 and 10 in a hundred. The draw is at
    // most 99, and the last limit of 100 is sure to end the loop.
    while (draw >= At(writers, generation_).Below) {
        ++generation_;
    }
    Sender = Talk::Say(writers[generation_].Sender);
}

void FanLetter::Greet() {
    const String& company = CompanyState::KaishaName;
    sex_ = Chance::Rndm(2);
    if (sex_ == 1) {
        Add(Chance::Rndm(2) != 0 ? u"　突然のお手紙で失礼します。わたしは<0>のファンの者です。"
                                 : u"　こんにちわ!!わたしは<0>の大ファンです!!",
            company);
    } else if (generation_ <= 2) {
        Add(Chance::Rndm(2) != 0 ? u"　はじめまして!!いつも<0>のゲームで遊んでいます!!"
                                 : u"　こんにちわ!!僕は<0>の大ファンです!!",
            company);
    } else {
        Add(u"　はじめまして、わたしは昔から<0>のゲームが大好きです。", company);
    }
}

void FanLetter::TellPurchase() {
    const int32_t draw = Chance::Rndm(100);
    Add(draw < 43   ? u"|　この前発売された<0>も発売日に並んで買いました!!"
        : draw < 86 ? u"|　この前発売された<0>も雑誌で見てから発売が待ち遠しくてたまりませんでした。"
                    : u"|　この前出た<0>は友達に借りて遊んでみました。",
        GameState::GameTitle[game_]);
}

void FanLetter::Judge() {
    // A bad pairing is accepted 60 times in a hundred, one slightly off 75 times, and the others
    // without a draw. For a bad pairing of a game that isn't the best seller this comes to 45 %
    // praise, 15 % complaint, 32 % regret and 8 % defence.
    const bool accepts = pairing_ == Match::Bad           ? Chance::Rndm(100) > 39
                         : pairing_ == Match::SlightlyOff ? Chance::Rndm(100) > 24
                                                          : true;
    if (accepts) {
        // The best seller must not get to Complain, which names the best seller as the game that
        // the writer liked: the letter would hold the game up against itself.
        if (pairing_ == Match::VeryGood || Chance::Rndm(100) > 24 || game_ == best_) {
            Praise();
        } else {
            Complain();
        }
    } else if (Chance::Rndm(100) > 19 || game_ == best_) {
        RegretPairing();
    } else {
        DefendPairing();
    }
}

void FanLetter::Praise() {
    Add(pairing_ == Match::Eccentric
            ? u"|　<0>と<1>の組み合わせということで心配していたのですが、すっかりハマってしまいました。"
            : u"|　<0>のジャンルは好きなのですが内容も<1>ということで楽しめました。",
        genre_, content_);
    // One praise in three names the best parameter. It wins 15 fans instead of 10, and still works
    // in groups of up to 999 fans instead of 500.
    const bool raves = Chance::Rndm(3) == 0;
    if (raves) {
        Add(u"<0>が高かったのが特によかったです!!", Best());
    }
    const bool spreads = Chance::Rndm(3) < 2;
    Add(spreads ? u"|　まわりの友達にも勧めておいたので今後も開発を頑張って下さい。"
                : u"|　大変なお仕事だと思いますが、今後も頑張ってください。さようなら。");
    End(raves ? 999 : 500, raves ? 15 : 10, spreads);
}

void FanLetter::Complain() {
    Add(u"|　<0>ということ楽しみにしていたのですが、遊んでみたらあんまり面白くなかったです…", content_);
    const bool spreads = Chance::Rndm(3) == 0;
    if (spreads) {
        Add(u"まわりの友達の評判もよくなかったです…");
    }
    Add(u"|　たぶん<0>が低かったのが原因ではないかと思いました。", Worst());
    Add(u"|　<0>みたいなゲームが好きだったのですが、次に発売するゲームには期待をしてるので頑張って下さい!!",
        GameState::GameTitle[best_]);
    End(600, -10, spreads);
}

void FanLetter::RegretPairing() {
    Add(u"|　<0>と<1>の組み合わせでは、さすがにちょっとまずいのではないでしょうか…", genre_, content_);
    // Of the writers who hate a bad pairing this much, 21 in a hundred give up being fans. They
    // don't pass it on, while the others do, at the same loss of 15.
    if (pairing_ == Match::Bad && Chance::Rndm(100) < 31) {
        const bool leaves = Chance::Rndm(100) < 21;
        Add(leaves ? u"|　いままで楽しめるゲームを作ってきてたのにガッカリしてしまいました。"
                     u"もうファンもやめようと思います。さようなら。"
                   : u"|　まわりの知り合いも「微妙だなぁ」と言ってましたので、"
                     u"次に作るゲームはおもしろい組み合わせをお願いします。応援してます!!");
        End(600, -15, !leaves);
    } else if (GameState::GamePara[game_][0] > 49) {
        Add(u"|　ゲームは楽しめたのですが、"
            u"今後はもっと良い組み合わせにすればもっと面白いものが作れると思います。");
        End(600, -8, false);
    } else {
        Add(u"|　ゲームのおもしろさも低かったですし、次は組み合わせを見直しておもしろいゲームを作って下さい。"
            u"お願いします。");
        // Half of these letters cost nothing. As they spread all the same, ChangeFans then writes
        // zeros for the friends too.
        End(600, Chance::Rndm(2) == 0 ? -3 : 0, true);
    }
}

void FanLetter::DefendPairing() {
    Add(u"|　<0>と<1>の組み合わせが世間では評判が悪いようですが、この手のゲームが大好きな人たちもいますので、"
        u"今後も良い意味で期待を裏切るゲームに期待しています!!",
        genre_, content_);
    End(600, 15, true);
}

// The limit matters only for a gain, because MagazineEvents::Vary leaves losses as they are.
void FanLetter::End(int32_t limit, int32_t fans, bool spreads) {
    FansLimit = limit;
    fans_ = fans;
    spreads_ = spreads;
}

// Friends are of the same age or a little older or younger.
void FanLetter::ChangeFans() const {
    Ints<6, 2>& change = FanState::ZinkoHenka;
    change[generation_][sex_] = fans_;
    if (spreads_) {
        // The remainder keeps the neighbours within the five generations by going round: before
        // generation 0 comes 4, and after 4 comes 0.
        const int32_t other = 1 - sex_, before = (generation_ + 4) % 5, after = (generation_ + 1) % 5;
        // Fractions are dropped towards zero. If the writer's group wins 15, the others get 7, 9,
        // 4, 6 and 3; for a loss of 15 they get the same numbers below zero. The values replace
        // what stood there and aren't added to it.
        change[generation_][other] = fans_ * 50 / 100;
        change[before][sex_] = fans_ * 60 / 100;
        change[before][other] = fans_ * 30 / 100;
        change[after][sex_] = fans_ * 40 / 100;
        change[after][other] = fans_ * 25 / 100;
    }
}

} // namespace game
