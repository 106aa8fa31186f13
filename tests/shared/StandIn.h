#pragma once

#include <mutex>

#include "framework/core/Config.h"
#include "framework/core/URLEncoder.h"
#include "framework/core/UiThread.h"
#include "framework/online/PeltaBase.h"
#include "framework/online/Servers.h"
#include "framework/storage/Encrypter.h"
#include "tests/shared/WebServer.h"
#include "tests/shared/Workers.h"

namespace pelta {

// The address as its server understands it: the script and its query in plain text. What came in clear isn't
// told.
inline std::string ReadUrl(const std::string& url) {
    const size_t query = url.find("_1=") + 3;
    if (query == url.npos + 3) {
        return url;
    }
    const String scrambled = URLDecoder::Decode(ToUtf16(url.substr(query, url.find('&', query) - query)));
    Bytes bytes = Base64::Decode(scrambled).value();
    Encrypter::Decode(bytes, Servers::QUERY_KEY);
    const String plain = URLDecoder::Decode(ToUtf16(std::string(bytes.begin(), bytes.end())));
    return url.substr(0, url.find('?') + 1) + ToUtf8(plain);
}

// A client of the maker's servers, and a server in their place.
class StandIn {
public:
    struct Client : PeltaBase {
        explicit Client(const std::string& url) {
            instance_ = this;
            host_ = ToUtf16(url) + u"/";
        }
        using PeltaBase::accountType_;
        using PeltaBase::answered_;
        using PeltaBase::commonServer_;
        using PeltaBase::connectTaskList_;
        using PeltaBase::ExecuteConnectTask;
        using PeltaBase::friendId_;
        using PeltaBase::host_;
        using PeltaBase::login_;
        using PeltaBase::UpdateAppList;
        using PeltaBase::userId_;

        bool ConnectLogin(bool enforce, bool retry) override {
            HttpConnect(MakeUrl(u"login.php"), std::nullopt, true, false);
            userId_ = u"123";
            return login_ = true;
        }
    };

    StandIn() {
        Config::HTTPS = false;
        Config::PID = 8;
        Config::APPLI_VERSION = 254;
    }
    ~StandIn() { WaitForTheRest(); }

    // What the client still tells after its requests.
    static void WaitForTheRest() {
        UiThread::Wait([] { return Client::answered_ == 0 || JThread::IsAborted(); }, 1, 0);
    }

    // The scripts that were asked since the last time, with their queries less what all have.
    std::string Asked() {
        WaitForTheRest();
        std::lock_guard guard(lock_);
        return std::exchange(asked_, std::string());
    }

    // What a script answers, given the request's whole text; "OK" otherwise.
    std::map<std::string, std::function<std::string(const std::string& request)>> scripts;

private:
    std::string Answer(const std::string& request) {
        std::string url =
            ReadUrl(request.substr(request.find('/'), request.find(" HTTP") - request.find('/')));
        const std::string name = url.substr(url.rfind('/', url.find('?')) + 1);
        const std::string script = name.substr(0, name.find('?'));
        {
            std::lock_guard guard(lock_);
            asked_ += (asked_.empty() ? "" : " ") + name.substr(0, name.rfind("pid=8") - 1);
        }
        const auto answer = scripts.find(script);
        return platform::WebServer::Reply(answer == scripts.end() ? "OK" : answer->second(request));
    }

    std::mutex lock_;
    std::string asked_;

public:
    platform::WebServer server{[this](const std::string& request) { return Answer(request); }};
    Client client{server.url};
};

// The client and its server, without a screen. The client's requests run on workers.
class StandInTest : public WorkersTest, protected StandIn {
protected:
    static void Run(const std::function<void()>& work) {
        RunWorkers(1, [&](int) { work(); });
        WaitForTheRest();
    }
};

} // namespace pelta
