/*
 * Asks the service for the player's offers, sorts out the faulty ones, and hands the pages of the
 * rest to the screens. An answer goes from Fetch to Take, where the FaultOf checks run and fill
 * the price tags that MakeRender then puts into the page attributes. Game code hears of the
 * outcome through OffersEvents, and analytics of the single steps. Enabling an offer works on the
 * device at once and is then reported to the service. The static coroutines hold a handle instead
 * of `this`, because the module may end while they wait.
 */
#include "liveops/sdk/offers/OffersModule.h"

#include <algorithm>

#include "engine/data/TolerantList.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::Offers {
namespace {

using Engine::Handle;
using Engine::Result;
using Engine::Task;
using Vuderaz::Platform::ServiceRequest;
using Vuderaz::Platform::ToJson;

struct OffersAnswer {
    std::string traceId;
    Engine::TolerantList<Offer> offers;

    static auto Fields() {
        return Engine::Members<Engine::As("trace_id", &OffersAnswer::traceId), &OffersAnswer::offers>();
    }
};

struct EnableOfferRequest {
    std::string gameId;
    static auto Fields() { return Engine::Members<&EnableOfferRequest::gameId>(); }
};

struct ConfirmPurchaseRequest {
    std::string gameId, storeTransactionId;
    static auto Fields() {
        return Engine::Members<&ConfirmPurchaseRequest::gameId,
                               &ConfirmPurchaseRequest::storeTransactionId>();
    }
};

Engine::Exception Gone() { return Engine::MakeError("The offers were given up"); }

}  // namespace

// The members are built in the order of their declaration, so whatever was moved from a parameter
// is read through `context` and `options` afterwards. There must be a game executor, as it is
// dereferenced here.
OffersModule::OffersModule(LiveopsContextPtr shared, OffersOptions given)
    : context(std::move(shared)),
      options(std::move(given)),
      logger(context->Logger(ModuleName())),
      analytics(context->analytics),
      service(context->At(options.apiUrl)),
      manager(logger, *options.gameExecutor),
      screens(logger, analytics, manager, priceTags, options.countdown) {}

// --- What the service says

Task<Result<>> OffersModule::GetOffers() { return Fetch(this); }

Task<Result<>> OffersModule::Fetch(Handle<OffersModule> self) {
    const LiveopsContext& context = *self->context;
    ServiceRequest request{.route = "GET /api/v1/games/*/offers", .ids = {context.GameId()}};
    request.query = {{"platform", "PLATFORM_ANDROID"},
                     {"language", self->options.language()},
                     {"player_id", context.PlayerId()}};
    Result<OffersAnswer> answer = co_await self->service.Ask<OffersAnswer>(std::move(request));
    // The module may have ended during the request. From here on it may be touched only after the
    // handle was asked.
    if (!self) co_return Gone();
    if (!answer) {
        const std::string problem = Engine::Describe(answer.error());
        self->logger.LogError("Error to get offers on api error: {problem}", problem);
        self->analytics.Send("on_get_offers_failed", {{"error_message", problem}});
        // Whoever waits to render is released on a failure too, and `offers` still holds what the
        // last good answer brought.
        OffersEvents::OnOffersReadyToRender();
        co_return answer.error();
    }
    const std::size_t count = answer->offers.size();
    self->analytics.Send("on_get_offers_succeeded",
                         {{"message", count > 0 ? "" : "Offers list is null or empty"},
                          {"offers_count", std::to_string(count)}});
    if (count > 0) {
        self->Take(std::move(answer->offers));
        OffersEvents::OnOffersUpdated(self->Offers());
    }
    OffersEvents::OnOffersReadyToRender();
    // The handlers called above may have ended the module, so the handle is asked again. Nobody
    // awaits the pages here: GetOffers ends first, and PreparePages raises the event a second time
    // once they are there.
    if (self && count > 0 && self->screens.HasPages()) PreparePages(self);
    co_return Result<>();
}

Task<> OffersModule::PreparePages(Handle<OffersModule> self) {
    co_await self->screens.Prepare();
    if (self) OffersEvents::OnOffersReadyToRender();
}

// --- What of it is good

