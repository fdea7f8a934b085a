#pragma once

#include "game/events/arcade/ArcadeManager.h"
#include "game/scenes/BaseScene.h"

namespace Game {

// What the arcade's button at home does besides what those of all events do: it leads to the machine, and
// looks asleep while there are no tokens for it.
class ArcadeButtonController : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&ArcadeButtonController::outOfTokens>(); }
    static auto Operations() { return Engine::Members<&ArcadeButtonController::OpenArcade>(); }

    void EveryFrame() override {
        const bool isAsleep = ArcadeManager::Instance().Count() == 0;
        if (outOfTokens->IsActiveSelf() != isAsleep) outOfTokens->SetActive(isAsleep);
    }

private:
    void OpenArcade() {
        if (ArcadeManager::Instance().Count() == 0)
            return BaseScene::CurrentScene->OpenDialog("arcade/OutOfTokens");
        ArcadeManager::OpenArcade();
    }

    Engine::Handle<Engine::SceneObject> outOfTokens;
};

}  // namespace Game
