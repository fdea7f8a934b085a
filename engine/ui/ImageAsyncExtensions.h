#pragma once

#include "engine/async/Task.h"
#include "engine/ui/Image.h"

namespace Engine::ImageAsyncExtensions {

// Brings a picture's opacity to another value over a time of the game. Cancelled, it stays where it is.
Task<> FadeAsync(Handle<Image> image, float time, float targetAlpha, Cancellation cancelled = {});

}  // namespace Engine::ImageAsyncExtensions
