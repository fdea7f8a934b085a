#include "game/support/SupportLogger.h"

#include "engine/core/Journal.h"

namespace Rivoze::Support {

// In the log alone: nobody at a terminal wants to hear of every step.
void SupportLogger::Info(const std::string& text) const {
    Engine::Journal::Instance().Write(Engine::Journal::Kind::Server, "[CustomerSupport] " + text);
}

void SupportLogger::Warn(const std::string& text) const { Engine::LogWarning("[CustomerSupport] " + text); }

void SupportLogger::Tell(const SupportStep& step, const Vuderaz::Platform::TextMap& parameters) const {
    step.isWarning ? Warn(step.log) : Info(step.log);
    analytics.SendEvent(std::string("DIRED_CUSTOMER_SUPPORT_") + step.event, parameters);
}

}  // namespace Rivoze::Support
