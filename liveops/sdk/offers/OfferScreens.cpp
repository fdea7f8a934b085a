/*
 * Brings the pages of offers from their assets to a canvas, and turns the events and buttons of
 * those pages into analytics, OffersEvents and purchases. Take() replaces the list of renders,
 * Prepare() fetches their assets, and Show() hands pages that are ready to canvases through
 * Render(). These steps share that one list, which listeners may change while it is being walked.
 * Work that waits holds handles, and OfferRender::Close() renews them, so an older Render() gives
 * up at its next check.
 */
#include "liveops/sdk/offers/OfferScreens.h"

#include <algorithm>
#include <charconv>
#include <nlohmann/json.hpp>

#include "engine/async/WhenAll.h"
#include "engine/core/Text.h"
#include "engine/data/ReadData.h"
#include "engine/ui/UiRect.h"

namespace VUV::Liveops::Offers {
namespace {

using namespace DynamicRenderer;
using Core::AssetLoader::AssetType;
using Engine::Handle;
using Engine::Result;
using Engine::Task;

// Both are in small letters because HandleCTA() lowers the event before it compares; with a
// capital here nothing would match.
constexpr std::string_view purchaseLink = "offer://purchase?product=", closeLink = "offer://close";

// Letters' case doesn't count, so "Shop" finds "shop".
bool IsIn(const OfferRender& render, const std::string& section) {
    return std::ranges::any_of(render.delivery.sections, [&](const std::string& known) {
        return Engine::ToLower(known) == Engine::ToLower(section);
    });
}

// "itemInfoId" becomes "item_info_id", as whoever reads the events knows it.
Engine::Json InSnakeCase(const Engine::Json& json) {
    if (json.is_array()) {
        Engine::Json list = Engine::Json::array();
        for (const Engine::Json& element : json) list.push_back(InSnakeCase(element));
        return list;
    }
    if (!json.is_object()) return json;
    Engine::Json object = Engine::Json::object();
    for (const auto& [key, value] : json.items()) {
        std::string name;
        char before = '_';
        for (const char letter : key) {
            const bool isLarge = letter >= 'A' && letter <= 'Z';
            // An underscore goes only where a capital follows a small letter or a digit:
            // "level2Max" becomes "level2_max", but "SKUPrice" becomes "skuprice". The first
            // letter is measured against the '_' that before starts with, so "Id" becomes "id".
            const bool wasSmall = (before >= 'a' && before <= 'z') || (before >= '0' && before <= '9');
            if (isLarge && wasSmall) name += '_';
            name += isLarge ? static_cast<char>(letter + 'a' - 'A') : letter;
            before = letter;
        }
        // Keys that come out alike share one place, and the later value stands.
        object[name] = InSnakeCase(value);
    }
    return object;
}

// What a page's controller knows of where it belongs.
struct Origin {
    // Only compared with this in Find(), not followed; it tells the pages of another OfferScreens
    // apart.
    const OfferScreens* screens;
    // Weak, because the render owns the controller that carries this; a shared pointer would close
    // a circle and keep both alive.
    std::weak_ptr<const OfferRender> render;
};

template <class T>
std::string Told(const T& value) {
    return Engine::WriteJson(InSnakeCase(Engine::DataWriter().Write(value)));
}

}  // namespace

// The handles are renewed even when there is no controller yet, which calls off a Render() that
// still waits for its template. The controller object stays until Render() replaces it or the
// render ends.
void OfferRender::Close() {
    RenewHandles();
    if (controller) controller->Destroy();
}

bool OfferRender::IsShowing() const {
    const Engine::SceneObject* const view = controller ? controller->View().ViewObject() : nullptr;
    return view != nullptr && view->IsActive();
}

OfferScreens::OfferScreens(LiveopsLogger logger, OfferAnalytics analytics, const OffersManager& manager,
                           const PriceTags& priceTags, Countdown countdown)
    : logger(std::move(logger)),
      analytics(std::move(analytics)),
      manager(manager),
      priceTags(priceTags),
      countdown(std::move(countdown)) {
    const Handle<OfferScreens> self = this;
    // One subscriber serves four events. It drops controllers that Find() doesn't know, and a null
    // step means that nothing goes to analytics. The shared pointer from Find() keeps the render
    // alive while told runs, even if a listener takes it off the list.
    const auto follow = [this, self](auto& event, const char* what, auto& told, const char* step) {
        event.Subscribe(self, [this, what, &told, step](const DynamicControllerArgs& args) {
            const auto render = Find(*args.controller);
            if (!render) return;
            this->logger.LogInfo("Offer {offer} {what}", render->offer->id, what);
            if (step != nullptr) Tell(step, *render);
            told({*render, *args.controller});
        });
    };
    follow(DynamicRendererEvents::OnLoad, "loaded", OffersEvents::OnOfferLoaded, "render_success");
    follow(DynamicRendererEvents::OnShow, "shown", OffersEvents::OnOfferShown, "display_offer");
    follow(DynamicRendererEvents::OnHide, "hidden", OffersEvents::OnOfferHidden, nullptr);
    follow(DynamicRendererEvents::OnDestroyed, "destroyed", OffersEvents::OnOfferDestroyed, nullptr);
    DynamicRendererEvents::OnCTA.Subscribe(self,
                                           [this](const DynamicControllerCTAArgs& args) { HandleCTA(args); });
}

std::shared_ptr<const OfferRender> OfferScreens::Find(const IDynamicViewController& controller) const {
    // The pointer form of any_cast gives null for a context of another type instead of throwing.
    // The result is also empty once the render is gone.
    const auto* const origin = std::any_cast<Origin>(&controller.Context());
    return origin != nullptr && origin->screens == this ? origin->render.lock() : nullptr;
}

void OfferScreens::Tell(const std::string& step, const OfferRender& render,
                        const std::string& problem) const {
    TextMap about{{"offer_id", render.offer->id}, {"flow_id", render.flowId}};
    if (!problem.empty()) about.Set("error_message", problem);
    analytics.Send(step, std::move(about));
}

void OfferScreens::Take(std::vector<std::unique_ptr<OfferRender>> newRenders) {
    // The new list stands before the old pages close, so whoever hears of a page's end already
    // finds the new ones. The old list holds its renders until the last of them is closed.
    const auto old = std::exchange(
        renders, {std::make_move_iterator(newRenders.begin()), std::make_move_iterator(newRenders.end())});
    for (const auto& render : old) render->Close();
}

std::string OfferScreens::FlowOf(const std::string& offerId) const {
    const auto found =
        std::ranges::find_if(renders, [&](const auto& render) { return render->offer->id == offerId; });
    return found != renders.end() ? (*found)->flowId : "";
}

// --- Their files

Task<> OfferScreens::Prepare() { return PrepareAll(this); }

Task<> OfferScreens::PrepareAll(Handle<OfferScreens> self) {
    // What is needed after a wait is copied here, since Take() may replace the renders in the
    // meantime.
    struct Preparation {
        std::string offerId, flowId;
        Handle<Core::AssetLoader::IAssetLoader> assets;
        Task<Result<>> task;
    };
    std::vector<Preparation> preparations;
    for (const auto& render : self->renders) {
        preparations.push_back(
            {render->offer->id, render->flowId, *render->assets, render->assets->PrepareAssets()});
    }
    for (const auto& [offerId, flowId, assets, task] : preparations) {
        const Result<> ready = co_await task;
        // The module may have gone during the wait, so self is tested before it is touched again.
        if (!self) co_return;
        // Another answer may have come meanwhile.
        if (!assets) continue;
        const std::string problem = ready ? "" : Engine::Describe(ready.error());
        self->analytics.Send("offer_download", {{"offer_id", offerId},
                                                {"flow_id", flowId},
                                                {"is_success", YesOrNo(ready.IsSuccessful())},
                                                {"error_message", problem}});
        if (!ready) self->logger.LogWarning("The page of {offer} isn't ready: {problem}", offerId, problem);
    }
    Engine::Json whole = Engine::Json::array();
    // Built from the pages held now, not from the results above: a page counts if its assets are
    // ready at this moment.
    for (const auto& render : self->renders) {
        if (render->assets->IsReady()) whole.push_back(render->offer->id);
    }
    if (!preparations.empty()) {
        self->analytics.Send("offer_downloads_finished", {{"offer_ids_success", whole.dump()},
                                                          {"offers_count", std::to_string(whole.size())}});
    }
}

// --- On the screen

OffersEvents::List OfferScreens::AvailableOffers(const std::string& section) {
    OffersEvents::List available;
    for (const auto& render : std::vector(renders)) {
        const Offer& offer = *render->offer;
        const bool isValid = manager.ValidateOffer(offer).valid;
        // The first reason wins: an offer both disabled and invalid is told as not enabled. The
        // text starts with a space because it follows the id, as in "Offer id: 7 is not enabled".
        const char* const problem = !offer.enabled               ? " is not enabled"
                                    : !isValid                   ? " is not valid"
                                    : !render->assets->IsReady() ? " is not ready to render"
                                                                 : nullptr;
        // The section matters only to an offer without a problem; the others are told whatever
        // section was asked for.
        if (problem == nullptr && !IsIn(*render, section)) continue;
        const std::string message = problem != nullptr ? "Offer id: " + offer.id + problem : "";
        analytics.Send("available_offer", {{"flow_id", render->flowId},
                                           {"offer_id", offer.id},
                                           {"is_available", YesOrNo(problem == nullptr)},
                                           {"message", message},
                                           {"section", section}});
        if (problem == nullptr) {
            available.push_back(render->offer);
        } else {
            logger.LogInfo("{message}", message);
        }
        // A disabled offer keeps its place even when it is invalid, and so does one whose assets
        // aren't ready. Only an enabled offer that fails validation leaves the list.
        if (!offer.enabled || isValid) continue;
        // It leaves the list before it closes, so a listener to the closing no longer finds it
        // there. The copy that the loop walks keeps the render alive meanwhile.
        std::erase(renders, render);
        render->Close();
    }
    return available;
}

Task<Result<>> OfferScreens::Show(const std::string& section,
                                  const std::vector<Handle<Engine::Canvas>>& canvases) {
    std::vector<Task<Result<>>> pages;
    const std::vector known = renders;
    // This only moves forward, so no page is given to two canvases. A canvas that is gone uses up
    // no page: with one gone, then A and B, and a single fitting page, A gets it and B ends the
    // loop.
    auto next = known.begin();
    for (const Handle<Engine::Canvas>& canvas : canvases) {
        if (!canvas) {
            logger.LogError("A canvas for {section} is gone", section);
            continue;
        }
        next = std::find_if(next, known.end(), [&](const auto& render) {
            // Closing a page for an earlier canvas may have led a listener to change renders, so a
            // page from the copy must still be in the list.
            return std::ranges::count(renders, render) > 0 && render->offer->enabled &&
                   render->assets->IsReady() && !render->IsShowing() && IsIn(*render, section);
        });
        if (next == known.end()) {
            logger.LogInfo("No more offers for {section}", section);
            break;
        }
        // It may have been asked for a moment ago, and be on its way. Whoever hears that it goes may ask for
        // it, too: this wish counts.
        (*next)->Close();
        (*next)->RenewHandles();
        // The handle to the render is made here, after the renewal; one made before it would
        // already be void.
        pages.push_back(Render(this, **next++, canvas));
    }
    return Engine::WhenAll(std::move(pages));
}

Task<Result<>> OfferScreens::Render(Handle<OfferScreens> self, Handle<OfferRender> render,
                                    Handle<Engine::Canvas> canvas) {
    self->Tell("render_requested", *render);
    const Result<> loaded = co_await render->assets->LoadAssets({{"template", AssetType::Text}});
    // Any of the three may have gone while the template loaded. The caller gets an error, but
    // analytics hears nothing of it.
    if (!self || !render || !canvas) co_return Engine::MakeError("The offer was given up");
    if (!loaded) {
        const std::string problem = "Failed to load template: " + Engine::Describe(loaded.error());
        self->logger.LogError("{problem}", problem);
        self->Tell("render_failure", *render, problem);
        co_return loaded;
    }
    const Engine::Vec2 size = Engine::UiRect::Of(canvas->Object())->Size();
    DynamicView::Options options;
    options.logger = std::make_shared<LiveopsLogger>(self->logger);
    options.assetLoader = *render->assets;
    options.name = render->offer->id;
    options.canvas = canvas;
    options.attributeLoader = render->attributes;
    options.countdown = self->countdown;
    // The parser is built first, because options is moved from in the next statement. A failed
    // load has returned above, so the template is read without a test.
    auto parser = std::make_unique<DynamicViewHTMLParser>(*render->assets->GetAsset<std::string>("template"),
                                                          Viewport{size.x, size.y}, options.logger);
    // Stored in the render before it loads, so that Close() can reach it during the load.
    render->controller = std::make_unique<DynamicViewController>(
        std::move(options), std::move(parser), Origin{self.Get(), render->weak_from_this()});
    const Result<> built = co_await render->controller->Load();
    // If the page was closed or shown anew during the load, the old handle is void. Without this
    // test the older run would show the newer run's controller.
    if (!self || !render) co_return Engine::MakeError("The offer was given up");
    if (built) {
        render->controller->Show();
    } else {
        self->logger.LogError("Offer {offer} failed to load", render->offer->id);
        self->Tell("render_failure", *render, "render failed");
    }
    co_return built;
}

// Here letters' case counts.
bool OfferScreens::Destroy(const std::string& section) {
    bool wasShown = false;
    for (const auto& render : std::vector(renders)) {
        const std::vector<std::string>& sections = render->delivery.sections;
        if (std::ranges::find(sections, section) == sections.end()) continue;
        // Asked before Close(), which takes the page off the screen. Pages that aren't showing are
        // closed as well, which calls off a Render() under way.
        wasShown |= render->IsShowing();
        render->Close();
    }
    return wasShown;
}

// --- Its buttons

void OfferScreens::HandleCTA(const DynamicControllerCTAArgs& args) {
    const auto render = Find(*args.controller);
    if (!render) return;
    // A click is told whatever its action is; only "event" leads further.
    analytics.Send("offer_click", {{"offer_id", render->offer->id},
                                   {"cta_action", args.action},
                                   {"cta_string", args.event},
                                   {"flow_id", render->flowId}});
    if (args.action != "event") return;
    // Lowered for comparing only; the error below keeps the page's own spelling. The close link
    // must match as a whole, while the purchase link may stand anywhere in the text.
    const std::string link = Engine::ToLower(args.event);
    if (link == closeLink) return args.controller->Destroy();
    if (link.find(purchaseLink) != link.npos) return StartPurchase(*render, link);
    logger.LogError("Offer {offer} has a button that leads nowhere: {event}", render->offer->id, args.event);
}

// The first product is 1. Whatever the page says behind it is its own.
void OfferScreens::StartPurchase(const OfferRender& render, const std::string& link) {
    std::string_view number = std::string_view(link).substr(link.find(purchaseLink) + purchaseLink.size());
    number = number.substr(0, number.find_first_of("&#"));
    std::size_t place = 0;
    const auto read = std::from_chars(number.data(), number.data() + number.size(), place);
    // The place is unsigned, so without the max a 0 would wrap round to a huge number. This way 0
    // and 1 both mean the first product.
    place = std::max<std::size_t>(place, 1) - 1;
    // Refuses an empty number, one too large for the type, one with something behind it such as
    // "2x", and one beyond the list: with three products, 4 becomes place 3 and is refused.
    if (read.ec != std::errc() || read.ptr != number.data() + number.size() ||
        place >= render.offer->products.size()) {
        return logger.LogError("Offer {offer} has no such product: {link}", render.offer->id, link);
    }
    Buy(*this, render, place);
}

TextMap OfferScreens::PurchaseParameters(const OfferRender& render, const Product& product) const {
    // A product without a price goes out with an empty sku, and a sku without a price tag with an
    // empty display price.
    const std::string sku = product.price ? product.price->sku : "";
    const auto tag = priceTags.find(sku);
    return {{"payment_type", "IAP"},
            {"sku", sku},
            {"sku_display_price", tag != priceTags.end() ? tag->second : ""},
            {"rewards", Told(product.content)},
            {"offer_id", render.offer->id},
            {"product_id", product.id},
            {"flow_id", render.flowId}};
}

// Goes on when the page, and the module with it, may be gone.
Task<> OfferScreens::Buy(OfferScreens& self, const OfferRender& render, std::size_t place) {
    // Copies, because neither self nor render is touched once the purchase is awaited.
    const LiveopsLogger logger = self.logger;
    const OfferAnalytics analytics = self.analytics;
    const std::string offer = render.offer->id;
    // Put together once, before the wait, so the start and the outcome carry the same values.
    TextMap parameters = self.PurchaseParameters(render, render.offer->products[place]);
    analytics.Send("purchase_start", parameters);
    const StartPurchaseResponse response = co_await self.manager.BuyOffer(render.offer, place);
    if (response.success) {
        logger.LogInfo("Purchase for offer {0} success!", offer);
        analytics.Send("purchase_success", parameters);
        co_return;
    }
    // Whatever isn't a success comes here, Cancel and Pending included; error_type tells them
    // apart.
    const std::string type(Engine::NameOf(response.errorType));
    logger.LogWarning("Purchase for offer {0} failed with {1} - {2}", offer, type, response.errorMessage);
    parameters.Set("error_type", type);
    parameters.Set("error_message", response.errorMessage);
    analytics.Send("purchase_failure", parameters);
}

}  // namespace VUV::Liveops::Offers
