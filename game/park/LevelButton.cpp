#include "game/park/LevelButton.h"

#include "engine/ui/motion/Motion.h"
#include "game/match3/level/LevelFile.h"
#include "game/sound/Sfx.h"
#include "game/state/GlobalManager.h"
#include "game/ui/DifficultyLook.h"
#include "game/ui/NumberText.h"
#include "rules/Introduction.h"

namespace Game {

void LevelButton::ShowNext() {
    const GlobalManager& game = GlobalManager::Instance();
    const int level = game.GetLevelLoadNumber();
    game.round ? Show(level, "round", game.round.number) : Show(level, "level", level);
}

void LevelButton::Show(int level, const char* name, int number) {
    title->SetText(name);
    levelValueLabel->SetText(std::to_string(number));
    const auto difficulty = Rivoze::Source::Match3::LevelFile::DifficultyOf(std::to_string(level));
    const bool canPlay = difficulty.IsSuccessful();
    if (canPlay) DifficultyLook::Apply(Object(), *difficulty);
    for (const auto& object : whenPlayable) object->SetActive(canPlay);
    comingSoonLabel->SetActive(!canPlay);
    feeTag->SetActive(canPlay && Rules::IsIntroduction(level));
    feeText->SetText(NumberText(GlobalManager::Instance().entryFee.GetEntryFee()));
}

void LevelButton::MoveOn() {
    ShowNext();
    Engine::Motion::Pop(levelValueLabel->Object());
    PlaySFX("sfx_ui_collect_awards_completed");
}

}  // namespace Game
