/*
 * Shows one item at a time, either to buy from the seller or to use from the company's stock;
 * FormPageNow tells which. Key puts the item shown into ItemIndex, and Buy, Use and later ItemUser
 * work from that. Buying changes money and stock at once. Using an item first goes through the
 * reasons to refuse, then either refreshes the staff directly or hands over to StaffChoice for a
 * person.
 */
#include "game/menus/ItemList.h"

#include <algorithm>

#include "framework/graphics/Graphics.h"
#include "framework/text/TextLayout.h"
#include "game/catalogue/Shop.h"
#include "game/menus/FollowUps.h"
#include "game/menus/Message.h"
#include "game/menus/PageArrows.h"
#include "game/menus/StaffChoice.h"
#include "game/sim/Development.h"
#include "game/sim/ItemPrices.h"
#include "game/sim/ItemSeller.h"
#include "game/sim/Ledger.h"
#include "game/sim/Talk.h"
#include "game/state/Amounts.h"
#include "game/state/PeopleState.h"
#include "game/state/ScreenNumber.h"
#include "game/state/StaffState.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;
using Look = StaffPaint;

void ItemList::Key() {
    PageArrows::Turn(StatusX, ListMax);
    switch (KeyFlag) {
    case GameKey::Back:
        if (FormPageNow == Shop) {
            return ItemSeller::Say(Talk::Say(u"毎度ありがとうございました。"), ScreenNumber::Office);
        }
        ModeForm = ScreenNumber::Office;
        break;
    case GameKey::Select:
        // This has to come before Buy or Use, which take no argument and read ItemIndex.
        ItemIndex = List[StatusX];
        return FormPageNow == Shop ? Buy() : Use();
    }
}

// The shop

void ItemList::Buy() {
    constexpr int32_t Most = 99;
    const int32_t price = ItemPrices::CallItemHiyou(ItemIndex);
    const String& name = ItemName[ItemIndex];
    // Exactly the price is enough. This check and the next return before anything is booked, so a
    // refused purchase changes neither money nor stock.
    if (Shikin < price) {
        return Message::Tell(Message::NoMoney, Number);
    }
    // The 99th piece can still be bought; with 99 in stock the seller declines.
    if (ItemHave[ItemIndex] >= Most) {
        return ItemSeller::Say(
            Talk::Say(u"おっと、|<0>はこれ以上所有できないようです。|ごめんなさい。", name), Number);
    }
    Ledger::Calcu(-price, Ledger::Items);
    --ItemKounyuMax;
    ++ItemHave[ItemIndex];
    ItemSeller::Say(Talk::Say(u"はい、|<0>ですね。|ありがとうございました。", name), ScreenNumber::Office);
    // When the thanks have been read, FollowUps::Run passes this number to ItemSeller::AskForMore.
    TalkState::KaiwaNextAction = FollowUps::AskWhatElseToBuy;
}

// Own items

static_assert(std::ranges::all_of(ITEMS, [](const ItemRow& row) { return row.Point < ItemKind::Count; }),
              "an item does nothing yet: give its number a name in ItemKind, and its use in ItemList::Use");

void ItemList::Use() {
    const int32_t kind = ItemPoint[ItemIndex];
    // A refusal returns to this list, so the player can pick something else.
    const auto refuse = [](StringView reason) { Talk::AddKaiwa(Talk::Say(reason), Number); };
    // Just the items marked with 1 need a running project; the others go on to the next checks.
    if (KikakuSigotoNow < 1 && ItemDevMode[ItemIndex] == 1) {
        return refuse(u"開発中のゲームがありません。");
    }
    // The drink works on the whole staff, so it needs no user, and it skips the checks of effect
    // and research data.
    if (kind == ItemKind::Drink) {
        return RefreshStaff();
    }
    if (!HasEffect(kind)) {
        return refuse(u"現在使用しても効果はありません。");
    }
    // The data is just checked here and taken in ItemUser::Choose, so backing out of the choice of
    // a person costs nothing. The textbook is exempt in both places.
    if (kind != ItemKind::Textbook && KaishaData < ItemPrices::CallItemData(ItemIndex)) {
        return refuse(u"研究データが足りません…");
    }
    ChooseUser();
}

// Contracts and own consoles have no bugs, and need no more of a value than was asked for.
bool ItemList::HasEffect(int32_t kind) {
    // Kinds up to Bugs double as indexes into KikakuPara. Larger ones must leave here, before the
    // lookup below.
    if (kind > ItemKind::Bugs || MakesGame()) {
        return true;
    }
    // With a limit of 50, a value of 49 can still be raised, but 50 can't.
    return kind != ItemKind::Bugs && KikakuPara[kind] < Development::Limit(kind);
}

void ItemList::ChooseUser() {
    // The staff list uses the same StatusX and FormY, so they are put aside before it opens.
    // ItemUser::Back fetches them from here.
    FormStatusX[Number] = StatusX;
    FormPageY[Number] = FormY;
    StaffChoice::ListPeople();
    StaffChoice::Open(StaffChoice::UseItem);
}

