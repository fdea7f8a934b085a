#include "backend/game/GamePlayer.h"

#include <algorithm>
#include <array>
#include <limits>

#include "protocol/reward.pb.h"
#include "rules/Goods.h"

namespace Backend {

void GamePlayer::TakeBackUnheardAnswer() {
    if (unheardFee > 0) {
        Change(tickets, unheardFee);
        isPlaying = false;
    }
    // They may have grown since.
    if (unheardRaid > 0) raidBin = std::max(unheardRaid, raidBinSize);
    if (unheardReel > 0) shieldBin = std::max(unheardReel, shieldBinSize);
    HearAnswer();
}

int Within32Bits(std::int64_t amount) {
    return static_cast<int>(std::clamp<std::int64_t>(amount, 0, std::numeric_limits<int>::max()));
}

void Change(int& balance, std::int64_t by) {
    constexpr std::int64_t most = std::numeric_limits<int>::max();
    balance = Within32Bits(balance + std::clamp(by, -most, most));
}

void MoveTo(GamePlayer& player, const Rules::ParkPlace& place, const Rules::Parks& parks) {
    player.park = place.park;
    player.section = place.section;
    const Rules::SectionInfo* section = parks.SectionAt(place);
    const std::size_t count = section ? section->sectionItems.size() : 0;
    player.buildings.assign(count, {});
    player.attackers.assign(count, {});
}

std::span<const Purse> Purses() {
    static constexpr std::array purses{
        Purse{protos::AWARD_TICKETS, &GamePlayer::tickets},
        Purse{protos::AWARD_COINS, &GamePlayer::coins},
        Purse{protos::AWARD_DARTS, &GamePlayer::darts},
        Purse{protos::AWARD_WATER_GUNS, &GamePlayer::waterGuns},
        Purse{protos::AWARD_MALLETS, &GamePlayer::mallets},
        Purse{protos::AWARD_TORNADOES, &GamePlayer::tornadoes},
        Purse{protos::AWARD_PRE_LEVEL_ROCKETS, &GamePlayer::rockets, &GamePlayer::rocketsFreeUntil},
        Purse{protos::AWARD_PRE_LEVEL_BOMBS, &GamePlayer::bombs, &GamePlayer::bombsFreeUntil},
        Purse{protos::AWARD_PRE_LEVEL_COLOR_BOMBS, &GamePlayer::colorBombs, &GamePlayer::colorBombsFreeUntil},
        Purse{protos::AWARD_ARCADE_TOKENS, &GamePlayer::arcadeTokens},
    };
    return purses;
}

const Purse* PurseOf(protos::AwardType award) {
    const auto purse = std::ranges::find(Purses(), award, &Purse::award);
    return purse == Purses().end() ? nullptr : &*purse;
}

std::string NameGain(const std::string& source, Engine::DateTime now) {
    return source + '-' + std::to_string(now.UnixMilliseconds());
}

void Give(GamePlayer& player, protos::AwardType award, std::int64_t count, Engine::DateTime now) {
    if (const Purse* purse = PurseOf(award)) return Change(player.*purse->count, count);
    const Rules::GoodsKind& kind = Rules::KindOf(award);
    if (kind.freeMinutes == 0) return;
    // One period, however many are given.
    Engine::DateTime& freeUntil = player.*PurseOf(Rules::AwardOf(kind.powerUp))->freeUntil;
    freeUntil = std::max(freeUntil, now) + std::chrono::minutes(kind.freeMinutes);
}

void Give(GamePlayer& player, const protos::PlayerAward& award, Engine::DateTime now) {
    Give(player, award.type(), award.quantity(), now);
    for (const protos::PlayerAward& inside : award.chest_data().content()) Give(player, inside, now);
}

}  // namespace Backend
