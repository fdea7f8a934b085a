#pragma once

#include <optional>
#include <set>

#include "engine/ui/Label.h"
#include "game/events/LiveEvent.h"
#include "game/ui/GenericTimer.h"

namespace Game {

// The way to a live event at home. It tells how long that still goes on, and counts what the player has got
// there. See EventButtons.
class EventButton : public Engine::Component {
public:
    static auto Fields() {
        using Self = EventButton;
        return Engine::Members<&Self::event, &Self::timer, &Self::badge, &Self::count,
                               &Self::onceAllIsBuilt>();
    }

    LiveEvent& Event() const;
    bool IsDue() const;

    void EveryFrame() override;

private:
    std::string event;  // its feature, a FeatureNames value
    Engine::Handle<GenericTimer> timer;
    Engine::Handle<Engine::SceneObject> badge;
    Engine::Handle<Engine::Label> count;
    // Whether it stands there only then, or only until then. Otherwise always.
    std::optional<bool> onceAllIsBuilt;

    std::string shownRun;
    std::optional<std::string> shownCount;
};

// Shows those of the buttons below it whose event takes place. It asks for new events when the player comes
// home, and when one has ended there.
class EventButtons : public Engine::Component {
public:
    void FirstFrame() override;
    void EveryFrame() override;

private:
    std::vector<EventButton*> buttons;
    std::set<const LiveEvent*> on;  // also those that have none
};

}  // namespace Game
