#include "game/park/LevelButton.h"

#include "game/match3/level/LevelFile.h"
#include "game/state/GlobalManager.h"
#include "game/ui/DifficultyLook.h"

namespace Game {

void LevelButton::WhenCreated() {
    SetupButtonLabel();
    GlobalManager::Instance().playerData.matchLevel.Subscribe(Engine::Handle<LevelButton>(this),
                                                              [this](int) { SetupButtonLabel(); });
}

void LevelButton::SetupButtonLabel() {
    const std::string number = std::to_string(GlobalManager::Instance().GetLevelLoadNumber());
    levelValueLabel->SetText(number);
    const auto level = Rivoze::Source::Match3::LevelFile::Load(number);
    if (level && *level) DifficultyLook::Apply(Object(), (*level)->levelDifficulty);
}

}  // namespace Game
