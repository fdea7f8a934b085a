/*
 * Gathers facts about the processor, memory, screen and graphics into one map of texts. Some are
 * measured when DeviceParameters is called, some come from the given device, and others are fixed
 * answers that are the same on each machine. A fact that can't be read becomes an empty or default
 * value, so its key is still there.
 */
#include "platform/core/device/DeviceParameters.h"

#include <unistd.h>

#include <fstream>
#include <thread>

#include "engine/app/GraphicsFacts.h"
#include "engine/core/Format.h"
#include "engine/frame/Screen.h"
#include "platform/core/device/IPlatformDeviceInfo.h"

namespace Vuderaz::Platform {
namespace {

// One of the system's own facts about its processor: "model name", "cpu MHz".
std::string ProcessorFact(std::string_view name) {
    std::ifstream facts("/proc/cpuinfo");
    for (std::string line; std::getline(facts, line);) {
        // The first match wins, so with several cores this is the first one's. "cpu MHz :
        // 2400.000" gives "2400.000". Without ": " the limit size - 2, plus 2, lands on the end
        // and gives an empty text. The name must have two characters or more, or a short line
        // could make size - 2 wrap.
        if (line.starts_with(name)) return line.substr(std::min(line.find(": "), line.size() - 2) + 2);
    }
    return {};
}

std::string GroupName(const IPlatformDeviceInfo& device) {
    // Off Android both parts are empty, and the group's name is a single space.
    const SystemAndroidInfo android = device.System().android.value_or(SystemAndroidInfo());
    return android.brand + ' ' + android.device;
}

}  // namespace

// Divides before it multiplies to keep the product small: 4194304 pages of 4096 bytes become 4096,
// then 16777216, then 16384 megabytes.
long MemoryInMegabytes() { return sysconf(_SC_PHYS_PAGES) / 1024 * sysconf(_SC_PAGESIZE) / 1024; }

TextMap DeviceParameters(const IPlatformDeviceInfo& device) {
    // Cut at the dot below, "2400.000" to "2400"; an empty text stays empty.
    const std::string megahertz = ProcessorFact("cpu MHz");
    const auto graphics = Engine::GraphicsFacts::Read().value_or(Engine::GraphicsFacts());
    const auto flag = [](bool is) { return std::string(is ? "True" : "False"); };
    const Engine::Screen& screen = Engine::Screen::Current();
    return {
        {"deviceModel", device.Model()},
        {"operatingSystem", device.System().version},
        {"systemMemorySize", std::to_string(MemoryInMegabytes())},
        {"processorCount", std::to_string(std::thread::hardware_concurrency())},
        {"processorFrequency", megahertz.substr(0, megahertz.find('.'))},
        {"processorType", ProcessorFact("model name")},
        {"supportsInstancing", "True"},
        {"supportsShadows", "True"},
        {"graphicsDeviceType", "OpenGLES3"},
        {"graphicsDeviceName", graphics.name},
        {"graphicsDeviceVendor", graphics.vendor},
        {"graphicsDeviceVersion", graphics.version},
        {"graphicsMemorySize", "0"},
        {"graphicsMultiThreaded", "False"},
        {"graphicsShaderLevel", graphics.hasComputeShaders ? "45" : "35"},
        {"maxTextureSize", std::to_string(graphics.maxTextureSize)},
        {"maxCubemapSize", std::to_string(graphics.maxCubemapSize)},
        {"screenDPI", std::to_string(screenDpi)},
        {"screenHeight", Engine::Format("{0}", screen.Size().y)},
        {"screenWidth", Engine::Format("{0}", screen.Size().x)},
        {"supports2DArrayTextures", "True"},
        {"supports3DRenderTextures", "False"},
        {"supports3DTextures", "True"},
        {"supportedRenderTargetCount", std::to_string(graphics.renderTargets)},
        {"supportsComputeShaders", flag(graphics.hasComputeShaders)},
        {"supportsCubemapArrayTextures", flag(graphics.hasCubemapArrays)},
        {"supportsSeparatedRenderTargetsBlend", flag(graphics.blendsTargetsApart)},
        {"supportsSetConstantBuffer", "True"},
        {"supportedTextureFormat", "Alpha8,RGB24,RGBA32"},
        {"supportedRenderTextureFormat", "ARGB32"},
        {"androidDeviceGroupName", GroupName(device)},
    };
}

}  // namespace Vuderaz::Platform
