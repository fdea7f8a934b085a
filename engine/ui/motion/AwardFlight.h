#pragma once

#include <functional>

#include "engine/core/Name.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Image.h"

namespace Engine {

// Something won that flies to where it is counted: it pops up, rests, bends sideways on its way and shrinks,
// and the meter takes it in with sparkles. Its looks are the template "kit/AwardFlight".
//
//     AwardFlight::Launch("ui/coin", chest.Position(), coinMeter, 5, [this](int landed) {
//         if (landed == 1) coins.Show(player.coins);
//     });
class AwardFlight : public Component {
public:
    static auto Fields() { return Members<&AwardFlight::picture, &AwardFlight::sparkles>(); }

    // Sends off as many as wanted, one after the other, from a place in the world. They lie above all that
    // the meter's canvas shows by then. `whenLanded` gets how many are there; it comes for each of them, also
    // when the meter has gone meanwhile, but not after a change of scenes.
    static void Launch(Name picture, Vec3 from, SceneObject& meter, int count = 1,
                       std::function<void(int landed)> whenLanded = {});

private:
    struct Goal {
        Handle<SceneObject> meter;
        Vec3 place;
        std::function<void()> whenThere;
    };
    Routine Fly(Goal goal, float delay);
    void Land(const Goal& goal);

    Handle<Image> picture;
    // Where it lands.
    Template<ParticleSystem> sparkles;
};

}  // namespace Engine
