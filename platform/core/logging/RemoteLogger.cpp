#include "platform/core/logging/RemoteLogger.h"

#include <utility>

#include "platform/core/logging/LogOutput.h"
#include "platform/core/networking/IPlatformNetworking.h"
#include "platform/core/networking/PlatformServiceHosts.h"

namespace Vuderaz::Platform {

using Engine::Json;

RemoteLogger::RemoteLogger(RemoteLoggerOptions options, const PlatformIdentity& identity, LogOutput& output,
                           PlatformApplicationEvents& events, IPlatformNetworking& networking)
    : identity(identity),
      output(output),
      networking(networking),
      upload(
          events, [interval = options.logUploadInterval] { return interval; }, [this] { Flush(); }) {
    output.written = [this](const LogMessage& message) { messages.push_back(message); };
}

void RemoteLogger::Dispose() {
    output.written = nullptr;
    upload.Dispose();
}

void RemoteLogger::Flush() {
    if (messages.empty()) return;
    // The service has places for facts about the device that nobody ever told it.
    Json body{{"device_id", nullptr},
              {"device_model", nullptr},
              {"os_version", nullptr},
              {"locale", nullptr},
              {"timezone", nullptr},
              {"is_smart", false},
              {"sdk_version", nullptr},
              {"project_id", identity.gameTokenId},
              {"project_name", identity.bundleId},
              {"project_version", identity.gameVersion},
              {"session_id", output.SessionId()},
              {"messages", Json::array()}};
    for (const LogMessage& message : std::exchange(messages, {})) {
        AddMessage(body["messages"].emplace_back(Json::object()), message, LogNames::Remote);
    }
    const std::string host(PlatformServiceHosts::RemoteLoggingHost);
    networking.SendRequest<Json>({HTTPMethod::Post, "https://" + host + "/v1/flush", ToJson(body)}, {});
}

}  // namespace Vuderaz::Platform
