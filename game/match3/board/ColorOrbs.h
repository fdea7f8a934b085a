#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/async/Routine.h"
#include "engine/core/Handle.h"
#include "engine/core/Math.h"
#include "engine/core/Name.h"
#include "engine/core/Tokens.h"
#include "game/match3/level/Coord.h"
#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

class Candy;
class ColorOrb;
class GameBoard;
class Tile;

// Colour orbs at work. Each takes a colour that no other has, marks its candies one by one with balls of
// light, and destroys them together. Beside a special piece it first turns them into its like.
class ColorOrbs {
public:
    explicit ColorOrbs(GameBoard& board) : board(board) {}

    // Sets an orb off, with the piece that it was swapped with, if any.
    void Activate(ColorOrb& orb, int moveNumber, Tile* other = nullptr);

private:
    using Pieces = std::vector<Engine::Handle<Tile>>;
    // An orb at work.
    struct Work {
        Engine::Handle<ColorOrb> orb;
        int moveNumber;
        // What candies turn into.
        std::optional<PowerupType> partner;
        std::optional<CandyColor> color;
        Pieces marked;
    };

    std::vector<std::shared_ptr<Work>> AtWork() const;
    std::optional<CandyColor> ColorToReplace(const Tile* other) const;
    bool IsColorUsed(CandyColor color) const;
    bool IsAnyShooting() const;
    std::vector<Candy*> CandiesToMark(const Work& work) const;

    Engine::Routine GoWithOthers(Engine::Handle<ColorOrb> orb);
    Engine::Routine Run(std::shared_ptr<Work> work);
    Engine::Routine MarkAndDestroy(std::shared_ptr<Work> work);
    Engine::Routine MarkCandies(std::shared_ptr<Work> work);
    Engine::Routine Shoot(std::shared_ptr<Work> work, Engine::Handle<Tile> target);
    Tile& Replace(Work& work, Tile& target);
    // Rockets and winged bombs go off though they are hit with the others.
    struct Loaded {
        PowerupType type;
        Coord cell;
        Engine::Vec3 place;
    };
    static std::vector<Loaded> LoadedPieces(const std::vector<Tile*>& tiles);
    void SetOff(const Loaded& piece, int moveNumber);
    // Each once.
    static std::vector<Tile*> MarkedPieces(const Work& work);
    // Adds what the blasts of new bombs catch. Bombs that lay there before go off by themselves later: those
    // it tells.
    Pieces AddBlasts(std::vector<Tile*>& tiles);
    // Tells which cells are to be filled again.
    std::vector<Coord> HitTogether(const Work& work, std::vector<Tile*> tiles);
    Engine::Routine DamageAtOnce(std::shared_ptr<Work> work);
    Engine::Routine DamageOneByOne(std::shared_ptr<Work> work);

    GameBoard& board;
    // An orb's routine holds its work until that is done.
    std::vector<std::weak_ptr<Work>> active;
    Engine::Tokens lights;
};

}  // namespace Rivoze::Source::Match3
