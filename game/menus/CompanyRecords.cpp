/*
 * Draws one of two pages about the company, picked by StatusX: the ranking of its best sellers or
 * its accounts. The ranking sorts places in the KaishaBest lists, not the lists themselves, and
 * then fits titles and numbers into the rows. The accounts go through SyusiList for the period in
 * FormY and add up the totals while drawing. Key turns the period or goes back to the market
 * research.
 */
#include "game/menus/CompanyRecords.h"

#include <algorithm>
#include <numeric>

#include "game/menus/PageArrows.h"
#include "game/menus/Writing.h"
#include "game/sim/Talk.h"
#include "game/state/Amounts.h"
#include "game/state/ScreenNumber.h"
#include "game/view/MyFormBase.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

constexpr int32_t TitleLeft = 48;                    // of a best seller
constexpr int32_t IncomeEnd = 148, ExpenseEnd = 211; // the columns of the accounts

// The font of the numbers beside the best sellers' titles.
static auto PushNumberFont(Graphics& g) {
    return MyFormBase::PushFontSize(g, Language::Japanese() ? 10 : 12);
}

void CompanyRecords::Key() {
    if (KeyFlag == GameKey::Back) {
        ModeForm = ScreenNumber::MarketResearch;
        // Puts the cursor back on the row that was opened.
        StatusY = StatusX;
    } else if (StatusX == Accounts) {
        PageArrows::Turn(FormY, Periods);
    }
}

void CompanyRecords::Draw(Graphics& g) {
    StatusX == BestSellers ? DrawBestSellers(g) : DrawAccounts(g);
}

// Games with the same success stay in their order.
std::vector<int32_t> CompanyRecords::Ranking() {
    // The result holds indices: sales of 500, 900 and 500 give 1, 0, 2. Without best sellers it is
    // empty.
    std::vector<int32_t> games(static_cast<size_t>(BestListMax));
    std::iota(games.begin(), games.end(), 0);
    std::ranges::stable_sort(games, std::greater(), [](int32_t game) { return KaishaBestHonsu[game]; });
    return games;
}

// Languages that need more room have headings above the columns.
void CompanyRecords::DrawBestSellers(Graphics& g) {
    const bool japanese = Language::Japanese();
    const int32_t down = japanese ? 0 : 10;
    Paint::DrawWindow(g, 218, 200 + down, down / 2, Talk::Say(u"<0>歴代売上ﾄｯﾌﾟ10", KaishaName));
    Paint::DrawBox(g, 18, 46 + down, 222, 211 + down);
    if (!japanese) {
        Writing::Line(g, Ink::Label, u"タイトル", TitleLeft, 54);
        Writing::Line(g, Ink::Label, u"出荷本数", 216, 54, Paint::EndsAt);
    }
    int32_t y = 68 + down, rank = 1;
    const std::vector<int32_t> games = Ranking();
    if (games.empty()) {
        Writing::Line(g, Ink::Text, u"なし", 28, y);
    }
    // The size found for one title is handed on to the next, so that one size, 12 to begin with,
    // serves the whole list.
    int32_t size = 12;
    for (const int32_t game : games) {
        size = Writing::SharedSize(g, KaishaBestName[game], size, TitleRoom(g, game));
    }
    const auto font = MyFormBase::PushFontSize(g, size);
    for (const int32_t game : games) {
        DrawRank(g, rank++, game, y);
        Writing::Box(g, Ink::Text, KaishaBestName[game], TitleLeft, y - 12, TitleRoom(g, game), 12);
        y += 15;
    }
}

int32_t CompanyRecords::TitleRoom(Graphics& g, int32_t game) {
    // The width has to be measured in the font that DrawRank uses for the copies; in a smaller one
    // the title could run into them.
    const auto font = PushNumberFont(g);
    // From TitleLeft to the end of the copies at 216 there are 168 pixels, and 5 of them are kept
    // as a gap. Copies 40 wide leave 123: the title ends at 171 at the latest and the copies begin
    // at 176.
    return 163 - g.StringWidth(Copies(game));
}

