#include "backend/game/Feature.h"
#include "backend/game/Tellings.h"
#include "protocol/inventory.pb.h"
#include "protocol/match3.pb.h"
#include "protocol/raid.pb.h"
#include "protocol/routes/InventoryRoutes.h"
#include "protocol/routes/Match3Routes.h"
#include "protocol/routes/RaidRoutes.h"
#include "rules/RaidPrizes.h"
#include "rules/WonLevel.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::InventoryRoutes;
using Rivoze::Server::Routes::Match3Routes;
using Rivoze::Server::Routes::RaidRoutes;

// More than any board brings.
constexpr std::int64_t mostPieces = 5'000;

// How often a bin is full.
int Fills(int bin, int size) { return Rules::BinAwardInfo::CalculateAwards(bin, 0, size).multiplier; }

protos::Bins BinsOf(const GamePlayer& player) {
    protos::Bins bins;
    bins.set_shields_amount(player.shieldBin);
    bins.set_shields_size(player.shieldBinSize);
    bins.set_is_shield_full(Fills(player.shieldBin, player.shieldBinSize) > 0);
    bins.set_attack_amount(player.attackBin);
    bins.set_attack_size(player.attackBinSize);
    bins.set_is_attack_full(Fills(player.attackBin, player.attackBinSize) > 0);
    bins.set_raid_amount(player.raidBin);
    bins.set_raid_size(player.raidBinSize);
    bins.set_is_raid_full(Fills(player.raidBin, player.raidBinSize) > 0);
    bins.set_chance_amount(player.chanceBin);
    bins.set_chance_size(player.chanceBinSize);
    bins.set_is_chance_full(Fills(player.chanceBin, player.chanceBinSize) > 0);
    return bins;
}

void TellAtStart(Turn& turn, protos::StartupResponse& response) {
    GamePlayer& player = turn.player;
    auto& state = *response.mutable_player_data()->mutable_state();
    state.set_match_level(player.matchLevel);
    state.set_max_shields(turn.rules.shields.GetMaxShields(player.matchLevel));
    protos::Bins& bins = *state.mutable_bins() = BinsOf(player);
    if (bins.is_shield_full()) bins.set_owed_reel(NameGain("reel", player.levelAt));
    if (bins.is_raid_full()) bins.set_owed_raid(NameGain("raid", player.levelAt));
    // Nobody is announced yet, or whoever was has left.
    if (turn.world.neighbours.Profile(player.raidTarget, player).name().empty())
        turn.world.neighbours.DrawRaidTarget(player);
    *state.mutable_raid_next_target() = turn.world.neighbours.RaidTarget(player);
    auto& level = *response.mutable_player_data()->mutable_match3();
    // One that is open on another device may still be won there.
    level.set_status(player.IsPlayingOn(turn.guest.device) ? protos::MATCH3_STATE_PLAYING
                                                           : protos::MATCH3_STATE_INITIAL);
    level.set_is_won(player.HasWonOn(turn.guest.device));
    level.set_last_bet_multiplier(player.bet);
    level.set_last_entry_fee(player.fee);
    level.set_continue_count(player.continues);
}

// The game does what only comes after its last answer, and so has paid what it had to.
void HearAnswer(Turn& turn) {
    Tellings& told = turn.Own<Tellings>();
    if (turn.player.unheardFee > 0) told.Add(told.fee);
    turn.player.HearAnswer();
}

// Some other balances may have brought the fee already.
void TakeFee(Turn& turn, const protos::Match3StartRequest& request) {
    GamePlayer& player = turn.player;
    Tellings& told = turn.Own<Tellings>();
    if (told.Hold(request.fee())) return;
    if (request.is_paid()) {
        told.Add(request.fee());
    } else {
        player.unheardFee = std::min(player.fee, player.tickets);
        told.fee = Protocol::GainNames::IsName(request.fee()) ? request.fee() : "";
    }
    Change(player.tickets, -player.fee);
}

