#pragma once

#include <functional>

#include "framework/app/Task.h"

namespace pelta {

// Runs a tree of tasks: once in each update, the current task of each chain goes to the handler, until it
// says that the task has finished. What a handler adds follows the task that is being run. One thread at a
// time.
class TaskController {
public:
    using TaskPtr = Task::Ptr;
    using DoTaskDelegate = std::function<void(TaskController& controller, Task& task, bool& finish)>;

    TaskController() = default;
    explicit TaskController(DoTaskDelegate method) : DoTask(std::move(method)) {}
    virtual ~TaskController() = default;
    void SetDoTaskMethod(DoTaskDelegate method) { DoTask = std::move(method); }

    const TaskPtr& First() const { return first_; }
    Id FirstId() const { return first_ ? first_->Id : Id::Empty; }
    bool Empty() const { return !first_; }
    TaskPtr Last() const;
    int32_t GetTotal() const; // in the top chain

    virtual TaskPtr Add(const TaskPtr& add);
    // The next one that is added comes before all others.
    void BeginInsert() { beginInsert_ = true; }
    // What is added in between is a chain of its own, beside the task that is being run or was added last.
    void BeginChilds();
    void EndChilds();
    // Ends the task at its next run, once those that it holds are done.
    static void Remove(Task& task) { task.Id = Id::Empty; }
    virtual void Clear();

    // A task comes before those that it holds, and they before the one that follows it.
    TaskPtr Search(const Id& id) const;
    std::vector<TaskPtr> SearchAll(const Id& id) const;

    // A handler's error ends the update and reaches the caller; the tasks stay.
    void Update();

    String ToString() const;
    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);

protected:
    virtual void OnBeginTask() {}
    virtual void OnEndTask() {}

private:
    bool Run(const TaskPtr& task);
    void RunChilds(Task& task);
    // Calls the handler. Answers whether it has given the task the first ones to hold.
    bool Handle(const TaskPtr& task);

    TaskPtr first_;
    TaskPtr pointer_; // new tasks come after it
    std::vector<TaskPtr> stack_;
    bool beginInsert_ = false;
    DoTaskDelegate DoTask;
};

} // namespace pelta
