#pragma once

#include "engine/core/Curve.h"
#include "engine/scene/DataEvent.h"

namespace Dired::VFX::UITWeen {

// Plays the tiles of a sheet on its element's image: all of them, or those of one row.
// Promised to other programs.
class UITween_FlipBook : public Engine::Component {
public:
    enum class SheetMode { WholeSheet, SingleRow };

    static auto Fields() {
        using Self = UITween_FlipBook;
        return Engine::Members<&Self::playOnAwake, &Self::tiles, &Self::mode, &Self::randomRow,
                               &Self::startRow, &Self::duration, &Self::frameOverTime, &Self::startFrame,
                               &Self::loop, &Self::onStart, &Self::onFinish, &Self::onLoop>();
    }
    static auto Operations() { return Engine::Members<&UITween_FlipBook::Play, &UITween_FlipBook::Stop>(); }

    bool playOnAwake = false;
    Engine::Vec2 tiles{1, 1};  // columns and rows
    SheetMode mode = SheetMode::WholeSheet;
    // For a single row: any, anew in each frame, or the one given. Between two it is drawn anew, too.
    bool randomRow = true;
    Engine::MinMaxCurve startRow;
    float duration = 1;
    // How far through the sheet or the row, by the share of the duration.
    Engine::MinMaxCurve frameOverTime{Engine::Curve::Straight({{0, 0}, {1, 1}})};
    int startFrame = 0;
    bool loop = false;
    Engine::DataEvent onStart, onFinish, onLoop;

    // Played twice, it runs twice as fast.
    void Play();
    void Stop();
    bool IsPlaying() const { return isPlaying; }

    void FirstFrame() override;

private:
    Engine::Routine Run();
    void ExecuteWholeSheet();
    void ExecuteSingleRow();
    // Counted from the upper left.
    void ShowTile(int column, int row);

    float time = 0;
    bool isPlaying = false;
};

}  // namespace Dired::VFX::UITWeen
