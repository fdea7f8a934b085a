/*
 * Collects what a ticket tells of the player, the game and the device, as texts under the help
 * desk's numbers for its fields. The values come from the platform's services, apart from the
 * system's version, which the caller passes in, and the battery, which is read from Linux's own
 * files. Small helpers turn codes and odd values into something readable, and put a fixed text
 * where there is nothing to tell.
 */
#include "game/support/TicketMetadata.h"

#include <unicode/locid.h>

#include <cstdlib>
#include <filesystem>

#include "engine/core/Format.h"
#include "engine/storage/Files.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/core/VuderazPlatform.h"
#include "platform/core/device/BuildInfo.h"
#include "platform/core/device/DeviceParameters.h"
#include "platform/core/device/IPlatformDeviceInfo.h"
#include "platform/core/networking/ConnectionManager.h"

namespace Rivoze::Support {
namespace {

using namespace Vuderaz::Platform;

constexpr const char* unknown = "n/a";

// ICU appends to the text it is given and returns a reference to it, which is copied here before
// the local one is gone.
std::string Utf8(const icu::UnicodeString& text) {
    std::string result;
    return text.toUTF8String(result);
}

// "United States (US)"
std::string RegionText(const RegionInfo& region) {
    icu::UnicodeString name;
    // The locale has a country but no language. The name is asked for in English, so it doesn't
    // depend on the player's language.
    icu::Locale("", region.countryCode.c_str()).getDisplayCountry(icu::Locale::getEnglish(), name);
    return Utf8(name) + " (" + region.countryCode + ")";
}

std::string LanguageText(const RegionInfo& region) {
    icu::UnicodeString name;
    icu::Locale(region.languageCode.c_str()).getDisplayLanguage(icu::Locale::getEnglish(), name);
    return name.isEmpty() ? "Unknown" : Utf8(name);
}

std::string ModelText(const std::string& model) {
    // Some computers were never told their name.
    return model == "System Product Name (System manufacturer)" ? unknown : model;
}

std::string BatteryText() {
    // With an error code a missing folder gives an empty listing instead of an exception, and the
    // battery is then "n/a".
    std::error_code none;
    for (const auto& supply : std::filesystem::directory_iterator("/sys/class/power_supply", none)) {
        const auto percent = Engine::ReadWholeFile(supply.path() / "capacity");
        // Supplies such as a mains adapter have no capacity file and are passed over; the first
        // one that has it decides. The file ends with a line break, where atoi stops: "87" and a
        // break give "87%".
        if (percent) return Engine::Format("{0}%", std::atoi(percent->c_str()));
    }
    return unknown;
}

}  // namespace

FieldValues DescribePlayerAndDevice(const VuderazPlatform& platform, const std::string& osVersion) {
    const auto& device = platform.Get<IPlatformDeviceInfo>();
    const BuildInfo build = BuildInfo::Load();
    // The numbers are the help desk's own and must match its fields. Each value is a text, even
    // the memory's size.
    return {{12585062559377, platform.Get<PlatformPlayer>().AccountId()},
            {12805574505489, build.productName},
            {12709236023569, build.appVersion},
            {12709256359953, std::string(PlatformIdentity::platformVersion)},
            {12709209229969, std::string(Engine::NameOf(device.System().platform))},
            {12709291207185, osVersion},
            {12709374881169, RegionText(device.Region())},
            {12805570941585, LanguageText(device.Region())},
            {12709293568401, ModelText(device.Model())},
            {12709314978833, std::to_string(MemoryInMegabytes())},
            // A computer shares its memory out as it likes.
            {12709316592529, "0"},
            {12709334803985, BatteryText()},
            {12805517558289, ConnectionManager::Network()}};
}

}  // namespace Rivoze::Support
