// What the game does between the login and the title.
#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"
#include "framework/core/Log.h"
#include "framework/core/UiThread.h"
#include "framework/text/Language.h"
#include "game/online/FriendForm.h"
#include "game/online/LineupForm.h"
#include "game/online/MyLineup.h"
#include "game/online/PeltaService.h"
#include "game/store/MyBilling.h"
#include "game/view/FormManager.h"
#include "game/view/SubForm.h"

namespace game {

using namespace pelta;

namespace {

// Shows a screen until the player has closed it. Screens are made, asked and let go on the UI thread.
template <class F> void Show(F make) {
    std::weak_ptr<FormBase> screen;
    UiThread::Run([&] {
        const std::shared_ptr<FormBase> form = make();
        FormManager::GetInstance().Push(form);
        screen = form;
    });
    const auto isClosed = [&] {
        return UiThread::Run([&] {
            const auto form = screen.lock();
            return !form || !form->CheckUsable();
        });
    };
    UiThread::Wait(isClosed, 10, 0);
}

} // namespace

void PeltaService::OnStart() {
    if (GetAppliVersion() < GetLatestVersion()) {
        return LeadToNewVersion();
    }
    MyBilling::GetInstance().AskStore();
    MeetFriends();
    Recommend();
}

// The servers don't serve the old version any more: the game ends.
void PeltaService::LeadToNewVersion() const {
    Show([] { return SubForm::MakeDialog(Language::LT(u"ｱﾌﾟﾘのﾊﾞｰｼﾞｮﾝｱｯﾌﾟを行います")); });
    const String package = IApplication::GetPackageName();
    Canvas::OpenBrowser(Text(u"market://details?id=", package,
                             u"&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26utm_content%3D",
                             package, u"_lite%26utm_campaign%3Dbanner"));
    FormManager::GetInstance().RemoveAllForms();
}

void PeltaService::MeetFriends() const {
    MyFriend& friends = MyFriend::GetInstance();
    const auto isNamed = [&] { return UiThread::Run([&] { return friends.CheckRegistFriend(); }); };
    if (CheckUserId() && !isNamed()) {
        Show([] { return std::make_shared<FriendForm>(FriendForm::TYPE_INPUT_NAME); });
    }
    if (!isNamed()) {
        return;
    }
    try {
        const auto [name, minutes] = UiThread::Run([&] {
            return std::pair(friends.GetFriendName(),
                             friends.friSave_.ints[FriendData::FRISAVEI_MINUTE_MY].Get());
        });
        FriendData::CgiRegistFriend(name, minutes);
        friends.RefreshFriendList();
    } catch (const std::exception& error) {
        Log::Info(u"the friends", error);
    }
    if (UiThread::Run([&] { return int32_t(friends.friendList_.size()) < friends.FRIEND_MAX; })) {
        friends.UpdateRandomFriend();
    }
}

// Nothing is recommended at the first start, nor to those who have paid for a game without advertisement.
void PeltaService::Recommend() const {
    constexpr int32_t FirstTime = 2;
    const BillingItemPtr adOff = MyBilling::GetInstance().GetItem(MyBilling::ITEM_AD_OFF);
    if (GetStartCount() < FirstTime || !adOff || adOff->GetState() != BillingItem::STATE_SALE) {
        return;
    }
    MyLineup& lineup = MyLineup::GetInstance();
    lineup.Start();
    if (lineup.CheckShowableLineup()) {
        Show([] { return std::make_shared<LineupForm>(); });
        UiThread::Sleep(500);
    }
}

} // namespace game
