#include "game/events/EventCommands.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/drive/Commands.h"
#include "game/events/LiveEvents.h"
#include "game/events/gifts/GiftPopup.h"
#include "game/events/hunt/TreasureHunt.h"
#include "game/events/league/LeaguesManager.h"
#include "game/events/league/LeaguesMockupData.h"
#include "game/events/mockup/MadeUpEvents.h"
#include "game/events/tasks/DailyTasksMockup.h"
#include "game/park/HomeSequence.h"
#include "game/scenes/BaseScene.h"
#include "game/scenes/SceneCommands.h"
#include "game/state/GlobalManager.h"
#include "protocol/Messages.h"
#include "protocol/reward.pb.h"
#include "rules/events/EventInfo.h"
#include "rules/events/TreasureHuntInfo.h"

namespace Game {

namespace {

// All but one, by its feature.
void KeepEventsAway(const std::string& guest) {
    FeatureUnlockData& features = GlobalManager::Instance().featureUnlockData;
    if (guest != "off") LiveEvents::Find(guest);
    for (const LiveEvent* event : LiveEvents::All()) {
        if (event->Feature() != guest) features.AddFeatureFlag(event->Feature(), false);
    }
    for (const char* other : {FeatureNames::RewardsCalendar, FeatureNames::Offers})
        features.AddFeatureFlag(other, false);
}

// Home's pages for events are there for players who have met a server once.
void ShowPagesOfEvents() { Stored<bool>("hasMetServer").Set(true); }

// Each takes its own part, as of a server's answer.
void MakeUpEvents() {
    ShowPagesOfEvents();
    const protos::StartupResponse told = MadeUpEvents();
    for (LiveEvent* event : LiveEvents::All()) {
        GlobalManager::Instance().featureUnlockData.AddFeatureFlag(event->Feature(), true);
        if (event->IsOpen()) event->Take(told);
    }
}

Engine::Task<> ChooseEvents(Engine::Words words) {
    if (words.Rest(0) != "made-up") {
        KeepEventsAway(words.Rest(0));
        co_return;
    }
    MakeUpEvents();
    co_await ShowHomeAnew();
}

// Without servers there are no leagues but this.
void JoinMadeUpLeague(int rank, bool hasEnded) {
    ShowPagesOfEvents();
    LeaguesManager& leagues = LeaguesManager::Instance();
    leagues.SetPlayerLeagueData(LeaguesMockupData::GeneratePlayerLeagueData(
        protos::LEAGUE_DIVISION_INTERMEDIATE_2, rank,
        hasEnded ? protos::LEAGUE_STATUS_FINISHED : protos::LEAGUE_STATUS_ONGOING));
    leagues.UpdateLeagueLeaderboard();
}

}  // namespace

void AddEventCommands(Engine::Commands& commands) {
    commands.Add("events off|made-up|NAME",
                 "no live event takes place in this run, or only one, such as drop_zone; no daily gift comes "
                 "and no offer. Or all events take place, also without servers",
                 ChooseEvents);
    commands.Add("league RANK [ended]",
                 "without servers: the player is at that place of a league, which may have ended",
                 [](const Engine::Words& words) {
                     JoinMadeUpLeague(words.Int(0, 1, 15), words.Has(1, "ended"));
                     return ShowHomeAnew();
                 });
    commands.Add(
        "hunt POINTS", "shows a treasure hunt in which the player is so far, whatever the servers say",
        [](const Engine::Words& words) {
            const auto* info =
                GlobalManager::Instance().rules.events.Find<Rules::TreasureHuntInfo>("treasure-hunt");
            if (!info) throw std::invalid_argument("its file can't be used");
            const Engine::DateTime now = Engine::Clock::Current().UtcNow();
            protos::TreasureHunt hunt;
            *hunt.mutable_details() = info->events.front();
            hunt.mutable_details()->set_id("treasure-hunt-0");
            *hunt.mutable_details()->mutable_end_time() = Protocol::ToTimestamp(now + std::chrono::hours(33));
            hunt.mutable_player_data()->set_total_score(words.Int(0));
            for (int i = 1; i <= 2; ++i) {
                protos::TreasureHuntPlayer& other = *hunt.mutable_player_data()->add_participantplayers();
                other.mutable_profile()->set_name(i == 1 ? "Mia" : "Leo");
                other.mutable_profile()->set_avatar("ProfilePics/pic0" + std::to_string(i));
                other.set_score(i * info->bestBot / 3);
            }
            TreasureHunt::Instance().Take(hunt);
        });
    commands.Add("tasks [done]",
                 "makes up daily tasks, whatever the servers say, or finishes the present one",
                 [](const Engine::Words& words) {
                     ShowPagesOfEvents();
                     DailyTasks& tasks = DailyTasks::Instance();
                     tasks.Pretend(words.Has(0, "done") ? CompleteCurrentTask(tasks.Told())
                                                        : GenerateDailyTasksData());
                     return ShowHomeAnew();
                 });
    commands.Add("gift DIALOG PRIZES",
                 R"(opens a gift's dialog without giving anything: events/UpdateThanks {"awards":[...]})",
                 [](const Engine::Words& words) {
                     protos::PlayerAwards prizes;
                     if (const auto read = Protocol::FromJson(words.Rest(1), prizes); !read)
                         throw std::invalid_argument(Engine::Describe(read.error()));
                     const auto show = [&](GiftPopup& opened) { opened.ShowPrizes(ContentsOf(prizes)); };
                     BaseScene& scene = SceneForDialog(words.Text(0));
                     return TellOpened(scene.OpenPopup<GiftPopup>(words.Text(0), show));
                 });
}

}  // namespace Game
