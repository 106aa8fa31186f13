/*
 * Opens the account's web pages and handles the button that leads to them. Each page follows the
 * same path: a list of values goes to AccountServer::Encrypt, and its callback opens the address
 * with the encrypted results. A short press asks for the current account first and then picks the
 * page, a long one unlinks the account and goes straight to the login. The press is tracked in two
 * static fields, so there is one such button state for the whole game.
 */
#include "game/online/LoginForm.h"

#include "framework/app/TouchEvent.h"
#include "framework/core/Config.h"
#include "framework/core/JSystem.h"
#include "framework/core/Log.h"
#include "framework/core/Types.h"
#include "framework/online/PeltaAccount.h"
#include "framework/online/PeltaBase.h"
#include "framework/resources/Peltalib.h"
#include "game/online/AccountServer.h"
#include "game/online/PageButton.h"

namespace game {

using namespace pelta;

namespace {

constexpr PageButton Button{1};

AccountServer::Value Player(StringView error) {
    return {PeltaBase::GetInstance().GetFriendId(), u"4", error};
}

// The player may come back from it with another account, or with none.
AccountServer::Then OpenAccountPage(StringView address) {
    // The address is copied into the callback, since the view may no longer be valid when the
    // values arrive. The flag is set only here, when the page is really about to open.
    return [address = String(address)](const std::vector<String>& values) {
        PeltaAccount::IsOpendLoginPage = true;
        AccountServer::OpenPage(address, values);
    };
}

} // namespace

bool LoginForm::IsLogined() {
    return PeltaAccount::IsLogined();
}

String LoginForm::GetUsrObjId() {
    return PeltaAccount::UserObjectId();
}

void LoginForm::ResetUsrObjId() {
    // An exception ends here, so a long press goes on to the login page even then.
    try {
        PeltaAccount::Unlink();
        Log::Info(u"アカウント連携をリセットしました");
    } catch (const std::exception& error) {
        Log::Error(u"the unlinked account", error); // it is stored with the next setting
    }
}

void LoginForm::CheckOpenPage() {
    // IsLogined is asked inside the callback, because the update may have changed the answer.
    PeltaAccount::UpdateUserObjectId([] { IsLogined() ? OpenMyPage() : OpenLoginPage(); });
}

void LoginForm::OpenLoginPage() {
    AccountServer::Encrypt(
        {AccountServer::Product(u"0", u"E101"), Player(u"E121")},
        OpenAccountPage(Text(Config::NUMB_SERVER, u"html/login.html?keyword1=<0>&keyword2=",
                             PeltaAccount::Key(), u"&keyword3=<1>")));
}

void LoginForm::OpenMyPage() {
    // The numbers in angle brackets are positions in this list, so its order and the address have
    // to be changed together.
    AccountServer::Encrypt(
        {AccountServer::Account(u"E111"), AccountServer::Product(u"0", u"E102"), Player(u"E122")},
        OpenAccountPage(Text(Config::PELTA_ACOUNT_SERVER, u"mypage.php?keyword=<0>&keyword1=<1>&keyword2=",
                             PeltaAccount::Key(), u"&keyword3=<2>")));
}

void LoginForm::OpenFriendSearch() {
    // Opens the page directly and not by OpenAccountPage, so IsOpendLoginPage stays as it is.
    AccountServer::Encrypt({AccountServer::Account(u"E111"), AccountServer::Product(u"0", u"E102")},
                           [](const std::vector<String>& values) {
                               AccountServer::OpenPage(
                                   Text(Config::PELTA_ACOUNT_SERVER,
                                        u"friend_find.php?keyword=<0>&keyword1=<1>&keyword2=",
                                        PeltaAccount::Key()),
                                   values);
                           });
}

void LoginForm::DrawButton(Graphics& g, int32_t x, int32_t y) {
    // The picture is chosen at each drawing, so it follows a link or unlink without further
    // notice.
    Button.Draw(g, Deref(IsLogined() ? Peltalib::Linked() : Peltalib::Unlinked()), x, y, OnTouchEvent);
}

bool LoginForm::OnTouchEvent(const TouchEvent& event) {
    constexpr int64_t LongPress = 5000;
    if (!Button.Owns(event)) {
        return true;
    }
    switch (event.type) {
    case TouchEvent::TYPE_DOWN:
        // Uptime isn't affected when the player sets the clock during the press.
        touchBegin_ = JSystem::UptimeMillis();
        longPress_ = false;
        break;
    case TouchEvent::TYPE_ON:
        // A finger down at 10000 fires at 15001, not yet at 15000. Setting the start to 0 makes it
        // fire once, however long the finger stays.
        if (touchBegin_ != 0 && JSystem::UptimeMillis() - touchBegin_ > LongPress) {
            touchBegin_ = 0;
            longPress_ = true;
            ResetUsrObjId();
            OpenLoginPage();
        }
        break;
    case TouchEvent::TYPE_UP:
        touchBegin_ = 0;
        // Reads and clears the mark in one step, so letting go after a long press doesn't open a
        // second page.
        if (!std::exchange(longPress_, false)) {
            CheckOpenPage();
        }
        break;
    case TouchEvent::TYPE_LEAVE:
        touchBegin_ = 0;
        break;
    }
    return false;
}

} // namespace game
