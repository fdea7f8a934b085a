#pragma once

#include "engine/ui/Canvas.h"
#include "game/offers/WheelController.h"
#include "liveops/sdk/core/LiveOpsSDK.h"
#include "platform/tools/ServiceCommands.h"

namespace Game {

// An SDK with everything in it, for commands. The first that needs it makes it, and it goes with the
// platform.
class LiveWorkshop {
public:
    using ServiceCommands = Vuderaz::Platform::ServiceCommands;
    using VuderazPlatform = Vuderaz::Platform::VuderazPlatform;

    explicit LiveWorkshop(VuderazPlatform& platform);

    // A command that works here.
    static ServiceCommands::Operation Does(
        const std::string& usage, VuderazPlatform& platform,
        std::function<ServiceCommands::Outcome(LiveWorkshop&, const Engine::Words&)> run);

    // What the game server of another game would do: the SDK itself never asks for it.
    Engine::Task<Engine::Result<Engine::Json>> Ask(Vuderaz::Platform::ServiceRequest request) const {
        return service.Ask<Engine::Json>(std::move(request));
    }

    std::shared_ptr<WheelController> wheels;
    std::unique_ptr<VUV::Liveops::LiveOpsSDK> sdk;
    std::string playerId;
    // Where pages are shown, above the game.
    Engine::Handle<Engine::Canvas> canvas;
    // The blast that somebody looks at.
    std::optional<VUV::Liveops::Blast::BlastModule::Happening> shownBlast;

private:
    VUV::Liveops::LiveopsService service;
};

// What all commands of live offers speak of.
namespace LiveWords {
using namespace VUV::Liveops;
using namespace Vuderaz::Platform;
using Engine::Json;
using Engine::Result;
using Engine::Task;
using Outcome = ServiceCommands::Outcome;
constexpr auto Does = &LiveWorkshop::Does;
}  // namespace LiveWords

}  // namespace Game
