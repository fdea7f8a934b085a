#pragma once

#include <optional>

#include "engine/scene/SceneObject.h"

namespace Engine {

// Throws the camera about for a moment, and puts it back where it was.
class CameraShake : public Component {
public:
    static auto Fields() {
        return Members<Optional(&CameraShake::cameraTransform), &CameraShake::shakeFrequency>();
    }
    static auto Operations() { return Members<&CameraShake::Stop>(); }

    // Its own object if not given.
    Handle<SceneObject> cameraTransform;
    // How far it is thrown at most, in the world.
    float shakeFrequency = 0.2f;

    void Shake(float duration);
    // Moves it once. It stays there until the next shake, or `Stop`.
    void Shake();
    void Stop();

    void EveryFrame() override;
    void WhenDisabled() override { Stop(); }

private:
    SceneObject& Shaken() const { return cameraTransform ? *cameraTransform : Object(); }

    // Where the camera rests, while it is elsewhere.
    std::optional<Vec3> originPos;
    bool shaking = false;
    float secondsLeft = 0;
};

}  // namespace Engine
