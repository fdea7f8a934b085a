#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Game {

// Shows who is where in a ranking. The first three wear a medal in place of their number, and it says so.
bool ShowRank(int rank, Engine::Image& medal, Engine::Label& number);

}  // namespace Game
