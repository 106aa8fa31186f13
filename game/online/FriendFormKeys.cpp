// What the player does on the pages.
#include "framework/app/Canvas.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/online/PeltaBase.h"
#include "game/media/Sounds.h"
#include "game/online/FriendForm.h"
#include "game/view/FormManager.h"
#include "game/view/InputPanel.h"

namespace game {

using namespace pelta;

namespace {

// Where there are just two choices, either direction swaps them, so both keys are asked for as one
// mask.
constexpr int32_t Sideways = Canvas::KEY_LEFT | Canvas::KEY_RIGHT,
                  Upright = Canvas::KEY_UP | Canvas::KEY_DOWN;

} // namespace

bool FriendForm::IsPressed(int32_t key) {
    return canvas_->CheckKeyPulse(key);
}

bool FriendForm::IsBack() {
    return GetPage().Back && IsPressed(Canvas::KEY_SOFT2);
}

std::shared_ptr<FriendForm> FriendForm::Open(Type type) {
    // The new page gets this page's friend_, so friend_ has to be set before Open is called. The
    // page is returned for callers that must know later which one was opened, as Decline and
    // Approve do through next_.
    const auto page = std::make_shared<FriendForm>(type, friend_);
    Push(page);
    return page;
}

// The label with a blank behind it is what warnings call the text.
void FriendForm::InputText(StringView label, int32_t maxLength, int32_t inputMode) {
    const String item = LT(Text(label, u" "));
    const auto panel =
        std::make_shared<InputPanel>(label, text_, maxLength, inputMode, StringUtil::Trim(item));
    // self keeps this page alive for as long as the panel holds the callback; without it, this
    // could dangle when the player confirms.
    panel->Show([this, self = shared_from_this()](const std::optional<String>& text) {
        // A missing or empty answer leaves the former text in place, so the panel can't clear
        // text_.
        text_ = text && !text->empty() ? *text : text_;
        formMan_->DrawAllForms();
    });
}

void FriendForm::StepName() {
    if (canvas_->CheckKeyRepeat(Upright)) {
        select_ = 1 - select_;
    }
    if (IsPressed(Canvas::KEY_SELECT)) {
        select_ == 0 ? InputText(u"ﾆｯｸﾈｰﾑ", 12, InputPanel::KANA) : RegistName();
    } else if (IsBack()) {
        Pop();
    }
}

// The list

FriendForm::Row FriendForm::GetRow(int32_t row) const {
    const auto& friends = friendData_.friendList_;
    const auto& requests = friendData_.applyList_;
    // Counts through all pages: with five rows a page, row 2 on page_ 1 is index 7. The Row
    // returned points into friendData_'s lists, so it must not be kept across a refresh.
    const int32_t max = friendData_.FRIEND_MAX, index = row + page_ * FRIEND_LIST_MAX;
    if (index >= max) {
        return {Row::Missing};
    }
    // A request takes the last row, or where there are several pages the first one, so that it is seen.
    const bool request = !requests.empty() && int32_t(friends.size()) < max;
    // With several pages the request goes to index 0, otherwise to max - 1. That last place is
    // always free, because a request is shown only while there are fewer friends than max.
    const bool first = max > FRIEND_LIST_MAX;
    if (request && index == (first ? 0 : max - 1)) {
        return {Row::Request, &requests[0]};
    }
    // A request at the top moves the friends down by one, so index 3 shows friends[2]. Index 0 has
    // already returned above in that case, so the subtraction can't wrap around.
    const size_t player = size_t(index) - (request && first);
    return player < friends.size() ? Row{Row::Player, &friends[player]} : Row{Row::Free};
}

void FriendForm::StepList() {
    MoveInList();
    if (IsPressed(Canvas::KEY_SELECT)) {
        if (select_ < FRIEND_LIST_MAX) {
            OpenRow();
        } else if (select2_ == 0) {
            Open(TYPE_ABOUT_FRIEND);
        } else {
            SendMail(friendData_.Introduction());
        }
    } else if (IsBack()) {
        Pop();
    }
}

// The two buttons below the list are its last row.
void FriendForm::MoveInList() {
    constexpr int32_t Rows = FRIEND_LIST_MAX + 1;
    const bool up = IsPressed(Canvas::KEY_UP), down = IsPressed(Canvas::KEY_DOWN);
    // Going up adds Rows - 1 instead of taking 1 away, so the remainder is never negative: with
    // six rows, 0 goes to 5. Up and down together cancel out.
    select_ = (select_ + (up ? Rows - 1 : 0) + (down ? 1 : 0)) % Rows;
    const bool left = IsPressed(Canvas::KEY_LEFT), right = IsPressed(Canvas::KEY_RIGHT);
    // On the button row, left and right choose between the buttons and don't turn the page.
    if (select_ == FRIEND_LIST_MAX) {
        select2_ = left || right ? 1 - select2_ : select2_;
        return;
    }
    page_ = (page_ + (left ? GetPageMax() - 1 : 0) + (right ? 1 : 0)) % GetPageMax();
    // The last page may be short. With 12 places and five rows a page, page_ 2 has rows 0 and 1:
    // going down from row 1 leads to the buttons, while coming up from them or turning the page
    // lands on 11 % 5 = 1.
    if (GetRow(select_).Kind == Row::Missing) {
        select_ = down ? FRIEND_LIST_MAX : (friendData_.FRIEND_MAX - 1) % FRIEND_LIST_MAX;
    }
}

void FriendForm::OpenRow() {
    const Row row = GetRow(select_);
    // Copies the friend, since the row's pointer ends with the next refresh of the lists. A free
    // row clears friend_, so the search page doesn't inherit an earlier one.
    friend_ = row.Who ? std::optional(*row.Who) : std::nullopt;
    Open(row.Kind == Row::Request ? TYPE_APPROVE : row.Kind == Row::Player ? TYPE_REFUSE : TYPE_SEARCH);
}

void FriendForm::StepSearch() {
    if (IsPressed(Upright)) {
        select_ = 1 - select_;
    }
    if (IsPressed(Canvas::KEY_SELECT)) {
        // The exchange uses up the mail choice, so the next press goes by select_ again.
        if (std::exchange(select2_, 0) == 1) {
            SendMail(friendData_.Introduction());
        } else if (select_ == 0) {
            InputText(u"フレンドのID", 9, InputPanel::NUMBER);
        } else {
            Search();
        }
    } else if (IsBack()) {
        Pop();
    }
}

void FriendForm::SendMail(const FriendData::Mail& mail) {
    try {
        FriendData::ActionSendMail(
            {mail.Subject, StringUtil::Replace(mail.Text, u"<0>", FriendData::GetFriendID())});
    } catch (const std::exception& error) {
        Log::Info(u"a mail", error);
        ShowOwnError();
    }
}

// Questions

void FriendForm::StepQuestion() {
    if (IsPressed(Sideways)) {
        select_ = 1 - select_;
    }
    if (IsPressed(Canvas::KEY_SELECT)) {
        select_ == 0 ? Accept() : Decline();
    } else if (IsBack()) {
        Pop();
    }
}

void FriendForm::Accept() {
    switch (type_) {
    case TYPE_APPLY:
        return Apply();
    case TYPE_APPLY_CONFIRM:
        return SendMail(friendData_.IntroductionApply());
    case TYPE_APPROVE:
        return Approve();
    default:
        // Removing an accepted friend takes a second question, which replaces this page.
        // TYPE_REFUSE2 and refusals of someone not yet a friend go straight to Refuse.
        if (type_ == TYPE_REFUSE && Deref(friend_).state_ == Friend::STATE_FRIEND) {
            Open(TYPE_REFUSE2);
            Pop();
        } else {
            Refuse();
        }
    }
}

void FriendForm::Decline() {
    if (type_ == TYPE_APPROVE) {
        // The refusal page is remembered in next_, so that StepApprove knows on its next step
        // which answer was given.
        next_ = Open(TYPE_REFUSE);
    } else {
        Pop();
    }
}

// One request after the other, until none is left.
void FriendForm::StepApprove() {
    // Taking next_ out means that each answer is dealt with once; with none pending, the question
    // itself is stepped.
    const std::shared_ptr<FriendForm> answered = std::exchange(next_, nullptr);
    if (!answered) {
        StepQuestion();
    } else if (answered->type_ == TYPE_REFUSE) {
        // Refuse has already refreshed the lists. If the player went back instead, the list is
        // unchanged and the same request is shown again. Approve doesn't refresh, so the other
        // branch must do it first.
        ShowNextRequest();
    } else {
        StartWorker([this] { friendData_.RefreshFriendList(); }, [this] { ShowNextRequest(); });
    }
}

void FriendForm::ShowNextRequest() {
    if (friendData_.applyList_.empty()) {
        Pop();
    } else {
        // The same page goes on with the next request; friend_ is a copy and outlives later
        // changes to the list.
        friend_ = friendData_.applyList_.front();
    }
}

void FriendForm::StepMessage() {
    if (IsPressed(Canvas::KEY_SELECT) || IsBack()) {
        Pop();
    }
}

// Bonuses

void FriendForm::StepNotice() {
    PlayJoy();
    if (frame_ >= PLAY_BONUS_END_FRAME) {
        StepMessage();
    }
}

void FriendForm::PlayJoy() {
    // Tested for equality because this runs on every step: the sound starts at one frame and isn't
    // repeated.
    if (frame_ == JUMP_FRAME) {
        Sounds::PlaySe(Sounds::GoodNews);
    }
}

void FriendForm::StepOffer() {
    formMan_->DrawAllForms();
    if (frame_ < PLAY_BONUS_END_FRAME) {
        return;
    }
    if (canvas_->CheckKeyRepeat(Sideways)) {
        select_ = 1 - select_;
    }
    if (!IsPressed(Canvas::KEY_SELECT)) {
        return;
    }
    if (select_ == 0) {
        AcceptOffer();
    } else {
        // Declining marks this kind of offer as dealt with; accepting leads to the grant pages
        // instead.
        const bool play = type_ == TYPE_PLAY_BONUS1;
        (play ? friendData_.alreadyCheckPlayTimeBonus_ : friendData_.alreadyCheckNewFriendBonus_) = true;
    }
    Pop();
}

void FriendForm::AcceptOffer() {
    if (type_ == TYPE_PLAY_BONUS1) {
        const auto grant = std::make_shared<FriendForm>(TYPE_PLAY_BONUS2);
        // The amount is stored before the counter goes to 0, and StepGrant later pays out this
        // stored value, so the reset can't change it.
        grant->value1_ = friendData_.GetPlayBonus();
        friendData_.friSave_.ints[FriendData::FRISAVEI_MINUTE_DIFF] = 0;
        PeltaBase::GetInstance().SetReserveSave(true);
        return Push(grant);
    }
    // Each page lies below the one before, so that the first friend comes first.
    for (const Friend& player : friendData_.newFriendList_) {
        Push(std::make_shared<FriendForm>(TYPE_NEW_FRIEND_BONUS2, player));
    }
}

void FriendForm::StepGrant() {
    formMan_->DrawAllForms();
    PlayJoy();
    if (!IsPressed(Canvas::KEY_SELECT)) {
        return;
    }
    // A press before the end frame only jumps there; it takes another press to collect the bonus.
    if (frame_ < PLAY_BONUS2_END_FRAME) {
        frame_ = PLAY_BONUS2_END_FRAME; // who knows it needn't wait
        return;
    }
    if (type_ == TYPE_PLAY_BONUS2) {
        friendData_.PlayBonus(value1_);
    } else {
        friendData_.PlayBonus(friendData_.PLAY_NEW_FRIEND_BONUS);
        // The friend leaves the list together with the payment, so the same friend isn't offered
        // again from it. The pages still waiting hold their own friends and aren't affected.
        std::erase_if(friendData_.newFriendList_,
                      [this](const Friend& player) { return player.friendId_ == Deref(friend_).friendId_; });
    }
    PeltaBase::GetInstance().SetReserveSave(true);
    Pop();
}

} // namespace game
