#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/Stage.h"
#include "engine/scene/Templates.h"
#include "game/match3/board/GameBoard.h"

namespace Rivoze::Source::Match3 {

// Marks a cell's spawner, and whether it is the chosen one.
class SpawnerMark : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&SpawnerMark::glow>(); }
    void Choose(bool isChosen) { glow->SetActive(isChosen); }

private:
    Engine::Handle<Engine::SceneObject> glow;
};

// Shows the edited level on a board like the one it will be played on, and tells which cells the player
// touches.
class EditorBoard : public Engine::Component {
public:
    static auto Fields() {
        using Self = EditorBoard;
        return Engine::Members<&Self::board, &Self::camera, &Self::room, &Self::middle, &Self::largestCell,
                               &Self::spawnerMark, &Self::cellMark>();
    }

    // What is seen of the level.
    enum class Filter { All, Board, Under, Pieces, Over, Spawners };
    void Show(const Level& level, Filter filter);
    void ChooseSpawner(int cell);

    // The cell there, also where the level has none.
    Coord CellAt(Engine::Vec2 pixel) const;
    Engine::Vec2 PixelOf(Coord cell) const;
    // Lights up a cell, or none.
    void PointAt(std::optional<Coord> cell);

private:
    void Frame();
    void ShowChance(const Level& level);
    void MarkSpawners(const Level& level);

    // It never plays.
    Engine::Handle<GameBoard> board;
    Engine::Handle<Engine::Camera> camera;
    // For the cells and the marks above them, in units of the layouts; and its middle, from the screen's.
    Engine::Vec2 room{1560, 1560}, middle;
    float largestCell = 170;
    Engine::Template<SpawnerMark> spawnerMark;
    Engine::Handle<Engine::SceneObject> cellMark;

    std::vector<std::pair<int, Engine::Handle<SpawnerMark>>> marks;
    // Sweets whose colour is left to chance wear a picture that says so.
    std::vector<std::pair<Engine::Handle<Engine::SpriteRenderer>, Engine::Name>> disguised;
};

}  // namespace Rivoze::Source::Match3
