/*
 * Plays a level with auto-play and collects faults on the way. Play gets hold of a usable scene,
 * seeds the random numbers, hands out gifts and restarts the scene with the level. Then it runs
 * the game in steps of one second, after each of which it checks the pieces, sometimes uses a
 * booster and compares the progress with the last. Scene and board are kept as members for the
 * helpers, and Play sets both anew each time.
 */
#include "game/tools/LevelTrial.h"

#include <map>

#include "engine/core/EnumNames.h"
#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "game/level/GameScene.h"
#include "game/match3/board/AutoPlayer.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/BoosterEffects.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/pieces/MultiTile.h"
#include "game/match3/pieces/Tile.h"
#include "game/state/Balances.h"
#include "game/state/GainBook.h"
#include "game/state/GlobalManager.h"
#include "protocol/reward.pb.h"

namespace Game {

using namespace Rivoze::Source::Match3;

namespace {

constexpr int framesASecond = 60;

}  // namespace

// Keeps a game scene that isn't over, as Play restarts it anyway. Otherwise it waits up to ten
// seconds for the old scene to go before it enters a new one.
void LevelTrial::EnterScene(const std::shared_ptr<Level>& level) {
    scene = dynamic_cast<GameScene*>(BaseScene::CurrentScene.Get());
    if (scene && scene->gameState != M3GameStates::GameOver) return;
    // A won level leads home first, and the way back opens when the cover has gone.
    for (int second = 0; second < 10 && BaseScene::CurrentScene.Get() == scene; ++second) game.RunFor(1);
    game.RunFor(1);
    game.EnterScene("GameScene");
    scene = dynamic_cast<GameScene*>(BaseScene::CurrentScene.Get());
    // Set before the first frame runs, so that the scene has its level by then.
    scene->practiceLevel = level;
    game.RunFrame();
}

void LevelTrial::ChooseGifts() {
    PlayerData& player = GlobalManager::Instance().playerData;
    // Negative draws become 0, so most trials start without a streak: -5 gives 0, 2 gives 2.
    player.streak.Set(std::max(random.Int(-8, 4), 0));
    for (const auto gift : {protos::AWARD_PRE_LEVEL_ROCKETS, protos::AWARD_PRE_LEVEL_BOMBS,
                            protos::AWARD_PRE_LEVEL_COLOR_BOMBS}) {
        if (random.Int(20) > 0) continue;
        // The gift has to be in the player's possession before it is selected.
        GainBook().Receive(gift, 1);
        player.powerUpData.SelectPowerUp(PowerUpOf(Rules::KindOf(gift)));
    }
}

// Type and cell are drawn before the check, so the trial's random sequence moves on equally
// whether or not a booster can be used.
void LevelTrial::UseBooster() {
    const auto type = static_cast<BoosterType>(random.Int(countOf<BoosterType>));
    const Coord cell{random.Int(board->Width()), random.Int(board->Height())};
    if (!board->boosters.CanUseBooster()) return;
    scene->EnableBoosterMode(type);
    // The tornado needs no cell; the others are aimed at one.
    if (type == BoosterType::Tornado) {
        scene->ConsumeShuffleBooster();
    } else {
        board->boosters.AimAt(cell);
        // What can't be hit leaves the choice open.
        if (scene->gameState == M3GameStates::BoosterClicked) board->boosters.DisableBoosterMode();
    }
}

// Play compares these once a second. If none of them differs for long enough, the board counts as
// stuck.
std::vector<int> LevelTrial::Progress() const {
    return {static_cast<int>(scene->gameState), board->movesPlayed, board->currentLimit,
            board->pieces.TilesRegistered()};
}

// Looks for a tile in two cells and for inactive ones still on the grid. Multi tiles are left out,
// because they cover several cells by right. A fault that lasts is listed again at each check.
void LevelTrial::CheckPieces(Outcome& outcome) const {
    std::map<const Tile*, Coord> places;
    for (const GridSpace& cell : board->grid.Cells()) {
        if (!cell.tile || dynamic_cast<const MultiTile*>(cell.tile)) continue;
        const Coord here{cell.x, cell.y};
        const auto [known, isNew] = places.try_emplace(cell.tile, here);
        if (!isNew)
            outcome.faults.push_back(cell.tile->ToString() + " stands in " + known->second.ToString() +
                                     " and " + here.ToString());
        if (!cell.tile->Object().IsActive()) outcome.faults.push_back("a ghost stands in " + here.ToString());
    }
}

LevelTrial::Outcome LevelTrial::Play(std::shared_ptr<Level> level, std::uint64_t seed) {
    Outcome outcome;
    EnterScene(level);
    board = scene->gameBoard.Get();
    // Seeded only now, because entering the scene runs a varying number of frames. ChooseGifts
    // already draws from the trial's own numbers, so it has to come after.
    random.Seed(seed);
    game.randoms.Seed(seed);
    ChooseGifts();
    // Throws away what was logged before, so that the entries read at the end belong to this
    // trial.
    Engine::Journal::Instance().TakeNew();

    bool hasEnded = false;
    // Subscribed before the restart, so that no ending is missed. The handlers refer to local
    // variables and must be gone before Play returns.
    const auto wins = scene->onLevelEnded.Subscribe([&](bool) { outcome.isWon = hasEnded = true; });
    const auto losses = scene->onOutOfMoves.Subscribe([&] { hasEnded = true; });
    scene->RestartGame(std::move(level), false);
    board->autoPlayer.Start();

    constexpr int patience = 30, longestGame = 1800;  // seconds
    std::vector<int> progress;
    int secondsWithoutChange = 0, seconds = 0;
    while (!hasEnded && secondsWithoutChange < patience && seconds++ < longestGame) {
        // Stops within the second when the level ends, and the board isn't checked after that.
        for (int frame = 0; frame < framesASecond && !hasEnded; ++frame) game.RunFrame();
        if (hasEnded) break;
        CheckPieces(outcome);
        // On average once in thirty seconds, if it is the player's turn.
        if (random.Int(30) == 0 && board->rest.IsPlayersTurn()) UseBooster();
        std::vector<int> now = Progress();
        // The first comparison is with an empty list, so it counts as a change.
        secondsWithoutChange = now == progress ? secondsWithoutChange + 1 : 0;
        progress = std::move(now);
    }
    if (!hasEnded) {
        const std::string what = seconds < longestGame ? "for half a minute nothing changed"
                                                       : "after half an hour there is no end";
        outcome.faults.push_back(what + ", in state " + std::string(Engine::NameOf(scene->gameState)) +
                                 "; what moves: " + board->rest.WhatMoves());
    }
    outcome.moves = board->movesPlayed;
    board->autoPlayer.Stop();
    scene->onLevelEnded.Unsubscribe(wins);
    scene->onOutOfMoves.Unsubscribe(losses);
    // Texts with "Warning!" count as faults as well, whatever kind their entry has.
    for (const auto& entry : Engine::Journal::Instance().TakeNew()) {
        if (entry.kind == Engine::Journal::Kind::Error || entry.text.find("Warning!") != entry.text.npos)
            outcome.faults.push_back(entry.text);
    }
    return outcome;
}

}  // namespace Game
