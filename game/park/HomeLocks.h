#pragma once

#include <map>
#include <string>

#include "engine/ui/CanvasGroup.h"

namespace Game {

// What leads away from the park.
enum class HomeLock {
    None = 0,
    Wallet = 1,     // the menu behind the player's picture
    BottomBar = 2,  // the other pages
    All = 3,
};

// Keeps the player in the park while something is shown there that they shall see to its end. A lock holds as
// long as anybody has it, and ends with the scene:
//
//     locks->Lock("popcorn party", HomeLock::All);
class HomeLocks : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&HomeLocks::wallet, &HomeLocks::bottomBar>(); }

    // Take no taps while they are locked.
    Engine::Handle<Engine::CanvasGroup> wallet, bottomBar;

    // In place of what that owner held before.
    void Lock(const std::string& owner, HomeLock lock);
    void Unlock(const std::string& owner);
    // Whether all of it is locked, whoever it was.
    bool HasLock(HomeLock lock) const;

private:
    void Apply();

    std::map<std::string, HomeLock> locks;
};

}  // namespace Game
