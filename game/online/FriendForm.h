#pragma once

#include "framework/core/Rect.h"
#include "framework/text/TextLayout.h"
#include "game/online/MyFriend.h"
#include "game/online/ScreenWork.h"
#include "game/view/MyFormBase.h"

namespace pelta {
class ResourceManager;
}

namespace game {

// A page of the friends' screen. What the player does there opens further pages, over this one or in its
// place. Requests to the server are made on a worker, behind "通信中"; the page waits for them.
class FriendForm : public MyFormBase {
public:
    static constexpr int32_t FORMID_FRIEND = 901;

    enum Type : int32_t {
        TYPE_INPUT_NAME, // the player's name, without which there are no friends
        TYPE_RENAME,
        TYPE_FRIEND_LIST,
        TYPE_SEARCH,            // the own ID, and a field for a friend's
        TYPE_APPLY,             // is that player to be asked?
        TYPE_APPLY_CONFIRM,     // that player was asked; by mail, too?
        TYPE_APPROVE,           // that player asks
        TYPE_APPROVE2,          // that player is a friend now
        TYPE_REFUSE,            // is that request to be declined, or that friend deleted?
        TYPE_REFUSE2,           // does the player really want that?
        TYPE_ERROR_MSG,         // a message that MakeErrorMsgForm was given
        TYPE_ABOUT_FRIEND,      // an explanation
        TYPE_PLAY_BONUS1,       // what it earns that friends play: offered
        TYPE_PLAY_BONUS2,       // what it earns that friends play: given
        TYPE_NEW_FRIEND_BONUS1, // what a new friend earns: offered
        TYPE_NEW_FRIEND_BONUS2, // what a new friend earns: given
    };

    explicit FriendForm(Type type, std::optional<Friend> player = std::nullopt);
    // What went wrong, and a small line below it.
    static std::shared_ptr<FriendForm> MakeErrorMsgForm(pelta::StringView msg, pelta::StringView msgSub);

    Type GetType() const { return type_; }
    bool IsWaiting() const { return work_.IsRunning() || work_.HasEnded(); } // for the server

    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;
    pelta::String ToString() const override { return pelta::Text(u"FriendForm:", int32_t(type_)); }
    int32_t GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;

    // A panel for any screen, which invites the player to ask whom FriendData::UpdateRandomFriend has found.
    // Answers where it lies; none without anybody.
    static std::optional<pelta::Rect> DrawRandomFriend(pelta::Graphics& g, int32_t center, int32_t top);
    // A number in the pictures of an animation, whose frames are its digits.
    static void DrawNumImage(pelta::Graphics& g, int32_t seb, int64_t value, int32_t x, int32_t y,
                             int32_t padding = 0, int32_t anchor = pelta::Graphics::ANCHOR_LEFT);
    // A band with a stripe at its upper and its lower edge, from a height of 6 on.
    static void DrawBonusObi(pelta::Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height,
                             int32_t color1, int32_t color2, int32_t color3);

private:
    using Graphics = pelta::Graphics;
    using StringView = pelta::StringView;
    using String = pelta::String;

    // Animations of resFriend_.
    enum Animation : int32_t {
        RESFRIEND_SEB_TRIAL,
        RESFRIEND_SEB_STUDENT,
        RESFRIEND_SEB_OBJ01,
        RESFRIEND_SEB_EXCLAMATION_MARK00,
        RESFRIEND_SEB_EFFECT00,
        RESFRIEND_SEB_FOUNDATION,
        RESFRIEND_SEB_JUMP_ASSIST01 = 7,
        RESFRIEND_SEB_TALK_ASSIST00D,
        RESFRIEND_SEB_TALK_ASSIST01R = 11,
        RESFRIEND_SEB_CLAP_ASSIST00D,
        RESFRIEND_SEB_CLAP_ASSIST01R = 15,
        RESFRIEND_SEB_TICKET,
        RESFRIEND_SEB_NUM_TICKET,
        RESFRIEND_SEB_GET,
    };
    struct Page {
        void (FriendForm::*Step)();
        void (FriendForm::*Draw)(Graphics& g);
        bool Back = true; // the soft key says so
    };
    static const Page Pages[];
    const Page& GetPage() const { return Pages[type_]; }

    static void LoadResource();
    static void DrawSeb(Graphics& g, Animation seb, int32_t x, int32_t y, int32_t frame = 0);
    void ShowCaptions();

