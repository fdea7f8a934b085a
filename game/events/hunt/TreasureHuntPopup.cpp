#include "game/events/hunt/TreasureHuntPopup.h"

#include <algorithm>

#include "game/park/profile/Profile.h"
#include "game/server/AskUntil.h"
#include "game/state/ProfilePictures.h"
#include "game/ui/NumberText.h"
#include "protocol/Messages.h"

namespace Game {

void TreasureHuntPopup::FirstFrame() {
    ShowBoats();
    MilestoneEventPopup::FirstFrame();
    Start(KeepAsking([this] { return AskForBoats(); }));
}

Engine::Task<> TreasureHuntPopup::AskForBoats() {
    const Engine::Handle<TreasureHuntPopup> self(this);
    const std::vector<protos::TreasureHuntPlayer> before = TreasureHunt::Instance().Others();
    co_await TreasureHunt::Instance().Ask();
    if (self && !std::ranges::equal(before, TreasureHunt::Instance().Others(), Protocol::Equal)) ShowBoats();
}

void TreasureHuntPopup::ShowBoats() {
    for (const auto& last : boats->Children()) last->Destroy();
    // Those who are alike sail side by side.
    constexpr Engine::Vec2 lanes[] = {{-132, 30}, {128, -26}, {-168, -70}};
    const TreasureHunt& hunt = TreasureHunt::Instance();
    std::vector<TreasureBoat*> companions;
    for (std::size_t i = 0; i < std::min(std::size(lanes), hunt.Others().size()); ++i) {
        const protos::TreasureHuntPlayer& other = hunt.Others()[i];
        const protos::PublicProfile& who = other.profile();
        TreasureBoat& companion = boat.Make(boats.Get());
        companion.Setup(ProfilePictures::NameOf(who.avatar(), who.facebook_id()), who.name(), false);
        companions.push_back(&companion);
        constexpr float smaller = 0.66f;
        companion.Object().SetLocalScale({smaller, smaller, 1});
        Engine::UiRect::Of(companion.Object())
            ->SetAnchoredPosition(route->At(WayOf(PlaceOf(other.score()))) + lanes[i]);
    }
    own = boat.Make(boats.Get());
    own->Setup(Profile::Instance().PictureName(), "", hunt.HasTreasure());
    for (TreasureBoat* companion : companions) companion->LiftName(*boats);
    PlaceOwnBoat();
}

void TreasureHuntPopup::EveryFrame() {
    MilestoneEventPopup::EveryFrame();
    PlaceOwnBoat();
}

void TreasureHuntPopup::PlaceOwnBoat() {
    Engine::UiRect::Of(own->Object())->SetAnchoredPosition(route->At(WayOf(voyage->Value())));
}

float TreasureHuntPopup::WayOf(float place) const {
    constexpr float first = 0.5f;
    const float way = place * (static_cast<float>(Event().Milestones().size()) - first);
    return way < first ? way / first : way + 1 - first;
}

void TreasureHuntPopup::ShowMilestones() {
    const auto& all = Event().Milestones();
    for (std::size_t i = 0; i < std::min(all.size(), islands.size()); ++i) islands[i]->Setup(all[i]);
}

void TreasureHuntPopup::ShowTotal(int total) {
    const auto& all = Event().Milestones();
    const auto next = static_cast<std::size_t>(
        std::ranges::find_if(all, [total](const auto& island) { return island.total > total; }) -
        all.begin());
    for (std::size_t i = 0; i < std::min(all.size(), islands.size()); ++i) islands[i]->Show(total, i == next);
    const bool isOver = next == all.size();
    nextBar->Object().SetActive(!isOver);
    message->Object().SetActive(isOver);
    if (isOver) return;
    const int goal = all[next].total;
    nextBar->FillTo(static_cast<float>(total) / static_cast<float>(goal));
    amount->SetText(NumberText(total) + " / " + NumberText(goal));
    if (next >= islands.size()) return;
    nextIsland = islands[next];
    nextTreasure->SetSprite(nextIsland->Treasure());
}

void TreasureHuntPopup::ShowNextTreasure() {
    if (nextIsland) nextIsland->ShowContentsAbove(nextTreasure->Object());
}

void TreasureHuntPopup::Explain() {
    const auto explain = [this] { OpenDialog("events/TreasureHuntInfo"); };
    // Who was quick may have found a treasure before they see the sea, and opens that first.
    if (prize) {
        onClose.AddListener(explain);
    } else {
        After(1, explain);
    }
}

}  // namespace Game
