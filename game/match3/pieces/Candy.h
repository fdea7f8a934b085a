#pragma once

#include "game/match3/matching/Match.h"
#include "game/match3/pieces/Tile.h"

namespace Rivoze::Source::Match3 {

// The coloured pieces that match.
class Candy : public Swappable {
public:
    static auto Fields() { return Tile::Fields() + Engine::Members<&Candy::color, &Candy::light>(); }
    using Base = Candy;
    static constexpr Family itsFamily = Family::Candy;

    Candy() : Swappable(itsFamily) {}

    CandyColor color = CandyColor::Blue;
    // Of a colour orb that marks it.
    Engine::Color light{1, 1, 1, 1};

    // Resolves the matches through it, now or after a delay: those given, or what there is then. A later
    // check takes the place of one that still waits.
    void CheckLocalMatches(int moveNumber, float delay, std::optional<std::vector<Match>> filteredMatches,
                           bool isPlayerMatch);
    void ResetWaitForMatches() { delayMatchCheckCoroutine.Stop(); }

    // The last hit sends it to the gift wrap that waits for its colour, or to its goal.
    bool TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) override;
    void UpdateGameState(GameState& state) override;
    void OnLandImpactAnimComplete() override;
    void OnSwapComplete() override;

    void WhenEnabled() override;
    void WhenDisabled() override;
    // A column that comes down together touches down once.
    void PlayLandedSound() override;

private:
    Engine::Routine DelayCheckLocalMatches(float delay, std::optional<std::vector<Match>> filteredMatches,
                                           bool isPlayerMatch);

    Engine::RoutineHandle delayMatchCheckCoroutine;
};

}  // namespace Rivoze::Source::Match3
