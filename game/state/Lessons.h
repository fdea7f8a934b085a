#pragma once

#include "engine/storage/PreferenceStore.h"

namespace Game {

// What the game teaches and shows once. The table "tables/Lessons" has all of it.
struct Lessons {
    // For who has seen it too often: developers and tests. The device remembers that the player has had them.
    enum class Which { All, ButTheFirst };
    static void Skip(Which which, Engine::PreferenceStore& device = Engine::PreferenceStore::Current());

    // For who has come to this level on another device: those that came before it.
    static void EndEarlier(int level);
};

}  // namespace Game
