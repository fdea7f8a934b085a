/*
 * Reckons a bot's score from the group's name, its seat and the time, with nothing stored. The
 * same seed gives the same draws in the same order, so the order and number of draws in Score must
 * not depend on the time.
 */
#include "rules/events/ContestBots.h"

#include <algorithm>
#include <cmath>

namespace Rules {

namespace {

// Points come in steps of as many.
constexpr int step = 5;

std::uint64_t SeedOf(std::string_view text) {
    std::uint64_t hash = 14'695'981'039'346'656'037U;
    // This is FNV-1a; std::hash may differ between platforms, which would give other bots. The
    // cast keeps letters above 127 from being extended as negative numbers.
    for (const char letter : text) hash = (hash ^ static_cast<unsigned char>(letter)) * 1'099'511'628'211U;
    return hash;
}

}  // namespace

ContestBots::ContestBots(std::string_view group, int seats, int bestScore, const EventRun& run)
    : seed(SeedOf(group)),
      seats(seats),
      bestScore(bestScore),
      run(run) {}

Engine::Random ContestBots::DrawFor(int seat) const {
    return Engine::Random(seed + static_cast<std::uint64_t>(seat) * 7'919);
}

int ContestBots::Score(int seat, Engine::DateTime now) const {
    Engine::Random random = DrawFor(seat);
    const float place = static_cast<float>(seat) / static_cast<float>(std::max(1, seats - 1));
    // With a best score of 1000, the first seat aims at 150 and the last at 1000, each give or
    // take a tenth.
    const float end =
        static_cast<float>(bestScore) * (0.15f + 0.85f * std::pow(place, 1.5f)) * random.Float(0.9f, 1.1f);
    // How much of it comes on each day, and until now.
    float all = 0, until = 0;
    const int hour = random.Int(7, 22);
    // Days to come are drawn as well, so that the whole is the same whenever somebody asks; only
    // the part played depends on now.
    for (Engine::DateTime day = run.beginsAt; day < run.endsAt; day = day + std::chrono::days(1)) {
        const float share = random.Float(0.2f, 1.8f);
        const Engine::TimeSpan length = std::chrono::minutes(random.Int(60, 180));
        const Engine::TimeSpan played =
            std::clamp(now - (day + std::chrono::hours(hour)), Engine::TimeSpan::zero(), length);
        all += share;
        until += share * static_cast<float>(played.count()) / static_cast<float>(length.count());
    }
    if (all <= 0) return 0;
    // Rounds down to full steps: 143 becomes 140.
    return static_cast<int>(end * until / all) / step * step;
}

std::size_t ContestBots::Person(int seat, std::size_t people) const {
    Engine::Random random(seed);
    // All seats share the group's first number and count on from it, so nobody comes twice until
    // the people run out. There must be at least one.
    return (random.Next() + static_cast<std::size_t>(seat)) % people;
}

}  // namespace Rules
