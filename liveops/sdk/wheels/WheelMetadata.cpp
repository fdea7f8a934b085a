#include "liveops/sdk/wheels/WheelMetadata.h"

#include <algorithm>

namespace VUV::Liveops::Wheel {

void WheelMetadata::AddTicket(const std::string& ticket) {
    if (!ticket.empty() && std::ranges::find(tickets, ticket) == tickets.end()) tickets.push_back(ticket);
}

void WheelMetadata::ConsumeTicket(const std::string& ticket) {
    const auto spent = std::ranges::find(tickets, ticket);
    if (spent != tickets.end()) tickets.erase(spent);
}

WheelMetadata* GroupedWheelMetadata::Find(bool free) {
    const char* const type = free ? "WHEEL_TYPE_FREE" : "WHEEL_TYPE_PREMIUM";
    const auto found = std::ranges::find(wheels.rbegin(), wheels.rend(), type, &WheelMetadata::type);
    return found != wheels.rend() ? &*found : nullptr;
}

}  // namespace VUV::Liveops::Wheel