void ItemList::RefreshStaff() {
    ++KikakuItemTimeP[ItemKind::Drink];
    // The comparison counts as 1 or 0, so one piece goes if the item is used up by use, and none
    // otherwise.
    ItemHave[ItemIndex] -= ItemHeruka[ItemIndex] == 1;
    for (int32_t seat = 0; seat < KaishaZisyaMax; ++seat) {
        if (const int32_t syain = StaffState::ZisyaSyain[seat]; syain >= 0) {
            // Stamina belongs to the person and its full value to the employee, hence the step
            // through SyainHuman.
            PeopleState::HumanTairyoku[StaffState::SyainHuman[syain]] = StaffState::SyainTaikyu[syain];
        }
    }
    Talk::AddKaiwa(Talk::Say(u"<0>を使いました。", ItemName[ItemIndex]), ScreenNumber::Office);
    TalkState::KaiwaNextAction = FollowUps::RefreshStaff;
}

// The screen

// Where the items lie in main01.svg, by ItemKind.
static constexpr struct {
    // The order must follow ItemKind, as Draw indexes this table with ItemPoint. The assertion
    // below catches a wrong length but not a wrong order.
    int32_t X, Y;
} pictures[] = {{0, 96}, {46, 96}, {92, 96}, {138, 96}, {184, 96}, {0, 136}, {46, 136}, {92, 136}};
static_assert(std::size(pictures) == ItemKind::Count, "an item lacks its place in main01.svg");

void ItemList::Draw(Graphics& g) {
    const int32_t item = List[StatusX];
    Look::DrawWindow(g, 208, 138, 11, Text(Talk::Say(u"アイテム一覧 "), StatusX + 1, u"/", ListMax));
    Look::Line(g, Ink::Text, ItemName[item], 120, 98, Paint::CentredAt);
    Look::DrawBox(g, 23, 101, 215, 179);
    PageArrows::Draw(g, 35, 201, 66, ListMax == 1);
    const auto& picture = At(pictures, ItemPoint[item]);
    Look::DrawImage(g, Pictures::imgMain2, 35, 112, picture.X, picture.Y, 46, 40);
    DrawDescription(g, item);
    DrawCost(g, item);
    DrawStock(g, item);

    constexpr int32_t X = 94, Y = 181, Width = 52, Height = 14;
    Look::Fill(g, Ink::Highlight, X, Y, Width, Height);
    Look::Centred(g, Ink::Text, FormPageNow == Shop ? u"購入" : u"使う", X, Y, Width, Height);
    // The hand sways by one pixel every 3 ticks, between 144 and 145.
    Look::DrawHand(g, 144 + KeyAnimeT / 3 % 2, Y + 3);
    GameView::AddTouch(g, GameView::ID_DLGCMD, X, Y, Width, Height);
}

void ItemList::DrawDescription(Graphics& g, int32_t item) {
    // FillPages leaves its result in the KaiwaLine fields that talks use too, so the two lines are
    // read right after it.
    Talk::FillPages(Talk::Say(ItemMemo[item]), 0, 15, 2);
    TextLayout::Draw(g, TalkState::KaiwaLine[0] + u"<br>" + TalkState::KaiwaLine[1], 96, 119, 115, 28,
                     Ink::Label, 3, Graphics::ANCHOR_MIDDLE);
}

void ItemList::DrawCost(Graphics& g, int32_t item) {
    constexpr int32_t Pink = int32_t(0xFFFF3FAB), Y = 158;
    if (FormPageNow == Shop) {
        Look::Centred(g, Ink::Text, u"代金", 93, Y, 30, 12);
        Look::DrawString(g, Amounts::YEN(u"万円", ItemPrices::CallItemHiyou(item)), 132, Y + 12);
        return;
    }
    const int32_t data = ItemPrices::CallItemData(item);
    // Without a price in data, the item is paid for with the item itself, and the line says so.
    if (data < 1) {
        return Look::Box(g, Pink, u"使うと数が減ります ", 96, Y, 115, 12);
    }
    Look::DrawResearchData(g, 96, 155);
    Look::Box(g, Ink::Text, u"消費データ ", 119, Y, 66, 12);
    // Red under the same condition that makes Use refuse.
    Look::Line(g, KaishaData < data ? Ink::Less : Ink::Text, Text(data), 204, Y + 12, Paint::EndsAt);
}

void ItemList::DrawStock(Graphics& g, int32_t item) {
    constexpr int32_t Left = 31, Right = 86, Y = 170;
    // Lasting means owned and not used up by use; such an item shows a word instead of a count.
    const bool jp = Language::Japanese(), lasting = ItemHave[item] != 0 && ItemHeruka[item] != 1;
    if (ItemHave[item] == 0) {
        Look::Line(g, Ink::Text, jp ? u"なし" : u"0", Right, Y, Paint::EndsAt);
    } else if (!lasting) {
        Look::Line(g, Ink::Text, Talk::Say(u"<0>個", ItemHave[item]), Right, Y, Paint::EndsAt);
    } else if (jp) {
        Look::Line(g, Ink::Text, u"済み", Right, Y, Paint::EndsAt);
    } else { // it needs the place of the label
        // Centred between the edges, at (31 + 86) / 2 = 58; the return leaves out the label that
        // would lie there.
        Look::Line(g, Ink::Text, u"済み", (Left + Right) / 2, Y, Paint::CentredAt);
        return;
    }
    Look::Box(g, Ink::Label, u"所有", Left, Y - 12, 40, 12);
}

} // namespace game
