#include "game/scenes/PopupStack.h"

#include <algorithm>

#include "engine/core/Journal.h"

namespace Game {

using Engine::SceneObject;

PopupStack::PopupStack(SceneObject& popupCanvas, Setup popupInstanceSetup,
                       const Engine::Template<PopupBlockingPanelController>& blockingBackgroundPanelPrefab)
    : popupCanvas(popupCanvas),
      setupPopupInstance(std::move(popupInstanceSetup)) {
    if (blockingBackgroundPanelPrefab) backgroundPanel = blockingBackgroundPanelPrefab.Make(&popupCanvas);
}

Popup& PopupStack::GetPopupInstance(Popup& popupPrefab) {
    const std::type_index kind = typeid(popupPrefab);
    const bool isKept = popupPrefab.CloseBehavior() != PopupCloseBehavior::Destroy;
    if (isKept && popupInstances[kind]) return *popupInstances[kind];
    SceneObject& copy = Engine::World::Current().Copy(popupPrefab.Object(), popupCanvas.Get());
    Popup& instance = *copy.Get<Popup>();
    if (isKept) popupInstances[kind] = instance;
    return instance;
}

Popup* PopupStack::OpenPopup(Popup& popupPrefab, const Setup& onOpened) {
    Popup& instance = GetPopupInstance(popupPrefab);
    Engine::Breadcrumb("OpenPopup:" + instance.Object().Name());
    instance.Open(StackLevel());
    if (!instance.IsOpen()) {
        if (instance.CloseBehavior() == PopupCloseBehavior::Destroy) instance.Object().Destroy();
        return nullptr;
    }
    setupPopupInstance(instance);
    if (onOpened) onOpened(instance);
    // It may have closed itself again by now.
    if (!instance.IsOpen()) return &instance;
    Push(instance);
    if (instance.RequiresBackgroundPanelBlock()) {
        if (NoPopupsThatRequireBlockingPanelOpen()) FadeInBlockingPanel();
        if (std::ranges::find(popupsRequiringBlocking, &instance) == popupsRequiringBlocking.end()) {
            popupsRequiringBlocking.push_back(&instance);
        }
    }
    return &instance;
}

int PopupStack::StackLevel() const {
    return static_cast<int>(
        std::ranges::count_if(currentPopups, [](Popup* popup) { return !popup->IsClosing(); }));
}

void PopupStack::PushLegacyPopup(Popup& popup) {
    popup.Open(StackLevel());
    setupPopupInstance(popup);
    if (popup.IsOpen()) Push(popup);
}

void PopupStack::Push(Popup& popup) {
    if (std::ranges::find(currentPopups, &popup) != currentPopups.end()) return;
    currentPopups.push_back(&popup);
    closings[&popup] = popup.OnClose.Subscribe([this, &popup](IPopup&) { OnPopupClosed(popup); });
}

void PopupStack::OnPopupClosed(Popup& popup) {
    Engine::Breadcrumb("ClosePopup");
    std::erase(currentPopups, &popup);
    CleanupPopupOnClose(popup);
}

void PopupStack::CloseTopPopup() {
    if (currentPopups.empty()) return Engine::LogWarning("CloseCurrentPopup(): currentPopups empty");
    Engine::Breadcrumb("CloseTopPopup");
    Popup& popup = *currentPopups.back();
    currentPopups.pop_back();
    popup.Close();
    CleanupPopupOnClose(popup);
}

void PopupStack::CleanupPopupOnClose(Popup& popup) {
    popup.OnClose.Unsubscribe(closings[&popup]);
    closings.erase(&popup);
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
    defaultSorting = backgroundPanel->SortingOverride();
    backgroundPanel->SetSortingOverride(sortingOverride);
}

void PopupStack::RemoveBlockingPanelSortingOverride() {
    if (backgroundPanel) backgroundPanel->SetSortingOverride(defaultSorting);
}

}  // namespace Game
