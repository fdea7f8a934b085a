#pragma once

#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Game {

// One of the three prizes: what it pays, and how many of its cards have been found.
class RaidPointsRowController : public Engine::Component {
public:
    static auto Fields() {
        using Self = RaidPointsRowController;
        return Engine::Members<&Self::prizeImage, &Self::prizeValueText, &Self::prizePoints,
                               &Self::glowColor>();
    }

    void Initialize(int prizeValue);
    // One more of its cards is being turned.
    void Collect();
    void ShowWin();

    Engine::Name Picture() const { return prizeImage->GetSprite(); }
    // Of its cards, once it is won.
    Engine::Color GlowColor() const { return glowColor; }

private:
    Engine::Handle<Engine::Image> prizeImage;
    Engine::Handle<Engine::Label> prizeValueText;
    std::vector<Engine::Handle<Engine::SceneObject>> prizePoints;
    Engine::Color glowColor;
    std::size_t collectedCards = 0;
};

}  // namespace Game