void Start(Turn& turn, const protos::Match3StartRequest& request) {
    GamePlayer& player = turn.player;
    // Another try doesn't wait for what the last one has brought, which keeps its name.
    if (!request.is_paid()) {
        HearAnswer(turn);
        player.levelAt = turn.now;
    }
    const int bet = request.bet();
    player.bet = bet == 2 || bet == 4 ? bet : 1;
    const int chosen = ChosenLevel(turn);
    player.fee = turn.rules.entryFees.GetEntryFee(chosen > 0 ? chosen : player.matchLevel, player.bet);
    player.continues = 0;
    player.isPlaying = true;
    player.playsOn = turn.guest.device;
    player.lastWon = false;
    TakeFee(turn, request);
    turn.guest.isInPark = false;
    player.attacksSinceLevel = player.raidsSinceLevel = 0;
}

protos::Match3BuyMovesResponse BuyMoreMoves(Turn& turn) {
    GamePlayer& player = turn.player;
    HearAnswer(turn);
    Change(player.tickets, -turn.rules.entryFees.GetContinueFee(player.fee, player.continues++));
    protos::Match3BuyMovesResponse response;
    response.set_new_tickets(player.tickets);
    return response;
}

protos::ShieldResponse PayShields(Turn& turn, int held) {
    GamePlayer& player = turn.player;
    const auto fills = Rules::BinAwardInfo::CalculateAwards(player.shieldBin, 0, player.shieldBinSize);
    const Rules::ShieldAwardInfo award =
        turn.rules.shields.CalculateAwards(fills, player.matchLevel, held, turn.world.random);
    player.shields += award.shieldsAwarded;
    player.shieldBin = award.shieldBinLevel;
    player.shieldBinSize = turn.rules.shields.GetBinSize(player.matchLevel, player.shields);
    if (award.coinAwardMultiplier > 0)
        player.unheardReel = award.coinAwardMultiplier * player.shieldBinSize + player.shieldBin;
    protos::ShieldResponse response;
    response.set_collected_shields(award.shieldsAwarded);
    response.set_bonus_coins(award.coinAwardBase);  // the game takes them as its own
    response.set_new_shields(player.shields);
    response.set_new_shield_bin_amount(player.shieldBin);
    response.set_new_shield_bin_size(player.shieldBinSize);
    response.set_new_coins(player.coins);
    response.set_gain(NameGain("reel", player.levelAt));
    return response;
}

// There was no room for a shield when the bin was filled. It brings none either if a blow has taken one
// since: some device may have had the coins.
protos::ShieldResponse PayReel(Turn& turn) {
    return PayShields(turn, turn.rules.shields.GetMaxShields(turn.player.matchLevel));
}

void Rob(Turn& turn) {
    const GamePlayer& player = turn.player;
    turn.Note(Deed::Raided);
    auto rival = turn.world.players.Find({player.tenant, player.raidTarget});
    if (!rival || rival->id == player.id) return;
    turn.world.visits.RaidByPlayer(*rival, player.id, turn.now);
    turn.world.players.Save(*rival);
}

protos::RaidResponse PayRaid(Turn& turn) {
    GamePlayer& player = turn.player;
    const auto fills = Rules::BinAwardInfo::CalculateAwards(player.raidBin, 0, player.raidBinSize);
    const auto raid = Rules::RaidPrizes::Draw(player.raidMost, fills.multiplier, turn.world.random);
    player.raidBin = fills.binLevel;
    player.raidBinSize = turn.rules.raids.GetLevelBinSize(player.matchLevel);
    player.unheardRaid = fills.multiplier * player.raidBinSize + player.raidBin;
    turn.world.neighbours.DrawRaidTarget(player);
    protos::RaidResponse response;
    for (const int prize : raid.prizes) response.add_possible_prizes(prize);
    for (const int card : raid.cards) response.add_prize_cards(static_cast<protos::RaidChestType>(card));
    response.set_reward(raid.Won());  // the game takes this as its own
    response.set_reward_multiplier_used(fills.multiplier);
    response.set_new_raid_bin_amount(player.raidBin);
    response.set_new_raid_bin_size(player.raidBinSize);
    response.set_new_coins(player.coins);
    *response.mutable_next_target() = turn.world.neighbours.RaidTarget(player);
    response.set_gain(NameGain("raid", player.levelAt));
    return response;
}

