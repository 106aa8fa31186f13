#pragma once

#include <atomic>
#include <map>

#include "framework/core/Text.h"

namespace pelta {

// Receives the texts of errors, whether they are printed or not, on the thread that had them.
class LogListener {
public:
    virtual ~LogListener() = default;
    virtual void OnRecvLog(const String& log) = 0;
};

// The debug log. Errors are always printed, the rest only while Config::PRINT is on; what it answers is the
// text with the error's short name before it.
class Log {
public:
    static void DebugLog(StringView text); // always prints
    static void Print(StringView text);
    static String Info(StringView text);
    static String Info(StringView text, const std::exception& error);
    static String Info(const std::exception& error);
    static String Error(StringView text);
    static String Error(StringView text, const std::exception& error);
    static String Error(const std::exception& error);
    static void SetListener(LogListener* listener) { listener_ = listener; }
    // The class's name without "Exception" and "Error": "NotPermit".
    static String GetThrowableName(const std::exception& error);

    // Lines that outlive the process, in the preference "@PREF_LOG".
    static void Write(StringView text);
    static String Read();
    static void Delete();

    // What is drawn, for the report at the end of a frame. The drawing code asks the flags first.
    static inline bool IsLoggingDrawCall = false;
    static inline bool IsLoggingMesh = false;
    struct MeshLog {
        String Image;
        float X, Y, Z;
    };
    static void StartLogDrawCall();
    static void AddLogDrawCall(StringView name, int32_t count);
    static void AddLogDrawCall(StringView shader, StringView picture, int32_t count); // without one: empty
    static const std::map<String, int32_t, std::less<>>& EndLogDrawCall();
    static void StartLogMesh();
    static void AddLogMesh(StringView image, float x, float y, float z);
    static std::vector<MeshLog>& EndLogMesh();

private:
    static void Tell(const String& text);

    static inline std::atomic<LogListener*> listener_ = nullptr;
};

} // namespace pelta
