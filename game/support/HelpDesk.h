#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/state/Stored.h"
#include "game/support/HelpCenter.h"
#include "game/support/TicketScreen.h"
#include "platform/core/networking/ServiceClient.h"

namespace Rivoze::Support {

// The help desk's own windows, above all else and in every scene: a help centre, and a form for tickets.
// Whoever starts it hears what happens there.
class HelpDesk : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&HelpDesk::centerLooks, &HelpDesk::ticketLooks>(); }

    // By which it knows the game, and where it is.
    std::string appId, clientId, address;
    // Whether it remembers who wrote, until they have it forgotten.
    bool remembersIdentity = true;

    // Ends in the next frame, one way or the other.
    void Start(Vuderaz::Platform::IPlatformNetworking& networking);
    Engine::Event<> started;
    Engine::Event<const std::string&> startFailed;
    Engine::Event<> destroyed;

    // Made when somebody wants them first.
    HelpCenter& Center();
    TicketScreen& Tickets();
    void OpenTicket(std::vector<std::string> tags);
    // Somebody reads or writes there.
    bool IsOpen() const;
    // Closes the upper window, or leads back within it.
    void Back();
    // Whether it is open now.
    Engine::Event<bool> centerChanged, ticketsChanged;

    Engine::Event<> submissionStarted, submitted;
    Engine::Event<const std::string&> submissionFailed;

    // Stored under this, "fail" and "never" decide about the next start.
    static constexpr const char* nextStart = "Device.HelpDeskStart";

    void WhenDestroyed() override { destroyed(); }

private:
    Engine::Task<> Submit(Ticket ticket);
    // A name without an address, or the other way round, helps nobody.
    void Remember(const Ticket& ticket);
    void ResetIdentity();

    Engine::Template<HelpCenter> centerLooks;
    Engine::Template<TicketScreen> ticketLooks;
    Engine::Handle<HelpCenter> center;
    Engine::Handle<TicketScreen> ticket;
    std::optional<Vuderaz::Platform::ServiceClient> service;
    Game::Stored<std::string> userName{"Device.HelpDeskName"}, userEmail{"Device.HelpDeskEmail"};
    Game::Stored<std::string> unsent{"unsentLetter"};
    bool isUnsentShown = false;  // what an earlier run has left of it
};

}  // namespace Rivoze::Support
