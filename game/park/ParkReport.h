#pragma once

namespace Game {

class Park;

// What analytics hear of building.
struct ParkReport {
    // Once it is booked. A repair has cost something, a new stage is told by what is complete now.
    static void Built(const Park& park, int item, int repairCost);
};

}  // namespace Game
