#include "game/events/MilestoneEvent.h"

#include "game/state/GainBook.h"

namespace Game {

void MilestoneEvent::Reach(int newTotal, int attempt) {
    total = newTotal;
    if (!Run().empty()) WaitingPrizes::Instance().Reach(Run(), total, milestones, attempt);
}

void MilestoneEvent::ReachElsewhere(int newTotal, int attempt) {
    // Nobody could tell what had been paid there before gains had names.
    const bool mayBePaid = GainBook().MayBeUnnamed();
    if (mayBePaid && !Run().empty()) WaitingPrizes::Instance().Skip(Run(), newTotal, attempt);
    Reach(newTotal, attempt);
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
