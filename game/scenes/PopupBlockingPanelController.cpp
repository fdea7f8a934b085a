/*
 * Fades a dark panel in and out. Both directions share `ongoingFade`, so starting one cancels the
 * other. The image takes hits from the start of a fade-in, and until the very end of a fade-out.
 */
#include "game/scenes/PopupBlockingPanelController.h"

#include "engine/core/Journal.h"
#include "engine/ui/ImageAsyncExtensions.h"

namespace Game {

using Engine::Cancellation;
using Engine::Handle;
using Engine::Task;

void PopupBlockingPanelController::ShowImage(bool shown) {
    if (blockingImage) {
        blockingImage->SetEnabled(shown);
        blockingImage->takesHits = shown;
    }
    if (blockingObject) blockingObject->SetActive(shown);
}

void PopupBlockingPanelController::FadeOutInstantly() {
    if (blockingImage) blockingImage->SetAlpha(0);
    ShowImage(false);
}

void PopupBlockingPanelController::Fade(bool isFadeIn) {
    ongoingFade.Cancel();
    // The cancelled source must be replaced, or the new fade would get a token that is already
    // cancelled.
    ongoingFade = {};
    isFadeIn ? FadeInAsync(this, ongoingFade.Token()) : FadeOutAsync(this, ongoingFade.Token());
}

Task<> PopupBlockingPanelController::FadeInAsync(Handle<PopupBlockingPanelController> self,
                                                 Cancellation token) {
    // Only the animated ways heed this: `FadeOutInstantly` hides the panel even when it is
    // disabled.
    if (self->disabled) co_return;
    self->ShowImage(true);
    const Task<> fade =
        Engine::ImageAsyncExtensions::FadeAsync(self->blockingImage, self->fadeTime, self->opacity, token);
    co_await fade;
}

Task<> PopupBlockingPanelController::FadeOutAsync(Handle<PopupBlockingPanelController> self,
                                                  Cancellation token) {
    if (self->disabled) co_return;
    const Task<> fade =
        Engine::ImageAsyncExtensions::FadeAsync(self->blockingImage, self->fadeTime, 0, token);
    co_await fade;
    // A fade-out that was cut short by `FadeIn` must not go on to hide the panel just shown.
    token.ThrowIfRequested();
    if (self) self->ShowImage(false);
}

int PopupBlockingPanelController::SortingOverride() const {
    return sortingOverrideCanvas ? sortingOverrideCanvas->order : 0;
}

void PopupBlockingPanelController::SetSortingOverride(int sorting) {
    if (!sortingOverrideCanvas) return Engine::LogWarning("No canvas to set override!");
    sortingOverrideCanvas->order = sorting;
}

}  // namespace Game
