#include "engine/scene/Templates.h"
#include "game/park/ParkComponents.h"
#include "game/park/bins/BalloonPopInfoPopup.h"
#include "game/park/bins/BinFilling.h"
#include "game/park/bins/BinRow.h"
#include "game/park/bins/ParkShieldInfoPopup.h"
#include "game/park/bins/RaidInventoryTargetController.h"
#include "game/park/bins/ShieldAward.h"
#include "game/park/bins/ShieldSlot.h"
#include "game/park/bins/ShutDownInfoPopup.h"

namespace Game {

void RegisterBinComponents(Engine::ComponentTypes& types) {
    types.AddAll<InventoryBin, BinRow, BinFilling, ShieldCount, ShieldAward, ShieldSlot, SingleReelSlot>();
    types
        .AddAll<ShutDownInfoPopup, ParkShieldInfoPopup, BalloonPopInfoPopup, RaidInventoryTargetController>();
}

}  // namespace Game
