#include "game/ui/ReadFirst.h"

#include "engine/async/Waits.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Interface.h"
#include "game/scenes/Popup.h"

namespace Game {

void ReadFirst::WhenCreated() {
    // The second tap of two; whoever goes on with this button takes a little longer.
    constexpr float secondTap = 0.4f;
    auto* const dialog = onlyUncovered ? Object().GetInParents<Popup>() : nullptr;
    if (dialog)
        dialog->onUncovered.Subscribe(Engine::Handle<ReadFirst>(this), [this] { Start(LetRead(secondTap)); });
}

void ReadFirst::WhenEnabled() {
    isRead = onlyUncovered;
    if (!onlyUncovered) Start(LetRead());
}

bool ReadFirst::OnTouch(const Engine::PointerEvent& touch) {
    if (touch.pointer == Engine::Interface::knowingFinger) return false;
    const bool isTaken = isRead;
    if (isTaken && again) Start(LetRead());
    return !isTaken;
}

Engine::Routine ReadFirst::LetRead(float seconds) {
    isRead = false;
    // First its dialog comes in.
    do co_await Engine::NextFrame();
    while (!Engine::CanvasGroup::AllInteractable(Object()));
    co_await Engine::Seconds(seconds);
    isRead = true;
}

}  // namespace Game
