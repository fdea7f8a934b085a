#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/Canvas.h"
#include "liveops/sdk/offers/OfferAnalytics.h"
#include "liveops/sdk/offers/OffersEvents.h"
#include "liveops/sdk/offers/OffersManager.h"
#include "liveops/sdk/offers/RemoteCatalogAssetLoader.h"
#include "liveops/view/DynamicViewController.h"

namespace VUV::Liveops::Offers {

// The page of an offer: what it needs, and what stands on the screen.
struct OfferRender : Engine::Handled, std::enable_shared_from_this<OfferRender> {
    bool IsShowing() const;
    // Whoever was about to show it gives up.
    void Close();

    std::shared_ptr<Offer> offer;
    Delivery delivery;
    std::unique_ptr<Core::AssetLoader::RemoteCatalogAssetLoader> assets;
    std::shared_ptr<DynamicRenderer::AttributeLoader> attributes;
    // Ties together what is told of this page, from its download to a purchase.
    std::string flowId;
    // None before it was first shown.
    std::unique_ptr<DynamicRenderer::DynamicViewController> controller;
};

// Puts the pages of offers on the screen, and follows their buttons.
class OfferScreens : public Engine::Handled {
public:
    using PriceTags = std::map<std::string, std::string>;

    OfferScreens(LiveopsLogger logger, OfferAnalytics analytics, const OffersManager& manager,
                 const PriceTags& priceTags, DynamicRenderer::Countdown countdown);
    ~OfferScreens() override { Take({}); }

    // In place of those of the last answer. What is on the screen goes.
    void Take(std::vector<std::unique_ptr<OfferRender>> newRenders);
    bool HasPages() const { return !renders.empty(); }
    // Ends when all pages have come, or won't.
    Engine::Task<> Prepare();

    // Offers that a section could show now.
    OffersEvents::List AvailableOffers(const std::string& section);
    // One on each canvas, as far as there are any. Ends when they stand there, or with the reason why one
    // doesn't.
    Engine::Task<Engine::Result<>> Show(const std::string& section,
                                        const std::vector<Engine::Handle<Engine::Canvas>>& canvases);
    // Whether any was on the screen.
    bool Destroy(const std::string& section);

    // Of its page; empty for an offer that has none.
    std::string FlowOf(const std::string& offerId) const;

private:
    static Engine::Task<> PrepareAll(Engine::Handle<OfferScreens> self);
    static Engine::Task<Engine::Result<>> Render(Engine::Handle<OfferScreens> self,
                                                 Engine::Handle<OfferRender> render,
                                                 Engine::Handle<Engine::Canvas> canvas);
    static Engine::Task<> Buy(OfferScreens& self, const OfferRender& render, std::size_t product);

    // None for the pages of others.
    std::shared_ptr<const OfferRender> Find(const DynamicRenderer::IDynamicViewController& controller) const;
    void Tell(const std::string& step, const OfferRender& render, const std::string& problem = {}) const;
    void HandleCTA(const DynamicRenderer::DynamicControllerCTAArgs& args);
    void StartPurchase(const OfferRender& render, const std::string& link);
    TextMap PurchaseParameters(const OfferRender& render, const Product& product) const;

    LiveopsLogger logger;
    OfferAnalytics analytics;
    const OffersManager& manager;
    const PriceTags& priceTags;
    const DynamicRenderer::Countdown countdown;
    // Whoever hears of one may change the list, so it is gone through as a copy.
    std::vector<std::shared_ptr<OfferRender>> renders;
};

}  // namespace VUV::Liveops::Offers
