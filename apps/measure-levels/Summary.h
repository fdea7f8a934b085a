#pragma once

#include <string>
#include <vector>

#include "game/match3/level/Level.h"
#include "game/tools/LevelMeasure.h"

// What many tries of one level say about it.
class Summary {
public:
    using Level = Rivoze::Source::Match3::Level;
    using Try = Game::LevelMeasure::Try;
    using Skill = Game::LevelMeasure::Skill;

    explicit Summary(const Level& level);

    void Add(Skill skill, const Try& played) { TriesOf(skill).push_back(played); }

    static std::string Heading();
    std::string Row(const std::string& name) const;
    // What is wrong with it; empty when it is as hard and as long as it says.
    std::string Complaint() const;

private:
    std::vector<Try>& TriesOf(Skill skill) {
        return skill == Skill::Good ? good : skill == Skill::Usual ? usual : weak;
    }
    // The share that wins with so many moves.
    static float Won(const std::vector<Try>& tries, int moves);
    // Whether the level would be as hard as it says with so many.
    bool Fits(int moves) const;
    std::string FittingMoves() const;

    Rivoze::Source::Match3::LevelDifficulty difficulty;
    int limit, mostTried;  // moves, or seconds against the clock
    bool isLesson;
    float beginnersWin;  // more than this share of their first tries; 0 where the level isn't made for them
    std::vector<Try> good, usual, weak;
};
