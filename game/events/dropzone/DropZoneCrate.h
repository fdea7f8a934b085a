#pragma once

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/events/PrizeBalloon.h"
#include "game/events/WaitingPrizes.h"

namespace Game {

// One of the crates of a streak, and how many wins it takes. A tap tells what it holds.
class DropZoneCrate : public Engine::Component {
public:
    static auto Fields() {
        using Self = DropZoneCrate;
        return Engine::Members<&Self::picture, &Self::look, &Self::tick, &Self::light, &Self::badge,
                               &Self::number>();
    }

    static auto Operations() { return Engine::Members<&DropZoneCrate::ShowContents>(); }

    void Setup(Engine::Name newPicture, const WaitingPrizes::Milestone& wanted) {
        wins = wanted.total;
        contents = wanted.prize;
        picture->SetSprite(newPicture);
        number->SetText(std::to_string(wins));
    }
    // One that is still far away looks pale.
    void Show(int streak, bool isNext) {
        const bool isReached = streak >= wins;
        tick->SetActive(isReached);
        light->SetActive(isNext);
        look->alpha = isReached || isNext ? 1 : 0.5f;
        badge->SetSprite(isReached ? "ui/badge-green" : "ui/badge-blue");
    }
    int Wins() const { return wins; }
    void ShowContents() { ShowContentsAbove(picture->Object()); }
    void ShowContentsAbove(const Engine::SceneObject& shown) const { PrizeBalloon::Show(contents, shown); }

private:
    Engine::Handle<Engine::Image> picture, badge;
    Engine::Handle<Engine::CanvasGroup> look;
    Engine::Handle<Engine::SceneObject> tick, light;
    Engine::Handle<Engine::Label> number;
    int wins = 0;
    protos::PlayerAwards contents;
};

}  // namespace Game
