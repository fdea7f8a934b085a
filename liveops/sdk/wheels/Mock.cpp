/*
 * Makes up wheel data with random ids, weights and prices but fixed names. The builders nest:
 * GenRandomGroupedWheel calls those for the trigger, the wheels and, when it gets no wedges at
 * all, the single wedges. They draw their numbers from one shared generator.
 */
#include "liveops/sdk/wheels/Mock.h"

#include "engine/core/Random.h"
#include "engine/core/Uuid.h"

namespace VUV::Liveops::Wheel {
namespace {

Engine::Random& Chance() {
    // Built at the first call and kept from then on, so successive draws continue one sequence.
    static Engine::Random random;
    return random;
}

// The shift halves the draw, so an unsigned 32-bit one fits a non-negative int: 4294967295 becomes
// 2147483647.
int AnyNumber() { return static_cast<int>(Chance().Next() >> 1); }

// Needs an enum that counts from 0 without gaps, with its last value given. CurrencyType's last is
// 3, so Int(4) draws 0 to 3, the unspecified one included.
template <class Kind>
Kind AnyUpTo(Kind last) {
    return static_cast<Kind>(Chance().Int(static_cast<int>(last) + 1));
}

}  // namespace

WedgeMetadata Mock::GenRandomWedge(WedgeType type) {
    return {type, AnyNumber(), {Engine::NewUuid(), AnyNumber(), "reward-category"}};
}

WheelMetadata Mock::GenRandomWheel(WheelCategory type, Wedges wedges) {
    return {Engine::NewUuid(),
            type,
            std::move(wedges),
            {},
            MonetizationMetadata{AnyUpTo(CurrencyType::CURRENCY_TYPE_UNSPECIFIED), Engine::NewUuid(),
                                 AnyNumber()}};
}

TriggerMetadata Mock::GenRandomTrigger() {
    return {AnyUpTo(TriggerType::TRIGGER_TYPE_UNSPECIFIED), {"event"}};
}

GroupedWheelMetadata Mock::GenRandomGroupedWheel(const std::optional<Wedges>& freeWedges,
                                                 const std::optional<Wedges>& premiumWedges) {
    using enum WheelCategory;
    GroupedWheelMetadata group;
    group.id = Engine::NewUuid();
    group.name = "group-name";
    group.description = "group-description";
    group.gameId = "game-id";
    group.segmentId = Engine::NewUuid();
    group.metadata = Engine::NewUuid();
    group.trigger = GenRandomTrigger();
    if (freeWedges) group.wheels.push_back(GenRandomWheel(WHEEL_TYPE_FREE, *freeWedges));
    if (premiumWedges) group.wheels.push_back(GenRandomWheel(WHEEL_TYPE_PREMIUM, *premiumWedges));
    // Reached when neither list was given. A list that is given but empty still makes a wheel, one
    // without wedges.
    if (group.wheels.empty()) {
        Wedges wedges;
        // The upper bound is left out, hence 2 to 10 wedges. It is drawn once, before the loop
        // counts down.
        for (int left = Chance().Int(2, 11); left > 0; --left) {
            wedges.push_back(GenRandomWedge(WedgeType::WEDGE_TYPE_REGULAR));
        }
        group.wheels.push_back(GenRandomWheel(WHEEL_TYPE_FREE, std::move(wedges)));
    }
    return group;
}

}  // namespace VUV::Liveops::Wheel
