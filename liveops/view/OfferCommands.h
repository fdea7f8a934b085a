#pragma once

#include "engine/drive/Commands.h"

namespace VUV::Liveops::DynamicRenderer {

// For looking at offers before anybody sells them:
//
//     offer NAME    shows the one in the content's folder "offers/NAME"
//     offer         takes it away
//
// What a player taps on it is told in the log.
void AddOfferCommands(Engine::Commands& commands);

}  // namespace VUV::Liveops::DynamicRenderer
