#include "backend/game/Feature.h"
#include "protocol/arcade.pb.h"
#include "protocol/routes/ArcadeRoutes.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::ArcadeRoutes;

void TellAtStart(Turn& turn, protos::StartupResponse& response) {
    response.mutable_player_data()->mutable_state()->set_arcade_metadata(turn.player.arcadeBoard);
}

void SpendToken(Turn& turn, const protos::SingleInt32& tokens) {
    Change(turn.player.arcadeTokens, -std::int64_t{std::max(0, tokens.value())});
}

// How the pieces lie is the game's own knowledge.
void Sync(Turn& turn, const protos::ArcadeSyncMessage& message) {
    if (message.has_metadata()) turn.player.arcadeBoard = message.metadata().value();
    for (const protos::PlayerAward& award : message.player_awards().awards())
        Give(turn.player, award.type(), award.quantity());
}

}  // namespace

// Remembers the player's board between two visits to the arcade.
Feature Arcade() {
    return {.routes = {{ArcadeRoutes::SpendToken, SpendToken}, {ArcadeRoutes::ServerSync, Sync}},
            .tellAtStart = TellAtStart};
}

}  // namespace Backend::Routes
