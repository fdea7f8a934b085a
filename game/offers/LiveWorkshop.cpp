/*
 * Sets up a live offers SDK for service commands and runs each command against it. A wrapped
 * command looks up the platform's workshop, or adds one, only when it is called. The constructor
 * makes the wheel controller first, because the builder takes it, and gives it the wheel module
 * once the SDK exists. Initialize comes last.
 */
#include "game/offers/LiveWorkshop.h"

#include "game/offers/LiveopsOffers.h"
#include "game/server/ServerWrapper.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/analytics/Analytics.h"
#include "protocol/primitives.pb.h"

namespace Game {

using namespace Vuderaz::Platform;

namespace {

constexpr Rivoze::Server::Routes::Hook<protos::SingleString> triggers{"liveops.triggering.clientPush"};

// The first argument goes unused, since the route is fixed by `triggers`; the handler gets only
// the string inside the message.
void TakePushes(const std::string&, std::function<void(const std::string&)> handler) {
    ServerWrapper::Instance().On(triggers, [handler = std::move(handler)](const protos::SingleString& push) {
        handler(push.value());
    });
}

}  // namespace

LiveWorkshop::LiveWorkshop(VuderazPlatform& platform)
    : playerId(platform.Get<PlatformPlayer>().AccountId()),
      service(platform.Get<IPlatformNetworking>(), liveAddress, "local") {
    wheels = std::make_shared<WheelController>(platform.Get<IPlatformNetworking>(), playerId);
    sdk = BuildLiveops(platform)
              .WithQueueModule({{"service command", [](VUV::Liveops::ActionType) { return true; }}})
              .WithTriggeringSystem({liveAddress, platform.Get<Analytics::Analytics>().eventSent, TakePushes})
              .WithWheel({wheels, liveAddress})
              .WithBlast({liveAddress})
              .WithCollectibles({liveAddress})
              .WithOffers(OffersOfGame())
              .WithContentSlot({liveAddress})
              .Build();
    // Build can give nothing, and the lines below go straight through the pointer. The throw also
    // keeps the command that asked from running.
    if (!sdk) throw std::invalid_argument("Live offers are switched off");
    wheels->module = sdk->Wheels();
    // Whoever tries it wants to see what it tells.
    sdk->Analytics().SetAllowList({});
    sdk->Initialize();
}

ServiceCommands::Operation LiveWorkshop::Does(
    const std::string& usage, VuderazPlatform& platform,
    std::function<ServiceCommands::Outcome(LiveWorkshop&, const Words&)> run) {
    return {usage, [&platform, run = std::move(run)](const Words& words) {
                auto* const known = platform.Find<LiveWorkshop>();
                return run(known != nullptr ? *known : platform.Add<LiveWorkshop>(platform), words);
            }};
}

}  // namespace Game
