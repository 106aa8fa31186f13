#include <gtest/gtest.h>

#include "platform/engine/WebRequest.h"
#include "tests/shared/WebServer.h"

namespace platform {
namespace {

void Wait(const WebRequest& request) {
    while (!request.IsDone()) {
        usleep(1000);
    }
}

std::string Text(const WebRequest& request) {
    return {request.Reply().begin(), request.Reply().end()};
}

TEST(WebThreads, RequestsCarryBytesBothWays) {
    WebServer server([](const std::string& request) {
        if (request.starts_with("GET /missing")) {
            return WebServer::Reply("no", "404 Not Found");
        }
        if (request.starts_with("GET /file")) {
            return WebServer::Reply("", "302 Found", "Location: file:///etc/passwd\r\n");
        }
        return WebServer::Reply(request.substr(0, request.find(' ')) +
                                request.substr(request.find("\r\n\r\n") + 4));
    });
    const std::pair<std::string, std::string> fields[] = {{"a", "1&2"}, {"名", "x y"}};
    auto get = WebRequest::Get(server.url + "/");
    auto post = WebRequest::Post(server.url + "/", std::vector<uint8_t>{'x', 0, 'y'});
    auto form = WebRequest::PostForm(server.url + "/", fields);
    auto missing = WebRequest::Get(server.url + "/missing");
    auto file = WebRequest::Get(server.url + "/file");
    auto refused = WebRequest::Get("http://127.0.0.1:1/");
    auto local = WebRequest::Get("file:///etc/passwd");
    for (const auto* request : {&get, &post, &form, &missing, &file, &refused, &local}) {
        Wait(**request);
    }
    EXPECT_EQ(Text(*get), "GET");
    EXPECT_EQ(Text(*post), std::string("POSTx\0y", 7));
    EXPECT_EQ(Text(*form), "POSTa=1%262&%E5%90%8D=x%20y");
    EXPECT_EQ(get->Error(), "");
    EXPECT_EQ(missing->Error(), "404 Not Found");
    for (const auto* request : {&file, &refused, &local}) {
        EXPECT_NE((*request)->Error(), "");
    }
}

// An upload that arrives empty at the new address could be taken for a success.
TEST(WebThreads, ARedirectionTakesTheBodyAlong) {
    WebServer server([](const std::string& request) {
        const std::string path = request.substr(request.find('/'), request.find(" HTTP") - request.find('/'));
        if (path == "/there") {
            return WebServer::Reply(request.substr(0, request.find(' ') + 1) +
                                    request.substr(request.find("\r\n\r\n") + 4));
        }
        if (path == "/302302") { // twice, and by a path alone
            return WebServer::Reply("", "302 Found", "Location: 307\r\n");
        }
        return WebServer::Reply("", path.substr(1) + " Moved", "Location: /there\r\n");
    });
    const std::pair<const char*, const char*> cases[] = {
        {"301", "POST body"},    {"302", "POST body"}, {"307", "POST body"},
        {"308", "POST body"},    {"303", "GET "}, // the body has arrived: its answer lies there
        {"302302", "POST body"},
    };
    for (const auto& [path, arrived] : cases) {
        const auto request =
            WebRequest::Post(server.url + "/" + path, std::vector<uint8_t>{'b', 'o', 'd', 'y'});
        Wait(*request);
        EXPECT_EQ(request->Error(), "") << path;
        EXPECT_EQ(Text(*request), arrived) << path;
    }
}

// What it says beside may look like an answer.
TEST(WebThreads, ARedirectionToNowhereIsAnError) {
    WebServer server([](const std::string&) { return WebServer::Reply("OK", "302 Found"); });
    const auto request = WebRequest::Get(server.url);
    Wait(*request);
    EXPECT_EQ(request->Error(), "302 Moved");
}

TEST(WebThreads, ASilentServerEndsAtTheTimeOut) {
    std::atomic<bool> release = false;
    WebServer server([&](const std::string&) {
        while (!release) {
            usleep(1000);
        }
        return std::string();
    });
    auto request = WebRequest::Get(server.url, 0.2);
    Wait(*request);
    EXPECT_NE(request->Error(), "");
    release = true;
}

} // namespace
} // namespace platform
