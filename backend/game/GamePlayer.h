#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "backend/Bounds.h"
#include "engine/core/DateTime.h"
#include "engine/data/Members.h"
#include "rules/Parks.h"

namespace protos {
enum AwardType : int;
class PlayerAward;
}  // namespace protos

namespace Backend {

// A moment that never was, or is long over.
constexpr Engine::DateTime never = Engine::DateTime{Engine::DateTime::unixEpoch, Engine::DateTimeKind::Utc};

// How far somebody has come in the game. Tickets, coins, boosters and power-ups belong to their game, which
// tells how many are left; all else is reckoned here.
//
// What a new feature remembers of a player is a record of its own: see `Memory`. A few features that are
// older have theirs here, and keep it, as players' rows hold it.
struct GamePlayer {
    static auto Fields() {
        using Own = GamePlayer;
        return Engine::Members<
            &Own::tenant, &Own::id, &Own::name, &Own::avatar, &Own::code, &Own::country, &Own::createdAt,
            &Own::seenAt, &Own::device, &Own::returned, &Own::facebookId, &Own::facebookLinks,
            &Own::facebookLinkedAt, &Own::tickets, &Own::coins, &Own::darts, &Own::waterGuns, &Own::mallets,
            &Own::tornadoes, &Own::rockets, &Own::bombs, &Own::colorBombs, &Own::rocketsFreeUntil,
            &Own::bombsFreeUntil, &Own::colorBombsFreeUntil, &Own::shields, &Own::arcadeTokens,
            &Own::arcadeBoard, &Own::matchLevel, &Own::coinsOfAWin, &Own::starRecord, &Own::park,
            &Own::section, &Own::shieldBin, &Own::attackBin, &Own::raidBin, &Own::chanceBin,
            &Own::shieldBinSize, &Own::attackBinSize, &Own::raidBinSize, &Own::chanceBinSize,
            &Own::hasAttacked, &Own::isPlaying, &Own::playsOn, &Own::lastWon, &Own::levelAt, &Own::wasHasty,
            &Own::bet, &Own::fee, &Own::continues, &Own::unheardFee, &Own::unheardRaid, &Own::unheardReel,
            &Own::stolen, &Own::raidTarget, &Own::raidMost, &Own::ticketsNextAt, &Own::ticketsCollectedAt,
            &Own::ticketStreak, &Own::attackedNextAt, &Own::raidedNextAt, &Own::attacksSinceLevel,
            &Own::raidsSinceLevel>();
    }
    friend bool operator==(const GamePlayer&, const GamePlayer&) = default;

    // Those of the account.
    std::string tenant, id;
    std::string name = "LuckyPlayer", avatar = "ProfilePics/pic00";
    std::string code;  // by which friends invite; nobody else has it
    std::string country;
    Engine::DateTime createdAt = never, seenAt = never;
    std::string device;    // the last that was told how the player stands
    std::string returned;  // the same until it has heard that they have played elsewhere
    std::string facebookId;
    int facebookLinks = 0;  // for which a reward was promised
    Engine::DateTime facebookLinkedAt = never;

    int tickets = 0, coins = 0;
    int darts = 0, waterGuns = 0, mallets = 0, tornadoes = 0;
    int rockets = 0, bombs = 0, colorBombs = 0;
    Engine::DateTime rocketsFreeUntil = never, bombsFreeUntil = never, colorBombsFreeUntil = never;

    int shields = 0, arcadeTokens = 0;
    std::string arcadeBoard;  // the game's own notes
    int matchLevel = 1;
    int coinsOfAWin = 1000;  // about as many as the last ones brought
    int starRecord = 0;      // the most stars ever

    int park = 0, section = 0;
    // Those of that section, and who damaged each. They lie in a table of their own.
    std::vector<Rules::Building> buildings;
    std::vector<std::string> attackers;

    int shieldBin = 0, attackBin = 0, raidBin = 0, chanceBin = 0;
    int shieldBinSize = 0, attackBinSize = 0, raidBinSize = 0, chanceBinSize = 0;

    bool hasAttacked = false;  // ever

    // The level last begun.
    bool isPlaying = false, lastWon = true;
    std::string playsOn;  // the device; older servers noted none
    int bet = 1, fee = 0, continues = 0;
    // When it began, or has ended; and whether that came sooner than anybody plays.
    Engine::DateTime levelAt = never;
    bool wasHasty = false;

    // What an answer has changed that may never have arrived: the fee that was taken, and what a bin has to
    // hold to bring as much once more and leave as much, where the game pays that: raids and the coins of the
    // shields' reel.
    int unheardFee = 0, unheardRaid = 0, unheardReel = 0;

    // The coins that raiders took and no game has heard of: its totals still hold them.
    int stolen = 0;

    // Whom the next raid hits, and the most that it can bring.
    std::string raidTarget;
    int raidMost = 0;

    Engine::DateTime ticketsNextAt = never, ticketsCollectedAt = never;
    int ticketStreak = 0;

    // When bots come, should the player stay away so long.
    Engine::DateTime attackedNextAt = never, raidedNextAt = never;
    // How many came while the game was open, and no level was begun.
    int attacksSinceLevel = 0, raidsSinceLevel = 0;

    Rules::ParkPlace Place() const { return {park, section}; }
    // Another device goes on with the park meanwhile.
    bool IsPlayingOn(const std::string& which) const {
        return isPlaying && (playsOn.empty() || playsOn == which);
    }
    // What another device has won says nothing about the level that this one has yet to tell of.
    bool HasWonOn(const std::string& which) const {
        return !isPlaying && lastWon && (playsOn.empty() || playsOn == which);
    }

    // What can't be a country's name changes nothing.
    void LiveIn(const std::string& where) {
        if (Bounds::IsName(where)) country = where;
    }

    // The game has done what only comes after that answer.
    void HearAnswer() { unheardFee = unheardRaid = unheardReel = 0; }
    // The game has lost its connection, and never knew.
    void TakeBackUnheardAnswer();
};

// Balances hold what the game can: never less than nothing, and 32 bits at most.
int Within32Bits(std::int64_t amount);
void Change(int& balance, std::int64_t by);

// A section where nothing stands yet.
void MoveTo(GamePlayer& player, const Rules::ParkPlace& place, const Rules::Parks& parks);

// Where the player's goods of a kind are counted. Power-ups may be free until then.
struct Purse {
    protos::AwardType award;
    int GamePlayer::*count;
    Engine::DateTime GamePlayer::*freeUntil = nullptr;
};
std::span<const Purse> Purses();
const Purse* PurseOf(protos::AwardType award);

// What the game is to count by itself comes with a name, so that it does so once: "raid-1735070000123".
std::string NameGain(const std::string& source, Engine::DateTime now);

// For who keeps the balances: features give by their `Turn`. What has no purse belongs to a feature, and
// changes nothing here.
void Give(GamePlayer& player, protos::AwardType award, std::int64_t count, Engine::DateTime now);
// A chest is opened.
void Give(GamePlayer& player, const protos::PlayerAward& award, Engine::DateTime now);

}  // namespace Backend
