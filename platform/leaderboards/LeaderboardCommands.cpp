/*
 * Registers the "leaderboards" group of developer commands, which turn typed words into calls of
 * the leaderboard service and tell its answers. The first word after a command names the board,
 * and the commands that read one go through `Fetch` for it. Those that begin with "cached" ask the
 * same object for what it has at hand, so there is no task to wait for. A new score goes past the
 * service, straight to the leaderboards host.
 */
#include "platform/core/networking/PlatformServiceHosts.h"
#include "platform/leaderboards/Leaderboard.h"
#include "platform/tools/ServiceCommands.h"

namespace Vuderaz::Platform {

void AddLeaderboardCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    // A platform that was built without leaderboards gets none of these commands.
    auto* service = platform.Find<Leaderboards::LeaderboardsService>();
    if (!service) return;
    // For as long as no game server does it, developers give themselves a score.
    const ServiceClient scores(platform.Get<IPlatformNetworking>(), PlatformServiceHosts::LeaderboardsHost);
    // The words from `first` on: for "entities b x y" word 0 is b, so `after(words, 1)` gives x
    // and y. Without further words the list is empty.
    const auto after = [](const Words& words, std::size_t first) {
        std::vector<std::string> texts;
        for (std::size_t i = first; i < words.Count(); ++i) texts.push_back(words.Text(i));
        return texts;
    };
    const auto remembered = [](const auto& cached) { return Told(Engine::DataWriter().Write(cached)); };
    const auto all = [=](const Words& words) { return service->Fetch(words.Text(0)); };
    // The handlers copy what they use, `scores` included, since these locals are gone once this
    // function returns. `service` is copied as a bare pointer and must still exist when a command
    // runs.
    commands.Add(
        "leaderboards",
        {{"score BOARD SCORE",
          [=](const Words& words) {
              return Told(scores.Ask({.route = "PUT /l/*/score",
                                      .ids = {words.Text(0)},
                                      .body = ToJson(Engine::Json{{"score", words.Int(1)}})}));
          }},
         {"entity BOARD ID", [=](const Words& words) { return Told(all(words).FetchEntity(words.Text(1))); }},
         {"entities BOARD ID...",
          [=](const Words& words) { return Told(all(words).FetchEntities(after(words, 1))); }},
         {"around BOARD ID PLACES",
          [=](const Words& words) {
              return Told(all(words).FetchEntitiesAroundEntity(words.Text(1), words.Int(2)));
          }},
         {"top BOARD PLACES",
          [=](const Words& words) { return Told(all(words).FetchTopEntities(words.Int(1))); }},
         {"clear",
          [=](const Words&) {
              service->Clear();
              return Done();
          }},
         {"cached-entity BOARD ID",
          [=](const Words& words) { return remembered(all(words).TryGetCachedEntity(words.Text(1))); }},
         {"cached-entities BOARD ID...",
          [=](const Words& words) { return remembered(all(words).TryGetCachedEntities(after(words, 1))); }},
         {"cached-around BOARD ID PLACES",
          [=](const Words& words) {
              return remembered(all(words).TryGetCachedEntitiesAroundEntity(words.Text(1), words.Int(2)));
          }},
         {"cached-top BOARD PLACES",
          [=](const Words& words) { return remembered(all(words).TryGetCachedTopEntities(words.Int(1))); }}});
}

}  // namespace Vuderaz::Platform
