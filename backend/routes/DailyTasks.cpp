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

// What a day's tasks take, and what each level brings for the bins without a bet.
constexpr int levelsOfADay = 12, candiesOfALevel = 60;

// Shortly before midnight there is less to do.
int LevelsLeft(const Turn& turn, const Day& day) {
    constexpr std::chrono::minutes aLevel{3};
    const auto left = (dailyTasks.RunOf(turn, day).endsAt - turn.now) / aLevel;
    return static_cast<int>(std::clamp<std::int64_t>(left, 1, levelsOfADay));
}

// How many can still come that day, for somebody who plays so many levels more.
int MostToCome(const Turn& turn, const Day& day, protos::TaskType type, int levels) {
    constexpr int plenty = 1'000'000;
    const GamePlayer& player = turn.player;
    const Rules::Parks& parks = turn.rules.parks;
    const bool isAllBuilt = Rules::IsAllBuilt(player.park, parks);
    // All bins go when all parks stand.
    const auto fills = [&](int bin, int size) {
        return isAllBuilt ? 0 : (bin + levels * candiesOfALevel) / std::max(1, size);
    };
    // These are emptied as they fill. One that is full was counted then, and only its answer comes once more.
    const auto fillsAnew = [&](int bin, int size) { return fills(bin % std::max(1, size), size); };
    switch (type) {
        case protos::TASK_COMPLETE_RIVAR_PARKS: return isAllBuilt ? 0 : 1;
        case protos::TASK_COLLECT_BUILDING_STARS: {
            const bool isLastSection = Rules::IsAllBuilt(parks.NextPlace(player.Place()).park, parks);
            return isLastSection ? StagesLeft(turn) : plenty;
        }
        case protos::TASK_INVITE_FRIENDS: return HasSomebodyToInvite(turn) ? 1 : 0;
        case protos::TASK_COLLECT_TICKET_BONUS:
            return turn.rules.freeTickets.CountUntil(dailyTasks.RunOf(turn, day).endsAt, player.ticketsNextAt,
                                                     turn.now);
        case protos::TASK_EARN_SHIELDS:
            // It has the usual size again once a shield is missing.
            return fillsAnew(player.shieldBin,
                             std::min(player.shieldBinSize,
                                      turn.rules.shields.GetBinSize(player.matchLevel, player.shields)));
        case protos::TASK_RAID: return fillsAnew(player.raidBin, player.raidBinSize);
        case protos::TASK_SHUTDOWN_OPPONENTS: return fills(player.attackBin, player.attackBinSize);
        default: return plenty;
    }
}

// The first can be begun at once: the others wait for it.
bool MustWait(const Turn& turn, int place, protos::TaskType type) {
    return place == 0 && type == protos::TASK_COLLECT_TICKET_BONUS &&
           !turn.rules.freeTickets.AreReady(turn.player.ticketsNextAt, turn.now);
}

// Fills the places that have no task. Each day it is another one, and of a type that is there already only so
// often: one that leaves nothing to a later place isn't taken.
bool Choose(const Turn& turn, const DailyTasksInfo& info, Day& day, int repetitions, int place = 0) {
    auto& tasks = *day.tasks.mutable_today_tasks();
    if (place == tasks.size()) return true;
    protos::Task& task = tasks[place];
    if (task.type() != protos::TASK_UNKNOWN) return Choose(turn, info, day, repetitions, place + 1);
    const int levels = LevelsLeft(turn, day);
    // An area must be nearly finished. Hits that it takes later in the day leave the task as it is.
    constexpr int mostStages = 3;
    const std::vector<DailyTasksInfo::Choice>& choices =
        info.places[static_cast<std::size_t>(place) % info.places.size()].tasks;
    for (std::size_t i = 0; i < choices.size(); ++i) {
        const auto first = static_cast<std::size_t>(day.number + place);
        const DailyTasksInfo::Choice& choice = choices[(first + i) % choices.size()];
        const bool isThere = std::ranges::count(tasks, choice.type, &protos::Task::type) > 0;
        const bool isFar = choice.type == protos::TASK_COMPLETE_RIVAR_PARKS && StagesLeft(turn) > mostStages;
        const int most = MostToCome(turn, day, choice.type, levels);
        if (most == 0 || MustWait(turn, place, choice.type) || isFar || (isThere && repetitions == 0))
            continue;
        const int usual = info.TargetOf(choice, turn.player.matchLevel);
        task.set_type(choice.type);
        task.set_target_criteria(std::min(most, (usual * levels + levelsOfADay - 1) / levelsOfADay));
        if (Choose(turn, info, day, repetitions - (isThere ? 1 : 0), place + 1)) return true;
        task.clear_type();
    }
    return false;
}

// Each place has something that can always be done.
void FillPlaces(const Turn& turn, const DailyTasksInfo& info, Day& day) {
    for (int repetitions = 0; !Choose(turn, info, day, repetitions); ++repetitions) {
    }
    Rules::OpenInTurn(day.tasks);
}

