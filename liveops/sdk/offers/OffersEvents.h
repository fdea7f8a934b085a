#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "liveops/sdk/offers/Offer.h"

namespace VUV::Liveops {

namespace DynamicRenderer {
class IDynamicViewController;
}

namespace Offers {

struct OfferRender;

struct OfferRenderArg {
    const OfferRender& render;
    DynamicRenderer::IDynamicViewController& controller;
};

struct OfferNotValidArgs {
    const Offer& offer;
    const std::string& message;
};

// What happens to the offers of whichever SDK is at work, for the game. They outlive all SDKs, and whoever
// subscribes ends that themselves.
struct OffersEvents {
    using List = std::vector<std::shared_ptr<const Offer>>;

    // Those that are good. Some of them may wait or be over: the game looks at that.
    static inline Engine::Event<const List&> OnOffersUpdated;
    // Once after each answer, whatever it was, and again when all pages have come.
    static inline Engine::Event<> OnOffersReadyToRender;
    static inline Engine::Event<const OfferRenderArg&> OnOfferLoaded, OnOfferShown, OnOfferHidden,
        OnOfferDestroyed;
    static inline Engine::Event<const OfferNotValidArgs&> OnOfferNotValid;

    // Back to a fresh process, for tests.
    static void Reset() {
        OnOffersUpdated.Clear();
        OnOffersReadyToRender.Clear();
        for (auto* event : {&OnOfferLoaded, &OnOfferShown, &OnOfferHidden, &OnOfferDestroyed}) event->Clear();
        OnOfferNotValid.Clear();
    }
};

}  // namespace Offers
}  // namespace VUV::Liveops
