// The screens that wait for a server or for a text.
#include "framework/core/Config.h"
#include "framework/online/Http.h"
#include "game/online/ConnectForm.h"
#include "game/online/HttpForm.h"
#include "game/online/KeyboardForm.h"
#include "game/online/MatchForm.h"
#include "game/online/MigrationForm.h"
#include "game/online/PeltaService.h"
#include "game/view/SubForm.h"
#include "tests/shared/Driver.h"
#include "tests/shared/StandIn.h"

namespace game {
namespace {

using namespace pelta;

class RequestFormsTest : public Driver {
protected:
    RequestFormsTest() {
        OpenTitle();
        // The servers that these tests start are reached by plain HTTP.
        Config::HTTPS = false;
    }
    static void Open(std::shared_ptr<MyFormBase> form) { FormManager::GetInstance().Push(std::move(form)); }
};

TEST_F(RequestFormsTest, ARequestHandsItsResultToTheNextScreen) {
    // The first line of a reply tells success. Connect takes it off, so the form receives only
    // what follows.
    platform::WebServer server([](const std::string&) { return platform::WebServer::Reply("OK\nhello"); });
    String heard;
    Open(std::make_shared<HttpForm>(
        [&](HttpForm&, HttpForm::ResultData& data) {
            // The same key is added twice on purpose: the later value has to replace the number,
            // or the cast to Bytes below would throw.
            data.Add(u"reply", 0);
            data.Add(u"reply", Http::Connect(ToUtf16(server.url), std::nullopt, true));
        },
        [&](HttpForm&, HttpForm::ResultData& data) {
            EXPECT_TRUE(data.Succeed);
            EXPECT_FALSE(data.HasKey(u"other"));
            const auto& reply = std::any_cast<const Bytes&>(*data.Get(u"reply"));
            heard = ToUtf16(std::string(reply.begin(), reply.end()));
            FormManager::GetInstance().Push(SubForm::MakeDialog(heard));
        }));
    WaitFor([&] { return !heard.empty(); });
    EXPECT_EQ(heard, u"hello");
    EXPECT_TRUE(IsOnTop<SubForm>());
    // Closing the dialog uncovers the title, so the request's form hasn't stayed beneath it.
    Press('z');
    EXPECT_TRUE(IsOnTop<TitleForm>());
}

// Error texts belong to the thread that failed.
TEST_F(RequestFormsTest, AFailureIsToldByTheFormOrTheCaller) {
    platform::WebServer server(
        [](const std::string&) { return platform::WebServer::Reply("NG\n7\nclosed"); });
    // The exception from Connect isn't caught here. It leaves the function, and the form makes a
    // failed result of it.
    const auto request = [&](HttpForm&, HttpForm::ResultData&) {
        Http::Connect(ToUtf16(server.url), std::nullopt, true);
    };
    bool told = false;
    const auto result = [&](HttpForm& form, HttpForm::ResultData& data) {
        told = true;
        EXPECT_FALSE(form.ProcessError);
        EXPECT_FALSE(data.Succeed);
        EXPECT_EQ(data.Error, u"closed");
        EXPECT_TRUE(data.Exception);
    };
    // Unless told otherwise the form shows the error itself in a dialog, and the result function
    // isn't called.
    Open(std::make_shared<HttpForm>(request, result));
    WaitFor<SubForm>();
    EXPECT_FALSE(told);
    Press('z');

    // With ProcessError off the same failure goes to the result function instead, and no dialog is
    // left over the title.
    auto form = std::make_shared<HttpForm>(request, result);
    Open(form);
    form->ProcessError = false; // also once it is open
    WaitFor([&] { return told; });
    EXPECT_TRUE(IsOnTop<TitleForm>());
}

// The server takes each connection and says nothing.
TEST_F(RequestFormsTest, ThePlayerCanGoBackWhileAServerIsSilent) {
    // Declared before the server, so that it is destroyed after it: the server's thread reads it
    // until the end.
    std::atomic<bool> release = false;
    StandIn online;
    // Holds the answer until the test lets go and then refuses, so the request ends in a failure
    // long after its screen has gone.
    online.scripts["login.php"] = [&](auto&) {
        while (!release) {
            std::this_thread::yield();
        }
        return "NG\n1\nclosed";
    };
    PeltaService::GetInstance().Init(254, u"", ToUtf16(online.server.url), std::nullopt,
                                     PeltaBase::NETLEVEL_LOW);
    const auto ask = [](HttpForm&, HttpForm::ResultData&) { PeltaBase::Connect(u"a.php"); };
    // A request that the player has left mustn't report to anyone, neither when it is left nor
    // when its answer comes at last.
    const auto fail = [](HttpForm&, HttpForm::ResultData&) { ADD_FAILURE() << "nobody waits for it"; };
    const std::pair<std::string, std::shared_ptr<MyFormBase>> screens[] = {
        {"ranking", std::make_shared<MatchForm>(MatchForm::TYPE_RANKING)},
        {"transfer", MigrationForm::CreateMigrationThread(MigrationForm::THMODE_MIG_STATE, u"AB12")},
        {"request", std::make_shared<HttpForm>(ask, fail)},
    };
    // The requests of the earlier screens still hang while the next screen opens, so one that was
    // left mustn't block or close another.
    for (const auto& [name, screen] : screens) {
        Open(screen);
        Steps(10);
        EXPECT_EQ(FormManager::GetInstance().GetTopForm(), screen) << name;
        // While it waits, the screen offers to break off.
        EXPECT_EQ(screen->GetRightSoftLabel(), u"中止") << name;
        Look("silent-" + name);
        Press(platform::KeyEscape);
        Steps(3);
        EXPECT_TRUE(IsOnTop<TitleForm>()) << name;
    }
    // Only now do the late answers arrive. Fifty frames give them time to bring something up,
    // which they mustn't.
    release = true;
    Steps(50);
    EXPECT_TRUE(IsOnTop<TitleForm>());
    // The threads have to be done before the server and the flag that they use go away.
    EndWorkers();
}

TEST_F(RequestFormsTest, TheSignStaysUntilItIsTakenAway) {
    const auto sign = std::make_shared<ConnectForm>();
    Open(sign);
    Steps(30);
    Press('z');
    Press(platform::KeyEscape);
    EXPECT_TRUE(IsOnTop<ConnectForm>());
    Look("connect");
    // Keys don't close the sign, so whoever opens it has to keep the pointer and take it away.
    sign->Pop();
    Steps(4);
    EXPECT_TRUE(IsOnTop<TitleForm>());
}

TEST_F(RequestFormsTest, ATextIsTypedOrLeftAsItWas) {
    for (const bool typed : {true, false}) {
        // The answer is laid ready before the form asks for it. No text at all stands for an input
        // that was called off.
        platform::Headless::AnswerText(typed ? std::optional<std::string>("Pico") : std::nullopt);
        const auto form = KeyboardForm::MakeKeyboardForm(5, u"名前", u"Mari", 10);
        Open(form);
        Steps(5);
        // The form has closed itself by now, but the test's pointer keeps it alive, so its result
        // can still be read.
        EXPECT_TRUE(IsOnTop<TitleForm>());
        EXPECT_EQ(form->isChange_, typed);
        // Only the first four characters are compared, which leaves open what the form puts after
        // them.
        EXPECT_EQ(form->resultText_.substr(0, 4), typed ? u"Pico" : u"Mari");
        EXPECT_EQ(form->inputID_, 5);
    }
}

} // namespace
} // namespace game
