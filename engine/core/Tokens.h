#pragma once

#include <memory>

namespace Engine {

// Stands for something that is under way. It ends when the last copy does: with a scope, a routine that is
// stopped, a callback that is dropped. So nobody has to remember to say that it has ended.
using Token = std::shared_ptr<const void>;

// Knows whether anybody is still at something. Whoever begins takes a token:
//
//     const auto exploding = explosions.Take();
class Tokens {
public:
    [[nodiscard]] Token Take() const { return mark; }
    bool AnyOut() const { return mark.use_count() > 1; }
    // Those still out count no more.
    void Forget() { mark = std::make_shared<const char>(); }

private:
    Token mark = std::make_shared<const char>();
};

}  // namespace Engine
