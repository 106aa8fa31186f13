/*
 * Pages through the consoles, either to inform or to choose one for the project. FormPageNow tells
 * which screen opened the page and so where Leave goes. Select works only when a console is to be
 * chosen: with a licence it becomes the project's hardware, without one AskForLicense takes over.
 * The drawing is split by topic, and whether a licence is held decides which price and button
 * appear.
 */
#include "game/menus/ConsoleDetails.h"

#include "framework/resources/Image.h"
#include "game/menus/Message.h"
#include "game/menus/PageArrows.h"
#include "game/menus/Writing.h"
#include "game/sim/ConsoleMarket.h"
#include "game/sim/Talk.h"
#include "game/state/Amounts.h"
#include "game/state/CompanyState.h"
#include "game/state/GameState.h"
#include "game/state/ProjectState.h"
#include "game/state/ScreenNumber.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

void ConsoleDetails::Key() {
    PageArrows::Turn(StatusX, HardListMax);
    if (KeyFlag == GameKey::Back) {
        Leave();
    } else if (KeyFlag == GameKey::Select && Chooses()) {
        Choose();
    }
}

void ConsoleDetails::Leave() {
    // The order has to match the values of FormPageNow, from 0 to 3.
    static constexpr Ints<4> screens{ScreenNumber::NewGame, ScreenNumber::MarketResearch,
                                     ScreenNumber::Sequel, ScreenNumber::Office}; // from where it was opened
    ModeForm = screens[FormPageNow];
    if (Chooses()) {
        StatusY = 0;
    }
}

void ConsoleDetails::Choose() {
    // The index is set even without a licence, because AskForLicense looks up the price by it.
    HardIndex = Console();
    if (HardLicenseHave[HardIndex] != 0) {
        ProjectState::KikakuHard = HardIndex;
        Leave();
    } else {
        AskForLicense();
    }
}

// Whoever plans a sequel is known to the makers; what the licence costs is looked at when the player agrees.
void ConsoleDetails::AskForLicense() {
    // The refusals come first, for want of a released game and then of money, so the question is
    // asked only when neither applies. Nothing is paid here.
    if (FormPageNow == ForGame && GameState::GameMax == 0) {
        Talk::AddKaiwa(Talk::Say(u"まだゲームを発売したことがないのに、ライセンス交渉は無謀です。/"
                                 u"まずはパソコンゲームの開発を行ってみましょう。"),
                       ScreenNumber::ConsoleDetails);
    } else if (FormPageNow == ForGame && CompanyState::Shikin < HardLicenseNedan[HardIndex]) {
        Message::Tell(Message::NoMoney, ScreenNumber::ConsoleDetails);
    } else {
        Message::Ask(Message::AskForLicense, ScreenNumber::ConsoleDetails, 0);
    }
}

void ConsoleDetails::Draw(Graphics& g) {
    const String title = Talk::Say(Chooses() ? u"開発ハード " : u"ハード情報 ");
    Paint::DrawWindow(g, 218, 170, 11, Text(title, StatusX + 1, u"/", HardListMax));
    Paint::DrawBox(g, 18, 85, 220, 195);
    PageArrows::Draw(g, 30, 206, 50, HardListMax == 1);
    // Without a picture the place stays empty, and the rest is drawn all the same.
    if (const Paint::Picture& picture = Paint::Hardware(HardGraph[Console()])) {
        g.DrawImage(picture, 32, 102);
    }
    Writing::Centred(g, Ink::Text, HardName[Console()], 15, 70, 210, 12);
    DrawMaker(g);
    DrawSuccess(g);
    DrawLicense(g);
    DrawExperience(g);
}

void ConsoleDetails::DrawMaker(Graphics& g) {
    // -1 is the player's own company, which gets its label here and not from MakerName.
    const int32_t maker = HardMaker[Console()];
    Writing::Line(g, Ink::Label, u"ﾒｰｶｰ", 128, 106);
    Writing::Line(g, Ink::Text, maker == -1 ? StringView(u"自社") : ConsoleMarket::MakerName(maker), 210, 106,
                  Paint::EndsAt);
}

void ConsoleDetails::DrawSuccess(Graphics& g) {
    const int32_t sold = HardSyukka[Console()];
    Writing::Line(g, Ink::Label, u"出荷", 128, 122);
    // -1 is shown as dashes. Other numbers are cut to whole units of ten thousand: 1,234,567
    // becomes 123.
    Writing::Line(g, Ink::Text, sold == -1 ? Talk::Say(u"--万台") : Amounts::UNI(u"万台", sold / 10'000), 210,
                  122, Paint::EndsAt);
    Writing::Line(g, Ink::Label, u"市場ｼｪｱ", 128, 138);
    Writing::Line(g, Ink::Text, Text(Share(), u"%"), 210, 138, Paint::EndsAt);
    Writing::Line(g, Ink::Label, u"発売日", 128, 154);
    Writing::Line(g, Ink::Text, Writing::Date(HardDay[Console()]), 210, 170, Paint::EndsAt);
}

int32_t ConsoleDetails::Share() {
    int64_t all = 0;
    for (int32_t hard = 0; hard < HardMax; ++hard) {
        // Only consoles on sale count towards the total.
        all += HardEnabled[hard] == MarketStage::OnSale ? HardSyukka[hard] : 0;
    }
    // The product needs 64 bits: 30 million times 100 is 3,000,000,000, too much for an int32_t. 3
    // million of 12 million give 25, and fractions are dropped. A total of 0 has to be caught
    // before the division.
    return all == 0 ? 0 : int32_t(int64_t(HardSyukka[Console()]) * 100 / all);
}

void ConsoleDetails::DrawLicense(Graphics& g) {
    constexpr int32_t Held = int32_t(0xFF1E1EFF);
    const bool held = HardLicenseHave[Console()] != 0;
    // When nothing is to be chosen, the line only tells whether a licence is held, without a price
    // or a button.
    if (!Chooses()) {
        Writing::Line(g, held ? Held : Ink::Less, held ? u"ﾗｲｾﾝｽあり" : u"ﾗｲｾﾝｽなし", 45, 186);
        return;
    }
    // The price belongs to the next step: developing for the console with a licence, or buying the
    // licence without one. The button below follows the same test as Choose.
    const int32_t price = held ? HardKaihatuhi[Console()] : HardLicenseNedan[Console()];
    Writing::Line(g, held ? Ink::Label : Ink::Less, held ? u"開発費 " : u"ﾗｲｾﾝｽ", 30, 186);
    Writing::Box(g, Ink::Text, Amounts::YEN(u"万", price), 68, 174, 52, 12,
                 Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
    Writing::Button(g, held ? u"決定" : u"ライセンス交渉", 70, 197, 100);
}

// How many games the company has made for it.
void ConsoleDetails::DrawExperience(Graphics& g) {
    // While a console is being chosen, the count is shown only with a licence; for information it
    // is shown either way.
    if (Chooses() && HardLicenseHave[Console()] == 0) {
        return;
    }
    Writing::Line(g, Ink::Label, u"過去開発", 128, 186);
    Writing::Line(g, Ink::Text, Talk::Say(u"<0>回", HardDevelop[Console()]), 210, 186, Paint::EndsAt);
}

} // namespace game
