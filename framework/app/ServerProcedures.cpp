/*
 * Runs several form posts side by side. Start sends a request and keeps it with its callback in
 * running_; Update takes out those that are done and calls them back with the decoded reply, so
 * callbacks run inside Update.
 */
#include "framework/app/ServerProcedures.h"

#include "framework/core/JString.h"
#include "framework/core/Log.h"
#include "framework/online/Http.h"
#include "platform/engine/WebRequest.h"

namespace pelta {
namespace {

String Reply(const platform::WebRequest& request) {
    // To the callback, a failed request and an empty answer look the same.
    return request.Error().empty() ? JString::Decode(request.Reply(), u"UTF-8") : String();
}

} // namespace

ServerProcedures::ServerProcedures() = default;
ServerProcedures::~ServerProcedures() = default;

void ServerProcedures::Start(StringView url, std::span<const String> keys, Done done) {
    std::vector<std::pair<std::string, std::string>> fields;
    for (const String& key : keys) {
        fields.emplace_back("keyword" + std::to_string(fields.size() + 1), ToUtf8(key));
    }
    running_.push_back({platform::WebRequest::PostForm(ToUtf8(Http::GetHttpsUrl(url)), fields, TIMEOUT_SEC),
                        std::move(done)});
}

void ServerProcedures::Update() {
    for (size_t i = 0; i < running_.size();) {
        if (!running_[i].request->IsDone()) {
            i++;
            continue;
        }
        // The procedure's end may start the next one.
        Procedure ended = std::move(running_[i]);
        // Removed before the callback, as a Start from there may move the vector's elements. i
        // stays, because the next procedure has moved to its place.
        running_.erase(running_.begin() + ptrdiff_t(i));
        try {
            ended.done(Reply(*ended.request));
        } catch (const std::exception& error) {
            Log::Error(u"server procedure", error); // it ends that procedure alone
        }
    }
}

} // namespace pelta
