/*
 * Runs the pages of the friends' screen: the type given to the constructor picks a step and a
 * drawing method from Pages by its number, so that table must keep the order of Type. Update calls
 * the step unless a request is out; then the worker in work_ has to end first, and EndWorker takes
 * its result in place of a step. Draw shows the connecting panel meanwhile. Touches arrive in
 * SetTouchValue and become select_ and select2_.
 */
#include "game/online/FriendForm.h"

#include "framework/app/Canvas.h"
#include "framework/core/StringUtil.h"
#include "framework/resources/ResourceManager.h"
#include "game/media/Resources.h"
#include "game/online/ConnectForm.h"
#include "game/view/GameView.h"
#include "game/view/SubForm.h"

namespace game {

using namespace pelta;

namespace {

// The callers keep the result in textLay_, so the text is laid out once and not in each frame.
TextLayout LayOut(StringView text, float width, float height) {
    TextLayout layout;
    layout.SetSize(width, height);
    layout.SetColor(Graphics::BLACK);
    layout.SetAnchor(Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    layout.SetLineSpace(4);
    layout.SetText(text);
    layout.Flush();
    return layout;
}

} // namespace

// The pages by their type.
constexpr FriendForm::Page FriendForm::Pages[] = {
    {&FriendForm::StepName, &FriendForm::DrawName},
    {&FriendForm::StepName, &FriendForm::DrawName},
    {&FriendForm::StepList, &FriendForm::DrawList},
    {&FriendForm::StepSearch, &FriendForm::DrawSearch},
    {&FriendForm::StepQuestion, &FriendForm::DrawQuestion},
    {&FriendForm::StepQuestion, &FriendForm::DrawApplied},
    {&FriendForm::StepApprove, &FriendForm::DrawQuestion},
    {&FriendForm::StepNotice, &FriendForm::DrawApproved},
    {&FriendForm::StepQuestion, &FriendForm::DrawQuestion},
    {&FriendForm::StepQuestion, &FriendForm::DrawQuestion},
    {&FriendForm::StepMessage, &FriendForm::DrawError},
    {&FriendForm::StepMessage, &FriendForm::DrawAbout, false},
    {&FriendForm::StepOffer, &FriendForm::DrawOffer, false},
    {&FriendForm::StepGrant, &FriendForm::DrawGrant, false},
    {&FriendForm::StepOffer, &FriendForm::DrawOffer, false},
    {&FriendForm::StepGrant, &FriendForm::DrawGrant, false},
};

FriendForm::FriendForm(Type type, std::optional<Friend> player)
    : MyFormBase(FORMID_FRIEND), type_(type), friend_(std::move(player)) {}

// Init changes textLay_ and text_ only for other types, so both can be filled here, before the
// page is opened.
std::shared_ptr<FriendForm> FriendForm::MakeErrorMsgForm(StringView msg, StringView msgSub) {
    auto form = std::make_shared<FriendForm>(TYPE_ERROR_MSG);
    form->textLay_ = LayOut(msg, 132, 44);
    form->text_ = msgSub;
    return form;
}

// Without words of the server, the dialog says that there is no connection.
std::shared_ptr<FormBase> FriendForm::MakeErrorDialog(StringView msg, StringView args) const {
    String text = msg.empty() ? LT(u"通信できませんでした。|設定を確認し時間を|おいて挑戦して下さい。"
                                   u"&ﾌﾚﾝﾄﾞは<friend_max>人まで登録できます")
                              : String(msg);
    text = StringUtil::Replace(text, u"<friend_max>", Text(friendData_.FRIEND_MAX));
    text = args.empty() ? text : StringUtil::Replace(text, args);
    // "|" breaks a line and "&" begins the small line: "A|B&C" becomes a page with "A<br>B" and
    // "C" below it, while "A|B" has one part and gets a plain dialog. Parts after the second are
    // dropped.
    const std::vector<String> parts = StringUtil::Split(StringUtil::Replace(text, u"|", u"<br>"), u"&");
    if (parts.size() < 2) {
        return SubForm::MakeDialog(parts.empty() ? text : parts[0]);
    }
    return MakeErrorMsgForm(parts[0], parts[1]);
}

bool FriendForm::Init() {
    MyFormBase::Init();
    LoadResource();
    if (type_ == TYPE_RENAME) {
        text_ = friendData_.GetFriendName();
    } else if (type_ == TYPE_FRIEND_LIST) {
        LoadList();
        // A reference into friSave_, so the bit is stored with the player's data and the
        // explanation opens by itself only the first time. The other bits of the flag are kept.
        SecureInt& flag = friendData_.friSave_.ints[FriendData::FRISAVEI_FLAG];
        if ((flag & FriendData::FRISAVE_FLAG_ABOUT_FRIEND) == 0) {
            flag = flag | FriendData::FRISAVE_FLAG_ABOUT_FRIEND;
            Open(TYPE_ABOUT_FRIEND);
        }
    } else if (type_ == TYPE_ABOUT_FRIEND) {
        const StringView text =
            u"全国に散らばるユーザーを<br>フレンドとして最大<0>人まで<br>登録できます。<br>"
            u"フレンドの合計ﾌﾟﾚｲ時間に<br>よって起動時にボーナスが<br>入ります。IDを聞いて友達<br>"
            u"に申請してみましょう。";
        textLay_ = LayOut(LT(text, friendData_.FRIEND_MAX), 204, 128);
    }
    ShowCaptions();
    return true;
}

void FriendForm::LoadResource() {
    Resources::LoadOnce(resFriend_, u"friend.dat");
}

bool FriendForm::Update() {
    MyFormBase::Update();
    CountUp(frame_);
    if (!work_.IsRunning()) {
        // The frame that takes the worker's result runs no step, so the page doesn't react to keys
        // before the outcome has been dealt with.
        work_.HasEnded() ? EndWorker() : (this->*GetPage().Step)();
    } else if (IsPressed(Canvas::KEY_SOFT2)) {
        work_.Leave();
        Pop();
    }
    // After the step, because that may have started a request or ended the waiting, and the
    // caption has to follow in the same frame.
    ShowCaptions();
    return true;
}

void FriendForm::ShowCaptions() {
    // IsWaiting is still true when the worker has ended but EndWorker hasn't run, so the caption
    // doesn't change before the result is taken.
    const StringView right = IsWaiting() ? u"中止" : GetPage().Back ? u"戻る" : u"";
    if (GetRightSoftLabel() != right) {
        SetSoftLabel(u"", String(right));
    }
}

void FriendForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    if (work_.IsRunning()) {
        return ConnectForm::DrawConnect(g);
    }
    auto square = PushSquare(g);
    (this->*GetPage().Draw)(g);
}

int32_t FriendForm::GetTouchValue(int32_t type, int32_t index) {
    return type == VALUE_MAIL ? select2_ : MyFormBase::GetTouchValue(type, index);
}

void FriendForm::SetTouchValue(int32_t type, int32_t value) {
    if (type == VALUE_MAIL) {
        select2_ = value;
    } else if (type != GameView::VALUE_SELECT) {
        MyFormBase::SetTouchValue(type, value);
    } else if (type_ == TYPE_FRIEND_LIST) {
        select_ = std::min(value, FRIEND_LIST_MAX);
        // Rows have the values 0 to 4, the buttons below the list 5 and more. Thus 3 selects row 3
        // and leaves the button as it was, 5 gives select_ 5 with the first button, and 6 gives
        // select_ 5 with the second.
        select2_ = value > FRIEND_LIST_MAX ? 1 : value == FRIEND_LIST_MAX ? 0 : select2_;
    } else {
        select_ = value;
        select2_ = 0; // the finger has left the ID
    }
}

void FriendForm::DrawSeb(Graphics& g, Animation seb, int32_t x, int32_t y, int32_t frame) {
    Resources::DrawSeb(resFriend_, g, seb, x, y, frame);
}

} // namespace game
