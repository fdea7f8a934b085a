/*
 * Adds a command that reads all the words after "fetch" as one JSON object, spaces included, and
 * tells which audiences the service finds for it.
 */
#include "platform/audiences/Audiences.h"
#include "platform/tools/ServiceCommands.h"

namespace Vuderaz::Platform {

void AddAudienceCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    const auto* audiences = platform.Find<Audiences>();
    // Audiences are missing when the platform was built without them.
    if (!audiences) return;
    commands.Add("audiences", {{"fetch ATTRIBUTES", [=](const Words& words) {
                                    return Told(audiences->Fetch(
                                        Engine::ReadAs<Engine::OrderedMap<std::string, Engine::Json>>(
                                            Engine::ParseJson(words.Rest(0)))));
                                }}});
}

}  // namespace Vuderaz::Platform
