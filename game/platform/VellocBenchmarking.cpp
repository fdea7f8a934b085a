#include "game/platform/VellocBenchmarking.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/Journal.h"
#include "engine/data/ReadData.h"
#include "engine/drive/Commands.h"
#include "engine/scene/World.h"
#include "engine/storage/FileUtils.h"
#include "game/platform/GamePlatform.h"
#include "game/server/GameInitializer.h"
#include "game/state/AnalyticsHandler.h"
#include "platform/analytics/MessageEvent.h"
#include "platform/core/VuderazPlatform.h"
#include "platform/core/device/IPlatformDeviceInfo.h"
#include "protocol/catalog/technicalperformance/tracking_summary.pb.h"

namespace Rivoze {
namespace {

using Vuderaz::Graphics::DeviceReadings;
using Vuderaz::Graphics::VellocConfig;
using Vuderaz::Platform::TextMap;

// Where players spend their time.
constexpr std::string_view mainScenes[] = {"BusinessScene", "GameScene", "AttackScene", "RaidScene",
                                           "CoinDozerScene"};

constexpr std::pair<std::string_view, float DeviceReadings::*> deviceReadings[] = {
    {"battery", &DeviceReadings::batteryTemperature},
    {"heat", &DeviceReadings::thermalStatus},
    {"memory-low", &DeviceReadings::memoryLow},
    {"memory-moderate", &DeviceReadings::memoryModerate},
    {"memory-critical", &DeviceReadings::memoryCritical},
    {"memory-background", &DeviceReadings::memoryBackground}};

VellocConfig OwnConfiguration() {
    return Engine::FileUtils::LoadJsonFile<VellocConfig>("configuration/Velloc").value_or(VellocConfig());
}

}  // namespace

VellocBenchmarking::VellocBenchmarking(const Game::GamePlatform& platform, bool always, Stopwatch stopwatch)
    : platform(platform),
      stopwatch(std::move(stopwatch)) {
    VellocConfig config = OwnConfiguration();
    config.enabled |= always;
    Initialize(config);
    if (!always) {
        const auto take = [this, known = Engine::Json()](const Engine::Json& wanted) mutable {
            // It comes with each connection, and measuring goes on.
            if (std::exchange(known, wanted) == wanted) return;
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
    if (config && config->enabled)
        measuring = std::make_unique<Measuring>(*config, stopwatch, [this] { return ReadDevice(); });
}

std::optional<DeviceReadings> VellocBenchmarking::ReadDevice() const {
    DeviceReadings readings = DeviceReadings::Read().value_or(DeviceReadings());
    for (const auto& [name, reading] : deviceReadings) {
        if (!std::isnan(pretended.*reading)) readings.*reading = pretended.*reading;
    }
    return readings;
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

void VellocBenchmarking::AddTo(Engine::Commands& commands) {
    commands.Add("frames", "how long frames take, scene by scene", [this](const Engine::Words&) {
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
    commands.Add(
        "device READING NUMBER", "lets the device tell: battery, heat, memory-low, -moderate, -critical, ...",
        [this](const Engine::Words& words) {
            const auto known =
                std::ranges::find(deviceReadings, words.Text(0), [](const auto& one) { return one.first; });
            if (known == std::end(deviceReadings))
                throw std::invalid_argument("no device tells '" + words.Text(0) + "'");
            pretended.*known->second = static_cast<float>(words.Number(1));
        });
}

}  // namespace Rivoze
