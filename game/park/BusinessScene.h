#pragma once

#include "game/level/LevelEntryScene.h"

namespace Rivoze::Source {

// Home: the park, what the player owns, and the way into the next level.
class BusinessScene : public LevelEntryScene {
public:
    static auto Fields() {
        using Self = BusinessScene;
        return LevelEntryScene::Fields() + Engine::Members<&Self::winPopup, &Self::parkSettingsPopupPrefab>();
    }
    static auto Operations() {
        using Self = BusinessScene;
        return LevelEntryScene::Operations() +
               Engine::Members<&Self::OnLevelButtonClicked, &Self::OnSettingsClicked>();
    }

    void OnLevelButtonClicked();
    void OnSettingsClicked() { Open(parkSettingsPopupPrefab); }
    void PlayLevel() override;

    void FirstFrame() override;

private:
    PopupTemplate winPopup, parkSettingsPopupPrefab;
};

}  // namespace Rivoze::Source
