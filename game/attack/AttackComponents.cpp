#include "game/attack/AttackComponents.h"

#include "engine/scene/Templates.h"
#include "game/attack/AttackAward.h"
#include "game/attack/OpponentScene.h"
#include "game/attack/RevengeFriendsPopup.h"
#include "game/attack/RivalOnTheWay.h"

namespace Game {

void RegisterAttackComponents(Engine::ComponentTypes& types) {
    types.AddAll<AttackAward, OpponentScene, RevengeFriendsPopup, RevengeFriendsPopupElement, RivalList,
                 RivalOnTheWay>();
}

}  // namespace Game
