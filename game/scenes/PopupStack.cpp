/*
 * Keeps a scene's open dialogs in order and dims the scene behind them. `OpenPopup` gets an
 * instance, opens it and pushes it; `Push` listens to its `onGone`, through which a dialog that
 * closes by itself leaves the stack. `CleanupPopupOnClose` undoes both the listening and the claim
 * on the background panel, which is faded in for the first dialog that needs it and out after the
 * last.
 */
#include "game/scenes/PopupStack.h"

#include <algorithm>

#include "engine/core/Journal.h"
#include "engine/ui/AnimatedButton.h"

namespace Game {

using Engine::SceneObject;

PopupStack::PopupStack(SceneObject& popupCanvas, Setup popupInstanceSetup,
                       const Engine::Template<PopupBlockingPanelController>& blockingBackgroundPanelPrefab)
    : popupCanvas(popupCanvas),
      setupPopupInstance(std::move(popupInstanceSetup)) {
    if (blockingBackgroundPanelPrefab) backgroundPanel = blockingBackgroundPanelPrefab.Make(&popupCanvas);
}

Popup& PopupStack::GetPopupInstance(const Engine::Template<Popup>& popup) {
    const bool isKept = popup->CloseBehavior() != PopupCloseBehavior::Destroy;
    // A kept dialog is looked up by its template's name before a new one is made.
    if (isKept && popupInstances[popup.Name()]) return *popupInstances[popup.Name()];
    // The original knows its scene too, so that a copy has it from its creation on.
    setupPopupInstance(*popup);
    Popup& instance = popup.Make(popupCanvas.Get());
    if (isKept) popupInstances[popup.Name()] = instance;
    return instance;
}

Popup* PopupStack::OpenPopup(const Engine::Template<Popup>& popup, const Setup& onOpened) {
    const bool isSceneLeaving = !popupCanvas || !popupCanvas->IsActive();
    if (isSceneLeaving || !popup->CanOpen()) return nullptr;
    Popup& instance = GetPopupInstance(popup);
    Engine::Breadcrumb("OpenPopup:" + instance.Object().Name());
    // Asked before `Push`, so a new dialog doesn't count itself: with one open and one closing,
    // the level is 1.
    instance.Open(StackLevel());
    setupPopupInstance(instance);
    if (onOpened) onOpened(instance);
    // It may have closed itself again by now.
    if (!instance.IsOpen()) return &instance;
    Push(instance);
    if (instance.RequiresBackgroundPanelBlock()) {
        // Asked before this dialog joins the list, so that it can't count itself.
        if (NoPopupsThatRequireBlockingPanelOpen()) FadeInBlockingPanel();
        if (std::ranges::find(popupsRequiringBlocking, &instance) == popupsRequiringBlocking.end()) {
            popupsRequiringBlocking.push_back(&instance);
        }
    }
    return &instance;
}

bool PopupStack::AnyPopupOpenOrComing() const {
    return AnyPopupOpen() || Engine::AnimatedButton::IsAnyPressed();
}

int PopupStack::StackLevel() const {
    return static_cast<int>(
        std::ranges::count_if(currentPopups, [](Popup* popup) { return !popup->IsClosing(); }));
}

// Takes a dialog made elsewhere. It counts in `StackLevel` but puts in no claim on the background
// panel.
void PopupStack::PushLegacyPopup(Popup& popup) {
    popup.Open(StackLevel());
    if (popup.IsOpen()) Push(popup);
}

void PopupStack::Push(Popup& popup) {
    if (std::ranges::find(currentPopups, &popup) != currentPopups.end()) return;
    currentPopups.push_back(&popup);
    closings[&popup] = popup.onGone.Subscribe([this, &popup](Popup&) { OnPopupClosed(popup); });
}

void PopupStack::OnPopupClosed(Popup& popup) {
    Engine::Breadcrumb("ClosePopup");
    // Must be read before the erase, after which the one below is last.
    const bool wasTopmost = !currentPopups.empty() && currentPopups.back() == &popup;
    std::erase(currentPopups, &popup);
    CleanupPopupOnClose(popup);
    if (wasTopmost && !currentPopups.empty()) currentPopups.back()->onUncovered();
}

void PopupStack::CloseTopPopup() {
    if (currentPopups.empty()) return Engine::LogWarning("CloseCurrentPopup(): currentPopups empty");
    Engine::Breadcrumb("CloseTopPopup");
    Popup& popup = *currentPopups.back();
    // Off the stack at once, so that the next call reaches the one below while this one may still
    // animate.
    currentPopups.pop_back();
    popup.Close();
    CleanupPopupOnClose(popup);
}

void PopupStack::CloseAll() {
    // One may take others along.
    const std::vector<Engine::Handle<Popup>> open(currentPopups.begin(), currentPopups.end());
    // A dialog without an animator leaves `currentPopups` within `Close`, which would upset a loop
    // over that list itself.
    for (const auto& popup : open) {
        if (popup) popup->Close();
    }
}

void PopupStack::CleanupPopupOnClose(Popup& popup) {
    popup.onGone.Unsubscribe(closings[&popup]);
    closings.erase(&popup);
    // With two claims, the first closing leaves the panel dark and the second fades it.
    const bool dimmed = std::erase(popupsRequiringBlocking, &popup) > 0;
    if (dimmed && NoPopupsThatRequireBlockingPanelOpen()) FadeOutBlockingPanel();
}

void PopupStack::FadeInBlockingPanel() {
    if (backgroundPanel) backgroundPanel->FadeIn();
}

void PopupStack::FadeOutBlockingPanel() {
    if (backgroundPanel) backgroundPanel->FadeOut();
}

void PopupStack::SetBlockingPanelSortingOverride(int sortingOverride) {
    if (!backgroundPanel) return;
    // Kept for `RemoveBlockingPanelSortingOverride`: an order of 5 raised to 20 goes back to 5.
    defaultSorting = backgroundPanel->SortingOverride();
    backgroundPanel->SetSortingOverride(sortingOverride);
}

void PopupStack::RemoveBlockingPanelSortingOverride() {
    if (backgroundPanel) backgroundPanel->SetSortingOverride(defaultSorting);
}

}  // namespace Game
