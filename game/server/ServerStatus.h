#pragma once

namespace Game {

// How the game and its server get on. After each of the last three the player decides when to go on, by
// `GameInitializer::TryAgain`.
enum class ServerStatus {
    Disconnected,
    Connecting,
    Connected,  // and all that the server knows of the player has been taken over
    ErrConnectionLost,
    ErrInMaintenance,
    ErrRequireForceUpdate
};

// Nobody can do anything else until then.
constexpr bool HoldsPlayerUp(ServerStatus status) { return status >= ServerStatus::ErrConnectionLost; }

}  // namespace Game
