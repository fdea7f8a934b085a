#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/Singleton.h"
#include "game/state/EntryFee.h"
#include "game/state/FeatureUnlockData.h"
#include "game/state/LevelMovesConfig.h"
#include "game/state/PlayerData.h"
#include "game/state/RewardsManager.h"
#include "game/state/Sessions.h"
#include "game/state/TournamentRound.h"
#include "rules/Rulebook.h"
#include "rules/WonLevel.h"

namespace Game {

// Where the whole game finds its player and the rules. It owns them and does little else.
class GlobalManager : public Engine::Singleton<GlobalManager> {
public:
    const Rules::Rulebook rules;

    PlayerData playerData{rules};
    Sessions sessions;
    std::string playerId;            // the account, once it is known
    std::int64_t sessionNumber = 0;  // how often the game has been begun, this time included

    // See game/events/tournament.
    TournamentRound round;
    Engine::Event<> roundChanged;
    void SetRound(const TournamentRound& next) {
        round = next;
        roundChanged();
    }
    EntryFee entryFee{playerData, round, rules.entryFees};
    FeatureUnlockData featureUnlockData{playerData, rules.featureUnlocks};
    LevelMovesConfig levelMoves;
    // As far as the player has come on it.
    Rules::StarProgressionTrail StarTrail() const {
        return {rules.starProgression, playerData.maxStars.Get()};
    }
    RewardsManager rewardsManager{playerData};

    // Whether the player's store may hold what only developers switch on.
    bool isDeveloperRun = false;
    // Whether levels play themselves, with as many continues as they take.
    bool IsAutoPlayOn() const { return isDeveloperRun && playerData.enableMatch3AutoPlay.Get() == 1; }

    // The level to load next: its number, and the name of its file. A developer may name another one for this
    // run; winning it leaves the player where they were.
    int GetLevelLoadNumber() const { return round ? round.level : playerData.matchLevel.Get(); }
    std::string GetLevelLoadName() const;
    bool HasForcedLevel() const;
    // That level begins, or that round. Its number is still known when home celebrates it.
    void NoteLevelPlayed() {
        playerData.lastMatchLevelPlayed.Set(playerData.matchLevel.Get());
        playerData.lastRoundPlayed.Set(round.number);
    }
    // What a won level brings, but for the bet. Rounds bring points instead.
    int GetLevelCoins() const {
        return round ? 0 : Rules::WonLevel::Coins(StarTrail(), playerData.matchLevel.Get());
    }
    // The introduction for new players is done.
    void SetFTUEComplete() { playerData.newUserFtueComplete.Set(1); }

    // Another player begins on this device: the store is empty, and the title comes next. Whoever keeps
    // something of the one before listens.
    Engine::Event<> anotherPlayerBegins;

    void WhenCreated() override;

private:
    void Quit();
};

}  // namespace Game
