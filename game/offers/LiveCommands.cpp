#include "game/offers/LiveCommands.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/DateText.h"
#include "engine/scene/World.h"
#include "game/offers/DownloadCommands.h"
#include "game/offers/LiveopsOffers.h"
#include "game/offers/OfferExecutor.h"
#include "game/offers/WheelController.h"
#include "game/server/ServerWrapper.h"
#include "game/store/StoreControlBase.h"
#include "liveops/core/logging/DezoLogger.h"
#include "liveops/sdk/store/StoreServiceAdapter.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/analytics/Analytics.h"
#include "platform/tools/ServiceCommands.h"
#include "protocol/primitives.pb.h"

namespace Game {
namespace {

using namespace VUV::Liveops;
using namespace Vuderaz::Platform;
using Engine::Json;
using Engine::Result;
using Engine::Task;
using Outcome = ServiceCommands::Outcome;
using Words = ServiceCommands::Words;

constexpr Rivoze::Server::Routes::Hook<protos::SingleString> triggers{"liveops.triggering.clientPush"};

// An SDK with everything in it. It goes with the platform.
class Workshop {
public:
    explicit Workshop(VuderazPlatform& platform)
        : wheels(std::make_shared<WheelController>(platform.Get<IPlatformNetworking>(),
                                                   platform.Get<PlatformPlayer>().AccountId())),
          service(platform.Get<IPlatformNetworking>(), liveAddress, "local"),
          playerId(platform.Get<PlatformPlayer>().AccountId()) {
        const auto take = [](const std::string&, std::function<void(const std::string&)> handler) {
            ServerWrapper::Instance().On(
                triggers,
                [handler = std::move(handler)](const protos::SingleString& push) { handler(push.value()); });
        };
        sdk = BuildLiveops(platform)
                  .WithQueueModule({{"service command", [](ActionType) { return true; }}})
                  .WithTriggeringSystem({liveAddress, platform.Get<Analytics::Analytics>().eventSent, take})
                  .WithWheel({wheels, liveAddress})
                  .WithBlast({liveAddress})
                  .WithCollectibles({liveAddress})
                  .WithOffers(OffersOfGame())
                  .WithContentSlot({liveAddress})
                  .Build();
        if (!sdk) throw std::invalid_argument("Live offers are switched off");
        wheels->module = sdk->Wheels();
        sdk->Initialize();
    }

    // What the game server of another game would do: the SDK itself never asks for it.
    Task<Result<Json>> Ask(ServiceRequest request) const { return service.Ask<Json>(std::move(request)); }

