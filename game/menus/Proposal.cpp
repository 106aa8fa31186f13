/*
 * Runs the form for a new game and for a sequel; ModeForm tells which of the two is open, and
 * StatusY is a position in that sheet's rows, not a Row value. Key moves the cursor or passes the
 * row to Choose, which opens another screen, and Return leads back to the matching row. Draw and
 * Pay both ask Cost, so the amount shown is the amount taken. Pay sets the money aside and goes on
 * to DirectionPoints.
 */
#include "game/menus/Proposal.h"

#include <algorithm>

#include "framework/text/Language.h"
#include "game/menus/ConsoleDetails.h"
#include "game/menus/DirectionPoints.h"
#include "game/menus/GenreChoice.h"
#include "game/menus/Message.h"
#include "game/menus/PolicyChoice.h"
#include "game/menus/ProductDetails.h"
#include "game/menus/ProjectSheet.h"
#include "game/saves/Saves.h"
#include "game/sim/Talk.h"
#include "game/state/Amounts.h"
#include "game/state/ScreenNumber.h"

namespace game {

using namespace pelta;

// A sheet other than NewGame gets the rows of a sequel. Start has to stay last, because Draw cuts
// off the last row. The arrays are static, so the span stays valid after the return.
std::span<const Proposal::Row> Proposal::Rows(int32_t sheet) {
    static constexpr Row newGame[] = {Console, Genre, Content, Policy, Start},
                         sequel[] = {Console, Predecessor, Policy, Start};
    return sheet == NewGame ? std::span<const Row>(newGame) : sequel;
}

// The same row has a different position on each sheet: Policy is 3 for a new game and 2 for a
// sequel. The row must belong to the sheet, or StatusY ends up one past the last row.
void Proposal::Return(Sheet sheet, Row row) {
    const std::span<const Row> rows = Rows(sheet);
    StatusY = int32_t(std::ranges::find(rows, row) - rows.begin());
    ModeForm = sheet;
}

// The factor is a whole number: on a console below 100 % genre and content are free.
int32_t Proposal::GenreCost(int32_t genre) {
    // The division comes first and drops the remainder: a factor of 250 counts as 2.
    return ZyanruHiyou[genre] * (HardHiyouKeisu[KikakuHard] / 100);
}

int32_t Proposal::ContentCost(int32_t content) {
    // The addition is made before the factor applies: a base of 100 with a NaiyoNinkiNow of 20 on
    // a factor of 200 gives (100 + 100) * 2 = 400.
    return (NaiyoHiyou[content] + 5 * NaiyoNinkiNow[content]) * (HardHiyouKeisu[KikakuHard] / 100);
}

// The policy adds a percentage to the sum of console, genre and content. Multiplying before
// dividing loses just the last fraction: 15 on a sum of 250 gives 115 * 250 / 100 = 287.
int32_t Proposal::Cost() {
    return (HousinHiyou[KikakuHousin] + 100) *
           (HardKaihatuhi[KikakuHard] + GenreCost(KikakuZyanru) + ContentCost(KikakuNaiyo)) / 100;
}

void Proposal::Draw(Graphics& g) {
    const bool newGame = ModeForm == NewGame;
    // Indexed by the Row value, so the order must follow the enum; Start needs no caption here.
    static constexpr StringView captions[] = {u"ﾊｰﾄﾞ", u"ｼﾞｬﾝﾙ", u"内容", u"前作", u"方針"};
    std::vector<ProjectSheet::Row> rows;
    // Start is left out because ProjectSheet draws it as the button below the rows.
    for (const Row row : Rows(ModeForm).first(Rows(ModeForm).size() - 1)) {
        rows.push_back({captions[row], Value(row)});
    }
    // A sequel has no genre and content of its own until its predecessor is chosen, so dashes
    // stand in place of a price.
    const bool known = newGame || KikakuSeries != -1;
    ProjectSheet::DrawWindow(g, 218, 170, 11, newGame ? u"新規企画書" : u"続編企画書");
    ProjectSheet::Draw(g, newGame ? ProjectSheet::FourRows : ProjectSheet::ThreeRows, rows, Cost(),
                       known ? Amounts::YEN(u"万", Cost()) : Language::LT(u"--万"));
    // The icons belong to rows 1 and 2 of FourRows, which begin at 110 and 129; a change to that
    // layout has to move them too.
    if (newGame) {
        GenreChoice::DrawGenreIcon(g, 102, 112);
        GenreChoice::DrawContentIcon(g, 102, 131);
    }
}

// The default stands for Policy, since Draw does not ask for the value of Start.
StringView Proposal::Value(Row row) {
    switch (row) {
    case Console:
        return HardName[KikakuHard];
    case Genre:
        return ZyanruName[KikakuZyanru];
    case Content:
        return NaiyoName[KikakuNaiyo];
    case Predecessor:
        return KikakuSeries < 0 ? StringView(u"なし") : GameTitle[KikakuSeries];
    default:
        return HousinNameOLD[KikakuHousin];
    }
}

void Proposal::Key() {
    const std::span<const Row> rows = Rows(ModeForm);
    const int32_t count = int32_t(rows.size());
    if (KeyFlag == GameKey::Up) {
        // Adding count first keeps the remainder from going negative: from row 0 of 5 the cursor
        // goes to (0 + 4) % 5 = 4.
        StatusY = (StatusY + count - 1) % count;
    } else if (KeyFlag == GameKey::Down) {
        StatusY = (StatusY + 1) % count;
    } else if (KeyFlag == GameKey::Select) {
        Choose(At(rows, StatusY));
    }
}

void Proposal::Choose(Row row) {
    switch (row) {
    case Console:
        return ChooseConsole();
    case Genre:
        return GenreChoice::OpenGenres();
    case Content:
        return GenreChoice::OpenContents();
    case Predecessor:
        return ChoosePredecessor();
    case Policy:
        return PolicyChoice::Open();
    case Start:
        return Pay();
    }
}

void Proposal::ChooseConsole() {
    HardListMax = 0;
    for (int32_t console = 0; console < HardMax; ++console) {
        if (HardEnabled[console] == MarketStage::OnSale) {
            if (console == KikakuHard) {
                // The cursor is a position in the filtered list: with consoles 0, 3 and 5 on sale
                // and 3 chosen, it is 1.
                StatusX = HardListMax;
            }
            HardList[HardListMax++] = console;
        }
    }
    // This must come before ModeForm is overwritten, as it reads there which sheet was open.
    FormPageNow = ModeForm == NewGame ? ConsoleDetails::ForGame : ConsoleDetails::ForSequel;
    ModeForm = ScreenNumber::ConsoleDetails;
}

// Each game in the hall of fame can have a sequel. The latest is offered first.
void Proposal::ChoosePredecessor() {
    ListMax = 0;
    for (int32_t game = 0; game < GameEnabled.size(); ++game) {
        if (GameEnabled[game] != MarketStage::None && GameCrossTen[game] >= CrossDendo &&
            GameSeriesEnd[game] == 0) {
            List[ListMax++] = game;
        }
    }
    if (ListMax == 0) {
        return Talk::AddKaiwa(Talk::Say(u"続編が作れる殿堂入りしたゲームがありません…"), Sequel);
    }
    // The order is oldest first, so the latest game is at ListMax - 1, where the cursor is put.
    // Games of the same day keep their order by index.
    std::stable_sort(List.begin(), List.begin() + ListMax,
                     [](int32_t a, int32_t b) { return GameDay[a] < GameDay[b]; });
    StatusX = ListMax - 1;
    StatusY = FormX = FormY = 0;
    FormPageNow = ProductDetails::Sequel;
    ModeFormBack = 0;
    ModeForm = ScreenNumber::ProductDetails;
}

// The money is booked only when somebody has taken on the planning: until then the player can go back.
void Proposal::Pay() {
    if (ModeForm == Sequel && KikakuSeries == -1) {
        return Talk::AddKaiwa(Talk::Say(u"何の続編を作るか決めて下さい。"), Sequel);
    }
    const int32_t cost = Cost();
    if (Shikin < cost) {
        return Message::Tell(Message::NoMoney, ModeForm);
    }
    Saves::Suspend(); // nothing can be saved again before the game is planned
    // The amount is kept so that RoleChoice can return it in CallOff or charge it properly in
    // BeginPlanning.
    KikakuHiyou = cost;
    Shikin -= cost;
    DirectionPoints::Open();
}

} // namespace game
