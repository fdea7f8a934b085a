#include "game/level/boosters/BoosterButton.h"

#include "engine/ui/Control.h"
#include "game/level/GameScene.h"
#include "game/level/boosters/BoosterInfo.h"
#include "game/level/popups/BuyBoostersPopup.h"
#include "game/match3/board/BoosterEffects.h"
#include "game/match3/board/GameBoard.h"
#include "game/server/ServerWrapper.h"
#include "game/sound/Sfx.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "protocol/inventory.pb.h"
#include "protocol/routes/InventoryRoutes.h"

namespace Rivoze::Source::Match3 {

using Game::GlobalManager;
using Game::ServerWrapper;
using Server::Routes::InventoryRoutes;

namespace {

Game::TrackableInt& Stored(BoosterType type) {
    return GlobalManager::Instance().playerData.*BoosterInfo::Of(type).stored;
}

}  // namespace

void BoosterButton::WhenCreated() {
    const BoosterInfo& info = BoosterInfo::Of(boosterType);
    icon->SetSprite(info.sprite);
    // A feature opens when its level is won.
    const Game::FeatureUnlockData& features = GlobalManager::Instance().featureUnlockData;
    opensText->SetTokens(features.GetFeatureUnlockLevel(info.feature) + 1);
    opensText->Object().SetActive(!features.FeatureUnlocked(info.feature));
    Stored(boosterType).Subscribe(Engine::Handle<BoosterButton>(this), [this](int) { UpdateUI(); });
    UpdateUI();
}

GameScene& BoosterButton::Scene() const { return *Object().GetInParents<GameScene>(); }

void BoosterButton::OnButtonPressed() {
    GameScene& scene = Scene();
    GameBoard& board = *scene.gameBoard;
    if (scene.gameState == M3GameStates::BoosterClicked) {
        Game::PlaySFX("sfx_ui_btn_booster_off");
        board.boosters.DisableBoosterMode();
        return;
    }
    if (scene.gameState != M3GameStates::Playing || board.currentLimit <= 0 ||
        !board.boosters.CanUseBooster())
        return;
    if (Stored(boosterType).Balance() > 0) {
        Game::PlaySFX("sfx_ui_btn_booster_on");
        scene.EnableBoosterMode(boosterType);
    } else if (auto* shop = dynamic_cast<BuyBoostersPopup*>(scene.OpenBuyBoosterPopup())) {
        shop->SetBooster(boosterType, [self = Engine::Handle<BoosterButton>(this)] {
            if (self) self->OnPurchaseSuccess();
        });
    }
}

void BoosterButton::ToggleVisibility(bool enabled) {
    isAvailable = enabled;
    UpdateUI();
}

void BoosterButton::ShowChosen(bool isChosen) { slot->SetSprite(isChosen ? "ui/slot-active" : "ui/slot"); }

void BoosterButton::UpdateUI() {
    const int amount = Stored(boosterType).Balance();
    icon->Object().SetActive(isAvailable);
    lockedButton->SetActive(!isAvailable);
    amountGroup->SetActive(isAvailable && amount > 0);
    moreGroup->SetActive(isAvailable && amount <= 0);
    amountText->SetText(std::to_string(amount));
    Get<Engine::Control>()->SetInteractable(isAvailable);
}

void BoosterButton::Consume() {
    Stored(boosterType).Deduct(1);
    if (!ServerWrapper::UseServer) return;
    protos::UseItemRequest request;
    request.set_item(static_cast<protos::InventoryItemId>(BoosterInfo::Of(boosterType).inventoryItemId));
    ServerWrapper::ServerCall(InventoryRoutes::Use, request);
}

void BoosterButton::OnPurchaseSuccess() {
    constexpr int numBought = 3;
    Scene().OnBoosterPurchased(boosterType);
    Stored(boosterType).Add(numBought);

    const GlobalManager& game = GlobalManager::Instance();
    const Game::PlayerData& player = game.playerData;
    const auto bought = [this](BoosterType type) {
        return std::to_string(type == boosterType ? numBought : 0);
    };
    AnalyticsHandler& analytics = AnalyticsHandler::Instance();
    analytics.SendEvent("BoosterPurchased",
                        {{"type", std::string(Engine::NameOf(boosterType))},
                         {"tornadoes", bought(BoosterType::Tornado)},
                         {"darts", bought(BoosterType::Dart)},
                         {"mallets", bought(BoosterType::Mallet)},
                         {"waterGuns", bought(BoosterType::WaterGun)},
                         {"cost", std::to_string(BoosterInfo::Of(boosterType).price)},
                         {"playerId", game.playerId},
                         {"matchId", player.matchId},
                         {"elapsed_time", std::to_string(game.sessions.GetSecondsPassedSinceFirstLaunch())},
                         {"stars", std::to_string(player.stars.Balance())},
                         {"level", std::to_string(player.matchLevel.Balance())}});
    analytics.SendInventoryAnalytic("BoosterPurchased");

    if (!ServerWrapper::UseServer) return;
    protos::BuyItemRequest request;
    request.set_item(static_cast<protos::InventoryItemId>(BoosterInfo::Of(boosterType).inventoryItemId));
    ServerWrapper::ServerCall(InventoryRoutes::Buy, request);
}

}  // namespace Rivoze::Source::Match3
