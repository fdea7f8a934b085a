#include "metrics/ConfiguredLoggers.h"

#include <algorithm>
#include <utility>

#include "metrics/stats/FrameStats.h"

namespace Vuderaz::Graphics {
namespace {

using Stats = std::unique_ptr<IVellocStats>;

Stats Average(const LoggerData&) { return std::make_unique<DefaultStats>(); }
Stats Growth(const LoggerData&) { return std::make_unique<DeltaStats>(); }
Stats Rate(const LoggerData& data) {
    return std::make_unique<FrameStats>(FrameStats::OfRate(data.histogramPrecision));
}
Stats WholeTime(const LoggerData&) { return std::make_unique<FrameStats>(FrameStats::OfTime(1, false)); }
Stats PartOfTime(const LoggerData& data) {
    return std::make_unique<FrameStats>(FrameStats::OfTime(data.frameTimeTargetPercentage, false));
}
Stats SpareTime(const LoggerData& data) {
    return std::make_unique<FrameStats>(FrameStats::OfTime(data.frameTimeTargetPercentage, true));
}

float FrameSeconds() { return std::chrono::duration<float>(Engine::Clock::Current().UnscaledStep()).count(); }

}  // namespace

std::vector<LoggerPtr> ConfiguredLoggers(const VellocConfig& config, FigureSources sources) {
    const auto memory = [&](float MemoryReadings::*part) {
        return [&from = sources.memory, part] { return from.Latest().*part; };
    };
    const auto device = [&](float DeviceReadings::*part) -> std::function<float()> {
        if (!sources.device) return {};
        return [&from = *sources.device, part] { return from.Latest().*part; };
    };
    const auto segment = [&](double FrameTimes::*part) {
        return [&from = sources.timer, part] { return static_cast<float>(from.Last().*part * 1000); };
    };
    struct Figure {
        const char *name, *unit;
        std::function<float()> value;  // none where it can't be had
        Stats (*summedUp)(const LoggerData&);
    };
    const Figure all[] = {
        {"AllocatedMemoryLogger", "bytes", memory(&MemoryReadings::allocated), Average},
        {"BatteryTemperatureLogger", "°C", device(&DeviceReadings::batteryTemperature), Average},
        {"FrameRateLogger", "a second", [] { return 1 / FrameSeconds(); }, Rate},
        {"FrameTimeLogger", "ms", [] { return FrameSeconds() * 1000; }, WholeTime},
        {"MemoryLowEventLogger", "times", device(&DeviceReadings::memoryLow), Growth},
        {"MemoryModerateEventLogger", "times", device(&DeviceReadings::memoryModerate), Growth},
        {"MemoryCriticalEventLogger", "times", device(&DeviceReadings::memoryCritical), Growth},
        {"MemoryBackgroundEventLogger", "times", device(&DeviceReadings::memoryBackground), Growth},
        {"NativeMemoryLogger", "bytes", memory(&MemoryReadings::native), Average},
        {"ReservedMemoryLogger", "bytes", memory(&MemoryReadings::reserved), Average},
        {"SegmentedIdleTimeLogger", "ms", segment(&FrameTimes::idle), SpareTime},
        {"SegmentedOtherTimeLogger", "ms", segment(&FrameTimes::other), PartOfTime},
        {"SegmentedRenderTimeLogger", "ms", segment(&FrameTimes::render), PartOfTime},
        {"SegmentedUpdateTimeLogger", "ms", segment(&FrameTimes::update), PartOfTime},
        {"ThermalStatusLogger", "of 6", device(&DeviceReadings::thermalStatus), Average},
    };
    std::vector<LoggerPtr> loggers;
    for (const Figure& figure : all) {
        const LoggerData* wanted = config.loggers.Find(figure.name);
        if (!wanted || !wanted->enabled || !figure.value) continue;
        loggers.push_back(std::make_shared<VellocLogger>(
            VellocLogger{figure.name, figure.unit, figure.value,
                         [data = *wanted, create = figure.summedUp] { return create(data); }}));
    }
    return loggers;
}

}  // namespace Vuderaz::Graphics
