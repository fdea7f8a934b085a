#include "game/park/LevelButton.h"

#include "engine/ui/motion/Motion.h"
#include "game/match3/level/LevelFile.h"
#include "game/server/Referee.h"
#include "game/sound/Sfx.h"
#include "game/state/GlobalManager.h"
#include "game/ui/DifficultyLook.h"

namespace Game {

void LevelButton::SetLevelNumber(int level) {
    const std::string number = std::to_string(level);
    levelValueLabel->SetText(number);
    const auto file = Rivoze::Source::Match3::LevelFile::LoadOrRepeat(number);
    const bool canPlay = file && Referee::Instance().HasLevel(number);
    if (canPlay) DifficultyLook::Apply(Object(), (*file)->levelDifficulty);
    for (const auto& object : whenPlayable) object->SetActive(canPlay);
    comingSoonLabel->SetActive(!canPlay);
    feeTag->SetActive(canPlay && level <= lastWithoutChoice);
    feeText->SetText(std::to_string(GlobalManager::Instance().entryFee.GetEntryFee()));
}

void LevelButton::MoveOnTo(int level) {
    SetLevelNumber(level);
    Engine::Motion::Pop(levelValueLabel->Object());
    PlaySFX("sfx_ui_collect_awards_completed");
}

}  // namespace Game
