#pragma once

namespace protos {
enum AwardType : int;
enum InventoryItemId : int;
enum PreLevelPowerUpType : int;
}  // namespace protos

namespace Rules {

// Boosters and power-ups are awards that the player keeps. Requests to the game server name them in ways of
// their own; anything else is unspecified, unknown.
protos::InventoryItemId BoosterOf(protos::AwardType award);
protos::PreLevelPowerUpType PowerUpOf(protos::AwardType award);
protos::AwardType AwardOf(protos::InventoryItemId booster);
protos::AwardType AwardOf(protos::PreLevelPowerUpType powerUp);

}  // namespace Rules
