#pragma once

#include <optional>
#include <set>

#include "engine/ui/Label.h"
#include "game/events/LiveEvent.h"
#include "game/ui/GenericTimer.h"

namespace Game {

// A button at home that comes and goes. See EventButtons.
class PassingButton : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&PassingButton::onceAllIsBuilt>(); }

    bool IsDue() const;

protected:
    virtual bool HasReason() const = 0;

private:
    // Whether it stands there only then, or only until then. Otherwise always.
    std::optional<bool> onceAllIsBuilt;
};

// The way to a live event. It tells how long that still goes on, and counts what the player has got there.
class EventButton : public PassingButton {
public:
    static auto Fields() {
        using Self = EventButton;
        return PassingButton::Fields() +
               Engine::Members<&Self::event, &Self::timer, &Self::badge, &Self::count>();
    }

    LiveEvent& Event() const;

    void EveryFrame() override;

protected:
    bool HasReason() const override { return Event().IsOn(); }

private:
    std::string event;  // its feature, a FeatureNames value
    Engine::Handle<GenericTimer> timer;
    Engine::Handle<Engine::SceneObject> badge;
    Engine::Handle<Engine::Label> count;

    Engine::DateTime shownEnd;
    std::optional<std::string> shownCount;
};

// Shows those of the buttons below it that have a reason to be there. It asks for new events when the player
// comes home, and when one has ended there.
class EventButtons : public Engine::Component {
public:
    void FirstFrame() override;
    void EveryFrame() override;

private:
    std::vector<PassingButton*> buttons;
    std::set<const LiveEvent*> on;  // also those that have none
};

}  // namespace Game
