#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/events/season/SeasonGift.h"

namespace Game {

// Names a milestone. The first is the season's greeting, and has a star for a number.
class SeasonBadge : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&SeasonBadge::number, &SeasonBadge::star>(); }

    void Show(int milestone, bool isReached) {
        Get<Engine::Image>()->SetSprite(milestone == 0 ? "ui/round-purple"
                                        : isReached    ? "ui/round-gold"
                                                       : "ui/round-blue");
        number->SetText(milestone > 0 ? std::to_string(milestone) : "");
        star->SetActive(milestone == 0);
    }

private:
    Engine::Handle<Engine::Label> number;
    Engine::Handle<Engine::SceneObject> star;
};

// A milestone of the season, between its two gifts.
class SeasonMilestone : public Engine::Component {
public:
    static auto Fields() {
        using Self = SeasonMilestone;
        return Engine::Members<&Self::badge, &Self::free, &Self::pass>();
    }

    void Setup(int newMilestone) {
        milestone = newMilestone;
        free->Setup(milestone, SeasonPass::Lane::Free);
        pass->Setup(milestone, SeasonPass::Lane::Pass);
    }
    void Show(bool isReached) {
        badge->Show(milestone, isReached);
        free->Show(isReached);
        pass->Show(isReached);
    }
    Engine::SceneObject& Badge() const { return badge->Object(); }

private:
    Engine::Handle<SeasonBadge> badge;
    Engine::Handle<SeasonGift> free, pass;
    int milestone = 0;
};

}  // namespace Game
