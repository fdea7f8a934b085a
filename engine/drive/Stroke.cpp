/*
 * Plays a press, a drag and a release through the input, with a frame between them so that the
 * game sees each one.
 */
#include "engine/drive/Stroke.h"

#include "engine/drive/Commands.h"
#include "engine/ui/Input.h"

namespace Engine {

Task<> Stroke(Vec2 from, Vec2 to) {
    Input& input = Input::Current();
    input.Press(Input::mouse, from);
    co_await FrameOver();
    constexpr float pixelsAFrame = 12;
    // 30 pixels make 3 moves of 10. The added 1 keeps a mere touch from dividing by zero.
    const int frames = static_cast<int>((to - from).Length() / pixelsAFrame) + 1;
    for (int i = 1; i <= frames; ++i) {
        input.Move(Input::mouse, Mix(from, to, static_cast<float>(i) / static_cast<float>(frames)));
        co_await FrameOver();
    }
    input.Release(Input::mouse, to);
    co_await FrameOver();
    co_await FrameOver();
}

}  // namespace Engine
