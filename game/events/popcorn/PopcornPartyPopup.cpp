#include "game/events/popcorn/PopcornPartyPopup.h"

#include <algorithm>
#include <ranges>

#include "game/ui/NumberText.h"
#include "localization/Localizer.h"

namespace Game {

using Vuderaz::Localization::Localizer;

namespace {

// "Rockets to the next prize: 34"
std::string DescribeWay(const char* makerKey, int missing) {
    constexpr std::string_view place = "<event_type>";
    std::string text = Localizer::Localize("meter_fill_event_description", missing);
    if (const std::size_t at = text.find(place); at != std::string::npos)
        text.replace(at, place.size(), std::string(Localizer::Localize(makerKey)));
    return text;
}

}  // namespace

void PopcornPartyPopup::ShowMilestones() {
    maker->SetSprite(PopcornParty::Instance().Maker().picture);
    const auto& milestones = Event().Milestones();
    for (const WaitingPrizes::Milestone& milestone : std::views::reverse(milestones)) {
        column.push_back(&prizeTemplate.Make(prizes.Get()));
        column.back()->Setup(milestone, &milestone == &milestones.back());
    }
}

void PopcornPartyPopup::ShowTotal(int total) {
    const auto& milestones = Event().Milestones();
    const auto next = std::ranges::find_if(
        milestones, [total](const WaitingPrizes::Milestone& one) { return one.total > total; });
    const auto index = static_cast<std::size_t>(next - milestones.begin());
    for (std::size_t i = 0; i < column.size(); ++i) column[i]->Show(total, column.size() - 1 - i == index);
    const bool isFull = next == milestones.end();
    const int goal = isFull ? total : next->total;
    amount->SetText(NumberText(total) + " / " + NumberText(goal));
    headline->SetText(isFull ? "meter_fill_event_complete" : "meter_fill_event_how");
    message->SetText(isFull ? "" : DescribeWay(PopcornParty::Instance().Maker().nameKey, goal - total));
}

}  // namespace Game
