#pragma once

#include <string>
#include <vector>

#include "engine/data/Members.h"
#include "game/support/TicketForms.h"

namespace Rivoze::Support {

// Where the help desk is, and by which names it knows the game: "configuration/CustomerSupportConfiguration".
struct SupportConfiguration {
    // Lets reports in. Never part of the game: its servers tell it at the start.
    std::string reportsApiKey;

    std::string appId, clientId;
    // The help desk's own part of its address.
    std::string subdomain;
    // Whether players' names and addresses are remembered, so that they can have them forgotten.
    bool userCanResetAnonymousIdentity = true;
    // The template of its windows.
    std::string windows;
    // What players choose from; by default there is nothing to choose.
    std::vector<TicketForm> forms;

    static auto Fields() {
        using Own = SupportConfiguration;
        return Engine::Members<&Own::appId, &Own::clientId, &Own::subdomain,
                               &Own::userCanResetAnonymousIdentity, &Own::windows>();
    }
    // Throws Engine::DataError where the game has none.
    static SupportConfiguration Load();

    // Empty without a subdomain.
    std::string Url() const;
    // What it lacks, for whoever sets up another game.
    std::vector<std::string> Faults() const;
};

}  // namespace Rivoze::Support
