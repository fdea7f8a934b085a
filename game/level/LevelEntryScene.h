#pragma once

#include <string>

#include "engine/async/Task.h"
#include "game/scenes/BaseScene.h"

namespace Rivoze::Source {

// A scene from which the player enters a level: home, or the level itself after it was lost. Both open the
// same dialogs around the bet and the fee.
class LevelEntryScene : public Game::BaseScene {
public:
    static auto Fields() {
        using Self = LevelEntryScene;
        return BaseScene::Fields() +
               Engine::Members<&Self::betSelectorPopup, &Self::betSelectorInfoPopup, &Self::streakInfoPopup,
                               &Self::buyPreLevelPowerupPopup, &Self::outOfTicketsPopup>();
    }
    static auto Operations() {
        using Self = LevelEntryScene;
        return BaseScene::Operations() +
               Engine::Members<&Self::OpenBetSelector, &Self::OpenStreakInfoPopup,
                               &Self::OpenBetSelectorInfoPopup, &Self::OpenOutOfTicketsMenu>();
    }

    // What the bet selector's button does: the level begins for its fee. Who lacks tickets is offered some,
    // and it is false.
    bool PlayLevel();

    // Each gives the opened dialog, to be set up; none when it can't open now.
    Game::Popup* OpenBetSelector();
    Game::Popup* OpenStreakInfoPopup() { return Open(streakInfoPopup); }
    Game::Popup* OpenBetSelectorInfoPopup() { return Open(betSelectorInfoPopup); }
    Game::Popup* OpenBuyPlpPopup() { return Open(buyPreLevelPowerupPopup); }
    Game::Popup* OpenOutOfTicketsMenu() { return Open(outOfTicketsPopup); }

protected:
    using PopupTemplate = Engine::Template<Game::Popup>;

    Game::Popup* Open(const PopupTemplate& popup) { return popup ? OpenPopup(popup) : nullptr; }
    // Done when the next level may begin.
    virtual Engine::Task<Engine::Result<>> OpenLevel(int bet);
    // The fee is paid.
    virtual void BeginLevel() = 0;

private:
    Engine::Routine EnterNextLevel();

    bool isEntering = false;
    PopupTemplate betSelectorPopup, betSelectorInfoPopup, streakInfoPopup, buyPreLevelPowerupPopup,
        outOfTicketsPopup;
};

}  // namespace Rivoze::Source
