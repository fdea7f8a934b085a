#pragma once

#include <memory>
#include <vector>

#include "platform/core/PlatformIdentity.h"
#include "platform/core/events/RegularUpload.h"
#include "platform/core/logging/LogMessage.h"
#include "platform/core/logging/PlatformLoggerOptions.h"

namespace Vuderaz::Platform {

class IPlatformNetworking;
class LogOutput;

// Gathers what is logged and sends it off in batches to the platform's own service. What doesn't arrive is
// lost.
class RemoteLogger {
public:
    RemoteLogger(RemoteLoggerOptions options, const PlatformIdentity& identity, LogOutput& output,
                 PlatformApplicationEvents& events, IPlatformNetworking& networking);
    void Dispose();

private:
    void Flush();

    const PlatformIdentity& identity;
    LogOutput& output;
    IPlatformNetworking& networking;
    std::vector<LogMessage> messages;
    RegularUpload upload;
};

}  // namespace Vuderaz::Platform
