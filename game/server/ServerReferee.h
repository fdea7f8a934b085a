#pragma once

#include "game/server/Referee.h"

namespace Game {

// Asks the game server, which books on its side and tells what a level has brought.
class ServerReferee : public Referee {
public:
    Engine::Task<Engine::Result<>> StartLevel(int bet) override;
    void SecureWin(const LevelResult& result) override;
    Engine::Task<> FinishLevel(LevelResult result) override;
    // To be asked when the start-up answer calls a level open.
    void FinishLastRunsLevel() override;

    void TellMoreMoves() override;
    void TellBought(protos::AwardType goods) override;
    void TellUsed(protos::AwardType goods) override;
    void TellBalances() override;
    void TellProfile(const std::string& name, const std::string& picture) override;
    void TellBuilt(int item) override;
};

}  // namespace Game
