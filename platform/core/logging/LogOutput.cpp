/*
 * Stamps log messages, turns them into JSON and hands them to a local writer and, if there is one,
 * a remote logger. Take accepts messages from any thread but has them written on the main one;
 * TakeLast writes immediately on the caller's thread, and only locally. AddMessage fills in the
 * message's own fields, under either of two sets of names.
 */
#include "platform/core/logging/LogOutput.h"

#include <array>
#include <nlohmann/json.hpp>

#include "engine/core/Clock.h"
#include "engine/core/DateText.h"
#include "engine/core/Journal.h"
#include "engine/core/Uuid.h"

namespace Vuderaz::Platform {
namespace {

using Engine::Json;

// Suppress is -1, so the index is the level plus one: Warn is 2 and finds "WARN" at 3.
constexpr std::array levelNames{"SUPPRESS", "FATAL", "ERROR", "WARN", "INFO", "DEBUG", "TRACE"};

// The place of a member in both lists is the same.
constexpr std::array localNames{"ClientTimestamp", "Level",        "Filename",   "LineNumber", "FunctionName",
                                "Metadata",        "ErrorMessage", "StackTrace", "Message"};
// Needs as many names as localNames, since AddMessage picks between the two in one expression and
// so needs one array type.
constexpr std::array remoteNames{"client_timestamp", "level",         "filename",
                                 "line_number",      "function_name", "metadata",
                                 "error_message",    "stack_trace",   "message"};

Json AsJson(const std::shared_ptr<const LogFields>& fields) {
    Json json = Json::object();
    if (!fields) return json;
    for (const auto& [key, value] : *fields) {
        // Each value keeps its kind in JSON: a flag, a number or a text.
        std::visit([&, &key = key](const auto& plain) { json[key] = plain; }, value);
    }
    return json;
}

// "Task<> PlatformNetworking::Carry(PlatformRequest)" is Carry.
std::string_view NameOfFunction(std::string_view signature) {
    signature = signature.substr(0, signature.find('('));
    // Looks for the last colon or space, whichever comes later. For a bare "main" npos + 1 is 0,
    // and the whole name stays.
    return signature.substr(signature.find_last_of(": ") + 1);
}

void WriteToJournal(PlatformLogLevel level, const std::string& text) {
    // Checked first, because -1 would pass for an error below. Only the journal drops such
    // messages; a remote logger still gets them.
    if (level == PlatformLogLevel::Suppress) return;
    const bool isError = level <= PlatformLogLevel::Error;
    Engine::Journal::Instance().Write(isError ? Engine::Journal::Kind::Error : Engine::Journal::Kind::Log,
                                      text);
}

// The same for all platforms that a run of the game builds.
const std::string& SessionOfThisRun() {
    static const std::string id = Engine::NewUuid();
    return id;
}

}  // namespace

LogOutput::LogOutput(std::shared_ptr<const PlatformIdentity> identity, const PlatformLoggerOptions& options)
    : written(options.remoteLogger),
      identity(std::move(identity)),
      isHumanReadable(options.enableHumanReadableOutput),
      write(options.localLogger ? options.localLogger : WriteToJournal),
      sessionId(options.sessionId.empty() ? SessionOfThisRun() : options.sessionId) {}

void LogOutput::Take(LogMessage message) {
    if (main.IsHere()) return Write(std::move(message));
    // The captured pointer keeps this object alive until the main thread gets to the message. It
    // requires that a shared_ptr owns the object.
    main.Post([self = shared_from_this(), message = std::move(message)] { self->Write(message); });
}

void LogOutput::Write(LogMessage message) {
    // The time of writing, so a message from another thread bears the moment the main thread took
    // it up.
    message.clientTimestamp = Engine::Clock::Current().UtcNow();
    write(message.level, Format(message));
    if (written) written(message);
}

void LogOutput::TakeLast(LogMessage message) {
    // Only the main thread has the game's clock.
    message.clientTimestamp = Engine::DateTime::FromUnix(
        std::chrono::duration_cast<Engine::TimeSpan>(std::chrono::system_clock::now().time_since_epoch()));
    write(message.level, Format(message));
}

std::string LogOutput::Format(const LogMessage& message) const {
    // Read anew for each message, so a changed account shows from the next one on.
    Json json{{"ProjectID", identity->gameTokenId},
              {"BundleID", identity->bundleId},
              {"ProjectVersion", identity->gameVersion},
              {"PlayerID", identity->accountId},
              {"SessionID", sessionId}};
    AddMessage(json, message, LogNames::Local);
    if (!isHumanReadable) return Engine::WriteJson(json);
    return message.message + '\n' + Engine::WriteJson(json, 2);
}

void AddMessage(Json& json, const LogMessage& message, LogNames names) {
    const auto& name = names == LogNames::Local ? localNames : remoteNames;
    json[name[0]] = Engine::ToIsoText(message.clientTimestamp);
    json[name[1]] = levelNames[static_cast<std::size_t>(message.level) + 1];
    json[name[2]] = message.place.file_name();
    json[name[3]] = message.place.line();
    json[name[4]] = NameOfFunction(message.place.function_name());
    json[name[5]] = AsJson(message.metadata);
    // Without a cause the key stays, with null, so that each message has the same keys.
    json[name[6]] = message.cause ? Json(message.cause->what()) : Json();
    json[name[7]] = nullptr;
    json[name[8]] = message.message;
}

}  // namespace Vuderaz::Platform
