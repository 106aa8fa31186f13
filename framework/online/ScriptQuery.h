#pragma once

#include <initializer_list>

#include "framework/online/PeltaBase.h"

namespace pelta {

using QueryParameters = std::initializer_list<std::pair<StringView, StringView>>;

// A script with its query, "gamedata.php?mode=num", for PeltaBase::Connect. Parameters without a value are
// left out.
inline String ScriptQuery(StringView script, QueryParameters parameters) {
    String query;
    for (const auto& [name, value] : parameters) {
        query += PeltaBase::MakeQuery(name, value);
    }
    return Text(script, u"?", StringView(query).substr(std::min<size_t>(query.size(), 1)));
}

} // namespace pelta
