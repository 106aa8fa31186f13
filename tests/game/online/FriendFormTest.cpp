// The friends' screen, with a server in the place of the maker's. With GAME_PICTURES set to a folder, people
// can look at its pages.
#include "game/online/FriendForm.h"

#include "framework/resources/Image.h"
#include "game/saves/AppData.h"
#include "game/view/SubForm.h"
#include "tests/shared/Driver.h"
#include "tests/shared/Speak.h"
#include "tests/shared/StandIn.h"

namespace game {
namespace {

using namespace pelta;

// Walks through the friends' pages by taps and keys and checks which page follows, what the server
// was asked and what is drawn. Reply() sets what a script answers from then on; a test changes it
// before the step that asks, as the pages load their list anew after a change. Shows() is the
// measure of arrival for nearly all waits. The friends' data are a singleton, so the constructor
// gives the player a name and marks the introduction as seen, and tests that need a new player
// undo this.
class FriendFormTest : public Driver {
protected:
    // Logged in, named and past the introduction, the player gets to the list without other pages
    // in between.
    explicit FriendFormTest(StringView language = Language::PELTA_JAPANESE) : Driver(480, 480) {
        OpenTitle();
        Language::SetLanguagePack(String(language), std::nullopt, false);
        online.emplace();
        online->client.login_ = true;
        online->client.friendId_ = u"1234567";
        friends.SetFriendName(u"Mari\b");
        friends.friSave_.ints[FriendData::FRISAVEI_FLAG] = FriendData::FRISAVE_FLAG_ABOUT_FRIEND;
    }

    // The reply is copied into the script, which the server calls long after this has returned.
    void Reply(const std::string& script, const std::string& reply) {
        online->scripts[script + ".php"] = [reply](auto&) { return reply; };
    }
    // Pushes the page and steps until it is ready. The page must stay of the type it was opened
    // with: one that turns into another, such as the error page, would never satisfy the wait.
    void Open(FriendForm::Type type, std::optional<Friend> player = std::nullopt) {
        FormManager::GetInstance().Push(std::make_shared<FriendForm>(type, player));
        WaitFor([type] { return Shows(type); });
    }
    // A page counts only when it is on top, of the right type, not closing and not waiting for the
    // server. Keys pressed before that could go to the wrong page or be lost.
    static bool Shows(FriendForm::Type type) {
        const auto page = std::dynamic_pointer_cast<FriendForm>(FormManager::GetInstance().GetTopForm());
        return page && page->GetType() == type && page->IsAlive() && !page->IsWaiting();
    }
    void TapAndWait(int x, int y, FriendForm::Type next) {
        Tap(x, y);
        WaitFor([next] { return Shows(next); });
    }
    // For taps that end in a message. It is closed again, so the page below can be used at once.
    void TapAndRead(int x, int y) {
        Tap(x, y);
        WaitFor([] { return IsOnTop<SubForm>(); });
        Press('z');
        Steps(5);
    }
    // The answer has to be ready before the tap, which is what asks for the text.
    void Type(int x, int y, const std::string& text) {
        platform::Headless::AnswerText(text);
        Tap(x, y);
        Steps(10);
    }

