/*
 * Walks from an object up through its parents; one enabled group that isn't interactable locks
 * everything below it.
 */
#include "engine/ui/CanvasGroup.h"

namespace Engine {

bool CanvasGroup::AllInteractable(const SceneObject& object) {
    for (const SceneObject* at = &object; at; at = at->Parent()) {
        const CanvasGroup* group = at->Get<CanvasGroup>();
        if (group && group->IsEnabled() && !group->interactable) return false;
    }
    return true;
}

}  // namespace Engine
