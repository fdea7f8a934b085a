#pragma once

#include "engine/ui/motion/RollingNumber.h"

namespace Game {

// The points of a round, beside what else a win has brought. It is there only after a round.
class TournamentAward : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&TournamentAward::amount>(); }

    void WhenCreated() override;
    void FirstFrame() override;

private:
    Engine::Handle<Engine::RollingNumber> amount;
};

}  // namespace Game
