#include <gmock/gmock.h>

#include "engine/text/TextMesh.h"
#include "game/level/GameUi.h"
#include "game/level/GoalUiElement.h"
#include "game/match3/blockers/ReleasingBlock.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/EndSequences.h"
#include "game/match3/board/Explosions.h"
#include "game/match3/board/Gravity.h"
#include "game/match3/board/Rockets.h"
#include "game/match3/board/Spawners.h"
#include "game/match3/flights/ArcMotion.h"
#include "game/match3/flights/CollectMotion.h"
#include "game/match3/level/SpecialBlockType.h"
#include "game/match3/pools/PoolSets.h"
#include "tests/game/ObstacleTest.h"

namespace Rivoze::Source::Match3 {
namespace {

using testing::ElementsAre;

// What whoever builds on the board can ask and do besides playing.
class BoardOperationTest : public ObstacleTest {
protected:
    std::shared_ptr<RocketData> Firing(Coord origin, FireworkDirection direction) {
        auto data = std::make_shared<RocketData>();
        data->origin = origin;
        data->direction = direction;
        return data;
    }
};

TEST_F(BoardOperationTest, ItTellsWhatStandsWhere) {
    PlayLevel(Draw({"gyb", "bHg", "gVH"}, {}, true));
    for (const int x : {0, 1}) board->damage.RemoveTile(*board->grid.GetTile(x, 2));
    EXPECT_EQ(board->spawners.GetNextSpawnerAbove(0, 1)->y, 2);
    EXPECT_EQ(board->spawners.GetNextSpawnerAbove(2, 1), nullptr) << "a piece is in the way";
    EXPECT_EQ(board->spawners.GetNextSpawnerAbove(0, 2), nullptr);
    EXPECT_FALSE(board->spawners.CanSpawn(2, 2)) << "taken";
    EXPECT_FALSE(board->spawners.CanSpawn(3, 3));
    EXPECT_EQ(board->pieces.GetPowerups(PowerupType::HorizontalFirework).size(), 2u);
    EXPECT_EQ(board->pieces.GetPowerups(PowerupType::VerticalFirework).size(), 1u);
    EXPECT_EQ(board->grid.GetCenterGridSpace()->tile, board->grid.GetTile(1, 1));
    Level covered = Draw({"bgbg"});
    for (const int index : {1, 2}) covered.tiles[index]->SetLevelElement(ElementType::CottonCandy, 1);
    PlayLevel(covered);
    EXPECT_EQ(board->pieces.GetElementsOnTop(ElementType::CottonCandy).size(), 2u);
    EXPECT_EQ(board->grid.GetCenterGridSpace(), nullptr) << "the board is too low";
}

TEST_F(BoardOperationTest, APieceCanBeTakenOffAndKept) {
    Play({"bgb"});
    Tile* taken = board->grid.GetTile(1, 0);
    board->damage.RemoveTile(*taken, {.returnToPool = false});
    EXPECT_THAT(Seen(), ElementsAre("b-b"));
    EXPECT_TRUE(taken->Object().IsActive());
}

TEST_F(BoardOperationTest, AnExplosionCanSpareItsMiddle) {
    Play({"bgb", "gbg", "bgb"});
    board->explosions.Explosion({.x = 1, .y = 1, .radius = 1, .canDestroyOrigin = false});
    runtime.RunFor(0.3);
    EXPECT_EQ(board->pieces.GetCandies().size(), 1u);
    Rest();
}

TEST_F(BoardOperationTest, FallsCanBeSlower) {
    const auto secondsToFall = [&](float modifier) {
        Play({"b", "-", "-", "-", "-"});
        board->gravity.fallSpeedModifier = modifier;
        board->gravity.CheckToFall(board->grid.GetTile(0, 4));
        EXPECT_TRUE(board->gravity.IsAnyTileAboveFalling(0, 0));
        const double begin = runtime.clock.ScaledSeconds();
        Rest();
        board->gravity.fallSpeedModifier = 1;
        EXPECT_THAT(Seen(), ElementsAre("-", "-", "-", "-", "b"));
        return runtime.clock.ScaledSeconds() - begin;
    };
    const double usual = secondsToFall(1);
    EXPECT_GT(secondsToFall(3), 2 * usual);
}

TEST_F(BoardOperationTest, APieceCanBeLedAsideUnlessItIsLockedOnItsWay) {
    for (const auto& [isLocked, seen] : {std::pair{false, "--b"}, {true, "-b-"}}) {
        Play({"b--"});
        Tile& piece = *board->grid.GetTile(0, 0);
        board->gravity.TriggerTileFall(piece, {.to = {1, 0}, .next = Coord{2, 0}});
        piece.moveable = !isLocked;
        Rest();
        piece.moveable = true;
        EXPECT_THAT(Seen(), ElementsAre(seen));
    }
}

TEST_F(BoardOperationTest, RocketsTellWhenTheyHaveGone) {
    Play({"bgb"});
    const auto data = Firing({1, 0}, FireworkDirection::Horizontal);
    int gone = 0;
    data->onComplete = [&gone] { ++gone; };
    const Engine::Vec3 from = board->grid.GetTilePosition(1, 0);
    using enum CardinalDirection;
    board->rockets.Launch({.cell = {1, 0}, .from = from, .direction = Left, .delay = 0.5f}, data);
    board->rockets.Launch({.cell = {1, 0}, .from = from, .direction = Right}, data);
    EXPECT_EQ(board->collection.Of(FlightKind::Rocket)[0]->Get<FlyingFirework>()->ToString(),
              "Firework (Left) at (1, 0)");
    runtime.RunFor(0.45);
    EXPECT_EQ(gone, 1);
    EXPECT_THAT(Seen(), ElementsAre("bg-"));
    runtime.RunFor(0.5);
    EXPECT_EQ(gone, 2);
}

TEST_F(BoardOperationTest, NoHoleIsLeftWhereARocketHasGone) {
    for (const int origin : {0, 3, 6, 7}) {
        SCOPED_TRACE(origin);
        Play(std::vector<std::string>(8, "bgbgb"), {}, true);
        board->rockets.SpawnFakeRocket(2, origin, FireworkDirection::Vertical, 1);
        Rest();
        for (const std::string& row : Seen()) EXPECT_EQ(row.find('-'), row.npos) << row;
    }
}

TEST_F(BoardOperationTest, APinataStaysWhenItIsAskedForSoMany) {
    Level level = Draw(std::vector<std::string>(5, "bgbgb"), {Wants(MovingGoalType::HardCandy, 3)}, true);
    Put(level, SpecialBlockType::Pinata, {0, 0}, 2, 2);
    PlayLevel(level);
    dynamic_cast<ReleasingBlock&>(*board->grid.GetTile(0, 0)).SpawnHardCandy(2);
    Rest();
    EXPECT_EQ(board->pieces.GetSpecialBlocks(SpecialBlockType::Pinata).size(), 1u);
    EXPECT_EQ(
        board->pieces.NumMovingGoalsOnBoard(MovingGoalType::HardCandy) + Counted(MovingGoalType::HardCandy),
        2);
}

TEST_F(BoardOperationTest, ABasketLetsOutSoManyBears) {
    Level level = Draw(std::vector<std::string>(5, "bgbgb"), {Wants(MovingGoalType::TeddyBear, 3)}, true);
    Put(level, SpecialBlockType::TeddyBearBasket, {0, 0}, 2, 2);
    PlayLevel(level);
    dynamic_cast<ReleasingBlock&>(*board->grid.GetTile(0, 0)).CollectTeddyBears(2);
    EXPECT_TRUE(board->pieces.GetSpecialBlocks(SpecialBlockType::TeddyBearBasket).empty());
    Rest();
    EXPECT_EQ(
        board->pieces.NumMovingGoalsOnBoard(MovingGoalType::TeddyBear) + Counted(MovingGoalType::TeddyBear),
        2);
}

TEST_F(BoardOperationTest, SkippedBonusesAreReckonedBeforeTheyArePaid) {
    Play({"bgb"});
    board->currentLimit = 5;
    board->gameState.collectedCandies[CandyColor::Red] = 10;
    EXPECT_EQ(board->ending.GetPiecesAmountIfBonusSkipped(CandyColor::Red), 10 + 13);
    EXPECT_EQ(board->ending.GetPiecesAmountIfBonusSkipped(CandyColor::Purple), 4);
    EXPECT_EQ(board->gameState.collectedCandies[CandyColor::Red], 10);
}

TEST_F(BoardOperationTest, APieceTellsOfOneLockOrWhetherThereIsAny) {
    Play({"rgb"});
    Tile& piece = *board->grid.GetTile(0, 0);
    EXPECT_FALSE(piece.AnimationLocked() || piece.CustomLocked());
    piece.SetAnimationLock("asleep", true);
    piece.SetCustomLock("marked", true);
    EXPECT_TRUE(piece.AnimationLocked() && piece.AnimationLocked("asleep"));
    EXPECT_TRUE(piece.CustomLocked() && piece.CustomLocked("marked"));
    EXPECT_FALSE(piece.AnimationLocked("marked") || piece.CustomLocked("asleep"));
}

TEST_F(BoardOperationTest, PiecesCanShowTheirCells) {
    Play({"bgb"});
    Tile& piece = *board->grid.GetTile(2, 0);
    piece.ShowCell(true);
    EXPECT_EQ(piece.Object().GetInChildren<Engine::TextMesh>()->Text(), "(2, 0)");
}

TEST_F(BoardOperationTest, FlightsCanSetOutBesideTheirPlaceAndBob) {
    Play({"bgb"});
    FlyingObject& ticket = board->flyingObjectPools->Take("Ticket");
    ticket.Object().SetPosition({});
    board->collection.FlyCollectedObjectToGoal(ticket, {.kind = FlightKind::BonusTicket,
                                                        .goal = board->display->TicketsTarget(),
                                                        .customStartPosition = Engine::Vec3{0, -1, 0}});
    EXPECT_EQ(ticket.Object().Position(), Engine::Vec3{}) << "it moves there first";
    runtime.RunFor(0.14);
    EXPECT_NEAR(ticket.Object().Position().y, -1, 0.1f);

    // Otherwise the template says where.
    ArcMotion::Fields().ForEach([&](std::string_view, auto member) {
        if constexpr (std::is_same_v<decltype(member), Engine::Vec3 ArcMotion::*>)
            ticket.Arc()->*member = {0, -2, 0};
    });
    ticket.Object().SetPosition({});
    board->collection.FlyCollectedObjectToGoal(
        ticket, {.kind = FlightKind::BonusTicket, .goal = board->display->TicketsTarget()});
    runtime.RunFor(0.14);
    EXPECT_NEAR(ticket.Object().Position().y, -2, 0.2f);

    auto& wave = ticket.Object().Add<CollectMotion>();
    EXPECT_EQ(wave.Advance(1), 0);
    wave.Init(1, 2);
    EXPECT_EQ(wave.Advance(1), 0) << "the first part lies still unless a template says otherwise";
    wave.BeginPhase("SecondMotion");
    wave.Advance(1);
    EXPECT_FLOAT_EQ(wave.Advance(1), 1) << "half way";
}

TEST_F(BoardOperationTest, GoalsThatNobodyCountsAreShownToo) {
    PlayLevel(Draw({"bgb", "gbg", "bgb"},
                   {std::make_shared<DestroyAllChocolateGoal>(), std::make_shared<ReachScoreGoal>()}));
    auto& widget = *scene->gameUi->Object().GetInChildren<GoalUiElement>();
    const auto texts = [&] {
        std::vector<std::string> shown;
        for (const auto* label : widget.Object().GetAllInChildren<Engine::Label>())
            shown.push_back(label->Text());
        return shown;
    };
    EXPECT_THAT(texts(), ElementsAre("All"));
    const auto isCrossShown = [&] { return widget.Object().Find("Cross")->IsActive(); };
    widget.Fill(*board, board->level->goals[0], GoalUiDisplayType::ShowCompleteStatus);
    EXPECT_TRUE(isCrossShown());
    EXPECT_TRUE(texts().empty());
    widget.Fill(*board, board->level->goals[1], GoalUiDisplayType::ShowGoalAmount);
    EXPECT_FALSE(isCrossShown());
    EXPECT_THAT(texts(), ElementsAre(""));
}

}  // namespace
}  // namespace Rivoze::Source::Match3
