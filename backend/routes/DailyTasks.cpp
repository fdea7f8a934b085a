#include "protocol/daily_tasks.pb.h"

#include "backend/game/LiveEvent.h"
#include "protocol/primitives.pb.h"
#include "protocol/routes/DailyTasksHooks.h"
#include "protocol/routes/DailyTasksRoutes.h"
#include "rules/AllBuilt.h"
#include "rules/events/DailyTasksInfo.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::DailyTasksHooks;
using Rivoze::Server::Routes::DailyTasksRoutes;
using Rules::DailyTasksInfo;

constexpr LiveEvent dailyTasks{"daily-tasks", "daily_tasks"};

// The player's day as it was told to them, and how far they are in it.
struct Day : Attendance {
    static constexpr auto table = "dailyTasks";
    static auto Fields() { return Attendance::Fields() + Engine::Members<&Day::tasks>(); }

    protos::DailyTasks tasks;
};

protos::TaskType TaskFor(Deed deed) {
    switch (deed) {
        case Deed::LevelWon: return protos::TASK_BEAT_MATCH3_LEVELS;
        case Deed::RocketFired: return protos::TASK_DETONATE_ROCKETS;
        case Deed::BombFired: return protos::TASK_DETONATE_BOMBS;
        case Deed::ColorBombFired: return protos::TASK_DETONATE_COLOR_BOMBS;
        case Deed::ShieldEarned: return protos::TASK_EARN_SHIELDS;
        case Deed::Raided: return protos::TASK_RAID;
        case Deed::RivalHit: return protos::TASK_SHUTDOWN_OPPONENTS;
        case Deed::StageBuilt: return protos::TASK_COLLECT_BUILDING_STARS;
        case Deed::SectionCompleted: return protos::TASK_COMPLETE_RIVAR_PARKS;
        case Deed::TicketsFetched: return protos::TASK_COLLECT_TICKET_BONUS;
        case Deed::FriendInvited: return protos::TASK_INVITE_FRIENDS;
        default: return protos::TASK_UNKNOWN;
    }
}

int StagesLeft(const Turn& turn) {
    const Rules::SectionInfo* section = turn.rules.parks.SectionAt(turn.player.Place());
    if (!section) return 0;
    int left = 0;
    for (std::size_t i = 0; i < turn.player.buildings.size(); ++i)
        left +=
            static_cast<int>(section->sectionItems[i].buildLevels.size()) - turn.player.buildings[i].level;
    return left;
}

bool HasSomebodyToInvite(const Turn& turn) {
    const auto known = turn.world.friendships.Known({turn.player.tenant, turn.player.id});
    return !turn.world.players.Nearest(turn.player, 1, known).empty();
}

// Not everybody can do everything within a day, and the first can be begun at once: the others wait for it.
bool CanBeDone(const Turn& turn, protos::TaskType type, bool isFirst) {
    constexpr int mostStages = 3;
    switch (type) {
        case protos::TASK_COMPLETE_RIVAR_PARKS: {
            const int left = StagesLeft(turn);
            return left > 0 && left <= mostStages;
        }
        case protos::TASK_COLLECT_BUILDING_STARS: return StagesLeft(turn) > 0;
        case protos::TASK_INVITE_FRIENDS: return HasSomebodyToInvite(turn);
        case protos::TASK_COLLECT_TICKET_BONUS:
            return !isFirst || turn.rules.freeTickets.AreReady(turn.player.ticketsNextAt, turn.now);
        // Full bins bring these, and go when all parks stand.
        case protos::TASK_EARN_SHIELDS:
        case protos::TASK_RAID:
        case protos::TASK_SHUTDOWN_OPPONENTS: return !Rules::IsAllBuilt(turn.player.park, turn.rules.parks);
        default: return true;
    }
}

using Choices = std::vector<const DailyTasksInfo::Choice*>;

// For each place, from the first on. Each day it is another one, and never two of a type: one that leaves
// nothing to a later place isn't taken.
bool Choose(const Turn& turn, const DailyTasksInfo& info, int day, Choices& chosen) {
    if (chosen.size() == info.places.size()) return true;
    const std::vector<DailyTasksInfo::Choice>& tasks = info.places[chosen.size()].tasks;
    const std::size_t first = static_cast<std::size_t>(day) + chosen.size();
    for (std::size_t i = 0; i < tasks.size(); ++i) {
        const DailyTasksInfo::Choice& choice = tasks[(first + i) % tasks.size()];
        const auto isSame = [&](const auto* other) { return other->type == choice.type; };
        if (std::ranges::any_of(chosen, isSame) || !CanBeDone(turn, choice.type, chosen.empty())) continue;
        chosen.push_back(&choice);
        if (Choose(turn, info, day, chosen)) return true;
        chosen.pop_back();
    }
    return false;
}

protos::DailyTasks Draw(const Turn& turn, const Day& day, const DailyTasksInfo& info) {
    protos::DailyTasks tasks;
    const Rules::EventRun today = dailyTasks.RunOf(turn, day);
    const Rules::EventRun week = turn.rules.events.calendar.NowOrNext("weekly-chests", turn.now);
    *tasks.mutable_daily_start_time_utc() = Protocol::ToTimestamp(today.beginsAt);
    *tasks.mutable_daily_end_time_utc() = Protocol::ToTimestamp(today.endsAt);
    *tasks.mutable_weekly_start_time_utc() = Protocol::ToTimestamp(week.beginsAt);
    *tasks.mutable_weekly_end_time_utc() = Protocol::ToTimestamp(week.endsAt);
    Choices chosen;
    Choose(turn, info, today.number, chosen);
    for (const DailyTasksInfo::Choice* choice : chosen) {
        protos::Task& task = *tasks.add_today_tasks();
        task.set_type(choice->type);
        task.set_target_criteria(info.TargetOf(*choice, turn.player.matchLevel));
        const auto& rewards = info.places[static_cast<std::size_t>(tasks.today_tasks_size()) - 1].rewards;
        *task.mutable_reward() = rewards[static_cast<std::size_t>(today.number) % rewards.size()];
    }
    Rules::OpenInTurn(tasks);
    tasks.mutable_weekly_milestones()->Add(info.weeklyMilestones.begin(), info.weeklyMilestones.end());
    GrowPrizes(day, tasks);
    return tasks;
}

