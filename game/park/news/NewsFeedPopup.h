#pragma once

#include <vector>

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
                               &Self::newsFeedElementPrefab, &Self::noNews>();
    }

    void FirstFrame() override;

private:
    Engine::Routine ShowAll();
    void AddElements(const std::vector<NewsFeedAction>& news);

    Engine::Handle<Vuderaz::Localization::LocalizedText> title;
    Engine::Handle<Engine::SceneObject> losses;  // there when raids have taken something
    Engine::Handle<Engine::Label> lostCoins;
    Engine::Handle<Engine::UiRect> list;  // at its highest
    Engine::Handle<Engine::SceneObject> gridRoot;
    Engine::Template<NewsFeedPopupElement> newsFeedElementPrefab;
    Engine::Handle<Engine::SceneObject> noNews;
};

}  // namespace Game
