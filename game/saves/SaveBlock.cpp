/*
 * Ends the work of a reader: its pending values, listed by type with the address of each field,
 * are stored, cut back or compared. Until Store runs, the fields keep their old values, so a
 * refusal while reading changes none. IsIn pairs two readers' values by address, so both must have
 * read into the same objects.
 */
#include "game/saves/SaveBlock.h"

#include <algorithm>
#include <unordered_map>

#include "framework/core/PeltaException.h"

namespace game {

void BlockReader::Store() {
    std::apply(
        [](auto&... fields) {
            const auto store = [](auto& list) {
                for (auto& each : list) {
                    *each.Field = std::move(each.Value);
                }
                // The values are moved out, so a second call must find none.
                list.clear();
            };
            (store(fields), ...);
        },
        pending_);
}

void BlockReader::Leave(size_t numbers) {
    auto& fields = Fields<int32_t>();
    fields.resize(fields.size() - numbers);
}

bool BlockReader::IsIn(const BlockReader& other) const {
    const auto are = []<class List>(const List& fields, const List& others) {
        std::unordered_map<const void*, const typename List::value_type*> known;
        for (const auto& each : others) {
            // Of a field read twice, the last value counts, as in Store.
            known[each.Field] = &each;
        }
        return std::ranges::all_of(fields, [&](const auto& each) {
            const auto there = known.find(each.Field);
            const auto& value = there == known.end() ? *each.Field : there->second->Value;
            // The direction matters: under Grows, 7 here against 5 there passes, but 5 against 7
            // doesn't.
            return each.Value == value || each.Course == Change::Passes ||
                   (each.Course == Change::Grows && each.Value > value) ||
                   (each.Course == Change::Falls && each.Value < value);
        });
    };
    return std::apply(
        [&](const auto&... fields) {
            return (are(fields, std::get<std::remove_cvref_t<decltype(fields)>>(other.pending_)) && ...);
        },
        pending_);
}

void BlockReader::Refuse(int64_t value) {
    throw pelta::IllegalFileException(pelta::Text(u"a save holds ", value));
}

} // namespace game