// A bin that is full though no level has ended pays once more, as nobody has heard of it, and under the same
// name: some device may have. What else comes of a full one has come already.
template <auto bin, auto size, auto pay>
auto PayFullBin(Turn& turn) -> Engine::Result<decltype(pay(turn))> {
    if (Fills(turn.player.*bin, turn.player.*size) == 0) return Engine::MakeError("The bin isn't full");
    return pay(turn);
}

// What filled it before was noted then, though its answer was lost.
void FillShieldBin(Turn& turn, int pieces, protos::Match3FinishResponse& response) {
    GamePlayer& player = turn.player;
    const int noted = Fills(player.shieldBin, player.shieldBinSize);
    Change(player.shieldBin, pieces);
    // A shield may have gone meanwhile, or found room with this level: its bin has the usual size again.
    player.shieldBinSize =
        std::min(player.shieldBinSize, turn.rules.shields.GetBinSize(player.matchLevel, player.shields));
    const int fills = Fills(player.shieldBin, player.shieldBinSize);
    if (fills == 0) return;
    turn.Note(Deed::ShieldEarned, fills - noted);
    *response.mutable_shield_response() = PayShields(turn, player.shields);
}

// The same raid robs nobody twice.
void FillRaidBin(Turn& turn, int pieces, protos::Match3FinishResponse& response) {
    GamePlayer& player = turn.player;
    const bool hasRobbed = Fills(player.raidBin, player.raidBinSize) > 0;
    Change(player.raidBin, pieces);
    if (Fills(player.raidBin, player.raidBinSize) == 0) return;
    if (!hasRobbed) Rob(turn);
    *response.mutable_raid_response() = PayRaid(turn);
}

// Shields that were earned without a server. The game tells each as a full bin, of the size that it was told
// here, and what has come into the bin since.
void TakeOverShields(Turn& turn, int pieces) {
    GamePlayer& player = turn.player;
    const int size = player.shieldBinSize, owed = Fills(player.shieldBin, size);
    Change(player.shieldBin, pieces);
    const int room = turn.rules.shields.GetMaxShields(player.matchLevel) - player.shields;
    const int earned = std::clamp(Fills(player.shieldBin, size) - owed, 0, std::max(room, 0));
    if (earned == 0) return;
    player.shields += earned;
    player.shieldBin -= earned * size;
    // A reel that waits to be asked for stays full.
    if (owed == 0) player.shieldBinSize = turn.rules.shields.GetBinSize(player.matchLevel, player.shields);
}

// What the level's pieces bring. The attack bin stays full until the attack is made.
void FillBins(Turn& turn, const protos::Match3FinishRequest& request,
              protos::Match3FinishResponse& response) {
    GamePlayer& player = turn.player;
    const protos::UpdateBinsRequest& pieces = request.bins();
    // What a bin has brought without a server is out of it.
    const std::int64_t least = request.is_handed_over() ? -mostPieces : 0;
    const auto count = [&](std::int64_t plain) {
        return static_cast<int>(std::clamp(plain, least, mostPieces)) * player.bet;
    };
    Change(player.attackBin, count(pieces.attack_amount()));
    if (player.chanceBinSize > 0) Change(player.chanceBin, count(pieces.chance_amount()));
    if (request.is_handed_over()) {
        // The game looks at no answer, and asks later for what a full bin brings.
        TakeOverShields(turn, count(pieces.shield_amount()));
        Change(player.raidBin, count(pieces.raid_amount()));
    } else {
        FillShieldBin(turn, count(pieces.shield_amount()), response);
        FillRaidBin(turn, count(pieces.raid_amount()), response);
    }
}

