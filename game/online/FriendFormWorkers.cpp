// What the pages ask the server.
#include "framework/core/StringUtil.h"
#include "framework/core/UiThread.h"
#include "framework/online/PeltaBase.h"
#include "game/online/FriendForm.h"
#include "game/view/FormManager.h"

namespace game {

using namespace pelta;

namespace {

// Typed names end with a mark.
String Plain(StringView name) {
    // RegistName stores the name with this mark at its end, so it must come off before names are
    // compared, checked or sent.
    return StringUtil::Replace(name, u"\b", u"");
}

// The first name can be asked for while the game starts; the game goes on then.
bool IsStarting() {
    constexpr int32_t BootForm = 0;
    const FormManager& forms = FormManager::GetInstance();
    for (int32_t i = 0; i < forms.GetFormsNum(); ++i) {
        if (Deref(forms.GetForm(i)).GetId() == BootForm) {
            return true;
        }
    }
    return false;
}

} // namespace

void FriendForm::StartWorker(Work request, Work done, Failure failed) {
    // The failure handler has to be in place before the work starts, since EndWorker calls it as
    // soon as Finish reports words.
    failed_ = std::move(failed);
    // self keeps the page alive while the worker runs, which the methods capturing a bare this
    // rely on. done is returned, not called, so it isn't run inside the request, and a request
    // that throws never gets as far as returning it.
    work_.Start([self = shared_from_this(), request = std::move(request), done = std::move(done)] {
        request();
        return done;
    });
}

void FriendForm::EndWorker() {
    if (const std::optional<String> words = work_.Finish()) {
        failed_(*words);
    }
}

void FriendForm::StartWorker(Work request, Work done) {
    StartWorker(std::move(request), std::move(done), [this](const String& words) {
        // Pages without a friend, such as the search, pass an empty name to the dialog.
        Push(MakeErrorDialog(words, friend_ ? friend_->name_.Get() : String()));
    });
}

void FriendForm::ShowOwnError() {
    Push(MakeErrorDialog());
}

void FriendForm::LoadList() {
    PeltaBase::GetInstance().SetReserveSave(false);
    const auto request = [this] {
        const int32_t minute = friendData_.friSave_.ints[FriendData::FRISAVEI_MINUTE_MY];
        // The minutes are sent only if they have changed. They are noted after the call, so when
        // it throws, the next load sends them again.
        if (friendData_.previousUpdateMinute_ != minute) {
            FriendData::CgiRegistFriend({}, minute);
            friendData_.previousUpdateMinute_ = minute;
        }
        friendData_.RefreshFriendList();
    };
    StartWorker(
        request, [] {},
        [this](const String&) {
            // Without its list the page has nothing to show, so it closes and leaves the error.
            ShowOwnError();
            Pop();
        });
}

void FriendForm::RegistName() {
    const String name = Plain(text_);
    if (name.empty()) {
        return Push(LT(u"ﾆｯｸﾈｰﾑを入力してください"));
    }
    // Blanks are only tested for: the name goes to the server untrimmed.
    if (StringUtil::Trim(name).empty()) {
        return Push(LT(u"空白以外で入力してください"));
    }
    if (!FriendData::IsEffectiveRegistName(name)) {
        return Push(LT(u"利用できない文字があります"));
    }
    const bool first = type_ == TYPE_INPUT_NAME;
    // An unchanged name closes the page without asking the server.
    if (!first && name == Plain(friendData_.GetFriendName())) {
        return Pop();
    }
    // The first registration sends the minutes played so far; a rename passes -1 instead.
    const int64_t minute = first ? friendData_.friSave_.ints[FriendData::FRISAVEI_MINUTE_MY].Get() : -1;
    const auto request = [this, name, minute] {
        FriendData::CgiRegistFriend(name, minute);
        // Reached only if the server call didn't throw, so a refused name never replaces the old
        // one. The change is made on the UI thread, as this runs on the worker.
        UiThread::Run([&] { friendData_.SetFriendName(name + u'\b'); });
        PeltaBase::GetInstance().SetReserveSave(false);
    };
    const auto done = [this, first] {
        // Outside the start, the first name leads on to the friend list; otherwise the page just
        // closes.
        if (first && !IsStarting()) {
            Open(TYPE_FRIEND_LIST);
        }
        Pop();
    };
    StartWorker(request, done, [this](const String&) { ShowOwnError(); });
}

void FriendForm::Search() {
    // An ID typed as it is displayed works too: "123,456,789" becomes "123456789".
    const String id = StringUtil::Replace(text_, u",", u"");
    if (id.empty()) {
        return Push(LT(u"フレンドIDを入力してください"));
    }
    // Shared by the worker and the closing step. Left empty, it means that nobody has this ID,
    // while a failed request goes to the error dialog instead.
    const auto found = std::make_shared<std::optional<Friend>>();
    StartWorker([=, this] { *found = friendData_.CgiSearchFriend(id); },
                [=, this] {
                    if (*found) {
                        Push(std::make_shared<FriendForm>(TYPE_APPLY, *found));
                    } else {
                        Push(LT(u"このIDのユーザーはいません"));
                    }
                });
}

void FriendForm::Apply() {
    StartWorker([this] { friendData_.CgiApplyFriend(Deref(friend_).friendId_.Get()); },
                [this] {
                    Open(TYPE_APPLY_CONFIRM);
                    Pop();
                });
}

void FriendForm::Approve() {
    StartWorker([this] { friendData_.CgiApproveFriend(Deref(friend_).friendId_.Get()); },
                [this] { next_ = Open(TYPE_APPROVE2); });
}

void FriendForm::Refuse() {
    StartWorker(
        [this] {
            friendData_.CgiRefuseFriend(Deref(friend_).friendId_.Get());
            // Refreshed in the same piece of work, so the lists are up to date before Pop returns
            // to the page below.
            friendData_.RefreshFriendList();
        },
        [this] { Pop(); });
}

} // namespace game
