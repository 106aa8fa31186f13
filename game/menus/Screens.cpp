#include "game/menus/Screens.h"

#include <algorithm>
#include <iterator>
#include <vector>

#include "game/menus/ArticleReader.h"
#include "game/menus/Conversation.h"
#include "game/menus/EventWindow.h"
#include "game/menus/FanChange.h"
#include "game/menus/FanGenerations.h"
#include "game/menus/JobChange.h"
#include "game/menus/LevelUp.h"
#include "game/menus/MagazineReview.h"
#include "game/menus/MarketResearch.h"
#include "game/menus/Message.h"
#include "game/menus/ProductDetails.h"
#include "game/menus/SeatChange.h"
#include "game/menus/ShopQueue.h"
#include "game/menus/SoloWork.h"
#include "game/menus/StaffChoice.h"
#include "game/menus/StaffList.h"
#include "game/menus/Training.h"
#include "game/menus/Trophies.h"

namespace game {

// By number.
static const std::vector<Screen> screens = {
    {11, StaffList::Draw, StaffList::Key},
    {14, Conversation::Draw, Conversation::Key, Conversation::Step}, // somebody speaks
    {15, Message::Draw, Message::Key},
    {19, StaffChoice::Draw, StaffChoice::Key},
    {22, MagazineReview::Draw, MagazineReview::Key, MagazineReview::Step}, // of a new game
    {23, ProductDetails::Draw, ProductDetails::Key},
    {25, EventWindow::Draw, EventWindow::Key, EventWindow::Step},
    {26, JobChange::Draw, JobChange::Key},
    {27, LevelUp::Draw, LevelUp::Key, LevelUp::Step},
    {32, MarketResearch::Draw, MarketResearch::Key}, // the company and its market
    {33, SeatChange::Draw, SeatChange::Key, SeatChange::Step},
    {35, ArticleReader::Draw, ArticleReader::Key},
    {37, ShopQueue::Draw, ShopQueue::Key, ShopQueue::Step}, // for a game in the making
    {43, SoloWork::Draw, SoloWork::Key, SoloWork::Step},
    {47, Training::Draw, Training::Key, Training::Step},
    {49, FanChange::Draw, FanChange::Key, FanChange::Step},
    {50, Trophies::Draw, Trophies::Key}, // from the yearly awards
    {53, FanGenerations::Draw, FanGenerations::Key, FanGenerations::Step},
};

const Screen* FindScreen(int32_t number) {
    const auto screen =
        std::lower_bound(screens.begin(), screens.end(), number,
                         [](const Screen& each, int32_t wanted) { return each.Number < wanted; });
    return screen != screens.end() && screen->Number == number ? &*screen : nullptr;
}

} // namespace game
