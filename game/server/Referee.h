#pragma once

#include <memory>
#include <string>

#include "engine/async/Task.h"
#include "game/server/Rival.h"
#include "game/state/PlayerData.h"
#include "rules/Attack.h"
#include "rules/Shields.h"

namespace protos {
enum AwardType : int;
}

namespace Game {

struct NewsFeedAction;

// How a level ended.
struct LevelResult {
    bool isWon = false;
    int bet = 1;       // by how much it multiplies the pieces
    BinPieces pieces;  // for the bins that are open
    struct {
        int rockets = 0, bombs = 0, colorBombs = 0, wingedBombs = 0;
    } firedPowerUps;
};

// What the player gets at the ticket office, and when there will be more.
struct FreeTicketAward {
    int tickets = 0;
    int days = 1;  // in a row
    Engine::DateTime nextAt;
};

// Has the last word on what the player may do and on what it brings: this device by the rules, or the game
// server. Which one is chosen when the game starts; nobody else asks whether there is a server.
//
// What the player pays and gets at once is booked by whoever asks, and then told here. Waiting for an answer
// always ends: one that is lost or refused is an error. Include "protocol/reward.pb.h" to name goods.
class Referee {
public:
    // The rules on this device, until another one is appointed.
    static Referee& Instance();
    static void Appoint(std::unique_ptr<Referee> referee);
    virtual ~Referee() = default;

    // --- Levels

    // Done when the level may begin. The fee is due then.
    virtual Engine::Task<Engine::Result<>> StartLevel(int bet) = 0;
    // The level is won, but its show goes on and may bring more pieces. Nobody can take the win away any
    // more, not even who ends the game now.
    virtual void SecureWin(const LevelResult& result) = 0;
    // Done when home may show what the level has brought.
    virtual Engine::Task<> FinishLevel(LevelResult result) = 0;
    // The last run may have ended in the middle of a level, or of a won level's show.
    virtual void FinishLastRunsLevel() = 0;

    // --- Bins

    // Whether the shield bin is full and its award waits to be shown.
    virtual bool AreShieldsDue() const = 0;
    // Empties it. The shields are the player's at once, and the coins for those that found no place wait to
    // be collected.
    virtual Rules::ShieldAwardInfo PayShields() = 0;
    // Whether the raid bin is full and its raid waits to be played.
    virtual bool IsRaidDue() const = 0;
    // Empties it and decides the raid, which is the player's at once: see RaidState. An error when what was
    // decided can't be played; then it isn't due any more.
    virtual Engine::Result<> BeginRaid() = 0;

    // --- Free tickets

    // The player fetches them. A server reckons on its own; who came too early there gets none.
    virtual Engine::Task<Engine::Result<FreeTicketAward>> CollectFreeTickets(FreeTicketAward byRules) = 0;

    // --- Attacks

    // Whether the attack bin is full, and nothing has come of it yet.
    virtual bool IsAttackDue() const = 0;
    // Whom the player attacks, unless they choose somebody else.
    virtual Engine::Task<Engine::Result<Rival>> FindRival() = 0;
    virtual Engine::Task<Engine::Result<OtherRivals>> FindOtherRivals() = 0;
    // Strikes one of the rival's attractions and empties the bin. What that brings is the player's before
    // this ends, whoever is still there to see it, and waits to be collected.
    virtual Engine::Task<Engine::Result<Rules::AttackResult>> Attack(Rival rival, int item) = 0;

    // --- What was bought or used up

    virtual void TellMoreMoves() = 0;
    // A pack of boosters or power-ups.
    virtual void TellBought(protos::AwardType goods) = 0;
    // A booster.
    virtual void TellUsed(protos::AwardType goods) = 0;
    // Tickets, coins, boosters and power-ups, as many as the player has now.
    virtual void TellBalances() = 0;
    // Whether any of this is still on its way. Then this device knows better than the server what the player
    // has.
    virtual bool IsTelling() const = 0;

    // --- News

    // Who came into the player's park, the latest first.
    virtual Engine::Task<Engine::Result<std::vector<NewsFeedAction>>> GetNews() = 0;
    // The player has seen all that was told.
    virtual void AcknowledgeNews() = 0;

    // --- Profile

    // The picture as ProfilePictures names it.
    virtual void TellProfile(const std::string& name, const std::string& picture) = 0;
    // Whose picture of the social network others may see.
    virtual void TellLinkedAccount(const std::string& account) = 0;

    // --- The park

    // An attraction of the player's section got its next stage, or was repaired.
    virtual void TellBuilt(int item) = 0;
};

}  // namespace Game
