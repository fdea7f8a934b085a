/*
 * Declares a panel that holds what it shows as handles set in data and runs its fades as
 * coroutines. `FadeIn` and `FadeOut` start a fade and return without waiting for it.
 */
#pragma once

#include "engine/async/Task.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace Game {

// The dark panel behind a dialog: it dims what lies below and keeps fingers off it.
class PopupBlockingPanelController : public Engine::Component {
public:
    static auto Fields() {
        using Self = PopupBlockingPanelController;
        return Engine::Members<&Self::blockingObject, &Self::blockingImage,
                               Engine::Optional(&Self::sortingOverrideCanvas), &Self::fadeTime,
                               &Self::opacity, &Self::disabled>();
    }

    // A new fade ends the one before where it is.
    void FadeIn() { Fade(true); }
    void FadeOut() { Fade(false); }
    void FadeOutInstantly();

    int SortingOverride() const;
    void SetSortingOverride(int sorting);

    // Begins hidden and clear, whatever alpha the data gave it.
    void WhenCreated() override { FadeOutInstantly(); }
    void WhenDestroyed() override { ongoingFade.Cancel(); }

private:
    void Fade(bool isFadeIn);
    static Engine::Task<> FadeInAsync(Engine::Handle<PopupBlockingPanelController> self,
                                      Engine::Cancellation token);
    // Static with a handle, so that it can find out after the wait that the panel has gone.
    static Engine::Task<> FadeOutAsync(Engine::Handle<PopupBlockingPanelController> self,
                                       Engine::Cancellation token);
    void ShowImage(bool shown);

    Engine::Handle<Engine::SceneObject> blockingObject;
    Engine::Handle<Engine::Image> blockingImage;
    // Optional: without it the override reads as 0 and setting it logs a warning.
    Engine::Handle<Engine::Canvas> sortingOverrideCanvas;
    float fadeTime = 0.2f;
    // The alpha that a fade-in aims for; a fade-out goes to 0.
    float opacity = 0.86f;
    bool disabled = false;
    Engine::CancellationSource ongoingFade;
};

}  // namespace Game
