#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/FilePersistency.h"
#include "platform/core/networking/ServiceClient.h"

namespace Vuderaz::Platform {

// What one of the platform's collectors is told, in letters of many entries. Each stands in a file until it
// has arrived, also over the end of the game. One whose answer was lost leaves again under its name, and the
// collector takes it once.
class Outbox {
public:
    struct Address {
        std::string_view host, route;
        // The letter's member that lists the entries, and how many it takes.
        const char* entries;
        std::size_t mostEntries = 200;
        // Where the list stands that is cut in two when a letter is larger than the collector takes.
        std::string divided = '/' + std::string(entries);
    };

    // Asked before each letter leaves.
    using Permission = std::function<bool()>;

    Outbox(
        FilePersistency file, IPlatformNetworking& networking, Address address,
        Permission mayLeave = [] { return true; });

    // A game that never meets its servers must not fill the memory.
    bool IsFull() const;
    // Goes with others under the same head: the letter's other members. Where there is no room, the oldest
    // letter makes it.
    void Add(const Engine::Json& head, Engine::Json entry);
    // Brings what can be brought now. The rest waits for the next time.
    void Send();
    // The game may end now.
    void Save();
    // Nobody may have it. What is on its way doesn't leave a second time.
    void Clear();

private:
    // Whether the last one takes another entry under this head.
    bool IsOpen(const Engine::Json& head) const;
    Engine::Task<> Deliver();
    // None where there is nothing to cut.
    std::vector<Engine::Json> HalvesOf(const Engine::Json& letter) const;

    FilePersistency file;
    ServiceClient collector;
    Address address;
    Permission mayLeave;
    // The first may be on its way. Whatever has left once has an id, and stays as it is.
    std::vector<Engine::Json> letters;
    bool isDelivering = false, isSaved = true;
};

}  // namespace Vuderaz::Platform
