#include "game/park/ParkComponents.h"

#include "engine/scene/Templates.h"
#include "game/park/BusinessScene.h"
#include "game/park/CurrencyMeter.h"
#include "game/park/LevelButton.h"
#include "game/ui/DifficultyLook.h"

namespace Game {

void RegisterParkComponents(Engine::ComponentTypes& types) {
    types.AddAll<Rivoze::Source::BusinessScene, CurrencyMeter, DifficultyLook, LevelButton>();
}

}  // namespace Game
