#include "platform/core/device/DesktopDeviceInfo.h"

#include <sys/utsname.h>

#include <cstdlib>
#include <string_view>

#include "engine/core/Clock.h"
#include "engine/core/DateText.h"
#include "engine/storage/Files.h"
#include "platform/core/events/PlatformApplicationEvents.h"

namespace Vuderaz::Platform {
namespace {

SystemInfo ReadSystem() {
    utsname names{};
    uname(&names);
    return {PlatformType::Linux, std::string(names.sysname) + ' ' + names.release, std::nullopt};
}

// "pt_BR.UTF-8": the language and the country. A system that names none speaks English.
RegionInfo ReadRegion() {
    std::string_view locale;
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        if (locale.empty() && value) locale = value;
    }
    const bool isNamed = locale.size() >= 5 && locale[2] == '_';
    const Engine::DateTime now = Engine::Clock::Current().LocalNow();
    return {std::string(isNamed ? locale.substr(3, 2) : "US"),
            std::string(isNamed ? locale.substr(0, 2) : "en"), Engine::FormatDate(now, "zzz")};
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
