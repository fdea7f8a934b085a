#include "game/server/ClaimDesk.h"

#include "engine/core/Format.h"
#include "engine/core/Journal.h"

namespace Game {

bool ClaimDesk::IsAnybodyThere(const Rivoze::Server::Routes::ServerRoute& route) {
    const ServerWrapper& server = ServerWrapper::Instance();
    if (!server.HasServer() || server.IsHeard(route)) return true;
    Engine::LogError(Engine::Format(
        "{0} isn't asked: ClaimDesk::HandOutAnswers has to say first what its answer brings the player",
        route.GetMetagameRoute()));
    return false;
}

void ClaimDesk::HandOut(const Prizes& prizes) {
    for (const Prize& prize : prizes)
        GainBook().HandOut(prize.awards, prize.name, prize.counts, BookedBy::Server);
}

void ClaimDesk::TakeBack(const std::string& prize) { GainBook().TakeBack(prize); }

}  // namespace Game