void OffersModule::Take(std::vector<Offer> answer) {
    offers.clear();
    std::vector<std::unique_ptr<OfferRender>> renders;
    std::set<std::string> ids, catalogs;
    // This needs a pass of its own before the checks, since the next loop moves the good offers
    // out of the list.
    for (const Offer& given : answer) {
        if (!given.isNull) analytics.Send("get_offer_success", {{"offer_id", given.id}});
    }
    for (Offer& given : answer) {
        const std::string fault = FaultOf(given);
        if (!fault.empty()) {
            Refuse(given, fault);
            continue;
        }
        const auto offer = std::make_shared<Offer>(std::move(given));
        // Without its page an offer is still one.
        std::string faultOfPage;
        for (const Delivery& delivery : offer->deliveries) {
            faultOfPage = FaultOf(delivery);
            if (!faultOfPage.empty()) break;
            // MakeRender dereferences the asset bundle, so FaultOf must have passed the delivery
            // first. At the first faulty delivery the loop ends; the renders made before it stay.
            renders.push_back(MakeRender(offer, delivery));
            catalogs.insert(delivery.assetBundle->address);
        }
        if (!faultOfPage.empty()) Refuse(*offer, faultOfPage);
        TellValidity(*offer, faultOfPage);
        // Of two with one id the first counts.
        if (ids.insert(offer->id).second) offers.push_back(offer);
    }
    screens.Take(std::move(renders));
    // The set holds the address of each render made above, so their folders are spared. If no
    // delivery passed, it is empty and all stored pages go.
    Core::AssetLoader::RemoteCatalogAssetLoader::KeepOnly(catalogs);
}

void OffersModule::Refuse(const Offer& offer, const std::string& fault) const {
    logger.LogWarning("{fault}", fault);
    TellValidity(offer, fault);
    OffersEvents::OnOfferNotValid({offer, fault});
}

void OffersModule::TellValidity(const Offer& offer, const std::string& fault) const {
    analytics.Send("offer_valid", {{"offer_id", offer.id},
                                   {"is_valid", YesOrNo(fault.empty())},
                                   {"message", fault},
                                   {"enabled", YesOrNo(offer.enabled)}});
}

std::string OffersModule::FaultOf(Offer& offer) {
    if (offer.isNull) return "Offer is null";
    // An offer enabled in this session stays enabled even if the service still answers with the
    // old state. This comes before the validation, so that the game's executor sees the final
    // value.
    offer.enabled = offer.enabled || enabledInSession.contains(offer.id);
    if (offer.products.empty()) return "Offer " + offer.id + " list of products is empty";
    if (std::ranges::any_of(offer.products, &Product::isNull)) return "Product is null";
    // Goes by what was left before this answer: what is sold out here stays so, whatever the service says.
    const ValidateOfferResponse response = manager.ValidateOffer(offer);
    if (!response.valid) return response.reason.empty() ? "The game refuses it" : response.reason;
    for (const Product& product : offer.products) {
        if (std::string fault = FaultOf(product); !fault.empty()) return fault;
        // The service's count replaces the stored one only after the supply check and the
        // product's own check. With 2 stored and 5 in the answer, the offer passes and 5 is
        // stored; with 0 stored it was refused above, and the 0 remains.
        manager.Remember(product);
    }
    return {};
}

std::string OffersModule::FaultOf(const Product& product) {
    if (!product.price) return "Product " + product.id + " price is null";
    const std::string& sku = product.price->sku;
    // Trimming serves this test alone. The price is looked up under the SKU exactly as it came.
    if (DynamicRenderer::HtmlParser::Trim(sku).empty())
        return "Product " + product.id + " sku is null or empty";
    if (!FindPrice(sku)) return "Game didn't respond with price for SKU " + sku;
    // One that is struck out may lack its price.
    if (product.originalPrice) FindPrice(product.originalPrice->sku);
    return {};
}

bool OffersModule::FindPrice(const std::string& sku) {
    if (priceTags.contains(sku)) return true;
    const std::string tag = options.gameExecutor->GetPriceFromSKU(sku);
    // A blank tag isn't stored, so the game is asked for that SKU again next time. A tag that was
    // found is kept and not asked for anew.
    if (DynamicRenderer::HtmlParser::Trim(tag).empty()) return false;
    priceTags[sku] = tag;
    return true;
}

