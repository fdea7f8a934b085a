#include "engine/core/Debugger.h"

#include "engine/core/Journal.h"

namespace Engine {

void Debugger::Log(const std::string& logText) {
    if (shouldLog) Engine::Log(logText);
}

void Debugger::LogBoardUpdate(const std::string& logText) {
    if (shouldLogBoard) Engine::Log(logText);
}

void Debugger::LogWarning(const std::string& logText) {
    if (shouldWarn) Engine::LogWarning(logText);
}

void Debugger::LogError(const std::string& logText) {
    if (shouldError) Engine::LogError(logText);
}

void Debugger::TweenOverwriteWarning(const std::string& logText) {
    escalateTweenWarnings ? Engine::LogError(logText) : Engine::LogWarning(logText);
}

void Debugger::SetDebugSettings(const DebugSettings& settings) {
    shouldLog = settings.LogsEnabled;
    shouldWarn = settings.WarningsEnabled;
    shouldError = settings.ErrorsEnabled;
}

}  // namespace Engine
