#pragma once

#include "engine/async/Task.h"
#include "game/scenes/BaseScene.h"

namespace Game {

// The first screen. Its one button leads home, and a new player straight into the first level.
class TitleScene : public BaseScene {
public:
    static auto Fields() { return BaseScene::Fields(); }
    static auto Operations() {
        return BaseScene::Operations() + Engine::Members<&TitleScene::StartPlaying>();
    }

    void StartPlaying();

private:
    Engine::Task<> EnterPark();

    bool hasEntered = false;
};

}  // namespace Game
