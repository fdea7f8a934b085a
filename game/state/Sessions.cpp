#include "game/state/Sessions.h"

namespace Game {

void Sessions::ChangeFocus(bool hasFocus) {
    (hasFocus ? sessionStart : sessionEnd).StoreDateTime(Engine::Clock::Current().LocalNow());
    onFocusAction(hasFocus, sessionStart.RetrieveDateTime() - sessionEnd.RetrieveDateTime());
}

}  // namespace Game
