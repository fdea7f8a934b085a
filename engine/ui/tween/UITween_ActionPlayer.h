#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/ui/tween/UITween_ActionExecution.h"

namespace Dired::VFX::UITWeen {

// Plays actions on its element: all together, by name, or by their place in the list.
// Promised to other programs.
class UITween_ActionPlayer : public Engine::Component {
public:
    static auto Fields() { return Members<&UITween_ActionPlayer::actions>(); }
    static auto Operations() {
        using Self = UITween_ActionPlayer;
        return Members<&Self::PlayActions, &Self::PlayActionByName, &Self::PlayActionByID, &Self::StopActions,
                       &Self::StopActionByName, &Self::StopActionByID>();
    }

    std::vector<UITween_Action> actions;

    void PlayActions();
    void PlayActionByName(const std::string& name);
    void PlayActionByID(std::int32_t id) { Play(actions.at(static_cast<std::size_t>(id))); }
    void StopActions();
    void StopActionByName(const std::string& name);
    void StopActionByID(std::int32_t id) { actions.at(static_cast<std::size_t>(id)).Stop(); }

    void WhenCreated() override;
    // After all else has moved, so that effects override it.
    void LateInFrame() override;

private:
    void Play(UITween_Action& action);

    // Only once the element was shown does it have a place to rest.
    std::optional<UITween_ActionExecution> execution;
};

}  // namespace Dired::VFX::UITWeen
