#include "game/events/MilestoneEvent.h"

namespace Game {

void MilestoneEvent::Reach(int newTotal) {
    total = newTotal;
    if (!Run().empty()) WaitingPrizes::Instance().Reach(Run(), total, milestones);
}

void MilestoneEvent::ReachElsewhere(int newTotal) {
    total = newTotal;
    if (!Run().empty()) WaitingPrizes::Instance().Skip(Run(), total);
}

void MilestoneEvent::BeginAtNothing() {
    total = 0;
    if (!Run().empty()) WaitingPrizes::Instance().Begin(Run());
}

bool MilestoneEvent::IsOn() const {
    if (!LiveEvent::IsOn() || milestones.empty()) return false;
    return TotalAtHome() < milestones.back().total || HasPrize();
}

void MilestoneEvent::ShowInDialog(int newTotal) {
    inDialog.Set(Run(), newTotal);
    ShowAtHome();
}

std::optional<WaitingPrizes::Prize> MilestoneEvent::CollectPrize() {
    auto prize = WaitingPrizes::Instance().Collect(runs);
    if (prize) Report(*prize);
    return prize;
}

}  // namespace Game
