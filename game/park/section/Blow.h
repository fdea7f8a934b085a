#pragma once

#include "engine/animation/Animator.h"

namespace Game {

// A boxing glove on a spring that strikes where its object stands.
class Blow : public Engine::Component {
public:
    static auto Operations() { return Engine::Members<&Blow::Strike>(); }

    // Draws back, and waits for the word.
    void Aim() { Get<Engine::Animator>()->Play("Aims"); }
    // Ends when it strikes: the attraction, or the shield that goes up before it.
    Engine::Routine Fall(bool isBlocked);

private:
    // Called by the animation.
    void Strike() { hasStruck = true; }

    bool hasStruck = false;
};

}  // namespace Game
