#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/core/events/RegularUpload.h"
#include "platform/core/networking/ServiceClient.h"

namespace Vuderaz::Platform::Analytics {

// Brings events to the platform's collector, in batches every few seconds.
class EventUploader {
public:
    // Whether events may leave the device now, have to wait, or never may.
    enum class Permission { Granted, Pending, Denied };

    EventUploader(std::string appId, IPlatformNetworking& networking, PlatformApplicationEvents& events,
                  std::function<Permission()> permission);
    void Dispose();

    void Add(const std::string& eventId, const TextMap& parameters, bool oneTime);
    // Goes with all that is added from now on.
    void SetHeader(const std::string& key, const std::string& value);
    void Flush();

private:
    void BeginBatch();

    std::string appId;
    ServiceClient collector;
    std::function<Permission()> permission;
    TextMap headers;
    // Each batch has the headers of its time.
    std::vector<Engine::Json> batches;
    std::size_t count = 0;
    RegularUpload upload;
};

}  // namespace Vuderaz::Platform::Analytics
