/*
 * Plays an animation by swapping the sprite of its object's image: EveryFrame adds up the clock's
 * time and, once the current frame's seconds are over, moves on to the next, or from the last to
 * the first.
 */
#include "liveops/view/GifController.h"

#include <cmath>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/draw/Sprites.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiRect.h"

namespace VUV::Liveops::DynamicRenderer {

void GifController::Setup(std::vector<Frame> newFrames, bool keeps) {
    frames = std::move(newFrames);
    keepsRatio = keeps;
    current = 0;
    shown = 0;
    KeepRatio();
}

// After a slow frame it goes on with the next picture; none is left out.
void GifController::EveryFrame() {
    if (frames.empty()) return;
    shown += Engine::Clock::Current().DeltaSeconds();
    if (shown < frames[current].seconds) return;
    shown = 0;
    current = (current + 1) % frames.size();
    if (auto* const image = Get<Engine::Image>()) image->SetSprite(frames[current].picture);
    KeepRatio();
}

void GifController::KeepRatio() {
    Engine::UiRect* const rect = Engine::UiRect::Of(Object());
    if (!keepsRatio || frames.empty() || rect == nullptr) return;
    const Engine::Vec2 picture = Engine::Sprites::Current().Get(frames[current].picture).size;
    // The width stays and the height follows: on a rect 300 wide, a picture of 200 by 100 gets a
    // height of 150.
    rect->SetHeight(std::trunc(rect->Size().x * picture.y / picture.x));
}

}  // namespace VUV::Liveops::DynamicRenderer
