/*
 * Has values encrypted by a script, puts the results into the address of a page and opens that in
 * the browser. Encrypt starts a chain of requests in which each good reply sets off the next; at
 * the end the caller's continuation gets the results in the order of the values, which is the
 * order OpenPage numbers them in. Connect stands apart from this chain and sends a body straight
 * to a script.
 */
#include "game/online/AccountServer.h"

#include "framework/app/Canvas.h"
#include "framework/core/Config.h"
#include "framework/core/StringUtil.h"
#include "framework/core/URLEncoder.h"
#include "framework/online/PeltaAccount.h"
#include "framework/online/PeltaBase.h"
#include "framework/text/Language.h"
#include "game/view/FormManager.h"
#include "game/view/SubForm.h"

namespace game {

using namespace pelta;

namespace {

// The callback's copy of the shared pointer keeps this alive while a request is under way, as
// Encrypt itself doesn't hold on to it.
struct Encryption {
    std::vector<AccountServer::Value> Values;
    AccountServer::Then Then;
    std::function<void()> Otherwise;
    std::vector<String> Encrypted;

    static void GoOn(std::shared_ptr<Encryption> self) {
        // The number of results is also the index of the next value. An empty list comes straight
        // here, without a request.
        if (self->Encrypted.size() == self->Values.size()) {
            self->Then(self->Encrypted);
            return;
        }
        const AccountServer::Value& value = self->Values[self->Encrypted.size()];
        PeltaAccount::Ask(u"getEncKeyOpenSSL.php", {value.Text, String(value.Key)},
                          [self, error = value.Error](const String& reply) {
                              // An empty reply counts as a failure: the chain stops, and Then
                              // isn't called.
                              if (!reply.empty()) {
                                  self->Encrypted.push_back(reply);
                                  GoOn(self);
                                  return;
                              }
                              AccountServer::ShowError(error);
                              if (self->Otherwise) {
                                  self->Otherwise();
                              }
                          });
    }
};

} // namespace

void AccountServer::Encrypt(std::vector<Value> values, Then then, std::function<void()> otherwise) {
    Encryption::GoOn(std::make_shared<Encryption>(
        Encryption{std::move(values), std::move(then), std::move(otherwise), {}}));
}

void AccountServer::OpenPage(StringView address, const std::vector<String>& encrypted) {
    String page(address);
    for (size_t i = 0; i < encrypted.size(); i++) {
        // Encoded, because an encrypted text may have characters that mean something else in an
        // address.
        page = StringUtil::Replace(page, Text(u"<", i, u">"), URLEncoder::Encode(encrypted[i]));
    }
    Canvas::OpenBrowser(page);
}

Bytes AccountServer::Connect(StringView script, const Bytes& body) {
    if (Config::PELTA_ACOUNT_SERVER.empty()) {
        throw IOException(u"The server's address isn't set."); // the client's own would be asked
    }
    return PeltaBase::Connect(Config::PELTA_ACOUNT_SERVER + String(script), body);
}

void AccountServer::ShowError(StringView code) {
    const String text = Text(Language::LT(u"サーバーエラーが発生しました。"), u"\n(", code, u")");
    FormManager::GetInstance().Push(SubForm::MakeDialog(text));
}

AccountServer::Value AccountServer::Product(StringView key, StringView error) {
    return {NumberText(int64_t(Config::PID)), key, error};
}

AccountServer::Value AccountServer::Account(StringView error) {
    return {PeltaAccount::UserObjectId(), u"3", error};
}

} // namespace game
