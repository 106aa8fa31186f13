/*
 * Sends one form post when it is constructed and is then polled: GetRet gives the reply as text
 * once IsDone holds and the request has no error.
 */
#include "framework/app/ServerProcedure.h"

#include "framework/online/Http.h"
#include "platform/engine/WebRequest.h"

namespace pelta {

ServerProcedure::ServerProcedure(StringView url, std::span<const String> keys) {
    std::vector<std::pair<std::string, std::string>> fields;
    for (const String& key : keys) {
        // Numbered from the fields gathered so far, so the order of the keys decides their names:
        // the second key becomes "keyword2".
        fields.emplace_back("keyword" + std::to_string(fields.size() + 1), ToUtf8(key));
    }
    request_ = platform::WebRequest::PostForm(ToUtf8(Http::GetHttpsUrl(url)), fields, TIMEOUT_SEC);
}

ServerProcedure::~ServerProcedure() = default;

bool ServerProcedure::IsDone() const {
    return request_->IsDone();
}

String ServerProcedure::GetRet() const {
    if (!IsDone() || !request_->Error().empty()) {
        return String();
    }
    const std::vector<uint8_t>& reply = request_->Reply();
    return ToUtf16(std::string(reply.begin(), reply.end()));
}

} // namespace pelta
