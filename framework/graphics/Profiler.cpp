/*
 * Adds up the time between Begin and End in a tree of records below root, and makes table rows of
 * it. Begin finds or makes the record of a name and pushes it on open; End pops it and lets the
 * outer one go on. FrameUpdate counts the frames by which SecondUpdate divides, and Draw, Logs and
 * GetSampleTime read the rows that it left.
 */
#include "framework/graphics/Profiler.h"

#include "framework/core/Finally.h"
#include "framework/core/JRandom.h"
#include "framework/core/JSystem.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/Stage.h"

namespace pelta {
namespace {

using Clock = std::chrono::steady_clock;

struct Record {
    Clock::duration spent{};
    std::optional<Clock::time_point> since; // while it runs
    int32_t calls = 0;
    std::vector<std::pair<String, std::unique_ptr<Record>>> children; // in the order of their first use

    // A record that already runs keeps its first start, so End can call this on an outer sample
    // that never stopped.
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
// The running samples, innermost last. They are borrowed from the tree, whose records are held by
// unique_ptr and stay in place while the lists grow; Reset has to empty both.
std::vector<Record*> open;
int32_t frames = 0;
std::vector<Row> rows;

void Collect(Record& record, int32_t depth) {
    for (auto& [name, child] : record.children) {
        if (child->calls == 0) {
            continue;
        }
        // Rounded down: 90 calls in 60 frames give 1, and 30 give 0, which is shown only from 1 ms
        // on. Both totals return to zero here for the next table.
        int32_t count = std::exchange(child->calls, 0) / frames;
        double time =
            std::chrono::duration<double, std::milli>(std::exchange(child->spent, {})).count() / frames;
        if (count >= 1 || time >= 1) {
            rows.push_back({name, depth, count, time});
        }
        // Goes on even if the row was left out, so a child can stand deeper than any row above it
        // explains.
        Collect(*child, depth + 1);
    }
}

} // namespace

void Profiler::Begin(StringView name) {
    Record* outer = open.empty() ? nullptr : open.back();
    Record& parent = outer && mode_ != Modes::Flat ? *outer : root;
    auto found = std::find_if(parent.children.begin(), parent.children.end(),
                              [&](const auto& child) { return child.first == name; });
    if (found == parent.children.end()) {
        found = parent.children.emplace(parent.children.end(), String(name), std::make_unique<Record>());
    }
    Record& record = *found->second;
    // Outside Normal the outer sample pauses: with 5 ms spent inside a sample of 12 ms, the outer
    // one counts 7. In Normal it counts all 12.
    if (outer && mode_ != Modes::Normal) {
        outer->Stop();
    }
    record.Start();
    record.calls++;
    open.push_back(&record);
}

void Profiler::End() {
    // FrameUpdate or Reset can empty the list while a Sample is alive; its End then has nothing to
    // close.
    if (open.empty()) {
        return;
    }
    open.back()->Stop();
    open.pop_back();
    if (!open.empty()) {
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

void Profiler::SecondUpdate() {
    // Leaving before the rows are cleared keeps the last table in view while the profiler is off.
    // Collect divides by frames, so it mustn't be 0.
    if (!enabled_ || frames == 0) {
        return;
    }
    rows.clear();
    Collect(root, 0);
    frames = 0;
}

void Profiler::Reset() {
    open.clear();
    root.children.clear();
    rows.clear();
    frames = 0;
}

void Profiler::SetVisible(bool visible) {
    visible_ = visible;
    if (visible) {
        Reset();
    }
}

void Profiler::SetEnabled(bool enabled) {
    enabled_ = enabled;
    if (enabled) {
        Reset();
    }
}

void Profiler::SetMode(Modes mode) {
    mode_ = mode;
    Reset();
}

void Profiler::ChangePattern() {
    if (enabled_) {
        enabled_ = false;
    } else if (!visible_) {
        visible_ = true;
        SetMode(Modes::Normal);
        SetEnabled(true);
    } else if (mode_ == Modes::Flat) {
        visible_ = false;
        SetMode(Modes::Normal);
    } else {
        SetMode(Modes(int(mode_) + 1));
        SetEnabled(true);
    }
}

std::vector<std::array<String, 5>> Profiler::Logs() {
    std::vector<std::array<String, 5>> logs;
    for (const Row& row : rows) {
        const String indent(size_t(row.depth), u'\u3000'), time = Extensions::ToString(row.time, 3, 2);
        logs.push_back(
            {indent, Text(indent, row.name, u" (", row.count, u')'), time + u" ms ", row.name, time});
    }
    return logs;
}

double Profiler::GetSampleTime(StringView name) {
    double time = 0;
    // In Normal and Unit a name can have rows under several parents; their times are added. Rows
    // that Collect left out count as nothing.
    for (const Row& row : rows) {
        time += row.name == name ? row.time : 0;
    }
    return time;
}

void Profiler::Draw(Graphics& g, float x, float y, float width, float height) {
    constexpr StringView Names[] = {u"Normal", u"Unit", u"Flat"};
    constexpr int32_t Pink = int32_t(0xFFFF80FF), Held = int32_t(0xFFE6E6E6);
    constexpr int32_t Outermost[] = {Graphics::AQUA, Graphics::YELLOW};
    // The profiler's own drawing isn't the game's.
    const bool running = std::exchange(enabled_, false);
    Finally drawn([&] { enabled_ = running; });

    // A row takes 10 units, 9 for the text and 1 for the gap, and the title takes one row more.
    // With 19 rows in a height of 400 and a screen scale of 300 percent, min(400 / 200, 3) gives
    // 2: text of 18 and a gap of 2.
    const float scale = std::min(height / float(rows.size() * 10 + 10), Stage::GetScreenScale() / 100);
    const float size = std::trunc(scale * 9), gap = std::trunc(scale), half = std::trunc(gap / 2);
    g.FillRect(x, y, width, height, Graphics::GetColorOfRGB(0, 0, 0, 128));
    g.PushFont(int32_t(size));
    auto write = [&](int32_t color, StringView text, float atX, float atY,
                     int32_t anchor = Graphics::ANCHOR_LEFT) {
        g.SetColor(color);
        g.DrawString(text, atX, atY, anchor | Graphics::ANCHOR_TOP);
    };
    write(Pink, Text(Names[size_t(mode_)], running ? u"" : u" [stop]"), x + 10, y + 1);
    write(Graphics::WHITE, Text(JRuntime::FreeMemory() / 1024, u'/', JRuntime::TotalMemory() / 1024, u" kb"),
          x + width, y + 1, Graphics::ANCHOR_RIGHT);

    const std::vector<std::array<String, 5>> logs = Logs();
    float widest = 0;
    for (const auto& log : logs) {
        widest = std::max(widest, g.StringWidthF(log[1]));
    }
    const float times = x + std::min(widest, width - 30 - g.StringWidthF(u"000.00 ms")) + 30;
    for (size_t i = 0; i < rows.size(); i++) {
        const float top = y + 1 + (size + gap) * float(i + 1);
        if (i % 2 == 0) {
            g.FillRect(x, top - half, width, size + half * 2, Graphics::GetColorOfRGB(0, 0, 0, 64));
        }
        // Outermost has no entry for Flat, so the mode is tested before it serves as the index.
        const int32_t color = rows[i].depth == 0 && mode_ != Modes::Flat ? Outermost[size_t(mode_)]
                              : running                                  ? Graphics::WHITE
                                                                         : Held;
        write(color, logs[i][1], x + 10, top);
        write(color, logs[i][2], times, top);
    }
    g.PopFont();
}

} // namespace pelta
