/*
 * Sends the steps of a data transfer to one script, told apart by their mode, and turns the
 * replies into text, bytes or numbers. Each request goes through Ask, whose empty result offline
 * becomes nullopt or -1 here. ConnectMigrationRead expands its reply by itself, while
 * ConnectMigrationStart sends its data as given, so a caller that wants it packed calls Compress
 * before.
 */
#include "framework/online/MigrationRequests.h"

#include <algorithm>

#include "framework/core/JNumber.h"
#include "framework/core/Log.h"
#include "framework/online/ScriptQuery.h"
#include "framework/storage/Compressor.h"

namespace pelta {
namespace {

constexpr uint8_t Mark[] = {'Z', 'I', 'P'};

// None offline.
std::optional<Bytes> Ask(StringView mode, StringView pw, const std::optional<Bytes>& send = std::nullopt,
                         StringView backUserid = {}) {
    if (PeltaBase::OfflineMode) {
        return std::nullopt;
    }
    return PeltaBase::Connect(
        ScriptQuery(u"migration.php", {{u"mode", mode}, {u"pw", pw}, {u"back_userid", backUserid}}), send);
}

int32_t AskNumber(StringView mode, StringView pw) {
    const std::optional<Bytes> reply = Ask(mode, pw);
    return reply ? JInteger::Parse(JString::New(*reply)) : -1;
}

} // namespace

std::optional<String> MigrationRequests::ConnectMigrationStart(const Bytes& data) {
    const std::optional<Bytes> reply = Ask(u"start", u"", data);
    return reply ? std::optional(JString::New(*reply)) : std::nullopt;
}

std::optional<Bytes> MigrationRequests::ConnectMigrationRead(StringView pw) {
    const std::optional<Bytes> reply = Ask(u"read", pw);
    return reply ? std::optional(Expand(*reply)) : std::nullopt;
}

int32_t MigrationRequests::ConnectMigrationComplete(StringView pw) {
    return AskNumber(u"complete", pw);
}

int32_t MigrationRequests::ConnectMigrationCancel(StringView pw) {
    return AskNumber(u"cancel", pw);
}

int32_t MigrationRequests::ConnectMigrationState(StringView pw) {
    return AskNumber(u"state", pw);
}

int64_t MigrationRequests::ConnectMigrationCheck(StringView pw, int32_t backUserid) {
    const std::optional<Bytes> reply = Ask(u"check", pw, std::nullopt, NumberText(int64_t(backUserid)));
    // No reply, a text that isn't a number and a number below 1 all end as -1, so callers have one
    // value to test: "0" gives -1, "1700000000" stays.
    const int64_t time = reply ? JLong::TryParse(JString::New(*reply)).value_or(-1) : -1;
    return time < 1 ? -1 : time;
}

// "ZIP" and the compressed data
Bytes MigrationRequests::Compress(const Bytes& data, bool verify) {
    try {
        Bytes packed = Compressor::Compress(data);
        // The packed form is kept only if it is smaller than the data. With verify it is also
        // unpacked again and compared, so a mismatch sends the plain data instead.
        if (packed.size() < data.size() && (!verify || Compressor::Expand(packed) == data)) {
            packed.insert(packed.begin(), std::begin(Mark), std::end(Mark));
            return packed;
        }
    } catch (const std::exception& error) {
        Log::Info(u"Compress", error); // it goes as it is
    }
    return data;
}

Bytes MigrationRequests::Expand(const Bytes& data) {
    // The size is tested first because first(3) needs three bytes. The mark with nothing behind it
    // counts as plain data and comes back unchanged.
    const bool packed = data.size() > std::size(Mark) && std::ranges::equal(Mark, std::span(data).first(3));
    return packed ? Compressor::Expand(std::span(data).subspan(std::size(Mark))) : data;
}

} // namespace pelta
