/*
 * Adds commands that show, grant, forbid and reset the player's consent, each answering with the
 * resulting status.
 */
#include "platform/consent/PlayerConsent.h"
#include "platform/tools/ServiceCommands.h"

namespace Vuderaz::Platform {

void AddConsentCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    auto& consent = platform.Get<PlayerConsent>();
    // Copied into each command, as this local is gone when they run. The consent itself is held by
    // reference and has to outlive the commands.
    const auto status = [&consent] {
        return Told({{"status", std::string(Engine::NameOf(consent.ConsentStatus()))},
                     {"isRequestRequired", consent.IsConsentRequestRequired()}});
    };
    commands.Add("consent", {{"status", [=](const Words&) { return status(); }},
                             {"grant",
                              [=, &consent](const Words&) {
                                  consent.ConsentToDataCollection();
                                  // Read again from the device after the change, so the answer
                                  // shows what took effect: with consent disabled, granting still
                                  // reports Unknown.
                                  return status();
                              }},
                             {"forbid",
                              [=, &consent](const Words&) {
                                  consent.ForbidDataCollection();
                                  return status();
                              }},
                             {"reset", [=, &consent](const Words&) {
                                  consent.ResetConsent();
                                  return status();
                              }}});
}

}  // namespace Vuderaz::Platform
