#pragma once

#include <string>

#include "engine/core/Handle.h"

namespace Vuderaz::Platform {
class Adjust;
class Singular;
}  // namespace Vuderaz::Platform

namespace Game {

// Tells the services that know which advertisement brought a player how far they have come since.
class MMPHandler : public Engine::Handled {
public:
    // Goes without either of them.
    MMPHandler(const Vuderaz::Platform::Adjust* adjust, const Vuderaz::Platform::Singular* singular);

    // A milestone by the token that it has at the older service. The newer one has names instead, which are
    // found by these.
    void LogEvent(const std::string& token) const;
    // What the player has paid with money.
    void SendPurchaseEvent(float price, const std::string& currency) const;

private:
    const Vuderaz::Platform::Adjust* adjust;
    const Vuderaz::Platform::Singular* singular;
};

}  // namespace Game
