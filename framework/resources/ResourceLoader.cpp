/*
 * Queues jobs that fill resource sets or call a method, then runs them in one pass. The public
 * forms of Add wrap their arguments in a closure and end in Add(Task), which replaces or appends;
 * StartLoading runs what isn't complete yet, and the two counters feed Progress. Fields are
 * captured by reference, so they have to live until their tasks have run.
 */
#include "framework/resources/ResourceLoader.h"

#include "framework/resources/ResourceManager.h"
#include "framework/storage/RecordStore.h"

namespace pelta {

void ResourceLoader::Add(TaskMethod method, StringView name) {
    Add({String(name), nullptr, [method = std::move(method), name = String(name)] { method(name); }});
}

void ResourceLoader::Add(Field& field, int32_t resRecord, Field set) {
    Add(field, std::move(set),
        [resRecord](ResourceManager& set) { set.Load(RecordStore::ReadRecord(1, resRecord)); });
}

void ResourceLoader::Add(Field& field, StringView resDirectory) {
    Add(field, nullptr, [directory = String(resDirectory)](ResourceManager& set) { set.Load(directory); });
}

void ResourceLoader::Add(Field& field, Field given, std::function<void(ResourceManager&)> load) {
    // The field is set only after load has returned. One that throws leaves it empty, and the next
    // StartLoading tries the task again.
    Add({{}, &field, [&field, given = std::move(given), load = std::move(load)] {
             if (!field) {
                 auto set = given ? given : std::make_shared<ResourceManager>();
                 load(*set);
                 field = std::move(set);
             }
         }});
}

void ResourceLoader::Add(Task task) {
    auto same = std::find_if(tasks_.begin(), tasks_.end(), [&](const Task& other) {
        return other.field == task.field && other.name == task.name;
    });
    if (same == tasks_.end()) {
        tasks_.push_back(std::move(task));
        count_++;
    } else {
        // The flag counts as 1 or 0: replacing a finished task when 4 of 4 are done takes Progress
        // from 100 to 75.
        completed_ -= same->complete;
        *same = std::move(task);
    }
}

void ResourceLoader::StartLoading() {
    std::exception_ptr first;
    for (Task& task : tasks_) {
        if (task.complete) {
            continue;
        }
        try {
            task.execute();
            task.complete = true;
            completed_++;
        } catch (const std::exception&) {
            first = first ? first : std::current_exception();
        }
    }
    if (first) {
        std::rethrow_exception(first);
    }
}

int32_t ResourceLoader::Progress() const {
    return count_ == 0 ? 0 : completed_ * 100 / count_;
}

} // namespace pelta
