#include "engine/core/Event.h"

#include <cxxabi.h>

#include <cstdlib>

#include "engine/core/Journal.h"
#include "engine/core/Result.h"

namespace Engine {

void ReportFailedHandler(const std::type_info& handler) {
    int status = 0;
    const std::unique_ptr<char, decltype(&std::free)> readable(
        abi::__cxa_demangle(handler.name(), nullptr, nullptr, &status), &std::free);
    LogError("A handler failed: " + Describe(CaughtException()) + " (" +
             (readable ? readable.get() : handler.name()) + ")");
}

}  // namespace Engine
