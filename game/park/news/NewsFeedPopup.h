#pragma once

#include <vector>

#include "engine/async/Task.h"
#include "engine/scene/Templates.h"
#include "game/park/news/NewsFeedPopupElement.h"
#include "game/scenes/Popup.h"

namespace Game {

// What others did in the player's park: while the player was away, or all that is remembered.
class NewsFeedPopup : public Popup {
public:
    static auto Fields() {
        using Self = NewsFeedPopup;
        return Popup::Fields() +
               Engine::Members<&Self::title, &Self::losses, &Self::lostCoins, &Self::list, &Self::gridRoot,
                               &Self::newsFeedElementPrefab, &Self::waiting, &Self::noNews>();
    }

    // What is new to the player. If nothing is, the dialog shows all.
    std::vector<NewsFeedAction> untold;

    void FirstFrame() override;

private:
    Engine::Task<> Ask();
    void Show(const std::vector<NewsFeedAction>& news);

    Engine::Handle<Vuderaz::Localization::LocalizedText> title;
    Engine::Handle<Engine::SceneObject> losses;  // there when raids have taken something
    Engine::Handle<Engine::Label> lostCoins;
    Engine::Handle<Engine::UiRect> list;  // at its highest
    Engine::Handle<Engine::SceneObject> gridRoot;
    Engine::Template<NewsFeedPopupElement> newsFeedElementPrefab;
    // One of them is there while the list isn't.
    Engine::Handle<Engine::SceneObject> waiting, noNews;
};

}  // namespace Game
