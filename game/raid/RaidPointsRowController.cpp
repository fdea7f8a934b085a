#include "game/raid/RaidPointsRowController.h"

#include "engine/animation/Animator.h"
#include "game/sound/Sfx.h"
#include "game/ui/NumberText.h"

namespace Game {

void RaidPointsRowController::Initialize(int prizeValue) { prizeValueText->SetText(NumberText(prizeValue)); }

void RaidPointsRowController::Collect() {
    if (collectedCards == prizePoints.size()) return;
    const std::size_t found = ++collectedCards;
    PlaySFX("sfx_ui_balloon_click_pop_" + std::to_string(found));
    // Not before its card can be seen. Those that were found already shine with it.
    After(0.5f, [this, found] {
        for (std::size_t i = 0; i < found; ++i) {
            prizePoints[i]->SetActive(true);
            prizePoints[i]->GetInChildren<Engine::Animator>()->Play("Shines");
        }
    });
}

void RaidPointsRowController::ShowWin() { Get<Engine::Animator>()->Play("Wins"); }

}  // namespace Game
