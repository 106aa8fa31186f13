#include <curl/curl.h>
#include <dlfcn.h>
#include <gtest/gtest.h>
#include <openssl/ssl.h>

#include "platform/engine/WebRequest.h"
#include "tests/shared/WebServer.h"

// A secure server and its client share what libcrypto keeps for the whole process. How the library guards it
// can't be seen by the thread sanitizer, which would report a race.
extern "C" const char* __tsan_default_suppressions() {
    return "called_from_lib:libcrypto\n";
}

// The requests of this program come through here: no authority vouches for a test's server.
extern "C" CURLcode curl_easy_perform(CURL* request) {
    static const auto perform =
        reinterpret_cast<decltype(&curl_easy_perform)>(dlsym(RTLD_NEXT, "curl_easy_perform"));
    curl_easy_setopt(request, CURLOPT_SSL_VERIFYPEER, 0L);
    curl_easy_setopt(request, CURLOPT_SSL_VERIFYHOST, 0L);
    return perform(request);
}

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

// Takes one connection on a port of this machine, answers whatever is asked there by https, and ends.
void AnswerSecurely(int port, const std::string& reply) {
    const std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const std::unique_ptr<X509, void (*)(X509*)> certificate(X509_new(), X509_free);
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), 0);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3600);
    X509_set_pubkey(certificate.get(), key.get());
    X509_sign(certificate.get(), key.get(), EVP_sha256());
    const std::unique_ptr<SSL_CTX, void (*)(SSL_CTX*)> context(SSL_CTX_new(TLS_server_method()),
                                                               SSL_CTX_free);
    SSL_CTX_use_certificate(context.get(), certificate.get());
    SSL_CTX_use_PrivateKey(context.get(), key.get());

    const int connection = accept(port, nullptr, nullptr);
    const std::unique_ptr<SSL, void (*)(SSL*)> ssl(SSL_new(context.get()), SSL_free);
    SSL_set_fd(ssl.get(), connection);
    char request[4096];
    if (SSL_accept(ssl.get()) == 1 && SSL_read(ssl.get(), request, sizeof request) > 0) {
        SSL_write(ssl.get(), reply.data(), int(reply.size()));
    }
    close(connection);
}

// Whoever listens on the way would read what was sent to a secure server.
TEST(WebThreads, ARedirectionStaysSecure) {
    std::atomic<int> heard = 0;
    WebServer open([&](const std::string&) {
        heard++;
        return WebServer::Reply("open");
    });
    const int port = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    bind(port, reinterpret_cast<sockaddr*>(&address), size);
    listen(port, 1);
    getsockname(port, reinterpret_cast<sockaddr*>(&address), &size);
    const std::string url = "https://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
    const std::pair<std::string, std::string> cases[] = {
        {WebServer::Reply("secure"), "secure"},
        {WebServer::Reply("", "307 Moved", "Location: " + open.url + "\r\n"), ""}};
    for (const auto& [reply, answer] : cases) {
        std::thread server(AnswerSecurely, port, reply);
        const auto request = WebRequest::Post(url, std::vector<uint8_t>{'b', 'o', 'd', 'y'});
        Wait(*request);
        server.join();
        EXPECT_EQ(Text(*request), answer) << request->Error();
        EXPECT_EQ(request->Error().empty(), answer == "secure");
    }
    EXPECT_EQ(heard, 0);
    close(port);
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
