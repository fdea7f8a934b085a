#pragma once

#include "engine/core/Tokens.h"
#include "game/server/Referee.h"
#include "game/server/ServerWrapper.h"

namespace protos {
class Match3FinishRequest;
class StartupResponse;
class UpgradeSectionRequest;
}  // namespace protos

namespace Game {

// Asks the game server, which books on its side and tells what a level has brought. A level that the
// connection, the game or the server has left open is finished with the next start-up answer.
class ServerReferee : public Referee {
public:
    ServerReferee();

    Engine::Task<Engine::Result<>> StartLevel(int bet, Fee fee = Fee::IsDue) override;
    void SecureWin(const LevelResult& result) override;
    Engine::Task<> FinishLevel(LevelResult result) override;
    // The start-up answer tells whether there is one.
    void FinishLastRunsLevel() override {}
    // The win that no server has answered, for the rules on this device. It is there only once.
    static LevelResult TakeUnheardWin();

    bool IsTelling() const override { return hasUntoldBalances.Get(); }
    void TellProfile(const std::string& name, const std::string& picture) override;
    Engine::Task<Engine::Result<>> LinkAccount(const std::string& account, bool isRewarded) override;

private:
    bool AsksServer() const override { return true; }
    void TellBought(protos::AwardType goods) override;
    void TellMoreMoves() override;
    void TellUsed(protos::AwardType booster) override;
    void TellBuilt(const BuildingStep& step) override;
    void TellTotals() override;

    void TakeStart(const protos::StartupResponse& response);
    Engine::Task<Engine::Result<>> OpenLevel(int bet, Fee fee);
    Engine::Task<> Finish(protos::Match3FinishRequest request);
    void ForgetWin();

    // Changes what both sides reckon. Once one of these may not have got there, all totals follow.
    template <class Request, class Answer>
    void Tell(const ServerWrapper::Route<Request, Answer>& route,
              const std::type_identity_t<Request>& request);
    template <class Telling>
    Engine::Task<> Follow(Telling telling);
    Engine::Task<Engine::Result<>> SendTotals();
    Engine::Task<> TellOnceBooked();
    Engine::Task<> SendStage(protos::UpgradeSectionRequest request, int cost);

    // The request that finishes the level that was won last, as JSON, until the server has answered it.
    static constexpr const char* wonLevelKey = "wonLevel";
    Stored<std::string> wonLevel{wonLevelKey};
    // The same of one that was lost.
    Stored<std::string> lostLevel{"lostLevel"};
    // Its end is still on the screen, and brings more pieces.
    bool isWinShown = false;
    int openBet = 0;          // of the level that is open at the server, if any
    Engine::Tokens finishes;  // under way
    int refusedWins = 0;      // in a row
    Stored<bool>& hasUntoldBalances;
    Engine::Tokens tellings, buildings;      // under way
    Stored<int> lastTelling{"lastTelling"};  // its number, here or elsewhere
    bool isPutOff = false;
    bool isAnyLost = false;
};

}  // namespace Game
