/*
 * Fades an image frame by frame along the scaled game clock, mixing from the alpha it had at the
 * start.
 */
#include "engine/ui/ImageAsyncExtensions.h"

#include <cmath>
#include <stdexcept>

#include "engine/async/Waits.h"
#include "engine/core/Clock.h"

namespace Engine::ImageAsyncExtensions {

Task<> FadeAsync(Handle<Image> image, float time, float targetAlpha, Cancellation cancelled) {
    if (time < 0) throw std::invalid_argument("Time must not be negative!");
    const Clock& clock = Clock::Current();
    const nanoseconds start = clock.Scaled(), length = std::chrono::microseconds(std::llround(time * 1e6));
    const float startAlpha = image ? image->GetColor().a : 0;
    while (clock.Scaled() < start + length) {
        cancelled.ThrowIfRequested();
        if (!image) co_return;
        const float share = std::chrono::duration<float>(clock.Scaled() - start).count() / time;
        image->SetAlpha(Mix(startAlpha, targetAlpha, Clamp01(share)));
        co_await NextFrame();
    }
    // The last share in the loop falls short of 1, so the exact target is set here. A time of 0
    // skips the loop, and with it the division by time.
    if (image) image->SetAlpha(targetAlpha);
}

}  // namespace Engine::ImageAsyncExtensions
