#pragma once

namespace Engine {

// A smooth random landscape, from 0 to 1: near places are alike, far ones have nothing to do with each other.
// Always the same one.
float PerlinNoise(float x, float y);

}  // namespace Engine
