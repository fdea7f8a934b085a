#pragma once

#include "liveops/sdk/core/AnalyticsWrapper.h"

namespace VUV::Liveops::Offers {

inline std::string YesOrNo(bool yes) { return yes ? "True" : "False"; }

// What the offers module tells of each step, from the service's answer to the purchase.
class OfferAnalytics {
public:
    explicit OfferAnalytics(AnalyticsWrapper analytics) : analytics(std::move(analytics)) {}

    void Send(const std::string& step, TextMap parameters) const {
        parameters.Set("source", "OFFERS_MODULE");
        analytics.SendEvent("offers:" + step, std::move(parameters));
    }

private:
    AnalyticsWrapper analytics;
};

}  // namespace VUV::Liveops::Offers
