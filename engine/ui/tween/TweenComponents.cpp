/*
 * Makes the tween types known to the engine. Components and timeline tracks have registries of
 * their own, so the track is added apart from the rest. UITween_ActionClipObject has no include
 * here because it comes with the header of the track, whose element it marks.
 */
#include "engine/ui/tween/TweenComponents.h"

#include "engine/scene/Templates.h"
#include "engine/ui/tween/UITween_ActionPlayer.h"
#include "engine/ui/tween/UITween_ActionTrack.h"
#include "engine/ui/tween/UITween_Add_Currency.h"
#include "engine/ui/tween/UITween_Button.h"
#include "engine/ui/tween/UITween_EventHandler.h"
#include "engine/ui/tween/UITween_FlipBook.h"
#include "engine/ui/tween/UITween_OnEvent.h"
#include "engine/ui/tween/UITween_PointerHandler.h"

namespace Dired::VFX::UITWeen {

void RegisterTweenComponents(Engine::ComponentTypes& types, Engine::TimelineTracks& tracks) {
    types.AddAll<UITween_ActionPlayer, UITween_Button, UITween_OnEvent, UITween_PointerHandler,
                 UITween_EventHandler, UITween_ActionClipObject, UITween_Add_Currency, UITween_FlipBook>();
    tracks.Add<UITween_ActionTrack>();
}

}  // namespace Dired::VFX::UITWeen
