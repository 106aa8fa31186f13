#pragma once

#include <any>
#include <memory>
#include <optional>
#include <typeindex>
#include <vector>

#include "framework/app/Id.h"
#include "framework/core/Point.h"
#include "framework/core/StreamUtil.h"

namespace pelta {

class Task;

// Divides a task's life into parts. Its handler names their lengths one after the other in each run:
//
//   if (task.FrameChecker.Check(10)) { walk(); }  // frames 0 to 9
//   if (task.FrameChecker.Check(0)) { ring(); }   // once, at frame 10
//   finish = task.FrameChecker.IsFinished();
class TaskFrameChecker {
public:
    int32_t Frame = 0;  // within the part that was named last; negative: it hasn't begun
    int32_t Length = 0; // of all parts so far

    void Init(const Task& task); // the controller does so before each run
    bool Check(int32_t length);  // the part is going on
    bool End(int32_t length);    // the part has begun, and may be over
    bool IsFinished() const { return Length <= taskFrame_; }

private:
    void Next(int32_t length);

    int32_t taskFrame_ = -1;
    int32_t frame_ = 0; // until the next part begins
};

// Something to be done over many frames, as a handler knows by its Id. Tasks form chains, and each holds
// chains of its own that run beside it. A whole tree can be stored.
class Task {
public:
    using Ptr = std::shared_ptr<Task>;

    // What is drawn for the task.
    struct PaintInfo {
        PointF Pos;
        int32_t Seb = -1, Frame = -1; // an animation and its frame
        int32_t Dir = -1, State = -1;
        std::optional<std::vector<int32_t>> Args;
        bool AutoReset = false; // before each run

        explicit PaintInfo(bool autoReset = false) : AutoReset(autoReset) {}
        void Reset(); // all but the last two fields
        void SetSeb(int32_t seb, int32_t frame);
        PaintInfo& SetArgs(std::vector<int32_t> args);
    };

    pelta::Id Id;                   // Empty: it has ended, or only holds others
    int32_t Frame = -1, Count = -1; // how often it ran before this time
    std::optional<std::vector<XInt>> I;
    std::optional<std::vector<XLong>> L;
    std::optional<std::vector<float>> F;
    std::optional<std::vector<String>> S;
    std::any Opt; // is stored if its type was entered
    Ptr Next;
    std::vector<Ptr> Childs; // the first of each chain
    std::optional<PaintInfo> Paint;
    TaskFrameChecker FrameChecker;

    Task() = default;
    explicit Task(const pelta::Id& id) : Id(id) {}
    Task(const pelta::Id& id, const std::vector<int32_t>& ints) : Task(id, ints, std::nullopt) {}
    Task(const pelta::Id& id, const std::optional<std::vector<int32_t>>& ints,
         const std::optional<std::vector<int64_t>>& longs,
         std::optional<std::vector<float>> floats = std::nullopt,
         std::optional<std::vector<String>> texts = std::nullopt, std::any option = {});
    ~Task();
    Task(const Task&) = delete;

    XInt& operator[](int32_t index); // of its whole numbers
    int32_t Length() const;
    String ToString() const;

    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream) { Deserialize(stream, 0); }
    // Lets options of this type be stored, under the class's full name. At the program's start.
    template <class T> static void RegistOption(StringView fullName) {
        OptionTypes().push_back(
            {String(fullName), typeid(T),
             [](OutputStream& stream, const std::any& option) {
                 StreamUtil::WriteObject(stream, std::any_cast<const T&>(option));
             },
             [](InputStream& stream) { return std::any(StreamUtil::ReadObject<T>(stream)); }});
    }

private:
    struct OptionType {
        String Name;
        std::type_index Type;
        void (*Write)(OutputStream& stream, const std::any& option);
        std::any (*Read)(InputStream& stream);
    };
    static std::vector<OptionType>& OptionTypes();

    void WriteHead(OutputStream& stream) const;
    void WriteTail(OutputStream& stream) const;
    void ReadHead(InputStream& stream);
    void ReadTail(InputStream& stream, int32_t depth);
    void Deserialize(InputStream& stream, int32_t depth);
};

} // namespace pelta
