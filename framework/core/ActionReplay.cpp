#include "framework/core/ActionReplay.h"

#include "framework/core/Config.h"
#include "framework/core/Device.h"
#include "framework/core/PeltaException.h"
#include "framework/core/StreamUtil.h"
#include "platform/engine/Error.h"
#include "platform/engine/Files.h"
#include "platform/engine/Folders.h"
#include "platform/engine/Input.h"
#include "platform/engine/Preferences.h"
#include "platform/engine/Resources.h"

namespace pelta {
namespace fs = std::filesystem;
namespace {

using platform::Preferences;

constexpr std::string_view RECORD = "DEVCMD_REPLAY_RECORD", PLAY = "DEVCMD_REPLAY_PLAY",
                           CAPTURE = "DEVCMD_REPLAY_CAPTURE";

// A recording, with the highest byte of each number first:
//
//   int32 version (1), int32 count of steps, the steps
//   int32 count of saves; for each its name and its content, both after their length
//
// The older layout has only the count of its steps, which is at least 11, and the steps.
constexpr int32_t VERSION = 1, VERSIONS = 11;

enum class Layout { Old, WithoutCapture, Current };

// The fields of a step in their order.
template <class Record, class Field> void ForEachField(Record& step, Layout layout, Field field) {
    std::ranges::for_each(step.scrollDelta_, field);
    std::ranges::for_each(step.position_, field);
    if (layout != Layout::Old) {
        field(step.wheel_);
    }
    if (layout == Layout::Current) {
        field(step.capture_);
    }
    for (size_t button = 0; button < (layout == Layout::Old ? 1 : step.button_.size()); button++) {
        field(step.button_[button]);
        field(step.buttonDown_[button]);
        field(step.buttonUp_[button]);
    }
}

std::deque<ActionReplay::Record> ReadSteps(InputStream& stream, int32_t count, Layout layout) {
    std::deque<ActionReplay::Record> steps;
    for (; count > 0; count--) {
        ForEachField(steps.emplace_back(), layout, [&](auto& value) {
            value = StreamUtil::ReadObject<std::remove_reference_t<decltype(value)>>(stream);
        });
    }
    return steps;
}

using Saves = std::map<std::string, Bytes>;

bool IsPlainName(const std::string& name) {
    return !name.empty() && !name.starts_with('.') &&
           name.find_first_of(std::string_view("/\\\0", 3)) == name.npos;
}

Saves ReadSaves(InputStream& stream) {
    Saves saves;
    for (int32_t count = StreamUtil::ReadInt(stream); count > 0; count--) {
        const String name = StreamUtil::ReadString(stream).value_or(u"");
        if (!IsPlainName(ToUtf8(name))) {
            throw IllegalFileException(Text(u"A save can't be called so: ", name));
        }
        saves.insert_or_assign(ToUtf8(name), StreamUtil::ReadBlock(stream).value_or(Bytes()));
    }
    return saves;
}

Saves SavesIn(const fs::path& folder) {
    Saves saves;
    for (const fs::path& name : platform::FilesBelow(folder)) {
        if (IsPlainName(name)) { // one that begins with a dot isn't whole yet
            saves.emplace(name, platform::ReadWholeFile(folder / name).value_or(Bytes()));
        }
    }
    return saves;
}

// A replay's saves lie in a folder with this file, which tells them from the player's own. They are made
// whole beside these; then the player's folder moves away, and the other one takes its place:
//
//   rs                 the player's saves; during a replay, the replay's
//   rs_before_replay   the player's saves during a replay
//   rs_in_replay       the replay's saves, before and after it
//
// Whenever a kill comes, on the way there or back, the folders that it leaves tell what is still to be done.
// "rs_before_replay" alone says nothing: then the player's saves are in their place.
constexpr std::string_view MARK = ".replay";

fs::path KeptSaves() {
    return ActionReplay::GetRecordFolder() += "_before_replay";
}
fs::path ReplaySaves() {
    return ActionReplay::GetRecordFolder() += "_in_replay";
}
bool IsReplays(const fs::path& folder) {
    return platform::FileExists(folder / MARK);
}

fs::path ReplayFolder() {
    return platform::DevicePath("Assets/Resources/Replay");
}

// The recording that the preference names.
std::optional<fs::path> ReplayFile() {
    const std::string name = Preferences::GetString(PLAY);
    const auto file = name.empty() ? std::nullopt : platform::PathInside(ReplayFolder(), name + ".bin");
    return file && platform::FileExists(*file) ? file : std::nullopt;
}

bool IsOn(std::string_view preference) {
    return Preferences::GetString(preference) == "on";
}

} // namespace

// A player's saves aren't held back because of a forgotten preference.
ActionReplay::Modes ActionReplay::Mode() {
    return !Config::ENGINE_EDITOR ? Modes::None
           : IsOn(RECORD)         ? Modes::Record
           : CheckReplayFile()    ? Modes::Play
                                  : Modes::None;
}

bool ActionReplay::CheckReplayFile() {
    return ReplayFile().has_value();
}

void ActionReplay::Init() {
    Restore();
    mode_ = reserveMode_ = Modes::None;
    start_ = oldVersion_ = false;
    records_.clear();
    replay_.clear();
    if (Mode() == Modes::None) {
        return;
    }
    Config::SHOW_DEBUG = Config::SHOW_FPS = Config::SHOW_MEM = Config::DEBUG = false;
    if (const auto file = ReplayFile()) {
        Load(platform::ReadWholeFile(*file).value());
        reserveMode_ = Modes::Play;
    }
    if (IsOn(RECORD)) { // begins with the saves of the file, if there is one
        reserveMode_ = Modes::Record;
        if (!oldVersion_) {
            replay_.clear();
        }
    }
    captureEnable_ = IsOn(CAPTURE);
    if (oldVersion_) {
        oldReplay_ = std::exchange(replay_, {});
    }
}

void ActionReplay::Start(StringView form) {
    if (oldReplay_ && form.find(u"Boot") == form.npos && form.find(u"Title") == form.npos) {
        replay_ = *std::exchange(oldReplay_, std::nullopt);
    }
    if (!std::exchange(start_, true)) {
        mode_ = reserveMode_;
    }
}

void ActionReplay::Finish() {
    platform::Input::LeadMouse(std::nullopt);
    if (mode_ != Modes::Record) {
        Restore();
        return;
    }
    constexpr int32_t YesNo = 3, Yes = 4;
    const Bytes recording = Save();
    Restore();
    platform::ReplaceFile(ReplayFolder() / "default.bin", recording);
    Preferences::DeleteKey(RECORD);
    Preferences::Save();
    if (Device::ShowDialog(YesNo, u"ﾒｯｾｰｼﾞ", u"リプレイが記録されました。\nフォルダを開きますか？",
                           std::nullopt) == Yes) {
        platform::OpenFolder(ReplayFolder());
    }
}

// While a file of the older layout is played, recording turns it into a current one.
void ActionReplay::Push(bool capture) {
    if (oldVersion_ && !replay_.empty()) {
        records_.push_back(replay_.front());
        return;
    }
    const platform::Mouse mouse = platform::Input::RealMouse();
    records_.push_back(
        {{0, mouse.wheel}, {mouse.x, mouse.y, 0}, mouse.held, mouse.down, mouse.up, mouse.wheel, capture});
}

std::optional<ActionReplay::Record> ActionReplay::Pop() {
    if (replay_.empty()) {
        return std::nullopt;
    }
    const Record next = replay_.front();
    replay_.pop_front();
    return next;
}

void ActionReplay::Load(std::span<const uint8_t> data) {
    ByteArrayInputStream stream(data);
    const int32_t version = StreamUtil::ReadInt(stream);
    if (version >= VERSIONS) {
        replay_ = ReadSteps(stream, version, Layout::Old);
        oldVersion_ = true;
        return;
    }
    auto steps = ReadSteps(stream, StreamUtil::ReadInt(stream),
                           version < VERSION ? Layout::WithoutCapture : Layout::Current);
    const Saves saves = ReadSaves(stream);
    replay_ = std::move(steps);
    oldVersion_ = false;

    Restore();
    const fs::path folder = GetRecordFolder(), prepared = ReplaySaves();
    platform::RemovePath(prepared / "");
    platform::ReplaceFile(prepared / MARK, {});
    for (const auto& [name, content] : saves) {
        platform::ReplaceFile(prepared / name, content);
    }
    platform::MakeFolder(folder);
    platform::MoveFile(folder, KeptSaves());
    platform::MoveFile(prepared, folder);
}

Bytes ActionReplay::Save() {
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, VERSION);
    StreamUtil::WriteInt(stream, int32_t(records_.size()));
    for (const Record& step : records_) {
        ForEachField(step, Layout::Current,
                     [&](const auto& value) { StreamUtil::WriteObject(stream, value); });
    }
    const Saves saves = SavesIn(GetRecordFolder());
    StreamUtil::WriteInt(stream, int32_t(saves.size()));
    for (const auto& [name, content] : saves) {
        StreamUtil::WriteString(stream, ToUtf16(name));
        StreamUtil::WriteBlock(stream, content);
    }
    return stream.ToByteArray();
}

void ActionReplay::Restore() {
    const fs::path folder = GetRecordFolder(), replays = ReplaySaves();
    bool inPlace = false;
    try {
        inPlace = IsReplays(folder);
        if (!inPlace && !IsReplays(replays)) {
            return;
        }
    } catch (const platform::AccessError&) {
        return; // the player is told when the saves themselves are read
    }
    if (platform::FolderExists(KeptSaves())) {
        if (inPlace) {
            platform::MoveFile(folder, replays);
        }
        if (!platform::FolderExists(folder)) {
            platform::MoveFile(KeptSaves(), folder);
        }
    } else if (inPlace) {
        platform::RemovePath(folder / MARK); // somebody has taken the others away: these are the player's now
    }
    platform::RemovePath(replays / "");
}

} // namespace pelta
