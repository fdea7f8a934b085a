#include "game/match3/blockers/ColorCrate.h"
#include "game/match3/blockers/ConfettiMachine.h"
#include "game/match3/blockers/DuckTarget.h"
#include "game/match3/blockers/FireworkBox.h"
#include "game/match3/blockers/IceCreamDisplay.h"
#include "game/match3/blockers/Jellyfish.h"
#include "game/match3/blockers/PlushieMachine.h"
#include "game/match3/blockers/TileFxChild.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/BoosterEffects.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/Explosions.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/level/SpecialBlockType.h"
#include "game/match3/pieces/DamageOrigin.h"
#include "game/match3/pieces/JoinedShape.h"
#include "tests/game/ObstacleTest.h"

namespace Rivoze::Source::Match3 {
namespace {

using enum SpecialBlockType;

class BlockerTest : public ObstacleTest {};

TEST_F(BlockerTest, ColoredCratesHeedTheirColorAndAreOneGoal) {
    Level level = Draw({"bgb", "rrr", "gbg"}, {Wants(ColorCrate, 9)});
    Put(level, RedCrate, {0, 0});
    Put(level, BlueCrate, {2, 0});
    PlayLevel(level);
    HitBeside({{0, 1}, {1, 1}, {2, 1}}, CandyColor::Red);
    EXPECT_EQ(Counted(ColorCrate), 1);
    EXPECT_EQ(At<SpecialBlock>(2, 0).type, BlueCrate);
    EXPECT_TRUE(Hit(2, 0));
    EXPECT_EQ(Counted(ColorCrate), 2);
}

TEST_F(BlockerTest, EveryTryBeginsWithThemAsTheyWere) {
    const struct {
        SpecialBlockType type;
        int wanted;
        float seconds;
    } cases[] = {{TicketDispenser, 1, 1}, {GumballMachine, 9, 0.2f}};
    for (const auto& [type, wanted, seconds] : cases) {
        SCOPED_TRACE(Engine::NameOf(type));
        Level level = Draw({"bgb", "grg", "bgb"}, {Wants(type, wanted)});
        Put(level, type, {1, 1});
        const auto looks = [this] {
            std::vector<std::string> pictures;
            const Engine::SceneObject& piece = board->grid.GetTile(1, 1)->Object();
            for (const auto* part : piece.GetAllInChildren<Engine::SpriteRenderer>())
                pictures.push_back(part->sprite.Text());
            return pictures;
        };
        PlayLevel(level);
        const auto atFirst = looks();
        Hit(1, 1);
        runtime.RunFor(seconds);
        EXPECT_NE(looks(), atFirst);
        PlayLevel(level);
        EXPECT_EQ(looks(), atFirst);
    }
}

TEST_F(BlockerTest, MatchesAndSweepsTakeWhatTheyTouch) {
    const struct {
        SpecialBlockType type;
        int size, besideMatch, inExplosion;
    } cases[] = {
        {MilkBottles, 2, 2, 4}, {IceCreamDisplay, 2, 1, 1}, {Jellyfish, 3, 1, 1}, {FireworkBox, 2, 1, 1}};
    for (const auto& [type, size, besideMatch, inExplosion] : cases) {
        SCOPED_TRACE(Engine::NameOf(type));
        Level level = Draw(std::vector<std::string>(6, "bbbbbb"), {Wants(type, 99)});
        Put<JellyfishTileMulti>(level, type, {1, 1}, size, size);
        PlayLevel(level);
        const Tile* block = board->grid.GetTile(1, 1);
        const int health = block->HP();
        HitBeside({{0, 0}, {1, 0}, {2, 0}}, CandyColor::Blue);
        EXPECT_EQ(block->HP(), health - besideMatch);
        board->explosions.Explosion({.x = 2, .y = 2, .radius = 2});
        // Before anything falls.
        runtime.RunFor(0.2);
        EXPECT_EQ(block->HP(), health - besideMatch - inExplosion);
    }
    EXPECT_EQ(Faults(), "");
}

TEST_F(BlockerTest, ABlastReachesWhatLiesUnderCandiesButObstaclesAndCoversShield) {
    Level level = Draw({"rrgcc"});
    Put(level, Unbreakable, {4, 0});
    for (const int x : {0, 3, 4}) level.tiles[x]->SetLevelElement(ElementType::Grass, 1);
    level.tiles[1]->SetLevelElement(ElementType::CottonCandy, 1);
    PlayLevel(level);
    board->explosions.Explosion({.x = 2, .y = 0, .radius = 2});
    Rest();
    EXPECT_EQ(Seen(), std::vector<std::string>{"-r--c"});
    std::string grass;
    for (int x = 0; x < 5; ++x) grass += board->grid.GetElement(x, 0) ? 'g' : '-';
    EXPECT_EQ(grass, "---gg");
}

TEST_F(BlockerTest, AMatchTakesTheConeOfItsColorAndOtherHitsTheNext) {
    Level level = Draw(std::vector<std::string>(4, "rrrr"), {}, true);
    Put(level, IceCreamDisplay, {1, 1}, 2, 2).startHP = 1;
    PlayLevel(level);
    auto& display = At<Rivoze::Source::Match3::IceCreamDisplay>(1, 1);
    const Coord blue{1, 1}, green{2, 1}, red{1, 2}, yellow{2, 2};
    HitBeside({{0, 1}}, CandyColor::Red);
    EXPECT_FALSE(display.HasConeInSpace(red));
    HitBeside({{0, 1}}, CandyColor::Red);
    EXPECT_EQ(display.HP(), 3) << "there is no other red one";
    EXPECT_EQ(display.TargetingCell(), blue);
    Hit(1, 1);
    EXPECT_FALSE(display.HasConeInSpace(blue));
    Hit(1, 1, DamageOrigin::Match(CandyColor::Yellow));
    EXPECT_FALSE(display.HasConeInSpace(yellow));
    EXPECT_TRUE(display.HasConeInSpace(green));
    EXPECT_TRUE(Hit(1, 1));
    EXPECT_EQ(Counted(IceCreamDisplay), 4);
    Rest();
    EXPECT_EQ(EmptyCells(), 0);
}

TEST_F(BlockerTest, JellyfishChangeTheirColorWithEachMove) {
    Level level = Draw({"gbgb", "bgbg", "gbgb", "bgbg"});
    Put<JellyfishTileMulti>(level, Jellyfish, {1, 1}, 3, 3).color = CandyColor::Yellow;
    PlayLevel(level);
    auto& tank = At<Rivoze::Source::Match3::Jellyfish>(1, 1);
    using enum CandyColor;
    for (const CandyColor color : {Yellow, Blue, Green, Red, Yellow}) {
        EXPECT_EQ(tank.Color(), color);
        for (const CandyColor match : {Blue, Green, Purple, Red, Yellow})
            EXPECT_EQ(tank.CanNearbyMatchDamage(match), match == color);
        tank.WhenMoveEnded(1);
    }
    EXPECT_TRUE(tank.CanPowerupDamage());
}

TEST_F(BlockerTest, JellyfishThatRockWhenTheirColorChangesComeToHangStraight) {
    Level level = Draw({"gbgb", "bgbg", "gbgb", "bgbg"});
    Put<JellyfishTileMulti>(level, Jellyfish, {1, 1}, 3, 3);
    PlayLevel(level);
    auto& tank = At<Rivoze::Source::Match3::Jellyfish>(1, 1);
    tank.PlayDamagedAnim();
    runtime.RunFor(0.1);
    tank.WhenMoveEnded(1);
    runtime.RunFor(1);
    for (const auto* fish : tank.Object().GetAllInChildren<JellyfishPip>())
        EXPECT_EQ(fish->Object().LocalEulerAngles().z, 0) << fish->Object().Name();
}

TEST_F(BlockerTest, JellyfishChangeOnceHoweverAColorOrbGoesOff) {
    for (const std::string row : {"Ogbgbg", "OTbgbg", "gHbgbO"}) {
        Level level = Draw({"gbgbgb", "bgbgbg", "gbgbgb", "bgbgbg", "gbgbgb", row});
        Put<JellyfishTileMulti>(level, Jellyfish, {1, 2}, 3, 3).color = CandyColor::Red;
        PlayLevel(level);
        if (row[0] == 'O') {
            board->input.Swap({0, 0}, {1, 0});
        } else {
            board->input.Tap({1, 0});
        }
        runtime.RunFor(1);
        Rest();
        ASSERT_NE(board->grid.GetSpecialBlock(1, 2), nullptr) << row;
        EXPECT_EQ(At<Rivoze::Source::Match3::Jellyfish>(1, 2).Color(), CandyColor::Yellow) << row;
    }
}

TEST_F(BlockerTest, ADartThatWouldHitNothingIsKept) {
    Level level = Draw(std::vector<std::string>(4, "gbgbg"), {Wants(PlushieMachine, 9)});
    Put(level, PlushieMachine, {0, 0}, 2, 3).startHP = 2;
    Put(level, Unbreakable, {4, 0});
    Put(level, TicketDispenser, {4, 1});
    PlayLevel(level);
    runtime.RunFor(1);
    scene->EnableBoosterMode(BoosterType::Dart);
    for (const Coord cell : {Coord{0, 0}, Coord{4, 0}, Coord{4, 1}}) {
        board->boosters.AimAt(cell);
        EXPECT_EQ(scene->gameState, M3GameStates::BoosterClicked) << cell.ToString();
    }
    board->boosters.AimAt(Coord{3, 1});
    Rest();
    EXPECT_EQ(board->grid.GetTile(3, 3), nullptr);
    EXPECT_EQ(scene->boostersUsed[BoosterType::Dart], 1);
}

TEST_F(BlockerTest, WhatADartCantHitIsAsLargeAsBefore) {
    Level level = Draw({"gbg", "bgb", "gbg"});
    Put(level, MovingGoalType::TeddyBear, {0, 1});
    Put(level, MovingGoalType::WhackAMole, {2, 1}, 2);
    PlayLevel(level);
    runtime.RunFor(1);
    scene->EnableBoosterMode(BoosterType::Dart);
    for (const Coord cell : {Coord{0, 1}, Coord{2, 1}}) {
        board->boosters.AimAt(cell);
        runtime.RunFor(1);
        EXPECT_EQ(scene->gameState, M3GameStates::BoosterClicked);
        EXPECT_EQ(board->grid.GetTile(cell.x, cell.y)->Renderer()->Object().LocalScale().x, 1);
    }
}

TEST_F(BlockerTest, AMalletOrWaterGunThatWouldHitNothingIsKept) {
    Level level = Draw({"gbgbg", "bgbgb", "gbgbg", "bgbgb"});
    for (const Coord cell : {Coord{4, 0}, Coord{4, 1}, Coord{4, 2}, Coord{4, 3}, Coord{0, 0}, Coord{1, 0}})
        Put(level, Unbreakable, cell);
    PlayLevel(level);
    runtime.RunFor(1);
    scene->EnableBoosterMode(BoosterType::Mallet);
    board->boosters.AimAt(Coord{4, 0});
    EXPECT_EQ(scene->gameState, M3GameStates::BoosterClicked);
    board->boosters.AimAt(Coord{0, 0});
    Rest();
    EXPECT_EQ(scene->boostersUsed[BoosterType::Mallet], 1) << "the blocks' column holds candies, too";
    scene->EnableBoosterMode(BoosterType::WaterGun);
    board->boosters.AimAt(Coord{4, 1});
    Rest();
    EXPECT_EQ(scene->boostersUsed[BoosterType::WaterGun], 1);
}

TEST_F(BlockerTest, PlushiesAreOutOfReachWhileTheShutterIsDown) {
    Level level = Draw(std::vector<std::string>(4, "gbgbg"));
    Put(level, PlushieMachine, {0, 0}, 2, 3).startHP = 1;
    Put(level, PlushieMachine, {3, 0}, 2, 3).startHP = 2;
    PlayLevel(level);
    runtime.RunFor(1);
    auto &first = At<Rivoze::Source::Match3::PlushieMachine>(0, 0),
         &second = At<Rivoze::Source::Match3::PlushieMachine>(3, 0);
    Hit(0, 0), Hit(3, 0);
    EXPECT_EQ(first.HP(), 7);
    EXPECT_EQ(second.HP(), 8);
    first.WhenMoveEnded(1), second.WhenMoveEnded(1);
    Hit(0, 0), Hit(3, 0);
    EXPECT_EQ(first.HP(), 7) << "it is closing";
    EXPECT_EQ(second.HP(), 8) << "it isn't open yet";
    runtime.RunFor(0.7);
    Hit(0, 0), Hit(3, 0);
    EXPECT_EQ(first.HP(), 7);
    EXPECT_EQ(second.HP(), 7);
    Rest();
    EXPECT_EQ(Counted(PlushieMachine), 2) << "counted when they arrive";
}

TEST_F(BlockerTest, AFireworkBoxHoldsTheLevelOpenUntilItBlowsUp) {
    Level level = Draw(std::vector<std::string>(6, "bgpryb"), {Wants(FireworkBox, 16)});
    Put(level, FireworkBox, {0, 0}, 2, 2).startHP = 3;
    Put(level, FireworkBox, {3, 0}, 2, 2);
    PlayLevel(level);
    for (int i = 0; i < 8; ++i) Hit(0, 0);
    runtime.RunFor(1);
    EXPECT_FALSE(board->grid.GetTile(0, 0)->CanPowerupDamage());
    for (int i = 0; i < 7; ++i) Hit(3, 0);
    EXPECT_EQ(Counted(FireworkBox), 15);
    Hit(3, 0);
    runtime.RunFor(1);
    EXPECT_EQ(Counted(FireworkBox), 16) << "the blast of the first finds nothing more in the second";
    EXPECT_EQ(board->grid.GetTile(0, 0), nullptr);
    EXPECT_FALSE(scene->IsGameFinished()) << "the second has yet to go";
    Rest();
    EXPECT_EQ(EmptyCells(), 36);
    runtime.RunFor(1);
    EXPECT_TRUE(scene->IsGameFinished());
    EXPECT_EQ(Faults(), "");
}

TEST_F(BlockerTest, AConfettiMachinePullsInItsStripFromTheTip) {
    for (const bool toTheRight : {true, false}) {
        SCOPED_TRACE(toTheRight);
        Level level = Draw({"gbgb", "bgbg"}, {Wants(ConfettiMachine, 9)});
        auto& strip = Put<ConfettiMachineTileMulti>(level, ConfettiMachine, {0, 0}, 4, 1);
        strip.direction = toTheRight ? CardinalDirection::Right : CardinalDirection::Left;
        strip.rootIndex = toTheRight ? 0 : 3;
        PlayLevel(level);
        const auto at = [&](int fromBase) {
            return board->grid.GetTile(toTheRight ? fromBase : 3 - fromBase, 0);
        };
        Tile* machine = at(0);
        for (int i = 0; i < 3; ++i) Hit(1, 0);
        EXPECT_FALSE(machine->CanPowerupDamage());
        EXPECT_EQ(at(3), machine) << "the paper is still there";
        EXPECT_EQ(Counted(ConfettiMachine), 0);
        runtime.RunFor(0.1);
        EXPECT_TRUE(Is<Candy>(at(3)));
        EXPECT_EQ(at(2), machine);
        runtime.RunFor(0.12);
        EXPECT_TRUE(Is<Candy>(at(2)));
        EXPECT_EQ(at(1), machine);
        Rest();
        EXPECT_EQ(Counted(ConfettiMachine), 1);
        EXPECT_EQ(EmptyCells(), 4);
    }
    EXPECT_EQ(Faults(), "");
}

TEST_F(BlockerTest, DucksLeaveWithTheirGroup) {
    Level level = Draw({"gbgb", "bgbg"}, {Wants(DuckTarget, 9)});
    for (const auto& [x, group] : {std::pair(0, 1), {1, 1}, {2, 2}}) Put(level, DuckTarget, {x, 0}, group);
    PlayLevel(level);
    Hit(0, 0);
    runtime.RunFor(1);
    EXPECT_EQ(Counted(DuckTarget), 1);
    EXPECT_FALSE(At<SpecialBlock>(0, 0).CanPowerupDamage()) << "down, and still there";
    Hit(1, 0);
    Rest();
    EXPECT_EQ(Counted(DuckTarget), 2);
    EXPECT_TRUE(Is<Candy>(board->grid.GetTile(0, 0)) && Is<Candy>(board->grid.GetTile(1, 0)));
    EXPECT_EQ(At<SpecialBlock>(2, 0).HP(), 1);
}

TEST_F(BlockerTest, CannonsSendWhatTheGoalNeedsAndLeaveTogether) {
    Level level = Draw({"gbgb", "bgbg"}, {Wants(ChickCannon, 3)});
    Put(level, ChickCannon, {0, 0});
    Put(level, ChickCannon, {2, 0});
    PlayLevel(level);
    Tile* cannon = board->grid.GetTile(0, 0);
    cannon->SetDamageLock(Locks::explosion, true);
    Hit(0, 0), Hit(2, 0);
    EXPECT_TRUE(Is<SpecialBlock>(board->grid.GetTile(0, 0)));
    Hit(0, 0);
    EXPECT_EQ(board->collection.Count(FlightKind::Chick), 3);
    EXPECT_EQ(Counted(ChickCannon), 0);
    EXPECT_TRUE(board->pieces.GetSpecialBlocks(ChickCannon).empty());
    Rest();
    EXPECT_EQ(Counted(ChickCannon), 3);

    // Without a goal there is nothing to send.
    level.goals = Draw({"b"}).goals;
    PlayLevel(level);
    Hit(0, 0);
    EXPECT_FALSE(board->collection.IsAnythingFlying());
    EXPECT_EQ(Faults(), "");
}

TEST(JoinedShapeTest, PicturesTurnTowardsTheNeighbors) {
    const struct {
        std::array<bool, 4> touches;  // left, up, right, down
        std::size_t pattern;
        int turns;
    } cases[] = {{{0, 0, 0, 0}, 0, 0}, {{0, 0, 1, 0}, 1, 2}, {{1, 0, 0, 0}, 1, 0}, {{0, 1, 0, 0}, 1, 1},
                 {{0, 0, 0, 1}, 1, 3}, {{1, 0, 1, 0}, 5, 0}, {{0, 1, 0, 1}, 5, 1}, {{0, 1, 1, 0}, 2, 3},
                 {{1, 1, 0, 0}, 2, 2}, {{1, 0, 0, 1}, 2, 1}, {{1, 1, 0, 1}, 3, 2}, {{1, 1, 1, 1}, 4, 0}};
    for (const auto& [touches, pattern, turns] : cases) {
        const JoinedShape shape = JoinedShape::Of(touches);
        EXPECT_EQ(std::pair(shape.pattern, shape.turns), std::pair(pattern, turns));
    }
}

}  // namespace
}  // namespace Rivoze::Source::Match3
