#include "game/level/LevelReport.h"

#include <algorithm>
#include <numeric>

#include "engine/core/Format.h"
#include "engine/core/Uuid.h"
#include "game/level/GameScene.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/EndSequences.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/LevelMoves.h"
#include "game/match3/board/Shuffle.h"
#include "game/match3/pieces/Candy.h"
#include "game/match3/pieces/Element.h"
#include "game/match3/pieces/MovingGoal.h"
#include "game/match3/pieces/Powerup.h"
#include "game/match3/pieces/SpecialBlock.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"

namespace Rivoze::Source::Match3 {

using Engine::Format;
using Engine::FormatArgument;
using Game::GlobalManager;

namespace {

using Parameters = AnalyticsHandler::Parameters;

// "round" is the level of a tournament's round. It stays 0 outside the tournament, as its points do.
struct Parameter {
    std::string key;
    FormatArgument value;
};

Parameters Written(std::initializer_list<Parameter> list) {
    Parameters parameters;
    for (const auto& [key, value] : list) parameters.Set(key, Format("{0}", value));
    return parameters;
}

int Seconds(std::chrono::nanoseconds span) {
    return static_cast<int>(std::chrono::duration_cast<std::chrono::seconds>(span).count());
}

// Counts of the four colours that fill bins, and of all five.
std::string FourColors(const PerKind<CandyColor, int>& count, int factor) {
    using enum CandyColor;
    return Format("[red: {0}, yellow: {1}, green: {2}, blue: {3}]", count[Red] * factor,
                  count[Yellow] * factor, count[Green] * factor, count[Blue] * factor);
}
std::string FiveColors(const PerKind<CandyColor, int>& count, int factor = 1) {
    using enum CandyColor;
    return Format("[red: {0}, yellow: {1}, green: {2}, blue: {3}, purple: {4}]", count[Red] * factor,
                  count[Yellow] * factor, count[Green] * factor, count[Blue] * factor,
                  count[Purple] * factor);
}

std::string AllPowerups(const PerKind<PowerupType, int>& count) {
    using enum PowerupType;
    return Format("[Bomb: {0}, ColorBomb: {1}, HorizontalRocket: {2}, VerticalRocket: {3}, WingedBomb: {4}]",
                  count[TNT], count[ColorOrb], count[HorizontalFirework], count[VerticalFirework],
                  count[WingedBomb]);
}

}  // namespace

int LevelReport::GetLevelHitsRemaining() const {
    const BoardPieces& pieces = scene.gameBoard->pieces;
    int hits = 0;
    const auto addAll = [&](const auto& kinds, auto kind) {
        if (const auto* ofKind = kinds.Find(kind)) {
            for (const Tile* piece : *ofKind) hits += piece->HP();
        }
    };
    for (const auto& goal : scene.gameBoard->level->goals) {
        if (const auto* candy = dynamic_cast<const CollectCandyGoal*>(goal.get())) {
            hits += candy->amount;
        } else if (const auto* element = dynamic_cast<const CollectElementGoal*>(goal.get())) {
            addAll(pieces.elements, element->elementType);
        } else if (const auto* block = dynamic_cast<const CollectSpecialBlockGoal*>(goal.get())) {
            addAll(pieces.specialBlocks, block->specialBlockType);
        } else if (const auto* moving = dynamic_cast<const CollectMovingGoal*>(goal.get())) {
            addAll(pieces.movingGoals, moving->movingGoalType);
        }
    }
    return hits;
}

void LevelReport::SendEnterLevelAnalytic() {
    GlobalManager& game = GlobalManager::Instance();
    game.playerData.matchId = Engine::NewUuid();
    begun = ended = Engine::Clock::Current().Stopwatch();

    using enum Game::PreLevelPowerUpType;
    const Game::PlayerData& player = game.playerData;
    const int retries = player.lastMatchLevelRetries.Get(), streak = player.streak.Get();
    const bool tnt = player.powerUpData.IsPowerUpSelected(Bomb);
    const bool colorOrb = player.powerUpData.IsPowerUpSelected(ColorBomb);
    const bool rocket = player.powerUpData.IsPowerUpSelected(Rocket);
    preLevelPowerupsUsed = tnt + colorOrb + rocket;
    const Level& level = *scene.gameBoard->level;
    int objectives = 0;
    for (const auto& goal : level.goals) {
        if (const auto* wanted = dynamic_cast<const AmountGoal*>(goal.get())) objectives += wanted->amount;
    }
    auto& analytics = AnalyticsHandler::Instance();
    analytics.SendEvent("EnterLevel",
                        Written({{"playerId", game.playerId},
                                 {"level", player.matchLevel.Get()},
                                 {"stars", player.stars.Get()},
                                 {"wager", game.entryFee.GetMultiplier()},
                                 {"numTicketsWagered", game.entryFee.GetEntryFee()},
                                 {"numTicketsOriginal", game.entryFee.GetBaseEntryFee()},
                                 {"matchId", player.matchId},
                                 {"fireStreak", streak > 0},
                                 {"fireStreakCount", streak},
                                 {"firstEntry", retries == 0},
                                 {"attempt", retries},
                                 {"retry", retries != 0},
                                 {"winStreak", player.currentWinStreak.Get()},
                                 {"preLevelBombPowerUpSelected", tnt},
                                 {"preLevelColorBombSelected", colorOrb},
                                 {"preLevelRocketSelected", rocket},
                                 {"initialObjectives", objectives},
                                 {"initiaHP", GetLevelHitsRemaining()},
                                 {"preLevelPowerupsSelected",
                                  Format("[Bomb: {0}, ColorBomb: {1}, Rocket:{2}]", tnt, colorOrb, rocket)},
                                 {"round", game.round.level},
                                 {"eocTournamentPoints", game.round.points},
                                 {"initialMoves", level.limit},
                                 {"levelDifficulty", level.levelDifficulty}}));
    analytics.SendInventoryAnalytic("EnterLevel");
    constexpr int lastInFunnel = 50;
    if (player.matchLevel.Get() <= lastInFunnel)
        analytics.SendFTUEAnalytic(Format("Level {0} Entered", player.matchLevel.Get()));
}

void LevelReport::StopGameTime() { ended = Engine::Clock::Current().Stopwatch(); }

int LevelReport::BonusSeconds() const { return Seconds(Engine::Clock::Current().Stopwatch() - ended); }

void LevelReport::SendFinishLevelAnalytic(bool won, bool quit) {
    using enum CandyColor;
    using enum PowerupType;
    using enum BoosterType;
    using enum ComboKind;
    const GlobalManager& game = GlobalManager::Instance();
    const Game::PlayerData& player = game.playerData;
    const GameBoard& board = *scene.gameBoard;
    const int betLevel = player.lastBet.Get(), multiplier = game.entryFee.GetMultiplier(betLevel);
    const int retries = player.lastMatchLevelRetries.Get();
    const auto& bought = scene.boostersPurchased;
    const auto& used = scene.boostersUsed;
    const auto& fired = board.gameState.collectedPowerups;
    const auto& powerupsLeft = board.ending.powerupsOnMatchEnded;
    const auto& candiesLeft = board.ending.candiesOnMatchEnded;
    const auto& collected = board.gameState.collectedCandies;
    const auto& combos = board.moves.combos;
    const auto sum = [](const auto& counts) { return std::accumulate(counts.begin(), counts.end(), 0); };
    // Who gives up while playing leaves the clock running.
    const auto end = quit ? Engine::Clock::Current().Stopwatch() : ended;
    int remaining = 0;
    for (const auto& goal : board.level->goals) {
        if (dynamic_cast<const AmountGoal*>(goal.get()))
            remaining += std::max(0, goal->NumRemaining(board.gameState));
    }

    auto& analytics = AnalyticsHandler::Instance();
    analytics.SendPlayerEvent("FinishLevel",
                              Written({{"wager", multiplier},
                                       {"numTicketsWagered", game.entryFee.GetEntryFee()},
                                       {"numTicketsOriginal", game.entryFee.GetBaseEntryFee()},
                                       {"numTrials", player.numTriesOnCurrentLevel.Get()},
                                       {"won", won},
                                       {"quit", quit},
                                       {"movesPlayed", board.movesPlayed},
                                       {"matchId", player.matchId},
                                       {"firstEntry", retries == 0},
                                       {"attempt", retries},
                                       {"winStreak", player.currentWinStreak.Get()},
                                       {"movesRemaining", board.ending.movesOnMatchEnded},
                                       {"extraMoves", player.continueCount.Get()},
                                       {"productiveMoves", board.goals.ProductiveMoves()},
                                       {"boostersPurchased", sum(bought)},
                                       {"dartsPurchased", bought[Dart]},
                                       {"malletPurchased", bought[Mallet]},
                                       {"tornadoPurchased", bought[Tornado]},
                                       {"waterGunPurchased", bought[WaterGun]},
                                       {"boostersUsed", sum(used)},
                                       {"dartsUsed", used[Dart]},
                                       {"waterGunUsed", used[WaterGun]},
                                       {"malletUsed", used[Mallet]},
                                       {"tornadoUsed", used[Tornado]},
                                       {"preLevelPowerupsUsed", preLevelPowerupsUsed},
                                       {"horizontalRocketUsed", fired[HorizontalFirework]},
                                       {"verticalRocketUsed", fired[VerticalFirework]},
                                       {"bombUsed", fired[TNT]},
                                       {"colorBombUsed", fired[ColorOrb]},
                                       {"wingedBombUsed", fired[WingedBomb]},
                                       {"tickets", board.ending.ticketsAwarded},
                                       {"coins", board.ending.coinsAwarded * betLevel},
                                       {"autoShuffle", board.shuffle.ShuffleCounter()},
                                       {"powerupsUnused", AllPowerups(powerupsLeft)},
                                       {"piecesUncollected", FiveColors(candiesLeft)},
                                       {"piecesCollected", FourColors(collected, betLevel)},
                                       {"colorBombUnused", powerupsLeft[ColorOrb]},
                                       {"horizontalRocketUnused", powerupsLeft[HorizontalFirework]},
                                       {"verticalRocketUnused", powerupsLeft[VerticalFirework]},
                                       {"wingedBombUnused", powerupsLeft[WingedBomb]},
                                       {"bombUnused", powerupsLeft[TNT]},
                                       {"yellowPiecesUncollected", candiesLeft[Yellow]},
                                       {"greenPiecesUncollected", candiesLeft[Green]},
                                       {"bluePiecesUncollected", candiesLeft[Blue]},
                                       {"redPiecesUncollected", candiesLeft[Red]},
                                       {"purplePiecesUncollected", candiesLeft[Purple]},
                                       {"yellowPiecesCollected", collected[Yellow] * multiplier},
                                       {"greenPiecesCollected", collected[Green] * multiplier},
                                       {"bluePiecesCollected", collected[Blue] * multiplier},
                                       {"redPiecesCollected", collected[Red] * multiplier},
                                       {"purplePiecesCollected", collected[Purple] * multiplier},
                                       {"comboWingWing", combos[TwoWing]},
                                       {"comboWingHorizontalRocket", combos[WingHorizontalRocket]},
                                       {"comboWingVerticalRocket", combos[WingVerticalRocket]},
                                       {"comboWingBomb", combos[WingTNT]},
                                       {"comboWingColorBomb", combos[WingColorOrb]},
                                       {"comboRocketRocket", combos[TwoRocket]},
                                       {"comboRocketBomb", combos[RocketTNT]},
                                       {"comboRocketColorBomb", combos[RocketColorOrb]},
                                       {"comboBombBomb", combos[TwoTNT]},
                                       {"comboBombColorBomb", combos[TNTColorOrb]},
                                       {"comboColorBombColorBomb", combos[TwoColorOrb]},
                                       {"objectivesRemaining", remaining},
                                       {"hpRemaining", GetLevelHitsRemaining()},
                                       {"playTime", Seconds(end - begun)},
                                       {"round", game.round.level},
                                       {"eocTournamentPoints", game.round.points}}));
    analytics.SendInventoryAnalytic("FinishLevel");
}

void LevelReport::SendBonusSequenceAnalytic() {
    using enum CandyColor;
    using enum PowerupType;
    const GlobalManager& game = GlobalManager::Instance();
    const Game::PlayerData& player = game.playerData;
    const GameBoard& board = *scene.gameBoard;
    const int betLevel = player.lastBet.Get();
    const auto& collected = board.gameState.collectedCandiesBonusMode;
    const auto& fired = board.gameState.collectedPowerupsBonusMode;
    const auto left = [&](CandyColor color) { return board.pieces.GetCandies(color).size(); };
    AnalyticsHandler::Instance().SendEvent(
        "BonusSequence", Written({{"playerId", game.playerId},
                                  {"level", player.matchLevel.Get()},
                                  {"stars", player.stars.Get()},
                                  {"wager", game.entryFee.GetMultiplier(betLevel)},
                                  {"matchId", player.matchId},
                                  {"piecesCollectedBonusSequence", FiveColors(collected, betLevel)},
                                  {"yellowPiecesCollected", collected[Yellow] * betLevel},
                                  {"greenPiecesCollected", collected[Green] * betLevel},
                                  {"bluePiecesCollected", collected[Blue] * betLevel},
                                  {"redPiecesCollected", collected[Red] * betLevel},
                                  {"purplePiecesCollected", collected[Purple] * betLevel},
                                  {"yellowPiecesUncollected", left(Yellow)},
                                  {"greenPiecesUncollected", left(Green)},
                                  {"bluePiecesUncollected", left(Blue)},
                                  {"redPiecesUncollected", left(Red)},
                                  {"purplePiecesUncollected", left(Purple)},
                                  {"horizontalRocketUsed", fired[HorizontalFirework]},
                                  {"verticalRocketUsed", fired[VerticalFirework]},
                                  {"bombUsed", fired[TNT]},
                                  {"colorBombUsed", fired[ColorOrb]},
                                  {"wingedBombUsed", fired[WingedBomb]},
                                  {"attempt", player.lastMatchLevelRetries.Get()},
                                  {"bonusSequenceSkipped", board.ending.HasSkipped()},
                                  {"tickets", board.ending.ticketsAwarded},
                                  {"finalMovesRemaining", board.currentLimit},
                                  {"initialMovesRemaining", board.ending.movesOnMatchEnded},
                                  {"playTime", BonusSeconds()}}));
}

}  // namespace Rivoze::Source::Match3
