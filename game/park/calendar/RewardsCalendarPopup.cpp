#include "game/park/calendar/RewardsCalendarPopup.h"

#include "engine/async/Waits.h"
#include "engine/core/Clock.h"
#include "game/park/gains/Gains.h"
#include "game/park/gains/RewardsPopup.h"
#include "game/sound/Sfx.h"
#include "game/ui/GenericTimer.h"

namespace Game {

void RewardsCalendarPopup::WhenCreated() {
    Popup::WhenCreated();
    page = RewardsCalendar::Instance().Today();
    SetupDailyPrizes();
    SetupProgression();
    UpdateTimeLabel();
}

void RewardsCalendarPopup::SetupDailyPrizes() {
    using enum DailyRewardState;
    for (int i = 0; i < static_cast<int>(days.size()); ++i) {
        const auto day = static_cast<std::size_t>(i);
        days[day]->Setup(i + 1, RewardsCalendar::GiftsOf(page.info->days[day]),
                         i < page.door    ? Collected
                         : i == page.door ? Active
                                          : Lock);
    }
    // Who comes every day may find a chest behind the last door, which opens each day once they are there.
    const int until = static_cast<int>(days.size()) - page.door;
    const Rules::MilestoneInfo* chest = page.info->MilestoneAt(page.collected + until);
    lastDayText->SetText(chest ? "calendar_big_day" : until == 1 ? "calendar_see_you" : "calendar_come_back");
    lastDayPicture->SetSprite(chest ? Rules::LookOf(Rules::GetChestType(chest->chest)).closed
                                    : std::string_view("things/calendar"));
}

void RewardsCalendarPopup::SetupProgression() {
    const auto longest = static_cast<float>(page.info->progression.back().step);
    bar->Get<Engine::Slider>()->SetRange(0, longest);
    bar->SetAtOnce(static_cast<float>(page.collected));
    const float width = bar->Get<Engine::UiRect>()->Size().x;
    for (const Rules::MilestoneInfo& info : page.info->progression) {
        milestones.push_back(&milestone.Make(&bar->Object()));
        milestones.back()->Setup(info);
        const float place = static_cast<float>(info.step) / longest - 0.5f;
        milestones.back()->Object().SetLocalPosition({place * width, 0, 0});
    }
    ShowProgression(page.collected);
}

void RewardsCalendarPopup::ShowProgression(int collected) {
    progress->SetText(std::to_string(collected));
    for (ProgressionReward* one : milestones) one->Show(collected);
}

void RewardsCalendarPopup::UpdateTimeLabel() {
    const Engine::TimeSpan left = page.endsAt - Engine::Clock::Current().UtcNow();
    if (left <= Engine::TimeSpan::zero()) return;
    timeLeft->SetTokens(GenericTimer::TimeSpanLetters(left));
    After(1, [this] { UpdateTimeLabel(); });
}

void RewardsCalendarPopup::Collect() {
    collectButton->SetActive(false);
    Start(ShowCollected(RewardsCalendar::Instance().Collect(page)));
}

Engine::Routine RewardsCalendarPopup::ShowCollected(std::optional<protos::ChestData> chest) {
    DailyReward& today = *days[static_cast<std::size_t>(page.door)];
    PlaySFX("sfx_mot_calendar_start");
    today.Show(DailyRewardState::Collected);
    const int collected = page.collected + 1;
    bar->FillTo(static_cast<float>(collected));
    co_await Engine::Seconds(bar->seconds);
    ShowProgression(collected);
    co_await Engine::Seconds(0.4);
    PlaySFX("sfx_mot_calendar_end");
    if (chest) {
        co_await Popup::UntilClosed(RewardsPopup::ShowChestReward(*chest));
    }
    for (const Gain& gift : today.Gifts()) Gains::Collect(gift.kind, today.Object().Position());
    Close();
}

}  // namespace Game
