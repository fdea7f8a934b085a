#include "game/events/MilestoneEventPopup.h"

#include <algorithm>

#include "engine/async/Waits.h"
#include "game/park/BusinessScene.h"
#include "game/park/gains/RewardsPopup.h"

namespace Game {

void MilestoneEventPopup::FirstFrame() {
    const MilestoneEvent& event = Event();
    run = event.Run();
    // Nothing that it still promises would come true. A prize is shown to the end.
    timer->Setup(event.EndsAt(), [this] {
        if (!prize) Close();
    });
    ShowMilestones();
    const int before = event.TotalInDialog();
    bar->SetAtOnce(PlaceOf(before));
    ShowTotal(before);
    if (!event.FirstLook().empty()) Explain();
    Start(GoOn(before));
}

void MilestoneEventPopup::EveryFrame() {
    const MilestoneEvent& event = Event();
    if (event.Run() != run) {
        // None is known while the servers are asked anew.
        const bool isAwaited = event.Run().empty() && !event.Milestones().empty();
        if (!prize && !isAwaited) Close();
    } else if (event.EndsAt() != shownEnd) {
        // It changes with the device's clock.
        shownEnd = event.EndsAt();
        timer->Setup(shownEnd);
    }
}

float MilestoneEventPopup::PlaceOf(int total) const {
    const auto& milestones = Event().Milestones();
    float place = 0, last = 0;
    for (const WaitingPrizes::Milestone& next : milestones) {
        const auto goal = static_cast<float>(next.total);
        const float step = &next == &milestones.front() ? 0.5f : 1;
        place += step * std::clamp((static_cast<float>(total) - last) / (goal - last), 0.0f, 1.0f);
        last = goal;
    }
    return place / (static_cast<float>(milestones.size()) - 0.5f);
}

Engine::Routine MilestoneEventPopup::GoOn(int before) {
    // Further prizes wait for a dialog of their own.
    const int goal = prize ? std::max(before, prize->total) : Event().Total();
    const int now = std::min(goal, Event().Total());
    Event().ShowInDialog(now);
    if (prize) playButton->SetActive(false);
    co_await Engine::Seconds(0.7);
    if (now != before) {
        bar->FillTo(PlaceOf(now));
        co_await Engine::Seconds(bar->seconds);
        ShowTotal(now);
    }
    if (now < before) TellOfLoss();
    if (!prize) co_return;
    co_await ShowPrize();
    Close();
}

Engine::Routine MilestoneEventPopup::ShowPrize() {
    co_await Engine::Seconds(0.6);
    const auto& awards = prize->awards.awards();
    const bool isChest = awards.size() == 1 && awards[0].has_chest_data();
    const Engine::Handle<RewardsPopup> rewards(
        isChest ? RewardsPopup::ShowChestReward(awards[0].chest_data())
                : RewardsPopup::ShowRewards(prize->contents, Event().PictureOfPrizes()));
    co_await Popup::UntilClosed(rewards);
}

void MilestoneEventPopup::Play() {
    onClose.AddListener([scene = Engine::Handle(Scene<Rivoze::Source::BusinessScene>())] {
        if (scene) scene->OnLevelButtonClicked();
    });
    Close();
}

}  // namespace Game
