#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/Singleton.h"
#include "game/rules/Attack.h"
#include "game/rules/Bots.h"
#include "game/rules/CoinAwards.h"
#include "game/rules/EntryFee.h"
#include "game/rules/HQTickets.h"
#include "game/rules/LevelMovesConfig.h"
#include "game/rules/RaidConfiguration.h"
#include "game/rules/Shields.h"
#include "game/rules/StarProgressionTrail.h"
#include "game/state/FeatureUnlockData.h"
#include "game/state/PlayerData.h"
#include "game/state/RewardsManager.h"
#include "game/state/Sessions.h"

namespace Game {

// Where the whole game finds its player and the rules around the levels. It owns them and does little else. A
// rule table that can't be used throws Engine::DataError when this is made, which is before anything is
// played.
class GlobalManager : public Engine::Singleton<GlobalManager> {
public:
    CoinAwards coinAwards;
    HQTickets hqTickets;
    Shields shields;
    Attack attack;
    RaidConfiguration raidConfiguration;
    LevelMovesConfig levelMoves;

    PlayerData playerData{{shields.GetInitialBinSize(), attack.GetInitialBinSize(),
                           raidConfiguration.GetLocalInitialBinSize(), 0}};
    Sessions sessions;
    std::string playerId;            // the account, once it is known
    std::int64_t sessionNumber = 0;  // how often the game has been begun, this time included

    EntryFee entryFee{playerData};
    FeatureUnlockData featureUnlockData{playerData};
    StarProgressionTrail starProgressionTrail{playerData};
    Bots bots{starProgressionTrail};
    RewardsManager rewardsManager{playerData};

    // Whether the player's store may hold what only developers switch on.
    bool isDeveloperRun = false;
    // Whether levels play themselves, with as many continues as they take.
    bool IsAutoPlayOn() const { return isDeveloperRun && playerData.enableMatch3AutoPlay.Balance() == 1; }

    // The level to load next.
    int GetLevelLoadNumber() const { return playerData.matchLevel.Balance(); }
    // The introduction for new players is done.
    void SetFTUEComplete() { playerData.newUserFtueComplete.Set(1); }

    void WhenCreated() override;

private:
    void Quit();
};

}  // namespace Game
