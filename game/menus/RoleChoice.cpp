/*
 * Fills the three roles of a game, one person at a time; FormPageNow less Planner gives the role,
 * from 0 for the planner to 2 for the musician. Choose checks the fee, records the person,
 * compares the choice with the two games before, books the fee and hands over to SoloWork with a
 * spoken reply. Choosing the planner also makes the project final through BeginPlanning. Until
 * then CallOff can return the money and lead back to the proposal.
 */
#include "game/menus/RoleChoice.h"

#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"
#include "game/media/Pictures.h"
#include "game/menus/Message.h"
#include "game/menus/SoloWork.h"
#include "game/office/People.h"
#include "game/sim/Chance.h"
#include "game/sim/EventScreen.h"
#include "game/sim/Ledger.h"
#include "game/sim/Lists.h"
#include "game/sim/ProjectUndo.h"
#include "game/sim/Talk.h"
#include "game/state/Amounts.h"
#include "game/state/GameState.h"
#include "game/state/InfoState.h"
#include "game/state/SceneState.h"

namespace game {

using namespace pelta;

void RoleChoice::Offer(Graphics& g, int32_t syain) {
    const bool jp = Language::Japanese();
    // For a specialist, SyainKyuryo serves as the index of the note in GaichuMemo, so it must stay
    // within that table.
    DrawProfile(g, IsSpecialist(syain) ? StringView(GaichuMemo[SyainKyuryo[syain]])
                   : jp                ? u"決定で頼む人を決めます"
                                       : u"決定キーで頼む人を決めます");
    DrawOffer(g, u"費用", u"決定");
    const int32_t fee = SyainHiyou[syain];
    Line(g, Shikin < fee ? Ink::Less : Ink::Text, fee == 0 ? String(u"無料") : Amounts::YEN(u"万", fee), 110,
         186, Paint::EndsAt);
}

void RoleChoice::DrawBadges(Graphics& g, int32_t syain) {
    const int32_t width = Language::Japanese() ? 32 : 40;
    // A badge is placed by its right edge, so both widths line up at the same side.
    const auto badge = [&](StringView text, int32_t right, int32_t ink, int32_t paper) {
        Fill(g, paper, right - width, 69, width, 14);
        Centred(g, ink, text, right - width, 70, width, 12);
    };
    // Slot 1 of KikakuDevSyain holds the people of the last game. The badge ends 4 pixels before
    // the other one: at a width of 32 it spans 150 to 182, and its neighbour 186 to 218.
    if (!IsTurned() && KikakuDevSyain[1][FormPageNow - Planner] == syain) {
        badge(u"前回", 214 - width, Ink::More, Graphics::WHITE);
    }
    if (IsSpecialist(syain)) {
        badge(u"外注", 218, Graphics::WHITE, Ink::Less);
    } else {
        badge(u"自社", 218, Ink::More, Graphics::WHITE);
    }
}

void RoleChoice::CallOff() {
    ProjectUndo::PutBack();
    // Gives back what Proposal::Pay took. This is right just before BeginPlanning, which charges
    // the amount to the ledger.
    Shikin += KikakuHiyou;
    KikakuSigotoNow = InfoState::InfoIndex = 0;
    Pictures::ShowEvent(EventScreen::Meeting);
    // A series of -1 means the game has no predecessor, so the plan came from the sheet for new
    // games.
    ModeForm = KikakuSeries == -1 ? ScreenNumber::NewGame : ScreenNumber::Sequel;
}

void RoleChoice::AskToAbandon() {
    Message::Ask(Message::GiveUpProject, Number, 1);
}

// Works for people, genres and contents alike. With now, last and before as 5, 5, 5 the result is
// BothTimes; 5, 5, 2 gives LastTime; 5, 2, 5 gives TimeBefore; 5, 2, 2 gives New.
Repetition::Kind RoleChoice::Compare(int32_t now, int32_t last, int32_t before) {
    if (now == last) {
        return now == before ? Repetition::BothTimes : Repetition::LastTime;
    }
    return now == before ? Repetition::TimeBefore : Repetition::New;
}

void RoleChoice::Choose() {
    const int32_t role = FormPageNow - Planner, fee = SyainHiyou[SyainIndex];
    // Somebody who is free can be chosen even when the company is in debt. For the planner, Shikin
    // is already lower by the cost of the game, so the fee has to fit into what is left.
    if (fee > 0 && Shikin < fee) {
        return Message::Tell(Message::NoMoney, Number);
    }
    KikakuDevSyain[0][role] = SyainIndex;
    // Must be set before Reply is called, which picks its words by it.
    KikakuRenzokuSyain = Compare(SyainIndex, KikakuDevSyain[1][role], KikakuDevSyain[2][role]);
    if (FormPageNow == Planner) {
        BeginPlanning();
    } else {
        KikakuHiyou += fee;
    }
    Ledger::Calcu(-fee, Ledger::Games);
    const String reply = Reply(role);
    SoloWork::Open(SoloWork::Production);
    FormX = role;
    Talk::Answer(SyainIndex, reply, SoloWork::Number);
}

// From here on the game's cost is spent, and it counts as one of the company's projects.
void RoleChoice::BeginPlanning() {
    // A reference, so the new count goes straight into the table.
    int8_t& times = KumiKakoZyanruNaiyo[ZyanruPoint[KikakuZyanru]][NaiyoPoint[KikakuNaiyo]];
    // The remainder keeps the count between 0 and 98: after 98 it starts again at 0.
    times = int8_t((times + 1) % 99);
    Cheer();
    ++KaishaProjectMax;
    // Pay took the cost from Shikin directly. It is put back first and then charged through the
    // ledger, so that it appears under Games without being paid twice.
    Shikin += KikakuHiyou;
    Ledger::Calcu(-KikakuHiyou, Ledger::Games);
    CompareGames();
}

// Somebody who sits at a desk and is silent looks forward to the game.
void RoleChoice::Cheer() {
    std::vector<int32_t> candidates;
    for (int32_t human = 0; human < HumanMax; ++human) {
        const bool sits = HumanStop[human] == 1 && HumanNowPoint[human] >= 0 && HumanNowPoint[human] <= 8;
        // The order of the tests matters: the seat is used as an index once the person is known to
        // be a regular employee.
        if (HumanEnabled[human] > 0 && HumanSyurui[human] == Staffer::Regular && HumanFukiTime[human] == 0 &&
            sits && SyainPoint[ZisyaSyain[HumanZisya[human]]] > 0) {
            candidates.push_back(human);
        }
    }
    // With nobody suitable, nobody speaks; picking from an empty list would have no valid index.
    if (!candidates.empty()) {
        const int32_t human = At(candidates, Chance::Rndm(int32_t(candidates.size())));
        People::CallFuki(human, Word::DoMyBest);
    }
}

void RoleChoice::CompareGames() {
    KikakuRenzokuZyanru = KikakuRenzokuNaiyo = Repetition::New;
    Lists::Games(); // the latest first
    // Two earlier games are needed to fill both places of the comparison; with fewer, genre and
    // content stay New.
    if (GameState::GameMax > 1) {
        const int32_t last = List[0], before = List[1];
        KikakuRenzokuZyanru =
            Compare(KikakuZyanru, GameState::GameZyanru[last], GameState::GameZyanru[before]);
        KikakuRenzokuNaiyo = Compare(KikakuNaiyo, GameState::GameNaiyo[last], GameState::GameNaiyo[before]);
    }
}

String RoleChoice::Reply(int32_t role) {
    struct Moods {
        StringView Tired, Inspired;
    };
    static constexpr Moods moods[] = {
        {u"おっと、また私の企画ですか…ちょっと連続すぎて、力が発揮できるか心配です…",
         u"ちょうど<0>のための良い案が浮かんでいたんですよ!!思う存分能力を発揮できそうです。"},
        {u"おっと、また私の絵ですか…ちょっと連続すぎて、力が発揮できるか心配です…",
         u"ちょうど<0>のための良い絵が浮かんでいたんですよ!!思う存分能力を発揮できそうです。"},
        {u"おっと、また私の音楽ですか…ちょっと連続すぎて、力が発揮できるか心配です…",
         u"ちょうど<0>のための良い曲が浮かんでいたんですよ!!思う存分能力を発揮できそうです。"},
    };
    // Two games in a row tire a person, while a pause of one game inspires. LastTime and New get
    // the ordinary replies of the role.
    if (KikakuRenzokuSyain == Repetition::BothTimes) {
        return Language::LT(moods[role].Tired);
    }
    if (KikakuRenzokuSyain == Repetition::TimeBefore) {
        return Language::LT(moods[role].Inspired, NaiyoName[KikakuNaiyo]);
    }
    return role == 0 ? PlannersReply() : role == 1 ? DesignersReply() : MusiciansReply();
}

String RoleChoice::PlannersReply() {
    const String &genre = ZyanruName[KikakuZyanru], &content = NaiyoName[KikakuNaiyo];
    // The second reply names the content; the others name the genre.
    switch (Chance::Rndm(4)) {
    case 0:
        return Language::LT(u"かしこまりました。|わたしが温めていたすばらしい<0>向けのゲームを作ります!!",
                            genre);
    case 1:
        return Language::LT(u"<0>のゲームですね。今までにない新しいものになるよう頑張ります!!", content);
    case 2:
        return Language::LT(u"了解しました。|<0>といえば私の得意ｼﾞｬﾝﾙですので、お任せ下さい。", genre);
    default:
        return Language::LT(u"なるほど、|<0>のゲームですね…。|はい、きっと面白いものを考えてみせます!!",
                            genre);
    }
}

String RoleChoice::DesignersReply() {
    const String& content = NaiyoName[KikakuNaiyo];
    // A specialist has one fixed reply, so the random ones are left to employees.
    if (IsSpecialist(SyainIndex)) {
        return Language::LT(
            u"わたしに注文して頂けるとは光栄です。『<0>』にぴったりなデザインをしたいと思います。", content);
    }
    switch (Chance::Rndm(3)) {
    case 0:
        // This reply needs two values: <0> is the company and <1> the content.
        return Talk::Say(u"あら、ついにこの日が来ましたか!!<0>発展のために『<1>』の絵を頑張ります。",
                         KaishaName, content);
    case 1:
        return Language::LT(
            u"『<0>』のゲームですね、これは面白そうだ!!/気合いを入れて描きますのでお楽しみに。", content);
    default:
        return Language::LT(u"ゲーム内容は『<0>』ですか…売れるかわかりませんけど、仕事なので描きます。",
                            content);
    }
}

String RoleChoice::MusiciansReply() {
    return Language::LT(IsSpecialist(SyainIndex)
                            ? u"わかりました。『<0>』のイメージに合った音楽になるよう頑張ります。"
                            : u"ついに私の出番ですね!!|『<0>』のゲーム性をいかす音楽を頑張ります。",
                        NaiyoName[KikakuNaiyo]);
}

} // namespace game
