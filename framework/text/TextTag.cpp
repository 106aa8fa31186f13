/*
 * Recognises a tag at the start of a text, turns tag values into numbers and colours, and strips
 * tags from texts. ReadTag compares with the table of names and reports kind, value and length,
 * which tells the caller how far to move on. The Remove functions share one loop that asks ReadTag
 * at each '<' and differ in the kinds they drop.
 */
#include "framework/text/TextTag.h"

#include "framework/core/JNumber.h"
#include "framework/core/StringUtil.h"
#include "framework/text/TextLayout.h"

namespace pelta {
namespace {

using Kinds = TextTag::Kinds;

struct TagName {
    StringView text; // up to the value, or the whole tag
    Kinds kind;
};
constexpr TagName Names[] = {
    {u"<co=", Kinds::Color},      {u"</co>", Kinds::ColorEnd}, {u"<si=", Kinds::Size},
    {u"</si>", Kinds::SizeEnd},   {u"<st=", Kinds::Style},     {u"</st>", Kinds::StyleEnd},
    {u"<bl=", Kinds::Blink},      {u"</bl>", Kinds::BlinkEnd}, {u"<bo=", Kinds::Border},
    {u"</bo>", Kinds::BorderEnd}, {u"<po=", Kinds::Position},  {u"<pic=", Kinds::Picture},
    {u"<btn=", Kinds::Button},
};

// Compared with the index of '>', so the longest tag has 33 characters with both brackets.
constexpr size_t MostLength = 32;

// The text without the tags that `remove` names, and without other pieces of markup.
template <class F> String Without(StringView text, std::initializer_list<StringView> pieces, F remove) {
    String out;
    while (!text.empty()) {
        size_t length = 0;
        if (text.front() == u'<') {
            std::optional<TextTag> tag = ReadTag(text);
            auto piece =
                std::find_if(pieces.begin(), pieces.end(), [&](StringView p) { return text.starts_with(p); });
            // A dropped tag or piece is skipped whole. Length 0 keeps just this character, so a
            // tag that stays is copied one character at a time.
            length = tag && remove(tag->Kind) ? tag->Length : piece != pieces.end() ? piece->size() : 0;
        }
        if (length == 0) {
            out += text.front();
        }
        text.remove_prefix(std::max<size_t>(length, 1));
    }
    return out;
}

} // namespace

std::optional<TextTag> ReadTag(StringView text) {
    size_t end = text.starts_with(u'<') ? text.find(u'>') : text.npos;
    if (end == text.npos) {
        return std::nullopt;
    }
    if (end > MostLength) {
        // The '>' is too far away to belong to this '<', so the length covers the '<' alone and
        // what follows is read afresh.
        return TextTag{Kinds::Stray, {}, 1};
    }
    StringView tag = text.substr(0, end + 1);
    for (const TagName& name : Names) {
        bool hasValue = name.text.ends_with(u'=');
        // A name ending in '=' matches as a prefix, the others must be the whole tag. In "<si=10>"
        // `end` is 6 and the name has 4 characters, so the value is the 2 from index 4.
        if (hasValue ? tag.starts_with(name.text) : tag == name.text) {
            return TextTag{name.kind,
                           hasValue ? tag.substr(name.text.size(), end - name.text.size()) : StringView(),
                           tag.size()};
        }
    }
    return std::nullopt;
}

int32_t TagNumber(StringView value) {
    return JInteger::TryParse(value).value_or(0);
}

int32_t TagColor(StringView value) {
    if (value.find(u',') == value.npos) {
        return JInteger::TryParse(value, 16).value_or(0);
    }
    int32_t color = 0, shift = 16;
    for (const String& part : StringUtil::Split(value, u",")) {
        // "60,100,200" gives 0x3c0000, 0x6400 and 0xc8, together 0x3c64c8. A fourth part is
        // ignored, as its shift would be negative.
        if (shift >= 0) {
            color |= TagNumber(part) << shift;
        }
        shift -= 8;
    }
    return color;
}

TagParameters::TagParameters(StringView value) {
    std::vector<String> parts = StringUtil::Split(value, u",");
    for (size_t i = 0; i < std::min(parts.size(), Numbers.size() + 1); i++) {
        if (i == 0) {
            Name = parts[i];
        } else if (!parts[i].empty()) {
            // An empty part leaves the number at its initial value. In "16,1" the name is "16" and
            // the first number 1; parts beyond the array are dropped.
            Numbers[i - 1] = parts[i] == u"∞" ? -1 : TagNumber(parts[i]);
        }
    }
}

String TextLayout::RemoveTag(StringView text) {
    // ReadTag doesn't know these two, so they are listed as pieces. Nothing takes the place of a
    // line break: "a<br>b" becomes "ab".
    return Without(text, {u"</po>", u"<br>"}, [](Kinds kind) { return kind != Kinds::Stray; });
}
String TextLayout::RemovePositionTag(StringView text) {
    return Without(text, {u"</po>"}, [](Kinds kind) { return kind == Kinds::Position; });
}
String TextLayout::RemoveColorTag(StringView text) {
    return Without(text, {}, [](Kinds kind) { return kind == Kinds::Color || kind == Kinds::ColorEnd; });
}

} // namespace pelta
