#pragma once

#include "engine/core/Journal.h"
#include "protocol/MessageData.h"
#include "rules/Tables.h"
#include "rules/events/LiveEvents.h"

namespace Rules {

// So many prizes fit into the picture of an event.
inline constexpr int mostMilestones = 5;

// For records of messages, as they are sent: { "events": [{ "rewarding_milestones": [...] }] }. Each has a
// `Check()`.
template <class Info>
const Info* LiveEvents::Find(const std::string& event) const {
    const auto [known, isNew] = infos.try_emplace(typeid(Info));
    if (isNew) {
        try {
            const auto file = files.find(event);
            if (file == files.end()) throw Engine::DataError("this file is missing");
            known->second = std::make_shared<const Info>(ReadTable<Info>(Engine::ParseJson(file->second)));
        } catch (const Engine::DataError& error) {
            Engine::LogError("The event '" + event + "' doesn't take place: " + error.what());
        }
    }
    return static_cast<const Info*>(known->second.get());
}

}  // namespace Rules
