#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "localization/LocalizedText.h"
#include "rules/StarProgressionTrail.h"

namespace Game {

// Something that the star trail makes better: the level that it has, and the stars that bring the next one.
class TrailCard : public Engine::Component {
public:
    static auto Fields() {
        using Self = TrailCard;
        return Engine::Members<&Self::icon, &Self::name, &Self::description, &Self::level, &Self::next,
                               &Self::stars>();
    }

    void Show(const Rules::Card& card);

private:
    Engine::Handle<Engine::Image> icon;
    Engine::Handle<Vuderaz::Localization::LocalizedText> name, description, level;
    Engine::Handle<Engine::SceneObject> next;
    Engine::Handle<Engine::Label> stars;
};

}  // namespace Game
