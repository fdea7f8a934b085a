#pragma once

#include <string>

namespace Vuderaz::Platform {

// How the game is known to the service that runs its live offers and knows its audiences.
struct LiveOpsOptions {
    int gameId = 0;
    // A secret: it comes from the settings of whoever runs the game.
    std::string apiToken;
};

struct AudienceOptions {
    // Of another service than the platform's own.
    std::string apiUrl;
};

}  // namespace Vuderaz::Platform
