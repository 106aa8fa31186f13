/*
 * Plans a console from three parts and starts its development. Get describes each part by its
 * names, its prices and a reference to the field that holds the choice, and the rest of the code
 * works through that. Selecting a part fills the shared list and opens it with PagedList, which
 * calls DrawHead, DrawPart, ChoosePart and BackFromParts until the player returns to the plan.
 */
#include "game/menus/OwnConsolePlan.h"

#include "framework/graphics/Graphics.h"
#include "game/menus/FollowUps.h"
#include "game/menus/Message.h"
#include "game/menus/ProjectSheet.h"
#include "game/sim/Ability.h"
#include "game/sim/DevelopmentStart.h"
#include "game/sim/Talk.h"
#include "game/state/Amounts.h"
#include "game/state/ScreenNumber.h"

namespace game {

using namespace pelta;
using Look = StaffPaint;

namespace {

int32_t CountEngineers() {
    int32_t engineers = 0;
    // Counting starts at seat 1. An empty seat is negative and has to be ruled out before it is
    // used as an index.
    for (int32_t seat = 1; seat < CompanyState::KaishaZisyaMax; ++seat) {
        const int32_t syain = StaffState::ZisyaSyain[seat];
        engineers += syain >= 0 && StaffState::SyainJobType[syain] == Job::Engineer;
    }
    return engineers;
}

} // namespace

// The last two numbers are the best part and the engineers it takes: CPU 3 needs 4, medium 4 needs
// 6. The form has -1, which no part's number equals, so none is held back.
OwnConsolePlan::Part OwnConsolePlan::Get(int32_t row) {
    switch (row) {
    case 0:
        return {u"CPU", CPUName, CPUHiyou, CPUMax, KikakuCPU, 3, 4};
    case 1:
        return {u"ﾒﾃﾞｨｱ", MediaName, MediaHiyou, MediaMax, KikakuMedia, 4, 6};
    default:
        return {u"形態", KeitaiName, KeitaiHiyou, KeitaiMax, KikakuKeitai, -1, 0};
    }
}

int32_t OwnConsolePlan::Price() {
    int32_t price = 0;
    for (int32_t row = 0; row < Parts; ++row) {
        const Part part = Get(row);
        price += part.Prices[part.Chosen];
    }
    return price;
}

void OwnConsolePlan::Draw(Graphics& g) {
    std::vector<ProjectSheet::Row> rows;
    for (int32_t row = 0; row < Parts; ++row) {
        rows.push_back({Get(row).Caption, Get(row).Name()});
    }
    Look::DrawWindow(g, 218, 170, 11, u"自社ハード開発");
    ProjectSheet::Draw(g, ProjectSheet::ThreeRows, rows, Price(), Amounts::YEN(u"万", Price()));
}

void OwnConsolePlan::Key() {
    // The row after the parts is the start button. Going up from row 0 gives (0 - 1 + 4) % 4 = 3,
    // that button.
    constexpr int32_t Rows = Parts + 1;
    switch (KeyFlag) {
    case GameKey::Up:
    case GameKey::Down:
        StatusY = (StatusY + StepY() + Rows) % Rows;
        break;
    case GameKey::Select:
        return StatusY < Parts ? ListParts(StatusY) : Start();
    }
}

void OwnConsolePlan::ListParts(int32_t row) {
    const Part part = Get(row);
    const int32_t engineers = CountEngineers();
    ListMax = 0;
    for (int32_t each = 0; each < part.Count; ++each) {
        // The list stores part numbers, so a gap does no harm: with three engineers and five CPUs
        // it holds 0, 1, 2, 4, and row 3 still means CPU 4.
        if (each != part.Best || engineers >= part.Engineers) {
            List[ListMax++] = each;
        }
    }
    Open(FirstConsolePart + row, part.Chosen);
}

// The console is paid when its development begins.
void OwnConsolePlan::Start() {
    KikakuHiyou = Price();
    // Funds that match the price exactly are enough. This is checked first, so the talk about the
    // older console comes only when the new one can be paid.
    if (Shikin < KikakuHiyou) {
        return Message::Tell(Message::NoMoney, Number);
    }
    if (MyHardEnabled == MarketStage::None) {
        return DevelopmentStart::StartOwnConsole();
    }
    Talk::AddKaiwa(Talk::Say(u"自社ハードは同時にひとつしか発売できません。/"
                             u"新しいハードを発売すると、自動的に<0>の販売は終了いたします。",
                             HardName[HardPointIndex[MyHardPoint]]),
                   ScreenNumber::Office);
    TalkState::KaiwaNextAction = FollowUps::AskForOwnConsole;
}

void OwnConsolePlan::DrawHead(Graphics& g) {
    DrawPriceHead(g);
    DrawHint(g, Ink::Label, u"自社ハードの設計");
}

void OwnConsolePlan::DrawPart(Graphics& g, int32_t part, int32_t y) {
    // The lists of parts are numbered in the order of Get's rows, so the difference is the row.
    const Part parts = Get(FormPageNow - FirstConsolePart);
    Look::Line(g, Look::Row, parts.Names[part], 32, y + 13);
    DrawPrice(g, parts.Prices[part], y);
}

void OwnConsolePlan::ChoosePart(int32_t part) {
    // Get returns a temporary, but Chosen refers to the field of the plan, so the choice stays.
    Get(FormPageNow - FirstConsolePart).Chosen = part;
    BackFromParts();
}

void OwnConsolePlan::BackFromParts() {
    // Puts the cursor back on the part whose list was open.
    StatusY = FormPageNow - FirstConsolePart;
    ModeForm = Number;
}

} // namespace game
