#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/scenes/Popup.h"
#include "localization/LocalizedText.h"

namespace Game {

// The star trail's next milestone is reached: this is what it brings.
class MilestonePopup : public Popup {
public:
    static auto Fields() {
        using Self = MilestonePopup;
        return Popup::Fields() + Engine::Members<&Self::stars, &Self::picture, &Self::amount, &Self::name,
                                                 &Self::description>();
    }

    void WhenCreated() override;

private:
    Engine::Handle<Engine::Label> stars, amount;
    Engine::Handle<Engine::Image> picture;
    Engine::Handle<Vuderaz::Localization::LocalizedText> name, description;  // of what it raises
};

}  // namespace Game
