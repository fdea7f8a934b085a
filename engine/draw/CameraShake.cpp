#include "engine/draw/CameraShake.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"

namespace Engine {

void CameraShake::Shake(float duration) {
    Stop();
    originPos = Shaken().Position();
    shaking = true;
    secondsLeft = duration;
}

void CameraShake::Shake() {
    if (!originPos) originPos = Shaken().Position();
    Random& random = Randoms::Current().decoration;
    Vec3 way;
    // Any point of a ball is as likely as any other: those of the cube around it that lie outside are drawn
    // anew.
    do {
        way = {random.Float(-1, 1), random.Float(-1, 1), random.Float(-1, 1)};
    } while (way.Length() > 1);
    Shaken().SetPosition(*originPos + way * shakeFrequency);
}

void CameraShake::Stop() {
    if (originPos) Shaken().SetPosition(*originPos);
    originPos.reset();
    shaking = false;
}

void CameraShake::EveryFrame() {
    if (!shaking) return;
    if (secondsLeft <= 0) return Stop();
    Shake();
    secondsLeft -= Clock::Current().DeltaSeconds();
}

}  // namespace Engine