// The prize of a finished task, and the week's chests that it reaches.
std::vector<protos::PlayerAward> Claim(protos::DailyTasks& tasks, int place) {
    protos::Task& task = *tasks.mutable_today_tasks(place);
    task.set_status(protos::CLAIMED);
    std::vector<protos::PlayerAward> prizes = Rules::AddMarks(tasks, Rules::MarksIn(task.reward()));
    prizes.insert(prizes.begin(), task.reward());
    return prizes;
}

// The marks are counted by now.
void AddWithoutMarks(const protos::PlayerAward& prize,
                     google::protobuf::RepeatedPtrField<protos::PlayerAward>& list) {
    if (prize.type() == protos::AWARD_DAILY_TASKS_GREEN_MARK) return;
    if (prize.type() != protos::AWARD_CHEST) return void(*list.Add() = prize);
    for (const protos::PlayerAward& inside : prize.chest_data().content()) AddWithoutMarks(inside, list);
}

// What was finished and never claimed the day before goes along.
void Enter(Turn& turn, Day& day) {
    const auto* info = dailyTasks.Find<DailyTasksInfo>(turn);
    if (!info) return;
    protos::DailyTasks last = day.tasks;
    auto& leftOver = *last.mutable_auto_collected_from_past_day();
    for (int place = 0; place < last.today_tasks_size(); ++place) {
        if (last.today_tasks(place).status() != protos::DONE) continue;
        for (const protos::PlayerAward& prize : Claim(last, place)) AddWithoutMarks(prize, leftOver);
    }
    dailyTasks.Enter(turn, day);
    day.tasks = Draw(turn, day, *info);
    if (last.weekly_end_time_utc().seconds() == day.tasks.weekly_end_time_utc().seconds()) {
        day.tasks.set_weekly_total_points(last.weekly_total_points());
        *day.tasks.mutable_weekly_milestones() = last.weekly_milestones();
    }
    *day.tasks.mutable_auto_collected_from_past_day() = std::move(leftOver);
}

// Without a beginning there are none for the player.
protos::DailyTasks EnterAndDescribe(Turn& turn) {
    Day& day = turn.Own<Day>();
    if (dailyTasks.IsNew(turn, day)) Enter(turn, day);
    return day.tasks;
}

void TellAtStart(Turn& turn, protos::StartupResponse& response) {
    *response.mutable_daily_tasks() = EnterAndDescribe(turn);
}

// Once, however much has changed.
void TellOfChange(Turn& turn) {
    const auto& hook = DailyTasksHooks::DailyTasksProcessingDone;
    const auto isTold = [&](const auto& push) { return push.first == hook.GetMetagameRoute(); };
    if (std::ranges::none_of(turn.guest.waitingPushes, isTold)) turn.Push(hook, {});
}

void Move(Turn& turn, protos::Task& task, int count) {
    if (task.current_criteria() >= task.target_criteria()) return;
    task.set_current_criteria(std::min(task.current_criteria() + count, task.target_criteria()));
    Rules::OpenInTurn(turn.Own<Day>().tasks);
    TellOfChange(turn);
}

void Hear(Turn& turn, Deed deed, int count) {
    Day& day = turn.Own<Day>();
    if (HasHeardAll(turn, deed)) day.tasks.clear_auto_collected_from_past_day();
    const protos::TaskType type = TaskFor(deed);
    if (type == protos::TASK_UNKNOWN || !dailyTasks.IsOn(turn, day)) return;
    for (protos::Task& task : *day.tasks.mutable_today_tasks()) {
        if (task.type() == type) Move(turn, task, count);
    }
}

// The game has given itself the same already.
Engine::Result<Empty> Collect(Turn& turn, const protos::SingleInt32& place) {
    protos::DailyTasks& tasks = turn.Own<Day>().tasks;
    if (place.value() < 0 || place.value() >= tasks.today_tasks_size() ||
        tasks.today_tasks(place.value()).status() != protos::DONE)
        return Engine::MakeError("There is no such prize for the player");
    for (const protos::PlayerAward& prize : Claim(tasks, place.value())) Give(turn.player, prize, turn.now);
    TellOfChange(turn);
    return Empty();
}

// --- For developers

Engine::Result<Empty> IncreaseProgress(Turn& turn, const protos::SingleInt32& place) {
    protos::DailyTasks& tasks = turn.Own<Day>().tasks;
    if (place.value() < 0 || place.value() >= tasks.today_tasks_size())
        return Engine::MakeError("There is no such task");
    Move(turn, *tasks.mutable_today_tasks(place.value()), 1);
    return Empty();
}

}  // namespace

// A few small goals for each day, and chests for whoever reaches many of them in a week.
Feature DailyTasks() {
    return {.routes = {{DailyTasksRoutes::Get, EnterAndDescribe}, {DailyTasksRoutes::Claim, Collect}},
            .tellAtStart = TellAtStart,
            .hear = Hear,
            .forDevelopers = {{DailyTasksRoutes::IncreaseProgress, IncreaseProgress}},
            .remembers = {Memory::Of<Day>}};
}

}  // namespace Backend::Routes
