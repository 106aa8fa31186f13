/*
 * Sends log texts to stderr, to one listener and to the preferences, and collects drawing
 * statistics. Errors go to stderr and the listener, other texts pass through Print. The draw call
 * and mesh logs live in shared containers: a Start call empties one and raises its flag, Add calls
 * fill it, and the End call lowers the flag and hands out the container itself.
 */
#include "framework/core/Log.h"

#include <cstdio>

#include "framework/core/ClassName.h"
#include "framework/core/Config.h"
#include "framework/core/Exception.h"
#include "framework/core/UiThread.h"
#include "platform/engine/Preferences.h"

namespace pelta {
namespace {

constexpr char PREF_LOG[] = "@PREF_LOG";

std::map<String, int32_t, std::less<>> drawCallLog;
std::vector<Log::MeshLog> meshLog;

// Removes the ending in place, if it is there, and tells whether it was.
bool CutEnd(String& name, StringView end) {
    bool has = name.ends_with(end);
    name.resize(name.size() - (has ? end.size() : 0));
    return has;
}

} // namespace

void Log::DebugLog(StringView text) {
    std::string line = ToUtf8(text) + "\n";
    std::fwrite(line.data(), 1, line.size(), stderr);
}

void Log::Print(StringView text) {
    if (Config::PRINT) {
        DebugLog(text);
    }
}

String Log::Info(StringView text) {
    Print(text);
    return String(text);
}

String Log::Info(StringView text, const std::exception& error) {
    String all = Text(GetThrowableName(error), u":", text);
    Print(all);
    Print(ErrorText(error));
    return all;
}

String Log::Info(const std::exception& error) {
    Print(ErrorText(error));
    return String();
}

void Log::Tell(const String& text) {
    // The pointer is read once, so that a change of listener between the test and the call can't
    // leave a null here.
    if (LogListener* listener = listener_) {
        listener->OnRecvLog(text);
    }
}

String Log::Error(StringView text) {
    DebugLog(text);
    Tell(String(text));
    return String(text);
}

String Log::Error(StringView text, const std::exception& error) {
    String all = Text(GetThrowableName(error), u":", text);
    // The printed text has the details of the error too, while the listener and the caller get
    // only the heading.
    DebugLog(Text(all, u"\n", ErrorText(error)));
    Tell(all);
    return all;
}

String Log::Error(const std::exception& error) {
    DebugLog(ErrorText(error));
    Tell(ErrorText(error));
    return String();
}

String Log::GetThrowableName(const std::exception& error) {
    String name = ClassName(error);
    // The order matters: "ParseErrorException" loses both endings, but "ParseExceptionError" only
    // the last.
    CutEnd(name, u"Exception");
    CutEnd(name, u"Error");
    return name;
}

void Log::Write(StringView text) {
    // The lambda owns a UTF-8 copy, so it doesn't depend on how long the caller's text lives. New
    // lines are added by reading the whole stored text and writing it back longer.
    UiThread::Run([line = ToUtf8(text)] {
        platform::Preferences::SetString(PREF_LOG, platform::Preferences::GetString(PREF_LOG) + line + "\n");
        platform::Preferences::Save();
    });
    Info(text);
}

String Log::Read() {
    return ToUtf16(platform::Preferences::GetString(PREF_LOG));
}

void Log::Delete() {
    platform::Preferences::DeleteKey(PREF_LOG);
    platform::Preferences::Save();
}

void Log::StartLogDrawCall() {
    drawCallLog.clear();
    IsLoggingDrawCall = true;
}

void Log::AddLogDrawCall(StringView name, int32_t count) {
    // Counts under one name add up: 3 and then 2 give 5. A new name starts at 0.
    drawCallLog[name.empty() ? String(u"unknown") : String(name)] += count;
}

void Log::AddLogDrawCall(StringView shader, StringView picture, int32_t count) {
    AddLogDrawCall(Text(shader, picture.empty() ? u"" : u" : ", picture), count);
}

const std::map<String, int32_t, std::less<>>& Log::EndLogDrawCall() {
    IsLoggingDrawCall = false;
    return drawCallLog;
}

void Log::StartLogMesh() {
    meshLog.clear();
    IsLoggingMesh = true;
}

void Log::AddLogMesh(StringView image, float x, float y, float z) {
    meshLog.push_back({image.empty() ? String(u"unknown") : String(image), x, y, z});
}

// The caller gets the shared list, not a copy; the next StartLogMesh empties it.
std::vector<Log::MeshLog>& Log::EndLogMesh() {
    IsLoggingMesh = false;
    return meshLog;
}

} // namespace pelta
