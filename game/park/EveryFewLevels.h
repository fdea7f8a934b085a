#pragma once

namespace Game {

// When the player is asked for something again and again: at a level, and at every so many behind it. Whoever
// went on too quickly then is asked as soon as they have time.
struct EveryFewLevels {
    int first, between;

    bool IsDue(int level, int lastShownAt) const {
        return level >= first && lastShownAt < level - (level - first) % between;
    }
};

}  // namespace Game
