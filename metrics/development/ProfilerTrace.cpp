#include "metrics/development/ProfilerTrace.h"

#include <cmath>
#include <stdexcept>

#include "engine/core/Format.h"
#include "metrics/Velloc.h"

namespace Vuderaz::Graphics {

ProfilerTrace::ProfilerTrace(const std::filesystem::path& path) : file(path) {
    if (!file) throw std::runtime_error("A trace can't be written to " + path.string());
    // Readers don't ask for the end of the list, which a killed game never writes.
    file << "[\n";
}

void ProfilerTrace::PreVellocTick() { microseconds = Velloc::MachineSeconds() * 1e6; }

void ProfilerTrace::AddFloat(const VellocLogger& logger, float value) {
    if (!std::isfinite(value)) return;
    file << Engine::Format(R"({{"name":"{0}","ph":"C","pid":1,"ts":{1:F0},"args":{{"{2}":{3}}}}},)",
                           logger.name, microseconds, logger.unit, value)
         << '\n';
}

}  // namespace Vuderaz::Graphics
