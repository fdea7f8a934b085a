#pragma once

#include <optional>
#include <vector>

#include "game/level/LevelEntryScene.h"
#include "game/level/lessons/Match3FtueManager.h"
#include "game/park/LevelButton.h"
#include "game/ui/HostBubble.h"

namespace Rivoze::Source {

// Home: the park, what the player owns, and the way into the next level.
class BusinessScene : public LevelEntryScene {
public:
    static auto Fields() {
        using Self = BusinessScene;
        return LevelEntryScene::Fields() +
               Engine::Members<&Self::levelButton, &Self::host, &Self::finger, &Self::meters,
                               &Self::ftueManager, &Self::winPopup, &Self::parkSettingsPopupPrefab,
                               &Self::welcome, &Self::welcomeBack, &Self::praises, &Self::hints>();
    }
    static auto Operations() {
        using Self = BusinessScene;
        return LevelEntryScene::Operations() +
               Engine::Members<&Self::OnLevelButtonClicked, &Self::OnSettingsClicked>();
    }

    void OnLevelButtonClicked();
    void OnSettingsClicked() { Open(parkSettingsPopupPrefab); }

    void FirstFrame() override;

protected:
    void BeginLevel() override;

private:
    // A won level is celebrated first; then all that waited to be shown is counted.
    void CelebrateWin();
    void CollectGains();
    // What the last level opened goes to where it is played.
    void CollectNewFeature();
    static void ReceiveNewFeature();
    void Greet();
    void PointAtLevelButton();
    // What is new in the bet selector is explained there, one thing each time and each once.
    static std::optional<std::string> TakeDueLesson();
    // Who has played them all waits for more.
    bool HasNextLevel() const;

    Engine::Handle<Game::LevelButton> levelButton;
    Engine::Handle<Game::HostBubble> host;
    // Shows new players where to go on.
    Engine::Handle<Match3::LessonFinger> finger;
    Engine::Handle<Match3::Match3FtueManager> ftueManager;
    // What the player owns. It comes when a win has been celebrated.
    Engine::Handle<Engine::SceneObject> meters;
    PopupTemplate winPopup, parkSettingsPopupPrefab;
    // What the host says: to new players, to those who come back with levels to learn from ahead, after a
    // win, and else. All but the first and the last name the next level.
    std::string welcome, welcomeBack;
    std::vector<std::string> praises, hints;
};

}  // namespace Rivoze::Source