    std::shared_ptr<WheelController> wheels;
    std::unique_ptr<LiveOpsSDK> sdk;
    LiveopsService service;
    std::string playerId;
    // Where pages are shown, above the game.
    Engine::Handle<Engine::Canvas> canvas;
};

Workshop& Find(VuderazPlatform& platform) {
    auto* const known = platform.Find<Workshop>();
    return known != nullptr ? *known : platform.Add<Workshop>(platform);
}

// Answers that tell the player's place take the form in which they travel.
template <class T>
Json Written(const T& value) {
    return Engine::DataWriter(Engine::DataWriter::Enums::AsNames).Write(value);
}

ServiceCommands::Operation Does(const std::string& usage, VuderazPlatform& platform,
                                std::function<Outcome(Workshop&, const Words&)> run) {
    return {usage,
            [&platform, run = std::move(run)](const Words& words) { return run(Find(platform), words); }};
}

// --- Offers

Json Describe(const Offers::Offer& offer) {
    const Json metadata = Json::parse(offer.rawMetadata, nullptr, false);
    Json products = Json::array(), sections = Json::array();
    for (const Offers::Product& product : offer.products) products.push_back(product.id);
    for (const Offers::Delivery& delivery : offer.deliveries) {
        for (const std::string& section : delivery.sections) sections.push_back(section);
    }
    return {{"id", offer.id},           {"rule", metadata.is_object() ? metadata.value("Type", "") : ""},
            {"enabled", offer.enabled}, {"ends", Engine::ToIsoText(offer.endDate)},
            {"products", products},     {"sections", sections}};
}

Outcome ListOffers(Workshop& shop) {
    const auto asking = shop.sdk->Offers()->GetOffers();
    Workshop* const kept = &shop;
    const Result<> got = co_await asking;
    if (!got) co_return got.error();
    Json list = Json::array();
    for (const auto& offer : kept->sdk->Offers()->Offers()) list.push_back(Describe(*offer));
    co_return list;
}

Task<Result<>> HaveOffers(Workshop& shop) {
    if (!shop.sdk->Offers()->Offers().empty()) co_return Result<>{};
    const auto asking = shop.sdk->Offers()->GetOffers();
    co_return co_await asking;
}

// Ends when it stands there.
Outcome ShowOffers(Workshop& shop, std::string section) {
    Offers::OffersModule& offers = *shop.sdk->Offers();
    const Task<Result<>> asking = HaveOffers(shop);
    const Result<> got = co_await asking;
    if (!got) co_return got.error();
    const Task<> preparing = offers.Screens().Prepare();
    co_await preparing;
    if (offers.Screens().AvailableOffers(section).empty()) {
        co_return Engine::MakeError("No offer is on there: see `service offers list`");
    }
    if (!shop.canvas) {
        Engine::SceneObject& screen = Engine::World::Current().Create("Offers");
        shop.canvas = screen.Add<Engine::Canvas>();
        // Above a scene's own buttons, and below its dialogs: in one of these the player pays.
        constexpr int amongCanvases = 20;
        shop.canvas->order = amongCanvases;
    }
    const Engine::Completion<> loaded;
    const auto listening =
        Offers::OffersEvents::OnOfferLoaded.Subscribe([loaded](const auto&) { loaded.TrySet(); });
    offers.Screens().Show(section, {shop.canvas});
    const Task<> loading = loaded.Task();
    co_await loading;
    Offers::OffersEvents::OnOfferLoaded.Unsubscribe(listening);
    co_return Json{{"ok", true}};
}

// As in a game that leaves its offers to the platform's store.
Outcome BuyWithoutShop(Workshop& shop, VuderazPlatform& platform, std::string product) {
    const Task<Result<>> asking = HaveOffers(shop);
    const Result<> got = co_await asking;
    if (!got) co_return got.error();
    for (const auto& offer : shop.sdk->Offers()->Offers()) {
        const auto sold = std::ranges::find(offer->products, product, &Offers::Product::id);
        if (sold == offer->products.end()) continue;
        PlatformSDK::Store::StoreServiceAdapter adapter(
            platform.Get<Store::Store>(), LiveopsLogger(std::make_shared<Vuderaz::DezoLogger::DezoLogger>()),
            std::make_shared<OfferExecutor>());
        Offers::Offer own = *offer;
        own.source = Store::Product::liveOffers;
        const auto buying = adapter.StartPurchase({std::move(own), *sold});
        const Offers::StartPurchaseResponse response = co_await buying;
        if (!response.success) co_return Engine::MakeError(response.errorMessage);
        co_return Json{{"ok", true}};
    }
    co_return Engine::MakeError("No offer sells that: see `service offers list`");
}

void AddOffers(ServiceCommands& commands, VuderazPlatform& platform) {
    commands.Add("offers",
                 {Does("list", platform, [](Workshop& shop, const Words&) { return ListOffers(shop); }),
                  Does("show SECTION", platform,
                       [](Workshop& shop, const Words& words) { return ShowOffers(shop, words.Text(0)); }),
                  Does("hide SECTION", platform,
                       [](Workshop& shop, const Words& words) {
                           shop.sdk->Offers()->Screens().Destroy(words.Text(0));
                           return Done();
                       }),
                  Does("enable ID", platform,
                       [](Workshop& shop, const Words& words) {
                           return Told(shop.sdk->Offers()->EnableOffer(words.Text(0), "command", "service"));
                       }),
                  Does("confirm OFFER PRODUCT NUMBER", platform,
                       [](Workshop& shop, const Words& words) {
                           return Told(shop.sdk->Offers()->ConfirmPurchase(words.Text(0), words.Text(1),
                                                                           words.Text(2)));
                       }),
                  Does("adapter PRODUCT", platform, [&platform](Workshop& shop, const Words& words) {
                      return BuyWithoutShop(shop, platform, words.Text(0));
                  })});
}

// --- Wheels and the queue

Outcome ListWheels(Workshop& shop) {
    Workshop* const kept = &shop;
    const auto asking = shop.sdk->Wheels()->GetWheels();
    const Result<> got = co_await asking;
    if (!got) co_return got.error();
    Json list = Json::array();
    for (const Wheel::GroupedWheelMetadata& group : kept->sdk->Wheels()->Wheels()) {
        Json wheels = Json::object();
        for (const Wheel::WheelMetadata& wheel : group.wheels)
            wheels[wheel.id] = {{"tickets", wheel.tickets}};
        list.push_back({{"id", group.id}, {"manual", group.manual}, {"wheels", wheels}});
    }
    co_return list;
}

void AddWheels(ServiceCommands& commands, VuderazPlatform& platform) {
    commands.Add(
        "wheels",
        {Does("list", platform, [](Workshop& shop, const Words&) { return ListWheels(shop); }),
         // Ends when it is there; the player may take their time.
         Does("show ID", platform,
              [](Workshop& shop, const Words& words) {
                  const auto showing = shop.sdk->Wheels()->ShowGroupedWheel(words.Text(0));
                  return shop.wheels->Popup() != nullptr ? Done() : Told(showing);
              }),
         Does("segment ID", platform,
              [](Workshop& shop, const Words& words) {
                  const auto showing = shop.sdk->Wheels()->ShowTriggeredWheelFromSegment(words.Text(0));
                  return shop.wheels->Popup() != nullptr ? Done() : Told(showing);
              }),
         Does("spin", platform,
              [](Workshop& shop, const Words&) {
                  return Told(shop.sdk->Wheels()->Spin(shop.wheels->VisibleWheel()));
              }),
         Does("buy", platform,
              [](Workshop& shop, const Words&) {
                  return Told(shop.sdk->Wheels()->PurchasePremiumTicket(shop.wheels->VisibleWheel()));
              }),
         Does("close", platform, [](Workshop& shop, const Words&) {
             if (WheelPopup* const wheel = shop.wheels->Popup()) wheel->Close();
             return Done();
         })});
    commands.Add("queue", {Does("send EVENT", platform,
                                [&platform](Workshop&, const Words& words) {
                                    platform.Get<Analytics::IAnalytics>().SendEvent(words.Text(0));
                                    return Done();
                                }),
                           Does("next", platform,
                                [](Workshop& shop, const Words&) {
                                    shop.sdk->Queue()->ProcessQueue();
                                    return Done();
                                }),
                           Does("list", platform, [](Workshop& shop, const Words&) {
                               Json list = Json::array();
                               for (const LiveopsAction& action : shop.sdk->Queue()->Waiting()) {
                                   list.push_back({{"type", std::string(Engine::NameOf(action.type))},
                                                   {"content", action.contentId}});
                               }
                               return Told(list);
                           })});
}

// --- Albums and blasts

// Prizes are among the player's orders, and come as they do.
Outcome Won(Task<Result<Json>> drawing) {
    const Result<Json> drawn = co_await drawing;
    StoreControlBase::SolvePendingOrders();
    co_return drawn;
}

// Tells the SDK of it as a screen with balloons would.
Outcome Pop(Workshop& shop, int blast, int place) {
    Workshop* const kept = &shop;
    const auto looking = shop.sdk->Blasts()->GetPlayerDetails(blast);
    const Result<Blast::PlayerDetailsMetadata> details = co_await looking;
    if (!details) co_return details.error();
    Blast::BlastModule::Happening flip{.what = "flip_symbol",
                                       .outcome = "requested",
                                       .blastId = blast,
                                       .boardId = static_cast<int>(details->boardId),
                                       .symbolIndex = place};
    kept->sdk->Blasts()->Report(flip);
    const Outcome popping = Won(kept->Ask({.route = "POST /api/v1/games/*/player/*/blast/*/flip",
                                           .ids = {liveGameId, kept->playerId, std::to_string(blast)},
                                           .body = Json{{"index", place}}.dump()}));
    const Result<Json> popped = co_await popping;
    flip.outcome = popped ? "success" : "failure";
    if (!popped) {
        flip.errorType = std::to_string(StatusOf(popped.error()));
        flip.errorMessage = Engine::Describe(popped.error());
    }
    kept->sdk->Blasts()->Report(flip);
    co_return popped;
}

void AddAlbums(ServiceCommands& commands, VuderazPlatform& platform) {
    commands.Add(
        "albums",
        {Does("list", platform,
              [](Workshop& shop, const Words&) { return Told(shop.sdk->Collectibles()->GetPlayerAlbums()); }),
         Does("finished", platform,
              [](Workshop& shop, const Words&) {
                  return Told(shop.sdk->Collectibles()->GetPlayerFinishedAlbums());
              }),
         Does("show ID", platform,
              [](Workshop& shop, const Words& words) {
                  return Told(shop.sdk->Collectibles()->GetAlbumDetails(words.Int(0)));
              }),
         Does("pack ID", platform,
              [](Workshop& shop, const Words& words) {
                  return Told(shop.sdk->Collectibles()->GetPackDetails(words.Int(0)));
              }),
         Does("open ID", platform, [](Workshop& shop, const Words& words) {
             return Won(shop.Ask({"POST /api/v1/games/*/players/*/packs/*/open",
                                  {liveGameId, shop.playerId, words.Text(0)}}));
         })});
    commands.Add("blasts",
                 {Does("list", platform,
                       [](Workshop& shop, const Words&) { return Told(shop.sdk->Blasts()->GetBlasts()); }),
                  Does("show ID", platform,
                       [](Workshop& shop, const Words& words) {
                           return Told(shop.sdk->Blasts()->GetPlayerDetails(words.Int(0)));
                       }),
                  Does("pop ID PLACE", platform, [](Workshop& shop, const Words& words) {
                      return Pop(shop, words.Int(0), words.Int(1));
                  })});
}

}  // namespace

void AddLiveCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    AddOffers(commands, platform);
    AddWheels(commands, platform);
    AddAlbums(commands, platform);
    AddDownloadCommands(commands, platform);
}

}  // namespace Game
