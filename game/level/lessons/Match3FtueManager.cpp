#include "game/level/lessons/Match3FtueManager.h"

#include <array>

#include "engine/core/Format.h"
#include "engine/scene/World.h"
#include "engine/ui/UiRect.h"
#include "game/level/GameScene.h"
#include "game/level/boosters/BoosterBar.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/pieces/Element.h"
#include "game/match3/pieces/PieceNames.h"
#include "game/state/AnalyticsHandler.h"

namespace Rivoze::Source::Match3 {

namespace {

// The cells, and a bridge from each to its neighbours, so that they make one window.
std::vector<Engine::Rect> WindowsOf(const BoardGrid& grid, const std::vector<Coord>& cells) {
    constexpr float margin = 0.04f;
    std::vector<Engine::Rect> windows;
    for (const Coord cell : cells) {
        windows.push_back(grid.AreaOf(cell, cell, margin));
        for (const Coord step : {Coord{1, 0}, Coord{0, 1}}) {
            const Coord next = cell + step;
            if (std::ranges::find(cells, next) != cells.end())
                windows.push_back(grid.AreaOf(cell, next, margin));
        }
    }
    return windows;
}

std::vector<Engine::Handle<Engine::SceneObject>> ThingsOf(const std::vector<std::string>& names) {
    std::vector<Engine::Handle<Engine::SceneObject>> things;
    for (const std::string& name : names) {
        Engine::SceneObject* object = Engine::World::Current().Find(name);
        if (object && Engine::UiRect::Of(*object)) things.emplace_back(object);
    }
    return things;
}

// The kind's name ends in this: a crate may be of any colour.
std::vector<Coord> CellsOf(const BoardGrid& grid, const std::string& kind) {
    const auto isMeant = [&](const Tile* tile) { return tile && NameOfKind(*tile).ends_with(kind); };
    std::vector<Coord> cells;
    for (int y = 0; y < grid.Height(); ++y) {
        for (int x = 0; x < grid.Width(); ++x) {
            const GridSpace& cell = *grid.GetGridSpace(x, y);
            if (isMeant(cell.tile) || std::ranges::any_of(cell.elements, isMeant)) cells.push_back({x, y});
        }
    }
    return cells;
}

}  // namespace

// --- From the first page to the last

bool Match3FtueManager::Prepare(GameScene& gameScene, const std::string& level) {
    Close();
    const auto found = Lesson::Load(level);
    if (!found) return false;
    scene = gameScene;
    lesson = *found;
    firstMove = LessonBoard(*scene->gameBoard).Prepare(lesson.pages[0]);
    return true;
}

void Match3FtueManager::Begin() { teaching = Start(Teach()); }

bool Match3FtueManager::TriggerFtue(const std::string& name) {
    const auto found = Lesson::Load(name);
    if (!found) return false;
    Close();
    scene = nullptr;
    lesson = *found;
    Begin();
    return true;
}

void Match3FtueManager::Close() {
    teaching.Stop();
    if (scene) scene->gameBoard->input.isAllowed = nullptr;
    if (view) view->Object().Destroy();
    view = nullptr;
}

void Match3FtueManager::SendStep(std::size_t page, const char* what) const {
    if (!scene) return;
    AnalyticsHandler::Instance().SendFTUEAnalytic(
        Engine::Format("Match 3 Level {0} FTUE Step {1} {2}", scene->level, page + 1, what));
}

Engine::Routine Match3FtueManager::Teach() {
    for (std::size_t i = 0; i < lesson.pages.size(); ++i) {
        const LessonPage& page = lesson.pages[i];
        // Nobody learns to use what they can't.
        if (page.booster && !scene->boosterBar->GetBoosterButton(*page.booster)->IsAvailable()) continue;
        co_await AwaitRest();
        if (!view) view = lessonView.Make();
        std::optional<LessonMove> move;
        if (scene) move = i == 0 ? firstMove : LessonBoard(*scene->gameBoard).Prepare(page);
        const bool asksForMove = page.swap || page.fire || !page.combine.empty();
        // Chance may have taken away what an earlier page has made.
        if (asksForMove && !move) continue;
        SendStep(i, "Appears");
        Engine::Routine answer = move           ? AwaitMove(page.text, *move)
                                 : page.booster ? AwaitBooster(page)
                                                : AwaitTouch(page);
        co_await answer;
        SendStep(i, "Complete");
        view->Clear();
    }
    co_await AwaitRest();
    Close();
    onFtueComplete();
}

// --- What ends a page

void Match3FtueManager::Allow(std::optional<LessonMove> move) {
    scene->gameBoard->input.isAllowed = [move](Coord from, Coord to) { return move && move->Is(from, to); };
}

Engine::Routine Match3FtueManager::AwaitRest() {
    if (!scene) co_return;
    Allow(std::nullopt);
    // Nor does a lesson begin over a dialog.
    const auto isBusy = [this] {
        return scene->gameBoard->rest.IsGameInMotion() || scene->Popups().AnyPopupOpenOrComing();
    };
    constexpr float breath = 0.15f;
    do {
        while (isBusy()) co_await Engine::NextFrame();
        co_await Engine::Seconds(breath);
    } while (isBusy());
}

Engine::Routine Match3FtueManager::AwaitMove(std::string text, LessonMove move) {
    const BoardGrid& grid = scene->gameBoard->grid;
    view->Show(text, WindowsOf(grid, move.cells));
    view->PointAt(grid.GetTilePosition(move.from.x, move.from.y), grid.GetTilePosition(move.to.x, move.to.y));
    Allow(move);
    // The page's first move is the one that it lets through.
    const int before = scene->gameBoard->movesPlayed;
    while (scene->gameBoard->movesPlayed == before) co_await Engine::NextFrame();
}

Engine::Routine Match3FtueManager::AwaitTouch(LessonPage page) {
    const bool isOnBoard = scene && !page.piece.empty();
    const auto windows = [&](const BoardGrid& grid) { return WindowsOf(grid, CellsOf(grid, page.piece)); };
    view->Show(page.text, isOnBoard ? Engine::Lit(windows(scene->gameBoard->grid)) : ThingsOf(page.look));
    co_await view->AwaitTouch();
}

Engine::Routine Match3FtueManager::AwaitBooster(LessonPage page) {
    // The button works as it always will.
    scene->ChangeGameState(M3GameStates::Playing);
    const int& used = scene->boostersUsed[*page.booster];
    const int before = used;
    const auto button = ThingsOf(page.look);
    while (used == before) {
        // Whoever has got into a dialog finds the way out of it first.
        while (scene->Popups().AnyPopupOpen()) co_await Engine::NextFrame();
        view->Show(page.text, button);
        if (!button.empty()) view->PointAt(*button[0]);
        while (scene->CurrentBooster() != page.booster) co_await Engine::NextFrame();
        view->StepAside();
        // Who changes their mind is asked again.
        while (used == before && scene->CurrentBooster()) co_await Engine::NextFrame();
    }
    constexpr std::array names{"Dart", "Squirt Gun", "Mallet", "Twister"};
    AnalyticsHandler::Instance().SendFTUEAnalytic(Engine::Format(
        "Match 3 Level {0} {1} Booster FTUE", scene->level, names[static_cast<std::size_t>(*page.booster)]));
}

}  // namespace Rivoze::Source::Match3
