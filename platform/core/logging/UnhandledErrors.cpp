/*
 * Logs errors nobody handled on two paths: those of unobserved tasks go through the ordinary
 * logger, while one that ends the process is written at once by a terminate handler. That handler
 * takes no arguments, so its state lies in one variable for the whole process, which serves a
 * single instance at a time.
 */
#include "platform/core/logging/UnhandledErrors.h"

#include <cstdlib>
#include <exception>
#include <utility>

#include "engine/async/Task.h"
#include "platform/core/logging/LogOutput.h"

namespace Vuderaz::Platform {
namespace {

constexpr const char* notice =
    "Unhandled exception logged by the PlatformLogger's UnhandledExceptionEventHandler";

// The process has one end, wherever it comes from.
struct LastWords {
    PlatformLogger logger;
    std::shared_ptr<LogOutput> output;
    std::terminate_handler usualEnd = nullptr;
};
LastWords lastWords;

[[noreturn]] void SayLastWords() {
    // An error in here must not lead back to here.
    std::set_terminate(lastWords.usualEnd);
    if (const std::exception_ptr error = std::current_exception()) {
        try {
            std::rethrow_exception(error);
        } catch (...) {
            // Written once for each of the two levels that the logger lets through, so one error
            // can appear twice.
            for (const PlatformLogLevel level : {PlatformLogLevel::Fatal, PlatformLogLevel::Error}) {
                if (!lastWords.logger.Writes(level)) continue;
                lastWords.output->TakeLast(
                    {level, notice, std::source_location::current(), {}, Engine::CaughtException(), {}});
            }
        }
    }
    if (lastWords.usualEnd) lastWords.usualEnd();
    std::abort();
}

}  // namespace

UnhandledErrors::UnhandledErrors(PlatformLogger logger, std::shared_ptr<LogOutput> output) {
    // Filled before the handler is set, as the handler reads it; the former handler must be
    // fetched before it is replaced.
    lastWords = {logger, std::move(output), std::get_terminate()};
    std::set_terminate(SayLastWords);
    Engine::SetUnobservedErrorHandler(
        [logger = std::move(logger)](const Engine::Exception& error) { logger.LogError(error, notice); });
}

void UnhandledErrors::Dispose() {
    Engine::SetUnobservedErrorHandler({});
    std::set_terminate(lastWords.usualEnd);
    lastWords = {};
}

}  // namespace Vuderaz::Platform
