/*
 * Keeps a wheel's tickets free of duplicates, finds a group's wheel by its kind, and reads groups
 * from JSON in both of their forms.
 */
#include "liveops/sdk/wheels/WheelMetadata.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/data/DataReader.h"

namespace VUV::Liveops::Wheel {

// An empty ticket is ignored, so callers may pass on "" when they have none.
void WheelMetadata::AddTicket(const std::string& ticket) {
    if (!ticket.empty() && std::ranges::find(tickets, ticket) == tickets.end()) tickets.push_back(ticket);
}

void WheelMetadata::ConsumeTicket(const std::string& ticket) {
    const auto spent = std::ranges::find(tickets, ticket);
    if (spent != tickets.end()) tickets.erase(spent);
}

// The pointer goes into wheels, so it is good only until that list changes.
WheelMetadata* GroupedWheelMetadata::Find(WheelCategory type) {
    const auto found = std::ranges::find(wheels.rbegin(), wheels.rend(), type, &WheelMetadata::type);
    return found != wheels.rend() ? &*found : nullptr;
}

void ReadFrom(const Engine::Json& json, GroupedWheelMetadata& group) {
    const Engine::DataReader reader;
    reader.ReadFields(json, group);
    using enum WheelCategory;
    for (const auto& [name, type] :
         {std::pair("free_wheel", WHEEL_TYPE_FREE), std::pair("premium_wheel", WHEEL_TYPE_PREMIUM)}) {
        // The "wheels" list goes first; a wheel under its own name only fills in for a kind still
        // lacking.
        if (group.Find(type) != nullptr || !json.contains(name)) continue;
        WheelMetadata& wheel = group.wheels.emplace_back();
        Engine::DataReader::Within(name, [&] { reader.Read(json[name], wheel); });
        // Set after reading, so that the field's name decides the kind, whatever the wheel's JSON
        // says.
        wheel.type = type;
    }
}

}  // namespace VUV::Liveops::Wheel
