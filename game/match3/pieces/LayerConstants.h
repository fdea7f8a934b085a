#pragma once

// The order in which everything in the level scene is drawn, each canvas by itself. The higher lies on top.
namespace Rivoze::Source::Match3::LayerConstants {

// Board background and covers
constexpr int GameBackgroundCanvas = -100;
constexpr int BoardBGTiles = -50;
constexpr int BoardBGTrim = -49;
constexpr int BoardBGTrimCorners = -48;
constexpr int BoosterBackgroundShroud = -20;
constexpr int FlyingSandLayer = -19;
constexpr int MalletSpineLayer = -18;
constexpr int GrassBorder1 = -18;
constexpr int Grass1 = -17;
constexpr int GrassBorder2 = -16;
constexpr int Grass2 = -15;
constexpr int BoardElementUnder = -15;
constexpr int FtueFakeBackground = -9;

// Pieces and piece effects
constexpr int GamePieces = 0;
constexpr int MovingGamePieces = 1;
constexpr int GamePieceMovingDiag = 2;
constexpr int SwipeBlur = 4;
constexpr int TntIdleParticle1 = 5;
constexpr int TntIdleParticle2 = 6;
constexpr int PolaroidCameraAnimButton = 9;
constexpr int PolaroidCameraAnimLayer = 10;
constexpr int SpawnParticle1 = -14;
constexpr int SpawnParticle2 = 20;
constexpr int FlyingCandyStartLayer = 50;
constexpr int GamePieceBecomingPowerup = 1500;
constexpr int BoardElementOnTop = 190;

// Colour particles
constexpr int BlueParticles = 200;
constexpr int GreenParticles = 205;
constexpr int RedParticles = 210;
constexpr int YellowParticles = 215;
constexpr int PurpleParticles = 220;

// Special pieces and their combinations
constexpr int TntParticle1 = 300;
constexpr int TntParticle2 = 301;
constexpr int TntParticle3 = 302;
constexpr int TntParticle4 = 303;
constexpr int FlyingFireworkPowerupParticle1 = 305;
constexpr int FlyingFireworkPowerupParticle2 = 306;
constexpr int FlyingFireworkPowerup = 307;
constexpr int FlyingFireworkPowerupParticle3 = 308;
constexpr int WingedBombLandingParticle1 = 310;
constexpr int WingedBombLandingParticle2 = 311;
constexpr int WingedBombLandingParticle3 = 312;
constexpr int WingedBombLandingParticle4 = 313;
constexpr int WingedBombLandingParticle5 = 314;
constexpr int WingedBombExplosionParticle1 = 320;
constexpr int WingedBombExplosionParticle2 = 321;
constexpr int WingedBombExplosionParticle3 = 322;
constexpr int WingedBombExplosionParticle4 = 323;
constexpr int WingedBombExplosionParticle5 = 324;
constexpr int FlyingWingedBombStartLayer = 325;
constexpr int FlyingWingedBombEndLayer = 399;
constexpr int ColorOrbLightBall = 320;
constexpr int ColorOrbActivatedEffectParticle1 = 348;
constexpr int ColorOrbActivatedEffectParticle2 = 349;
constexpr int ColorOrbActivatedModel = 350;
constexpr int ColorOrbParticle1 = 350;
constexpr int ColorOrbParticle2 = 351;
constexpr int ColorOrbParticle3 = 352;
constexpr int ColorOrbParticle4 = 353;
constexpr int CreatedNewParticle1 = 360;
constexpr int CreatedNewParticle2 = 361;
constexpr int CreatedNewParticle3 = 362;
constexpr int TNTComboParticle1 = 457;
constexpr int TNTComboParticle2 = 458;
constexpr int TNTComboParticle3 = 459;
constexpr int TNTComboParticle4 = 461;
constexpr int TNTComboParticle5 = 462;
constexpr int TNTComboModel = 460;
constexpr int TNTComboParticle6 = 461;
constexpr int TNTFireworkComboModel = 463;
constexpr int TNTFirworkComboParticle = 464;
constexpr int ColorOrbComboParticle1 = 557;
constexpr int ColorOrbComboParticle2 = 558;
constexpr int ColorOrbComboParticle3 = 559;
constexpr int ColorOrbComboModel = 560;
constexpr int ColorOrbComboParticle4 = 561;
constexpr int ColorOrbComboParticle5 = 562;
constexpr int ColorOrbComboParticle6 = 563;

// Obstacles and goal pieces
constexpr int CrateParticle1 = 600;
constexpr int CrateParticle2 = 601;
constexpr int CrateParticle3 = 602;
constexpr int SnowconeParticle1 = 610;
constexpr int SnowconeParticle2 = 611;
constexpr int SnowconeParticle3 = 612;
constexpr int GrassParticle1 = 620;
constexpr int GrassParticle2 = 621;
constexpr int GrassParticle3 = 622;
constexpr int CottonCandyParticle1 = 630;
constexpr int CottonCandyParticle2 = 631;
constexpr int CottonCandyParticle3 = 632;
constexpr int CottonCandyParticle4 = 633;
constexpr int TicketDispenserParticle1 = 650;
constexpr int IceSculptureParticle1 = 660;
constexpr int IceSculptureParticle2 = 661;
constexpr int IceSculptureParticle3 = 662;
constexpr int GoldfishParticle1 = 670;
constexpr int GoldfishParticle2 = 671;
constexpr int GoldfishParticle3 = 672;
constexpr int GoldfishParticle4 = 673;
constexpr int TeddyBearParticles1 = 680;
constexpr int TeddyBearParticles2 = 681;
constexpr int CandyAppleParticles1 = 690;
constexpr int CandyAppleParticles2 = 691;
constexpr int CandyAppleParticles3 = 692;
constexpr int MilkBottleRow3Shadow = 700;
constexpr int MilkBottleRow3 = 701;
constexpr int MilkBottleRow2Shadow = 702;
constexpr int MilkBottleRow2 = 703;
constexpr int MilkBottleRow1Shadow = 704;
constexpr int MilkBottleRow1 = 705;
constexpr int IceCreamDisplayCollected = 710;
constexpr int GumballMachineParts = 720;
constexpr int FreezerP5_1 = 797;
constexpr int FreezerP5_2 = 798;
constexpr int FreezerP5_3 = 799;

// Flights, boosters and tickets
constexpr int TargetedFireworkStartLayer = 800;
constexpr int TargetedFireworkEndLayer = 825;
constexpr int FlyingDartBooster = 1000;
constexpr int PowerupSpawnLayer = 1350;
constexpr int TicketCollectedParticle1 = 1403;
constexpr int TicketCollectedParticle2 = 1404;
constexpr int TicketCollectedParticleImage = 1405;

// Level tutorial
constexpr int M3FtueShroud = 5000;
constexpr int M3FtuePieces = 5005;
constexpr int M3FtuePopup = 5010;

// Level HUD canvases
constexpr int GameUIBackgroundCanvas = -100;
constexpr int TopBar = 0;
constexpr int BottomBar = 0;
constexpr int ButlersCanvas = 9;
constexpr int BoosterCanvas = 10;
constexpr int PreLevelPowerup = 12;
constexpr int PLP_Butlers_Tnt = 12;
constexpr int PLP_Butlers_Firework = 13;
constexpr int PLP_Butlers_WingedBomb = 13;
constexpr int PLP_Butlers_ColorOrb = 14;
constexpr int YouWinPowerupParticle = 15;
constexpr int BoosterClickShroud = 15;
constexpr int BoosterHighlightedParticleBelow = 16;
constexpr int BoosterHighlighted = 17;
constexpr int BoosterHighlightedParticleAbove = 18;
constexpr int PopupCanvas = 20;
constexpr int GoalUIAbovePopups = 21;
constexpr int FtueShroud = 25;
constexpr int FtueForeground = 30;
constexpr int MalletSpineBell1 = 35;
constexpr int MalletSpineBell2 = 36;

// Flying goal pieces
constexpr int FlyingTeddyBearParticle1 = 500;
constexpr int FlyingTeddyBearParticle2 = 501;
constexpr int FlyingTeddyBearParticle3 = 502;
constexpr int FlyingTeddyBearStartLayer = 599;
constexpr int FlyingHardCandyLayer = 599;
constexpr int FlyingGoldfishParticle1 = 507;
constexpr int FlyingGoldfishParticle2 = 508;
constexpr int FlyingGoldfishParticle3 = 509;
constexpr int FlyingGoldfishStartLayer = 510;
constexpr int FlyingFreezerP1 = 515;
constexpr int FlyingFreezerP2 = 516;
constexpr int FlyingFreezerStartLayer = 517;
constexpr int FlyingMoleStartLayer = 550;
constexpr int FlyingDispenserTicketParticle1 = 700;
constexpr int FlyingDispenserTicketParticle2 = 701;
constexpr int FlyingDispenserTicketStartLayer = 702;
constexpr int FlyingDispenserTicketEndLayer = 800;
constexpr int FlyingPopcornStartLayer = 801;
constexpr int FlyingHardCandyStartLayer = 860;
constexpr int FlyingJellyfishStartLayer = 870;
constexpr int FlyingGumballStartLayer = 875;
constexpr int FlyingChickStartLayer = 880;
constexpr int FlyingPlushieStartLayer = 890;

// Booster effects
constexpr int DartBoosterArt = 1000;
constexpr int DartBoosterParticle = 1001;
constexpr int WaterGunBoosterArt = 1000;
constexpr int WaterGunBoosterParticle = 1001;
constexpr int MalletBoosterDingy = 1000;
constexpr int MalletBoosterPlatform = 1001;
constexpr int MalletBoosterBellParticle = 1001;
constexpr int MalletBoosterBell = 1002;
constexpr int MalletBoosterMallet = 1002;
constexpr int TornadoBooster = 1000;
constexpr int TornadoBoosterGreyCloud = 1009;
constexpr int TornadoBoosterWhiteCloud = 1010;
constexpr int TornadoBoosterDustCloud = 1011;
constexpr int TornadoBoosterCandyCloud = 1012;

}  // namespace Rivoze::Source::Match3::LayerConstants
