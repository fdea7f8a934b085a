#include "game/ui/ReadFirst.h"

#include "engine/async/Waits.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Interface.h"

namespace Game {

bool ReadFirst::OnTouch(const Engine::PointerEvent& touch) {
    if (touch.pointer == Engine::Interface::knowingFinger) return false;
    const bool isTaken = isRead;
    if (isTaken && again) Start(LetRead());
    return !isTaken;
}

Engine::Routine ReadFirst::LetRead() {
    isRead = false;
    // First its dialog comes in.
    do co_await Engine::NextFrame();
    while (!Engine::CanvasGroup::AllInteractable(Object()));
    co_await Engine::Seconds(readingTime);
    isRead = true;
}

}  // namespace Game
