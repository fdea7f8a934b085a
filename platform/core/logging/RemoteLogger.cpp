/*
 * Hooks into the log output so that each written message also becomes an entry in an outbox, which
 * a regular upload sends at the configured interval. The entries share one head, built once from
 * the identity and the session, so that they can gather in the same letters.
 */
#include "platform/core/logging/RemoteLogger.h"

#include "platform/core/logging/LogOutput.h"
#include "platform/core/networking/PlatformServiceHosts.h"

namespace Vuderaz::Platform {

using Engine::Json;

RemoteLogger::RemoteLogger(RemoteLoggerOptions options, const PlatformIdentity& identity, LogOutput& output,
                           FilePersistency file, PlatformApplicationEvents& events,
                           IPlatformNetworking& networking)
    : output(output),
      outbox(std::move(file), networking,
             {PlatformServiceHosts::RemoteLoggingHost, "POST /v1/flush", /*entries=*/"messages"}),
      upload(
          events, [interval = options.logUploadInterval] { return interval; }, [this] { outbox.Send(); }) {
    // The service has places for facts about the device that nobody ever told it.
    const Json head{{"device_id", nullptr},
                    {"device_model", nullptr},
                    {"os_version", nullptr},
                    {"locale", nullptr},
                    {"timezone", nullptr},
                    {"is_smart", false},
                    {"sdk_version", nullptr},
                    {"project_id", identity.gameTokenId},
                    {"project_name", identity.bundleId},
                    {"project_version", identity.gameVersion},
                    {"session_id", output.SessionId()}};
    // The callback keeps a bare pointer to this object, so Dispose has to clear it before the
    // object goes.
    output.written = [this, head](const LogMessage& message) {
        Json entry = Json::object();
        AddMessage(entry, message, LogNames::Remote);
        outbox.Add(head, std::move(entry));
        // The game may not get much further.
        if (message.level <= PlatformLogLevel::Error) outbox.Save();
    };
}

void RemoteLogger::Dispose() {
    // Unhooked first, so that no message is added after the upload has stopped and the outbox was
    // saved.
    output.written = nullptr;
    upload.Dispose();
    outbox.Save();
}

}  // namespace Vuderaz::Platform
