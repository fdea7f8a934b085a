#include "game/startup/VellocBenchmarking.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <utility>

#include "engine/core/Journal.h"
#include "engine/data/ReadData.h"
#include "engine/drive/Drive.h"
#include "engine/scene/World.h"
#include "engine/storage/Content.h"
#include "game/server/GameInitializer.h"
#include "game/startup/GamePlatform.h"
#include "game/state/AnalyticsHandler.h"
#include "platform/analytics/MessageEvent.h"
#include "platform/core/VuderazPlatform.h"
#include "platform/core/device/IPlatformDeviceInfo.h"
#include "protocol/catalog/technicalperformance/tracking_summary.pb.h"

namespace Rivoze {
namespace {

using Vuderaz::Graphics::VellocConfig;
using Vuderaz::Platform::TextMap;

// Where players spend their time.
constexpr std::string_view mainScenes[] = {"BusinessScene", "GameScene", "AttackScene", "RaidScene",
                                           "CoinDozerScene"};

VellocConfig OwnConfiguration() {
    const auto text = Engine::Content::Current().Text("configuration/Velloc");
    return text ? Engine::ReadAs<VellocConfig>(Engine::ParseJson(*text)) : VellocConfig();
}

}  // namespace

VellocBenchmarking::VellocBenchmarking(const Game::GamePlatform& platform, bool always, Stopwatch stopwatch)
    : platform(platform),
      stopwatch(std::move(stopwatch)) {
    VellocConfig config = OwnConfiguration();
    config.enabled |= always;
    Initialize(config);
    if (!always) {
        const auto take = [this, known = std::string()](const std::string& document) mutable {
            // It comes with each connection, and measuring goes on.
            if (std::exchange(known, document) == document) return;
            const Engine::Json wanted = Engine::ParseJson(document).at("data").at("config");
            // Without an opinion of the server's the game's own holds.
            if (!wanted.empty()) Initialize(Engine::ReadAs<VellocConfig>(wanted));
        };
        Game::GameInitializer::Instance().WhenConfigured("Velloc", take);
    }
    sceneChanged = Engine::World::Current().activeSceneChanged.Subscribe([this](const std::string& scene) {
        std::ranges::count(mainScenes, scene) > 0 ? Run(scene) : Stop();
    });
}

VellocBenchmarking::~VellocBenchmarking() {
    Engine::World::Current().activeSceneChanged.Unsubscribe(sceneChanged);
    Initialize(std::nullopt);
}

void VellocBenchmarking::Initialize(const std::optional<VellocConfig>& config) {
    if (measuring) {
        Stop();
        if (!measuring->times.Compare().empty()) Engine::Log(measuring->times.Describe());
    }
    measuring.reset();
    if (config && config->enabled) measuring = std::make_unique<Measuring>(*config, stopwatch);
}

void VellocBenchmarking::Run(const std::string& scene) {
    if (!measuring) return;
    Stop();
    measuring->velloc.StartMarker(scene);
    currentMarker = scene;
}

void VellocBenchmarking::Stop() {
    if (currentMarker.empty()) return;
    measuring->velloc.StopMarker(currentMarker);
    currentMarker.clear();
    SendBenchmarkingData();
}

void VellocBenchmarking::SendBenchmarkingData() {
    const auto& device = platform.Services().Get<Vuderaz::Platform::IPlatformDeviceInfo>();
    const TextMap markers = measuring->velloc.GetVireoFormattedData();
    TextMap metadata = measuring->velloc.GetVireoFormattedMetadata();
    metadata.Set("device_model", device.Model());
    if (measuring->tools.AreFilesKept()) {
        measuring->tools.LogVellocEventData("markers", markers);
        measuring->tools.LogVellocEventData("metadata", metadata);
    }

    catalog::technicalperformance::TrackingSummary summary;
    summary.mutable_markers()->insert(markers.begin(), markers.end());
    summary.mutable_metadata()->insert(metadata.begin(), metadata.end());
    Source::AnalyticsHandler::Instance().SendEvent(summary.GetTypeName(),
                                                   Vuderaz::Platform::Analytics::ParametersOf(summary));
    measuring->velloc.ClearData(true);
}

void VellocBenchmarking::AddTo(Engine::Drive& drive) {
    drive.Add("frames", "how long frames take, scene by scene", [this](const Engine::Drive::Words&) {
        Engine::Json scenes = Engine::Json::array();
        if (measuring) {
            for (const auto& scene : measuring->times.Compare())
                scenes.push_back({{"scene", scene.name},
                                  {"frames", scene.frames},
                                  {"usual", scene.usual},
                                  {"longest", scene.longest}});
        }
        return Engine::Json{{"scenes", std::move(scenes)}};
    });
}

}  // namespace Rivoze
