/*
 * Works out the consent status from a stored answer and, failing that, from the device's country.
 * Changes go through Remember, which stores the answer, reports the status and then checks whether
 * the player has to be asked.
 */
#include "platform/consent/DesktopConsent.h"

#include <algorithm>
#include <array>
#include <utility>

#include "engine/storage/PreferenceStore.h"
#include "platform/core/device/IPlatformDeviceInfo.h"

namespace Vuderaz::Platform {
namespace {

using Status = DataCollectionConsentStatus;

constexpr const char* answerKey = "Device.DataCollectionConsent";

// The European Economic Area, the United Kingdom, Switzerland and Brazil.
constexpr std::array<std::string_view, 33> regulated{
    "AT", "BE", "BG", "BR", "CH", "CY", "CZ", "DE", "DK", "EE", "ES", "FI", "FR", "GB", "GR", "HR", "HU",
    "IE", "IS", "IT", "LI", "LT", "LU", "LV", "MT", "NL", "NO", "PL", "PT", "RO", "SE", "SI", "SK"};

}  // namespace

void DesktopConsent::Tell(std::function<void(Status)> wanted, std::function<void()> wantedToAsk) {
    statusChanged = std::move(wanted);
    shouldAsk = std::move(wantedToAsk);
    TellWhetherToAsk();
}

void DesktopConsent::TellWhetherToAsk() {
    // Tells once per change from not asking to asking: a first Unknown tells, a second doesn't,
    // and after Granted a reset to Unknown tells again.
    const bool isNew = !std::exchange(hasToldToAsk, ShouldAskForConsent());
    if (isNew && hasToldToAsk && shouldAsk) shouldAsk();
}

bool DesktopConsent::ShouldAskForConsent() const { return CurrentConsentStatus() == Status::Unknown; }

bool DesktopConsent::IsInRegulatedRegion() const {
    return std::ranges::find(regulated, device.Region().countryCode) != regulated.end();
}

Status DesktopConsent::CurrentConsentStatus() const {
    // The enum's numbers are what is stored, so reordering it would change the meaning of old
    // answers. Nothing stored reads as 0, Unknown, and the region decides: DE stays Unknown, US
    // becomes NotApplicable.
    const auto answer = static_cast<Status>(Engine::PreferenceStore::Current().Get(answerKey, 0));
    if (answer == Status::Granted || answer == Status::Denied) return answer;
    return IsInRegulatedRegion() ? Status::Unknown : Status::NotApplicable;
}

void DesktopConsent::Remember(Status answer) {
    Engine::PreferenceStore::Current().Set(answerKey, static_cast<std::int32_t>(answer));
    // Reports the status worked out anew, not the answer: a reset outside the regulated regions
    // gives NotApplicable.
    if (statusChanged) statusChanged(CurrentConsentStatus());
    TellWhetherToAsk();
}

}  // namespace Vuderaz::Platform
