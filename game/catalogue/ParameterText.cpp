/*
 * Turns lines of text into calls of the registrars, so that rows can join the catalogue while the
 * program runs. LoadPara fetches a file from the stored archive and hands its text to Replay,
 * which splits each line into fields, looks up the first one in CALLS and builds the row from the
 * rest. How many fields a row needs is worked out from its type while compiling, so a new member
 * in Rows.h is read without a change here. Rows go behind those that are there already, or into
 * the first free place.
 */
#include "game/catalogue/ParameterText.h"

#include <algorithm>
#include <optional>
#include <unordered_map>
#include <utility>

#include "framework/core/JNumber.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/storage/JarInflater.h"
#include "framework/storage/RecordStore.h"
#include "game/catalogue/Registrars.h"
#include "game/office/Layout.h"

namespace game {

namespace {

using pelta::String;
using pelta::StringView;

// An argument, which is a number or a text as its row needs it.
struct Argument {
    // The type that the row's member asks for picks the conversion: int32_t parses the text,
    // StringView passes it on. Such a view points into the Call, so a registrar has to copy the
    // text if it keeps it.
    const String& text;
    operator int32_t() const { return pelta::JInteger::ParseInt(text); }
    operator StringView() const { return text; }
};

// The name of the call and its arguments.
struct Call {
    // Field 0 is the name. The longest row, SyainRow, takes 27 values, so 28 of the 32 places are
    // used.
    Texts<32> fields;
    Argument operator[](size_t field) const { return {fields[int64_t(field)]}; }
};

// How many values make up a row: as many as it can be built from.
template <class Row, size_t... I> constexpr bool Takes(std::index_sequence<I...>) {
    // Members that are arrays count once for each element, since the inner braces can be left out:
    // JobLevelRow with its Plus[4] takes four values.
    return requires(const Call& call) {
        Row{call[I]...};
    };
}

template <class Row, size_t Count = 1> constexpr size_t Values() {
    // Tries one value more until the row refuses. FukiRow takes 2 and 3 but not 4, so the answer
    // is 3.
    if constexpr (Takes<Row>(std::make_index_sequence<Count + 1>())) {
        return Values<Row, Count + 1>();
    } else {
        return Count;
    }
}

template <class Row, size_t... I> Row ReadRow(const Call& call, size_t first, std::index_sequence<I...>) {
    return Row{call[first + I]...};
}

// `first` is the field where the values begin: 1 steps over the name, 2 over a number as well.
template <class Row, class Result> void Add(Result (*add)(const Row&), const Call& call, size_t first = 1) {
    add(ReadRow<Row>(call, first, std::make_index_sequence<Values<Row>()>()));
}

// A call that has no registrar in this list is passed over, such as AddJobType or AddMaker.
// AddTarget and AddTaisyoCorp take their arguments directly, as their functions don't expect a
// row.
const std::unordered_map<StringView, void (*)(const Call&)> CALLS = {
    {u"AddHard", [](const Call& call) { Add(Registrars::AddHard, call); }},
    {u"AddHousin", [](const Call& call) { Add(Registrars::AddHousin, call); }},
    {u"AddTarget", [](const Call& call) { Layout::AddTarget(call[1], call[2], call[3]); }},
    {u"AddSyain", [](const Call& call) { Add(Registrars::AddSyain, call); }},
    {u"AddEdu", [](const Call& call) { Add(Registrars::AddEdu, call); }},
    {u"AddJobLevel", [](const Call& call) { Add(Registrars::AddJobLevel, call); }},
    {u"AddSenden", [](const Call& call) { Add(Registrars::AddSenden, call); }},
    {u"AddSdKouka", [](const Call& call) { Add(Registrars::AddSdKouka, call); }},
    {u"AddZyanru", [](const Call& call) { Add(Registrars::AddZyanru, call); }},
    {u"AddNaiyo", [](const Call& call) { Add(Registrars::AddNaiyo, call); }},
    {u"AddAnken", [](const Call& call) { Add(Registrars::AddAnken, call); }},
    {u"AddBodyFace", [](const Call& call) { Add(Registrars::AddBodyFace, call); }},
    {u"AddFuki", [](const Call& call) { Add(Registrars::AddFuki, call); }},
    {u"AddBosyu", [](const Call& call) { Add(Registrars::AddBosyu, call); }},
    {u"AddTaisyoCorp", [](const Call& call) { AwardTitles::AddTaisyoCorp(call[1], call[2]); }},
    {u"AddGaichu", [](const Call& call) { Add(Registrars::AddGaichu, call, 2); }}, // its number isn't kept
    {u"AddItem", [](const Call& call) { Add(Registrars::AddItem, call); }},
};

Call ReadCall(StringView line) {
    // Cuts a remark at the end of the line, and also a "//" within a text. Without one, find gives
    // npos and the whole line stays.
    String fields(line.substr(0, line.find(u"//")));
    // With the bracket as a comma, the name becomes a field like the others:
    // AddHousin("A&sbquo;B",0,"C") splits into AddHousin, A&sbquo;B, 0 and C.
    std::replace(fields.begin(), fields.end(), u'(', u',');
    // The carriage return is here because lines are split at "\n" alone. Ordinary blanks stay, so
    // one before the name keeps the call from being found.
    std::erase_if(fields,
                  [](char16_t unit) { return StringView(u")\"\u3000\t\r").find(unit) != StringView::npos; });
    Call call;
    int32_t count = 0;
    for (const String& field : pelta::StringUtil::Split(fields, u",", false, false, false)) {
        // Commas come back only after the split, or they would part the text in two.
        call.fields[count++] = pelta::StringUtil::Replace(field, u"&sbquo;", u",");
    }
    return call;
}

} // namespace

void ParameterText::Replay(StringView text) {
    for (const String& line : pelta::StringUtil::Split(text, u"\n", false, true, false)) {
        const Call call = ReadCall(line);
        // An empty line has an empty name, which isn't in the list, and so does nothing.
        if (const auto known = CALLS.find(call.fields[0]); known != CALLS.end()) {
            known->second(call);
        }
    }
}

void ParameterText::LoadPara(int32_t target) {
    static const Texts<4> FILES{u"zz_data.txt", u"zz_target0.txt", u"zz_target1.txt", u"zz_target2.txt"};
    // The number is shifted by one to leave entry 0 to the general file: 0 gives entry 1 and 2
    // gives entry 3, the last.
    const String& file = FILES[target < 0 ? 0 : int64_t(target) + 1];
    std::optional<pelta::Bytes> data;
    try {
        pelta::JarInflater archive(pelta::RecordStore::ReadRecord(1, 0));
        archive.UseLanguagePack = false;
        data = archive.GetData(file);
    } catch (const pelta::Exception& error) {
        pelta::Log::Info(file, error);
        return;
    }
    if (!data) {
        pelta::Log::Info(pelta::Text(file, u" isn't there"));
        return;
    }
    String text = pelta::ToUtf16({reinterpret_cast<const char*>(data->data()), data->size()});
    // A byte order mark would stick to the name in the first line, which would then not be found.
    Replay(StringView(text).substr(text.starts_with(u'\uFEFF') ? 1 : 0));
}

} // namespace game