    // A row of the list that shows.
    struct Row {
        enum { Missing, Free, Request, Player } Kind; // Missing: players have no more friends than that
        const Friend* Who = nullptr;
    };
    Row GetRow(int32_t row) const;
    int32_t GetPageMax() const { return (friendData_.FRIEND_MAX + FRIEND_LIST_MAX - 1) / FRIEND_LIST_MAX; }

    // Keys
    bool IsPressed(int32_t key);
    bool IsBack();
    void InputText(StringView label, int32_t maxLength, int32_t inputMode);
    void StepName();
    void StepList();
    void MoveInList();
    void OpenRow();
    void StepSearch();
    void StepQuestion();
    void StepApprove();
    void StepMessage();
    void StepNotice();
    void StepOffer();
    void StepGrant();
    void PlayJoy();
    void Accept();
    void Decline();
    void AcceptOffer();
    void SendMail(const FriendData::Mail& mail);
    std::shared_ptr<FriendForm> Open(Type type); // over this page, about the same player
    void ShowNextRequest();                      // or closes this page

    // Workers. What follows the request is done in a step of this page, in case of a failure with the
    // server's words.
    using Work = std::function<void()>;
    using Failure = std::function<void(const String& words)>;
    void StartWorker(Work request, Work done, Failure failed);
    void StartWorker(Work request, Work done); // a failure is shown over the page
    void EndWorker();
    void ShowOwnError(); // that there is no connection, whatever the server says
    std::shared_ptr<pelta::FormBase> MakeErrorDialog(StringView msg = {}, StringView args = {}) const;
    void LoadList();
    void RegistName();
    void Search();
    void Apply();
    void Approve();
    void Refuse();

    // Drawing
    struct Margin {
        int32_t Left, Right, Top, Bottom;
    };
    static void DrawLabel(Graphics& g, StringView text, int32_t x, int32_t y, int32_t anchor, int32_t color);
    static String Name(const Friend& player);
    static String PlayTime(StringView form, int32_t minutes);
    static void AddTouch(Graphics& g, const pelta::Rect& area, int32_t value, const Margin& margin);
    static void DrawButton(Graphics& g, StringView text, int32_t x, int32_t y, int32_t value, bool lit,
                           const Margin& margin, int32_t space = 10);
    static void DrawPanel(Graphics& g);
    void DrawField(Graphics& g, int32_t y, StringView hint, const Margin& margin);
    void DrawName(Graphics& g);
    void DrawSearch(Graphics& g);
    void DrawList(Graphics& g);
    void DrawRow(Graphics& g, const Row& row, const Edges& box, int32_t y);
    Edges DrawWarning(Graphics& g, StringView title);
    void DrawQuestion(Graphics& g);
    void DrawButtons(Graphics& g, const Edges& box, StringView first, StringView second, int32_t shift);
    void DrawApplied(Graphics& g);
    void DrawError(Graphics& g);
    void DrawAbout(Graphics& g);
    void DrawApproved(Graphics& g);
    void DrawGrant(Graphics& g);
    void DrawStage(Graphics& g, const Edges& box);
    void DrawBurst(Graphics& g, const Edges& box, int32_t x);
    void DrawNews(Graphics& g, StringView text, int32_t x, const Edges& box, int32_t anchor);
    void DrawOffer(Graphics& g);
    void DrawOfferPanel(Graphics& g, int32_t x, int32_t center);
    static void Dim(Graphics& g);

    static constexpr int32_t FRIEND_LIST_MAX = 5;                                   // rows
    static constexpr int32_t PLAY_BONUS_END_FRAME = 24, PLAY_BONUS2_END_FRAME = 50; // keys count from then on
    static constexpr int32_t JUMP_FRAME = 30;         // the good news are cheered
    static constexpr int32_t VALUE_MAIL = 1000 << 16; // a touch on the own ID

    static inline std::shared_ptr<pelta::ResourceManager> resFriend_; // none: the pages have no pictures

    const Type type_;
    FriendData& friendData_ = MyFriend::GetInstance();
    std::optional<Friend> friend_; // whom the page is about
    ScreenWork work_;              // that it waits for
    Failure failed_;               // what follows if that fails
    int32_t frame_ = 0;
    // select_ is the row, or 0 for yes and 1 for no.
    int32_t select2_ = 0;              // the button below the list; 1 when the own ID was touched
    int32_t page_ = 0;                 // of the list
    int32_t value1_ = 0;               // how many bonuses are given
    String text_;                      // what is being typed, or the message's small line
    std::shared_ptr<FriendForm> next_; // what a request has led to, until this page is on top again
    std::optional<pelta::TextLayout> textLay_;
};

} // namespace game
