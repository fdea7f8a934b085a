#pragma once

#include <optional>
#include <string>

#include "engine/ui/CanvasGroup.h"
#include "game/level/LevelEntryScene.h"
#include "game/level/lessons/Match3FtueManager.h"
#include "game/park/HomeSequence.h"
#include "game/park/LevelButton.h"
#include "game/park/section/OwnSection.h"
#include "game/ui/HostBubble.h"

namespace Rivoze::Source {

// Home: the park, what the player owns, and the way into the next level. What it shows of its own accord is
// told by its HomeSequence.
class BusinessScene : public Match3::LevelEntryScene {
public:
    static auto Fields() {
        using Self = BusinessScene;
        return LevelEntryScene::Fields() +
               Engine::Members<&Self::levelButton, &Self::host, &Self::ftueManager, &Self::section,
                               &Self::sequence, &Self::aroundPark>();
    }
    static auto Operations() {
        using Self = BusinessScene;
        return LevelEntryScene::Operations() + Engine::Members<&Self::OnLevelButtonClicked>();
    }

    void OnLevelButtonClicked();
    // The park, for those who show something there.
    Game::OwnSection& Section() const { return *section; }
    // Buttons and bins give way while the park is all that counts.
    void ShowAroundPark(bool isShown);
    // Whether they are coming or going.
    bool IsAnythingAroundParkMoving() const;

    void FirstFrame() override;

protected:
    void BeginLevel() override;

private:
    // What is new in the bet selector is explained there, one thing each time, and each until it was read.
    struct Lesson {
        std::string name;
        Game::Stored<int>& lastRead;
        int number = 1;
    };
    static std::optional<Lesson> DueLesson();
    Engine::Routine Teach(Lesson lesson);

    Engine::Handle<Game::LevelButton> levelButton;
    Engine::Handle<Game::HostBubble> host;
    Engine::Handle<Match3::Match3FtueManager> ftueManager;
    Engine::Handle<Game::OwnSection> section;
    Engine::Handle<Game::HomeSequence> sequence;
    std::vector<Engine::Handle<Engine::CanvasGroup>> aroundPark;
};

}  // namespace Rivoze::Source
