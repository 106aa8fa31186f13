/*
 * Turns ids into lasting texts and streams. Regist keeps one copy of each text, on which Key and
 * Deserialize rely because an Id holds views and owns nothing.
 */
#include "framework/app/Id.h"

#include <set>

#include "framework/core/StreamUtil.h"

namespace pelta {

StringView Id::Regist(StringView text) {
    // Set nodes never move, so views handed out earlier survive later insertions.
    static std::set<String, std::less<>> cache;
    const auto found = cache.find(text);
    return found != cache.end() ? *found : *cache.emplace(text).first;
}

StringView Id::Key() const {
    return Value == -1 ? StringView()
                       : Regist(Type.empty() ? NumberText(int64_t(Value)) : Text(Type, u'.', Value));
}

String Id::ToString() const {
    // "game.Events" has its last dot at 4, leaving "Events."; a type without a dot is left out.
    const size_t dot = Type.rfind(u'.');
    return Text(dot == Type.npos ? u"" : Text(Type.substr(dot + 1), u'.'), Name, u'(', Value, u')');
}

void Id::Serialize(OutputStream& stream) const {
    StreamUtil::WriteString(stream, Name);
    StreamUtil::WriteString(stream, Type);
    StreamUtil::WriteString(stream, Key());
    StreamUtil::WriteInt(stream, Value);
}

void Id::Deserialize(InputStream& stream) {
    Name = Regist(StreamUtil::ReadString(stream).value_or(u""));
    Type = Regist(StreamUtil::ReadString(stream).value_or(u""));
    // It must still be read, or Value would come from the wrong place.
    StreamUtil::ReadString(stream); // the key follows from the others
    Value = StreamUtil::ReadInt(stream);
}

} // namespace pelta
