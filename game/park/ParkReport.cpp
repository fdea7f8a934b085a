#include "game/park/ParkReport.h"

#include <algorithm>

#include "game/park/Park.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "localization/Localizer.h"
#include "protocol/reward.pb.h"
#include "rules/Goods.h"

namespace Game {

namespace {

using Parameters = AnalyticsHandler::Parameters;

const PlayerData& Owner() { return GlobalManager::Instance().playerData; }
std::string Text(int number) { return std::to_string(number); }

void Add(Parameters& parameters, const Parameters& more) {
    for (const auto& [name, value] : more) parameters.Set(name, value);
}

Parameters Progress() {
    return {{"level", Text(Owner().matchLevel.Get())}, {"stars", Text(Owner().stars.Get())}};
}

Parameters Boosters() {
    using enum PreLevelPowerUpType;
    const PlayerData& player = Owner();
    const auto powerUps = [&](PreLevelPowerUpType type) {
        return Text(player.powerUpData.GetPowerUpBalance(type));
    };
    return {{"preLevelBombs", powerUps(Bomb)},         {"preLevelColorBombs", powerUps(ColorBomb)},
            {"preLevelRockets", powerUps(Rocket)},     {"darts", Text(player.darts.Get())},
            {"mallets", Text(player.mallets.Get())},   {"waterGuns", Text(player.waterguns.Get())},
            {"tornadoes", Text(player.tornados.Get())}};
}

void SendStar() {
    const GlobalManager& game = GlobalManager::Instance();
    const Rules::StarProgressionTrail trail = game.StarTrail();
    const bool isNew = Owner().stars.Get() == Owner().maxStars.Get();
    const bool isMilestone = isNew && trail.IsProgressionMilestoneReached();
    const auto* milestone = isMilestone ? trail.GetLastAndNextProgressionMilestones().first : nullptr;
    Parameters parameters{{"upgrade", milestone ? std::string(Engine::NameOf(milestone->reward)) : ""},
                          {"coins", Text(Owner().coins.Get())},
                          {"tickets", Text(Owner().tickets.Get())},
                          {"shields", Text(Owner().shields.Get())}};
    Add(parameters, Boosters());
    Add(parameters, Progress());
    AnalyticsHandler::Instance().SendEvent("StarTrailProgress", parameters);
}

void SendWithInventory(const std::string& event, const Parameters& parameters) {
    AnalyticsHandler::Instance().SendEvent(event, parameters);
    AnalyticsHandler::Instance().SendInventoryAnalytic(event);
}

Parameters Awards(const Rules::SectionInfo& section) {
    Parameters awards{{"coins", ""}, {"tickets", ""}};
    for (const char* timed :
         {"30minRockets", "15minRockets", "30minColorBombs", "15minColorBombs", "30minBombs", "15minBombs"})
        awards.Set(timed, "0");
    for (const Rules::CompletionAward& award : section.completionAwards) {
        const std::string key(Rules::KindOf(Rules::GetRewardType(award.type)).reportKey);
        if (awards.Contains(key)) awards.Set(key, Text(award.quantity));
    }
    return awards;
}

void SendSectionCompleted(const Park& park) {
    GlobalManager& game = GlobalManager::Instance();
    const Rules::ParkPlace place = park.Place();
    Parameters parameters{{"section", Text(place.section)},
                          {"parkId", Text(place.park)},
                          {"timeElapsed", Text(int(game.sessions.GetSecondsPassedSinceFirstLaunch()))},
                          {"chestId", "Bronze"}};
    Add(parameters, Progress());
    Add(parameters, Boosters());
    Add(parameters, Awards(park.Section()));
    SendWithInventory("SectionCompleted", parameters);
    if (place == Rules::ParkPlace{0, 0}) AnalyticsHandler::Instance().SendFTUEAnalytic("Section 1 Completed");
    const Rules::ParkInfo& whole = game.rules.parks.ParkAt(place.park);
    if (place.section + 1 < int(whole.sections.size())) return;
    parameters.Set("park", whole.name);
    SendWithInventory("ParkCompleted", parameters);
}

}  // namespace

void ParkReport::Built(const Park& park, int item, int repairCost) {
    if (Owner().newUserFtueComplete.Get() == 0)
        AnalyticsHandler::Instance().SendFTUEAnalytic("FirstStarCollected");
    SendStar();
    if (park.IsSectionCompleted()) SendSectionCompleted(park);

    const Rules::ParkPlace place = park.Place();
    Parameters parameters{{"itemId", Text(item)}, {"parkId", Text(place.park)}};
    Add(parameters, Progress());
    if (repairCost > 0) {
        Add(parameters, {{"sectionId", Text(place.section)}, {"goldCost", Text(repairCost)}});
        return SendWithInventory("FixItem", parameters);
    }
    Add(parameters, {{"section", Text(place.section)}, {"progress", Text(park.Stages())}});
    SendWithInventory("BuildItem", parameters);
}

}  // namespace Game
