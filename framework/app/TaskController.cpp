/*
 * Runs tasks that are linked by Next into a chain, where a task can hold further chains in Childs.
 * Update stays at the head of the top chain until it has finished, while the chains that a task
 * holds advance side by side, ahead of the task itself. Add links new tasks behind pointer_, which
 * Handle sets for the length of a handler's call; BeginChilds and EndChilds move it into a held
 * chain and back, so they belong in pairs.
 */
#include "framework/app/TaskController.h"

#include "framework/core/Finally.h"
#include "framework/core/Log.h"

namespace pelta {
namespace {

// Calls `visit` for each task of the chain and all that they hold, until it answers true.
template <class F> bool Visit(const Task::Ptr& first, F& visit) {
    for (Task::Ptr task = first; task; task = task->Next) {
        if (visit(task) ||
            std::ranges::any_of(task->Childs, [&](const auto& child) { return Visit(child, visit); })) {
            return true;
        }
    }
    return false;
}

} // namespace

TaskController::TaskPtr TaskController::Last() const {
    TaskPtr last = first_;
    while (last && last->Next) {
        last = last->Next;
    }
    return last;
}

int32_t TaskController::GetTotal() const {
    int32_t total = 0;
    for (const Task* task = first_.get(); task; task = task->Next.get()) {
        total++;
    }
    return total;
}

TaskController::TaskPtr TaskController::Add(const TaskPtr& add) {
    Deref(add);
    // The exchange stands first so that the request is used up even when the chain is empty. An
    // insert goes to the front of the top chain, even between BeginChilds and EndChilds.
    if (std::exchange(beginInsert_, false) || !first_) {
        add->Next = std::exchange(first_, add);
    } else {
        const TaskPtr before = pointer_ ? pointer_ : Last();
        add->Next = std::exchange(before->Next, add);
    }
    // The next one goes behind this one: a handler that runs A and adds B, then C, leaves A, B, C.
    return pointer_ = add;
}

// The chain begins with an empty task, behind which the others are added.
void TaskController::BeginChilds() {
    if (!first_) {
        Add(std::make_shared<Task>());
    }
    stack_.push_back(pointer_ ? pointer_ : first_);
    pointer_ = std::make_shared<Task>();
    stack_.back()->Childs.push_back(pointer_);
}

void TaskController::EndChilds() {
    if (!stack_.empty()) {
        pointer_ = std::move(stack_.back());
        stack_.pop_back();
    }
}

void TaskController::Clear() {
    first_ = pointer_ = nullptr;
}

TaskController::TaskPtr TaskController::Search(const Id& id) const {
    TaskPtr found;
    auto visit = [&](const TaskPtr& task) {
        found = task->Id == id ? task : nullptr;
        return found != nullptr;
    };
    Visit(first_, visit);
    return found;
}

std::vector<TaskController::TaskPtr> TaskController::SearchAll(const Id& id) const {
    std::vector<TaskPtr> found;
    auto visit = [&](const TaskPtr& task) {
        if (task->Id == id) {
            found.push_back(task);
        }
        return false;
    };
    Visit(first_, visit);
    return found;
}

void TaskController::Update() {
    if (!first_) {
        return;
    }
    OnBeginTask();
    // A reference of its own keeps the task alive if its handler clears the chain. After a
    // finished task, the new first one runs in the same update.
    for (TaskPtr head = first_; head && Run(head); head = first_) {
        // A handler may have put others before it, or cleared all.
        if (first_ == head) {
            first_ = head->Next;
            continue;
        }
        for (TaskPtr task = first_; task; task = task->Next) {
            if (task->Next == head) {
                task->Next = head->Next;
            }
        }
    }
    OnEndTask();
}

// Answers whether the task has finished.
bool TaskController::Run(const TaskPtr& task) {
    // A task that was just given its first children has them run at once and is then handled
    // again. One whose Id is empty isn't handled any more, but stays until its children are done.
    do {
        RunChilds(*task);
    } while (!(task->Id == Id::Empty) && Handle(task));
    return task->Id == Id::Empty && task->Childs.empty();
}

void TaskController::RunChilds(Task& task) {
    for (size_t i = 0; i < task.Childs.size();) {
        const TaskPtr child = task.Childs[i];
        if (!Run(child)) {
            i++;
        } else if (child->Next) {
            // The follower takes the finished one's place and i stays, so it runs in this same
            // pass.
            task.Childs[i] = child->Next;
        } else {
            task.Childs.erase(task.Childs.begin() + int64_t(i));
        }
    }
}

bool TaskController::Handle(const TaskPtr& task) {
    pointer_ = task;
    // This happens after an exception, too, so that later additions don't go behind a task that
    // may have left the chain.
    Finally handled([this] { pointer_ = nullptr; });
    task->Frame++;
    task->Count++;
    if (task->Paint && task->Paint->AutoReset) {
        task->Paint->Reset();
    }
    task->FrameChecker.Init(*task);
    // Taken before the call, because only the step from no children to some makes Run go round
    // again.
    const bool alone = task->Childs.empty();
    bool finish = !DoTask;
    if (DoTask) {
        try {
            DoTask(*this, *task, finish);
        } catch (const std::exception& error) {
            Log::Info(Text(u"タスクの実行に失敗しました:", task->ToString(), u" : ", ErrorText(error)));
            throw;
        }
    }
    if (finish) {
        Remove(*task);
    }
    return !finish && alone && !task->Childs.empty();
}

String TaskController::ToString() const {
    String text;
    int32_t index = 0;
    for (const Task* task = first_.get(); task; task = task->Next.get()) {
        text += Text(index == 0 ? u"" : u"\n", u'[', index, u"] ", task->ToString());
        index++;
    }
    return text;
}

void TaskController::Serialize(OutputStream& stream) const {
    StreamUtil::WriteBoolean(stream, !Empty());
    if (first_) {
        first_->Serialize(stream);
    }
}

void TaskController::Deserialize(InputStream& stream) {
    TaskPtr first = StreamUtil::ReadBoolean(stream) ? std::make_shared<Task>() : nullptr;
    if (first) {
        first->Deserialize(stream);
    }
    // The old tasks are dropped only after reading, so they stay if it throws.
    Clear();
    first_ = first;
}

} // namespace pelta
