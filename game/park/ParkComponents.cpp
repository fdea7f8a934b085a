#include "game/park/ParkComponents.h"

#include "engine/scene/Templates.h"
#include "game/park/BusinessScene.h"
#include "game/park/CurrencyMeter.h"
#include "game/park/FreeTicketCollect.h"
#include "game/park/LevelButton.h"
#include "game/ui/DifficultyLook.h"
#include "game/ui/HostBubble.h"

namespace Game {

void RegisterParkComponents(Engine::ComponentTypes& types) {
    types.AddAll<Rivoze::Source::BusinessScene, CurrencyMeter, DifficultyLook, FreeTicketCollect,
                 GenericTimer, HostBubble, LevelButton>();
}

}  // namespace Game
