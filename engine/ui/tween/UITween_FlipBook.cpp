#include "engine/ui/tween/UITween_FlipBook.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/ui/Image.h"

namespace Dired::VFX::UITWeen {

using Engine::MinMaxCurve;

void UITween_FlipBook::FirstFrame() {
    if (playOnAwake) Play();
}

void UITween_FlipBook::Play() {
    onStart();
    Start(Run());
}

void UITween_FlipBook::Stop() {
    StopRoutines();
    isPlaying = false;
    time = 0;
}

Engine::Routine UITween_FlipBook::Run() {
    time = 0;
    while (time <= duration) {
        time += Engine::Clock::Current().DeltaSeconds();
        if (time > duration && loop) {
            onLoop();
            time = 0;
        }
        isPlaying = true;
        mode == SheetMode::WholeSheet ? ExecuteWholeSheet() : ExecuteSingleRow();
        co_await Engine::EndOfFrame();
    }
    isPlaying = false;
    time = 0;
    onFinish();
}

void UITween_FlipBook::ExecuteWholeSheet() {
    const int columns = std::max(static_cast<int>(tiles.x), 1);
    const int frame = startFrame + static_cast<int>(frameOverTime.At(time / duration) * tiles.x * tiles.y);
    ShowTile(frame % columns, frame / columns);
}

void UITween_FlipBook::ExecuteSingleRow() {
    Engine::Random& random = Engine::Randoms::Current().decoration;
    float row = startRow.maxConstant;
    if (randomRow) {
        row = random.Float(0, tiles.y);
    } else if (startRow.mode != MinMaxCurve::Mode::Constant) {
        row = random.Float(startRow.minConstant, startRow.maxConstant);
    }
    const int columns = std::max(static_cast<int>(tiles.x), 1);
    const int column = startFrame + static_cast<int>(frameOverTime.At(time / duration) * tiles.x);
    ShowTile(column % columns, static_cast<int>(row) + column / columns);
}

void UITween_FlipBook::ShowTile(int column, int row) {
    Engine::Image* image = Get<Engine::Image>();
    if (!image) return;
    const float width = 1 / tiles.x, height = 1 / tiles.y;
    image->window = {static_cast<float>(column) * width, 1 - static_cast<float>(row + 1) * height, width,
                     height};
}

}  // namespace Dired::VFX::UITWeen
