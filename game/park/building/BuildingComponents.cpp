#include "engine/scene/Templates.h"
#include "game/park/ParkComponents.h"
#include "game/park/building/BuildButton.h"
#include "game/park/building/BuildMenuController.h"
#include "game/park/building/OutOfCoinsPopup.h"
#include "game/park/building/ParkMapScreen.h"
#include "game/park/building/SectionCompleteScript.h"
#include "game/park/gains/RewardsPopup.h"
#include "game/park/lessons/EnterNameFtue.h"
#include "game/park/lessons/FreeTicketsFtue.h"
#include "game/park/lessons/NewUserFTUE.h"

namespace Game {

void RegisterBuildingComponents(Engine::ComponentTypes& types) {
    types.AddAll<BuildButton, BuildMenuController, BuildingMenuItem, SectionProgress, OutOfCoinsPopup>();
    types.AddAll<ParkMapScreen, SectionIconElement>();
    types.AddAll<SectionCompleteScript, SectionCompleteChest, RewardCard, RewardsPopup>();
    types.AddAll<GenericOnboarding, NewUserFTUE, EnterNameFtue, FreeTicketsFtue>();
}

}  // namespace Game
