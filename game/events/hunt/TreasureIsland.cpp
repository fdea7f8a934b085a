#include "game/events/hunt/TreasureIsland.h"

#include "game/events/PrizeBalloon.h"
#include "game/ui/GoodsLook.h"
#include "game/ui/NumberText.h"
#include "rules/Goods.h"

namespace Game {

void TreasureIsland::Setup(const WaitingPrizes::Milestone& island) {
    Object().SetActive(true);
    wanted = island.total;
    number->SetText(NumberText(wanted));
    const protos::PlayerAward& award = island.prize.awards(0);
    closed = open = GoodsLook::Of(award).picture;
    if (award.has_chest_data()) open = Rules::LookOf(award.chest_data().type()).open;
    contents = island.prize;
}

void TreasureIsland::ShowContentsAbove(const Engine::SceneObject& picture) const {
    PrizeBalloon::Show(contents, picture);
}

void TreasureIsland::Show(int total, bool isNext) {
    const bool isReached = total >= wanted;
    treasure->SetSprite(isReached ? open : closed);
    badge->SetSprite(isReached ? "ui/badge-green" : "ui/badge-blue");
    tick->SetActive(isReached);
    light->SetActive(isNext);
}

}  // namespace Game
