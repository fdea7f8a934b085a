#pragma once

#include "engine/async/Task.h"

namespace protos {
class StartupResponse;
}

namespace Game {

// A player may have come far without a server, or meet one that has lost its memory. It can't be told where
// they stand, so it goes the same way once more: all levels and buildings, one after the other, and at last
// the totals. One that breaks off goes on from wherever the server has got to. False when the server knew as
// much already.
Engine::Task<Engine::Result<bool>> HandOver(protos::StartupResponse response);
// Before anything is made of the store: balances that it has lost aren't handed over as nothing.
void NoteGaps();

}  // namespace Game