std::string OffersModule::FaultOf(const Delivery& delivery) {
    if (delivery.isNull) return "Delivery is null";
    // This has to come before the address is read, which goes through the bundle.
    if (!delivery.assetBundle) return "Missing asset bundle";
    if (DynamicRenderer::HtmlParser::Trim(delivery.assetBundle->address).empty())
        return "Missing asset bundle url";
    return delivery.productIds.empty() ? "Delivery ProductIDs is empty" : "";
}

std::unique_ptr<OfferRender> OffersModule::MakeRender(const std::shared_ptr<Offer>& offer,
                                                      Delivery delivery) const {
    // An attribute is replaced only if its whole value is a known SKU: with the tag "4.99" for
    // "gems_100", the value "gems_100" becomes "4.99", while "buy gems_100" stays as it is. The
    // delivery is a copy, so the offer keeps its SKUs.
    for (auto& [name, value] : delivery.attributes) {
        if (const auto tag = priceTags.find(value); tag != priceTags.end()) value = tag->second;
    }
    auto render = std::make_unique<OfferRender>();
    render->offer = offer;
    render->assets = std::make_unique<Core::AssetLoader::RemoteCatalogAssetLoader>(
        offer->id, delivery.assetBundle->address, options.fallbackObjects);
    render->attributes = std::make_shared<DynamicRenderer::AttributeLoader>(
        std::shared_ptr<const Offer>(offer), delivery.attributes);
    render->flowId = NewTraceId();
    // Moved last, because the address and the attributes are read from it above.
    render->delivery = std::move(delivery);
    return render;
}

// --- What else it is told

Task<Result<>> OffersModule::EnableOffer(std::string offerId, std::string source, std::string sourceId) {
    // Remembered even if no such offer is known yet: when a later answer brings it, FaultOf
    // switches it on.
    enabledInSession.insert(offerId);
    const auto known = std::ranges::find_if(offers, [&](const auto& offer) { return offer->id == offerId; });
    if (known != offers.end()) {
        (*known)->enabled = true;
        analytics.Send("offer_enabled_changed", {{"offer_id", offerId},
                                                 {"enabled", "True"},
                                                 {"source_type", source},
                                                 {"source_id", sourceId},
                                                 {"flow_id", screens.FlowOf(offerId)}});
    }
    return EnableOnServer(this, std::move(offerId), std::move(source), std::move(sourceId));
}

Task<Result<>> OffersModule::EnableOnServer(Handle<OffersModule> self, std::string offerId,
                                            std::string source, std::string sourceId) {
    TextMap about{{"offer_id", offerId}, {"flow_id", self->screens.FlowOf(offerId)}};
    // A copy, so that the outcome is still reported when the module ends during the request. After
    // the await `self` isn't used any more.
    const OfferAnalytics analytics = self->analytics;
    analytics.Send("enable_offer_server_request", about);
    ServiceRequest request{.route = "POST /api/v1/players/*/offers/*/enable",
                           .ids = {self->context->PlayerId(), offerId}};
    request.body = ToJson(EnableOfferRequest{self->context->GameId()});
    request.query = {{"source", source}, {"source_id", sourceId}};
    const Result<> enabled = co_await self->service.Ask(std::move(request));
    if (!enabled) {
        about.Set("status_code", std::to_string(StatusOf(enabled.error())));
        about.Set("error_message", Engine::Describe(enabled.error()));
    }
    analytics.Send(enabled ? "enable_offer_server_success" : "enable_offer_server_failed", about);
    co_return enabled;
}

Task<Result<>> OffersModule::ConfirmPurchase(const std::string& offerId, const std::string& productId,
                                             const std::string& transactionId) const {
    // Without a transaction ID no request is sent; the caller gets an error with status 400
    // instead.
    if (transactionId.empty()) {
        return Failed(Engine::MakeError<Vuderaz::Platform::ServiceError>(
            400, "transaction ID cannot be a null or empty value."));
    }
    ServiceRequest request{.route = "POST /api/v1/players/*/offers/*/products/*/confirm_purchase",
                           .ids = {context->PlayerId(), offerId, productId}};
    request.body = ToJson(ConfirmPurchaseRequest{context->GameId(), transactionId});
    return service.Ask(std::move(request));
}

}  // namespace VUV::Liveops::Offers
