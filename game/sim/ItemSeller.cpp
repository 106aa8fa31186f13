/*
 * Leads the talk with the item seller. Welcome allows three purchases and offers the goods, and
 * AskForMore offers them again until ItemKounyuMax is 0, when the seller says goodbye. Both speak
 * through Say, with the name and figure that KaiwaHumanSetIndex points to.
 */
#include "game/sim/ItemSeller.h"

#include "game/sim/Talk.h"
#include "game/state/ScreenNumber.h"

using namespace pelta;

namespace game {

void ItemSeller::Welcome() {
    ItemKounyuMax = 3;
    TalkState::KaiwaHumanSetIndex = 0;
    // The flag is read before it is set, so that the long introduction comes only at the first
    // visit.
    const bool first = HelpTalk[Advice::Items] == 0;
    HelpTalk[Advice::Items] = 1;
    ShowGoods();
    Say(first ? Talk::Say(u"はじめまして、私はアイテム販売をしている日本アイテム商事の者です。/"
                          u"ちょっと高額ですが、とっても役立つアイテムを取り扱っております。/"
                          u"各種テクノロジーは使うときに研究データが必要ですが何度でも使えますよ。")
              : Talk::Say(u"こんにちは、/アイテム販売の者ですが、|何か購入いたしますか？"),
        ScreenNumber::ItemSeller);
}

void ItemSeller::AskForMore() {
    if (ItemKounyuMax != 0) {
        ShowGoods();
        Say(Talk::Say(u"他にも何か購入しますか？"), ScreenNumber::ItemSeller);
    } else {
        Say(Talk::Say(
                u"おっと、次の営業に行く時間になってしまいました。/またのご利用を|お待ちしております。"),
            ScreenNumber::Office);
    }
}

void ItemSeller::ShowGoods() {
    constexpr int32_t Shop = 1;
    ListMax = 0;
    for (int32_t item = 0; item < ItemMax; ++item) {
        const bool usedUp = ItemHeruka[item] == 1;
        // Items that get used up stay on offer however many there are; the others drop out once
        // owned. That is why the list is made anew before each offer, with the cursor back at the
        // top.
        if (usedUp || ItemHave[item] == 0) {
            List[ListMax++] = item;
        }
    }
    StatusX = 0;
    FormPageNow = Shop;
}

void ItemSeller::Say(StringView text, int32_t back) {
    const int32_t seller = TalkState::KaiwaHumanSetIndex;
    Talk::AddKaiwa(text, back, TalkState::KaiwaHumanSetName[seller], TalkState::KaiwaHumanSetFaceG[seller],
                   TalkState::KaiwaHumanSetBodyG[seller]);
}

} // namespace game
