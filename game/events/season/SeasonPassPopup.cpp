#include "game/events/season/SeasonPassPopup.h"

#include <algorithm>

#include "engine/async/Waits.h"
#include "engine/ui/motion/Motion.h"
#include "game/events/season/SeasonPassBuyPopup.h"
#include "game/sound/Sfx.h"
#include "game/state/RewardsManager.h"
#include "game/store/StoreControlBase.h"

namespace Game {

namespace {

void Offer() {
    SeasonPassBuyPopup::Offer(SeasonPassBuyPopup::Place::Season, [] {
        if (auto product = SeasonPassBuyPopup::Product())
            StoreControlBase::Buy(std::move(*product), "battlePassPopup");
    });
}

float WayDown(const SeasonPass::Place& place) {
    return static_cast<float>(place.reached) - 1 + place.Share();
}

}  // namespace

void SeasonPassPopup::FirstFrame() {
    SeasonPass& pass = SeasonPass::Instance();
    if (!pass.IsOn()) return Close();
    run = pass.Run();
    const int before = pass.PointsInDialog();
    const bool isFirst = !pass.FirstLook().empty();
    const SeasonPass::Place place = pass.PlaceOf(before);
    timer->Setup(pass.EndsAt());
    pass.opened.Subscribe(Engine::Handle(*this), [this] { ShowPass(); });
    const int count = pass.Milestones().size();
    for (int milestone = 0; milestone < count; ++milestone) {
        rows.push_back(&rowTemplate.Make(milestones.Get()));
        rows.back()->Setup(milestone);
        ShowRow(milestone, milestone < place.reached);
    }
    ShowPass();
    ShowLastPrize();
    LayTrack(place);
    ShowWay(place);
    way->SetAtOnce(place.Share());
    list->SetNormalizedPosition(PlaceInList(place.reached - 1));
    if (isFirst) {
        lesson->Object().SetActive(true);
        lesson->LookAt(*infoButton);
        // From below, as there is no room above.
        const auto button = Engine::UiRect::Of(*infoButton)->WorldCorners();
        const Engine::Vec3 edge = Engine::Mix(button[0], button[3], 0.5f);
        finger->Show(edge, edge);
        onClose.AddListener([] {
            if (SeasonPassBuyPopup::Product()) Offer();
        });
    }
    pass.ShowInDialog();
    Start(GoOn(before));
}

void SeasonPassPopup::EveryFrame() {
    const SeasonPass& pass = SeasonPass::Instance();
    // At once, as none of its gifts can be collected any more.
    if (!pass.IsOn() || pass.Run() != run) Close();
}

// A value of 1 is the second milestone. The track begins a little above the first.
void SeasonPassPopup::LayTrack(const SeasonPass::Place& place) {
    constexpr float lead = 0.3f;
    const float row = Engine::UiRect::Of(rows.front()->Object())->Size().y;
    const auto last = static_cast<float>(rows.size()) - 1;
    Engine::UiRect::Of(track->Object())->SetWidth(row * (last + lead));
    track->Get<Engine::Slider>()->SetRange(-lead, last);
    track->SetAtOnce(WayDown(place));
}

void SeasonPassPopup::ShowLastPrize() {
    const SeasonPass& pass = SeasonPass::Instance();
    const int last = pass.Milestones().size() - 1;
    lastPrize->SetSprite(RewardsManager::GetRewardSprite(pass.PrizeOf(last, SeasonPass::Lane::Pass)));
    lastText->SetText("battle_pass_chest_description", last);
    lastLock->SetActive(pass.PlaceOf(pass.Points()).reached <= last);
}

void SeasonPassPopup::ShowWay(const SeasonPass::Place& place) {
    const int last = SeasonPass::Instance().Milestones().size() - 1;
    const int next = std::min(place.reached, last);
    from->Show(next - 1, true);
    to->Show(next, place.reached > last);
    way->SetAtOnce(0);
    wayText->SetText(std::to_string(place.done) + " / " + std::to_string(place.length));
}

Engine::Vec2 SeasonPassPopup::PlaceInList(int milestone) const {
    // The one before is seen as well.
    const float row = Engine::UiRect::Of(rows.front()->Object())->Size().y;
    const float hidden = std::max(1.0f, list->HiddenSize().y);
    return {0, Engine::Clamp01(1 - row * static_cast<float>(milestone - 1) / hidden)};
}

Engine::Routine SeasonPassPopup::GoOn(int before) {
    const SeasonPass& pass = SeasonPass::Instance();
    const SeasonPass::Place goal = pass.PlaceOf(pass.Points());
    co_await Engine::Seconds(0.7);
    for (int milestone = pass.PlaceOf(before).reached; milestone < goal.reached; ++milestone) {
        way->FillTo(1);
        track->FillTo(static_cast<float>(milestone));
        list->ScrollTo(PlaceInList(milestone), way->seconds);
        co_await Engine::Seconds(way->seconds);
        ShowRow(milestone, true);
        Engine::Motion::Pop(rows[static_cast<std::size_t>(milestone)]->Badge());
        PlaySFX("sfx_ui_star_collect_end");
        co_await Engine::Seconds(0.3);
        ShowWay(pass.PlaceOf(static_cast<int>(pass.MilestoneAt(milestone).required_criteria())));
    }
    ShowWay(goal);
    way->FillTo(goal.Share());
    track->FillTo(WayDown(goal));
}

void SeasonPassPopup::ShowPass() {
    const SeasonPass& pass = SeasonPass::Instance();
    active->SetActive(pass.HasPass());
    activateButton->SetActive(SeasonPassBuyPopup::Product().has_value());
    const int reached = pass.PlaceOf(pass.PointsInDialog()).reached;
    for (int milestone = 0; milestone < reached; ++milestone) ShowRow(milestone, true);
}

void SeasonPassPopup::Activate() { Offer(); }

void SeasonPassPopup::Explain() {
    lesson->Object().SetActive(false);
    OpenDialog("events/SeasonPassInfo");
}

}  // namespace Game
