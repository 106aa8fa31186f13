/*
 * Leaves and fetches an account's note about a transfer through one server script, whose mode
 * tells the two requests apart. Exceptions end here in the log, so a caller sees a failed
 * connection as false or as no note.
 */
#include "game/online/PeltaAccountConnect.h"

#include "framework/core/JNumber.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/online/PeltaBase.h"
#include "game/online/AccountServer.h"
#include "game/online/LoginForm.h"

namespace game {

using namespace pelta;

namespace {

// The body tells whose account it is.
String Ask(StringView query) {
    return JString::New(AccountServer::Connect(Text(u"external_peltagame/peltagame_migration.php?", query),
                                               StringEx::GetBytes(LoginForm::GetUsrObjId())));
}

} // namespace

bool PeltaAccountConnect::SendPeltaAccountMigData(StringView code) {
    try {
        // The login is checked first, so that nothing is sent without one. After that, any reply
        // that isn't empty counts as success.
        return LoginForm::IsLogined() && !Ask(Text(u"mode=start", PeltaBase::MakeQuery(u"pw", code))).empty();
    } catch (const std::exception& error) {
        Log::Info(u"the account's note", error);
        return false;
    }
}

// "user id,code,seconds", or "-99" for none.
std::optional<PeltaAccountConnect::Note> PeltaAccountConnect::GetPeltaAccountMigData() {
    try {
        const std::vector<String> fields = StringUtil::Split(Ask(u"mode=read"), u",");
        // A reply of 12,AB7,5000 has three fields and becomes a note, while -99 has one and means
        // none.
        if (fields.size() != 3) {
            return std::nullopt;
        }
        return Note{JInteger::ParseInt(fields[0]), fields[1], JLong::ParseLong(fields[2])};
    } catch (const std::exception& error) {
        Log::Info(u"the account's note", error);
        return std::nullopt;
    }
}

} // namespace game