// Since it began, or since the one before ended, as the start of another try gets lost now and then. Only
// developers are that quick.
bool IsHasty(const Turn& turn) {
    constexpr std::chrono::seconds shortest{10};
    const Engine::TimeSpan taken = turn.now - turn.player.levelAt;
    return !turn.world.settings.isForDevelopers && taken >= Engine::TimeSpan::zero() && taken < shortest;
}

// What a forged game might have won without playing isn't counted. A loss always is.
void NoteEnd(Turn& turn, const protos::Match3FinishRequest& request) {
    turn.isCounted = !request.is_handed_over();
    if (request.status() != protos::MATCH3_WIN) turn.Note(Deed::LevelLost);
    turn.player.wasHasty = IsHasty(turn);
    turn.player.levelAt = turn.now;
    turn.isCounted = turn.isCounted && !turn.player.wasHasty;
    if (request.status() != protos::MATCH3_WIN) return;
    turn.Note(Deed::LevelWon);
    const auto fired = [&turn](Deed deed, std::int64_t count) {
        turn.Note(deed, static_cast<int>(std::clamp<std::int64_t>(count, 0, mostPieces)));
    };
    const protos::UsedPowerUpsData& powerUps = request.used_power_ups();
    fired(Deed::RocketFired, powerUps.rocket());
    fired(Deed::BombFired, powerUps.bomb());
    fired(Deed::ColorBombFired, powerUps.color_bomb());
    fired(Deed::WingedBombFired, powerUps.winged_bomb());
}

Engine::Result<protos::Match3FinishResponse> Finish(Turn& turn, const protos::Match3FinishRequest& request) {
    GamePlayer& player = turn.player;
    if (!request.has_bins() || !request.has_used_power_ups())
        return Engine::MakeError("Nobody can tell what the level brought");
    // The start of another try gets lost now and then. After a won level it can only be a second copy.
    if (!player.isPlaying && player.lastWon) return Engine::MakeError("No level is open");

    if (request.status() == protos::MATCH3_WIN) {
        player.lastWon = true;
        // After the last one they come again under new numbers, until there are rounds instead.
        if (ChosenLevel(turn) == 0) {
            const Rules::StarProgressionTrail trail(turn.rules.starProgression, player.starRecord);
            const int coins = Rules::WonLevel::Coins(trail, player.matchLevel++) * player.bet;
            player.coinsOfAWin += (coins - player.coinsOfAWin) / 10;
        }
    }
    player.isPlaying = false;
    HearAnswer(turn);
    NoteEnd(turn, request);
    protos::Match3FinishResponse response;
    FillBins(turn, request, response);
    if (Fills(player.attackBin, player.attackBinSize) > 0)
        *response.mutable_attack_response()->mutable_attackee() = turn.world.neighbours.DrawRival(player);
    *response.mutable_new_bins() = BinsOf(player);
    response.set_max_shields(turn.rules.shields.GetMaxShields(player.matchLevel));
    response.set_new_tickets(player.tickets);
    response.set_new_coins(player.coins);
    DescribeAfterLevel(turn, response);
    return response;
}

}  // namespace

// Opens and closes levels. What their pieces fill is paid here, but for tickets and coins: those are the
// game's.
Feature Levels() {
    return {
        .routes = {{Match3Routes::Start, Start},
                   {Match3Routes::BuyMoreMoves, BuyMoreMoves},
                   {Match3Routes::Finish, Finish},
                   {InventoryRoutes::AddShield,
                    PayFullBin<&GamePlayer::shieldBin, &GamePlayer::shieldBinSize, PayReel>},
                   {RaidRoutes::Raid, PayFullBin<&GamePlayer::raidBin, &GamePlayer::raidBinSize, PayRaid>}},
        .tellAtStart = TellAtStart};
}

}  // namespace Backend::Routes
