#pragma once

#include "engine/storage/PreferenceStore.h"

namespace Game {

// What the game teaches and shows once, for who has seen it too often: developers and tests. The table
// "cheats/LessonsDone" has all of it.
struct Lessons {
    enum class Which { All, ButTheFirst };
    // The device remembers that the player has had them.
    static void Skip(Which which, Engine::PreferenceStore& device = Engine::PreferenceStore::Current());
};

}  // namespace Game
