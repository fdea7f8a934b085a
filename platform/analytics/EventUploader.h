#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/core/FilePersistency.h"
#include "platform/core/events/RegularUpload.h"
#include "platform/core/networking/ServiceClient.h"

namespace Vuderaz::Platform::Analytics {

// Brings events to the platform's collector, in batches every few seconds. What hasn't arrived is kept until
// it has, also over the end of the game.
class EventUploader {
public:
    // Whether events may leave the device now, have to wait, or never may.
    enum class Permission { Granted, Pending, Denied };

    EventUploader(std::string appId, FilePersistency file, IPlatformNetworking& networking,
                  PlatformApplicationEvents& events, std::function<Permission()> permission);
    void Dispose();

    void Add(const std::string& eventId, const TextMap& parameters, bool oneTime);
    // Goes with all that is added from now on.
    void SetHeader(const std::string& key, const std::string& value) { headers.Set(key, value); }
    void Flush();
    // The game may end now.
    void Save() const;

private:
    struct Batch {
        std::string app_id;
        TextMap headers;
        std::vector<Engine::Json> events;

        static auto Fields() { return Engine::Members<&Batch::app_id, &Batch::headers, &Batch::events>(); }
    };

    Engine::Task<> Send();
    std::size_t Count() const;

    std::string appId;
    FilePersistency file;
    ServiceClient collector;
    std::function<Permission()> permission;
    TextMap headers;
    // Each has the headers of its time. While they are sent, the first one is on its way.
    std::vector<Batch> batches;
    bool isSending = false;
    RegularUpload upload;
};

}  // namespace Vuderaz::Platform::Analytics