// Whoever has come by a link, or is known from elsewhere, was invited there: no deed tells of them.
void CountFriends(const Turn& turn, Day& day) {
    for (protos::Task& task : *day.tasks.mutable_today_tasks()) {
        if (task.type() != protos::TASK_INVITE_FRIENDS) continue;
        const int met = turn.world.friendships.CountSince({turn.player.tenant, turn.player.id},
                                                          dailyTasks.RunOf(turn, day).beginsAt);
        task.set_current_criteria(std::clamp(met, task.current_criteria(), task.target_criteria()));
    }
    Rules::OpenInTurn(day.tasks);
}

// What can't be done any more would keep the next tasks shut. So a task asks for no more than can still come,
// and another one takes its place where nothing can. True if anything has changed.
bool KeepDoable(const Turn& turn, Day& day) {
    const auto* info = dailyTasks.Find<DailyTasksInfo>(turn);
    if (!info || !dailyTasks.IsOn(turn, day)) return false;
    bool hasChanged = false;
    for (int place = 0; place < day.tasks.today_tasks_size(); ++place) {
        protos::Task& task = *day.tasks.mutable_today_tasks(place);
        const int missing = task.target_criteria() - task.current_criteria();
        if (missing <= 0) continue;
        // Free tickets may have been fetched without servers.
        const bool mustWait = task.current_criteria() == 0 && MustWait(turn, place, task.type());
        const int most = mustWait ? 0 : MostToCome(turn, day, task.type(), levelsOfADay);
        if (most >= missing) continue;
        hasChanged = true;
        task.set_target_criteria(task.current_criteria() + most);
        if (task.target_criteria() == 0) task.clear_type();
    }
    if (hasChanged) FillPlaces(turn, *info, day);
    return hasChanged;
}

void Draw(const Turn& turn, Day& day, const DailyTasksInfo& info) {
    protos::DailyTasks& tasks = day.tasks;
    const Rules::EventRun today = dailyTasks.RunOf(turn, day);
    const Rules::EventRun week = turn.rules.events.calendar.NowOrNext("weekly-chests", turn.now);
    *tasks.mutable_daily_start_time_utc() = Protocol::ToTimestamp(today.beginsAt);
    *tasks.mutable_daily_end_time_utc() = Protocol::ToTimestamp(today.endsAt);
    *tasks.mutable_weekly_start_time_utc() = Protocol::ToTimestamp(week.beginsAt);
    *tasks.mutable_weekly_end_time_utc() = Protocol::ToTimestamp(week.endsAt);
    for (const DailyTasksInfo::Place& place : info.places)
        *tasks.add_today_tasks()->mutable_reward() =
            place.rewards[static_cast<std::size_t>(today.number) % place.rewards.size()];
    FillPlaces(turn, info, day);
    tasks.mutable_weekly_milestones()->Add(info.weeklyMilestones.begin(), info.weeklyMilestones.end());
    GrowPrizes(day, tasks);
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
    Draw(turn, day, *info);
    if (last.weekly_end_time_utc().seconds() == day.tasks.weekly_end_time_utc().seconds()) {
        day.tasks.set_weekly_total_points(last.weekly_total_points());
        *day.tasks.mutable_weekly_milestones() = last.weekly_milestones();
    }
    *day.tasks.mutable_auto_collected_from_past_day() = std::move(leftOver);
}

// Without a beginning there are none for the player.
protos::DailyTasks EnterAndDescribe(Turn& turn) {
    Day& day = turn.Own<Day>();
    // Older servers found no task at all when one place had none.
    const bool hasNone = dailyTasks.IsOn(turn, day) && day.tasks.today_tasks().empty();
    if (hasNone || dailyTasks.IsNew(turn, day)) Enter(turn, day);
    CountFriends(turn, day);
    KeepDoable(turn, day);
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
    if (HasHeardAll(turn, deed)) {
        day.tasks.clear_auto_collected_from_past_day();
        // Nobody asks for the new day while a level goes on past midnight. At home the game does, and what it
        // has claimed of the last one may still be on its way.
        if (dailyTasks.IsNew(turn, day)) {
            Enter(turn, day);
            TellOfChange(turn);
        }
    }
    const protos::TaskType type = TaskFor(deed);
    if (type == protos::TASK_UNKNOWN || !dailyTasks.IsOn(turn, day)) return;
    for (protos::Task& task : *day.tasks.mutable_today_tasks()) {
        if (task.type() == type) Move(turn, task, count);
    }
    // The next tickets may come after midnight, and nothing may be left to build.
    const bool mayEndOthers = deed == Deed::TicketsFetched || deed == Deed::SectionCompleted;
    if (mayEndOthers && KeepDoable(turn, day)) TellOfChange(turn);
}

// The game has given itself the same already.
Engine::Result<Empty> Collect(Turn& turn, const protos::SingleInt32& place) {
    protos::DailyTasks& tasks = turn.Own<Day>().tasks;
    if (place.value() < 0 || place.value() >= tasks.today_tasks_size() ||
        tasks.today_tasks(place.value()).status() != protos::DONE)
        return Engine::MakeError("There is no such prize for the player");
    for (const protos::PlayerAward& prize : Claim(tasks, place.value())) turn.Give(prize);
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
