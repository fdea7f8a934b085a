/*
 * Writes parts of a player's state straight from a request: level, place, buildings, stars, bins,
 * ticket times and when bots come next. Numbers out of range are mostly pulled into it; errors are
 * kept for a section that doesn't exist and for a bot's visit that doesn't come about. The
 * handlers change the player of the turn in place, and those that answer with a state describe it
 * last, so that it shows the change.
 */
#include "backend/game/Feature.h"
#include "engine/core/Format.h"
#include "protocol/bot.pb.h"
#include "protocol/checkpoint.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/routes/BotRoutes.h"
#include "protocol/routes/CheckpointRoutes.h"
#include "protocol/routes/FtueRoutes.h"
#include "protocol/routes/IncentiveRoutes.h"
#include "protocol/routes/StateRoutes.h"
#include "rules/events/ArcadeInfo.h"
#include "rules/events/EventInfo.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::BotRoutes;
using Rivoze::Server::Routes::CheckpointRoutes;
using Rivoze::Server::Routes::FtueRoutes;
using Rivoze::Server::Routes::IncentiveRoutes;
using Rivoze::Server::Routes::StateRoutes;

// Builds the whole answer of a game's start and keeps only the state, so that both tell it alike.
protos::State Describe(Turn& turn) { return DescribeAtStart(turn).player_data().state(); }

Engine::Result<protos::BotAttackRequest> ReceiveBotAttack(Turn& turn) {
    if (!turn.world.visits.AttackByBot(turn.player, turn.now))
        return Engine::MakeError("Nothing is built that bots could attack");
    protos::BotAttackRequest response;
    response.set_player_to_attack(turn.player.id);
    return response;
}

Engine::Result<protos::BotRaidRequest> ReceiveBotRaid(Turn& turn) {
    // The limits in the message are read from the rules, so it stays right when they change.
    if (!turn.world.visits.RaidByBot(turn.player, turn.now))
        return Engine::MakeError(Engine::Format("Bots come from level {0} on, and to who has {1} coins",
                                                turn.rules.raids.BotsFromLevel(),
                                                turn.rules.raids.MinimumCoinsEligibleToBeRaided()));
    protos::BotRaidRequest response;
    response.set_player_to_raid(turn.player.id);
    return response;
}

protos::State SetMatchLevel(Turn& turn, const protos::SingleInt32& level) {
    GamePlayer& player = turn.player;
    // Levels begin at 1, so 0 or -5 becomes 1.
    player.matchLevel = std::max(1, level.value());
    // The sizes follow from the level and must be worked out after it is set. What the bins hold
    // stays as it was.
    player.shieldBinSize = turn.rules.shields.GetBinSize(player.matchLevel, player.shields);
    player.attackBinSize = turn.rules.attack.GetLevelBinSize(player.matchLevel);
    player.raidBinSize = turn.rules.raids.GetLevelBinSize(player.matchLevel);
    const auto* arcade = turn.rules.events.Find<Rules::ArcadeInfo>("arcade");
    // Without a size, the player hasn't got their first tokens yet.
    if (arcade && player.chanceBinSize > 0) player.chanceBinSize = arcade->GetLevelBinSize(player.matchLevel);
    return Describe(turn);
}

// Of the section in which the player is. None goes higher than it can be built.
void SetBuildings(Turn& turn, const google::protobuf::RepeatedPtrField<protos::Building>& wanted) {
    GamePlayer& player = turn.player;
    const Rules::SectionInfo* section = turn.rules.parks.SectionAt(player.Place());
    // Stops at the shorter of the two lists: with five buildings and three wanted, the last two
    // keep their state.
    for (std::size_t i = 0; i < player.buildings.size() && static_cast<int>(i) < wanted.size(); ++i) {
        const protos::Building& building = wanted[static_cast<int>(i)];
        // The number of stages is also the highest level: with four of them, a wanted 9 becomes 4
        // and -1 becomes 0.
        const auto stages = static_cast<std::int64_t>(section->sectionItems[i].buildLevels.size());
        player.buildings[i] = {static_cast<int>(std::clamp<std::int64_t>(building.level(), 0, stages)),
                               building.healthy()};
    }
    // The record only rises here. Buildings that are set lower leave it alone.
    player.starRecord = std::max(player.starRecord, turn.rules.parks.Stars(player.Place(), player.buildings));
}

