/*
 * Puts the board within reach of typed commands: some describe what stands there as JSON, others
 * play through a BoardFinger, which touches the screen as a player would. Commands that need a
 * level get it from ScenePlayed, whose exception becomes the error. TellState and IsLevelInMotion
 * may be asked anywhere, so they go by SceneOfLevel and treat a missing level as a plain case.
 * Playing commands take several frames, and their answers pass through Taken.
 */
#include "game/level/BoardCommands.h"

#include "engine/core/EnumNames.h"
#include "engine/drive/Commands.h"
#include "engine/ui/UiProbe.h"
#include "game/level/BoardFinger.h"
#include "game/level/GameScene.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/BoosterEffects.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/board/SwapSearch.h"
#include "game/match3/level/SpecialBlockType.h"
#include "game/match3/pieces/Element.h"
#include "game/match3/pieces/PieceNames.h"

namespace Rivoze::Source::Match3 {

GameScene* SceneOfLevel() { return dynamic_cast<GameScene*>(Game::BaseScene::CurrentScene.Get()); }

// The scene may exist before its board has a level, so both are checked before anything reads the
// board.
GameScene& ScenePlayed() {
    GameScene* scene = SceneOfLevel();
    if (!scene || !scene->gameBoard->level) throw std::runtime_error("no level is being played");
    return *scene;
}

// A dialog with a button waits for the player as the board does.
bool IsLevelInMotion() {
    GameScene* scene = SceneOfLevel();
    if (!scene || !scene->gameBoard->level) return false;
    // An open popup decides alone, whatever the board does: with a button it is the player's turn,
    // without one the player has to wait.
    if (scene->Popups().AnyPopupOpen()) return Engine::UiProbe().Buttons().empty();
    return !scene->gameBoard->rest.IsPlayersTurn();
}

namespace {

using Engine::Json;
using Engine::Task;
using Engine::Words;

GameBoard& Board() { return *ScenePlayed().gameBoard; }

// Reads two words, x at the index and y behind it, so a swap asks at 0 and at 2. A cell outside
// the grid is refused here, before anything touches the screen.
Coord CellAt(const GameBoard& board, const Words& words, std::size_t at) {
    const Coord cell{words.Int(at), words.Int(at + 1)};
    if (!board.grid.Contains(cell.x, cell.y))
        throw std::invalid_argument("the board has no cell " + cell.ToString());
    return cell;
}

// --- What a player sees

template <class Kind>
void TellTally(const PerKind<Kind, int>& counts, Json& tally) {
    // Counts through the enum from 0, so its values have to run without gaps up to countOf. Kinds
    // with a count of zero are left out.
    for (int kind = 0; kind < countOf<Kind>; ++kind) {
        const auto value = static_cast<Kind>(kind);
        if (counts[value] > 0) tally[std::string(Engine::NameOf(value))] = counts[value];
    }
}

// Puts several families of kinds into one flat object. Their names have to differ, since a later
// entry would replace an earlier one of the same name.
Json Tally(const GameState& collected) {
    Json tally = Json::object();
    for (int color = 0; color < countOf<CandyColor>; ++color) {
        const auto value = static_cast<CandyColor>(color);
        if (collected.collectedCandies[value] > 0)
            tally[NameOfKind(value)] = collected.collectedCandies[value];
    }
    TellTally(collected.collectedPowerups, tally);
    TellTally(collected.collectedElements, tally);
    for (const auto& [type, count] : collected.collectedSpecialBlocks)
        tally[std::string(Engine::NameOf(type))] = count;
    TellTally(collected.collectedMovingGoals, tally);
    return tally;
}

Json Goals(const GameBoard& board) {
    Json goals = Json::array();
    // More may be collected than a goal asks for; a remainder of -2 is told as 0.
    for (const auto& goal : board.level->goals)
        goals.push_back({{"kind", goal->Kind()}, {"left", std::max(goal->NumRemaining(board.gameState), 0)}});
    return goals;
}

// Adds nothing when no level is there, so the missing keys tell that.
void TellState(Json& state) {
    const GameScene* scene = SceneOfLevel();
    if (!scene || !scene->gameBoard->level) return;
    const GameBoard& board = *scene->gameBoard;
    const bool countsMoves = board.level->limitType == LimitType::Moves;
    state["state"] = std::string(Engine::NameOf(scene->gameState));
    // One of the two holds the limit and the other is null: with 12 moves left, moves is 12 and
    // seconds is null.
    state["moves"] = countsMoves ? Json(board.currentLimit) : Json();
    state["seconds"] = countsMoves ? Json() : Json(board.currentLimit);
    state["played"] = board.movesPlayed;
    state["goals"] = Goals(board);
    state["tally"] = Tally(board.gameState);
}

// The keys piece, elements and locks are there for an empty cell too, with null for the piece.
// Health of the piece is added only if there is one, and hole only where it is true.
Json TellCell(const GridSpace& cell) {
    Json told = {{"x", cell.x}, {"y", cell.y}, {"piece", nullptr}};
    if (cell.isHole) told["hole"] = true;
    told["elements"] = Json::array();
    for (const Element* element : cell.elements)
        told["elements"].push_back({{"kind", NameOfKind(*element)}, {"health", element->HP()}});
    told["locks"] = Json::array();
    if (!cell.tile) return told;
    told["piece"] = NameOfKind(*cell.tile);
    told["health"] = cell.tile->HP();
    for (const Engine::Name lock : cell.tile->LocksOn()) told["locks"].push_back(lock.Text());
    return told;
}

Json TellGrid() {
    const BoardGrid& grid = Board().grid;
    Json rows = Json::array();
    // The grid counts y from the bottom, the answer starts at the top: with a height of 9, the
    // first row told has y 8 and the last has y 0. The cells carry their own x and y, so a reader
    // needn't turn them round.
    for (int y = grid.Height() - 1; y >= 0; --y) {
        Json& row = rows.emplace_back(Json::array());
        for (int x = 0; x < grid.Width(); ++x) row.push_back(TellCell(*grid.GetGridSpace(x, y)));
    }
    return {{"width", grid.Width()}, {"height", grid.Height()}, {"cells", std::move(rows)}};
}

Json TellSwaps() {
    Json swaps = Json::array();
    // Four numbers a swap, x and y of one piece and then of the other, in the order in which the
    // swap command reads them.
    for (const PossibleSwap& swap : Board().swapSearch.DetectPossibleSwaps())
        swaps.push_back({swap.tileA->x, swap.tileA->y, swap.tileB->x, swap.tileB->y});
    return {{"swaps", std::move(swaps)}};
}

// --- What a player does

Json Taken(std::optional<bool> isValid) {
    // None means that the board took nothing, which is an error. A swap that was taken but doesn't
    // hold is still an answer, with valid false.
    if (!isValid) throw std::runtime_error("the board doesn't take that");
    return {{"ok", true}, {"valid", *isValid}};
}

// Refuses only a level that is over. In other states the finger may touch, and the board decides
// whether it takes the move.
GameBoard& BoardInPlay() {
    if (ScenePlayed().gameState == M3GameStates::GameOver) throw std::runtime_error("the level is over");
    return Board();
}

// The words are taken by value, as the routine goes on over several frames and may outlive the
// caller's own.
Task<Json> Swap(Words words) {
    GameBoard& board = BoardInPlay();
    const Coord from = CellAt(board, words, 0), to = CellAt(board, words, 2);
    // Steps along x and y are added up: (2,3) to (3,3) makes 1 and passes, (2,3) to (3,4) makes 2,
    // and a cell with itself makes 0.
    if (std::abs(from.x - to.x) + std::abs(from.y - to.y) != 1)
        throw std::invalid_argument("only neighbours change places");
    BoardFinger finger(board);
    const std::optional<bool> holds = co_await finger.Swipe(from, to);
    co_return Taken(holds);
}

Task<Json> Tap(Words words) {
    GameBoard& board = BoardInPlay();
    BoardFinger finger(board);
    const bool isTaken = co_await finger.Tap(CellAt(board, words, 0));
    // A tap has no invalid outcome: it is either taken and valid, or an error.
    co_return Taken(isTaken ? std::optional(true) : std::nullopt);
}

Task<Json> UseBooster(Words words) {
    // A handle, because the level may be left while the finger taps; it is checked again before
    // the scene is used afterwards.
    const Engine::Handle<GameScene> scene(ScenePlayed());
    const std::string& name = words.Text(0);
    const auto type = words.Named<BoosterType>(0);
    const bool isAimed = type != BoosterType::Tornado;
    // The cell is checked before the booster is chosen, so a wrong one doesn't leave the board in
    // booster mode. Tornado takes no cell.
    const Coord cell = isAimed ? CellAt(*scene->gameBoard, words, 1) : CoordHelper::negative;
    scene->ChooseBooster(name);
    // ChooseBooster returns silently when it refuses, so the result is read from the scene.
    if (scene->CurrentBooster() != type) throw std::runtime_error("no booster can be used now");
    if (!isAimed) {
        // ChooseBooster has set the tornado off already; there is nothing to tap.
        co_await Engine::FrameOver();
        co_return Taken(true);
    }
    BoardFinger finger(*scene->gameBoard);
    const bool isTaken = co_await finger.Tap(cell);
    // A player would aim again.
    if (scene && scene->gameState == M3GameStates::BoosterClicked)
        scene->gameBoard->boosters.DisableBoosterMode();
    co_return Taken(isTaken ? std::optional(true) : std::nullopt);
}

}  // namespace

// Commands given as lambdas answer at once, while swap, tap and booster are tasks that run over
// frames.
void AddBoardCommands(Engine::Commands& commands) {
    commands.AddState(TellState);
    commands.AddMotionCheck(IsLevelInMotion);
    commands.Add("grid", "every cell of the board, the top row first",
                 [](const Words&) { return TellGrid(); });
    commands.Add("swaps", "the swaps that make a match, the best first",
                 [](const Words&) { return TellSwaps(); });
    commands.Add("swap X Y X2 Y2", "swaps two neighbours with a finger", Swap);
    commands.Add("tap X Y", "taps a cell; they are counted from the lower left, from 0", Tap);
    commands.Add("booster NAME [X Y]", "uses a booster on a cell", UseBooster);
    commands.Add("cells on|off", "shows on each piece in which cell it stands", [](const Words& words) {
        // OneOf gives the place in the list, so 1 stands for "on".
        const bool isOn = words.OneOf(0, {"off", "on"}) == 1;
        // Goes over the pieces that are there now; those that come later aren't marked by this
        // call.
        for (const GridSpace& cell : Board().grid.Cells()) {
            if (cell.tile) cell.tile->ShowCell(isOn);
        }
    });
    commands.Add("moves", "logs how many moves were made, and what each hit of the goals",
                 [](const Words&) { Board().goals.PrintProductiveMoveInfo(); });
}

}  // namespace Rivoze::Source::Match3
