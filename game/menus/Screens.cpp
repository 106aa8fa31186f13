/*
 * Connects the number of a screen with the functions that draw it, take its keys and, for some,
 * advance it. A caller passes a number such as ModeForm to FindScreen and works with the row it
 * gets back, so a new screen needs a row here before it can be found. The table is built at
 * compile time and searched by halves, which is why its order matters. Several numbers share the
 * same functions: five menus use MainMenu, and both kinds of proposal use Proposal, which tells
 * them apart by ModeForm.
 */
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
#include "game/state/ScreenNumber.h"

namespace game {

using S = ScreenNumber;

// The screens by their number.
static constexpr Screen screens[] = {
    {S::StaffMenu, Screen::Acts, MainMenu::DrawList, MainMenu::ListKey},
    {S::SystemMenu, Screen::Acts, MainMenu::DrawList, MainMenu::ListKey},
    {S::HowToPlay, Screen::Closes, HowToPlay::Draw, HowToPlay::Key},
    {S::DevelopmentMenu, Screen::Acts, MainMenu::DrawList, MainMenu::ListKey},
    {S::Settings, Screen::Acts, Settings::Draw, Settings::Key},
    {S::StaffList, Screen::Closes, StaffList::Draw, StaffList::Key},
    {S::NewGame, Screen::Closes, Proposal::Draw, Proposal::Key},
    {S::Conversation, Screen::None, Conversation::Draw, Conversation::Key, Conversation::Step},
    {S::Message, Screen::Acts, Message::Draw, Message::Key},
    {S::PagedList, Screen::Acts, PagedList::Draw, PagedList::Key},
    {S::Project, Screen::Acts, ProjectInfo::Draw, ProjectInfo::Key},
    {S::InformationMenu, Screen::Acts, MainMenu::DrawList, MainMenu::ListKey},
    {S::StaffChoice, Screen::Acts, StaffChoice::Draw, StaffChoice::Key},
    {S::CompanyRecords, Screen::Acts, CompanyRecords::Draw, CompanyRecords::Key},
    {S::ConsoleDetails, Screen::Acts, ConsoleDetails::Draw, ConsoleDetails::Key},
    {S::MagazineReview, Screen::None, MagazineReview::Draw, MagazineReview::Key, MagazineReview::Step},
    {S::ProductDetails, Screen::Acts, ProductDetails::Draw, ProductDetails::Key},
    {S::Event, Screen::None, EventWindow::Draw, EventWindow::Key, EventWindow::Step},
    {S::JobChange, Screen::Acts, JobChange::Draw, JobChange::Key},
    {S::LevelUp, Screen::None, LevelUp::Draw, LevelUp::Key, LevelUp::Step},
    {S::ContractList, Screen::Closes, ContractList::Draw, ContractList::Key},
    {S::ActionMenu, Screen::Acts, MainMenu::DrawList, MainMenu::ListKey},
    {S::CharacterViewer, Screen::Closes, CharacterViewer::Draw, CharacterViewer::Key},
    {S::MarketResearch, Screen::Closes, MarketResearch::Draw, MarketResearch::Key},
    {S::SeatChange, Screen::Acts, SeatChange::Draw, SeatChange::Key, SeatChange::Step},
    {S::Article, Screen::Acts, ArticleReader::Draw, ArticleReader::Key},
    {S::ShopQueue, Screen::None, ShopQueue::Draw, ShopQueue::Key, ShopQueue::Step},
    {S::ItemList, Screen::Acts, ItemList::Draw, ItemList::Key},
    {S::PolicyChoice, Screen::Acts, PolicyChoice::Draw, PolicyChoice::Key},
    {S::ContractDetail, Screen::Acts, ContractDetail::Draw, ContractDetail::Key},
    {S::SoloWork, Screen::Acts, SoloWork::Draw, SoloWork::Key, SoloWork::Step},
    {S::ExpoBooth, Screen::None, ExpoBooth::Draw, ExpoBooth::Key},
    {S::Sequel, Screen::Closes, Proposal::Draw, Proposal::Key},
    {S::Training, Screen::Acts, Training::Draw, Training::Key, Training::Step},
    {S::FanChange, Screen::None, FanChange::Draw, FanChange::Key, FanChange::Step},
    {S::Trophies, Screen::Closes, Trophies::Draw, Trophies::Key},
    {S::DirectionPoints, Screen::Acts, DirectionPoints::Draw, DirectionPoints::Key},
    {S::ContractDelivery, Screen::None, ContractDelivery::Draw, ContractDelivery::Key},
    {S::FanGenerations, Screen::None, FanGenerations::Draw, FanGenerations::Key, FanGenerations::Step},
    {S::OwnConsolePlan, Screen::Closes, OwnConsolePlan::Draw, OwnConsolePlan::Key},
    {S::Ending, Screen::None, Ending::Draw, Ending::Key},
    {S::OwnConsoleDone, Screen::None, OwnConsoleDone::Draw, OwnConsoleDone::Key},
    {S::DevelopersWindow, Screen::Acts, DevelopersWindow::Draw, DevelopersWindow::Key},
    {S::HighScores, Screen::Acts, HighScores::Draw, HighScores::Key},
    {S::SaveChoice, Screen::Closes, SaveChoice::Draw, SaveChoice::Key, SaveChoice::Step},
};

// The search in FindScreen needs ascending numbers; in a table out of order it could miss a screen
// that is there. A row in the wrong place therefore stops the build instead of failing in play.
// What counts is the value in ScreenNumber, not the name, so changing a number there can mean
// moving its row here. Equal neighbours pass this check, and the search would then find the first
// of them.
static_assert(std::is_sorted(std::begin(screens), std::end(screens),
                             [](const Screen& a, const Screen& b) { return a.Number < b.Number; }),
              "a screen's row stands where its number belongs");

// Gives null for a number without a row, so the caller has to be ready for that. The result points
// into the static table: it stays valid as long as the program runs, and nobody has to release it.
const Screen* FindScreen(int32_t number) {
    // Finds the first row whose number is not below the wanted one, which need not be a match. In
    // a table with the numbers 3, 5 and 9, looking for 5 stops at 5, looking for 6 stops at 9, and
    // looking for 12 reaches the end.
    const auto* screen =
        std::lower_bound(std::begin(screens), std::end(screens), number,
                         [](const Screen& each, int32_t wanted) { return each.Number < wanted; });
    // The end has to be ruled out before the number is read, since there is no row behind it. The
    // comparison then turns away a mere neighbour: the 9 found for a wanted 6 becomes null.
    return screen != std::end(screens) && screen->Number == number ? screen : nullptr;
}

} // namespace game
