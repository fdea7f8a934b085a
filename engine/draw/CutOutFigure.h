#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/animation/Animated.h"
#include "engine/core/Event.h"
#include "engine/draw/Figure.h"
#include "engine/draw/Stage.h"
#include "engine/scene/Looks.h"

namespace Engine {

// A figure of moving parts that stands on its object's place and makes gestures. Each begins wherever the
// last one left the parts. It blinks by itself, and its mouth can move to a text while it does something
// else.
class CutOutFigure : public Drawable, public HasColor, public PlaysAnimations {
public:
    static auto Fields() {
        return Drawable::Fields() +
               Members<&CutOutFigure::figure, &CutOutFigure::gesture, &CutOutFigure::height,
                       &CutOutFigure::color, &CutOutFigure::unscaled>();
    }
    static auto Operations() { return Members<&CutOutFigure::Gesture, &CutOutFigure::SetTalking>(); }

    // One of the figure's gestures, or a name that stands for some of them. Others change nothing.
    void Gesture(const std::string& name);
    // "" when it is out of sight.
    Name CurrentGesture() const { return current ? playing : Name(); }
    void SetTalking(bool talks) { isTalking = talks; }

    // Raised with a gesture's name when its last round is over.
    Event<Name> gestureEnded;

    // Of the whole drawing, in units of its object's own space.
    float height = 6.4f;
    Color color;

    Color GetColor() const override { return color; }
    void SetColor(Color newColor) override { color = newColor; }

    void PlayAnimation(Name animation, bool loop, float from) override;
    void Advance(float seconds) override;
    void Draw(DrawList& list) const override;
    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    bool IsAtRest() const override { return !current; }
    void Begin(Name name);
    // Takes the parts as they are now for the beginning of what follows.
    void KeepPoses();
    void EndRound();

    Figure::Pose PoseOf(std::size_t part) const;
    Name LookOf(std::size_t part) const;
    Figure::Face FaceNow() const;
    Figure::Pose PoseWithFace(std::size_t part, const Figure::Face& face) const;
    Name SpriteOf(std::size_t part, const Figure::Face& face) const;

    std::string figure;
    Name gesture = "Idle";  // how it begins

    std::shared_ptr<const Figure> data;
    const Figure::Gesture* current = nullptr;
    Name playing;
    std::vector<Name> following;
    float time = 0;
    int round = 0;
    std::vector<Figure::Pose> before;
    std::vector<Name> looksBefore;

    bool isTalking = false;
    // Since it came into play, and when it blinks next.
    double awake = 0, nextBlink = 2;
};

}  // namespace Engine