String CompanyRecords::Copies(int32_t game) {
    // Below 1 no number is shown, and the title gets the full 163 pixels.
    return KaishaBestHonsu[game] >= 1 ? Paint::JG_hon(KaishaBestHonsu[game]) : String();
}

void CompanyRecords::DrawRank(Graphics& g, int32_t rank, int32_t game, int32_t y) {
    constexpr int32_t Rule = int32_t(0xFFDCDCFF);
    const int32_t baseline = y + (Language::Japanese() ? 1 : 0);
    Writing::Fill(g, Rule, 24, y, 192, 1);
    const auto font = PushNumberFont(g);
    // Ranks end at 45, so 1 and 10 line up on the right, 3 pixels before the titles.
    Writing::Line(g, Ink::Label, Talk::Say(u"<0>位", rank), 45, baseline, Paint::EndsAt);
    Writing::Line(g, Ink::Text, Copies(game), 216, baseline, Paint::EndsAt);
}

void CompanyRecords::DrawAccounts(Graphics& g) {
    static constexpr StringView periods[Periods] = {u"週間", u"月間", u"年間"},
                                categories[] = {u"ｹﾞｰﾑｿﾌﾄ",  u"受注開発", u"備品設備", u"ｱｲﾃﾑ関連",
                                                u"宣伝広告", u"人件費",   u"その他"};
    constexpr int32_t Rule = int32_t(0xFFF0F0FF);
    Paint::DrawWindow(g, 218, 180, 11, Text(Talk::Say(u"収支一覧表 "), FormY + 1, u"/", Periods));
    PageArrows::Draw(g, 30, 206, 44);
    Paint::DrawBox(g, 18, 79, 222, 201);
    Writing::Line(g, Ink::Label, periods[FormY], 40 + 6 * FormY, 75);
    Writing::Line(g, Ink::Label, u"収入", IncomeEnd, 75, Paint::EndsAt);
    Writing::Line(g, Ink::Label, u"支出", ExpenseEnd, 75, Paint::EndsAt);

    // The pages run the other way: FormY 0, the week, reads period 2, and FormY 2, the year, reads
    // period 0.
    const int32_t period = Periods - 1 - FormY; // the ledger begins with the year
    int32_t y = 101, income = 0, expense = 0;
    // The names in categories go by the same index, so a further category in SyusiList needs a
    // name as well. Seven rows from 101 in steps of 15 end at 191, inside the box, and the total
    // at 215 stands below it.
    for (int32_t category = 0; category < SyusiList.size(); ++category, y += 15) {
        const auto& account = SyusiList[category];
        Writing::Fill(g, Rule, 26, y, 185, 1);
        // In an account, index 0 is the income and index 1 the expense.
        DrawAccount(g, categories[category], 28, y, account[0][period], account[1][period]);
        income += account[0][period];
        expense += account[1][period];
    }
    DrawAccount(g, u"合計", 52, 215, income, expense);
}

void CompanyRecords::DrawAccount(Graphics& g, StringView name, int32_t x, int32_t y, int32_t income,
                                 int32_t expense) {
    constexpr int32_t Income = int32_t(0xFF1E1EE6), Expense = int32_t(0xFFE61E1E);
    const auto amount = [&](int32_t color, int32_t value, int32_t right) {
        // The expenses' room begins at 211 - 60 = 151, just past the income's end at 148. A room
        // wider than 63 would make the two columns overlap.
        constexpr int32_t Room = 60;
        Writing::Box(g, color, Amounts::YEN(u"万", value, false), right - Room, y - 12, Room, 12,
                     Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
    };
    Writing::Line(g, Ink::Label, name, x, y);
    amount(Income, income, IncomeEnd);
    amount(Expense, expense, ExpenseEnd);
}

} // namespace game
