#pragma once

namespace Engine {
class Commands;
}

namespace Game {

// Stands in for a played level: the referee hears how it ended and what it brought, and home shows that.
struct Match3ServerSim {
    static void AddTo(Engine::Commands& commands);
};

}  // namespace Game
