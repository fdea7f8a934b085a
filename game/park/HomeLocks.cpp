#include "game/park/HomeLocks.h"

namespace Game {

void HomeLocks::Lock(const std::string& owner, HomeLock lock) {
    locks[owner] = lock;
    Apply();
}

void HomeLocks::Unlock(const std::string& owner) {
    locks.erase(owner);
    Apply();
}

bool HomeLocks::HasLock(HomeLock lock) const {
    int held = 0;
    for (const auto& [owner, its] : locks) held |= static_cast<int>(its);
    return (held & static_cast<int>(lock)) == static_cast<int>(lock);
}

void HomeLocks::Apply() {
    wallet->interactable = !HasLock(HomeLock::Wallet);
    bottomBar->interactable = !HasLock(HomeLock::BottomBar);
}

}  // namespace Game
