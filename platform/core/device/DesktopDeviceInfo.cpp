#include "platform/core/device/DesktopDeviceInfo.h"

#include <sys/utsname.h>

#include "engine/core/Clock.h"
#include "engine/core/DateText.h"
#include "engine/core/DeviceLocale.h"
#include "engine/storage/Files.h"
#include "platform/core/events/PlatformApplicationEvents.h"

namespace Vuderaz::Platform {
namespace {

SystemInfo ReadSystem() {
    utsname names{};
    uname(&names);
    return {PlatformType::Linux, std::string(names.sysname) + ' ' + names.release, std::nullopt};
}

RegionInfo ReadRegion() {
    const Engine::DeviceLocale locale = Engine::DeviceLocale::Current();
    return {locale.country, locale.language, Engine::FormatDate(Engine::Clock::Current().LocalNow(), "zzz")};
}

std::string ReadModel() {
    std::string model = Engine::ReadWholeFile("/sys/devices/virtual/dmi/id/product_name").value_or("");
    model.erase(model.find_last_not_of(" \n") + 1);
    return model.empty() ? "Computer" : model;
}

}  // namespace

DesktopDeviceInfo::DesktopDeviceInfo(PlatformApplicationEvents& events)
    : system(ReadSystem()),
      region(ReadRegion()),
      model(ReadModel()) {
    events.ApplicationEnteredForeground.Subscribe([this] { region = ReadRegion(); });
}

}  // namespace Vuderaz::Platform
