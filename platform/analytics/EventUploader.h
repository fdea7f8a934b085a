#pragma once

#include <functional>
#include <string>

#include "platform/core/events/RegularUpload.h"
#include "platform/core/networking/Outbox.h"

namespace Vuderaz::Platform::Analytics {

// Brings events to the platform's collector, every few seconds, as far as the player lets it.
class EventUploader {
public:
    // Whether events may leave the device now, have to wait, or never may.
    enum class Permission { Granted, Pending, Denied };

    EventUploader(const std::string& appId, FilePersistency file, IPlatformNetworking& networking,
                  PlatformApplicationEvents& events, std::function<Permission()> permission);
    void Dispose();

    void Add(const std::string& eventId, const TextMap& parameters, bool oneTime);
    // Goes with all that is added from now on.
    void SetHeader(const std::string& key, const std::string& value) { head["headers"][key] = value; }
    void Flush() { outbox.Send(); }
    // The game may end now.
    void Save() { outbox.Save(); }
    // What hasn't left yet never will.
    void Forget() { outbox.Clear(); }

private:
    Engine::Json head;
    std::function<Permission()> permission;
    Outbox outbox;
    RegularUpload upload;
};

}  // namespace Vuderaz::Platform::Analytics
