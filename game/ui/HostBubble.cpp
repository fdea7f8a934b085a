#include "game/ui/HostBubble.h"

#include "engine/ui/Label.h"
#include "engine/ui/motion/Motion.h"
#include "game/sound/Sfx.h"

namespace Game {

void HostBubble::Talk() {
    hasSpoken = true;
    PlaySFX("sfx_ui_menu_ftue_pop_up");
    bubble->SetActive(true);
    Engine::Motion::Appear(*bubble);
    if (!host) return;
    constexpr float secondsPerLetter = 0.045f;
    host->SetTalking(true);
    talking.Stop();
    talking =
        Start(FallSilent(secondsPerLetter * static_cast<float>(text->Get<Engine::Label>()->Text().size())));
}

Engine::Routine HostBubble::FallSilent(float seconds) {
    co_await Engine::Seconds(seconds);
    host->SetTalking(false);
}

void HostBubble::Hide() {
    talking.Stop();
    if (host) host->SetTalking(false);
    bubble->SetActive(false);
}

}  // namespace Game
