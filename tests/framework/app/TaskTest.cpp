/*
 * Plays chains of tasks frame by frame and compares the order in which their handler was called.
 * The fixture's handler appends each task's number to a string, and Frames returns what its
 * updates added, so a text such as "31 12 " is the whole schedule. Some tests put another handler
 * on the same controller before the first update. The rest check how a task's time is split,
 * stored plays and ids.
 */
#include "framework/app/TaskController.h"

#include <gtest/gtest.h>

#include "framework/app/CommonControl.h"
#include "framework/core/Exception.h"
#include "framework/text/TextTable.h"

namespace pelta {
namespace {

using TaskPtr = Task::Ptr;

TEST(Task, KnowsAnEmptyListFromNone) {
    EXPECT_EQ(Task(Id(1), {}).Length(), 0);
    EXPECT_THROW(Task(Id(1)).Length(), std::exception);
}

// A play in which every actor says their number in each frame, for as many frames as they were told.
struct TaskTest : testing::Test {
    std::string said;
    // An actor told 2 speaks in frames 0 and 1 and finishes in frame 1, while it still speaks, so
    // its successor can follow in that frame.
    TaskController play{[this](TaskController&, Task& task, bool& finish) {
        said += std::to_string(task.Id.Value);
        finish = task.FrameChecker.Check(task[0]) && task.Frame == task[0] - 1;
    }};
    static TaskPtr Actor(int32_t id, int32_t frames) {
        return std::make_shared<Task>(Id(id), std::vector<int32_t>{frames});
    }
    std::string Frames(int count) {
        said.clear();
        for (int i = 0; i < count; i++) {
            // A silent frame after the first still adds its space, so a play that ended early
            // leaves one at the end.
            said += i == 0 ? "" : " ";
            play.Update();
        }
        return said;
    }
};

TEST_F(TaskTest, AChainGoesOnWithinTheFrame) {
    play.Add(Actor(1, 2));
    play.Add(std::make_shared<Task>()); // is over at once
    play.Add(Actor(2, 1));
    // Inserted while nothing runs, 3 goes ahead of the chain. It ends in the first frame, in which
    // 1 begins; in the second, 1 ends, the empty task passes and 2 speaks.
    play.BeginInsert();
    play.Add(Actor(3, 1));
    EXPECT_EQ(play.GetTotal(), 4);
    EXPECT_EQ(Frames(3), "31 12 ");
    EXPECT_TRUE(play.Empty());
}

TEST_F(TaskTest, ChainsRunBesideTheTaskThatHoldsThem) {
    const TaskPtr head = play.Add(Actor(1, 1));
    // Each pair of calls makes one held chain: 2 then 3, and beside it 4. They run before their
    // holder, so 1 speaks last in the first frame.
    play.BeginChilds();
    play.Add(Actor(2, 1));
    play.Add(Actor(3, 2));
    play.EndChilds();
    play.BeginChilds();
    play.Add(Actor(4, 1));
    play.EndChilds();
    play.Add(Actor(5, 1));
    EXPECT_EQ(play.Search(Id(3))->Id.Value, 3);
    EXPECT_EQ(play.Search(Id(9)), nullptr);
    EXPECT_EQ(play.SearchAll(Id::Empty).size(), 2u); // each chain begins with one
    // The first task waits for what it holds, and the last one for the first.
    EXPECT_EQ(Frames(2), "2341 35");
    EXPECT_EQ(play.First(), nullptr);
}

TEST_F(TaskTest, WhatAHandlerAddsFollowsItsTask) {
    play.SetDoTaskMethod([this](TaskController& controller, Task& task, bool& finish) {
        said += std::to_string(task.Id.Value);
        // The second call of 1 comes within the same update because it now holds a chain. 3 lands
        // right behind 1, ahead of 4.
        finish = task.Id.Value != 1 || task.Frame == 1;
        if (task.Id.Value == 1 && task.Frame == 0) {
            controller.BeginChilds();
            controller.Add(Actor(2, 1));
            controller.EndChilds();
            controller.Add(Actor(3, 1));
        }
    });
    play.Add(Actor(1, 1));
    play.Add(Actor(4, 1));
    // What the task began to hold runs in the same frame, and the task itself again after that.
    EXPECT_EQ(Frames(1), "12134");
}

TEST_F(TaskTest, HandlersMayChangeTheChainThatRuns) {
    play.SetDoTaskMethod([this](TaskController& controller, Task& task, bool& finish) {
        said += std::to_string(task.Id.Value);
        finish = true;
        if (task.Id.Value == 1) {
            // In a handler the insertion point is just behind the running task, so 2 comes before
            // 3. Clear then takes 4 away before its turn.
            controller.BeginInsert();
            controller.Add(Actor(2, 1));
        } else if (task.Id.Value == 3) {
            controller.Clear();
        }
    });
    play.Add(Actor(1, 1));
    play.Add(Actor(3, 1));
    play.Add(Actor(4, 1));
    EXPECT_EQ(Frames(2), "123 ");
    EXPECT_TRUE(play.Empty());
}

TEST_F(TaskTest, AnErrorLeavesTheTasks) {
    play.SetDoTaskMethod([](TaskController&, Task&, bool&) { throw Exception(u"hoarse"); });
    play.Add(Actor(1, 1));
    EXPECT_THROW(play.Update(), Exception);
    play.Add(Actor(2, 1));
    // Frame starts at -1 and is counted up before the handler is called, so the task that threw
    // stands at 0.
    EXPECT_EQ(play.ToString(), u"[0] [Unknown(1),Frame=0] \n[1] [Unknown(2),Frame=-1] ");
}

TEST_F(TaskTest, PartsFollowEachOther) {
    Task task;
    std::string parts;
    for (task.Frame = 0; task.Frame < 7; task.Frame++) {
        TaskFrameChecker& part = task.FrameChecker;
        // Init starts the sequence again in each frame, and the parts are checked in their order.
        // The first takes frames 0 and 1, the empty one fires once at 2, and the third covers 2 to
        // 4, though at 2 the earlier check has already answered.
        part.Init(task);
        parts += part.Check(2)       ? "a"
                 : part.Check(0)     ? "!"
                 : part.Check(3)     ? "b"
                 : part.IsFinished() ? "."
                                     : "?";
    }
    EXPECT_EQ(parts, "aa!bb..");
}

struct Prop {
    int32_t Weight = 0;
    void Serialize(OutputStream& stream) const { StreamUtil::WriteInt(stream, Weight); }
    void Deserialize(InputStream& stream) { Weight = StreamUtil::ReadInt(stream); }
};

TEST_F(TaskTest, APlayGoesOnAfterItWasStored) {
    Task::RegistOption<Prop>(u"play.Prop");
    const TaskPtr first = play.Add(Actor(1, 3));
    first->S = {u"台詞"};
    first->Opt = Prop{12};
    first->Paint.emplace(true).SetArgs({4, 5}).SetSeb(6, 7);
    play.BeginChilds();
    play.Add(Actor(2, 2));
    play.EndChilds();
    play.Add(Actor(3, 1));
    Frames(1);

    ByteArrayOutputStream out;
    play.Serialize(out);
    // Played on from the stored state this gives "21 13 ", which the restored play must repeat.
    const std::string rest = Frames(3);
    const Bytes stored = out.ToByteArray();
    ByteArrayInputStream in(stored);
    play.Deserialize(in);
    EXPECT_EQ(in.Available(), 0);
    EXPECT_EQ(play.First()->S, (std::vector<String>{u"台詞"}));
    EXPECT_EQ(std::any_cast<Prop>(play.First()->Opt).Weight, 12);
    EXPECT_EQ(play.First()->Paint->Args, (std::vector<int32_t>{4, 5}));
    EXPECT_EQ(Frames(3), rest);

    for (size_t length = 0; length < stored.size(); length++) {
        ByteArrayInputStream broken{std::span<const uint8_t>(stored.data(), length)};
        EXPECT_THROW(play.Deserialize(broken), Exception) << length;
    }
}

TEST_F(TaskTest, LongChainsCanBeStored) {
    // Long enough that one nested call for each task could exhaust the stack.
    for (int i = 0; i < 200'000; i++) {
        play.Add(std::make_shared<Task>(Id(i)));
    }
    ByteArrayOutputStream out;
    play.Serialize(out);
    ByteArrayInputStream in(out.ToByteArray());
    play.Deserialize(in);
    EXPECT_EQ(play.Last()->Id, 199'999);
}

TEST(IdTest, NumbersDecideAndNamesAreForReaders) {
    constexpr Id event = CommonControl::EVT_HIDDEN;
    EXPECT_EQ(event.ToString(), u"CommonControl.EVT_HIDDEN(1)");
    EXPECT_EQ(event, Id(1, u"other.Class"));
    EXPECT_EQ(event.Key(), u"pelta.CommonControl.1");
    // Compares pointers, not texts: equal keys share their storage.
    EXPECT_EQ(event.Key().data(), Id(1, u"pelta.CommonControl").Key().data());
    EXPECT_EQ(Id::Empty.Key(), u"");
    EXPECT_EQ(Id(7, u"a.B").ToString(), u"B.Unknown(7)");
    EXPECT_EQ(Id(7).ToString(), u"Unknown(7)");
}

} // namespace
} // namespace pelta
