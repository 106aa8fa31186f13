/*
 * Writes the two mails of the friends' feature, one that asks somebody to approve a request and
 * one that invites somebody to install the game. Both share a subject and choose their text by the
 * player's language at the time of the call, and the invitation ends with the address of the page
 * to download from.
 */
#include "game/online/MyFriend.h"

#include "framework/core/Config.h"
#include "framework/text/Language.h"

namespace game {

using namespace pelta;

namespace {

// Every language but Japanese starts from the English text, before LT is applied to the choice.
String InLanguage(StringView japanese, StringView english) {
    return Language::LT(Language::Japanese() ? japanese : english);
}

String Subject() {
    return InLanguage(u"フレンド申請 ひだまり荘日記", u"Friend Request (Sunny Lodge Diary)");
}

} // namespace

MyFriend& MyFriend::GetInstance() {
    static MyFriend instance;
    return instance;
}

FriendData::Mail MyFriend::IntroductionApply() const {
    return {Subject(), InLanguage(u"ひだまり荘日記for Androidで\nフレンド申請したよ!\n承認してね。",
                                  u"I'd like to be friends in Sunny Lodge Diary for Android. Please approve "
                                  u"my request!")};
}

FriendData::Mail MyFriend::Introduction() const {
    const String text = InLanguage(u"ひだまり荘日記for Androidをインストールして\nフレンドで\nID：「<0>」\n"
                                   u"を探してね。\n\nDLはこっちだよ\n",
                                   u"Try Sunny Lodge Diary for Android and search for the ID \"<0>\" to find "
                                   u"me.\n\nYou can download the app here:\n");
    // Both texts end with a line break, so that the address stands on a line of its own and can be
    // followed.
    return {Subject(), text + GetPage()};
}

String MyFriend::GetPage() {
    return Text(Config::SITE_SERVER, u"friend/?qj=", Config::PID, u"&dl=store");
}

} // namespace game
