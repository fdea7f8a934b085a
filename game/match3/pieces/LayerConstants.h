#pragma once

// The order in which everything in the level scene is drawn, each canvas by itself. The higher lies on top.
namespace Rivoze::Source::Match3::LayerConstants {

// Board background and covers
constexpr int GrassBorder1 = -18;
constexpr int Grass1 = -17;
constexpr int GrassBorder2 = -16;
constexpr int Grass2 = -15;
constexpr int BoardElementUnder = -15;

// Pieces and piece effects
constexpr int GamePieces = 0;
constexpr int MovingGamePieces = 1;
constexpr int GamePieceMovingDiag = 2;
constexpr int FlyingCandyStartLayer = 50;
constexpr int GamePieceBecomingPowerup = 1500;
constexpr int BoardElementOnTop = 190;

// Special pieces and their combinations
constexpr int FlyingFireworkPowerup = 307;
constexpr int FlyingWingedBombEndLayer = 399;
constexpr int ColorOrbLightBall = 320;

// Flights, boosters and tickets
constexpr int TargetedFireworkStartLayer = 800;
constexpr int PowerupSpawnLayer = 1350;
constexpr int TicketCollectedParticleImage = 1405;

// Level HUD canvases
constexpr int BottomBar = 0;
constexpr int PreLevelPowerup = 12;

// Flying goal pieces
constexpr int FlyingTeddyBearStartLayer = 599;
constexpr int FlyingHardCandyLayer = 599;
constexpr int FlyingGoldfishStartLayer = 510;
constexpr int FlyingFreezerStartLayer = 517;
constexpr int FlyingMoleStartLayer = 550;
constexpr int FlyingDispenserTicketStartLayer = 702;
constexpr int FlyingPopcornStartLayer = 801;
constexpr int FlyingHardCandyStartLayer = 860;
constexpr int FlyingJellyfishStartLayer = 870;
constexpr int FlyingGumballStartLayer = 875;
constexpr int FlyingChickStartLayer = 880;
constexpr int FlyingPlushieStartLayer = 890;

// Booster effects
constexpr int TornadoBooster = 1000;

}  // namespace Rivoze::Source::Match3::LayerConstants
