/*
 * Turns the tries collected for one level into a table row and a verdict. Each try keeps the
 * number of moves it needed, so Won can tell the share of wins for any limit without playing
 * again. Fits holds that share against what the level should be, and FittingMoves and Complaint
 * build on it. All tries must be added before these are asked, as nothing is stored between calls
 * but the tries.
 */
#include "apps/measure-levels/Summary.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <functional>

#include "engine/core/EnumNames.h"

namespace {

// By how much chance alone moves a share of so many tries. A level that is no further off is right.
float Chance(float share, std::size_t tries) {
    // A share of 0.5 in 100 tries gives sqrt(0.25 / 100) = 0.05.
    return std::sqrt(share * (1 - share) / static_cast<float>(tries));
}

// How often a good player should win at the first try.
struct Range {
    float least, most;
    // For 0.7 to 0.85 and 100 tries the margins are about 0.046 and 0.036, so 66 to 88 wins are
    // accepted.
    bool Holds(float share, std::size_t tries) const {
        return share >= least - Chance(least, tries) && share <= most + Chance(most, tries);
    }
};
// Indexed by the value of the difficulty, so the order must follow that of its enumerators.
constexpr std::array<Range, 4> winsByDifficulty{
    {{0.85f, 0.97f}, {0.7f, 0.85f}, {0.45f, 0.7f}, {0.25f, 0.45f}}};

// `value` may be a member or a lambda. A bool counts as 0 or 1, which makes the mean a share.
template <class Value>
float Mean(const std::vector<Summary::Try>& tries, const Value& value) {
    float sum = 0;
    for (const Summary::Try& played : tries) sum += static_cast<float>(std::invoke(value, played));
    return tries.empty() ? 0 : sum / static_cast<float>(tries.size());
}

// Nobody is to lose the first five, and hardly anybody those in which the game is new. Then there is
// something to lose, but most still win.
constexpr int lastLesson = 5, lastOfFirstEvening = 19, lastForBeginners = 30;

// 0 stands for a level that isn't made for beginners. An id that doesn't start with a number ends
// up there too, as atoi makes it 0.
float ShareOfBeginnersWhoWin(int level) {
    if (level < 1 || level > lastForBeginners) return 0;
    return level <= lastOfFirstEvening ? 0.95f : 0.6f;
}

int Percent(float share) { return static_cast<int>(share * 100 + 0.5f); }

}  // namespace

Summary::Summary(const Level& level)
    : difficulty(level.levelDifficulty),
      limit(level.limit),
      mostTried(Game::LevelMeasure::MostTried(level)) {
    const int number = std::atoi(level.id.c_str());
    isLesson = number >= 1 && number <= lastLesson;
    beginnersWin = ShareOfBeginnersWhoWin(number);
}

float Summary::Won(const std::vector<Try>& tries, int moves) {
    return Mean(tries, [moves](const Try& played) { return played.isWon && played.limitNeeded <= moves; });
}

bool Summary::Fits(int moves) const {
    // Lessons come first because they have a share for beginners as well. Of 100 tries the good
    // player must win all and the weak one at least 96.
    if (isLesson) return Won(good, moves) > 0.99f && Won(weak, moves) > 0.95f;
    // They follow the game's hints and what looks good, as the usual player does.
    if (beginnersWin > 0) return Won(usual, moves) > beginnersWin - Chance(beginnersWin, usual.size());
    return winsByDifficulty[static_cast<std::size_t>(difficulty)].Holds(Won(good, moves), good.size());
}

std::string Summary::FittingMoves() const {
    int fewest = 0, most = 0;
    for (int moves = 1; moves <= mostTried; ++moves) {
        if (!Fits(moves)) continue;
        if (fewest == 0) fewest = moves;
        most = moves;
    }
    if (fewest == 0) return "none";
    // Beginners' levels have no upper bound, and more moves never turn a win into a loss, so
    // higher numbers fit too.
    return std::to_string(fewest) + (beginnersWin > 0 ? " or more" : " to " + std::to_string(most));
}

std::string Summary::Complaint() const {
    std::string complaint;
    const auto complain = [&](bool isTrue, const char* text) {
        if (isTrue) complaint += (complaint.empty() ? "" : ", ") + std::string(text);
    };
    const Range wanted = winsByDifficulty[static_cast<std::size_t>(difficulty)];
    // Only picks the word for a level that doesn't fit. Beginners' levels can fail in one
    // direction only.
    const bool isTooHard = beginnersWin > 0 || Won(good, limit) < wanted.least;
    complain(!Fits(limit), isTooHard ? "too hard" : "too easy");
    const float seconds = Mean(good, &Try::seconds);
    complain(beginnersWin == 0 && seconds < 60, "short");
    complain(seconds > 240, "long");
    complain(Mean(good, &Try::shuffles) > 0.5f, "stuck too often");
    // Not even with many more moves.
    complain(Mean(good, &Try::isWon) < 0.97f, "lost for good");
    // A single win of the weak player within 3 moves is enough.
    complain(Won(weak, 3) > 0, "wins itself");
    complain(Mean(good, &Try::isDeadEnd) + Mean(weak, &Try::isDeadEnd) > 0, "dead ends");
    return complaint;
}

// Row must fill these twelve columns in the same order.
std::string Summary::Heading() {
    return "| Level | Difficulty | Moves | Good player | Usual player | Weak player | Moves left | Seconds | "
           "Shuffles | "
           "Dead ends | Moves that fit | Remark |\n"
           "|---|---|---|---|---|---|---|---|---|---|---|---|\n";
}

std::string Summary::Row(const std::string& name) const {
    // Moves left are averaged over the wins within the limit; the other tries have none left to
    // count.
    std::vector<Try> won;
    std::ranges::copy_if(good, std::back_inserter(won),
                         [&](const Try& played) { return played.isWon && played.limitNeeded <= limit; });
    const auto deadEnds = std::ranges::count_if(good, &Try::isDeadEnd) +
                          std::ranges::count_if(usual, &Try::isDeadEnd) +
                          std::ranges::count_if(weak, &Try::isDeadEnd);
    std::array<char, 400> row{};
    std::snprintf(row.data(), row.size(),
                  "| %s | %s | %d | %d %% | %d %% | %d %% | %.1f | %.0f | %.2f | %d | %s | %s |\n",
                  name.c_str(), std::string(Engine::NameOf(difficulty)).c_str(), limit,
                  Percent(Won(good, limit)), Percent(Won(usual, limit)), Percent(Won(weak, limit)),
                  Mean(won, [&](const Try& played) { return limit - played.limitNeeded; }),
                  Mean(good, &Try::seconds), Mean(good, &Try::shuffles), static_cast<int>(deadEnds),
                  FittingMoves().c_str(), Complaint().c_str());
    return row.data();
}
