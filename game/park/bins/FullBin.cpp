#include "game/park/bins/FullBin.h"

#include "engine/async/Waits.h"

namespace Game {

Engine::Routine FullBin::ShowFull() {
    Engine::Routine moment = bin->ShowFull();
    co_await moment;
    if (ftueComplete.Get() != 0) co_return;
    ftueComplete.Set(1);
    ftueManager->TriggerFtue(lesson);
    while (ftueManager->FtueActive()) co_await Engine::NextFrame();
}

}  // namespace Game
