/*
 * Lets someone work the clans by typed commands. Each command takes its arguments from the words
 * by position, calls ClansCenter or its player, and passes the result to Told. Small helpers build
 * the commands that have the same form, so that only their usage and the method differ.
 */
#include "platform/clans/ClansCenter.h"
#include "platform/tools/ServiceCommands.h"

namespace Vuderaz::Platform {

void AddClanCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    auto* clans = platform.Find<Clans::ClansCenter>();
    // Without clans there are no such commands. The handlers below copy this pointer, so the
    // ClansCenter has to outlive them.
    if (!clans) return;
    using Clans::ClansCenter;
    // The second argument says at which word the privacy stands; all after it is the name, which
    // may have spaces. "create Public Night Owls" has it at 0 and the name "Night Owls".
    const auto clan = [](const Words& words, std::size_t privacy) {
        return Clans::Clan{.name = words.Rest(privacy + 1),
                           .privacySettings = words.Named<Clans::PrivacySettings>(privacy)};
    };
    // What the player does with somebody else.
    const auto with = [=](const char* usage, auto operation) {
        // The operation is a pointer to a method of ClansCenter that takes the clan first and the
        // player second, in the order of the usage.
        return ServiceCommands::Operation{usage, [=](const Words& words) {
                                              return Told((clans->*operation)(words.Text(0), words.Text(1)));
                                          }};
    };
    // The same for methods that take one identifier, be it a clan's or a player's.
    const auto about = [=](const char* usage, auto operation) {
        return ServiceCommands::Operation{
            usage, [=](const Words& words) { return Told((clans->*operation)(words.Text(0))); }};
    };
    commands.Add(
        "clans",
        {{"initialize", [=](const Words&) { return Told(clans->Initialize()); }},
         {"rules", [=](const Words&) { return Told(Engine::DataWriter().Write(clans->Config())); }},
         // As the service knew the player at the start.
         {"own", [=](const Words&) { return Told(Engine::DataWriter().Write(clans->Player().GetClans())); }},
         {"owned",
          [=](const Words&) { return Told(Engine::DataWriter().Write(clans->Player().GetOwnedClans())); }},
         {"record", [=](const Words&) { return Told(Engine::DataWriter().Write(clans->Player().Record())); }},
         {"standing CLAN",
          [=](const Words& words) {
              // Word 0 is the clan in all three questions, and they are put to the same player
              // object.
              const Clans::ClansPlayer& player = clans->Player();
              return Told({{"isMember", player.IsMember(words.Text(0))},
                           {"isOwner", player.IsOwner(words.Text(0))},
                           {"level", player.GetLevel(words.Text(0))}});
          }},
         {"create PRIVACY NAME", [=](const Words& words) { return Told(clans->CreateClan(clan(words, 0))); }},
         {"update CLAN PRIVACY NAME",
          [=](const Words& words) {
              // The clan's identifier is word 0, so the privacy is at 1 and the name starts at 2.
              // Members that aren't typed, such as metadata and region, go along at their
              // defaults.
              Clans::Clan changed = clan(words, 1);
              changed.id = words.Text(0);
              return Told(clans->UpdateClan(changed));
          }},
         about("get CLAN", &ClansCenter::GetClanById),
         {"search [NAME]",
          [=](const Words& words) { return Told(clans->SearchClans(words.Count() ? words.Rest(0) : "")); }},
         {"recommend [REGION]",
          [=](const Words& words) {
              // Without a word the region is empty, and maxResults stays 0, which leaves the
              // number to the service.
              return Told(clans->GetClanRecommendation({.region = words.Count() ? words.Text(0) : ""}));
          }},
         {"join CLAN LEVEL MESSAGE",
          [=](const Words& words) {
              // The level has to be a single word, since all from the third word on is the
              // message.
              return Told(clans->JoinClan(words.Text(0), words.Text(1), words.Rest(2)));
          }},
         about("leave CLAN", &ClansCenter::LeaveClan),
         with("promote CLAN PLAYER", &ClansCenter::PromoteMember),
         with("demote CLAN PLAYER", &ClansCenter::DemoteMember),
         with("remove CLAN PLAYER", &ClansCenter::RemoveMember),
         with("approve CLAN PLAYER", &ClansCenter::ApproveMembership),
         with("deny CLAN PLAYER", &ClansCenter::DenyMembership),
         with("transfer CLAN PLAYER", &ClansCenter::TransferOwnership),
         about("requests CLAN", &ClansCenter::GetClanMembershipRequests),
         about("memberships PLAYER", &ClansCenter::GetPlayerMemberships),
         about("player-requests PLAYER", &ClansCenter::GetPlayerMembershipRequests)});
}

}  // namespace Vuderaz::Platform
