#pragma once

#include <memory>

#include "engine/ui/UiPart.h"
#include "game/park/section/SectionLook.h"

namespace Game {

// The picture of an attraction, which fills its rectangle as its drawing fills the paper. A complete one is
// alive: its parts move as long as it is looked at.
class Attraction : public Engine::UiPart {
public:
    static auto Fields() { return Engine::Members<&Attraction::isCloseUp>(); }

    enum class State {
        Planned,  // what will stand there first, in grey
        Standing,
        Damaged,
    };
    // Stages count from 1 to 5.
    void Show(std::shared_ptr<const SectionLook> section, int slot, int stage, State state = State::Standing);

    static constexpr int lastStage = 5;

    void Draw(const Engine::Brush& brush) const override;

private:
    // Where the paper lies.
    Engine::Rect Paper(const AttractionLook& look) const;

    // Shows it as large as there is room, whatever its stage.
    bool isCloseUp = false;
    std::shared_ptr<const SectionLook> section;
    std::size_t slot = 0;
    int stage = 1;
    State state = State::Planned;
};

}  // namespace Game
