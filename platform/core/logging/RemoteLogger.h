#pragma once

#include "platform/core/PlatformIdentity.h"
#include "platform/core/events/RegularUpload.h"
#include "platform/core/logging/PlatformLoggerOptions.h"
#include "platform/core/networking/Outbox.h"

namespace Vuderaz::Platform {

class LogOutput;

// Gathers what is logged and sends it off in batches to the platform's own service. What a run logs last
// arrives with the next one.
class RemoteLogger {
public:
    RemoteLogger(RemoteLoggerOptions options, const PlatformIdentity& identity, LogOutput& output,
                 FilePersistency file, PlatformApplicationEvents& events, IPlatformNetworking& networking);
    void Dispose();

private:
    LogOutput& output;
    Outbox outbox;
    RegularUpload upload;
};

}  // namespace Vuderaz::Platform
