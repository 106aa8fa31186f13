#pragma once

#include <atomic>
#include <mutex>
#include <optional>
#include <span>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

// What a request can ask for beyond the usual.
struct HttpOptions {
    bool Retry = false; // when the network fails, the player is asked whether to try again
    bool Mark = true;   // a body ends with the mark by which the maker's scripts know it
    bool Https = true;  // see Http::GetHttpsUrl; an address that the player has typed stays as it is
};

// A connection to a server. It serves one request at a time, on the thread that asks; any thread may
// interrupt it and ask why the last request failed.
class HttpObject {
public:
    HttpObject() = default;
    HttpObject(const HttpObject&) = delete;

    // Posts the body, or without one only reads the address. With `check`, the reply has to begin with "OK";
    // any other is the server's refusal, a PeltaException with words for the player. With `split`, what
    // follows are parts, each after its length. Every failure is an exception.
    std::vector<Bytes> Connect(StringView url, const std::optional<Bytes>& send, bool check, bool split,
                               HttpOptions options = {});
    Bytes Connect(StringView url, const std::optional<Bytes>& send, bool check) {
        return Connect(url, send, check, false).front();
    }
    void Interrupt();
    bool IsConnect() const { return isConnect_; }

    // The last failure: its code (see Http) and what to tell the player.
    int32_t GetErrorCode() const;
    String GetErrorText() const;
    String GetErrorText2() const; // the refusal as it came
    String GetErrorUrl() const;
    // The last failure, which is forgotten then.
    int32_t PopErrorCode();
    String PopErrorText();
    String PopErrorUrl();

    static String GetTimeStampParam(); // "_ts=20240105093007"
    // What a reply holds after its "OK": parts, each after its length, or without `split` a single one.
    static std::vector<Bytes> SplitReply(std::span<const uint8_t> reply, bool split);

private:
    struct Failure {
        int32_t Code = 0;
        String Text, Reply, Url;
    };
    std::vector<Bytes> ConnectOnce(String url, const std::optional<Bytes>& send, bool check, bool split);
    Bytes Receive(const String& url, const std::optional<Bytes>& send);
    [[noreturn]] void Refuse(std::span<const uint8_t> reply);

    std::atomic<bool> isConnect_ = false, interrupted_ = false;
    bool networkFailed_ = false; // trying again may help
    mutable std::mutex lock_;    // guards the failure
    Failure failure_;
};

} // namespace pelta
