#pragma once

#include <functional>
#include <memory>
#include <string>

#include "metrics/stats/IVellocStats.h"

namespace Vuderaz::Graphics {

// One figure that is taken of every frame: its name in the summary, its value now, and how values are summed
// up.
struct VellocLogger {
    std::string name;
    std::string unit;  // for people
    std::function<float()> logFrame;
    std::function<std::unique_ptr<IVellocStats>()> createStats;
};

using LoggerPtr = std::shared_ptr<const VellocLogger>;

}  // namespace Vuderaz::Graphics
