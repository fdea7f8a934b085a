/*
 * Plays out the end of a level as a routine that waits for the board to come to rest before it
 * records what is left there. After a win it shows the banner, spends the moves left on trails
 * that turn candies into special pieces, fires those and opens the win popup. A press during that
 * show opens the popup at once and pays for what hasn't been shown. Both ways work on the same
 * move counter, trails and tickets, so a move has to stand in one of these at a time.
 * CalculateLootAwarded must run before the moves are spent, since it draws their awards.
 */
#include "game/match3/board/EndSequences.h"

#include <algorithm>
#include <map>
#include <ranges>
#include <utility>

#include "engine/animation/Tweens.h"
#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "engine/core/Random.h"
#include "engine/ui/Input.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/BoardScene.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/MatchResolver.h"
#include "game/match3/board/PieceMaker.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/matching/MatchSearch.h"
#include "game/match3/pieces/Candy.h"
#include "game/match3/pieces/DamageOrigin.h"
#include "game/match3/pieces/MatchMotionSettings.h"
#include "game/match3/pieces/Powerup.h"
#include "game/match3/pools/PoolSets.h"
#include "game/sound/Sfx.h"
#include "game/state/AllBuilt.h"
#include "rules/WonLevel.h"

namespace Rivoze::Source::Match3 {

using Engine::Seconds;

namespace {

// Rockets of both directions go by one name in the tables.
std::string AwardName(PowerupType type) {
    // The direction is lost here, and PowerupNamed draws a new one, so a type doesn't survive the
    // way to a name and back.
    const bool isRocket = type == PowerupType::HorizontalFirework || type == PowerupType::VerticalFirework;
    return isRocket ? "Firework" : std::string(Engine::NameOf(type));
}

// Each call for a rocket draws its direction anew. A name that isn't listed gives TNT.
PowerupType PowerupNamed(const std::string& name) {
    if (name == "Firework") {
        const bool isUpright = Engine::Randoms::Current().play.Int(2) == 1;
        return isUpright ? PowerupType::VerticalFirework : PowerupType::HorizontalFirework;
    }
    if (name == "ColorOrb") return PowerupType::ColorOrb;
    if (name == "WingedBomb") return PowerupType::WingedBomb;
    return PowerupType::TNT;
}

// With the bet.
int TicketsFor(const std::string& powerup) {
    const Game::GlobalManager& game = Game::GlobalManager::Instance();
    return game.rules.powerUpTickets.GetAwardForIdentifier(powerup) * game.entryFee.GetMultiplier();
}

// SendTrail takes and releases its lock on a candy under this one key, so both calls must use the
// same.
const char* const conversion = "bonusModeConversion";

}  // namespace

EndSequences::~EndSequences() = default;

void EndSequences::Clear() {
    // Who doesn't win has spent the fee, and leaves nothing of the level before.
    ticketsAwarded = Game::GlobalManager::Instance().entryFee.entryFeePaid;
    coinsAwarded = movesOnMatchEnded = 0;
    candiesOnMatchEnded = {};
    powerupsOnMatchEnded = {};
    canSkip = hasSkipped = false;
    // Dropping the token gives the input back. It is a member because the lock has to outlast the
    // routine that took it.
    lock = nullptr;
    trails.clear();
    if (board.tapToSkipBanner) board.tapToSkipBanner->SetActive(false);
}

// Must run once the board has settled and before moves are spent, because the bonus show changes
// the counter, the candies and the special pieces alike.
void EndSequences::RecordBoard() {
    movesOnMatchEnded = board.currentLimit;
    candiesOnMatchEnded = {};
    for (const Candy* candy : board.pieces.GetCandies()) ++candiesOnMatchEnded[candy->color];
    powerupsOnMatchEnded = {};
    for (const Powerup* powerup : board.pieces.GetPowerups()) ++powerupsOnMatchEnded[powerup->type];
}

// --- Lost

void EndSequences::StartOutOfMovesSequence() {
    // The handle is shared with the winning sequence, so whichever of the two still runs is
    // stopped before the other begins.
    sequence.Stop();
    sequence = board.Start(OutOfMovesSequence());
}

Engine::Routine EndSequences::OutOfMovesSequence() {
    lock = board.input.LockInput("out of moves");
    board.ResetHostAnimator();
    if (board.hostAnimator) board.hostAnimator->SetTrigger("Fail");
    co_await Seconds(0.05);
    while (board.rest.IsGameInMotion()) co_await Seconds(0.25);
    // Falling pieces could still change the counts, hence the wait above.
    RecordBoard();
    board.gameScene->ShowYouLose();
    co_await Seconds(1.2);
    // The banner has ended the level's music, and the player may take their time now.
    Game::PlaySFX("mus_match");
    board.gameScene->OpenNoMovesPopup();
}

// --- Won

void EndSequences::CalculateLootAwarded() {
    const Game::GlobalManager& game = Game::GlobalManager::Instance();
    // Once everything is built, a level pays no coins.
    coinsAwarded = Game::HasBuiltAll() ? 0 : game.GetLevelCoins();
    // Replaces the paid fee that Clear put there, which stands for a level that isn't won.
    ticketsAwarded = game.entryFee.GetLevelCompleteReward(static_cast<int>(board.level->levelDifficulty));
    // One award for each move left. SendTrail's award number is an index into this list, so the
    // counter must not grow between here and SpendMoves.
    powerupAwards =
        game.rules.powerUpTickets.GetRandomElements(board.currentLimit, Engine::Randoms::Current().play);
}

void EndSequences::StartYouWinSequence() {
    Engine::Breadcrumb("StartYouWinSequence");
    sequence.Stop();
    sequence = board.Start(YouWinSequence());
}

Engine::Routine EndSequences::Settle() {
    bool isFirstLook = true;
    while (true) {
        // A board that is still at the first look counts as settled without a search. Once motion
        // has been seen, matches are looked for at each quarter second that finds the board still,
        // and any that are handled start another round.
        const bool moves = board.rest.IsGameInMotion();
        if (!moves && (isFirstLook || !board.matchResolver.HandleMatches(
                                          board.movesPlayed, board.matchSearch.GetBoardMatches(), false)))
            break;
        isFirstLook = false;
        co_await Seconds(0.25);
    }
    co_await Seconds(0.35);
}

Engine::Routine EndSequences::YouWinSequence() {
    lock = board.input.LockInput("game over - win!");
    board.ResetHostAnimator();
    if (board.hostAnimator) board.hostAnimator->SetTrigger("Victory");
    Game::SetState("state_match", "bonus");
    co_await Seconds(0.05);
    co_await Settle();
    RecordBoard();
    co_await Celebrate();

    // The banner's fanfare has ended the level's music. All that is left goes off to its bonus tune.
    Game::PlaySFX("mus_match");
    // From here SkipIfPressed may end the show. Presses during the banner belong to Celebrate.
    canSkip = true;
    if (board.tapToSkipBanner) board.tapToSkipBanner->SetActive(true);
    co_await SpendMoves();
    co_await Seconds(0.25);
    board.display->ShowTickets(ticketsAwarded);
    co_await Seconds(0.75);
    co_await FirePowerups();
    canSkip = false;
    if (board.tapToSkipBanner) board.tapToSkipBanner->SetActive(false);
    co_await Seconds(MatchMotionSettings::EndGamePopupDelay);
    // After a skip the popup is already open, and opening it again would pay the skipped rewards a
    // second time.
    if (!hasSkipped) OpenWinPopup();
}

Engine::Routine EndSequences::Celebrate() {
    constexpr double readingTime = 1, wholeTime = 2.75;
    const double beginning = Engine::Clock::Current().ScaledSeconds();
    board.gameScene->ShowYouWin();
    co_await Seconds(readingTime);
    // Presses in the first second aren't read. After that the banner stays until 2.75 seconds from
    // its beginning, unless a press ends it.
    while (Engine::Clock::Current().ScaledSeconds() < beginning + wholeTime) {
        const bool isPressed = Engine::Input::Current().PressBegan();
        if (isPressed) board.gameScene->EndYouWin();
        // The same tap doesn't skip what follows.
        co_await Engine::NextFrame();
        if (isPressed) co_return;
    }
}

Engine::Routine EndSequences::SpendMoves() {
    auto& random = Engine::Randoms::Current().play;
    const float flight = random.Float(0.24f, 0.28f);
    // Caps the pause so that many moves don't stretch the show: the pauses together stay within
    // the set duration, however many moves there are.
    const float longestPause =
        MatchMotionSettings::DurationForAwardedPowerupCreation / static_cast<float>(board.currentLimit);
    const Engine::Clock& clock = Engine::Clock::Current();
    constexpr float mostMadeUpFor = 0.1f;
    float pause = 0;
    // A skip doesn't stop the routine, so it idles here. Otherwise it would go on to spend moves
    // that PayWhatWasSkipped has paid for.
    while (board.currentLimit > 0) {
        while (hasSkipped) co_await Seconds(1);
        Candy* candy = board.pieces.GetRandomCandy();
        if (!candy && board.rest.IsGameInMotion()) {
            // More may fall in.
            co_await Seconds(0.1);
            continue;
        }
        // No candy on a board at rest means that none will come, so the remaining moves are paid
        // in tickets.
        if (!candy) co_return PayForSpareMoves();
        // Awards are used from the back: with five moves left the trails take 4, 3, 2, 1 and 0.
        // The index is read before the counter drops.
        SendTrail(*candy, board.currentLimit - 1, flight);
        --board.currentLimit;
        board.display->ShowLimit();
        pause += std::min(random.Float(0.03f, 0.07f), longestPause);
        // Time owed is made up by sending trails without a wait. With -0.1 carried over and 0.05
        // added for each move, the sums are -0.05, 0 and 0.05, so two trails leave at once and the
        // third waits.
        if (pause <= 0) continue;
        // Each ends with a frame. The next one is shorter by what that took too long, but after a frame that
        // hung the moves are still seen to leave.
        const double begun = clock.ScaledSeconds();
        co_await Seconds(pause);
        // If a pause of 0.05 took 0.07 seconds, -0.02 is carried into the next one.
        pause = std::max(pause - static_cast<float>(clock.ScaledSeconds() - begun), -mostMadeUpFor);
    }
}

void EndSequences::PayForSpareMoves() {
    // Since trails use awards from the back, the first ones are those still unused. After two of
    // five moves have left, the counter is 3 and awards 0 to 2 are paid.
    for (const auto& award : powerupAwards | std::views::take(board.currentLimit))
        ticketsAwarded += TicketsFor(award.identifier);
    board.currentLimit = 0;
    board.display->ShowLimit();
}

void EndSequences::SendTrail(Candy& target, int award, float seconds) {
    // Holds the candy in place and unhurt while the trail flies to the position read now.
    target.SetPositionAndDamageLock(conversion, true);
    PooledParticle& trail =
        board.fxPool->Burst("youWinPowerupTrail", *board.boardCenter, board.display->LimitTextPos());
    // From here until it lands the move counts as unspent through this list, as the counter drops
    // right after this call.
    trails.push_back(trail);
    Engine::Handle<Candy> candy = target;
    Engine::Tweens::Current()
        .Move(trail.Object(), target.Object().Position(), seconds)
        .Ease(Engine::Easing::InOutSine)
        .Then([this, candy, award, trail = Engine::Handle<PooledParticle>(trail)] {
            // Taken off the list even if the candy is gone, or UnspentMoves would count this move
            // for good.
            std::erase(trails, trail);
            if (!candy) return;
            // The cell is read while the candy still exists, because the new piece goes where it
            // was.
            const Coord cell = candy->GetCoord();
            candy->SetPositionAndDamageLock(conversion, false);
            board.damage.RemoveTile(*candy);
            Convert(cell, award);
        });
}

void EndSequences::Convert(Coord cell, int award) {
    // A move beyond the awards that were drawn makes no piece.
    if (award >= static_cast<int>(powerupAwards.size())) return;
    Powerup& powerup =
        board.maker.CreatePowerupTile(cell.x, cell.y, PowerupNamed(powerupAwards[award].identifier), true);
    board.fxPool->Burst("youWinPowerupSpawn", powerup.Object(), powerup.Object().Position());
    Game::PlaySFX("sfx_gp_tile_transform");
}

Engine::Routine EndSequences::FirePowerups() {
    // One that can't go off must not hold up the end.
    constexpr int mostPasses = 20;
    // Each pass fires what is on the board when it starts. Special pieces that arise meanwhile
    // wait for the next pass, after the board has come to rest.
    for (int pass = 0; pass < mostPasses && !board.pieces.GetPowerups().empty(); ++pass) {
        while (board.rest.IsGameInMotion()) co_await Seconds(0.25);
        co_await Seconds(0.25);
        const auto powerups = board.pieces.GetPowerups();
        // Handles, because one blast may destroy pieces further down the list during the pauses.
        // Those are skipped below.
        std::vector<Engine::Handle<Powerup>> toFire(powerups.rbegin(), powerups.rend());
        for (const auto& powerup : toFire) {
            if (!powerup || !powerup->Object().IsActive()) continue;
            Game::PlaySFX("sfx_ui_match_mission_reward_start");
            board.damage.Damage(powerup.Get(), {.moveNumber = board.movesPlayed,
                                                .origin = DamageOrigin::bonusTime,
                                                .onTileExit = true,
                                                .allowDmgElement = true});
            co_await Seconds(MatchMotionSettings::TimeBetweenDestroyPowerupsBonusMode);
        }
        while (board.rest.IsGameInMotion()) co_await Seconds(0.25);
        co_await Seconds(0.25);
    }
}

void EndSequences::SendBonusTickets(Powerup& powerup) {
    // Where each ticket starts, by how many there are.
    static const std::map<int, std::vector<Engine::Vec3>> offsets{
        {2, {{-0.5f, -1.25f, 0}, {0.5f, -1.25f, 0}}},
        {3, {{-1, -1.25f, 0}, {0, -2, 0}, {1, -1.25f, 0}}},
        {5, {{-1.5f, -1.5f, 0}, {-1, -2, 0}, {0, -2.5f, 0}, {1, -2, 0}, {1.5f, -1.5f, 0}}}};
    static const std::vector<Engine::Vec3> below{{0, -1, 0}};
    const Game::GlobalManager& game = Game::GlobalManager::Instance();
    const int value = game.rules.powerUpTickets.GetAwardForIdentifier(AwardName(powerup.type));
    const auto known = offsets.find(value);
    const auto& starts = known == offsets.end() ? below : known->second;
    // The table's value picks the pattern, and the bet multiplies the number of tickets. A value
    // of 3 with a bet of 2 sends six tickets, which use the three starts twice.
    const int tickets = value * game.entryFee.GetMultiplier();
    for (int n = 0; n < tickets; ++n) {
        FlyingObject& ticket = board.flyingObjectPools->Take("Ticket");
        ticket.Object().SetPosition(powerup.Object().Position());
        board.collection.FlyCollectedObjectToGoal(
            ticket, {.kind = FlightKind::BonusTicket,
                     .goal = board.display->TicketsTarget(),
                     .effect = "goalCollectedUI",
                     .onArrival =
                         [this] {
                             Game::PlaySFX("sfx_ui_match_mission_reward");
                             // Counted on arrival, not at the start. PayWhatWasSkipped adds those
                             // still in the air.
                             ++ticketsAwarded;
                             board.display->ShowTickets(ticketsAwarded);
                         },
                     .customStartPosition = starts[static_cast<std::size_t>(n) % starts.size()]});
    }
}

// --- Skipped

void EndSequences::SkipIfPressed() {
    if (hasSkipped || !canSkip || !Engine::Input::Current().PressBegan()) return;
    if (board.tapToSkipBanner) board.tapToSkipBanner->SetActive(false);
    // Must be set before the popup opens, because OpenWinPopup reads it to decide whether to pay.
    // It also keeps a second press from paying again.
    hasSkipped = true;
    OpenWinPopup();
}

void EndSequences::PayWhatWasSkipped() {
    // The order matters: tickets in flight and trails are counted first and taken away further
    // down.
    const Rules::WeightedChance& table = Game::GlobalManager::Instance().rules.powerUpTickets;
    // Those that fly have been won.
    ticketsAwarded += static_cast<int>(board.collection.Of(FlightKind::BonusTicket).size());
    const int missed = Rules::WonLevel::PowerUpsOfSkippedShow(
        UnspentMoves(), static_cast<int>(board.pieces.GetPowerups().size()));
    const auto payFor = [this](PowerupType type) {
        ticketsAwarded += TicketsFor(AwardName(type));
        board.gameState.AddPowerupBonusMode(type);
    };
    for (const auto& award : table.GetRandomElements(missed, Engine::Randoms::Current().play))
        payFor(PowerupNamed(award.identifier));
    // Also those that are just about to go off.
    for (const auto& [type, powerups] : board.pieces.powerups) {
        for (Powerup* powerup : powerups) {
            // FirePowerups may still be under way, and a piece that is paid for here must not be
            // set off as well.
            powerup->SetDamageLock(Locks::endOfGame, true);
            payFor(type);
        }
    }
    for (const FlightKind kind :
         {FlightKind::BonusTicket, FlightKind::ColorOrbBall, FlightKind::WingedBomb, FlightKind::Rocket}) {
        // Walks over a copy, since sending a flyer back may change the list it stands in.
        for (FlyingObject* flyer : std::vector(board.collection.Of(kind)))
            board.collection.ReturnFlyingObjectToPool(*flyer);
    }
    // Needs the trails still in place, because their moves count towards the candies that are
    // added.
    for (const CandyColor color : board.level->AvailableColors())
        board.gameState.collectedCandies[color] = GetPiecesAmountIfBonusSkipped(color);
    // Empties the list before the particles go back, so their moves no longer count as unspent.
    for (const auto& trail : std::exchange(trails, {})) {
        if (trail) trail->ReturnObject();
    }
}

// With three moves on the counter and two trails in the air, five are unspent.
int EndSequences::UnspentMoves() const { return board.currentLimit + static_cast<int>(trails.size()); }

int EndSequences::GetPiecesAmountIfBonusSkipped(CandyColor color) const {
    // Builds on the current count, so the result may be stored back just once for each colour, as
    // PayWhatWasSkipped does.
    return board.gameState.collectedCandies[color] +
           Rules::WonLevel::CandiesOfSkippedShow(UnspentMoves(), color == CandyColor::Purple);
}

void EndSequences::OpenWinPopup() {
    board.matchResolver.Lock();
    // Paid before the tickets are shown, so that the popup opens on the final number.
    if (hasSkipped) PayWhatWasSkipped();
    board.display->ShowTickets(ticketsAwarded);
    board.gameScene->SetMatchLevelComplete();
}

}  // namespace Rivoze::Source::Match3
