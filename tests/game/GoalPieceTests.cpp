#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/GiftWraps.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/LevelMoves.h"
#include "game/match3/board/MatchResolver.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/board/WingedBombs.h"
#include "game/match3/elements/GiftWrap.h"
#include "game/match3/elements/Sand.h"
#include "game/match3/level/SpecialBlockType.h"
#include "game/match3/matching/MatchSearch.h"
#include "game/match3/movinggoals/CrystalBall.h"
#include "game/match3/movinggoals/WhackAMole.h"
#include "game/match3/pieces/SpecialBlock.h"
#include "tests/game/ObstacleTest.h"

namespace Rivoze::Source::Match3 {
namespace {

using enum SpecialBlockType;
using enum MovingGoalType;

// What a level asks for, and what lets it out.
class GoalPieceTest : public ObstacleTest {
protected:
    const std::vector<std::string> field{"gbgbgb", "bgbgbg", "gbgbgb", "bgbgbg", "gbgbgb", "bgbgbg"};

    // The level asks for a castle, and for the sand that it leaves behind.
    Level DrawCastle() {
        const auto sand = std::make_shared<CollectElementGoal>();
        sand->elementType = ElementType::Sand;
        sand->amount = 0;
        Level level = Draw(field, {Wants(SandCastle, 1), sand}, true);
        Put(level, SandCastle, {0, 0}, 2, 2).startHP = 1;
        return level;
    }
    void EndMove() {
        board->goals.AskForChange();
        board->goals.NotifyChangingGoalsOnMove();
        runtime.RunFor(0.5);
    }
};

TEST_F(GoalPieceTest, EachTakesItsHitsAndCountsOnce) {
    const struct {
        MovingGoalType type;
        int health;
    } cases[] = {{Snowcone, 1}, {CandyApple, 2}, {Goldfish, 3},
                 {Popcorn, 1},  {HardCandy, 3},  {CrystalBall, 2}};
    for (const auto& [type, health] : cases) {
        SCOPED_TRACE(Engine::NameOf(type));
        Level level = Draw(field, {Wants(type, 9)}, true);
        Put(level, type, {2, 2}, health);
        PlayLevel(level);
        for (int hit = 1; hit < health; ++hit) EXPECT_FALSE(Hit(2, 2));
        EXPECT_TRUE(Hit(2, 2));
        Rest();
        EXPECT_EQ(Counted(type), 1);
        EXPECT_EQ(EmptyCells(), 0);
    }
    EXPECT_EQ(Faults(), "");
}

TEST_F(GoalPieceTest, AnOrbHasNoUseForAnyAndGoesBack) {
    Level level = Draw({"gOgb"}, {Wants(Snowcone, 9)});
    Put(level, Snowcone, {2, 0});
    PlayLevel(level);
    EXPECT_FALSE(board->input.Swap({1, 0}, {2, 0}));
    runtime.RunFor(1);
    EXPECT_EQ(board->currentLimit, 20);
    EXPECT_EQ(board->pieces.GetPowerups().size(), 1u);
}

TEST_F(GoalPieceTest, TheNextWingedBombFindsAGoalThatFellThroughAHoleBeforeTheFirst) {
    Level level = Draw({"gb", "bg", "gb", "bg"}, {Wants(Snowcone, 9)});
    Put(level, Snowcone, {0, 2});
    level.tiles[level.Index(0, 1)] = std::make_shared<HoleTile>();
    PlayLevel(level);
    board->wingedBombs.SpawnWingedBomb(1, {});
    Hit(0, 0);
    Rest();
    board->wingedBombs.SpawnWingedBomb(2, {});
    Rest();
    EXPECT_EQ(Counted(Snowcone), 1);
}

TEST_F(GoalPieceTest, ATeddyBearOnlyLeavesAtTheBottom) {
    Level level = Draw(field, {Wants(TeddyBear, 9)}, true);
    Put(level, TeddyBear, {2, 1});
    Put(level, TeddyBear, {4, 0});
    PlayLevel(level);
    EXPECT_FALSE(Hit(2, 1));
    Rest();
    EXPECT_EQ(Counted(TeddyBear), 1) << "the one that stood at the bottom from the start";
    Hit(2, 0);
    Rest();
    EXPECT_EQ(Counted(TeddyBear), 2);
    EXPECT_EQ(EmptyCells(), 0);
}

TEST_F(GoalPieceTest, ATeddyBearWaitsUntilTheBoardHasComeIn) {
    Level level = Draw(field, {Wants(TeddyBear, 9)}, true);
    Put(level, TeddyBear, {4, 0});
    PlayLevel(level);
    ASSERT_TRUE(scene->RestartGame("test", true));
    // What fell meanwhile would come to lie beside its cell.
    runtime.RunFor(0.5);
    EXPECT_TRUE(Is<MovingGoal>(board->grid.GetTile(4, 0)));
    runtime.RunFor(1);
    Rest();
    EXPECT_EQ(Counted(TeddyBear), 1);
}

TEST_F(GoalPieceTest, ATeddyBearAlsoLeavesOnAFloor) {
    Level level = Draw(field, {Wants(TeddyBear, 9)}, true);
    level.tiles[level.Index(2, 1)] = std::make_shared<FloorTile>();
    Put(level, TeddyBear, {2, 3});
    PlayLevel(level);
    Hit(2, 2);
    Rest();
    EXPECT_EQ(Counted(TeddyBear), 1);
}

TEST_F(GoalPieceTest, AMoleIsHitOnlyWhileItIsOut) {
    Level level = Draw(field, {Wants(WhackAMole, 9)}, true);
    Put(level, WhackAMole, {2, 2}, 2);
    PlayLevel(level);
    auto& mole = At<Rivoze::Source::Match3::WhackAMole>(2, 2);
    board->currentLimit = 9;
    EXPECT_FALSE(Hit(2, 2));
    EXPECT_FALSE(mole.IsActive());
    EndMove();
    EXPECT_TRUE(mole.IsActive());
    EndMove();
    EXPECT_FALSE(mole.IsActive());
    EndMove();
    board->currentLimit = 1;
    EndMove();
    EXPECT_TRUE(mole.IsActive()) << "it always is before the last move";
    EXPECT_TRUE(Hit(2, 2));
    Rest();
    EXPECT_EQ(Counted(WhackAMole), 1);
}

TEST_F(GoalPieceTest, AMoleComesAndGoesWithMovesAgainstTheClockToo) {
    Level level = Draw(field, {Wants(WhackAMole, 9)});
    level.limitType = LimitType::Time;
    level.limit = 60;
    Put(level, WhackAMole, {5, 0}, 2);
    PlayLevel(level);
    const auto& mole = At<Rivoze::Source::Match3::WhackAMole>(5, 0);
    for (const int row : {4, 2}) {
        EXPECT_TRUE(board->input.Swap({1, row}, {1, row + 1}));
        runtime.RunFor(2);
        EXPECT_EQ(mole.IsActive(), row == 4);
    }
    board->moves.Continue();
    runtime.RunFor(0.5);
    EXPECT_TRUE(mole.IsActive()) << "for who buys more time";
}

TEST_F(GoalPieceTest, AMoleAlsoComesAfterAMoveThatComesToNothing) {
    // The candy that goes to the orb makes a match there, which leaves none to the orb.
    Level level = Draw({"--b---", "bbObb-"}, {Wants(WhackAMole, 9)});
    Put(level, WhackAMole, {5, 0}, 2);
    PlayLevel(level);
    EXPECT_TRUE(board->input.Swap({2, 0}, {2, 1}));
    runtime.RunFor(4);
    EXPECT_TRUE(At<Rivoze::Source::Match3::WhackAMole>(5, 0).IsActive()) << "the player waits for it";
}

TEST_F(GoalPieceTest, ACrystalBallStaysOpenForOneMove) {
    Level level = Draw(field, {Wants(CrystalBall, 9)});
    Put(level, CrystalBall, {2, 2}, 2);
    PlayLevel(level);
    auto& ball = At<Rivoze::Source::Match3::CrystalBall>(2, 2);
    Hit(2, 2);
    EndMove();
    EXPECT_TRUE(ball.IsActive());
    EndMove();
    EXPECT_FALSE(ball.IsActive());
}

TEST_F(GoalPieceTest, WhoBuysMovesFindsMolesOutAndBallsAsTheyWere) {
    Level level = Draw(field, {Wants(CrystalBall, 9)});
    Put(level, CrystalBall, {2, 2}, 2);
    Put(level, WhackAMole, {4, 2}, 2);
    PlayLevel(level);
    Hit(2, 2);
    board->currentLimit = 0;
    EndMove();
    board->moves.Continue();
    runtime.RunFor(0.5);
    EXPECT_TRUE(At<Rivoze::Source::Match3::CrystalBall>(2, 2).IsActive());
    EXPECT_TRUE(At<Rivoze::Source::Match3::WhackAMole>(4, 2).IsActive());
}

TEST_F(GoalPieceTest, BlocksTakeAsManyHitsAsTheirKind) {
    const struct {
        SpecialBlockType type;
        int hits;
        std::optional<MovingGoalType> content;
    } cases[] = {{Freezer, 5, {}}, {TeddyBearBasket, 3, TeddyBear}, {Pinata, 3, HardCandy}};
    for (const auto& [type, hits, content] : cases) {
        SCOPED_TRACE(Engine::NameOf(type));
        Level level = Draw(field, {Wants(type, 9)}, true);
        Put(level, type, {2, 2}, 2, 2).startHP = 2;
        PlayLevel(level);
        for (int hit = 1; hit < hits; ++hit) EXPECT_FALSE(Hit(2, 2));
        EXPECT_TRUE(Hit(3, 3));
        Rest();
        EXPECT_EQ(Counted(type), 1);
        EXPECT_EQ(EmptyCells(), 0);
        if (!content) continue;
        EXPECT_EQ(board->pieces.NumMovingGoalsOnBoard(*content) + Counted(*content), 3);
    }
    EXPECT_EQ(Faults(), "");
}

TEST_F(GoalPieceTest, OneThatIsHitWhileItLandsKeepsItsShape) {
    Level level = Draw(field);
    Put(level, CandyApple, {1, 1}, 2);
    PlayLevel(level);
    Tile& apple = *board->grid.GetTile(1, 1);
    apple.OnLanded(2);
    runtime.RunFor(0.06);
    Hit(1, 1);
    runtime.RunFor(0.5);
    EXPECT_EQ(apple.Renderer()->Object().LocalScale().y, 1);
}

TEST_F(GoalPieceTest, AReleasedGoalGivesUpWhereNoCandyWillCome) {
    Level level = Draw(std::vector<std::string>(4, "cccc"), {Wants(Pinata, 2)});
    Put(level, Pinata, {1, 1}, 2, 2);
    PlayLevel(level);
    for (int hit = 0; hit < 3; ++hit) Hit(1, 1);
    Rest();
    EXPECT_EQ(Counted(Pinata), 1);
    EXPECT_EQ(Faults(), "");
}

TEST_F(GoalPieceTest, AFallingSandCastleCoversWhatIsAroundIt) {
    Level level = DrawCastle();
    Put(level, Unbreakable, {2, 2});
    PlayLevel(level);
    EXPECT_TRUE(Hit(0, 0));
    Rest();
    EXPECT_EQ(board->pieces.elements[ElementType::Sand].size(), 8u) << "nothing below what never leaves";
    const auto* goal = dynamic_cast<const CollectElementGoal*>(board->level->goals[1].get());
    EXPECT_EQ(goal->amount, 8);
    EXPECT_FALSE(scene->IsGameFinished());
}

TEST_F(GoalPieceTest, WhoTriesACastleOutAgainHasNoMoreSandToDig) {
    Level level = DrawCastle();
    scene->practiceLevel = std::make_shared<Level>(level);
    for (int tries = 0; tries < 2; ++tries) {
        ASSERT_TRUE(scene->PlayLevel());
        runtime.RunFor(3);
        EXPECT_TRUE(Hit(0, 0));
        Rest();
        EXPECT_EQ(dynamic_cast<const CollectElementGoal&>(*board->level->goals[1]).amount, 9);
    }
}

TEST_F(GoalPieceTest, NewSandIsWholeInTheAirAndJoinsWhatLiesThere) {
    Level level = Draw(field, {Wants(SandCastle, 9)}, true);
    Put(level, SandCastle, {0, 0}, 2, 2).startHP = 1;
    Put(level, SandCastle, {4, 0}, 2, 2).startHP = 1;
    PlayLevel(level);
    Hit(0, 0);
    Rest();
    for (int hit = 0; hit < 2 * Sand::fullHealth; ++hit)
        board->damage.Damage(board->grid.GetElementUnder(0, hit / 2), {});
    Hit(4, 0);
    const auto& sands = board->pieces.elements[ElementType::Sand];
    for (const Element* sand : sands)
        EXPECT_TRUE(sand->Renderer()->sprite.Text().starts_with("pieces/Sand2"));
    Rest();
    for (Element* sand : sands) {
        const Engine::Name shown = sand->Renderer()->sprite;
        sand->UpdateSprite();
        EXPECT_EQ(shown, sand->Renderer()->sprite) << sand->ToString();
    }
}

TEST_F(GoalPieceTest, SandThatFallsOnSandInTheAirComesDownInItsSize) {
    Level level = Draw(field, {Wants(SandCastle, 9)}, true);
    Put(level, SandCastle, {0, 0}, 2, 2).startHP = 1;
    Put(level, SandCastle, {3, 0}, 2, 2).startHP = 1;
    PlayLevel(level);
    Hit(0, 0);
    runtime.RunFor(0.3);
    Hit(3, 0);
    Rest();
    for (const Element* sand : board->pieces.elements[ElementType::Sand])
        EXPECT_EQ(sand->Object().LocalScale().x, 1) << sand->ToString();
}

TEST_F(GoalPieceTest, APopcornBucketOpensWithEveryThirdHitAndGivesNoMoreThanAreMissing) {
    Level level = Draw(field, {Wants(Popcorn, 5)}, true);
    Put(level, PopcornBucket, {2, 2}, 2, 2);
    PlayLevel(level);
    const auto released = [&] { return board->pieces.NumMovingGoalsOnBoard(Popcorn) + Counted(Popcorn); };
    Hit(2, 2);
    Hit(2, 2);
    Rest();
    EXPECT_EQ(released(), 0);
    Hit(2, 2);
    Rest();
    EXPECT_EQ(released(), 3);
    for (int hit = 0; hit < 6; ++hit) {
        Hit(2, 2);
        Rest();
    }
    EXPECT_EQ(released(), 5);
    EXPECT_EQ(board->grid.GetSpecialBlock(2, 2)->type, PopcornBucket);
}

TEST_F(GoalPieceTest, PopcornThatFliesToALineLeavesItItsRocket) {
    Level level = Draw({"rrrrr", "ccccc", "ccccc", "ggggc"}, {Wants(Popcorn, 1)});
    Put(level, PopcornBucket, {0, 1}, 2, 2);
    PlayLevel(level);
    Hit(0, 1);
    Hit(0, 1);
    board->matchResolver.HandleMatches(0, board->matchSearch.GetBoardMatches(), false);
    runtime.RunFor(1);
    EXPECT_EQ(board->pieces.GetPowerups(PowerupType::ColorOrb).size(), 1);
    EXPECT_EQ(board->pieces.GetPowerups(PowerupType::VerticalFirework).size(), 1);
}

struct GiftWrapTest : GoalPieceTest {
    // Over the lower left.
    static void PutWrap(Level& level) {
        const auto record = std::make_shared<LevelGiftWrap>();
        record->elementType = ElementType::GiftWrap;
        record->layer = 1;
        record->startHP = 2;
        record->color = CandyColor::Red;
        record->rootIndex = 0;
        record->coords = {{0, 0}, {1, 0}, {0, 1}, {1, 1}};
        for (const auto [x, y] : record->coords) {
            level.tiles[level.Index(x, y)]->elements = std::make_shared<ElementList>(ElementList{record});
        }
    }
};

TEST_F(GiftWrapTest, ItTakesNoMoreCandiesThanItWants) {
    Level level = Draw({"rrrr", "gbgb", "bgbg", "gbgb"}, {}, false);
    PutWrap(level);
    PlayLevel(level);
    ASSERT_EQ(board->pieces.elements[ElementType::GiftWrap].size(), 1u);
    EXPECT_TRUE(Hit(0, 3));
    EXPECT_TRUE(Hit(1, 3));
    EXPECT_EQ(board->giftWraps.GetGiftWrapForColor(CandyColor::Red), nullptr) << "two are on their way";
    EXPECT_TRUE(Hit(2, 3));
    Rest();
    EXPECT_EQ(board->gameState.collectedElements[ElementType::GiftWrap], 1);
    EXPECT_TRUE(board->pieces.elements[ElementType::GiftWrap].empty());
    EXPECT_FALSE(board->grid.IsCovered(*board->grid.GetTile(1, 1)));
    EXPECT_EQ(Faults(), "");
}

TEST_F(GiftWrapTest, AWingedBombWithATntComesDownThoughItCantHitTheBearsThatItLooksFor) {
    Level level = Draw({"rgrg", "gbgb", "bgbg", "gbgb"}, {Wants(TeddyBear, 9)}, false);
    PutWrap(level);
    Put(level, TeddyBear, {2, 3});
    PlayLevel(level);
    board->wingedBombs.SpawnPropellerBomb(1, {});
    Rest();
    EXPECT_EQ(Faults(), "");
}

}  // namespace
}  // namespace Rivoze::Source::Match3
