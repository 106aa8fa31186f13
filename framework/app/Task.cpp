/*
 * Keeps the contents of a task, divides its frames into parts for its handler, and writes and
 * reads whole trees of tasks. Chains are followed by loops, and only tasks held within others lead
 * to recursion, so a long chain doesn't use up the stack. Each Read method must take its fields in
 * the very order in which its Write counterpart put them. Options go through a table of types that
 * has to be filled before anything is stored or read.
 */
#include "framework/app/Task.h"

#include "framework/core/Exception.h"
#include "framework/core/Types.h"
#include "framework/text/TextTable.h"

namespace pelta {
namespace {

// A missing list stays missing and doesn't become an empty one; the stored form tells the two
// apart.
template <class To, class From>
std::optional<std::vector<To>> Converted(const std::optional<std::vector<From>>& list) {
    return list ? std::optional(std::vector<To>(list->begin(), list->end())) : std::nullopt;
}

} // namespace

void TaskFrameChecker::Init(const Task& task) {
    taskFrame_ = frame_ = task.Frame;
    Length = 0;
}

// At task frame 12, Check(10) sets Frame to 12 and leaves 2, so a following Check(5) sees Frame 2
// and is going on. Each call shifts the count, so a handler has to name its parts in the same
// order in every run, including those that are over.
void TaskFrameChecker::Next(int32_t length) {
    Frame = frame_;
    frame_ -= length;
    Length += length;
}

bool TaskFrameChecker::Check(int32_t length) {
    Next(length);
    return length == 0 ? Frame == 0 : Frame >= 0 && Frame < length;
}

// Unlike Check, this stays true after the part is over. A length of 0 is the exception and holds
// for one frame only.
bool TaskFrameChecker::End(int32_t length) {
    Next(length);
    return length == 0 ? Frame == 0 : Frame >= 0;
}

void Task::PaintInfo::Reset() {
    Pos = {};
    Seb = Frame = Dir = State = -1;
}
void Task::PaintInfo::SetSeb(int32_t seb, int32_t frame) {
    Seb = seb;
    Frame = frame;
}
Task::PaintInfo& Task::PaintInfo::SetArgs(std::vector<int32_t> args) {
    Args = std::move(args);
    return *this;
}

Task::Task(const pelta::Id& id, const std::optional<std::vector<int32_t>>& ints,
           const std::optional<std::vector<int64_t>>& longs, std::optional<std::vector<float>> floats,
           std::optional<std::vector<String>> texts, std::any option)
    : Id(id), I(Converted<XInt>(ints)), L(Converted<XLong>(longs)), F(std::move(floats)), S(std::move(texts)),
      Opt(std::move(option)) {}

// A long chain doesn't go task by task within each other.
Task::~Task() {
    // Each task gives up its Next before it is destroyed, so no destructor runs inside another
    // along the chain. The loop stops at a task that someone else still holds, and leaves the rest
    // of the chain to it.
    for (Ptr next = std::move(Next); next && next.use_count() == 1;) {
        next = std::exchange(next->Next, nullptr);
    }
}

XInt& Task::operator[](int32_t index) {
    return At(Deref(I), index);
}
int32_t Task::Length() const {
    return int32_t(Deref(I).size());
}
String Task::ToString() const {
    return Text(u'[', Id.ToString(), u",Frame=", Frame, u"] ");
}

// The stored form of a task. A chain is written head first, so that each task stands within the one before:
//
//   Id after a byte (1), int32 Frame, int32 Count
//   I, L, F, S: lists after their length in 32 bits, -1 for a missing one
//   option: a byte; if it is 1, int32 number of the class's name in the table of texts, and the object
//   next: a byte; if it is 1, the next task
//   int32 count of chains, the first task of each
//   paint: a byte; if it is 1, 3 floats, int32 Seb, Frame, Dir, State, the list Args, and a byte
void Task::Serialize(OutputStream& stream) const {
    std::vector<const Task*> chain;
    for (const Task* task = this; task; task = task->Next.get()) {
        task->WriteHead(stream);
        StreamUtil::WriteBoolean(stream, task->Next != nullptr);
        chain.push_back(task);
    }
    // For a chain of A and B this gives head A, 1, head B, 0, tail B, tail A.
    for (; !chain.empty(); chain.pop_back()) {
        chain.back()->WriteTail(stream);
    }
}

void Task::Deserialize(InputStream& stream, int32_t depth) {
    // Limits only how deep tasks are held within each other, as each level is a recursion. The
    // length of a chain has no limit.
    constexpr int32_t Deepest = 64;
    if (depth > Deepest) {
        throw IOException(u"The task holds too many tasks in each other.");
    }
    ReadHead(stream);
    std::vector<Task*> chain{this};
    while (StreamUtil::ReadBoolean(stream)) {
        Task& last = *chain.back();
        last.Next = std::make_shared<Task>();
        chain.push_back(last.Next.get());
        chain.back()->ReadHead(stream);
    }
    // The task may have been in use before, and would otherwise keep its old chain.
    chain.back()->Next = nullptr;
    for (; !chain.empty(); chain.pop_back()) {
        chain.back()->ReadTail(stream, depth);
    }
}

void Task::WriteHead(OutputStream& stream) const {
    StreamUtil::WriteObject(stream, Id);
    StreamUtil::WriteInt(stream, Frame);
    StreamUtil::WriteInt(stream, Count);
    StreamUtil::WriteArray(stream, I);
    StreamUtil::WriteArray(stream, L);
    StreamUtil::WriteArray(stream, F);
    StreamUtil::WriteArray(stream, S);
    // An option whose type wasn't entered is left out without an error, just like an empty one.
    const auto option = std::ranges::find(OptionTypes(), std::type_index(Opt.type()), &OptionType::Type);
    StreamUtil::WriteBoolean(stream, option != OptionTypes().end());
    if (option != OptionTypes().end()) {
        StreamUtil::WriteInt(stream, TextTable::Regist(option->Name));
        option->Write(stream, Opt);
    }
}

void Task::ReadHead(InputStream& stream) {
    Id = StreamUtil::ReadObject<pelta::Id>(stream);
    Frame = StreamUtil::ReadInt(stream);
    Count = StreamUtil::ReadInt(stream);
    I = StreamUtil::ReadArray<XInt>(stream);
    L = StreamUtil::ReadArray<XLong>(stream);
    F = StreamUtil::ReadArray<float>(stream);
    S = StreamUtil::ReadArray<String>(stream);
    Opt.reset();
    if (StreamUtil::ReadBoolean(stream)) {
        const String name = TextTable::Get(StreamUtil::ReadInt(stream)).value_or(u"");
        const auto option = std::ranges::find(OptionTypes(), name, &OptionType::Name);
        if (option == OptionTypes().end()) {
            // The object's length isn't stored, so an unknown option can't be skipped, and
            // everything behind it would be misread.
            throw IOException(Text(u"A task has an option of an unknown class: ", name));
        }
        Opt = option->Read(stream);
    }
}

void Task::WriteTail(OutputStream& stream) const {
    StreamUtil::WriteInt(stream, int32_t(Childs.size()));
    // The entries must not be null, as only their count is stored and each is written without a
    // test.
    for (const Ptr& child : Childs) {
        child->Serialize(stream);
    }
    StreamUtil::WriteBoolean(stream, Paint.has_value());
    if (Paint) {
        for (float value : {Paint->Pos.X, Paint->Pos.Y, Paint->Pos.H}) {
            StreamUtil::WriteFloat(stream, value);
        }
        for (int32_t value : {Paint->Seb, Paint->Frame, Paint->Dir, Paint->State}) {
            StreamUtil::WriteInt(stream, value);
        }
        StreamUtil::WriteArray(stream, Paint->Args);
        StreamUtil::WriteBoolean(stream, Paint->AutoReset);
    }
}

void Task::ReadTail(InputStream& stream, int32_t depth) {
    Childs.clear();
    // A count of 0 or less reads no chains.
    for (int32_t count = StreamUtil::ReadInt(stream); count > 0; count--) {
        Childs.push_back(std::make_shared<Task>());
        Childs.back()->Deserialize(stream, depth + 1);
    }
    Paint.reset();
    if (StreamUtil::ReadBoolean(stream)) {
        Paint = PaintInfo();
        for (float* value : {&Paint->Pos.X, &Paint->Pos.Y, &Paint->Pos.H}) {
            *value = StreamUtil::ReadFloat(stream);
        }
        for (int32_t* value : {&Paint->Seb, &Paint->Frame, &Paint->Dir, &Paint->State}) {
            *value = StreamUtil::ReadInt(stream);
        }
        Paint->Args = StreamUtil::ReadArray<int32_t>(stream);
        Paint->AutoReset = StreamUtil::ReadBoolean(stream);
    }
    // The checker isn't stored, so it needs an Init before the next run.
    FrameChecker = {};
}

std::vector<Task::OptionType>& Task::OptionTypes() {
    // Created on first use, so types can be entered from static initializers in whatever order
    // these run.
    static std::vector<OptionType> types;
    return types;
}

} // namespace pelta
