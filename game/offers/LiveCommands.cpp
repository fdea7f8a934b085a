/*
 * Lets whoever types service commands list, show, hide, enable and buy live offers, and choose
 * which SDK events are sent. The handlers work on a LiveWorkshop, whose SDK and canvas they share.
 * Showing and buying first go through `HaveOffers`, which fetches only when no offers are there,
 * while `list` always fetches. What goes wrong comes back as an error in the command's outcome.
 * `AddLiveCommands` is the way in and registers the prize and download commands as well.
 */
#include "game/offers/LiveCommands.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/DateText.h"
#include "engine/scene/World.h"
#include "game/offers/LiveWorkshop.h"
#include "game/offers/OfferExecutor.h"
#include "liveops/core/logging/DezoLogger.h"
#include "liveops/sdk/store/StoreServiceAdapter.h"

namespace Game {

namespace {

using namespace LiveWords;

Json Describe(const Offers::Offer& offer) {
    // Parsed without exceptions: broken text gives a value that is no object, and the rule is then
    // shown as empty.
    const Json metadata = Json::parse(offer.rawMetadata, nullptr, false);
    Json products = Json::array(), sections = Json::array();
    for (const Offers::Product& product : offer.products) products.push_back(product.id);
    // Sections of all deliveries go into one flat list, so one that two deliveries name appears
    // twice.
    for (const Offers::Delivery& delivery : offer.deliveries) {
        for (const std::string& section : delivery.sections) sections.push_back(section);
    }
    return {{"id", offer.id},           {"rule", metadata.is_object() ? metadata.value("Type", "") : ""},
            {"enabled", offer.enabled}, {"ends", Engine::ToIsoText(offer.endDate)},
            {"products", products},     {"sections", sections}};
}

Outcome ListOffers(LiveWorkshop& shop) {
    const auto asking = shop.sdk->Offers()->GetOffers();
    LiveWorkshop* const kept = &shop;
    // This result only tells whether fetching worked; the offers themselves are then read from the
    // module.
    const Result<> got = co_await asking;
    if (!got) co_return got.error();
    Json list = Json::array();
    for (const auto& offer : kept->sdk->Offers()->Offers()) list.push_back(Describe(*offer));
    co_return list;
}

Task<Result<>> HaveOffers(LiveWorkshop& shop) {
    // An empty list counts as not fetched, so while there are no offers each call asks again.
    if (!shop.sdk->Offers()->Offers().empty()) co_return Result<>{};
    co_return co_await shop.sdk->Offers()->GetOffers();
}

// Ends when it stands there.
Outcome ShowOffers(LiveWorkshop& shop, std::string section) {
    Offers::OffersModule& offers = *shop.sdk->Offers();
    const Result<> got = co_await HaveOffers(shop);
    if (!got) co_return got.error();
    co_await offers.Screens().Prepare();
    // Asked after `Prepare` and before the canvas is made, so a section without offers ends in an
    // error and leaves no empty screen behind.
    if (offers.Screens().AvailableOffers(section).empty()) {
        co_return Engine::MakeError("No offer is on there: see `service offers list`");
    }
    // Kept in the workshop, so that later sections are shown on the same canvas.
    if (!shop.canvas) {
        Engine::SceneObject& screen = Engine::World::Current().Create("Offers");
        shop.canvas = screen.Add<Engine::Canvas>();
        // Above a scene's own buttons, and below its dialogs: in one of these the player pays.
        constexpr int amongCanvases = 20;
        shop.canvas->order = amongCanvases;
    }
    co_return co_await Told(offers.Screens().Show(section, {shop.canvas}));
}

// As in a game that leaves its offers to the platform's store.
Outcome BuyWithoutShop(LiveWorkshop& shop, VuderazPlatform& platform, std::string product) {
    const Result<> got = co_await HaveOffers(shop);
    if (!got) co_return got.error();
    for (const auto& offer : shop.sdk->Offers()->Offers()) {
        // The first offer that holds the product is the one bought from, even if others sell it
        // too.
        const auto sold = std::ranges::find(offer->products, product, &Offers::Product::id);
        if (sold == offer->products.end()) continue;
        // Lives in this coroutine until the purchase has been answered, because the wait below is
        // within its scope.
        PlatformSDK::Store::StoreServiceAdapter adapter(
            platform.Get<Store::Store>(), LiveopsLogger(std::make_shared<Vuderaz::DezoLogger::DezoLogger>()),
            std::make_shared<OfferExecutor>());
        // A copy, so that the changed source does not reach the module's own offer. `sold` still
        // points into the original's products, which is why moving the copy away below leaves it
        // valid.
        Offers::Offer own = *offer;
        own.source = Store::Product::liveOffers;
        const Offers::StartPurchaseResponse response =
            co_await adapter.StartPurchase({std::move(own), *sold});
        if (!response.success) co_return Engine::MakeError(response.errorMessage);
        co_return Json{{"ok", true}};
    }
    // Reached only when no offer holds the product, since the loop returns after its first
    // purchase attempt, whether that succeeds or fails.
    co_return Engine::MakeError("No offer sells that: see `service offers list`");
}

// Of what the SDK tells only these events are sent, or else the usual ones.
Outcome Report(LiveWorkshop& shop, const Words& events) {
    std::vector<std::string> allowed;
    for (std::size_t i = 0; i < events.Count(); ++i) allowed.push_back(events.Text(i));
    // `report a b` allows just these two events; a bare `report` passes nullopt, not an empty
    // list, and so brings back the usual ones.
    shop.sdk->Analytics().SetAllowList(allowed.empty() ? std::nullopt : std::optional(allowed));
    return Done();
}

void AddOffers(ServiceCommands& commands, VuderazPlatform& platform) {
    commands.Add(
        "offers",
        {Does("list", platform, [](LiveWorkshop& shop, const Words&) { return ListOffers(shop); }),
         Does("show SECTION", platform,
              [](LiveWorkshop& shop, const Words& words) { return ShowOffers(shop, words.Text(0)); }),
         Does("hide SECTION", platform,
              [](LiveWorkshop& shop, const Words& words) {
                  // `Destroy` tells whether something was shown in that section, and this decides
                  // between success and the message.
                  return DoneIf(shop.sdk->Offers()->Screens().Destroy(words.Text(0)),
                                "No offer is shown there");
              }),
         Does("enable ID", platform,
              [](LiveWorkshop& shop, const Words& words) {
                  return Told(shop.sdk->Offers()->EnableOffer(words.Text(0), "command", "service"));
              }),
         Does("report [EVENT...]", platform, Report),
         Does("flag NAME", platform,
              [](LiveWorkshop& shop, const Words& words) {
                  return Told(Json{{"isEnabled", shop.sdk->IsEnabled(words.Text(0))}});
              }),
         Does("confirm OFFER PRODUCT NUMBER", platform,
              [](LiveWorkshop& shop, const Words& words) {
                  // The words go on in the order typed: offer, product, number.
                  return Told(
                      shop.sdk->Offers()->ConfirmPurchase(words.Text(0), words.Text(1), words.Text(2)));
              }),
         Does("adapter PRODUCT", platform, [&platform](LiveWorkshop& shop, const Words& words) {
             // Buying needs the platform's store besides the workshop, hence the captured
             // reference; the platform must outlive the command.
             return BuyWithoutShop(shop, platform, words.Text(0));
         })});
}

}  // namespace

void AddLiveCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    AddOffers(commands, platform);
    AddPrizeCommands(commands, platform);
    AddDownloadCommands(commands, platform);
}

}  // namespace Game
