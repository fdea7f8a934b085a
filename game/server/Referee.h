#pragma once

#include <memory>
#include <string>

#include "engine/async/Task.h"
#include "engine/core/Handle.h"
#include "game/state/PlayerData.h"
#include "rules/Parks.h"

namespace protos {
enum AwardType : int;
}

namespace Game {

// How a level ended.
struct LevelResult {
    bool isWon = false;
    int bet = 1;       // by how much it multiplies the pieces
    BinPieces pieces;  // for the bins that are open
    struct {
        int rockets = 0, tnts = 0, colorOrbs = 0, wingedBombs = 0;
    } firedPowerUps;
    // The server is told of them, and whoever ends the level books them. Only developers have any.
    int extraTickets = 0;
};

// An attraction got that stage, or was repaired.
struct BuildingStep {
    int item = 0, stage = 0;
    Rules::ParkPlace place = {};
    bool isSectionFinished = false;
    int cost = 0;  // in coins
};

// Has the last word on what the player may do and on what it brings: this device by the rules, or the game
// server. Which one is chosen when the game starts; nobody else asks whether there is a server.
//
// This one decides on levels and keeps the books. A feature has its own, which stands with it: copy
// `game/park/tickets/FreeTicketsReferee`.
//
// Waiting for an answer always ends: one that is lost or refused is an error. Include "protocol/reward.pb.h"
// to name goods.
class Referee : public Engine::Handled {
public:
    // The rules on this device, until another one is appointed.
    static Referee& Instance();
    static void Appoint(std::unique_ptr<Referee> referee);

    // For the referees of features, which keep nothing themselves.
    template <class FeatureReferee>
    static FeatureReferee& Choose(FeatureReferee& byRules, FeatureReferee& byServer) {
        return Instance().AsksServer() ? byServer : byRules;
    }

    // --- Levels

    // Done when the level may begin. The fee is due then, unless the player goes on without waiting and has
    // paid, or only practices.
    enum class Fee { IsDue, IsPaid, IsNone };
    virtual Engine::Task<Engine::Result<>> StartLevel(int bet, Fee fee = Fee::IsDue) = 0;
    // The level is won, but its show goes on and may bring more pieces. Nobody can take the win away any
    // more, not even who ends the game now.
    virtual void SecureWin(const LevelResult& result) = 0;
    // Done when home may show what the level has brought.
    virtual Engine::Task<> FinishLevel(LevelResult result) = 0;
    // The last run may have ended in the middle of a level, or of a won level's show.
    virtual void FinishLastRunsLevel() = 0;

    // --- What both sides reckon alike. It is booked here, and a short word tells the server. Whether the
    // player can pay, whoever asks has seen.

    // A pack of boosters or power-ups.
    void Buy(protos::AwardType goods);
    void BuyMoreMoves();
    void UseUp(protos::AwardType booster);
    void Build(const BuildingStep& step);

    // --- Tickets, coins, boosters and power-ups, as many as the player has now

    // Whatever else changes them is told at the end of the frame, however often they do. So this is only for
    // who waits for the server to have heard them.
    void TellBalances();
    // Whether any of this is still on its way. Then this device knows better than the server what the player
    // has.
    virtual bool IsTelling() const = 0;

    // --- Profile

    // The picture as ProfilePictures names it.
    virtual void TellProfile(const std::string& name, const std::string& picture) = 0;
    // Whose picture of the social network others may see. Done once they can. The server counts how often the
    // player was rewarded for it.
    virtual Engine::Task<Engine::Result<>> LinkAccount(const std::string& account, bool isRewarded) = 0;

protected:
    Referee();
    // There are changes that no word has covered yet.
    bool IsWordDue() const { return isWordDue; }

private:
    virtual bool AsksServer() const = 0;
    virtual void TellBought(protos::AwardType goods) = 0;
    virtual void TellMoreMoves() = 0;
    virtual void TellUsed(protos::AwardType booster) = 0;
    virtual void TellBuilt(const BuildingStep& step) = 0;
    virtual void TellTotals() = 0;

    Engine::Task<> TellAtFramesEnd();

    bool isWordDue = false;
};

}  // namespace Game
