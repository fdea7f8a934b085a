#include "backend/game/Feature.h"
#include "protocol/reward.pb.h"
#include "protocol/routes/StateRoutes.h"
#include "protocol/state.pb.h"
#include "rules/Goods.h"

namespace Backend::Routes {
namespace {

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

// The game opens the section's chest at once, and so does this.
void Complete(Turn& turn, const Rules::SectionInfo& section, protos::UpgradeSectionResponse& response) {
    GamePlayer& player = turn.player;
    turn.Note(Deed::SectionCompleted);
    for (const Rules::CompletionAward& award : section.completionAwards) {
        const protos::AwardType type = Rules::GetRewardType(award.type);
        Give(player, type, award.quantity, turn.now);
        auto& given = *response.add_section_complete_awards();
        given.set_type(type);
        given.set_quantity(award.quantity);
    }
    MoveTo(player, turn.rules.parks.NextPlace(player.Place()), turn.rules.parks);
}

Engine::Result<protos::UpgradeSectionResponse> BuildOrRepair(Turn& turn,
                                                             const protos::UpgradeSectionRequest& request) {
    GamePlayer& player = turn.player;
    const Rules::SectionInfo* section = turn.rules.parks.SectionAt(player.Place());
    const auto place = static_cast<std::size_t>(request.building_index());
    if (!section || place >= player.buildings.size()) return Engine::MakeError("Nothing can be built there");
    const Rules::SectionItem& item = section->sectionItems[place];
    Rules::Building& building = player.buildings[place];
    const int cost = Rules::CostOf(item, building);
    const bool wasHealthy = building.isHealthy;
    if (!Rules::Build(item, building)) return Engine::MakeError("This is finished");
    // The game has paid already: it is never too late to find that there are too few.
    Change(player.coins, -cost);
    turn.isCounted = !request.is_handed_over();
    if (wasHealthy) turn.Note(Deed::StageBuilt);
    player.starRecord = std::max(player.starRecord, turn.rules.parks.Stars(player.Place(), player.buildings));

    protos::UpgradeSectionResponse response;
    if (Rules::IsCompleted(*section, player.buildings)) Complete(turn, *section, response);
    *response.mutable_buildings() = DescribePark(player).buildings();
    response.set_coins(player.coins);
    response.set_park_level(player.park);
    response.set_section_level(player.section);
    return response;
}

}  // namespace

// Builds what the player builds. The game never tells in which section it is: both move on by themselves.
Feature Park() {
    return {.routes = {{StateRoutes::UpgradeSectionItem, BuildOrRepair}}, .tellAtStart = TellAtStart};
}

}  // namespace Backend::Routes
