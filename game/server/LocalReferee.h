#pragma once

#include "game/server/Referee.h"

namespace Game {

// Books by the rules on this device. It allows everything and answers at once.
class LocalReferee : public Referee {
public:
    Engine::Task<Engine::Result<>> StartLevel(int bet, Fee fee = Fee::IsDue) override;
    void SecureWin(const LevelResult& result) override;
    Engine::Task<> FinishLevel(LevelResult result) override;
    void FinishLastRunsLevel() override;

    bool IsTelling() const override { return false; }
    void TellProfile(const std::string&, const std::string&) override {}
    Engine::Task<Engine::Result<>> LinkAccount(const std::string&, bool) override {
        co_return Engine::Result<>();
    }

private:
    bool AsksServer() const override { return false; }
    void TellBought(protos::AwardType) override {}
    void TellMoreMoves() override {}
    void TellUsed(protos::AwardType) override {}
    void TellBuilt(const BuildingStep&) override {}
    // There is nobody to tell, and so no gain that could count twice.
    void TellTotals() override;
    static void CountWin();
    BinPieces secured;  // in the bins, though the level's show goes on
};

}  // namespace Game
