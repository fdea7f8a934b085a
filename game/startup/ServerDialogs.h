#pragma once

namespace Game {

// From now on the player is told when the game can't go on without its server, and decides when to try again.
void ShowServerDialogs();

}  // namespace Game
