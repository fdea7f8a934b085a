#include "game/park/gains/GainTarget.h"

#include <algorithm>

#include "engine/scene/World.h"

namespace Game {

std::vector<GainTarget*> GainTarget::All() {
    std::vector<GainTarget*> all;
    Engine::World::Current().VisitActive([&](const Engine::SceneObject& object) {
        if (GainTarget* target = object.Get<GainTarget>()) all.push_back(target);
        return true;
    });
    return all;
}

GainTarget* GainTarget::For(std::string_view kind) {
    const std::vector<GainTarget*> all = All();
    const auto takesIt = [&](const GainTarget* target) {
        return std::ranges::count(target->takes, kind) > 0;
    };
    const auto found = std::ranges::find_if(all, takesIt);
    return found == all.end() ? nullptr : *found;
}

}  // namespace Game
