#include "game/friends/FriendsPageElement.h"

#include "game/friends/Friends.h"
#include "game/state/ProfilePictures.h"
#include "game/ui/NumberText.h"
#include "game/ui/Ranks.h"

namespace Game {

void FriendsPageElement::Set(const protos::PublicProfile& profile, const Panel& shown) {
    playerId = profile.player_id();
    profileImage->Show(ProfilePictures::NameOf(profile.avatar(), profile.facebook_id()));
    profileName->SetText(profile.name());
    matchLevel->SetTokens(profile.match_level());
    starLevel->SetText(NumberText(profile.stars()));
    medal->Object().SetActive(false);
    place->SetText("");
    ShowOnly(shown);
}

void FriendsPageElement::ShowOnly(const Panel& shown) {
    for (const Panel& panel : {friendListPanel, friendSuggestionPanel, friendSuggestionSentPanel,
                               friendRequestPanel, friendRequestAcceptedPanel, friendRequestDeniedPanel})
        panel->SetActive(panel == shown);
}

void FriendsPageElement::SetupFriendListElement(int position, const protos::PublicProfile& profile) {
    Set(profile, friendListPanel);
    ShowRank(position + 1, *medal, *place);
}

void FriendsPageElement::SetupFriendSuggestionElement(const protos::PublicProfile& profile) {
    Set(profile, friendSuggestionPanel);
}

void FriendsPageElement::SetupFriendRequestElement(const protos::PublicProfile& profile) {
    Set(profile, friendRequestPanel);
}

void FriendsPageElement::SetupFriendRequestInvitedElement(const protos::PublicProfile& profile) {
    Set(profile, friendSuggestionSentPanel);
}

void FriendsPageElement::SetupFriendRequestAcceptedElement(const protos::PublicProfile& profile) {
    Set(profile, friendRequestAcceptedPanel);
}

void FriendsPageElement::OnSendSuggestionPressed() {
    Start(Await(Friends::Instance().Invite(playerId), friendSuggestionSentPanel, friendSuggestionPanel));
}

void FriendsPageElement::OnAcceptPressed() {
    Start(Await(Friends::Instance().Decide(playerId, true), friendRequestAcceptedPanel, friendRequestPanel));
}

void FriendsPageElement::OnDenyPressed() {
    Start(Await(Friends::Instance().Decide(playerId, false), friendRequestDeniedPanel, friendRequestPanel));
}

Engine::Routine FriendsPageElement::Await(Engine::Task<Engine::Result<>> asking, Panel then,
                                          Panel otherwise) {
    ShowOnly(then);
    const Engine::Result<> answer = co_await asking;
    if (answer) co_return;
    ShowOnly(otherwise);
    onRefused(answer.error());
}

}  // namespace Game
