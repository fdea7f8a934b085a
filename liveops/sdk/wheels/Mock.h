#pragma once

#include "liveops/sdk/wheels/WheelMetadata.h"

namespace VUV::Liveops::Wheel {

// Makes wheels up, for tests and for whoever draws wheels before there is a service.
struct Mock {
    using Wedges = std::vector<WedgeMetadata>;

    static WedgeMetadata GenRandomWedge(WedgeType type);
    static WheelMetadata GenRandomWheel(WheelCategory type, Wedges wedges);
    static TriggerMetadata GenRandomTrigger();
    // A wheel over each of these; without any, a free one with 2 to 10 fields.
    static GroupedWheelMetadata GenRandomGroupedWheel(const std::optional<Wedges>& freeWedges = {},
                                                      const std::optional<Wedges>& premiumWedges = {});
};

}  // namespace VUV::Liveops::Wheel
