#include "game/level/popups/PreLevelPowerup.h"

#include "game/level/LevelEntryScene.h"
#include "game/level/popups/BuyPreLevelPowerupPopup.h"
#include "game/server/ServerWrapper.h"
#include "game/sound/Sfx.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "game/ui/GenericTimer.h"
#include "protocol/pre_level_power_up.pb.h"
#include "protocol/reward.pb.h"
#include "protocol/routes/PreLevelPowerUpRoutes.h"

namespace Rivoze::Source {

using Game::GlobalManager;
using Match3::PowerupType;

namespace {

Game::PreLevelPowerUpPlayerData& PowerUps() { return GlobalManager::Instance().playerData.powerUpData; }

}  // namespace

Game::PreLevelPowerUpType PreLevelPowerup::GetPreLevelPowerUpType() const {
    switch (type) {
        case PowerupType::HorizontalFirework:
        case PowerupType::VerticalFirework: return Game::PreLevelPowerUpType::Rocket;
        case PowerupType::TNT: return Game::PreLevelPowerUpType::Bomb;
        case PowerupType::ColorOrb: return Game::PreLevelPowerUpType::ColorBomb;
        case PowerupType::WingedBomb: break;
    }
    return Game::PreLevelPowerUpType::Unknown;
}

void PreLevelPowerup::Toggle() {
    const Game::PreLevelPowerUpType kind = GetPreLevelPowerUpType();
    if (PowerUps().HasTimedPowerUpAvailable(kind)) {
        PowerUps().SelectPowerUp(kind);
    } else if (PowerUps().HasPowerUpAvailable(kind)) {
        const bool isSelected = PowerUps().IsPowerUpSelected(kind);
        Game::PlaySFX(isSelected ? "sfx_ui_btn_booster_off" : "sfx_ui_btn_booster_on");
        PowerUps().TogglePowerUpUsage(kind, !isSelected);
    } else if (auto* scene = dynamic_cast<LevelEntryScene*>(Game::BaseScene::CurrentScene.Get())) {
        Game::Popup* popup = scene->OpenBuyPlpPopup();
        if (auto* shop = dynamic_cast<BuyPreLevelPowerupPopup*>(popup)) shop->SetPreLevelPowerupInfo(*this);
    }
    UpdateUI();
}

void PreLevelPowerup::SetLocked(bool locked) {
    isLocked = locked;
    UpdateUI();
}

void PreLevelPowerup::WhenEnabled() { Disable(); }

void PreLevelPowerup::Disable() {
    const Game::PreLevelPowerUpType kind = GetPreLevelPowerUpType();
    PowerUps().UnselectPowerUp(kind, false);
    if (PowerUps().HasTimedPowerUpAvailable(kind)) PowerUps().SelectPowerUp(kind);
    UpdateUI();
}

void PreLevelPowerup::EveryFrame() {
    if (!isLocked) UpdateTimedPowerUpTime();
}

void PreLevelPowerup::UpdateUI() {
    const Game::PreLevelPowerUpType kind = GetPreLevelPowerUpType();
    const bool isSelected = PowerUps().IsPowerUpSelected(kind) && !isLocked;
    const bool isOwned = PowerUps().HasPowerUpAvailable(kind);
    const bool isFree = PowerUps().HasTimedPowerUpAvailable(kind) && !isLocked;
    button->SetInteractable(!isLocked);
    icon->SetActive(!isLocked);
    lockImage->SetActive(isLocked);
    plusCircle->SetActive(!isLocked && !isOwned);
    checkCircle->SetActive(isSelected && !isFree);
    valueCircle->SetActive(!isLocked && isOwned && !isSelected && !isFree);
    valueText->SetText(std::to_string(PowerUps().GetPowerUpBalance(kind)));
    image->SetSprite(isSelected ? "ui/slot-active" : "ui/slot");
    timedContainer->SetActive(isFree);
    if (isFree) UpdateTimedPowerUpTime();
}

void PreLevelPowerup::UpdateTimedPowerUpTime() {
    if (!timedContainer->IsActiveSelf()) return;
    const Game::PreLevelPowerUpType kind = GetPreLevelPowerUpType();
    if (PowerUps().HasTimedPowerUpAvailable(kind)) {
        timedDurationText->SetText(
            Game::GenericTimer::TimeSpanLetters(PowerUps().GetTimedPowerUpDuration(kind)));
    } else {
        Disable();  // the free time is over
    }
}

void PreLevelPowerup::OnPurchaseSuccess(int cost) {
    struct Kind {
        protos::AwardType award;
        const char* analyticsKey;
    };
    const auto [award, analyticsKey] = [this]() -> Kind {
        switch (GetPreLevelPowerUpType()) {
            case Game::PreLevelPowerUpType::Rocket:
                return {protos::AWARD_PRE_LEVEL_ROCKETS, "preLevelRockets"};
            case Game::PreLevelPowerUpType::Bomb: return {protos::AWARD_PRE_LEVEL_BOMBS, "preLevelBombs"};
            case Game::PreLevelPowerUpType::ColorBomb:
                return {protos::AWARD_PRE_LEVEL_COLOR_BOMBS, "preLevelColorBombs"};
            case Game::PreLevelPowerUpType::Unknown: break;
        }
        return {protos::AWARD_UNKNOWN, "unknown"};
    }();
    constexpr int numBought = 3;

    GlobalManager& game = GlobalManager::Instance();
    Game::PlaySFX("sfx_ui_btn_purchase_success");
    game.rewardsManager.AddReward(award, numBought);
    Disable();

    AnalyticsHandler& analytics = AnalyticsHandler::Instance();
    analytics.SendEvent("PreLevelPowerupPurchased",
                        {{"playerId", game.playerId},
                         {"elapsed_time", std::to_string(game.sessions.GetSecondsPassedSinceFirstLaunch())},
                         {analyticsKey, std::to_string(numBought)},
                         {"cost", std::to_string(cost)},
                         {"level", std::to_string(game.playerData.matchLevel.Balance())},
                         {"stars", std::to_string(game.playerData.stars.Balance())}});
    analytics.SendInventoryAnalytic("PreLevelPowerupPurchased");

    if (!Game::ServerWrapper::UseServer) return;
    protos::BuyPreLevelPowerUpRequest request;
    request.set_type(static_cast<protos::PreLevelPowerUpType>(GetPreLevelPowerUpType()));
    Game::ServerWrapper::ServerCall(Server::Routes::PreLevelPowerUpRoutes::Buy, request);
}

}  // namespace Rivoze::Source
