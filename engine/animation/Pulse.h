#pragma once

#include "engine/core/Curve.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Lets its object grow and shrink for a moment and come back to its own size, whatever else scales it
// meanwhile: a button that breathes may also pop up.
class Pulse : public Component {
public:
    static auto Fields() { return Members<&Pulse::whenShown, &Pulse::delay>(); }
    static auto Operations() { return Members<&Pulse::Stop>(); }

    // Sizes over seconds, as factors of its own. Another one takes the place of one that is still going on.
    void Play(Curve sizes, float delay = 0);
    // Back to its own size at once.
    void Stop();
    bool IsPlaying() const { return isPlaying; }
    // The size that its object comes back to.
    Vec3 OwnScale() const;

    void WhenEnabled() override;
    void LateInFrame() override;
    void WhenDisabled() override { Stop(); }

private:
    void Scale(float factor);

    // Played each time the object appears, after the delay.
    Curve whenShown;
    float delay = 0;

    Curve sizes;
    double time = 0;
    bool isPlaying = false;
    Vec3 own, shown;
};

}  // namespace Engine
