/*
 * Lists the ways to advertise with their prices and carries out the one chosen. Choose first turns
 * away a company without a released game, then one that can't pay. After that it books the cost,
 * raises the standing of the project and of the games on sale, works out the change in fans and
 * reports. The change in fans is left in ZinkoHenka; GameZinko itself isn't touched here.
 */
#include "game/menus/Advertisement.h"

#include <algorithm>

#include "framework/graphics/Graphics.h"
#include "game/menus/FollowUps.h"
#include "game/menus/Message.h"
#include "game/menus/StaffPaint.h"
#include "game/sim/Chance.h"
#include "game/sim/Ledger.h"
#include "game/sim/Sales.h"
#include "game/sim/Talk.h"
#include "game/state/EventState.h"
#include "game/state/GenreState.h"
#include "game/state/SalesState.h"
#include "game/state/ScreenNumber.h"

namespace game {

using namespace pelta;
using Look = StaffPaint;

void Advertisement::DrawHead(Graphics& g) {
    Look::DrawImage(g, Pictures::imgMain, Language::Japanese() ? 85 : 101, 68, 0, 84, 30, 14);
    Look::DrawString(g, u"宣伝方法", 32, 82);
    DrawPriceHead(g);
    DrawHint(g, Ink::Label, u"知名度と自社ファンが変化します");
}

void Advertisement::DrawEntry(Graphics& g, int32_t method, int32_t y) {
    Look::Box(g, Look::Row, SendenName[method], 32, y, 130, 14);
    DrawPrice(g, SendenHiyou[method], y);
}

void Advertisement::Choose(int32_t method) {
    constexpr int32_t Radio = 2;
    SendenIndex = method;
    // Both refusals come before Calcu, so a refused choice costs nothing and raises nothing.
    if (GameState::GameMax == 0) {
        return Talk::AddKaiwa(
            Talk::Say(u"まだゲームを出してないのに宣伝をしても効果がありません。ゲームの開発をしましょう!!"),
            ScreenNumber::Office);
    }
    if (Shikin < SendenHiyou[method]) {
        return Message::Tell(Message::NoMoney, Number);
    }
    Ledger::Calcu(-SendenHiyou[method], Ledger::Advertising);
    // Radio is compared with SendenPoint, not with the method's number. The call is set only from
    // 0, so a later state of it isn't overwritten.
    if (SendenPoint[method] == Radio && EventState::EventCall[Past::Radio] == 0) {
        EventState::EventCall[Past::Radio] = 1;
    }
    RaiseProject(method);
    RaiseSales(method);
    WinFans(method);
    Report(method);
}

// Each method makes a game known up to a point. People look forward to it only before it is finished.
void Advertisement::RaiseProject(int32_t method) {
    int32_t &expectation = KikakuPara[Project::Expectation], &recognition = KikakuPara[Project::Recognition];
    // The limit is tested before the rise, so one campaign can pass it: 38 with a limit of 40 and
    // a rise of 5 becomes 43, and the next campaign adds nothing.
    if (recognition < SendenKikakuTimeiMax[method]) {
        recognition += SendenKikakuTimeiUp[method];
    }
    recognition = std::min(recognition, 100);
    if (KikakuMode <= Project::BugRemoval) {
        const int32_t popularity =
            (GenreState::ZyanruNinkiNow[KikakuZyanru] + GenreState::NaiyoNinkiNow[KikakuNaiyo]) / 10;
        // Popularities of 40 and 50 give 9. With a limit of 60, an expectation of 20 rises to 29,
        // which is below 30, but one of 21 stays as it is.
        if (expectation + popularity < SendenKikakuTimeiMax[method] / 2) {
            expectation += popularity;
        }
    }
    expectation = std::min(expectation, 100);
}

void Advertisement::RaiseSales(int32_t method) {
    for (int32_t slot = 0; slot < SalesState::HanbaiGame.size(); ++slot) {
        // A slot with a negative entry has no game to promote.
        if (SalesState::HanbaiGame[slot] >= 0) {
            Sales::AddHanbaiSendenNinki(slot, SendenBonusUpPer[method]);
        }
    }
}

// The more of those whom a method reaches are fans already, the fewer it wins.
void Advertisement::WinFans(int32_t method) {
    for (int32_t generation = 0; generation < 5; ++generation) {
        for (int32_t sex = 0; sex < 2; ++sex) {
            const int32_t gain = SendenZinkoPlus[SendenPoint[method]][generation][sex],
                          most = SendenZinkoMax[SendenPoint[method]][generation][sex];
            // A most of 0 would divide by zero, so it counts as nobody reached. 100 fans where 200
            // are the most make 50 per cent.
            const int32_t reached = most == 0 ? 0 : GameZinko[generation][sex] * 100 / most; // per cent
            int32_t& change = ZinkoHenka[generation][sex];
            if (gain < 1) {
                // A zero or a loss in the table is taken over as it is, without chance.
                change = gain;
            } else if (reached < 70) {
                // Below 5, gain / 5 would be 0, so Rndm gets 2 instead. A gain of 12 becomes 12 +
                // Rndm(2) - 1 at 50 per cent, and 6 + Rndm(3) - 1 at 80 per cent.
                change = gain + (gain < 5 ? Chance::Rndm(2) : Chance::Rndm(gain / 5) - 1);
            } else if (reached < 95) {
                change = gain / 2 + (gain < 5 ? Chance::Rndm(2) : Chance::Rndm(3) - 1);
            } else if (reached < 105 && Chance::Rndm(2) == 0) {
                change = Chance::Rndm(gain);
            }
        }
    }
}

void Advertisement::Report(int32_t method) {
    const bool alone = KikakuSigotoNow < 1 || !MakesGame();
    Talk::AddKaiwa(Talk::Say(u"<0>を行いました。/", SendenName[method]) +
                       Talk::Say(alone ? u"<0>の知名度があがりました。"
                                       : u"<0>の知名度と開発中のゲームの知名度があがりました。",
                                 KaishaName),
                   Number);
    TalkState::KaiwaNextAction = FollowUps::ShowAdvertising;
}

} // namespace game
