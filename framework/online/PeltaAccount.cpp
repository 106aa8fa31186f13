#include "framework/online/PeltaAccount.h"

#include <openssl/rand.h>

#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"
#include "framework/core/Config.h"
#include "framework/core/Exception.h"
#include "framework/core/JNumber.h"
#include "framework/core/JThread.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Types.h"
#include "framework/core/URLEncoder.h"
#include "framework/storage/PlayerPrefs.h"
#include "framework/text/Language.h"

namespace pelta {
namespace {

constexpr StringView PREF_USROBJID = u"USR_OBJ_ID";
constexpr StringView PREF_KEY = u"KEY";
constexpr StringView ENC_KEY_0 = u"0";         // the server's own key that it encrypts with
constexpr StringView ENC_PID_ERR_01 = u"E101"; // it didn't encrypt the product

// Whoever knows the key can take over the link, so nobody may guess it.
String MakeKey() {
    uint64_t random = 0;
    if (RAND_bytes(reinterpret_cast<uint8_t*>(&random), sizeof(random)) != 1) {
        throw Exception(u"There is no randomness for a key.");
    }
    return StringUtil::FormatString(RadixText(random >> 16, 16), 12, u'0');
}

// What an account is called is up to its server, but a message in its place, such as that of a server that is
// being repaired, has words, lines or Japanese letters.
bool IsAccount(StringView reply) {
    constexpr size_t Longest = 256;
    return !reply.empty() && reply.size() <= Longest &&
           std::ranges::all_of(reply, [](char16_t unit) { return unit > u' ' && unit <= u'~'; });
}

// Answers what went wrong.
String OpenBrowser(const String& product) {
    if (product.empty()) {
        return Text(Language::LT(u"サーバーエラーが発生しました。"), u"\n(", ENC_PID_ERR_01, u")");
    }
    const bool opened =
        Canvas::OpenBrowser(Text(Config::NUMB_SERVER, u"html/login.html?keyword1=",
                                 URLEncoder::Encode(product), u"&keyword2=", PeltaAccount::Key()));
    return opened ? String() : Language::LT(u"ブラウザの起動に失敗しました。");
}

} // namespace

void PeltaAccount::Ask(StringView script, const std::vector<String>& keys,
                       std::function<void(const String& reply)> done) {
    if (Config::NUMB_SERVER.empty()) {
        done(String());
        return;
    }
    Deref(IApplication::GetCurrentApp())
        .DoProcOnSrv(Text(Config::NUMB_SERVER, script), keys, [done = std::move(done)](const String& reply) {
            const bool isPage = reply.find(u'<') != reply.npos;
            done(isPage ? String() : reply);
        });
}

String PeltaAccount::Key() {
    return IApplication::RunOnUiThread([] {
        if (PlayerPrefs::GetString(PREF_KEY).empty()) {
            PlayerPrefs::SetString(PREF_KEY, MakeKey());
            PlayerPrefs::Save(); // the phone may end the game while the player logs in elsewhere
        }
        return PlayerPrefs::GetString(PREF_KEY);
    });
}

String PeltaAccount::UserObjectId() {
    return IApplication::RunOnUiThread([] { return PlayerPrefs::GetString(PREF_USROBJID); });
}

bool PeltaAccount::OpenLoginPage() {
    if (IApplication::CheckUiThread()) {
        throw InvalidOperationException(u"UIスレッドからは開けません");
    }
    const auto failure = std::make_shared<String>();
    IsOpendLoginPage = true;
    IApplication::RunOnUiThread([failure] {
        Ask(u"getEncKeyOpenSSL.php", {NumberText(int64_t(Config::PID)), String(ENC_KEY_0)},
            [failure](const String& id) {
                try {
                    *failure = OpenBrowser(id);
                } catch (const std::exception& error) {
                    *failure = ErrorText(error); // or the worker would wait for a page that never opened
                }
                if (!failure->empty()) {
                    IsOpendLoginPage = false;
                }
            });
    });
    while (IsOpendLoginPage) {
        JThread::Sleep(100);
    }
    if (!failure->empty()) {
        throw Exception(*failure);
    }
    return IsLogined();
}

void PeltaAccount::UpdateUserObjectId(std::function<void()> then) {
    Ask(u"getUsrObjId.php", {Key()}, [then = std::move(then)](const String& id) {
        IsOpendLoginPage = false;
        if (IsAccount(id)) {
            PlayerPrefs::SetString(PREF_USROBJID, id);
            PlayerPrefs::Save();
        }
        if (then) {
            then();
        }
    });
}

void PeltaAccount::Unlink() {
    PlayerPrefs::SetString(PREF_USROBJID, u"");
    PlayerPrefs::Save();
}

} // namespace pelta
