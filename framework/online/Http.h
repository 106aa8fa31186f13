#pragma once

#include "framework/online/HttpObject.h"

namespace pelta {

// Requests to the maker's servers. Each thread has its own last failure; the UI thread, and one that has made
// no request, are told of the one that was made last.
class Http {
public:
    // Why a request failed: the server's own code, or else HTTP_NG.
    static constexpr int32_t HTTP_OK = 0, HTTP_NG = -98;
    static constexpr int32_t HTTP_PERMISSION = -99; // for those that ask the player first

    // See HttpObject. After 60 seconds a request fails, even while data comes.
    static std::vector<Bytes> Connect(StringView url, const std::optional<Bytes>& send, bool check,
                                      bool split, HttpOptions options = {});
    static Bytes Connect(StringView url, const std::optional<Bytes>& send, bool check) {
        return Connect(url, send, check, false).front();
    }
    static void Interrupt(); // all that are under way

    static int32_t GetErrorCode();
    static String GetErrorText();
    static String GetErrorText2();
    static String GetErrorUrl();
    static int32_t PopErrorCode();
    static String PopErrorText();
    static String PopErrorUrl();

    // The address as it is asked for: by https and of the host's new name, unless Config::HTTPS is off.
    static String GetHttpsUrl(StringView url);
};

} // namespace pelta
