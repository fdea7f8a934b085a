#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/events/WaitingPrizes.h"

namespace Game {

// An island of the treasure hunt, what lies there, and how far away it is. A tap on the treasure tells what
// it holds.
class TreasureIsland : public Engine::Component {
public:
    static auto Fields() {
        using Self = TreasureIsland;
        return Engine::Members<&Self::treasure, &Self::badge, &Self::number, &Self::tick, &Self::light>();
    }

    static auto Operations() { return Engine::Members<&TreasureIsland::ShowContents>(); }

    void Setup(const WaitingPrizes::Milestone& island);
    void Show(int total, bool isNext);

    Engine::Name Treasure() const { return closed; }
    void ShowContents() { ShowContentsAbove(treasure->Object()); }
    void ShowContentsAbove(const Engine::SceneObject& picture) const;

private:
    Engine::Handle<Engine::Image> treasure, badge;
    Engine::Handle<Engine::Label> number;
    Engine::Handle<Engine::SceneObject> tick, light;
    int wanted = 0;
    Engine::Name closed, open;  // a chest stays behind, empty
    protos::PlayerAwards contents;
};

}  // namespace Game
