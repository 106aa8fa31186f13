#include "game/store/Json.h"

#include "framework/core/JNumber.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"

namespace game {

using namespace pelta;

namespace {

StringView SkipBlanks(StringView text) {
    const size_t begin = text.find_first_not_of(u" \t\r\n\f\v");
    return begin == text.npos ? StringView() : text.substr(begin);
}

String ReadValue(StringView text) {
    if (text.starts_with(u'"')) {
        const size_t end = text.find(u'"', 1);
        return String(end == text.npos ? StringView() : text.substr(1, end - 1));
    }
    return String(text.substr(0, text.find_first_not_of(u"0123456789.")));
}

std::optional<String> Find(StringView json, StringView key, char16_t separator) {
    const String name = Text(u"\"", key, u"\"");
    for (size_t at = json.find(name); at != json.npos; at = json.find(name, at + 1)) {
        const StringView rest = SkipBlanks(json.substr(at + name.size()));
        if (rest.starts_with(separator)) {
            return ReadValue(SkipBlanks(rest.substr(1)));
        }
    }
    return std::nullopt;
}

String Quoted(StringView type, StringView value) {
    return Text(u"\"", type, u"\":\"", value, u"\"");
}

} // namespace

std::optional<String> Json::ReadMember(StringView json, StringView key) {
    return Find(json, key, u':');
}

std::optional<String> Json::ReadJSon(StringView json, StringView key) {
    std::optional<String> value = ReadMember(json, key);
    return value ? value : Find(json, key, u'=');
}

String Json::Record(StringView type, StringView value, StringView tag) {
    if (value.empty()) {
        if (!tag.empty()) {
            Log::Info(Text(u"--- ", tag, u" に未設定の項目があります ---"));
        }
        Log::Info(Text(u"type:", type));
    }
    const String text = StringUtil::Escape(value);
    const std::optional<double> number = TryParse(text, JDouble::ParseDouble);
    return number ? Text(u"\"", type, u"\":", JString::ValueOf(*number)) : Quoted(type, text);
}

String Json::MakeJson(std::span<const String> records) {
    return Text(u"{", StringUtil::Join(u",", records), u"}");
}

// An order's id is a text also where it looks like a number: "0012" isn't 12 to the store.
String Json::AdjustJson(StringView receipt) {
    struct Key {
        StringView Name;
        bool Number;
    };
    static constexpr Key Keys[] = {
        {u"orderId", false},     {u"packageName", false},   {u"productId", false},
        {u"purchaseTime", true}, {u"purchaseState", true},  {u"developerPayload", false},
        {u"token", false},       {u"purchaseToken", false}, {u"signature", false}};
    const String plain = StringUtil::Replace(receipt, u"\\", u"");
    std::vector<String> records;
    for (const Key& key : Keys) {
        const std::optional<String> value = ReadJSon(plain, key.Name);
        if (value && !value->empty()) {
            records.push_back(key.Number ? Record(key.Name, *value, u"") : Quoted(key.Name, *value));
        }
    }
    return MakeJson(records);
}

} // namespace game
