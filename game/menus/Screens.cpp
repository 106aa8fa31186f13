#include "game/menus/Screens.h"

#include <algorithm>
#include <iterator>

#include "game/menus/ArticleReader.h"
#include "game/menus/CharacterViewer.h"
#include "game/menus/CompanyRecords.h"
#include "game/menus/ConsoleDetails.h"
#include "game/menus/ContractDelivery.h"
#include "game/menus/ContractDetail.h"
#include "game/menus/ContractList.h"
#include "game/menus/Conversation.h"
#include "game/menus/DevelopersWindow.h"
#include "game/menus/DirectionPoints.h"
#include "game/menus/Ending.h"
#include "game/menus/EventWindow.h"
#include "game/menus/ExpoBooth.h"
#include "game/menus/FanChange.h"
#include "game/menus/FanGenerations.h"
#include "game/menus/HighScores.h"
#include "game/menus/HowToPlay.h"
#include "game/menus/ItemList.h"
#include "game/menus/JobChange.h"
#include "game/menus/LevelUp.h"
#include "game/menus/MagazineReview.h"
#include "game/menus/MainMenu.h"
#include "game/menus/MarketResearch.h"
#include "game/menus/Message.h"
#include "game/menus/OwnConsoleDone.h"
#include "game/menus/OwnConsolePlan.h"
#include "game/menus/PagedList.h"
#include "game/menus/PolicyChoice.h"
#include "game/menus/ProductDetails.h"
#include "game/menus/ProjectInfo.h"
#include "game/menus/Proposal.h"
#include "game/menus/SaveChoice.h"
#include "game/menus/SeatChange.h"
#include "game/menus/Settings.h"
#include "game/menus/ShopQueue.h"
#include "game/menus/SoloWork.h"
#include "game/menus/StaffChoice.h"
#include "game/menus/StaffList.h"
#include "game/menus/Training.h"
#include "game/menus/Trophies.h"

namespace game {

// By number.
static constexpr Screen screens[] = {
    {5, MainMenu::DrawList, MainMenu::ListKey}, // staff
    {6, MainMenu::DrawList, MainMenu::ListKey}, // system
    {7, HowToPlay::Draw, HowToPlay::Key},
    {8, MainMenu::DrawList, MainMenu::ListKey}, // development
    {9, Settings::Draw, Settings::Key},
    {11, StaffList::Draw, StaffList::Key},
    {13, Proposal::Draw, Proposal::Key},                             // of a new game
    {14, Conversation::Draw, Conversation::Key, Conversation::Step}, // somebody speaks
    {15, Message::Draw, Message::Key},
    {16, PagedList::Draw, PagedList::Key},
    {17, ProjectInfo::Draw, ProjectInfo::Key},
    {18, MainMenu::DrawList, MainMenu::ListKey}, // information
    {19, StaffChoice::Draw, StaffChoice::Key},
    {20, CompanyRecords::Draw, CompanyRecords::Key},
    {21, ConsoleDetails::Draw, ConsoleDetails::Key},
    {22, MagazineReview::Draw, MagazineReview::Key, MagazineReview::Step}, // of a new game
    {23, ProductDetails::Draw, ProductDetails::Key},
    {25, EventWindow::Draw, EventWindow::Key, EventWindow::Step},
    {26, JobChange::Draw, JobChange::Key},
    {27, LevelUp::Draw, LevelUp::Key, LevelUp::Step},
    {28, ContractList::Draw, ContractList::Key},
    {29, MainMenu::DrawList, MainMenu::ListKey}, // actions
    {30, CharacterViewer::Draw, CharacterViewer::Key},
    {32, MarketResearch::Draw, MarketResearch::Key}, // the company and its market
    {33, SeatChange::Draw, SeatChange::Key, SeatChange::Step},
    {35, ArticleReader::Draw, ArticleReader::Key},
    {37, ShopQueue::Draw, ShopQueue::Key, ShopQueue::Step}, // for a game in the making
    {40, ItemList::Draw, ItemList::Key},
    {41, PolicyChoice::Draw, PolicyChoice::Key},
    {42, ContractDetail::Draw, ContractDetail::Key},
    {43, SoloWork::Draw, SoloWork::Key, SoloWork::Step},
    {44, ExpoBooth::Draw, ExpoBooth::Key},
    {45, Proposal::Draw, Proposal::Key}, // of a sequel
    {47, Training::Draw, Training::Key, Training::Step},
    {49, FanChange::Draw, FanChange::Key, FanChange::Step},
    {50, Trophies::Draw, Trophies::Key}, // from the yearly awards
    {51, DirectionPoints::Draw, DirectionPoints::Key},
    {52, ContractDelivery::Draw, ContractDelivery::Key},
    {53, FanGenerations::Draw, FanGenerations::Key, FanGenerations::Step},
    {55, OwnConsolePlan::Draw, OwnConsolePlan::Key},
    {56, Ending::Draw, Ending::Key},
    {57, OwnConsoleDone::Draw, OwnConsoleDone::Key},
    {99, DevelopersWindow::Draw, DevelopersWindow::Key},
    {100, HighScores::Draw, HighScores::Key},
    {101, SaveChoice::Draw, SaveChoice::Key, SaveChoice::Step},
};

static_assert(std::is_sorted(std::begin(screens), std::end(screens),
                             [](const Screen& a, const Screen& b) { return a.Number < b.Number; }));

const Screen* FindScreen(int32_t number) {
    const auto* screen =
        std::lower_bound(std::begin(screens), std::end(screens), number,
                         [](const Screen& each, int32_t wanted) { return each.Number < wanted; });
    return screen != std::end(screens) && screen->Number == number ? screen : nullptr;
}

bool BackCloses(int32_t number) {
    static constexpr int32_t ownRule[] = {5,  6,  8,  9,  14, 15, 16, 17, 18, 19, 20, 21, 22,
                                          23, 24, 25, 26, 27, 29, 31, 33, 34, 35, 37, 39, 40,
                                          41, 42, 43, 44, 47, 49, 51, 52, 53, 56, 57, 99, 100};
    return !std::binary_search(std::begin(ownRule), std::end(ownRule), number);
}

} // namespace game
