/*
 * Sends HTTP requests on background threads, so that the caller can go on and ask now and then
 * whether the answer is there. A WebRequest and the worker that serves it share one WebTransfer,
 * which lives until both have let go of it. The worker fills in the reply and the error and sets
 * done last, so Error and Reply may be read only once IsDone says true. Destroying the WebRequest
 * only marks the transfer as cancelled and doesn't wait for it.
 */
#include "platform/engine/WebRequest.h"

#include <curl/curl.h>

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace platform {

struct WebTransfer {
    std::string url;
    double timeout;
    std::string contentType; // of the body, which is posted; without one, the address is only read
    std::vector<uint8_t> body;

    std::string error;
    std::vector<uint8_t> reply;
    std::atomic<bool> done = false;
    std::atomic<bool> cancelled = false;

    void Run();
};

namespace {

// More than any server of the game sends; what goes on beyond it is an attack or a mistake.
constexpr size_t LargestReply = 256u << 20;

size_t Receive(char* data, size_t, size_t count, void* reply) {
    auto& out = *static_cast<std::vector<uint8_t>*>(reply);
    // Returning fewer bytes than were offered makes curl end the transfer with an error. What had
    // arrived before stays in the reply.
    if (out.size() + count > LargestReply) {
        return 0;
    }
    out.insert(out.end(), data, data + count);
    return count;
}

int Watch(void* cancelled, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
    // Anything but 0 makes curl break off. It calls this only because Run sets CURLOPT_NOPROGRESS
    // to 0.
    return static_cast<std::atomic<bool>*>(cancelled)->load() ? 1 : 0;
}

// Requests wait here for one of a few threads, which live while there is work.
class Workers {
public:
    ~Workers() {
        {
            // The lock is let go before the joins, because a worker needs it to leave its loop.
            // Running transfers stop through Watch, and waiting ones are dropped without ever
            // being done.
            std::lock_guard lock(lock_);
            ending_ = true;
            for (const auto& transfer : running_) {
                transfer->cancelled = true;
            }
        }
        wake_.notify_all();
        for (std::thread& thread : threads_) {
            thread.join();
        }
    }

    void Add(std::shared_ptr<WebTransfer> transfer) {
        std::lock_guard lock(lock_);
        waiting_.push_back(std::move(transfer));
        constexpr size_t Most = 8;
        // Compares with the whole queue, as an idle thread may already have been woken for an
        // earlier transfer. With one idle and two waiting, a second thread starts. Threads stay
        // until the destructor, even without work.
        if (idle_ < waiting_.size() && threads_.size() < Most) {
            threads_.emplace_back([this] { Work(); });
        }
        wake_.notify_one();
    }

private:
    void Work() {
        std::unique_lock lock(lock_);
        while (true) {
            idle_++;
            wake_.wait(lock, [this] { return ending_ || !waiting_.empty(); });
            idle_--;
            if (ending_) {
                return;
            }
            auto transfer = std::move(waiting_.front());
            waiting_.pop_front();
            // Listed under the same lock that took it from the queue, so the destructor finds each
            // transfer that a worker has begun.
            running_.push_back(transfer);
            // Run blocks for the length of the transfer. Holding the lock meanwhile would stop Add
            // and the other workers.
            lock.unlock();
            transfer->Run();
            lock.lock();
            std::erase(running_, transfer);
        }
    }

    std::mutex lock_;
    std::condition_variable wake_;
    std::deque<std::shared_ptr<WebTransfer>> waiting_;
    std::vector<std::shared_ptr<WebTransfer>> running_;
    std::vector<std::thread> threads_;
    size_t idle_ = 0;
    bool ending_ = false;
};

Workers& Pool() {
    // curl has to be set up once before any thread uses it, so this static comes before the
    // workers.
    static const CURLcode started = curl_global_init(CURL_GLOBAL_DEFAULT);
    (void)started;
    static Workers workers;
    return workers;
}

std::string Encode(const std::string& text) {
    // Escapes all but letters, digits and - . _ ~, so "a b&c" becomes "a%20b%26c".
    std::unique_ptr<char, void (*)(void*)> encoded(curl_easy_escape(nullptr, text.c_str(), int(text.size())),
                                                   curl_free);
    return encoded ? encoded.get() : "";
}

} // namespace

void WebTransfer::Run() {
    std::unique_ptr<CURL, void (*)(CURL*)> curl(curl_easy_init(), curl_easy_cleanup);
    const bool post = !contentType.empty();
    std::unique_ptr<curl_slist, void (*)(curl_slist*)> headers(
        post ? curl_slist_append(nullptr, ("Content-Type: " + contentType).c_str()) : nullptr,
        curl_slist_free_all);
    char why[CURL_ERROR_SIZE] = "";
    CURL* c = curl.get();
    curl_easy_setopt(c, CURLOPT_URL, url.c_str());
    curl_easy_setopt(c, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(c, CURLOPT_DEFAULT_PROTOCOL, "file"); // a path without its host isn't taken for one
    // A request that begins with https may not be redirected to plain http. The comparison ignores
    // case.
    const bool secure = curl_strnequal(url.c_str(), "https:", 6) != 0;
    curl_easy_setopt(c, CURLOPT_REDIR_PROTOCOLS_STR, secure ? "https" : "http,https");
    curl_easy_setopt(c, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(c, CURLOPT_MAXREDIRS, 10L);
    // After a 303 the body has arrived, and only its answer lies elsewhere.
    curl_easy_setopt(c, CURLOPT_POSTREDIR, long(CURL_REDIR_POST_301 | CURL_REDIR_POST_302));
    // Without this, curl may use signals for timeouts, which doesn't work with several threads.
    curl_easy_setopt(c, CURLOPT_NOSIGNAL, 1L);
    // Covers the whole transfer, connecting included: 1.5 becomes 1500. For curl, 0 means no
    // limit.
    curl_easy_setopt(c, CURLOPT_TIMEOUT_MS, long(timeout * 1000));
    curl_easy_setopt(c, CURLOPT_ERRORBUFFER, why);
    curl_easy_setopt(c, CURLOPT_WRITEFUNCTION, Receive);
    curl_easy_setopt(c, CURLOPT_WRITEDATA, &reply);
    curl_easy_setopt(c, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(c, CURLOPT_XFERINFOFUNCTION, Watch);
    curl_easy_setopt(c, CURLOPT_XFERINFODATA, &cancelled);
    if (post) {
        // The size is given because the body may contain zero bytes. curl doesn't copy the body,
        // which as a member outlives the call.
        curl_easy_setopt(c, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(body.size()));
        curl_easy_setopt(c, CURLOPT_POSTFIELDS, body.data());
        curl_easy_setopt(c, CURLOPT_HTTPHEADER, headers.get());
    }
    CURLcode result = curl_easy_perform(c);
    long status = 0;
    curl_easy_getinfo(c, CURLINFO_RESPONSE_CODE, &status);
    // curl counts an answer such as 404 as a success, so the status is looked at separately: 403
    // becomes "403 Refused" and 503 "503 Server Error". The server's page is still in the reply.
    if (result != CURLE_OK) {
        error = why[0] ? why : curl_easy_strerror(result);
    } else if (status >= 300) { // also a redirection that leads nowhere
        error = std::to_string(status) + (status < 400    ? " Moved"
                                          : status == 404 ? " Not Found"
                                          : status >= 500 ? " Server Error"
                                                          : " Refused");
    }
    // Must stay last: the atomic store is what makes error and reply visible to a thread that sees
    // done as true.
    done = true;
}

WebRequest::WebRequest(std::shared_ptr<WebTransfer> transfer) : transfer_(std::move(transfer)) {
    Pool().Add(transfer_);
}

WebRequest::~WebRequest() {
    transfer_->cancelled = true;
}

std::unique_ptr<WebRequest> WebRequest::Get(std::string_view url, double timeoutSeconds) {
    return std::unique_ptr<WebRequest>(
        new WebRequest(std::make_shared<WebTransfer>(std::string(url), timeoutSeconds)));
}

std::unique_ptr<WebRequest> WebRequest::Post(std::string_view url, std::span<const uint8_t> body,
                                             double timeoutSeconds) {
    return std::unique_ptr<WebRequest>(new WebRequest(
        std::make_shared<WebTransfer>(std::string(url), timeoutSeconds, "application/octet-stream",
                                      std::vector<uint8_t>(body.begin(), body.end()))));
}

std::unique_ptr<WebRequest> WebRequest::PostForm(std::string_view url,
                                                 std::span<const std::pair<std::string, std::string>> fields,
                                                 double timeoutSeconds) {
    std::string body;
    for (const auto& [name, value] : fields) {
        // Names and values are escaped before they are joined, so an & or = inside them doesn't
        // split a field: (a, 1) and (b, x y) give "a=1&b=x%20y".
        body += (body.empty() ? "" : "&") + Encode(name) + "=" + Encode(value);
    }
    return std::unique_ptr<WebRequest>(new WebRequest(
        std::make_shared<WebTransfer>(std::string(url), timeoutSeconds, "application/x-www-form-urlencoded",
                                      std::vector<uint8_t>(body.begin(), body.end()))));
}

bool WebRequest::IsDone() const {
    return transfer_->done;
}
const std::string& WebRequest::Error() const {
    // Empty after a success.
    return transfer_->error;
}
const std::vector<uint8_t>& WebRequest::Reply() const {
    return transfer_->reply;
}

} // namespace platform