    std::optional<StandIn> online;
    MyFriend& friends = MyFriend::GetInstance();
};

// The buttons' places, in the units of Tap: one OK button, or Yes on the left and No on the right
// in a common row.
constexpr int OkX = 120, OkY = 170, YesX = 70, NoX = 170, AnswerY = 159;

TEST_F(FriendFormTest, ANewPlayerChoosesAName) {
    // Undoes what the constructor has set, for a player who was never here.
    friends.SetFriendName(u"");
    friends.friSave_.ints[FriendData::FRISAVEI_FLAG] = 0;
    Open(FriendForm::TYPE_INPUT_NAME);
    TapAndRead(OkX, OkY); // there is none yet
    Type(120, 119, "Pico");
    // Typing alone tells the server nothing; the name goes out with OK.
    EXPECT_EQ(online->Asked(), "");
    TapAndWait(OkX, OkY, FriendForm::TYPE_ABOUT_FRIEND); // over the list, at the first time
    TapAndWait(120, 100, FriendForm::TYPE_FRIEND_LIST);
    // The name is registered first, then the player is registered again without one as the list
    // loads.
    EXPECT_EQ(online->Asked(), "regist_friend.php?name=Pico&m=0 regist_friend.php?m=0 friend_get.php");
    // A kept name ends in '\b', which the server isn't sent.
    EXPECT_EQ(friends.GetFriendName(), u"Pico\b");
    Press(platform::KeyEscape);
    Steps(5);
    EXPECT_TRUE(IsOnTop<TitleForm>());

    Open(FriendForm::TYPE_RENAME);
    // An unchanged name closes the page without a request.
    Tap(OkX, OkY); // as it was
    Steps(5);
    EXPECT_TRUE(IsOnTop<TitleForm>());
    EXPECT_EQ(online->Asked(), "");
    Open(FriendForm::TYPE_RENAME);
    Type(120, 119, "Mari");
    Tap(OkX, OkY);
    WaitFor([] { return IsOnTop<TitleForm>(); });
    EXPECT_EQ(friends.GetFriendName(), u"Mari\b");
}

TEST_F(FriendFormTest, APlayerIsFoundAndAsked) {
    Open(FriendForm::TYPE_FRIEND_LIST);
    TapAndWait(120, 62, FriendForm::TYPE_SEARCH);
    TapAndRead(OkX, OkY); // for nobody
    // The comma is dropped, so the server is asked for 1234.
    Type(120, 143, "12,34");
    TapAndRead(OkX, OkY);
    EXPECT_TRUE(Shows(FriendForm::TYPE_SEARCH)) << "nobody has this ID";
    online->Asked();
    // An entry is ID, name, state, minutes played and one more number. State 0 is a player with no
    // tie yet, who can be asked.
    Reply("friend_search", "OK\n1234|Bo|0|70|0");
    TapAndWait(OkX, OkY, FriendForm::TYPE_APPLY);
    EXPECT_EQ(online->Asked(), "friend_search.php?friendid=1234");

    // A refusal is "NG", a number and a text. It is shown as a message, and the page stays for
    // another try.
    Reply("friend_apply", "NG\n200\nfull");
    TapAndRead(YesX, AnswerY);
    EXPECT_TRUE(Shows(FriendForm::TYPE_APPLY));
    Reply("friend_apply", "OK");
    TapAndWait(YesX, AnswerY, FriendForm::TYPE_APPLY_CONFIRM);
    Tap(YesX, AnswerY); // a mail
    Steps(5);
    EXPECT_EQ(platform::Headless::Shown().size(), 2u)
        << "the ID that was typed, and that the mail was copied";
    TapAndWait(NoX, AnswerY, FriendForm::TYPE_SEARCH);
}

TEST_F(FriendFormTest, RequestsAreAnsweredOneAfterTheOther) {
    // State 3 is a friend and 1 somebody who asks, so Ann is listed and both Bo and Cy wait for an
    // answer.
    Reply("friend_get", "OK\n1|Ann|3|95|0,2|Bo|1|10|0,3|Cy|1|20|0");
    Open(FriendForm::TYPE_FRIEND_LIST);
    TapAndWait(120, 190, FriendForm::TYPE_APPROVE);
    Reply("friend_approve", "NG\n203\ngone");
    TapAndRead(YesX, AnswerY);
    Press(platform::KeyEscape); // it can be left
    WaitFor([] { return Shows(FriendForm::TYPE_FRIEND_LIST); });

    TapAndWait(120, 190, FriendForm::TYPE_APPROVE);
    Reply("friend_approve", "OK");
    TapAndWait(YesX, AnswerY, FriendForm::TYPE_APPROVE2);
    // Set before the page is left, because the next page depends on the list loaded then. With Bo
    // now a friend, only Cy is still to be answered.
    Reply("friend_get", "OK\n1|Ann|3|95|0,2|Bo|3|10|0,3|Cy|1|20|0");
    Press('z');
    Steps(5);
    EXPECT_TRUE(Shows(FriendForm::TYPE_APPROVE2)) << "the good news take their time";
    Steps(20);
    Press('z');
    // The next request follows directly, without a return to the list.
    WaitFor([] { return Shows(FriendForm::TYPE_APPROVE); });
    TapAndWait(NoX, AnswerY, FriendForm::TYPE_REFUSE);
    online->Asked();
    // Cy is gone from the server's list as well, so no request is left and the list comes up.
    Reply("friend_get", "OK\n1|Ann|3|95|0,2|Bo|3|10|0");
    TapAndWait(YesX, AnswerY, FriendForm::TYPE_FRIEND_LIST);
    EXPECT_EQ(online->Asked(), "friend_refuse.php?friendid=3 friend_get.php");

    // Ending a friendship takes two confirmations, where refusing a request took one.
    TapAndWait(120, 62, FriendForm::TYPE_REFUSE); // Ann
    TapAndWait(YesX, AnswerY, FriendForm::TYPE_REFUSE2);
    TapAndWait(YesX, AnswerY, FriendForm::TYPE_FRIEND_LIST);
    EXPECT_EQ(online->Asked(), "friend_refuse.php?friendid=1 friend_get.php");
}

// Five friends leave no room for requests; with more, these come first.
TEST_F(FriendFormTest, TheListHasARowForEachFriend) {
    Reply("friend_get", "OK\n1|A|3|1|0,2|B|3|1|0,3|C|3|1|0,4|D|3|1|0,5|E|3|1|0,6|F|1|1|0");
    Open(FriendForm::TYPE_FRIEND_LIST);
    Press(platform::KeyUp); // to the buttons,
    Press(platform::KeyUp); // and the last friend
    Press('z');
    EXPECT_TRUE(Shows(FriendForm::TYPE_REFUSE));
    Press(platform::KeyEscape);

    // With seven places the request of F fits in and stands in the first row. The cursor was on
    // the last friend, so two steps down lead over the buttons to that row.
    friends.FRIEND_MAX = 7;
    Press(platform::KeyDown);
    Press(platform::KeyDown);
    Press('z');
    Steps(5);
    EXPECT_TRUE(Shows(FriendForm::TYPE_APPROVE));
    Press(platform::KeyEscape);
    // Five of the seven rows are on the first page: F and A to D. The second has E and a free
    // place, and choosing the free one leads to the search.
    Press(platform::KeyRight); // the other page has two rows
    Press(platform::KeyUp);
    Press(platform::KeyUp);
    Press('z');
    Steps(5);
    EXPECT_TRUE(Shows(FriendForm::TYPE_SEARCH));
}

TEST_F(FriendFormTest, WithoutAConnectionThereIsNoList) {
    // Without a host, loading fails and the page turns into the error page, which is why Open()
    // can't be used here.
    online->client.host_ = u"";
    FormManager::GetInstance().Push(std::make_shared<FriendForm>(FriendForm::TYPE_FRIEND_LIST));
    WaitFor([] { return Shows(FriendForm::TYPE_ERROR_MSG); });
    Press('z');
    Steps(5);
    EXPECT_TRUE(IsOnTop<TitleForm>());
}

TEST_F(FriendFormTest, TheGameEndsWhileTheServerThinks) {
    // Static, because the script may still read them after the test's own variables are gone.
    static std::atomic<bool> asked = false, release = false; // read by the server until the fixture ends
    online->scripts["friend_get.php"] = [](auto&) {
        asked = true;
        while (!release) {
            std::this_thread::yield();
        }
        return "OK";
    };
    const auto open = [] {
        FormManager::GetInstance().Push(std::make_shared<FriendForm>(FriendForm::TYPE_FRIEND_LIST));
    };
    open();
    // Leaving is only of interest once the request has reached the server and hangs there.
    WaitFor([&] { return asked.load(); });
    Look("friends-waiting");
    Press(platform::KeyEscape);
    WaitFor<TitleForm>();
    // A second page opens while the first one's request is still unanswered.
    open();
    Steps(10);
    IApplication::GetCurrentApp()->Terminate();
    // Steps() returns false once the program has ended, which must happen although no answer came.
    while (Steps()) {
    }
    // Lets the script out of its loop before the fixture takes the server down.
    release = true;
}

TEST_F(FriendFormTest, BonusesAreGivenOneAfterTheOther) {
    // Ann's 95 and Bo's 10 minutes make up the 105 below.
    friends.newFriendList_ = {Friend(u"1", u"Ann", 3, 95, 0), Friend(u"2", u"Bo", 3, 10, 0)};
    friends.friSave_.ints[FriendData::FRISAVEI_MINUTE_DIFF] = 105;
    friends.UpdatePlayTime();
    Press('z'); // too early
    Steps(25);
    Press('z');
    // `left` is how many new friends remain once a bonus was taken: 1 after Ann's, 0 after Bo's.
    // They are taken from the front, so Bo is first in the list after the first round.
    for (const size_t left : {1u, 0u}) {
        Steps(3);
        EXPECT_TRUE(Shows(FriendForm::TYPE_NEW_FRIEND_BONUS2));
        // The first key skips to the end of the page's animation and the second takes the bonus,
        // so both are needed in each round.
        Press('z'); // at once,
        Press('z'); // and taken
        ASSERT_EQ(friends.newFriendList_.size(), left);
        EXPECT_TRUE(left == 0 || friends.newFriendList_[0].friendId_ == u"2");
    }
    Steps(3);
    EXPECT_TRUE(IsOnTop<TitleForm>());

    // With no new friend left, the next thing offered is the bonus for the minutes that friends
    // have played.
    friends.UpdatePlayTime();
    Steps(30);
    EXPECT_TRUE(Shows(FriendForm::TYPE_PLAY_BONUS1));
    Press(platform::KeyRight); // not now
    Press('z');
    // Once turned down, it isn't offered again until the data are readied for another game.
    friends.UpdatePlayTime();
    Steps(3);
    EXPECT_TRUE(IsOnTop<TitleForm>());
    friends.InitializeData(); // another game
    friends.UpdatePlayTime();
    Steps(30);
    Press('z');
    Steps(55);
    EXPECT_TRUE(Shows(FriendForm::TYPE_PLAY_BONUS2));
    // The minutes are used up by now, before the key that closes the page, so leaving in another
    // way can't earn them twice.
    EXPECT_EQ(friends.GetPlayBonus(), 0);
    Press('z');
    Steps(3);
    EXPECT_TRUE(IsOnTop<TitleForm>());
}

// Any screen can show the panel.
TEST_F(FriendFormTest, SomebodyIsRecommended) {
    struct Screen : MyFormBase {
        Screen() : MyFormBase(1) {}
        // Keeps the panel's area of the last frame, or nothing while there is nobody to recommend.
        void Draw(pelta::Graphics& g) override { Panel = FriendForm::DrawRandomFriend(g, 120, 90); }
        std::optional<Rect> Panel;
    };
    const auto screen = std::make_shared<Screen>();
    FormManager::GetInstance().Push(screen);
    Steps(2);
    EXPECT_FALSE(screen->Panel);
    Reply("friend_random", "OK\n9|Ann|0|95|0");
    std::atomic<bool> found = false;
    // Asking the server blocks, so it has a thread of its own while WaitFor goes on with the
    // frames.
    JThread([&] { found = friends.UpdateRandomFriend(); }).Start();
    WaitFor([&] { return found.load(); });
    Look("friend-random");
    ASSERT_TRUE(screen->Panel);
    // The panel is 150 wide and centred on x 120, so it begins at 120 - 75 = 45.
    EXPECT_EQ(screen->Panel->ToString(), Rect(45, 90, 150, 53).ToString());
    // Somebody with state 0 is no friend yet, so the page that fits is the one that asks them.
    FormManager::GetInstance().Push(friends.GetCurrentForm(friends.GetRandomFriend()));
    WaitFor([] { return Shows(FriendForm::TYPE_APPLY); });
}

TEST_F(FriendFormTest, NumbersAndBandsHaveTheirPlace) {
    using pelta::Graphics;
    Open(FriendForm::TYPE_FRIEND_LIST); // loads the digits
    // Draws on a blue picture, a colour that the scenes don't use, so that untouched pixels can be
    // told apart. Finish() comes before the picture is handed out to be read.
    const auto draw = [](const std::function<void(Graphics & g)>& scene) {
        auto picture = Image::CreateImage(60, 70, Image::Format::ARGB32);
        picture->Clear(Graphics::BLUE);
        Graphics g(picture);
        scene(g);
        g.Finish();
        return picture;
    };
    // What has anything on it.
    const auto picture =
        draw([](Graphics& g) { FriendForm::DrawNumImage(g, 17, 140, 30, 20, 0, Graphics::ANCHOR_CENTER); });
    std::vector<int32_t> columns;
    for (int32_t x = 0; x < 60; ++x) {
        const auto column = picture->GetARGBPixels(x, 0, 1, 70);
        if (std::ranges::any_of(column, [](int32_t pixel) { return pixel != Graphics::BLUE; })) {
            columns.push_back(x);
        }
    }
    ASSERT_FALSE(columns.empty());
    // Centred on x 30, the two digits take about 26 columns, from 17 to 42. The tolerance of 2
    // allows for soft edges.
    EXPECT_NEAR(columns.front(), 30 - 13, 2);
    EXPECT_NEAR(columns.back(), 30 + 12, 2);

    // The expected rows from top to bottom: a is the edge colour, b the next and c the middle.
    // Below a height of 6 nothing is drawn, at 12 two rows of b fit between edges of 5, and at 14
    // there is one b on either side of two c: 5 + 1 + 2 + 1 + 5.
    for (const auto& [height, rows] : {std::pair(5, ""), std::pair(6, "aaaaaa"),
                                       std::pair(12, "aaaaabbaaaaa"), std::pair(14, "aaaaabccbaaaaa")}) {
        const auto picture = draw([height](Graphics& g) {
            FriendForm::DrawBonusObi(g, 0, 0, 60, height, Graphics::RED, Graphics::LIME, Graphics::WHITE);
        });
        std::string drawn;
        // Reads one column through all 70 rows. Blue adds nothing to the text, so a band that is
        // too high shows up as extra letters.
        for (const int32_t pixel : picture->GetARGBPixels(30, 0, 1, 70)) {
            drawn += pixel == Graphics::RED     ? "a"
                     : pixel == Graphics::LIME  ? "b"
                     : pixel == Graphics::WHITE ? "c"
                                                : "";
        }
        EXPECT_EQ(drawn, rows);
    }
}

// Runs the fixture once for each language and saves pictures of the pages. The names of the
// English ones get an ending, or they would replace the Japanese ones.
class FriendLooks : public FriendFormTest, public testing::WithParamInterface<StringView> {
protected:
    FriendLooks() : FriendFormTest(GetParam()) {}
    void Save(const std::string& name) { Look(name + (Language::Japanese() ? "" : "-english")); }
};

TEST_P(FriendLooks, EveryPageIsDrawn) {
    Reply("friend_get",
          "OK\n1|Ann|3|95|0,2|%E3%81%BE%E3%82%8A%E3%81%BE%E3%82%8A|3|12345|0,3|Bo|1|10|0,4|Cy|1|20|0");
    const Friend player(u"2", u"まりまりまり", Friend::STATE_FRIEND, 12'345, 0);
    friends.friSave_.ints[FriendData::FRISAVEI_MINUTE_MY] = 754;
    // The minutes of the two friends in the list above, 95 + 12'345. Loading that list therefore
    // earns nothing new, and the 1'000 below stay as they are.
    friends.friSave_.ints[FriendData::FRISAVEI_MINUTE_PREVIOUS] = 12'440;
    friends.friSave_.ints[FriendData::FRISAVEI_MINUTE_DIFF] = 1'000;
    friends.newFriendList_ = {player, player};
    AppData::GetInstance().sysSave_.ints[AppData::SYSSAVEI_QUALITY] = 1; // the office is dimmed
    Open(FriendForm::TYPE_FRIEND_LIST);
    for (int type = FriendForm::TYPE_INPUT_NAME; type <= FriendForm::TYPE_NEW_FRIEND_BONUS2; ++type) {
        // The error page belongs to a failed request and is drawn at the end, without a host.
        if (type != FriendForm::TYPE_ERROR_MSG) {
            Open(FriendForm::Type(type), player);
            Steps(28);
            Save("friend" + std::to_string(type));
            // Back to the list, so that each page is drawn over the same background.
            FormManager::GetInstance().Pop();
            Steps(2);
        }
    }
    online->client.host_ = u"";
    FormManager::GetInstance().Push(std::make_shared<FriendForm>(FriendForm::TYPE_FRIEND_LIST));
    WaitFor([] { return Shows(FriendForm::TYPE_ERROR_MSG); });
    Save("friend10");
}

INSTANTIATE_TEST_SUITE_P(Languages, FriendLooks,
                         testing::Values(Language::PELTA_JAPANESE, Language::PELTA_ENGLISH), LanguageName);

} // namespace
} // namespace game
