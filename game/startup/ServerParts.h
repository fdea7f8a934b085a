#pragma once

namespace Game {

// From now on each feature takes its part of what the server says. Another one is a line there.
void TakePartsFromServer();

}  // namespace Game
