/*
 * Picks who uses an item and works out what it brings. ItemList::Use has already made its checks
 * and put the item into ItemIndex. Choose sends the textbook to JobChange; for the rest it takes
 * the research data, counts the use, stores the result in ChosenPoint and opens SoloWork.
 */
#include "game/menus/ItemUser.h"

#include <algorithm>

#include "framework/graphics/Graphics.h"
#include "game/catalogue/Shop.h"
#include "game/menus/JobChange.h"
#include "game/menus/SoloWork.h"
#include "game/sim/Ability.h"
#include "game/sim/Chance.h"
#include "game/sim/Development.h"
#include "game/sim/ItemPrices.h"
#include "game/state/ContractState.h"

namespace game {

using namespace pelta;

void ItemUser::Offer(Graphics& g, int32_t) {
    DrawLine(g, Ink::Label,
             ItemPoint[ItemIndex] <= ItemKind::Fire ? u"ﾃｸﾉﾛｼﾞｰを使う人を選択" : u"転職する人を選びます");
    DrawChoice(g, u"使う");
}

void ItemUser::Back() {
    // Undoes ItemList::ChooseUser, which put these two aside. Page 0 is the company's own items,
    // where the player came from.
    StatusX = FormStatusX[ScreenNumber::ItemList];
    FormY = FormPageY[ScreenNumber::ItemList];
    FormPageNow = 0;
    ModeForm = ScreenNumber::ItemList;
}

void ItemUser::Choose() {
    const int32_t kind = ItemPoint[ItemIndex];
    if (kind == ItemKind::Textbook) {
        return JobChange::Open();
    }
    KaishaData -= ItemPrices::CallItemData(ItemIndex);
    // Counted before the points are worked out, so the first use passes 1.
    const int32_t use = ++KikakuItemTimeP[kind];
    ChosenMode = kind;
    ChosenPoint = kind == ItemKind::Fire   ? Development::FireUp(Enthusiasts(use))
                  : kind == ItemKind::Bugs ? BugPoints(use)
                                           : ParameterPoints(kind, use);
    SoloWork::Open(SoloWork::ItemUse);
    GaichuSyurui = 1;
    FormTime = 1;
}

int32_t ItemUser::ParameterPoints(int32_t para, int32_t use) {
    // Before bonuses the uses bring 12 to 15, 6 to 8, 3 to 5, and then 0 to 2.
    int32_t points = use == 1   ? 12 + Chance::Rndm(4)
                     : use == 2 ? 6 + Chance::Rndm(3)
                     : use == 3 ? 3 + Chance::Rndm(3)
                                : Chance::Rndm(3);
    static constexpr Ints<4> masters{Job::Director, Job::Producer, Job::Hacker, Job::Hacker};
    const int32_t job = JobTypePoint[SyainJobType[SyainIndex]];
    // 14 points become 21 for the job that matches the value, and 25 for the master job of that
    // value. Room then caps the result.
    if (job == para) {
        points = points * 150 / 100;
    } else if (job == masters[para]) {
        points = points * 180 / 100;
    }
    return std::min(points, SoloWork::Room(para));
}

int32_t ItemUser::BugPoints(int32_t use) {
    const int32_t bugs = KikakuPara[Project::Bugs];
    const int32_t points = use == 1   ? Chance::Rndm(5) + bugs / 2
                           : use == 2 ? Chance::Rndm(3) + bugs / 4
                           : use == 3 ? Chance::Rndm(3) + 2
                                      : 0;
    // Never more than there are: with 3 bugs a first use can reach 4 + 1 = 5, which is cut to 3.
    // With 40 it removes 20 to 24.
    return std::min(points, bugs);
}

int32_t ItemUser::Enthusiasts(int32_t use) {
    // Two the first time, one or two the second, then one at most.
    return use == 1 ? 2 : use == 2 ? Chance::Rndm(2) + 1 : Chance::Rndm(2);
}

} // namespace game
