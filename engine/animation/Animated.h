#pragma once

#include <vector>

#include "engine/core/Name.h"
#include "engine/core/Service.h"

namespace Engine {

// What moves by itself in the frame's animation phase, for as long as it has something to play.
class Animated {
public:
    Animated() = default;
    Animated(const Animated&) = delete;
    virtual ~Animated() { StopMoving(); }

    // Moves on by hand; 0 applies the pose of this moment.
    virtual void Advance(float seconds) = 0;

protected:
    void StartMoving();
    void StopMoving();
    // Whether nothing changes until something new begins.
    virtual bool IsAtRest() const = 0;

    // On real time instead of the game's.
    bool unscaled = false;

private:
    friend class Animators;
    bool moves = false;
};

// Something with animations that go by name: an animator's states, a cut-out figure's movements.
class PlaysAnimations : public Animated {
public:
    // Begins one at a moment of it. The pose shows at once.
    virtual void PlayAnimation(Name animation, bool loop, float from = 0) = 0;
};

// All that moves now. What stands still costs nothing.
class Animators : public Service<Animators> {
public:
    void Run();

private:
    friend class Animated;
    void Add(Animated& animated);
    void Remove(Animated& animated);

    std::vector<Animated*> moving;
};

}  // namespace Engine
