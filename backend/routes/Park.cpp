#include "backend/game/Feature.h"
#include "backend/game/Tellings.h"
#include "protocol/progression.pb.h"
#include "protocol/reward.pb.h"
#include "protocol/routes/ProgressionRoutes.h"
#include "protocol/routes/StateRoutes.h"
#include "protocol/state.pb.h"
#include "rules/Goods.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::ProgressionRoutes;
using Rivoze::Server::Routes::StateRoutes;

void TellAtStart(Turn& turn, protos::StartupResponse& response) {
    const GamePlayer& player = turn.player;
    auto& state = *response.mutable_player_data()->mutable_state();
    state.set_stars(turn.rules.parks.Stars(player.Place(), player.buildings));
    state.set_star_record(player.starRecord);
    auto& park = *state.mutable_park_state();
    park = DescribePark(player);
    for (std::size_t place = 0; place < player.buildings.size(); ++place) {
        if (player.buildings[place].isHealthy) continue;
        *park.mutable_buildings(static_cast<int>(place))->mutable_last_attacker() =
            turn.world.neighbours.Profile(player.attackers[place], player);
    }
}

// Whichever game hears first that the section is finished opens its chest. Where none does before the player
// goes on elsewhere, it is opened here: see Balances.
void Complete(Turn& turn, const Rules::SectionInfo& section, protos::UpgradeSectionResponse& response) {
    GamePlayer& player = turn.player;
    if (turn.isCounted) turn.Own<Tellings>().unopened.add_gains(player.Place().AwardsName());
    for (const Rules::CompletionAward& award : section.completionAwards) {
        const protos::AwardType type = Rules::GetRewardType(award.type);
        if (type == protos::AWARD_LEAGUE_POINTS) turn.Note(Deed::LeaguePointsFound, award.quantity);
        auto& given = *response.add_section_complete_awards();
        given.set_type(type);
        given.set_quantity(award.quantity);
    }
    MoveTo(player, turn.rules.parks.NextPlace(player.Place()), turn.rules.parks);
    turn.Note(Deed::SectionCompleted);
}

protos::UpgradeSectionResponse DescribeStep(const GamePlayer& player) {
    protos::UpgradeSectionResponse response;
    *response.mutable_buildings() = DescribePark(player).buildings();
    response.set_coins(player.coins);
    response.set_park_level(player.park);
    response.set_section_level(player.section);
    return response;
}

Engine::Result<protos::UpgradeSectionResponse> BuildOrRepair(Turn& turn,
                                                             const protos::UpgradeSectionRequest& request) {
    GamePlayer& player = turn.player;
    const Rules::SectionInfo* section = turn.rules.parks.SectionAt(player.Place());
    const auto place = static_cast<std::size_t>(request.building_index());
    if (!section || place >= player.buildings.size()) return Engine::MakeError("Nothing can be built there");
    const Rules::SectionItem& item = section->sectionItems[place];
    Rules::Building& building = player.buildings[place];
    const Rules::ParkPlace told{request.park_level(), request.section_level()};
    if (request.has_section_level() && told < player.Place()) return DescribeStep(player);
    // A game that died has forgotten that it told of this.
    const bool isKnown = request.built_level() > 0 && request.built_level() <= building.level;
    if (isKnown && building.isHealthy) return DescribeStep(player);
    // Somebody came by while this was on its way: what is paid for stands, and is damaged. A repair adds no
    // stage, but for the first to what was damaged down to the ground.
    const bool isHitMeanwhile = !building.isHealthy && request.built_level() > std::max(1, building.level);
    building.isHealthy = building.isHealthy || isHitMeanwhile;
    const int cost = Rules::CostOf(item, building);
    const bool wasHealthy = building.isHealthy;
    if (!Rules::Build(item, building)) return Engine::MakeError("This is finished");
    building.isHealthy = !isHitMeanwhile;
    // The game has paid already: it is never too late to find that there are too few.
    Change(player.coins, -cost);
    turn.isCounted = !request.is_handed_over();
    if (wasHealthy) turn.Note(Deed::StageBuilt);

    protos::UpgradeSectionResponse completion;
    // Whoever came by since the player saw it whole came too late.
    const bool isSeenWhole = request.is_section_finished() && told == player.Place();
    if (isSeenWhole || Rules::IsCompleted(*section, player.buildings)) Complete(turn, *section, completion);
    player.starRecord = std::max(player.starRecord, turn.rules.parks.Stars(player.Place(), player.buildings));
    protos::UpgradeSectionResponse response = DescribeStep(player);
    *response.mutable_section_complete_awards() = completion.section_complete_awards();
    return response;
}

protos::State Describe(Turn& turn) { return DescribeAtStart(turn).player_data().state(); }

// Anybody's, as whoever visits them sees it.
Engine::Result<protos::ParkState> DescribeParkOf(Turn& turn, const protos::GetParkStateRequest& request) {
    if (request.player_id() == turn.player.id) return DescribePark(turn.player);
    const auto other = turn.world.neighbours.Rival(request.player_id(), turn.player);
    if (!other) return Engine::MakeError("Nobody has built anything there");
    return other->park_state();
}

// What the cards of the star trail say.
protos::Progression DescribeProgression(Turn& turn) {
    using Card = Rules::StarProgressionTrailRewardType;
    constexpr std::pair<protos::ProgressionFeatureType, Card> cards[] = {
        {protos::PROGRESSION_FEATURE_UNLOCK_PRE_LEVEL_POWER_UPS, Card::UnlockPreLevelPowerUps},
        {protos::PROGRESSION_FEATURE_REWARDS_CALENDAR, Card::RewardsCalendar},
        {protos::PROGRESSION_FEATURE_BUILD_COINS, Card::BuildCoins},
        {protos::PROGRESSION_FEATURE_SHUT_DOWN_COINS, Card::ShutDownCoins},
        {protos::PROGRESSION_FEATURE_UNLOCK_FIRE_STREAK, Card::UnlockFireStreak},
        {protos::PROGRESSION_FEATURE_UNLOCK_BET_SELECTOR_2X, Card::UnlockBetSelector2X},
        {protos::PROGRESSION_FEATURE_UNLOCK_BET_SELECTOR_4X, Card::UnlockBetSelector4X},
        {protos::PROGRESSION_FEATURE_RAID_COINS, Card::RaidCoins}};
    const Rules::StarProgressionTrail trail(turn.rules.starProgression, turn.player.starRecord);
    protos::Progression progression;
    for (const auto& [feature, card] : cards) {
        if (const Rules::CardUpgrade* upgrade = trail.GetCurrentUpgradeFromCard(card))
            (*progression.mutable_values())[feature] = upgrade->Amount();
    }
    return progression;
}

}  // namespace

// Builds what the player builds. Both sides go on to the next section by themselves; the game tells where it
// has built, and whether that finished the section.
Feature Park() {
    return {.routes = {{StateRoutes::UpgradeSectionItem, BuildOrRepair},
                       {StateRoutes::Get, Describe},
                       {StateRoutes::GetParkState, DescribeParkOf},
                       {ProgressionRoutes::Get, DescribeProgression}},
            .tellAtStart = TellAtStart};
}

}  // namespace Backend::Routes
