#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Name.h"
#include "engine/data/Members.h"
#include "engine/draw/Sprites.h"

namespace Game {

// The pictures of an attraction, from the first stage to the last.
struct AttractionLook {
    static auto Fields() { return Engine::Members<&AttractionLook::stages, &AttractionLook::complete>(); }

    enum class Move {
        None,
        Turn,   // round a point, clockwise
        Swing,  // about a point, to both sides
        Bob,    // by so much, and back
    };
    // One layer of a complete attraction.
    struct Part {
        static auto Fields() {
            return Engine::Members<&Part::picture, &Part::move, &Part::point, &Part::degrees,
                                   &Part::seconds>();
        }
        Engine::Name picture;
        Move move = Move::None;
        Engine::Vec2 point;  // in the drawing, where y goes down
        float degrees = 0;
        float seconds = 1;  // once there and back
    };

    // All drawings are squares of this size, in which the attraction stands on this point.
    static constexpr float size = 512;
    static constexpr Engine::Vec2 foot{256, 452};

    std::vector<Engine::Name> stages;
    std::vector<Part> complete;
};

// How a section looks. Its pictures are in memory as long as somebody holds this.
class SectionLook {
public:
    // By the section's name in its park's file. The first park stands in for what can't be read, which is
    // told.
    static std::shared_ptr<const SectionLook> Load(const std::string& section);

    Engine::Name Ground() const { return ground; }
    // Back to front.
    const std::vector<AttractionLook>& Attractions() const { return attractions; }
    // An attraction will soon be seen at this stage, whose pictures lie on one page.
    void Expect(int slot, int stage) const;

private:
    Engine::Name ground;
    std::vector<AttractionLook> attractions;
    std::shared_ptr<const Engine::Sprites::Bundle> pictures;
};

}  // namespace Game
