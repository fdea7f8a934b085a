#pragma once

namespace Game {

// Who takes what of the server's words. A feature adds its own lines here: for the start-up answer, for a
// configuration, or for a push.
void TakePartsFromServer();

}  // namespace Game
