/*
 * Measures how long named sections run and shows the averages for a frame. Begin and End keep a
 * stack of running records, FrameUpdate closes what a frame left open, and SecondUpdate turns the
 * totals into rows, which Draw and GetSampleTime read. The records, the stack and the rows are
 * shared by the whole program without a lock, so the calls must not overlap on several threads.
 */
#include "framework/core/Profiler.h"

#include "framework/core/JRandom.h"
#include "framework/core/JSystem.h"
#include "framework/graphics/Graphics.h"

namespace pelta {
namespace {

using Clock = std::chrono::steady_clock;

// The stack of open sections holds bare pointers to records. Each child has its own allocation, so
// a growing list of children doesn't move them.
struct Record {
    Clock::duration spent{};
    std::optional<Clock::time_point> since; // while it runs
    int32_t calls = 0;
    std::vector<std::pair<String, std::unique_ptr<Record>>> children; // in the order of their first use

    // A clock that already runs keeps its start, so a second call loses no time.
    void Start() { since = since.value_or(Clock::now()); }
    void Stop() {
        if (since) {
            spent += Clock::now() - *std::exchange(since, std::nullopt);
        }
    }
};

struct Row {
    String name;
    int32_t depth;
    int32_t count; // in each frame
    double time;
};

Record root;
std::vector<Record*> open;
int32_t frames = 0;
std::vector<Row> rows;

// Adds rows with parents before their children and sets the totals back for the next period. The
// frame count must not be 0. Whole division makes 130 calls in 60 frames a count of 2, and 50
// calls a count of 0, which gets a row only from 1 ms per frame on.
void Collect(Record& record, int32_t depth) {
    for (auto& [name, child] : record.children) {
        if (child->calls == 0) {
            continue;
        }
        int32_t count = std::exchange(child->calls, 0) / frames;
        double time = std::chrono::duration<double, std::milli>(std::exchange(child->spent, {})).count() / frames;
        if (count >= 1 || time >= 1) {
            rows.push_back({name, depth, count, time});
        }
        Collect(*child, depth + 1);
    }
}

} // namespace

// Flat puts every section directly below the root; the other modes nest it in the one now open.
void Profiler::Begin(StringView name) {
    Record* outer = open.empty() ? nullptr : open.back();
    Record& parent = outer && mode_ != Modes::Flat ? *outer : root;
    auto found = std::find_if(parent.children.begin(), parent.children.end(), [&](const auto& child) { return child.first == name; });
    if (found == parent.children.end()) {
        found = parent.children.emplace(parent.children.end(), String(name), std::make_unique<Record>());
    }
    Record& record = *found->second;
    // Outside Normal the outer clock rests meanwhile. If the outer section takes 10 ms, 4 of them
    // in the inner one, Normal gives 10 and 4, the other modes 6 and 4.
    if (outer && mode_ != Modes::Normal) {
        outer->Stop();
    }
    record.Start();
    record.calls++;
    open.push_back(&record);
}

void Profiler::End() {
    if (open.empty()) {
        return;
    }
    open.back()->Stop();
    open.pop_back();
    if (!open.empty()) {
        // Resumes the outer section where Begin paused it; in Normal it still runs and this
        // changes nothing.
        open.back()->Start();
    }
}

void Profiler::FrameUpdate() {
    frames++;
    while (!open.empty()) {
        open.back()->Stop();
        open.pop_back();
    }
}

// While measuring is off the last rows stay, so the display stands still.
void Profiler::SecondUpdate() {
    if (!enabled_ || frames == 0) {
        return;
    }
    rows.clear();
    Collect(root, 0);
    frames = 0;
}

void Profiler::SetEnabled(bool enabled, Modes mode) {
    enabled_ = enabled;
    mode_ = mode;
    if (enabled) {
        // The stack points into the records that the next line destroys, so both must be emptied
        // together.
        open.clear();
        root.children.clear();
        rows.clear();
        frames = 0;
    }
}

// Each call goes one step on: shown and running, stopped, running in the next mode, and so on.
// After the stop in Flat the display is hidden and the mode set back.
void Profiler::ChangePattern() {
    if (enabled_) {
        enabled_ = false;
    } else if (!visible_) {
        visible_ = true;
        SetEnabled(true);
    } else if (mode_ == Modes::Flat) {
        visible_ = false;
        mode_ = Modes::Normal;
    } else {
        SetEnabled(true, Modes(int(mode_) + 1));
    }
}

double Profiler::GetSampleTime(StringView name) {
    double time = 0;
    // A section can have a row below each of several parents, so their times are added up.
    for (const Row& row : rows) {
        time += row.name == name ? row.time : 0;
    }
    return time;
}

void Profiler::Draw(Graphics& g, float x, float y, float width, float height) {
    constexpr StringView Names[] = {u"Normal", u"Unit", u"Flat"};
    constexpr int32_t Pink = int32_t(0xFFFF80FF);
    const bool was = std::exchange(enabled_, false); // its own drawing isn't the game's
    // Each row takes 10 units and the heading another 10: with 9 rows in a height of 200 the scale
    // is 2 and the pitch 20, unless the scale of the graphics sets a lower limit.
    float scale = std::min(height / float(rows.size() * 10 + 10), g.GetScale() / 100), pitch = std::max(1.0f, std::trunc(scale * 10));
    g.FillRect(x, y, width, height, Graphics::GetColorOfRGB(0, 0, 0, 128));
    g.PushFont(ToInt(scale * 9));
    auto line = [&](int32_t color, StringView left, StringView right, float at) {
        g.SetColor(color);
        g.DrawString(left, x + 10, at);
        g.DrawString(right, x + width - 10, at, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_TOP);
    };
    line(Pink, Text(Names[size_t(mode_)], was ? u"" : u" [stop]"), Text(JRuntime::FreeMemory() / 1024, u'/', JRuntime::TotalMemory() / 1024, u" kb"), y + 1);
    for (const Row& row : rows) {
        float at = y + 1 + pitch * float(&row - rows.data() + 1);
        line(row.depth == 0 && mode_ != Modes::Flat ? Graphics::AQUA : Graphics::WHITE, Text(String(size_t(row.depth), u'\u3000'), row.name, u" (", row.count, u')'),
             Extensions::ToString(row.time, 3, 2) + u" ms", at);
    }
    g.PopFont();
    enabled_ = was;
}

} // namespace pelta
