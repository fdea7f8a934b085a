/*
 * Draws one attraction from the section's look, as chosen by the slot, stage and state that Show
 * stores. Draw first asks Paper for the square or rectangle to fill, then draws a single picture
 * for an early stage, or the parts of a complete one. The movement of parts isn't stored: PlaceOf
 * derives it from the clock at each drawing, so parts with the same period keep in step.
 */
#include "game/park/section/Attraction.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"

namespace Game {

namespace {

using Move = AttractionLook::Move;

Engine::Ink InkFor(Attraction::State state) {
    switch (state) {
        case Attraction::State::Planned: return {{1, 1, 1, 0.5f}, false, 1};
        case Attraction::State::Damaged: return {{0.78f, 0.74f, 0.8f}, false, 0.55f};
        default: return {};
    }
}

// Turned about a point, counter-clockwise.
Engine::Placement Turned(float degrees, Engine::Vec2 about) {
    const float angle = degrees * Engine::pi / 180, cosine = std::cos(angle), sine = std::sin(angle);
    Engine::Placement turned{{cosine, sine, 0}, {-sine, cosine, 0}, {0, 0, 1}, {}};
    // Keeps the point `about` where it is: turning moves it to Direction(about), and this origin
    // adds back exactly the difference.
    turned.origin = Engine::Vec3(about) - turned.Direction(Engine::Vec3(about));
    return turned;
}

// Where a part is now, from where it was drawn. Lengths are those of the object, `unit` is one of the
// drawing.
Engine::Placement PlaceOf(const AttractionLook::Part& part, Engine::Rect area, float unit) {
    // In doubles, so that it still runs smoothly after a day.
    const double rounds = Engine::Clock::Current().ScaledSeconds() / part.seconds;
    // At 7.25 rounds this leaves 0.25, for which Turn gives -90 degrees, a quarter turn clockwise.
    // The whole rounds are taken off before the narrowing to float, which would cost precision.
    const auto round = static_cast<float>(rounds - std::floor(rounds));
    // The drawing counts y downwards from its top edge, the object upwards, hence the subtraction.
    const Engine::Vec2 point{area.x + part.point.x * unit, area.Top() - part.point.y * unit};
    switch (part.move) {
        case Move::Turn: return Turned(-360 * round, point);
        case Move::Swing: return Turned(-part.degrees * std::sin(2 * Engine::pi * round), point);
        case Move::Bob: {
            // Runs from 0 to one unit at half a round and back, without a jump between rounds. For
            // this move `point` is the distance to travel, not a centre.
            const float way = (1 - std::cos(2 * Engine::pi * round)) / 2 * unit;
            return {.origin = {part.point.x * way, -part.point.y * way, 0}};
        }
        default: return {};
    }
}

}  // namespace

void Attraction::Show(std::shared_ptr<const SectionLook> newSection, int newSlot, int newStage,
                      State newState) {
    section = std::move(newSection);
    slot = static_cast<std::size_t>(newSlot);
    stage = newStage;
    state = newState;
}

Engine::Rect Attraction::Paper(const AttractionLook& look) const {
    const Engine::Rect area = GetRect().LocalRect();
    if (!isCloseUp) return area;
    // What is drawn on it, in shares.
    Engine::Vec2 from{1, 1}, to;
    // Widens the bounds to hold this picture's visible part. They start inside out, so the first
    // picture sets them.
    const auto include = [&](Engine::Name picture) {
        const Engine::Sprite& sprite = Engine::Sprites::Current().Get(picture);
        from = {std::min(from.x, sprite.trimmed.x / sprite.size.x),
                std::min(from.y, sprite.trimmed.y / sprite.size.y)};
        to = {std::max(to.x, sprite.trimmed.Right() / sprite.size.x),
              std::max(to.y, sprite.trimmed.Top() / sprite.size.y)};
    };
    if (stage < lastStage) {
        include(look.stages.at(static_cast<std::size_t>(stage - 1)));
    } else {
        for (const AttractionLook::Part& part : look.complete) include(part.picture);
    }
    // If the drawing covers 0.25 to 0.75 both ways and the area is 100 by 100 from 0, size is 200
    // and the corner lies at -50. The visible part then runs from 0 to 100, while the empty
    // margins lie outside the area.
    const float size = std::min(area.width / (to.x - from.x), area.height / (to.y - from.y));
    const Engine::Vec2 corner = area.Center() - (from + to) * (size / 2);
    return {corner.x, corner.y, size, size};
}

void Attraction::Draw(const Engine::Brush& brush) const {
    // Nothing is drawn before Show has given a section. A negative slot became a huge one in the
    // cast, and ends here too.
    if (!section || slot >= section->Attractions().size()) return;
    const AttractionLook& look = section->Attractions()[slot];
    const Engine::Rect area = Paper(look);
    Engine::Ink ink = InkFor(state);
    ink.color.a *= brush.opacity;
    const Engine::Placement& place = Object().WorldPlacement();
    const auto draw = [&](Engine::Name picture, const Engine::Placement& at) {
        brush.list.AddPicture(at, area, Engine::Sprites::Current().Get(picture), ink);
    };
    // Stage 1 is at index 0. The last stage has no single picture here and is put together from
    // its parts.
    if (stage < lastStage) return draw(look.stages.at(static_cast<std::size_t>(stage - 1)), place);
    const bool isAlive = state == State::Standing;
    // The part's own move is applied first, in the object's space, and then the object's place.
    // Planned and damaged ones keep still.
    for (const AttractionLook::Part& part : look.complete)
        draw(part.picture, isAlive ? place * PlaceOf(part, area, area.width / AttractionLook::size) : place);
}

}  // namespace Game
