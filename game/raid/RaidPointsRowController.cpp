#include "game/raid/RaidPointsRowController.h"

#include "engine/animation/Animator.h"
#include "engine/core/Format.h"
#include "engine/text/TextStyles.h"
#include "game/sound/Sfx.h"

namespace Game {

void RaidPointsRowController::Initialize(int prizeValue) {
    prizeValueText->SetText(Engine::FormatFor(Engine::TextStyles::Current().language, "{0:N0}", prizeValue));
}

void RaidPointsRowController::Collect() {
    if (collectedCards == prizePoints.size()) return;
    Engine::SceneObject& point = *prizePoints[collectedCards++];
    PlaySFX("sfx_ui_balloon_click_pop_" + std::to_string(collectedCards));
    // Not before its card can be seen.
    After(0.5f, [&point] { point.SetActive(true); });
}

void RaidPointsRowController::ShowWin() { Get<Engine::Animator>()->Play("Wins"); }

}  // namespace Game
