#pragma once

#include <functional>
#include <map>
#include <set>

#include "liveops/sdk/core/ILiveopsModule.h"
#include "liveops/sdk/core/LiveopsContext.h"
#include "liveops/sdk/offers/OfferScreens.h"

namespace VUV::Liveops::Offers {

struct OffersOptions {
    std::shared_ptr<IOffersGameExecutor> gameExecutor;
    std::string apiUrl;
    // In which the pages speak, asked each time.
    std::function<std::string()> language = [] { return std::string("en"); };
    Core::AssetLoader::IAssetLoader::Fallbacks fallbackObjects{};
    DynamicRenderer::Countdown countdown;
};

// Fetches the offers that are on for this player, looks them over, and has their pages ready.
class OffersModule final : public ILiveopsModule {
public:
    OffersModule(LiveopsContextPtr context, OffersOptions options);

    std::string_view ModuleName() const override { return "Offers"; }

    // Ends when the answer was looked over; `OffersEvents` tell the offers, and later that their pages are
    // there. When it fails or brings none, the offers of the last answer stay.
    Engine::Task<Engine::Result<>> GetOffers();
    OffersEvents::List Offers() const { return {offers.begin(), offers.end()}; }
    OfferScreens& Screens() { return screens; }

    // One that waits is on from now on: here at once, and for the service. Source and its id tell what
    // enabled it.
    Engine::Task<Engine::Result<>> EnableOffer(std::string offerId, std::string source, std::string sourceId);
    // Tells the service under which number the shop sold a product.
    Engine::Task<Engine::Result<>> ConfirmPurchase(const std::string& offerId, const std::string& productId,
                                                   const std::string& transactionId) const;

private:
    static Engine::Task<Engine::Result<>> Fetch(Engine::Handle<OffersModule> self);
    static Engine::Task<> PreparePages(Engine::Handle<OffersModule> self);
    static Engine::Task<Engine::Result<>> EnableOnServer(Engine::Handle<OffersModule> self,
                                                         std::string offerId, std::string source,
                                                         std::string sourceId);
    void Take(std::vector<Offer> answer);
    // What is wrong, or nothing.
    std::string FaultOf(Offer& offer);
    std::string FaultOf(const Product& product);
    static std::string FaultOf(const Delivery& delivery);
    bool FindPrice(const std::string& sku);
    std::unique_ptr<OfferRender> MakeRender(const std::shared_ptr<Offer>& offer, Delivery delivery) const;
    void Refuse(const Offer& offer, const std::string& fault) const;
    void TellValidity(const Offer& offer, const std::string& fault) const;

    const LiveopsContextPtr context;
    const OffersOptions options;
    const LiveopsLogger logger;
    const OfferAnalytics analytics;
    const LiveopsService service;
    const OffersManager manager;
    // As the game's shop shows them; each is asked for once.
    OfferScreens::PriceTags priceTags;
    std::vector<std::shared_ptr<Offer>> offers;
    std::set<std::string> enabledInSession;
    OfferScreens screens;
};

}  // namespace VUV::Liveops::Offers
