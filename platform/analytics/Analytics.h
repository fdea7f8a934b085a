#pragma once

#include <chrono>
#include <optional>

#include "platform/analytics/AnalyticsOptions.h"
#include "platform/analytics/EventUploader.h"
#include "platform/analytics/IAnalytics.h"
#include "platform/analytics/MessageEvent.h"
#include "platform/core/logging/PlatformLogger.h"

namespace Vuderaz::Platform {

class Histogram;
class PlatformIdentification;
class PlayerConsent;
class VuderazPlatform;

namespace Analytics {

// Writes each event down where developers read it, and has it sent to the platform's collector soon after.
// What the player doesn't want collected never leaves the device; until they have answered, and are signed
// in, it waits.
class Analytics : public IAnalytics {
public:
    Analytics(const AnalyticsOptions& options, VuderazPlatform& platform);
    void Dispose();

    void SendEvent(const std::string& eventId, const TextMap& parameters = {}, bool oneTime = false) override;
    // The message's name is the event's, and its fields are the parameters.
    void SendEvent(const google::protobuf::Message& message, bool oneTime = false) {
        SendEvent(message.GetTypeName(), ParametersOf(message), oneTime);
    }

    // Tells something with every event from now on. What tells who plays is the platform's own, and stays.
    void SetIdentifier(const std::string& key, const std::string& value);
    void TriggerAllEventsUpload() { uploader.Flush(); }

    // Hears of each event, by its name and its parameters.
    Engine::Event<const std::string&, const TextMap&> eventSent;

private:
    void TellWhoPlays();
    void BeginSession();
    void EndSession();

    PlatformIdentification& identification;
    PlayerConsent& consent;
    PlatformApplicationEvents& events;
    PlatformLogger logger;
    EventUploader uploader;
    Histogram& sessionDuration;
    std::optional<std::chrono::nanoseconds> sessionStart;  // while the game is in front of the player
    Engine::Subscription playerChanges, consentChanges, leaving, returning;
};

}  // namespace Analytics
}  // namespace Vuderaz::Platform
