/*
 * Joins an event's name and parameters into one journal entry, such as `level_up level=3`; the
 * one-time flag changes nothing here.
 */
#include "platform/analytics/JournalAnalytics.h"

#include "engine/core/Journal.h"

namespace Vuderaz::Platform::Analytics {

void JournalAnalytics::SendEvent(const std::string& eventId, const TextMap& parameters, bool) {
    std::string entry = eventId;
    for (const auto& [key, value] : parameters) entry += ' ' + key + '=' + value;
    Engine::Journal::Instance().Write(Engine::Journal::Kind::Analytics, std::move(entry));
}

}  // namespace Vuderaz::Platform::Analytics
