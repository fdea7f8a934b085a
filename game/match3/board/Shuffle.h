#pragma once

#include <optional>
#include <vector>

#include "engine/async/Routine.h"
#include "game/match3/level/Coord.h"
#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

class Candy;
class GameBoard;

// Sees to it that there is a move to make. When no swap would make a match, the candies change places; where
// that can't help, some of them change their colours.
class Shuffle {
public:
    explicit Shuffle(GameBoard& board) : board(board) {}

    // Begins if it has to and can; true when it does.
    bool CheckShuffleLevel();
    int ShuffleCounter() const { return shuffleCounter; }
    bool IsThereEnoughTilesToSwap() const;
    // Gives some candies colours with which a swap is possible. Tells the new ones; none if that can't be.
    std::vector<Candy*> ChangeColors();
    // Whether the player can do nothing more, and no shuffle would change that.
    bool IsBeyondHelp() const;

private:
    struct Recoloring {
        Candy* candy;
        CandyColor color;
    };
    using Recolorings = std::vector<Recoloring>;
    // A candy that a swap would bring between or beside two others.
    struct Opening {
        Candy* candy;
        Coord goal;
        Candy* others[2];
    };

    Engine::Routine ShuffleLevelRoutine();
    // True when it made a swap possible.
    bool ChangePlaces();
    // Says why the sweets change by themselves.
    void Announce();

    std::vector<Opening> Openings() const;
    // What makes a swap possible but no match by itself. Earlier openings and colours are preferred.
    std::optional<Recolorings> FindRecolorings(const std::vector<Opening>& openings,
                                               const std::vector<CandyColor>& colors) const;
    bool Helps(const Recolorings& recolorings) const;
    bool CanAnyPowerupGoOff() const;

    GameBoard& board;
    Engine::RoutineHandle shuffleLevelCoroutine;
    int shuffleCounter = 0;
};

}  // namespace Rivoze::Source::Match3
