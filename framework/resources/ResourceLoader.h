#pragma once

#include <atomic>
#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

class ResourceManager;

// Fills an application's resource sets in one pass, and does what else has to be done before it can start.
class ResourceLoader {
public:
    using TaskMethod = std::function<void(const String& name)>;
    using Field = std::shared_ptr<ResourceManager>;

    // A task takes the place of an earlier task of the same name or for the same field.
    void Add(TaskMethod method, StringView name);
    // Loads a set from a record of store 1, or a packaged folder; into a new one, or one that is given. A
    // field that holds a set by then stays.
    void Add(Field& field, int32_t resRecord, Field set = nullptr);
    void Add(Field& field, StringView resDirectory);

    // Does what isn't done yet, on the caller's thread. A task that fails keeps none of the others from their
    // turn; then its error is raised, the first one's if there are several.
    void StartLoading();
    // Tasks that are done, in percent. Any thread.
    int32_t Progress() const;

private:
    struct Task {
        String name;
        const Field* field;
        std::function<void()> execute;
        bool complete = false;
    };

    void Add(Task task);
    void Add(Field& field, Field set, std::function<void(ResourceManager&)> load);

    std::vector<Task> tasks_;
    std::atomic<int32_t> count_ = 0, completed_ = 0;
};

} // namespace pelta
