#pragma once

#include <string>

namespace Engine {

// What a scene wants to see in the log.
struct DebugSettings {
    bool LogsEnabled = true;
    bool WarningsEnabled = true;
    bool ErrorsEnabled = true;
};

// The game's own lines in the log, each kind of which can be switched off. Promised to other programs.
class Debugger {
public:
    static void Log(const std::string& logText);
    static void LogBoardUpdate(const std::string& logText);
    static void LogWarning(const std::string& logText);
    static void LogError(const std::string& logText);
    // A tween took another one's place.
    static void TweenOverwriteWarning(const std::string& logText);

    static void SetDebugSettings(const DebugSettings& settings);

    static inline bool shouldLog = true;
    static inline bool shouldWarn = true;
    static inline bool shouldError = true;
    static inline bool shouldLogBoard = false;
    static inline bool escalateTweenWarnings = false;
};

}  // namespace Engine
