#pragma once

#include <memory>

#include "engine/ui/Button.h"
#include "game/park/section/Attraction.h"
#include "game/ui/PlayerPicture.h"
#include "game/ui/StarRow.h"
#include "rules/Parks.h"

namespace Game {

// A place in a section, with whatever stands on it. Its object lies in the middle of its paved ground.
class Plot : public Engine::Component {
public:
    static auto Fields() {
        using Self = Plot;
        return Engine::Members<&Self::attraction, &Self::whenDamaged, &Self::wreck, &Self::attacker,
                               &Self::attackerPicture, &Self::signs, &Self::whenBuilt, &Self::stars,
                               &Self::button, &Self::bang, &Self::finale, &Self::crash, &Self::price,
                               &Self::dearPrice>();
    }

    // Which of the five drawn stages shows it, whatever its number of stages: the first one begins it, and
    // the last one completes it.
    static int PictureOf(const Rules::SectionItem& item, const Rules::Building& building);

    // As it stands.
    void Show(std::shared_ptr<const SectionLook> section, const Rules::SectionItem& item,
              const Rules::Building& building);
    // The same with a bang: what was there makes room for what was built or repaired.
    void Build(const Rules::SectionItem& item, const Rules::Building& building);

    // Something has struck it.
    void Break(const Rules::SectionItem& item, const Rules::Building& building);
    // Whose work it was, by their picture: see ProfilePictures.h. Nobody's face is there without one.
    void ShowAttacker(const std::string& picture);

    // What the first stage costs. 0 hides it.
    void ShowPrice(int coins, bool isPayable = true);
    // 750, 3K and 2.5K.
    static std::string PriceText(int coins);

    Engine::Button& TapArea() const { return *button; }
    // What tells about it: its stars, or its price.
    Engine::SceneObject& Signs() const { return *signs; }
    // Of what stands there, among the plots.
    Engine::Vec2 Middle() const;

private:
    void Put(const Rules::SectionItem& item, const Rules::Building& building);
    Engine::Routine Grow(Rules::SectionItem item, Rules::Building building);

    Engine::Handle<Attraction> attraction;
    Engine::Handle<Engine::SceneObject> whenDamaged;  // a wrench, and the next two
    Engine::Handle<Engine::SceneObject> wreck;        // cracks and smoke
    Engine::Handle<Engine::SceneObject> attacker;     // a face in its frame
    Engine::Handle<PlayerPicture> attackerPicture;
    Engine::Handle<Engine::SceneObject> signs;      // the stars and the price
    Engine::Handle<Engine::SceneObject> whenBuilt;  // its stars
    Engine::Handle<StarRow> stars;
    Engine::Handle<Engine::SceneObject> price, dearPrice;  // one of them is there
    Engine::Handle<Engine::Button> button;
    // Thrown about while it grows, when it is complete, and when it breaks.
    Engine::Handle<Engine::SceneObject> bang, finale, crash;

    std::shared_ptr<const SectionLook> look;
    Engine::RoutineHandle growth;
};

}  // namespace Game
