#pragma once

#include <vector>

#include "game/park/bins/InventoryBin.h"

namespace Game {

// Home's bins. They stay away until a new player's first steps are done, and go when all parks stand.
class BinRow : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&BinRow::bins>(); }
    static auto Operations() { return Engine::Members<&BinRow::Show, &BinRow::Hide>(); }

    // All of them fly in, and out over the upper edge.
    void Show() { Fly(true); }
    void Hide() { Fly(false); }
    // Hides those that are open. Locks stay. Promised to other programs.
    void SetBinsState(bool areVisible);

    void WhenCreated() override;

private:
    void ComeOrGo();
    void Fly(bool isIn);

    std::vector<Engine::Handle<InventoryBin>> bins;
    Engine::Vec2 place;
    bool isShown = true;
};

}  // namespace Game
