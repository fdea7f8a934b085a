#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Result.h"
#include "engine/data/Members.h"
#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

// What one swap can make out of candies.
enum class LessonShape { Match, Rocket, WingedBomb, TNT, ColorOrb };

// One thing that a lesson says, and what the player does then. A page that asks for nothing ends with a
// touch.
struct LessonPage {
    static auto Fields() {
        using Self = LessonPage;
        return Engine::Members<&Self::text, &Self::swap, &Self::fire, &Self::combine, &Self::booster,
                               &Self::look, &Self::piece>();
    }

    std::string text;
    // Swaps two candies that make this. The lesson lays them ready.
    std::optional<LessonShape> swap;
    // Sets a special piece off that an earlier page has made.
    std::optional<PowerupType> fire;
    // Swaps these two special pieces, which the lesson brings.
    std::vector<PowerupType> combine;
    // Uses a booster, for free.
    std::optional<BoosterType> booster;
    // Only looks at parts of the screen, by their objects' names.
    std::vector<std::string> look;
    // Only looks at the board's pieces and covers of a kind.
    std::string piece;
};

// What the player learns in one go. The file "tutorials/12" is given before level 12, others are asked for by
// name.
struct Lesson {
    static auto Fields() { return Engine::Members<&Lesson::pages>(); }

    std::vector<LessonPage> pages;

    // None of that name: most levels teach nothing.
    static std::optional<Lesson> Load(const std::string& name);
};

}  // namespace Rivoze::Source::Match3
