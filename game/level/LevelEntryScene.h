#pragma once

#include <string>

#include "engine/async/Task.h"
#include "game/scenes/BaseScene.h"

namespace Rivoze::Source::Match3 {

// A scene from which the player enters a level: home, or the level itself after it was lost. Both open the
// same dialogs around the bet and the fee.
class LevelEntryScene : public Game::BaseScene {
public:
    // What the bet selector's button does: the level begins for its fee. Who lacks tickets is offered some,
    // and it is false.
    bool PlayLevel();

    // The way into a level; none when it can't open now.
    Game::Popup* OpenBetSelector();
    void OpenOutOfTicketsMenu();
    // The same where the shop is closed. Else it has some.
    void OpenTicketShop();

protected:
    // Done when the next level may begin.
    virtual Engine::Task<Engine::Result<>> OpenLevel(int bet);
    // The fee is paid.
    virtual void BeginLevel() = 0;

private:
    Engine::Routine EnterNextLevel();

    bool isEntering = false;
};

}  // namespace Rivoze::Source::Match3
