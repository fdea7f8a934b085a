#pragma once

#include <optional>

#include "game/server/Bots.h"
#include "game/server/RaidGameData.h"
#include "game/state/GlobalManager.h"
#include "game/state/PlayerSingleton.h"
#include "game/state/Stored.h"

namespace Game {

// The player's raids, from the choice of whom to raid until the coins are collected.
class RaidState : public PlayerSingleton<RaidState> {
public:
    // Whom the next raid goes to: who the server has named, else a bot, which stays the same over runs.
    RaidTarget CurrentTarget();
    void SetTarget(RaidTarget newTarget) { target.Set(std::move(newTarget)); }

    // A raid on the current target by the rules of this device, as often as the bin was filled.
    RaidGameData Draw();

    // What it brings is the player's from now on, whatever becomes of the game.
    void Begin(RaidGameData game, const std::string& gain = {});
    // The player has seen it and collects.
    void End(const RaidGameData& game);
    // The last run ended in the middle of a raid. Its coins wait at home.
    bool IsLastRaidUnfinished() const { return isLastRaidUnfinished.Get(); }
    void ForgetUnfinishedRaid() { isLastRaidUnfinished.Set(false); }

    // That has begun. The raid's scene takes it.
    std::optional<RaidGameData> nextGame;

    void ForgetPlayer() { nextGame.reset(); }

private:
    void GoOnToNextBot();

    Stored<RaidTarget> target{"raidTarget"};                          // brings nothing: a bot
    Stored<std::int64_t> persistentMaxReward{"persistentMaxReward"};  // of the bot
    Stored<bool> isLastRaidUnfinished{"RunningRaid"};
    Stored<int> raidCounter{"raidCounter"};
};

}  // namespace Game
