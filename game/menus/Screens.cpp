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

// By number.
static constexpr Screen screens[] = {
    {S::StaffMenu, MainMenu::DrawList, MainMenu::ListKey},
    {S::SystemMenu, MainMenu::DrawList, MainMenu::ListKey},
    {S::HowToPlay, HowToPlay::Draw, HowToPlay::Key},
    {S::DevelopmentMenu, MainMenu::DrawList, MainMenu::ListKey},
    {S::Settings, Settings::Draw, Settings::Key},
    {S::StaffList, StaffList::Draw, StaffList::Key},
    {S::NewGame, Proposal::Draw, Proposal::Key},
    {S::Conversation, Conversation::Draw, Conversation::Key, Conversation::Step},
    {S::Message, Message::Draw, Message::Key},
    {S::PagedList, PagedList::Draw, PagedList::Key},
    {S::Project, ProjectInfo::Draw, ProjectInfo::Key},
    {S::InformationMenu, MainMenu::DrawList, MainMenu::ListKey},
    {S::StaffChoice, StaffChoice::Draw, StaffChoice::Key},
    {S::CompanyRecords, CompanyRecords::Draw, CompanyRecords::Key},
    {S::ConsoleDetails, ConsoleDetails::Draw, ConsoleDetails::Key},
    {S::MagazineReview, MagazineReview::Draw, MagazineReview::Key, MagazineReview::Step},
    {S::ProductDetails, ProductDetails::Draw, ProductDetails::Key},
    {S::Event, EventWindow::Draw, EventWindow::Key, EventWindow::Step},
    {S::JobChange, JobChange::Draw, JobChange::Key},
    {S::LevelUp, LevelUp::Draw, LevelUp::Key, LevelUp::Step},
    {S::ContractList, ContractList::Draw, ContractList::Key},
    {S::ActionMenu, MainMenu::DrawList, MainMenu::ListKey},
    {S::CharacterViewer, CharacterViewer::Draw, CharacterViewer::Key},
    {S::MarketResearch, MarketResearch::Draw, MarketResearch::Key},
    {S::SeatChange, SeatChange::Draw, SeatChange::Key, SeatChange::Step},
    {S::Article, ArticleReader::Draw, ArticleReader::Key},
    {S::ShopQueue, ShopQueue::Draw, ShopQueue::Key, ShopQueue::Step},
    {S::ItemList, ItemList::Draw, ItemList::Key},
    {S::PolicyChoice, PolicyChoice::Draw, PolicyChoice::Key},
    {S::ContractDetail, ContractDetail::Draw, ContractDetail::Key},
    {S::SoloWork, SoloWork::Draw, SoloWork::Key, SoloWork::Step},
    {S::ExpoBooth, ExpoBooth::Draw, ExpoBooth::Key},
    {S::Sequel, Proposal::Draw, Proposal::Key},
    {S::Training, Training::Draw, Training::Key, Training::Step},
    {S::FanChange, FanChange::Draw, FanChange::Key, FanChange::Step},
    {S::Trophies, Trophies::Draw, Trophies::Key},
    {S::DirectionPoints, DirectionPoints::Draw, DirectionPoints::Key},
    {S::ContractDelivery, ContractDelivery::Draw, ContractDelivery::Key},
    {S::FanGenerations, FanGenerations::Draw, FanGenerations::Key, FanGenerations::Step},
    {S::OwnConsolePlan, OwnConsolePlan::Draw, OwnConsolePlan::Key},
    {S::Ending, Ending::Draw, Ending::Key},
    {S::OwnConsoleDone, OwnConsoleDone::Draw, OwnConsoleDone::Key},
    {S::DevelopersWindow, DevelopersWindow::Draw, DevelopersWindow::Key},
    {S::HighScores, HighScores::Draw, HighScores::Key},
    {S::SaveChoice, SaveChoice::Draw, SaveChoice::Key, SaveChoice::Step},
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
    static constexpr int32_t closed[] = {S::HowToPlay,       S::StaffList,      S::NewGame, S::ContractList,
                                         S::CharacterViewer, S::MarketResearch, S::Sequel,  S::Trophies,
                                         S::OwnConsolePlan,  S::SaveChoice};
    return std::ranges::find(closed, number) != std::end(closed);
}

} // namespace game
