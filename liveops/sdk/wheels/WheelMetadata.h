#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/DateTime.h"
#include "engine/data/Json.h"
#include "liveops/sdk/core/Reward.h"

// Wheels of fortune as their service describes them.
namespace VUV::Liveops::Wheel {

// Kinds are called by the words that they travel by, so that both these and their numbers can be read.
enum class WheelCategory { WHEEL_TYPE_FREE, WHEEL_TYPE_PREMIUM, WHEEL_TYPE_UNSPECIFIED };
enum class WedgeType { WEDGE_TYPE_REGULAR, WEDGE_TYPE_SPECIAL, WEDGE_TYPE_UNSPECIFIED };
enum class CurrencyType {
    CURRENCY_TYPE_SOFT,
    CURRENCY_TYPE_HARD,
    CURRENCY_TYPE_CASH,
    CURRENCY_TYPE_UNSPECIFIED
};
enum class TriggerType { TRIGGER_TYPE_ACTIVE, TRIGGER_TYPE_PASSIVE, TRIGGER_TYPE_UNSPECIFIED };

// A field of a wheel.
struct WedgeMetadata {
    WedgeType type{};
    int weight = 0;
    Reward reward;

    static auto Fields() {
        return Engine::Members<&WedgeMetadata::type, &WedgeMetadata::weight, &WedgeMetadata::reward>();
    }
};

// What a spin of a premium wheel is sold under.
struct MonetizationMetadata {
    CurrencyType type{};
    std::string sku;
    int pricePoint = 0;  // in hundredths

    static auto Fields() {
        return Engine::Members<&MonetizationMetadata::type, &MonetizationMetadata::sku,
                               Engine::As("price_point", &MonetizationMetadata::pricePoint)>();
    }
};

struct WheelMetadata {
    std::string id;
    WheelCategory type{};
    std::vector<WedgeMetadata> wedges;
    // Each is good for a spin; the first is the next.
    std::vector<std::string> tickets;
    std::optional<MonetizationMetadata> price;

    bool IsFree() const { return type == WheelCategory::WHEEL_TYPE_FREE; }
    // One that is held already counts once.
    void AddTicket(const std::string& ticket);
    void ConsumeTicket(const std::string& ticket);

    static auto Fields() {
        return Engine::Members<&WheelMetadata::id, &WheelMetadata::type, &WheelMetadata::wedges,
                               &WheelMetadata::tickets, &WheelMetadata::price>();
    }
};

struct TriggerMetadata {
    TriggerType type{};
    std::vector<std::string> triggerEvents;

    static auto Fields() {
        return Engine::Members<&TriggerMetadata::type,
                               Engine::As("trigger_events", &TriggerMetadata::triggerEvents)>();
    }
};

// A free wheel, a premium one, or both, which are shown one after the other.
struct GroupedWheelMetadata {
    std::string id, name, description, gameId, segmentId, metadata;
    // The player opens it; others come by themselves.
    bool manual = false;
    std::optional<TriggerMetadata> trigger;
    std::optional<Engine::DateTime> freeTicketResetTime;
    std::vector<WheelMetadata> wheels;

    // None where the group lacks it. Of several the last counts.
    WheelMetadata* Find(WheelCategory type);
    WheelMetadata* Free() { return Find(WheelCategory::WHEEL_TYPE_FREE); }
    WheelMetadata* Premium() { return Find(WheelCategory::WHEEL_TYPE_PREMIUM); }

    static auto Fields() {
        using Own = GroupedWheelMetadata;
        return Engine::Members<&Own::id, &Own::name, &Own::description, Engine::As("game_id", &Own::gameId),
                               Engine::As("segment_id", &Own::segmentId), &Own::metadata, &Own::manual,
                               &Own::trigger, Engine::As("free_ticket_reset_time", &Own::freeTicketResetTime),
                               &Own::wheels>();
    }
};
// Some services tell the two wheels by names of their own, "free_wheel" and "premium_wheel".
void ReadFrom(const Engine::Json& json, GroupedWheelMetadata& group);

}  // namespace VUV::Liveops::Wheel
