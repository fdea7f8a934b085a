#pragma once

#include <optional>
#include <vector>

#include "game/events/LiveEvent.h"
#include "game/events/ShownTotal.h"
#include "game/events/WaitingPrizes.h"

namespace Game {

// A live event in which the player's deeds add up, and a prize comes by itself each time that their total
// passes a milestone. After the last one it is over for them. Home shows it with a MilestoneEventStep, and
// its dialog is a MilestoneEventPopup.
class MilestoneEvent : public LiveEvent {
public:
    struct Names {
        std::string feature;           // a FeatureNames value
        std::string runs;              // as the server calls them, "drop-zone" of "drop-zone-728"
        std::string dialog;            // its template
        std::string atHome, inDialog;  // the keys under which is stored how much was shown there
    };
    explicit MilestoneEvent(const Names& names)
        : LiveEvent(names.feature),
          runs(names.runs),
          dialog(names.dialog),
          atHome(names.atHome),
          inDialog(names.inDialog) {}

    // As the server counts it.
    int Total() const { return total; }
    // The lowest first; none while nothing takes place.
    const std::vector<WaitingPrizes::Milestone>& Milestones() const { return milestones; }

    // Nothing is left to be won.
    bool IsComplete() const { return milestones.empty() || total >= milestones.back().total; }

    // How much of the total home has shown, at the event's button, and the event's dialog.
    int TotalAtHome() const { return atHome.In(Run()); }
    int TotalInDialog() const { return inDialog.In(Run()); }
    void ShowAtHome() override { atHome.Set(Run(), total); }
    virtual void ShowInDialog(int newTotal);

    // One that was won turns into gains, to be shown now.
    virtual bool HasPrize() const { return WaitingPrizes::Instance().Has(runs); }
    virtual std::optional<WaitingPrizes::Prize> CollectPrize();

    // Whether the dialog opens by itself for what has happened. Else it just flies to the button.
    virtual bool IsWorthDialog() const { return HasPrize(); }
    const std::string& Dialog() const { return dialog; }
    // Before which a prize lies when its run has ended meanwhile.
    virtual Engine::Name PictureOfPrizes() const = 0;

    bool IsOn() const override;
    int Count() const override { return TotalAtHome(); }
    int NewPoints() const override { return IsWorthDialog() ? 0 : total - TotalAtHome(); }

protected:
    // Another player begins.
    void ForgetAll() {
        Forget();
        milestones.clear();
        total = 0;
    }
    // The server has told of a run, and of how far the player is in it.
    template <class Message>
    void Hold(const Message& event, std::vector<WaitingPrizes::Milestone> newMilestones) {
        LiveEvent::Hold(event);
        milestones.clear();
        // There is no way to one that doesn't lie further than the last.
        for (WaitingPrizes::Milestone& next : newMilestones) {
            if (next.total > (milestones.empty() ? 0 : milestones.back().total))
                milestones.push_back(std::move(next));
        }
    }
    // Who can fall says with which attempt they got there.
    void Reach(int newTotal, int attempt = 0);
    // The same for whoever has played on another device meanwhile.
    void ReachElsewhere(int newTotal, int attempt = 0);
    // The same where the player has to claim what they have passed.
    void Count(int newTotal) { total = newTotal; }
    // The player has just entered it.
    void BeginAtNothing();

    // For analytics.
    virtual void Report(const WaitingPrizes::Prize& prize) const = 0;

private:
    const std::string runs, dialog;
    std::vector<WaitingPrizes::Milestone> milestones;
    int total = 0;
    ShownTotal atHome, inDialog;
};

}  // namespace Game