Engine::Result<protos::State> SetParkState(Turn& turn, const protos::ParkState& park) {
    const Rules::ParkPlace place{Within32Bits(park.park_level()), Within32Bits(park.section_level())};
    // Tested before the move, so that a refused request leaves the player where they were.
    if (!turn.rules.parks.SectionAt(place)) return Engine::MakeError("There is no such section");
    // Has to come before SetBuildings, which finds the section and its stages by the player's
    // place.
    MoveTo(turn.player, place, turn.rules.parks);
    SetBuildings(turn, park.buildings());
    return Describe(turn);
}

// The buildings as they once were.
protos::UpdateCheckpointResponse UpdateCheckpoint(Turn& turn, const protos::UpdateCheckpointRequest& wanted) {
    // The place stays the same, and the levels are limited just as in SetParkState.
    SetBuildings(turn, wanted.buildings_checkpoint());
    return {};
}

void SetStars(Turn& turn, const protos::SingleInt32& stars) {
    // This can lower the record, too. A later SetBuildings raises it again if the buildings are
    // worth more.
    turn.player.starRecord = std::max(0, stars.value());
}

void SetBins(Turn& turn, const protos::UpdateBinsRequest& amounts) {
    // All four bins are overwritten, so a request must carry the amounts that should stay. They
    // aren't compared with the sizes of the bins.
    turn.player.shieldBin = Within32Bits(amounts.shield_amount());
    turn.player.attackBin = Within32Bits(amounts.attack_amount());
    turn.player.raidBin = Within32Bits(amounts.raid_amount());
    turn.player.chanceBin = Within32Bits(amounts.chance_amount());
}

// While the player stays, and should they leave before.
template <auto whileThere, auto whileAway>
void Schedule(Turn& turn, const protos::ScheduleBotMessage& wanted) {
    constexpr std::int64_t longest = 365 * 24 * 3'600;
    // Limited before it is added to a time: a negative wait becomes 0, which means at once, and
    // none is longer than 365 days.
    const std::chrono::seconds wait(std::clamp<std::int64_t>(wanted.inseconds(), 0, longest));
    // The session's time is counted on the stopwatch and the player's on the turn's clock, so the
    // two values can't be exchanged or compared. The template's arguments choose the fields, and
    // both must belong to the same kind of visit.
    turn.guest.*whileThere = Engine::Clock::Current().Stopwatch() + wait;
    turn.player.*whileAway = turn.now + wait;
}

// The game alone knows which lessons the player has had.
void SkipLessons(Turn&) {}

// Leaves the streak and the time of the last fetching alone, unlike SetTicketStreak.
void MakeTicketsReady(Turn& turn) { turn.player.ticketsNextAt = turn.now; }

// The last ones were fetched a moment ago, as days are counted from then, and there are more.
void SetTicketStreak(Turn& turn, const protos::SingleInt32& days) {
    turn.player.ticketStreak = std::max(0, days.value());
    // Both get the same moment, so the next tickets are due at once.
    turn.player.ticketsCollectedAt = turn.player.ticketsNextAt = turn.now;
}

}  // namespace

// Changes players as no game may. Only for servers that were started for developers.
Feature Developers() {
    return {.routes = {
                {BotRoutes::ReceiveBotAttack, ReceiveBotAttack},
                {BotRoutes::ReceiveBotRaid, ReceiveBotRaid},
                {BotRoutes::ScheduleBotAttack,
                 Schedule<&GameSession::attackedNextAt, &GamePlayer::attackedNextAt>},
                {BotRoutes::ScheduleBotRaid, Schedule<&GameSession::raidedNextAt, &GamePlayer::raidedNextAt>},
                {FtueRoutes::SkipAll, SkipLessons},
                {StateRoutes::SetMatchLevel, SetMatchLevel},
                {StateRoutes::SetParkState, SetParkState},
                {StateRoutes::SetBins, SetBins},
                {StateRoutes::SetStars, SetStars},
                {CheckpointRoutes::Update, UpdateCheckpoint},
                {IncentiveRoutes::SetFreeTicketTimerToNow, MakeTicketsReady},
                {IncentiveRoutes::SetHourlyStreak, SetTicketStreak}}};
}

}  // namespace Backend::Routes
