/*
 * Gives the tools two command groups, one for cloud documents by ID and one for player profiles.
 * Each handler turns its words into the arguments of a service call and hands the result to Told.
 * Both services are looked up once, when the commands are added, so they must outlive them.
 */
#include "platform/cloudsave/PlayerProfileManager.h"
#include "platform/tools/ServiceCommands.h"

namespace Vuderaz::Platform {

void AddCloudSaveCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    using Engine::Json;
    // Takes the words from the given place to the end: "doc a b" with from 1 gives a and b, and no
    // further words give an empty list.
    const auto accounts = [](const Words& words, std::size_t from) {
        std::vector<std::string> ids;
        for (std::size_t i = from; i < words.Count(); ++i) ids.push_back(words.Text(i));
        return ids;
    };
    // A pointer, since the handlers capture by value and so copy only the address, not the client.
    const auto* cloud = &platform.Get<CloudSave::CloudSaveClient>();
    commands.Add(
        "cloud-save",
        {{"publish ID DOCUMENT",
          [=](const Words& words) {
              return Told(cloud->PublishDocument(words.Text(0), Engine::ParseJson(words.Rest(1))));
          }},
         {"fetch ID", [=](const Words& words) { return Told(cloud->FetchDocument<Json>(words.Text(0))); }},
         {"publish-public ID DOCUMENT",
          [=](const Words& words) {
              return Told(cloud->PublishPublicDocument(words.Text(0), Engine::ParseJson(words.Rest(1))));
          }},
         {"fetch-public ID ACCOUNT ...", [=](const Words& words) {
              return Told(cloud->FetchPublicDocuments<Json>(words.Text(0), accounts(words, 1)));
          }}});
    auto* profiles = &platform.Get<PlayerProfileManager>();
    // Publishing a NAME replaces the whole profile: region and picture become empty and metadata
    // is unset.
    commands.Add(
        "profile",
        {{"publish NAME",
          [=](const Words& words) { return Told(profiles->PublishPlayerProfile({.name = words.Rest(0)})); }},
         {"fetch", [=](const Words&) { return Told(profiles->FetchPlayerProfile()); }},
         {"fetch-public ACCOUNT ...", [=](const Words& words) {
              return Told(profiles->FetchPublicPlayerProfiles(accounts(words, 0)));
          }}});
}

}  // namespace Vuderaz::Platform
