#include "metrics/SceneTimes.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Format.h"
#include "metrics/Velloc.h"

namespace Vuderaz::Graphics {

void SceneTimes::PostVellocTick() {
    const double seconds = Velloc::Current().LastFrame().Work();
    if (running.empty() || !std::isfinite(seconds)) return;
    auto scene = std::ranges::find(times, running, &std::pair<std::string, Histogram>::first);
    // In steps of a tenth of a millisecond, up to where nothing is smooth any more.
    if (scene == times.end()) scene = times.emplace(scene, running, Histogram(100, 1000));
    scene->second.Add(static_cast<float>(seconds * 1000));
}

std::vector<SceneTimes::Scene> SceneTimes::Compare() const {
    std::vector<Scene> scenes;
    for (const auto& [name, frames] : times)
        scenes.push_back({name, frames.SampleCount(), frames.Quantile(0.5f), frames.Quantile(0.95f)});
    std::ranges::stable_sort(scenes, std::greater(), &Scene::usual);
    return scenes;
}

std::string SceneTimes::Describe() const {
    const std::vector<Scene> scenes = Compare();
    std::string text;
    const char* separator = "The slowest scene was ";
    for (const Scene& scene : scenes) {
        text += separator + Engine::Format("{0}: {1:F1} ms a frame, {2:F1} ms for one in twenty", scene.name,
                                           scene.usual, scene.longest);
        separator = "; ";
    }
    return text;
}

}  // namespace Vuderaz::Graphics
