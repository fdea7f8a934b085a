#pragma once

#include "engine/async/Task.h"
#include "engine/scene/Templates.h"
#include "engine/ui/RecyclingList.h"
#include "engine/ui/Toggle.h"
#include "game/friends/FriendsPageElement.h"
#include "game/park/pages/HomePage.h"

namespace Game {

// The player's friends, those who would like to be, and what there is for bringing others along.
class FriendsPage : public Engine::Component, public TabBadge, private Engine::CellSource {
public:
    static auto Fields() {
        using Self = FriendsPage;
        return Engine::Members<
            &Self::friendsReferralPanel, &Self::friendsReferralText, &Self::friendsReferralButtonText,
            &Self::myFriendsTab, &Self::friendCount, &Self::myFriends, &Self::myFriendsNoContentPlaceholder,
            &Self::requestsPanel, &Self::gridRootRequests, &Self::requestsSuggestedMarker,
            &Self::requestsNoContentPlaceholder, &Self::pendingRequestsBadge, &Self::pendingRequestsCountText,
            &Self::cell, &Self::ownCell, &Self::requestCell>();
    }
    static auto Operations() {
        return Engine::Members<&FriendsPage::ShowChosenTab, &FriendsPage::OnInviteFriendsPressed>();
    }

    void ShowChosenTab();
    // Or collects the gifts that wait, one after the other.
    void OnInviteFriendsPressed();

    // Who asks to be a friend, and whether there is a gift.
    std::string Badge() const override;

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDestroyed() override { myFriends->SetSource(nullptr); }

private:
    int GetNumberOfCells(const Engine::RecyclingList&) override { return static_cast<int>(ranked.size()); }
    float GetCellViewSize(const Engine::RecyclingList&, int place) override;
    Engine::SceneObject& GetCellView(Engine::RecyclingList&, int place, int cell) override;

    void RefreshMeter();
    void ShowCounts();
    void PopulateMyFriendsList();
    void PopulateRequestsList();
    // Whoever has a row keeps it, as the player may be about to press it. Only suggestions make room for
    // those who ask.
    void UpdateRequestsList();
    FriendsPageElement* RequestOf(const std::string& playerId) const;
    FriendsPageElement& AddRequest();
    // The server knows something else of this player, who may have left, or there is no room for them.
    Engine::Task<> FillAnew(std::string playerId, Engine::Exception reason);
    Engine::Routine CollectPrizes();

    Engine::Handle<Engine::SceneObject> friendsReferralPanel;
    Engine::Handle<Vuderaz::Localization::LocalizedText> friendsReferralText, friendsReferralButtonText;

    Engine::Handle<Engine::Toggle> myFriendsTab;
    Engine::Handle<Engine::Label> friendCount;
    Engine::Handle<Engine::RecyclingList> myFriends;
    Engine::Handle<Engine::SceneObject> myFriendsNoContentPlaceholder;
    Engine::Handle<Engine::SceneObject> requestsPanel, gridRootRequests, requestsSuggestedMarker,
        requestsNoContentPlaceholder;
    Engine::Handle<Engine::SceneObject> pendingRequestsBadge;
    Engine::Handle<Engine::Label> pendingRequestsCountText;
    Engine::Template<FriendsPageElement> cell, ownCell, requestCell;
    std::vector<protos::PublicProfile> ranked;  // the friends, and the player among them
    std::vector<FriendsPageElement*> requests;
};

}  // namespace Game
