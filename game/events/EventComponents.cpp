#include "game/events/EventComponents.h"

#include "engine/scene/Templates.h"
#include "game/events/EventButton.h"
#include "game/events/EventPoints.h"
#include "game/events/FirstLook.h"
#include "game/events/LeftOvers.h"
#include "game/events/MilestoneEventStep.h"
#include "game/events/PrizeBalloon.h"
#include "game/events/RankingList.h"
#include "game/events/dropzone/DropZoneMini.h"
#include "game/events/dropzone/DropZonePopup.h"
#include "game/events/dropzone/SafeStreak.h"
#include "game/events/gifts/AppUpdate.h"
#include "game/events/gifts/WelcomeBack.h"
#include "game/events/gifts/WelcomeBackPopup.h"
#include "game/events/hunt/TreasureHuntPopup.h"
#include "game/events/league/LeagueBonus.h"
#include "game/events/league/LeagueProgressionPopup.h"
#include "game/events/league/LeagueSteps.h"
#include "game/events/league/LeaguesFinalResultsPopup.h"
#include "game/events/league/LeaguesPage.h"
#include "game/events/league/LeaguesPromotionPopup.h"
#include "game/events/popcorn/PopcornPartyPopup.h"
#include "game/events/season/SeasonPassButton.h"
#include "game/events/season/SeasonPassBuyPopup.h"
#include "game/events/season/SeasonPassFacts.h"
#include "game/events/season/SeasonPassPopup.h"
#include "game/events/tasks/DailyTasksLesson.h"
#include "game/events/tournament/TournamentAward.h"
#include "game/events/tournament/TournamentLights.h"
#include "game/events/tournament/TournamentRankingPopup.h"
#include "game/events/tournament/TournamentSteps.h"
#include "game/events/tournament/TournamentUpdateButton.h"

namespace Game {

void RegisterEventComponents(Engine::ComponentTypes& types) {
    types.AddAll<EventButton, EventButtons, EventPoints, FirstLook, LeftOvers, MilestoneEventStep,
                 PrizeBalloon>();
    types.AddAll<DropZoneCrate, DropZoneMini, DropZonePopup, SafeStreak>();
    types.AddAll<AppUpdateButton, AppUpdatePopup, GiftPopup, UpdateAward, WelcomeBack, WelcomeBackPopup>();
    types.AddAll<PopcornPartyPopup, PopcornPrize>();
    types.AddAll<SeaRoute, TreasureBoat, TreasureHuntPopup, TreasureIsland>();
    types.AddAll<SeasonBadge, SeasonGift, SeasonMilestone, SeasonPassButton, SeasonPassBuyPopup,
                 SeasonPassCard, SeasonPassFacts, SeasonPassPopup>();
    types.AddAll<DailyTasksLesson, DailyTasksPage, TaskRow, WeekChest>();
    types.AddAll<RankingList, RankingRow>();
    types.AddAll<LeagueBonus, LeagueBonusesPopup, LeagueLesson, LeagueProgressionPopup, LeagueResults,
                 LeaguesDivisionUIContainer, LeaguesFinalResultsPopup, LeaguesPage, LeaguesPromotionPopup,
                 OwnLeagueBonus>();
    types.AddAll<TournamentLights, TournamentRankingPopup, TournamentAward, TournamentBegins,
                 TournamentResults, TournamentUpdateButton>();
}

}  // namespace Game
