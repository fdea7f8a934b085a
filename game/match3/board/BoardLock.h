#pragma once

#include <string>

#include "engine/core/Tokens.h"

namespace Rivoze::Source::Match3 {

// Shuts something on the board for as long as anybody holds one of its locks. The trail that explains a crash
// tells who locks and unlocks.
class BoardLock {
public:
    explicit BoardLock(std::string what) : what(std::move(what)) {}

    [[nodiscard]] Engine::Token Take(const std::string& by) const;
    bool IsOn() const { return locks.AnyOut(); }
    void Clear() { locks.Forget(); }

private:
    std::string what;
    Engine::Tokens locks;
};

}  // namespace Rivoze::Source::Match3
