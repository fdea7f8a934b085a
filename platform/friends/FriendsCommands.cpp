/*
 * Offers the friends service as text commands, each of which passes its words to one method and
 * hands the task to Told. The commands keep a plain pointer to the service, so they mustn't be run
 * after the platform has let go of it.
 */
#include "platform/friends/FriendsService.h"
#include "platform/tools/ServiceCommands.h"

namespace Vuderaz::Platform {

void AddFriendsCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    const auto* friends = platform.Find<Friends::FriendsService>();
    // WithFriends adds no service when deep links are absent; then there are no friends commands
    // either.
    if (!friends) return;
    commands.Add(
        "friends",
        {{"link", [=](const Words&) { return Told(friends->GenerateInviteLink()); }},
         {"list [CURSOR]",
          [=](const Words& words) {
              // Without a CURSOR the empty text asks for the first page; the nextCursor of that
              // answer brings the second.
              return Told(friends->ListAllRelationships(words.Count() ? words.Text(0) : ""));
          }},
         {"invite ACCOUNT",
          [=](const Words& words) { return Told(friends->CreateRelationshipInvite(words.Text(0))); }},
         {"accept ACCOUNT",
          [=](const Words& words) { return Told(friends->AcceptRelationshipInvite(words.Text(0))); }},
         {"cancel ACCOUNT",
          [=](const Words& words) { return Told(friends->CancelRelationshipInvite(words.Text(0))); }},
         {"reject ACCOUNT",
          [=](const Words& words) { return Told(friends->RejectRelationshipInvite(words.Text(0))); }}});
}

}  // namespace Vuderaz::Platform
