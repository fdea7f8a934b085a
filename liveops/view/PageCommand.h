#pragma once

#include "engine/drive/Commands.h"

namespace VUV::Liveops::DynamicRenderer {

// For looking at pages as their author does:
//
//     page FILE [WIDTH]    shows the one in a file, with the pictures beside it, so many of its pixels wide
//     page                 takes it away
void AddPageCommand(Engine::Commands& commands);

}  // namespace VUV::Liveops::DynamicRenderer
