#pragma once

#include <optional>
#include <string>

namespace Engine {

// What this machine draws with. Unless it says more, it can do what every device can that has OpenGL ES 3.
struct GraphicsFacts {
    std::string name = "OpenGL ES", vendor, version = "OpenGL ES 3.0";
    int maxTextureSize = 2048, maxCubemapSize = 2048, renderTargets = 4;
    bool hasComputeShaders = false, hasCubemapArrays = false, blendsTargetsApart = false;

    // None as long as nothing is drawn.
    static std::optional<GraphicsFacts> Read();
};

}  // namespace Engine
