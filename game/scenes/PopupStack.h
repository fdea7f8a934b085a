#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/scene/Templates.h"
#include "game/scenes/Popup.h"

namespace Game {

// The open dialogs of a scene, and the panel that dims the scene while one of them asks for it.
class PopupStack {
public:
    using Setup = std::function<void(Popup&)>;

    PopupStack(Engine::SceneObject& popupCanvas, Setup popupInstanceSetup,
               const Engine::Template<PopupBlockingPanelController>& blockingBackgroundPanelPrefab);

    // Opens a copy of the dialog, or the kept one if it closes by hiding. None when it can't open now.
    Popup* OpenPopup(const Engine::Template<Popup>& popup, const Setup& onOpened = {});
    // Opens one that was made elsewhere. The panel leaves the scene as it is.
    void PushLegacyPopup(Popup& popup);
    // Closes the topmost and takes it off at once, before its closing has been seen.
    void CloseTopPopup();
    // Each as if the player had closed it.
    void CloseAll();

    bool AnyPopupOpen() const { return !currentPopups.empty(); }
    // Also asks for buttons that were pressed: in a moment they may open one.
    bool AnyPopupOpenOrComing() const;
    bool NoPopupsThatRequireBlockingPanelOpen() const { return popupsRequiringBlocking.empty(); }
    const std::vector<Popup*>& CurrentPopups() const { return currentPopups; }

    void FadeInBlockingPanel();
    void FadeOutBlockingPanel();
    // Raises the panel above a screen that is no dialog, and puts it back. Promised to other programs.
    void SetBlockingPanelSortingOverride(int sortingOverride);
    void RemoveBlockingPanelSortingOverride();

private:
    Popup& GetPopupInstance(const Engine::Template<Popup>& popup);
    // How many a new one comes to lie on. Those on their way out don't count.
    int StackLevel() const;
    void Push(Popup& popup);
    void OnPopupClosed(Popup& popup);
    void CleanupPopupOnClose(Popup& popup);

    Engine::Handle<Engine::SceneObject> popupCanvas;
    Setup setupPopupInstance;
    Engine::Handle<PopupBlockingPanelController> backgroundPanel;
    int defaultSorting = 0;

    std::vector<Popup*> currentPopups;  // the last is the topmost
    std::vector<Popup*> popupsRequiringBlocking;
    // Dialogs that hide when they close, by their template.
    std::map<std::string, Engine::Handle<Popup>> popupInstances;
    std::map<Popup*, Engine::Subscription> closings;
};

}  // namespace Game
