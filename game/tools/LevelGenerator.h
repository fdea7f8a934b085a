#pragma once

#include <memory>
#include <vector>

#include "engine/core/Random.h"
#include "game/match3/level/Level.h"

namespace Game {

// Makes levels that nobody would design: any pieces that the game has, in any company, on boards with holes
// and gaps. What holds up there holds up anywhere.
class LevelGenerator {
public:
    // Knows the pieces whose templates are there.
    LevelGenerator();

    // Always the same for a seed, as long as no pieces are added.
    std::shared_ptr<Rivoze::Source::Match3::Level> Make(std::uint64_t seed) const;

private:
    using ElementType = Rivoze::Source::Match3::ElementType;
    using MovingGoalType = Rivoze::Source::Match3::MovingGoalType;
    using SpecialBlockType = Rivoze::Source::Match3::SpecialBlockType;
    class Draft;

    std::vector<ElementType> elements;
    std::vector<MovingGoalType> movingGoals;
    std::vector<SpecialBlockType> specialBlocks;
};

}  // namespace Game
