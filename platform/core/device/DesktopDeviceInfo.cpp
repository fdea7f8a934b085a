/*
 * Describes a Linux computer from uname, the locale, the clock and the system's file with the
 * product name, and puts such descriptions into words for logs. System and model are read once, in
 * the constructor; the region is read again each time the game returns to the foreground.
 */
#include "platform/core/device/DesktopDeviceInfo.h"

#include <sys/utsname.h>

#include "engine/core/Clock.h"
#include "engine/core/DateText.h"
#include "engine/core/DeviceLocale.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Format.h"
#include "engine/storage/Files.h"
#include "platform/core/events/PlatformApplicationEvents.h"

namespace Vuderaz::Platform {
namespace {

SystemInfo ReadSystem() {
    // Zeroed first, so that a failing uname leaves empty names instead of leftover memory.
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
    // Cuts the line break that ends the file. Where nothing but blanks is found, npos + 1 is 0 and
    // all of it goes, which leads to "Computer".
    model.erase(model.find_last_not_of(" \n") + 1);
    return model.empty() ? "Computer" : model;
}

}  // namespace

DesktopDeviceInfo::DesktopDeviceInfo(PlatformApplicationEvents& events)
    : system(ReadSystem()),
      region(ReadRegion()),
      model(ReadModel()) {
    // The handler holds a bare this and is never unsubscribed, so this object must live as long as
    // the event can fire.
    events.ApplicationEnteredForeground.Subscribe([this] { region = ReadRegion(); });
}

std::string ToString(const SystemInfo& system) {
    const std::string android =
        system.android
            ? Engine::Format("SystemAndroidInfo: APILevel={0}, Brand={1}, Device={2}",
                             system.android->apiLevel, system.android->brand, system.android->device)
            : "";
    // The outer braces are added outside Format, whose placeholders are written with braces.
    return Engine::Format("SystemInfo: Platform={0}, Version={1}, ", Engine::NameOf(system.platform),
                          system.version) +
           "Android={ " + android + " }";
}

std::string ToString(const RegionInfo& region) {
    return Engine::Format("RegionInfo: CountryCode={0}, LanguageCode={1}, TimeZoneOffset={2}",
                          region.countryCode, region.languageCode, region.timeZoneOffset);
}

std::string ToString(const IPlatformDeviceInfo& device) {
    return "PlatformDeviceInfo: Model=" + device.Model() + ", Region={ " + ToString(device.Region()) +
           " }, System={ " + ToString(device.System()) + " }";
}

}  // namespace Vuderaz::Platform
