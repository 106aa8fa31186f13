/*
 * Keeps the list of types entered for access by name and searches it. Enter makes or renews an
 * entry that the caller then fills with members; the lookups go through the entries in order and
 * hand out references into them. The list has no lock, so types have to be entered before other
 * threads search it.
 */
#include "framework/core/ReflectionUtil.h"

#include <algorithm>
#include <deque>

#include "framework/core/Exception.h"

namespace pelta {

namespace {

// Both parts are views into the given text, which must outlive them.
struct TypeName {
    StringView Module, FullName;

    // "game.ui.Title" gives the module "game" and keeps the whole text as full name. Without a dot
    // the whole text is also the module.
    explicit TypeName(StringView text) {
        size_t end = text.find(u']');
        if (text.starts_with(u'[') && end != text.npos) {
            Module = text.substr(1, end - 1);
            // The limit to the text's size gives an empty name when nothing follows the bracket;
            // substr would throw at npos.
            FullName = text.substr(std::min(text.find_first_not_of(u" \t", end + 1), text.size()));
        } else {
            Module = text.substr(0, text.find(u'.'));
            FullName = text;
        }
    }
};

struct Entry {
    std::type_index Id;
    String Module;
    ReflectionType Type;
};

// Made at the first use, so types can be entered while other static objects are still being set
// up. A deque leaves its elements in place when one is added at the end, which keeps the
// references handed out valid.
std::deque<Entry>& Entries() {
    static std::deque<Entry> entries;
    return entries;
}

} // namespace

const ReflectionType::Field* ReflectionType::FindField(StringView name) const {
    auto field = std::ranges::find(Fields, name, &Field::Name);
    return field == Fields.end() ? nullptr : &*field;
}

ReflectionType& ReflectionUtil::Enter(std::type_index type, StringView fullName) {
    TypeName name(fullName);
    auto entry = std::ranges::find(Entries(), type, &Entry::Id);
    if (entry == Entries().end()) {
        entry = Entries().insert(entry, {type, String(name.Module), {}});
    }
    // A type entered again starts without members, so none is listed twice. Pointers to its
    // earlier fields and methods end here.
    entry->Type = {.FullName = String(name.FullName)};
    return entry->Type;
}

const ReflectionType& ReflectionUtil::GetType(StringView typeFullName) {
    TypeName name(typeFullName);
    // Tells the two errors apart: the module has entries but not this class, or has none at all.
    bool known = false;
    for (const Entry& entry : Entries()) {
        if (entry.Module == name.Module) {
            if (entry.Type.FullName == name.FullName) {
                return entry.Type;
            }
            known = true;
        }
    }
    throw known ? Exception(Text(u"クラスが見つかりません:", name.FullName))
                : Exception(Text(u"DLLが見つかりません:", name.Module));
}

// An unknown module gives an empty list, not an error.
std::vector<const ReflectionType*> ReflectionUtil::GetTypes(StringView module) {
    std::vector<const ReflectionType*> types;
    for (const Entry& entry : Entries()) {
        if (entry.Module == module) {
            types.push_back(&entry.Type);
        }
    }
    return types;
}

const ReflectionType& ReflectionUtil::FindType(std::type_index type) {
    auto entry = std::ranges::find(Entries(), type, &Entry::Id);
    if (entry == Entries().end()) {
        throw Exception(Text(u"クラスが見つかりません:", ToUtf16(type.name())));
    }
    return entry->Type;
}

const ReflectionType::Field& ReflectionUtil::GetField(const ReflectionType& type, StringView name) {
    if (const ReflectionType::Field* field = type.FindField(name)) {
        return *field;
    }
    throw Exception(Text(u"フィールド名が見つかりません:", type.FullName, u".", name));
}

const ReflectionType::Method& ReflectionUtil::GetMethod(const ReflectionType& type, StringView name,
                                                        std::optional<std::span<const std::any>> arguments) {
    // "Start(int)" is searched as "Start"; a name without a bracket stays whole.
    name = name.substr(0, name.rfind(u'('));
    // Types must match exactly and in number, with no conversion: an int32_t doesn't fit an
    // int64_t parameter. An empty list of arguments fits only methods without parameters, while no
    // list fits all.
    auto takes = [&](const ReflectionType::Method& method) {
        return !arguments ||
               std::ranges::equal(method.Parameters, *arguments, {}, {},
                                  [](const std::any& value) { return std::type_index(value.type()); });
    };
    const ReflectionType::Method* found = nullptr;
    for (const ReflectionType::Method& method : type.Methods) {
        // The first match stays, except that a static method replaces one that isn't static.
        if (method.Name == name && takes(method) && (!found || (method.Static && !found->Static))) {
            found = &method;
        }
    }
    if (!found) {
        throw Exception(Text(u"メソッド名が見つかりません:", type.FullName, u".", name));
    }
    return *found;
}

} // namespace pelta
