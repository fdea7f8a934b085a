/*
 * Hands out locks that leave a breadcrumb when taken and when released.
 */
#include "game/match3/board/BoardLock.h"

#include "engine/core/Journal.h"

namespace Rivoze::Source::Match3 {

Engine::Token BoardLock::Take(const std::string& by) const {
    Engine::Breadcrumb("M3-" + what + " changed TO True BY " + by);
    const Engine::Token lock = locks.Take();
    // Holds the inner lock, which so stays out as long as the returned token.
    const auto unlock = [lock, line = "M3-" + what + " changed TO False BY " + by](const void*) {
        Engine::Breadcrumb(line);
    };
    return {lock.get(), unlock};
}

}  // namespace Rivoze::Source::Match3
