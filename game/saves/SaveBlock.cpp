#include "game/saves/SaveBlock.h"

#include "framework/core/PeltaException.h"

namespace game {

void BlockReader::Store() {
    std::apply(
        [](auto&... fields) {
            const auto store = [](auto& list) {
                for (auto& each : list) {
                    *each.Field = std::move(each.Value);
                }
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

void BlockReader::Refuse(int64_t value) {
    throw pelta::IllegalFileException(pelta::Text(u"a save holds ", value));
}

} // namespace game
