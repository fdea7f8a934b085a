/*
 * The selection, the balance and the free time are kept in the player's powerUpData; the component
 * holds only its lock and redraws from that shared state through UpdateUI. A press selects,
 * deselects or opens the shop, and changes to the data come back through ShowOwned. While unlocked
 * it also checks each frame whether the free time has run out.
 */
#include "game/level/popups/PreLevelPowerup.h"

#include "game/level/LevelEntryScene.h"
#include "game/level/popups/BuyPreLevelPowerupPopup.h"
#include "game/sound/Sfx.h"
#include "game/state/GlobalManager.h"
#include "game/ui/GenericTimer.h"

namespace Rivoze::Source::Match3 {

using Game::GlobalManager;

namespace {

Game::PreLevelPowerUpPlayerData& PowerUps() { return GlobalManager::Instance().playerData.powerUpData; }

}  // namespace

// Both firework directions map to the one Rocket kind. WingedBomb has no counterpart and gives
// Unknown, as does a value outside the enum.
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
    // Asked first, so a press during the free time can't deselect the piece or open the shop.
    if (PowerUps().HasTimedPowerUpAvailable(kind)) {
        PowerUps().SelectPowerUp(kind);
    } else if (PowerUps().HasPowerUpAvailable(kind)) {
        const bool isSelected = PowerUps().IsPowerUpSelected(kind);
        Game::PlaySFX(isSelected ? "sfx_ui_btn_booster_off" : "sfx_ui_btn_booster_on");
        PowerUps().TogglePowerUpUsage(kind, !isSelected);
    } else if (auto* scene = Game::BaseScene::CurrentScene.Get()) {
        scene->OpenPopup<BuyPreLevelPowerupPopup>(
            "level/popups/BuyPreLevelPowerup",
            [kind](BuyPreLevelPowerupPopup& shop) { shop.SetPreLevelPowerupInfo(kind); });
    }
    UpdateUI();
}

void PreLevelPowerup::SetLocked(bool locked) {
    isLocked = locked;
    UpdateUI();
}

void PreLevelPowerup::WhenCreated() {
    // They may be bought in a shop that lies above.
    PowerUps().WhenChanged(Engine::Handle<PreLevelPowerup>(this), [this] { ShowOwned(); });
}

// Each enabling drops an earlier choice; ShowOwned, called by Disable, then selects the piece
// again if it is free for now.
void PreLevelPowerup::WhenEnabled() { Disable(); }

void PreLevelPowerup::Disable() {
    PowerUps().TogglePowerUpUsage(GetPreLevelPowerUpType(), false);
    ShowOwned();
}

void PreLevelPowerup::ShowOwned() {
    const Game::PreLevelPowerUpType kind = GetPreLevelPowerUpType();
    if (PowerUps().HasTimedPowerUpAvailable(kind)) PowerUps().SelectPowerUp(kind);
    UpdateUI();
}

void PreLevelPowerup::EveryFrame() {
    if (!isLocked) UpdateTimedPowerUpTime();
}

void PreLevelPowerup::UpdateUI() {
    const Game::PreLevelPowerUpType kind = GetPreLevelPowerUpType();
    // The lock hides a selection in the display without clearing it in the player's data.
    const bool isSelected = PowerUps().IsPowerUpSelected(kind) && !isLocked;
    const bool isOwned = PowerUps().HasPowerUpAvailable(kind);
    const bool isFree = PowerUps().HasTimedPowerUpAvailable(kind) && !isLocked;
    button->SetInteractable(!isLocked);
    icon->SetActive(!isLocked);
    lockImage->SetActive(isLocked);
    // At most one of these three circles shows. With 3 owned and no free time it is the value
    // circle reading 3, or the check once selected; with none owned and none selected it is the
    // plus. Locked, all are off.
    plusCircle->SetActive(!isLocked && !isOwned);
    checkCircle->SetActive(isSelected && !isFree);
    valueCircle->SetActive(!isLocked && isOwned && !isSelected && !isFree);
    valueText->SetText(std::to_string(PowerUps().GetPowerUpBalance(kind)));
    image->SetSprite(isSelected ? "ui/slot-active" : "ui/slot");
    timedContainer->SetActive(isFree);
    if (isFree) UpdateTimedPowerUpTime();
}

void PreLevelPowerup::UpdateTimedPowerUpTime() {
    // Outside the free time the container is inactive, which ends the work of each frame here.
    if (!timedContainer->IsActiveSelf()) return;
    const Game::PreLevelPowerUpType kind = GetPreLevelPowerUpType();
    if (PowerUps().HasTimedPowerUpAvailable(kind)) {
        timedDurationText->SetText(
            Game::GenericTimer::TimeSpanShort(PowerUps().GetTimedPowerUpDuration(kind)));
    } else {
        // Disable clears the selection, so a piece from the player's own stock comes along only if
        // chosen anew. It also redraws: isFree is false by then, so the container is hidden and
        // UpdateUI doesn't call back here.
        Disable();  // the free time is over
    }
}

}  // namespace Rivoze::Source::Match3
