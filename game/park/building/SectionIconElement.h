#pragma once

#include <functional>

#include "engine/ui/AnimatedButton.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/motion/FillingBar.h"
#include "localization/LocalizedText.h"
#include "rules/Parks.h"

namespace Game {

enum class SectionIconState { Current, Done, Locked };

// A section on the park map: its landmark, and how far the player is with it.
class SectionIconElement : public Engine::Component {
public:
    static auto Fields() {
        using Self = SectionIconElement;
        return Engine::Members<&Self::picture, &Self::name, Engine::Optional(&Self::progress),
                               Engine::Optional(&Self::progressText), &Self::tick, &Self::lock,
                               Engine::Optional(&Self::buildButton), Engine::Optional(&Self::comingSoon)>();
    }
    static auto Operations() { return Engine::Members<&SectionIconElement::OnClicked>(); }

    void SetupWithSectionData(const Rules::SectionInfo& section);
    // The stages that stand count for the current one.
    void SetState(SectionIconState newState, int stages = 0);
    // The same, for all to see: a tick falls into its place, or the lock goes.
    void Celebrate(SectionIconState newState, int stages = 0);

    // The current one leads into the build menu.
    void WhenBuildPressed(std::function<void()> action) {
        buildButton->onClick.AddListener(std::move(action));
    }
    // Tells why a locked one can't be visited.
    void OnClicked();

private:
    Engine::Handle<Engine::Image> picture;
    Engine::Handle<Vuderaz::Localization::LocalizedText> name;
    Engine::Handle<Engine::SceneObject> tick, lock;
    // Those that only the current section has are missing elsewhere.
    Engine::Handle<Engine::FillingBar> progress;
    Engine::Handle<Engine::Label> progressText;
    Engine::Handle<Engine::AnimatedButton> buildButton;
    Engine::Handle<Engine::SceneObject> comingSoon;

    int allStages = 0;
    SectionIconState state = SectionIconState::Locked;
};

}  // namespace Game
