#pragma once

#include "engine/core/Handle.h"
#include "engine/core/Tokens.h"
#include "game/server/Referee.h"
#include "game/server/ServerWrapper.h"

namespace protos {
class AttackResponse;
class Match3FinishRequest;
class RaidResponse;
class Match3FinishResponse;
class StartupResponse;
class UpgradeSectionRequest;
}  // namespace protos

namespace Game {

// Asks the game server, which books on its side and tells what a level has brought. A level that the
// connection, the game or the server has left open is finished with the next start-up answer.
class ServerReferee : public Referee, public Engine::Handled {
public:
    ServerReferee();

    Engine::Task<Engine::Result<>> StartLevel(int bet) override;
    void SecureWin(const LevelResult& result) override;
    Engine::Task<> FinishLevel(LevelResult result) override;
    // The start-up answer tells whether there is one.
    void FinishLastRunsLevel() override {}

    bool AreShieldsDue() const override;
    Rules::ShieldAwardInfo PayShields() override;
    bool IsRaidDue() const override;
    Engine::Result<> BeginRaid() override;

    Engine::Task<Engine::Result<std::vector<NewsFeedAction>>> GetNews() override;
    void AcknowledgeNews() override;

    Engine::Task<Engine::Result<FreeTicketAward>> CollectFreeTickets(FreeTicketAward byRules) override;

    bool IsAttackDue() const override;
    Engine::Task<Engine::Result<Rival>> FindRival() override;
    Engine::Task<Engine::Result<OtherRivals>> FindOtherRivals() override;
    Engine::Task<Engine::Result<Rules::AttackResult>> Attack(Rival rival, int item) override;

    void TellMoreMoves() override;
    void TellBought(protos::AwardType goods) override;
    void TellUsed(protos::AwardType goods) override;
    void TellBalances() override;
    bool IsTelling() const override { return hasUntoldBalances.Get(); }
    void TellProfile(const std::string& name, const std::string& picture) override;
    void TellLinkedAccount(const std::string& account) override;
    void TellBuilt(int item) override;

private:
    void TakeStart(const protos::StartupResponse& response);
    Engine::Task<> Finish(protos::Match3FinishRequest request, bool isSecondAttempt = false);
    void ForgetWin();
    // Takes the raid out of the answer to the last level, so that it can't be played again.
    protos::RaidResponse TakeRaid();
    // Takes a part out of the last level's answer, so that it can't be paid again.
    static void ForgetPart(void (protos::Match3FinishResponse::*clear)());
    void BookAttack(const protos::AttackResponse& answer);

    // Changes what both sides reckon. Once one of these may not have got there, all totals follow.
    template <class Request, class Answer>
    void Tell(const ServerWrapper::Route<Request, Answer>& route,
              const std::type_identity_t<Request>& request);
    Engine::Task<> Follow(Engine::Task<Engine::Result<>> telling);
    Engine::Task<> Build(protos::UpgradeSectionRequest request);

    // The request that finishes the level that was won last, as JSON, until the server has answered it.
    Stored<std::string> wonLevel{"wonLevel"};
    // Its end is still on the screen, and brings more pieces.
    bool isWinShown = false;
    Stored<bool> hasUntoldBalances{"hasUntoldBalances"};
    Engine::Tokens tellings, buildings;  // under way
    bool isAnyLost = false;
};

}  // namespace Game
