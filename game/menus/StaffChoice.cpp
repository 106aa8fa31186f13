/*
 * Runs the screen on which the player leafs through cards and picks a person, for purposes as
 * different as training, hiring and planning. A table gives the title, the source of the people
 * and the functions to call for each purpose, and FormPageNow selects the row. A caller first
 * fills List or KoyoList, then calls Open; after that Draw and Key work from the table. StatusX is
 * the card being shown, FormY its side, and Key leaves the person in SyainIndex for the function
 * that handles the choice.
 */
#include "game/menus/StaffChoice.h"

#include "framework/app/TouchOption.h"
#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"
#include "game/menus/ItemUser.h"
#include "game/menus/LevelUp.h"
#include "game/menus/PageArrows.h"
#include "game/menus/RoleChoice.h"
#include "game/menus/StaffChange.h"
#include "game/menus/Training.h"
#include "game/state/CompanyState.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

// One row of the table. A purpose without a function for the left soft key leaves Left null, and
// Key then ignores that key.
struct StaffChoice::Page {
    StringView Title;
    bool BySeat;                               // List holds seats; else KoyoList holds people
    void (*Offer)(Graphics& g, int32_t syain); // below the card
    void (*Choose)();                          // the person in SyainIndex
    void (*Back)();
    void (*Left)() = nullptr; // soft key
};

const StaffChoice::Page& StaffChoice::Now() {
    // FormPageNow is the index, so the rows have to stand in the order of the Purpose values.
    static constexpr Page pages[] = {
        {u"社員選択 ", true, LevelUp::Offer, LevelUp::Choose, Close, LevelUp::Master},
        {u"社員解雇 ", true, StaffChange::OfferDismissal, StaffChange::Dismiss, StaffChange::EndDismissal},
        {u"新規雇用 ", false, StaffChange::OfferJob, StaffChange::Hire, StaffChange::EndHiring,
         StaffChange::ShowOwnStaff},
        {u"誰が使いますか ", false, ItemUser::Offer, ItemUser::Choose, ItemUser::Back},
        {u"社員選択 ", false, Training::Offer, Training::Choose, Close, Training::Master},
        {u"企画を頼む人 ", false, RoleChoice::Offer, RoleChoice::Choose, RoleChoice::CallOff},
        {u"原画を頼む人 ", false, RoleChoice::Offer, RoleChoice::Choose, RoleChoice::AskToAbandon},
        {u"音楽を頼む人 ", false, RoleChoice::Offer, RoleChoice::Choose, RoleChoice::AskToAbandon},
        {u"社員情報 ", true, StaffChange::IntroduceStaff, [] {}, StaffChange::BackToApplicants},
    };
    return At(pages, FormPageNow);
}

int32_t StaffChoice::People() {
    return Now().BySeat ? ListMax : KoyoListMax;
}

int32_t StaffChoice::Person() {
    // By seat there are two steps: with 3 in List[StatusX], the person is ZisyaSyain[3]. Otherwise
    // KoyoList names the person directly.
    return Now().BySeat ? ZisyaSyain[List[StatusX]] : KoyoList[StatusX];
}

// Resets the cursor, so a caller that wants another card than the first has to set StatusX
// afterwards, as StaffList::Choose does. The lists stay as they are.
void StaffChoice::Open(Purpose purpose) {
    FormX = FormY = StatusX = StatusY = 0;
    FormPageNow = purpose;
    ModeForm = Number;
}

void StaffChoice::ListSeats() {
    ListMax = 0;
    // Starts at 1 to leave out the president's seat. Empty seats are skipped: with 1 and 3 taken,
    // List becomes 1, 3 and ListMax 2.
    for (int32_t seat = 1; seat < CompanyState::KaishaZisyaMax; ++seat) {
        if (ZisyaSyain[seat] >= 0) {
            List[ListMax++] = seat;
        }
    }
}

// Walks the seats as ListSeats does but stores the people themselves, for pages whose BySeat is
// false. It overwrites KoyoList, and any applicants in it.
void StaffChoice::ListPeople() {
    KoyoListMax = 0;
    for (int32_t seat = 1; seat < CompanyState::KaishaZisyaMax; ++seat) {
        if (ZisyaSyain[seat] >= 0) {
            KoyoList[KoyoListMax++] = ZisyaSyain[seat];
        }
    }
}

void StaffChoice::Draw(Graphics& g) {
    const Page& page = Now();
    const int32_t syain = Person();
    DrawWindow(g, 220, 170, 11, pelta::Text(Language::LT(page.Title), StatusX + 1, u"/", People()));
    // Down turns the card over, and so does the bar.
    GameView::AddTouch(g, GameView::ID_VSCROLLBAR, 219, 86, 3, 107, GameView::VALUE_FORMY,
                       TouchOption::Create(std::vector{2, 1}));
    DrawBox(g, 17, 85, 219, 195);
    PageArrows::Draw(g, 30, 206, 49, People() == 1);
    StaffCard::Draw(g, syain);
    // Pages for the roles show badges in place of the salary, on both sides of the card.
    if (FormPageNow >= Planner && FormPageNow <= Musician) {
        RoleChoice::DrawBadges(g, syain);
    } else if (!IsTurned()) {
        DrawSalary(g, syain);
    }
    // The back fills the space below the card with its own line, so the offer is left out there.
    if (!IsTurned()) {
        page.Offer(g, syain);
    }
}

void StaffChoice::Key() {
    const Page& page = Now();
    if (KeyFlag == GameKey::Back) { // also while there is nobody to be shown
        return page.Back();
    }
    // Must come before the switch, since the functions for choosing and the left soft key may rely
    // on SyainIndex.
    SyainIndex = Person();
    PageArrows::Turn(StatusX, People());
    switch (KeyFlag) {
    case GameKey::Up:
    case GameKey::Down:
        // Down shows the back and Up the front. It sets the side rather than toggling it, so
        // pressing Down twice stays on the back.
        FormY = KeyFlag == GameKey::Down;
        return;
    case GameKey::LeftSoft:
        return page.Left ? page.Left() : void();
    case GameKey::Select:
        return page.Choose();
    }
}

} // namespace game
