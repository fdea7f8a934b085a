/*
 * Lets developers send events and change settings by hand, in one group of commands for the
 * platform's analytics and one for Singular. Each group is added only if its service is found, so
 * either can be absent without harm to the other. The handlers hold plain pointers to the
 * services, which must outlive the commands. They call the same methods as the game does, so the
 * usual rules for events hold here too.
 */
#include "platform/analytics/Analytics.h"
#include "platform/attribution/Singular.h"
#include "platform/tools/ServiceCommands.h"

namespace Vuderaz::Platform {

void AddAnalyticsCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    // Looks for the class and not for the interface, because SetIdentifier and
    // TriggerAllEventsUpload exist only there.
    if (auto* analytics = platform.Find<Analytics::Analytics>()) {
        commands.Add("analytics", {{"send EVENT KEY VALUE ...",
                                    [=](const Words& words) {
                                        TextMap parameters;
                                        // Word 0 is the event, and the rest are pairs: `level_up
                                        // level 3 mode hard` reads keys at 1 and 3, and values at
                                        // 2 and 4.
                                        for (std::size_t i = 1; i < words.Count(); i += 2)
                                            parameters.Set(words.Text(i), words.Text(i + 1));
                                        analytics->SendEvent(words.Text(0), parameters);
                                        return Done();
                                    }},
                                   {"identifier KEY VALUE",
                                    [=](const Words& words) {
                                        // Reserved and blank keys are left aside by SetIdentifier,
                                        // and the command ends the same way for them.
                                        analytics->SetIdentifier(words.Text(0), words.Rest(1));
                                        return Done();
                                    }},
                                   {"upload", [=](const Words&) {
                                        // Doesn't wait for the next regular upload, but uses the
                                        // same outbox, with the same permission check.
                                        analytics->TriggerAllEventsUpload();
                                        return Done();
                                    }}});
    }
    if (auto* singular = platform.Find<Singular>()) {
        commands.Add("singular", {{"event NAME",
                                   [=](const Words& words) {
                                       singular->SendEvent(words.Text(0));
                                       return Done();
                                   }},
                                  {"revenue NAME CURRENCY AMOUNT",
                                   [=](const Words& words) {
                                       singular->SendCustomRevenueEvent(words.Text(0), words.Text(1),
                                                                        words.Number(2));
                                       return Done();
                                   }},
                                  {"link ADDRESS PASSTHROUGH",
                                   [=](const Words& words) {
                                       singular->ResolveLink({words.Text(0), words.Rest(1)});
                                       return Done();
                                   }},
                                  {"deferred-link ADDRESS PASSTHROUGH",
                                   [=](const Words& words) {
                                       // The same link as above, with the third member set to mark
                                       // it as deferred.
                                       singular->ResolveLink({words.Text(0), words.Rest(1), true});
                                       return Done();
                                   }},
                                  {"anonymous-id ID",
                                   [=](const Words& words) {
                                       singular->ConfigureFacebookAnonID(words.Text(0));
                                       // Answers with the global properties as they stand after
                                       // the change, so its effect can be seen at once.
                                       return Told(Engine::DataWriter().Write(singular->GlobalProperties()));
                                   }},
                                  {"property KEY VALUE", [=](const Words& words) {
                                       singular->SetGlobalProperty(words.Text(0), words.Rest(1), true);
                                       return Told(Engine::DataWriter().Write(singular->GlobalProperties()));
                                   }}});
    }
}

}  // namespace Vuderaz::Platform
