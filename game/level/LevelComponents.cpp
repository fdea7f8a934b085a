#include "game/level/LevelComponents.h"

#include "engine/scene/Templates.h"
#include "game/level/GameScene.h"
#include "game/level/GameUi.h"
#include "game/level/GoalUiElement.h"
#include "game/level/LowMovesAnimHelper.h"
#include "game/level/boosters/BoosterBar.h"
#include "game/level/lessons/Match3FtueManager.h"
#include "game/level/popups/AtStake.h"
#include "game/level/popups/BetSelectorPopup.h"
#include "game/level/popups/BinGain.h"
#include "game/level/popups/BuyBoostersPopup.h"
#include "game/level/popups/BuyPreLevelPowerupPopup.h"
#include "game/level/popups/ContinuePopup.h"
#include "game/level/popups/M3EndGamePopup.h"
#include "game/level/popups/PreLevelPowerup.h"
#include "game/level/popups/QuitLevelPopup.h"
#include "game/level/popups/SettingsPopup.h"
#include "game/level/popups/StreakView.h"
#include "game/level/popups/WinPopup.h"
#include "game/match3/blockers/ColorCrate.h"
#include "game/match3/blockers/ConfettiMachine.h"
#include "game/match3/blockers/DuckTarget.h"
#include "game/match3/blockers/FireworkBox.h"
#include "game/match3/blockers/Freezer.h"
#include "game/match3/blockers/GoalDispenser.h"
#include "game/match3/blockers/IceCreamDisplay.h"
#include "game/match3/blockers/Jellyfish.h"
#include "game/match3/blockers/PlushieMachine.h"
#include "game/match3/blockers/PopcornBucket.h"
#include "game/match3/blockers/ReleasingBlock.h"
#include "game/match3/blockers/SandCastle.h"
#include "game/match3/blockers/SyncPlushAnim.h"
#include "game/match3/blockers/TileFxChild.h"
#include "game/match3/board/BoardCamera.h"
#include "game/match3/board/BoardHost.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/HintTile.h"
#include "game/match3/elements/GiftWrap.h"
#include "game/match3/elements/Grass.h"
#include "game/match3/elements/Sand.h"
#include "game/match3/flights/FlyingFirework.h"
#include "game/match3/flights/FlyingGumball.h"
#include "game/match3/flights/SpawningMovingGoal.h"
#include "game/match3/flights/TargetedArcMotion.h"
#include "game/match3/level/SpecialBlockType.h"
#include "game/match3/movinggoals/CrystalBall.h"
#include "game/match3/movinggoals/TeddyBear.h"
#include "game/match3/movinggoals/WhackAMole.h"
#include "game/match3/pieces/Candy.h"
#include "game/match3/pieces/Firework.h"
#include "game/match3/pieces/MovingGoal.h"
#include "game/match3/pieces/SpecialBlock.h"
#include "game/match3/pools/Pools.h"

namespace Rivoze::Source::Match3 {

void RegisterLevelComponents(Engine::ComponentTypes& types) {
    types.AddAll<GameScene, GameUi, GoalUiElement, Game::LowMovesAnimHelper, GameBoard, BoardCamera,
                 BoardHost, HintTile>();
    types.AddAll<BetSelectorPopup, StreakView, PreLevelPowerup, BuyPreLevelPowerupPopup, BuyBoostersPopup>();
    types.AddAll<BoosterBar, BoosterButton, BoosterActiveMenu>();
    types.AddAll<NoMovesPopup, ConfirmLosePopup, QuitLevelPopup, AtStake, SettingsPopup, M3EndGamePopup,
                 WinPopup, BinGain>();
    types.AddAll<Match3FtueManager, LessonView, LessonFinger>();
    types.AddAll<Candy, Firework, TNT, ColorOrb, WingedBomb, MovingGoal, SpecialBlock, MultiSpecialBlock,
                 Floor, Element, Grass, Sand, GiftWrap>();
    types.AddAll<TeddyBear, WhackAMole, CrystalBall>();
    types.AddAll<ColorCrate, GoalDispenser, DuckTarget, MultiPartBlock, IceCreamDisplay, Jellyfish,
                 PlushieMachine, FireworkBox, ConfettiMachine, TileFxChild, JellyfishPip, SyncPlushAnim>();
    types.AddAll<SandCastle, ReleasingBlock, Freezer, PopcornBucket>();
    types.AddAll<FlyingObject, ArcMotion, FlyingWingedBomb, FlyingTargetedFirework, FlyingFirework,
                 SpawningMovingGoal, FlyingGumball>();
    types.AddAll<PooledGameObject, PooledParticle, AutoKillPooled>();
}

}  // namespace Rivoze::Source::Match3
