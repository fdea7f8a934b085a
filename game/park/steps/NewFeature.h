#pragma once

#include "game/park/HomeStep.h"
#include "game/park/LevelButton.h"
#include "game/park/bins/InventoryBin.h"
#include "game/park/pages/NavBarController.h"

namespace Game {

// What the last level has opened goes to its place at home: its bin, its page's tab, or the way into the
// next level.
class NewFeature : public HomeStep {
public:
    static auto Fields() {
        return Engine::Members<&NewFeature::bins, &NewFeature::bar, &NewFeature::levelButton>();
    }

    // Who is in a hurry has it before it is there.
    static void Receive();

    bool IsDue() const override;
    Engine::Routine Show() override;
    bool LetsPlayerGoOn() const override { return true; }

private:
    Engine::SceneObject& PlaceOf(const std::string& feature) const;

    std::vector<Engine::Handle<InventoryBin>> bins;
    Engine::Handle<NavBarController> bar;
    Engine::Handle<LevelButton> levelButton;
};

}  // namespace Game
