#include "platform/core/logging/UnhandledErrors.h"

#include "engine/async/Task.h"

namespace Vuderaz::Platform {

UnhandledErrors::UnhandledErrors(PlatformLogger logger) {
    Engine::SetUnobservedErrorHandler([logger = std::move(logger)](const Engine::Exception& error) {
        logger.LogError(error,
                        "Unhandled exception logged by the PlatformLogger's UnhandledExceptionEventHandler");
    });
}

void UnhandledErrors::Dispose() { Engine::SetUnobservedErrorHandler({}); }

}  // namespace Vuderaz::Platform
