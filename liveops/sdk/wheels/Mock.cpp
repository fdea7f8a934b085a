#include "liveops/sdk/wheels/Mock.h"

#include <array>

#include "engine/core/Random.h"
#include "engine/core/Uuid.h"

namespace VUV::Liveops::Wheel {
namespace {

Engine::Random& Chance() {
    static Engine::Random random;
    return random;
}

int AnyNumber() { return static_cast<int>(Chance().Next() >> 1); }

template <std::size_t count>
std::string OneOf(const std::array<const char*, count>& names) {
    return names[static_cast<std::size_t>(Chance().Int(static_cast<int>(count)))];
}

}  // namespace

WedgeMetadata Mock::GenRandomWedge(std::string type) {
    return {std::move(type), AnyNumber(), {Engine::NewUuid(), AnyNumber(), "reward-category"}};
}

WheelMetadata Mock::GenRandomWheel(std::string type, Wedges wedges) {
    constexpr std::array currencies{"CURRENCY_TYPE_SOFT", "CURRENCY_TYPE_HARD", "CURRENCY_TYPE_CASH",
                                    "CURRENCY_TYPE_UNSPECIFIED"};
    return {Engine::NewUuid(),
            std::move(type),
            std::move(wedges),
            {},
            MonetizationMetadata{OneOf(currencies), Engine::NewUuid(), AnyNumber()}};
}

TriggerMetadata Mock::GenRandomTrigger() {
    constexpr std::array types{"TRIGGER_TYPE_ACTIVE", "TRIGGER_TYPE_PASSIVE", "TRIGGER_TYPE_UNSPECIFIED"};
    return {OneOf(types), {"event"}};
}

GroupedWheelMetadata Mock::GenRandomGroupedWheel(const std::optional<Wedges>& freeWedges,
                                                 const std::optional<Wedges>& premiumWedges) {
    GroupedWheelMetadata group;
    group.id = Engine::NewUuid();
    group.name = "group-name";
    group.description = "group-description";
    group.gameId = "game-id";
    group.segmentId = Engine::NewUuid();
    group.metadata = Engine::NewUuid();
    group.trigger = GenRandomTrigger();
    if (freeWedges) group.wheels.push_back(GenRandomWheel("WHEEL_TYPE_FREE", *freeWedges));
    if (premiumWedges) group.wheels.push_back(GenRandomWheel("WHEEL_TYPE_PREMIUM", *premiumWedges));
    if (group.wheels.empty()) {
        Wedges wedges;
        for (int left = Chance().Int(2, 11); left > 0; --left) {
            wedges.push_back(GenRandomWedge("WEDGE_TYPE_REGULAR"));
        }
        group.wheels.push_back(GenRandomWheel("WHEEL_TYPE_FREE", std::move(wedges)));
    }
    return group;
}

}  // namespace VUV::Liveops::Wheel
